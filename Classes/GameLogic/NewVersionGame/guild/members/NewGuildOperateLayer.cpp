/*
 * Offers leaving, dissolving and the joining rules of the guild, each behind its own button. The
 * constructor enables the buttons by the player's rank and the member count, and the handlers open
 * the matching question or settings popup.
 */
#include "guild/members/NewGuildOperateLayer.h"

#include "engine/base/Log.h"
#include "guild/home/NewGuildEntryInfoLayer.h"
#include "guild/members/NewGuildNoticeLayer.h"
#include "guild/members/NewSetGuildLayer.h"
#include "vo/KqVGuild.pb.h"

using namespace engine;

namespace {

// Null while the guild screen isn't open. isChiefAlone then says false, so dissolving is off.
NewGuildEntryInfoLayer* house() { return findScreen<NewGuildEntryInfoLayer>(); }

bool isChief() { return GamePlayer::GetPlayer()->GetGuild()->permission() == EGuildPermission_Chief; }
// Only then can the guild be dissolved.
bool isChiefAlone() { return isChief() && house() && house()->getMemberNum() == 1; }

}  // namespace

NewGuildOperateLayer::NewGuildOperateLayer() : GuildPopup("NewGuildOperateLayer") {
    load("ui/NewVersionUI/NewVersionGuildLayer_GuildOperate.json");
    setEnabled("Button_GuildJoinSet", isChief());
    // Dissolving and leaving exclude each other: a chief with 1 member in the guild gets Dismiss,
    // and with 5 he gets Exit, where askToLeaveGuild answers with a message.
    setEnabled("Button_GuildDismiss", isChiefAlone());
    setEnabled("Button_GuildExit", !isChiefAlone());
    onClick("Button_GuildExit", &NewGuildOperateLayer::onBtnExitGuild);
    onClick("Button_GuildDismiss", &NewGuildOperateLayer::onBtnDismissGuild);
    onClick("Button_GuildJoinSet", &NewGuildOperateLayer::onBtnSetGuild);
    onClick("Button_Close", &NewGuildOperateLayer::onBtnClose);
    popUp();
}

void NewGuildOperateLayer::onBtnExitGuild() {
    // A chief is refused and keeps this popup.
    if (askToLeaveGuild()) removeFromParent();
}

void NewGuildOperateLayer::onBtnDismissGuild() {
    GameApi::playEffect(Sound::click);
    LOG_DEBUG("DismissGuild");
    // Asked again at the tap, since the member count may have changed after the button was
    // enabled.
    if (!isChiefAlone()) return;
    addChild(NewGuildNoticeLayer::create("ui/NewVersionUI/Common/new_juntuan_baoliujungong_text.png",
                                         GUILD_DISMISS),
             1);
}

void NewGuildOperateLayer::onBtnSetGuild() {
    GameApi::playEffect(Sound::click);
    LOG_DEBUG("SetGuild");
    if (house()) house()->addChild(NewSetGuildLayer::create(), 2);
}
