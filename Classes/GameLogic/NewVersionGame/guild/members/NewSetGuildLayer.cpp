/*
 * Sets who may join the guild: players from a level on, or nobody. refusesAll_ holds the current
 * choice, and choose() keeps it in step with the two check marks. Nothing is sent until Confirm,
 * which then sends either the refusal or the typed level.
 */
#include "guild/members/NewSetGuildLayer.h"

#include <charconv>

#include "engine/base/Log.h"
#include "engine/ui/EditBox.h"
#include "guild/GuildManager.h"
#include "msg/KqMGuildAlertLevel.pb.h"
#include "vo/KqVGuild.pb.h"

using namespace engine;

NewSetGuildLayer::NewSetGuildLayer() : GuildPopup("NewSetGuildLayer", "NewGuildOperateLayer") {
    load("ui/NewVersionUI/NewVersionGuildLayer_SetGuild.json");
    const VGuild* guild = GamePlayer::GetPlayer()->GetGuild();
    choose(guild->isrefuse() != 0);
    if (auto level = widget<EditBox>("EditBox_Level")) {
        // With everybody refused the box keeps the layout's text, as no limit applies.
        if (!refusesAll_) level->setText(itostr(guild->limitlv()));
        // What stood there would stay before what is typed. It is back when nothing is.
        level->onEdit(this, [this, before = std::string()](EditBox* field, EditEvent event) mutable {
            if (event == EditEvent::opened) {
                // Typing a level means choosing the limit, so opening the box also ends a refusal.
                choose(false);
                before = field->text();
                field->setText("");
            } else if (event == EditEvent::closed && field->text().empty()) {
                field->setText(before);
            }
        });
    }
    // The caption and its check box act alike, here and for the refusal below.
    for (const char* part : {"ImageView_LevelLimit", "ImageView_CheckBg1"}) {
        onClick(part, &NewSetGuildLayer::onImgLevelLimit);
    }
    for (const char* part : {"ImageView_NotAllow", "ImageView_CheckBg2"}) {
        onClick(part, &NewSetGuildLayer::onImgRefuseAll);
    }
    onClick("Button_Confirm", &NewSetGuildLayer::onBtnConfirm);
    onClick("Button_Close", &NewSetGuildLayer::onBtnClose);
    popUp();
}

void NewSetGuildLayer::choose(bool refuseAll) {
    refusesAll_ = refuseAll;
    setVisible("ImageView_Check1", !refuseAll);
    setVisible("ImageView_Check2", refuseAll);
}

void NewSetGuildLayer::onImgLevelLimit() {
    LOG_DEBUG("level limit");
    choose(false);
    if (auto level = widget<EditBox>("EditBox_Level")) level->openIME();
}
void NewSetGuildLayer::onImgRefuseAll() { choose(true); }

void NewSetGuildLayer::onBtnConfirm() {
    constexpr int noLevel = 675;
    GameApi::playEffect(Sound::click);
    // The refusal has a message of its own, and the level box isn't read for it.
    if (refusesAll_) return GameApi::SendMsg("ReqRefuseApplyGuildMsg");
    const std::string typed = text(root(), "EditBox_Level");
    int level = 0;
    // "12" gives 12. An empty box, letters at the start or a number too large for an int give an
    // error, and nothing is stored or sent.
    if (std::from_chars(typed.data(), typed.data() + typed.size(), level).ec != std::errc()) {
        return GameApi::SendError(noLevel);
    }
    LOG_DEBUG("number is %d", level);
    GuildManager::getGuildManager()->setLevelLimit(level);
    reqAlertLevelMsg request;
    request.set_level(level);
    GameApi::SendMsg(request);
}
