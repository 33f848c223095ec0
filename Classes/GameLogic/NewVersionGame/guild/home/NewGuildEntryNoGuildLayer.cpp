/*
 * Offers a player without a guild the choice between founding one and asking for the list of
 * guilds. The constructor compares level and gold with the price of founding once, then polls the
 * player's own guild ten times a second. As soon as a guild id appears there, goToGuildHouse
 * clears the screens that lead to a guild and asks for the details of the house.
 */
#include "guild/home/NewGuildEntryNoGuildLayer.h"

#include "engine/base/Log.h"
#include "engine/scene/Action.h"
#include "engine/scene/Director.h"
#include "guild/GuildManager.h"
#include "guild/home/NewCreateGuildLayer.h"
#include "msg/kqMGuildShowList.pb.h"
#include "vo/KqVGuild.pb.h"
#include "vo/KqVRole.pb.h"

using namespace engine;

NewGuildEntryNoGuildLayer::NewGuildEntryNoGuildLayer() : GuildPopup("NewGuildEntryNoGuildLayer") {
    load("ui/NewVersionUI/NewGuildLayer_Entry1.json");
    conditionCheck();
    onClick("Button_CreateGuild", &NewGuildEntryNoGuildLayer::onBtnCreateGuild);
    onClick("Button_JoinGuild", &NewGuildEntryNoGuildLayer::onBtnJoinGuild);
    onClick("Button_Close", &NewGuildEntryNoGuildLayer::onBtnClose);
    // The server may let the player in unasked, or while the line is lost.
    every("membership", 0.1f, [] {
        if (GamePlayer::GetPlayer()->GetGuild()->guildid() != 0) goToGuildHouse();
    });
    popUp();
}

void NewGuildEntryNoGuildLayer::conditionCheck() {
    // Both bounds are inclusive: level 25 with 1000 gold enables the button, while level 25 with
    // 999 gold ticks only the first condition and leaves it disabled.
    constexpr int lowestLevel = 25, price = 1000;
    const VRole* role = GamePlayer::GetPlayer()->GetRole();
    const bool highEnough = role->level() >= lowestLevel, richEnough = role->gold() >= price;
    meetCon1(highEnough);
    meetCon2(richEnough);
    setBtnCreateEnabled(highEnough && richEnough);
}

void NewGuildEntryNoGuildLayer::meetCon1(bool highEnough) {
    setVisible("ImageView_MeetCon1", highEnough);
    setVisible("ImageView_NotMeetCon1", !highEnough);
}
void NewGuildEntryNoGuildLayer::meetCon2(bool richEnough) {
    setVisible("ImageView_MeetCon2", richEnough);
    setVisible("ImageView_NotMeetCon2", !richEnough);
}
void NewGuildEntryNoGuildLayer::setBtnCreateEnabled(bool enabled) {
    setUsable(root(), "Button_CreateGuild", enabled);
}

void NewGuildEntryNoGuildLayer::makeRoom(bool forForm) {
    constexpr float aside = 270, seconds = 0.15f;
    // Cutting off a running action can leave the root between two sizes, so the scale is set
    // outright before the move begins.
    root()->stopActions();
    root()->setScale(1);
    const Vec2 middle{director::designSize().width / 2, director::designSize().height / 2};
    // The target is counted from the middle of the design, not from the present position, so
    // repeated calls do not add up. With a middle at x 500 the root goes to 230 for the form and
    // back to 500 without it.
    root()->run(engine::moveTo(seconds, middle - Vec2{forForm ? aside : 0, 0}));
}

void NewGuildEntryNoGuildLayer::onBtnCreateGuild() {
    GameApi::playEffect(Sound::opening);
    LOG_DEBUG("--------Create--------");
    if (findScreen<NewCreateGuildLayer>()) return;
    makeRoom(true);
    addChild(NewCreateGuildLayer::create(), 1);
}

void NewGuildEntryNoGuildLayer::onBtnClose() {
    GuildPopup::onBtnClose();
    if (auto form = findScreen<NewCreateGuildLayer>()) form->close();
}

void goToGuildHouse() {
    for (const char* name : {"NewGuildEntryNoGuildLayer", "NewViewGuildLayer"}) {
        if (auto screen = GamePlayer::GetPlayer()->GetRegisterLayer(name)) screen->removeFromParent();
    }
    // Either screen may be absent above; the request goes out all the same.
    GameApi::SendMsg("ReqGuildDetailMsg");
}

void NewGuildEntryNoGuildLayer::onBtnJoinGuild() {
    GameApi::playEffect(Sound::click);
    LOG_DEBUG("--------Join---------");
    ReqGuildShowListMsg request;
    request.set_start(GuildManager::getGuildManager()->getGuildPage());
    request.set_count(10000);
    // RoleGuildShowListCmd takes the answer and opens the list.
    GameApi::SendMsg(request);
}
