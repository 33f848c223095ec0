/*
 * The way into the guild battle: its buttons ask the server for the map or the waiting rewards, or
 * open the rules. The popup handles no reply itself; the battle's reply handlers open what follows
 * and change the flag behind the red dot, which is therefore polled.
 */
#include "guild/battle/NewGuildBattleEntryLayer.h"

#include "engine/base/Log.h"
#include "guild/battle/NewGuildRegulationLayer.h"
#include "guild/GuildManager.h"
#include "msg/kqMGuildDetail.pb.h"

using namespace engine;

NewGuildBattleEntryLayer::NewGuildBattleEntryLayer() : GuildPopup("NewGuildBattleEntryLayer") {
    load("ui/NewVersionUI/NewGuildBattleLayer_GuildBattle.json");
    onClick("Button_EnterBattle", &NewGuildBattleEntryLayer::onBtnEnterBattle);
    onClick("Button_GetAward", &NewGuildBattleEntryLayer::onBtnGetAward);
    onClick("Button_Regulation", &NewGuildBattleEntryLayer::onBtnRegulation);
    onClick("Button_Close", &NewGuildBattleEntryLayer::onBtnClose);
    refreshDot();
    // The handlers clear the flag in GuildManager without telling this popup, so ten looks a
    // second keep the dot up to date.
    every("dot", 0.1f, [this] { refreshDot(); });
    LOG_DEBUG("Time:%d", GuildManager::getGuildManager()->getBattleStartTime());
    popUp();
}

void NewGuildBattleEntryLayer::refreshDot() {
    constexpr int battleLevel = 3;
    GuildManager* store = GuildManager::getGuildManager();
    // The flag alone is not enough; the dot shows only while the stored guild level is 3.
    setVisible("ImageView_RedPoint",
               store->m_bGuildFightRewardDot && store->getGuildDetail().guildlevel() == battleLevel);
}

void NewGuildBattleEntryLayer::onBtnEnterBattle() {
    GameApi::playEffect(Sound::click);
    LOG_DEBUG("EnterBattle");
    GameApi::SendMsg("ReqBattleGuildShowMsg");
    // Closes before the answer is known, so after a refusal the player sees the notice but has to
    // open this popup again.
    close();
}

void NewGuildBattleEntryLayer::onBtnGetAward() {
    GameApi::playEffect(Sound::click);
    LOG_DEBUG("onBtnGetAward");
    // Stays open, unlike the way into battle: the reply opens the reward screen only while this
    // popup is registered.
    GameApi::SendMsg("ReqBattleGuildRewardInfoMsg");
}

void NewGuildBattleEntryLayer::onBtnRegulation() {
    GameApi::playEffect(Sound::click);
    LOG_DEBUG("onBtnRegulation");
    if (Node* house = GamePlayer::GetPlayer()->GetRegisterLayer("NewGuildEntryInfoLayer")) {
        // One above this popup's own order, so that the rules lie over it.
        house->addChild(NewGuildRegulationLayer::create(), z() + 1);
    }
}
