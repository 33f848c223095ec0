/*
 * Opens the cottage from the town, feeds it replies and checks the buttons, labels, gold and town
 * mark that follow. A reply from cottage() sets out the day's whole state, and the narrower
 * replies to single actions change it from there. Rests are ended by moving the game clock with
 * pass(), not by waiting.
 */
#include "battle/FlightMSG.h"
#include "boss/koming/NewKomingBattlePopLayer.h"
#include "boss/koming/NewKomingLayer.h"
#include "boss/koming/WelfareSystemLayer.h"
#include "boss_stage.h"
#include "generals/GeneralManager.h"

using namespace engine;
using Reply = RespKomingEnterMsg;

namespace {

class Cottage : public BossStage {
  protected:
    Cottage() {
        hub->OnKoming();
        run(0.5);
    }
    // The mark belongs to the town's menu, so it can be read while the cottage is closed.
    bool marked() { return MainLayerAniManager::getMainLayerAniManager()->isMainTipShown(MAIN_UI_KOMING); }
};

}  // namespace

TEST_F(Cottage, ShowsWhatCanBeDone) {
    EXPECT_TRUE(isAsked("ReqKomingEnterMsg"));
    // Until the reply has come, neither playing nor fighting is offered.
    EXPECT_FALSE(shows("Button_Tan") || shows("Button_JiTui"));
    // The piano status decides the left button and the battle status the right one. The first two
    // cases differ only in the wave: -1 takes the mark away, although the piano can still be
    // played.
    const struct {
        Reply::PianoStatus piano;
        Reply::BattleStatus battle;
        int wave;
        const char *left, *right;
        bool marked;
    } cases[] = {
        {Reply::CAN_PAINO, Reply::NO_PAINOED, 1, "Button_Tan", "Panel_FlightLock", true},
        {Reply::CAN_PAINO, Reply::NO_PAINOED, -1, "Button_Tan", "Panel_FlightLock", false},
        {Reply::CAN_REWARD, Reply::PAINO_LOSS, 3, "Button_GetPianoReward", "Button_JiTui", true},
        {Reply::CONT_PAINO, Reply::PAINO_WIN, 3, "Button_Tan", "Button_Get", true},
        {Reply::HAS_GOT_REWARD, Reply::PAINO_WIN, -1, "Button_GetPianoReward", "Panel_DayEnd", false},
    };
    // Every alternative is listed, so that the widgets that should be hidden are checked along
    // with the one that should show.
    const char* lefts[] = {"Button_Tan", "Button_GetPianoReward"};
    const char* rights[] = {"Panel_FlightLock", "Button_JiTui", "Button_Get", "Panel_DayEnd",
                            "Panel_FlightCD"};
    for (const auto& now : cases) {
        SCOPED_TRACE(std::string(now.left) + " " + now.right);
        tell("ReqKomingEnterMsg", cottage(now.piano, now.battle, now.wave));
        // Comparing with a std::string compares the text; two plain pointers would compare
        // addresses.
        for (const char* name : lefts) EXPECT_EQ(shows(name), name == std::string(now.left)) << name;
        for (const char* name : rights) EXPECT_EQ(shows(name), name == std::string(now.right)) << name;
        EXPECT_EQ(marked(), now.marked);
        // In the other two states the button is still shown, but it cannot be pressed.
        const bool playable = now.piano == Reply::CAN_PAINO || now.piano == Reply::CAN_REWARD;
        EXPECT_EQ(find(now.left)->isTouchEnabled(), playable);
    }
}

TEST_F(Cottage, TheThirdDayIsRewardedOnce) {
    tell("ReqKomingEnterMsg", cottage(Reply::CAN_PAINO, Reply::NO_PAINOED, 1));
    RespKomingPianoMsg played;
    // A refused play must leave the piano as it was.
    played.set_status(RespKomingPianoMsg::PAINOED_ERR);
    tell("ReqKomingPianoMsg", played);
    EXPECT_TRUE(shows("Button_Tan"));
    played.set_status(RespKomingPianoMsg::SUCC);
    // The third day in a row brings the reward, and having played also replaces the lock on the
    // battle with its button.
    played.set_countinuenum(3);
    tell("ReqKomingPianoMsg", played);
    EXPECT_TRUE(shows("Button_GetPianoReward") && shows("Button_JiTui"));

    RespKomingRewardMsg reward;
    reward.set_goldreward(50);
    // The role has 1280, so a reward of 50 agrees with the new total of 1330.
    reward.set_rolegold(1330);
    tell("ReqKomingRewardMsg", reward);
    EXPECT_EQ(role.gold(), 1330);
    // Played today: the next time is tomorrow.
    EXPECT_TRUE(shows("Button_Tan"));
    EXPECT_FALSE(find("Button_Tan")->isTouchEnabled());
}

TEST_F(Cottage, TheRestCanBeWaitedForOrPaid) {
    // Below an hour the price is 2 for each minute begun: 630 seconds are eleven, so 22, and 3599
    // seconds are sixty, so 120.
    const struct {
        int left;
        const char *time, *price;
    } cases[] = {{3599, "00:59:59", "x120"}, {3659, "01:00:59", "x2"}, {630, "00:10:30", "x22"}};
    for (const auto& now : cases) {
        tell("ReqKomingEnterMsg",
             cottage(Reply::CONT_PAINO, Reply::PAINO_LOSS, 2, GamePlayer::GameTime() + now.left));
        EXPECT_EQ(textOf("Label_WarTime"), now.time);
        EXPECT_EQ(textOf("Label_Yuanbaobao"), now.price);
        EXPECT_TRUE(shows("Button_SpeedUp"));
    }
    RespKomingClearTimeMsg cleared;
    // A refused payment costs nothing and does not shorten the rest.
    cleared.set_status(RespKomingClearTimeMsg::FAILED_GOLD_NOT_ENOUGH);
    tell("ReqKomingClearTimeMsg", cleared);
    run(0.1);
    EXPECT_EQ(role.gold(), 1280);
    EXPECT_TRUE(shows("Button_SpeedUp"));
    // The last case left a rest of 630 seconds, so this is one second past its end.
    pass(631);
    EXPECT_TRUE(shows("Button_JiTui"));

    tell("ReqKomingEnterMsg", cottage(Reply::CONT_PAINO, Reply::PAINO_LOSS, 2, GamePlayer::GameTime() + 100));
    cleared.set_status(RespKomingClearTimeMsg::SUCC);
    // 100 seconds are two minutes begun, which cost 4: 1280 becomes 1276.
    cleared.set_curgold(1276);
    tell("ReqKomingClearTimeMsg", cleared);
    run(0.1);
    EXPECT_EQ(role.gold(), 1276);
    EXPECT_TRUE(shows("Button_JiTui"));
}

TEST_F(Cottage, WhatWasGrantedCountsWithoutTheScreen) {
    tell("ReqKomingEnterMsg", cottage(Reply::CAN_REWARD, Reply::PAINO_WIN, 1));
    tap("Button_Close");
    run(0.5);
    // The replies below must therefore be handled by something that outlives the screen.
    ASSERT_FALSE(isOpen("NewKongMingHelpLayer"));
    RespKomingRewardMsg gold;
    gold.set_rolegold(2000);
    tell("ReqKomingRewardMsg", gold);
    RespKomingBattleRewardMsg coin;
    coin.set_curcoin(30000);
    tell("ReqKomingBattleRewardMsg", coin);
    tell("ReqKomingEnterMsg", cottage(Reply::CAN_PAINO, Reply::NO_PAINOED, 1));
    tell("ReqKomingPianoMsg", RespKomingPianoMsg());
    // What a reply leaves out stays as it is.
    tell("ReqKomingRewardMsg", RespKomingRewardMsg());
    // Reading a missing total as its default of 0 would take all the coin away, and the same goes
    // for the gold.
    tell("ReqKomingBattleRewardMsg", RespKomingBattleRewardMsg());
    tell("ReqKomingClearTimeMsg", RespKomingClearTimeMsg());
    EXPECT_EQ(role.gold(), 2000);
    EXPECT_EQ(role.coin(), 30000);
}

TEST_F(Cottage, LevelsOpenTheDifficulties) {
    const char* buttons[] = {"Button_EASY", "Button_COMMON", "Button_HARD", "Button_NIGHTMARE"};
    const char* locks[] = {"ImageView_15", "ImageView_25", "ImageView_35"};
    tell("ReqKomingEnterMsg", cottage(Reply::CONT_PAINO, Reply::PAINO_LOSS, 2));
    // The second difficulty is open at 20 but not at 19, and the third at 28 but not at 27. The
    // fourth stays shut at all four levels.
    for (auto [level, open] : {std::pair{28, 3}, {27, 2}, {20, 2}, {19, 1}}) {
        player->GetRole()->set_level(level);
        tap("Button_JiTui");
        run(0.5);
        for (int i = 0; i < 4; ++i) {
            EXPECT_EQ(find(buttons[i])->isTouchEnabled(), i < open) << level << buttons[i];
        }
        // Lock i lies over button i + 1, as the first button has none. With two open, lock 0 is
        // gone and locks 1 and 2 show.
        for (int i = 0; i < 3; ++i) EXPECT_EQ(shows(locks[i]), i + 1 >= open) << level << locks[i];
        // Removed so that the next tap builds the layer again for the new level.
        player->GetRegisterLayer("NewKomingBattlePopLayer")->removeFromParent();
    }
    tap("Button_JiTui");
    // A reply for a new day closes the choice of difficulty, which belonged to the day before.
    tell("ReqKomingEnterMsg", cottage(Reply::CAN_PAINO, Reply::NO_PAINOED, 1));
    EXPECT_FALSE(isOpen("NewKomingBattlePopLayer")) << "another day";
    // A wave that the table lacks offers nothing, and breaks nothing.
    hub->addChild(NewKomingBattlePopLayer::create(6));
    EXPECT_FALSE(shows("ImageView_PropBg1"));
}

TEST_F(Cottage, ARefusedBattleLeavesTheTown) {
    RespCheckKomingBattleMsg check;
    // Each of these statuses is a refusal: it has to give a tip and keep the town open.
    for (int status = 2; status <= 9; ++status) {
        check.set_status(static_cast<RespCheckKomingBattleMsg::Status>(status));
        tell("ReqCheckKomingBattleMsg", check);
        EXPECT_NE(tip(), "") << status;
        EXPECT_TRUE(isOpen("FinalMainLayer"));
    }
    // Success alone does not start a battle: with an empty list of generals the town stays.
    check.set_status(RespCheckKomingBattleMsg::SUCC);
    tell("ReqCheckKomingBattleMsg", check);
    EXPECT_EQ(tip(), GameApi::GetString(593)) << "there is nobody to fight";
    EXPECT_TRUE(isOpen("FinalMainLayer"));
    // One general is enough for the battle to take the town's place.
    check.add_geninfolist()->set_genid(2);
    tell("ReqCheckKomingBattleMsg", check);
    EXPECT_EQ(FlightMSG::getFlightMSGIndance()->battleMode, BATTLE_KONGMING);
    EXPECT_FALSE(isOpen("FinalMainLayer"));
}

TEST_F(Cottage, AResultIsCountedOnce) {
    // An empty node under this name is enough for the result screen to open, without a battle
    // being fought.
    const auto battle = engine::make<engine::Node>();
    player->RegisterGameLayer("FlightScene", battle, true, true);
    RespKomingBattleNewMsg won;
    VGenSoul& souls = *won.mutable_reward()->add_vgensoullist();
    souls.set_genid(4);
    souls.set_num(7);
    *won.add_simplegenlist() = reply.simplegenlist(0);
    won.mutable_simplegenlist(0)->set_level(77);
    // Read beforehand, because the same result arrives twice and must add 7 souls, not 14.
    const int held = GeneralManager::getInstance()->soulCount(4);
    for (int times = 0; times < 2; ++times) {
        tell("ReqKomingBattleNewMsg", won);
        run(2.5);
    }
    EXPECT_EQ(GeneralManager::getInstance()->soulCount(4), held + 7);
    EXPECT_EQ(GeneralManager::getInstance()->GetSimpleGen(won.simplegenlist(0).genid())->level(), 77);
    player->GetRegisterLayer("FlightEnd")->removeFromParent();
    EXPECT_FALSE(isOpen("FlightEnd"));
    // Registered by hand above, so it is taken out by hand as well.
    player->RemoveRegisterLayer("FlightScene");
}

// The town's dot follows what can be done now, not what was done before.
TEST_F(Cottage, ItsDotComesBackWithTheNextWave) {
    const int restsUntil = GamePlayer::GameTime() + 600;
    tell("ReqKomingEnterMsg", cottage(Reply::CONT_PAINO, Reply::PAINO_WIN, 1, restsUntil));
    // Drops the requests made so far, so that the check below finds a new one.
    asked();
    tell("ReqKomingBattleRewardMsg", RespKomingBattleRewardMsg());
    // The reply to the reward does not name the next wave, so the state has to be asked for again.
    EXPECT_TRUE(isAsked("ReqKomingEnterMsg"));
    const auto dotAfter = [&](int seconds) {
        pass(seconds);
        return marked();
    };
    tell("ReqKomingEnterMsg", cottage(Reply::CONT_PAINO, Reply::PAINO_LOSS, 2, restsUntil));
    EXPECT_FALSE(dotAfter(1));
    // Paying ends the rest at once: the dot is back after a second, although most of the 600 are
    // still to run.
    tell("ReqKomingClearTimeMsg", RespKomingClearTimeMsg());
    EXPECT_TRUE(dotAfter(1)) << "paid for";
    // This rest ends 900 seconds after the start. The check one second on falls within it, and the
    // one after 900 more falls beyond it.
    tell("ReqKomingEnterMsg", cottage(Reply::CONT_PAINO, Reply::PAINO_LOSS, 2, restsUntil + 300));
    // From here on the dot has to follow the clock without the cottage being open.
    player->GetRegisterLayer("NewKongMingHelpLayer")->removeFromParent();
    EXPECT_FALSE(dotAfter(1)) << "lost: a new rest";
    EXPECT_TRUE(dotAfter(900));
    tell("ReqKomingEnterMsg", cottage(Reply::CONT_PAINO, Reply::PAINO_LOSS, 2, restsUntil + 1800));
    EXPECT_FALSE(dotAfter(1)) << "lost again, and not gone back to the cottage";
}

TEST_F(Cottage, IsTheSameAsAPageAmongOthers) {
    // The fixture has opened the cottage on its own; it goes first, so that names are looked up in
    // the frame under test.
    player->GetRegisterLayer("NewKongMingHelpLayer")->removeFromParent();
    // The lambdas name Ref<Node> as their result, because the two layers differ in type and the
    // array needs one type of function pointer.
    const std::pair<const char*, Ref<Node> (*)()> frames[] = {
        {"WelfareSystemLayer", []() -> Ref<Node> { return WelfareSystemLayer::creatKM(); }},
        {"NewKomingLayer", []() -> Ref<Node> { return NewKomingLayer::creatKM(); }}};
    for (auto [name, frame] : frames) {
        SCOPED_TRACE(name);
        hub->addChild(frame(), 2);
        run(0.5);
        tell("ReqKomingEnterMsg", cottage(Reply::CAN_PAINO, Reply::PAINO_LOSS, 3));
        EXPECT_EQ(textOf("Label_PianoTimes"), "2/3");
        asked();
        tap("Button_Tan");
        EXPECT_TRUE(isAsked("ReqKomingPianoMsg"));
        tell("ReqKomingPianoMsg", RespKomingPianoMsg());
        tap("Button_JiTui");
        EXPECT_TRUE(isOpen("NewKomingBattlePopLayer"));
        player->GetRegisterLayer("NewKomingBattlePopLayer")->removeFromParent();
        RespKomingBattleMsg refused;
        refused.set_status(RespKomingBattleMsg::OVER_BATTLE_ERR);
        tell("ReqKomingBattlerMsg", refused);
        EXPECT_EQ(tip(), "RespKomingBattleMsg_Status_OVER_BATTLE_ERR");
        // The welfare screen has tabs and the other frame has none, so the cast decides which way
        // of closing is tried.
        if (auto pages = dynamic_cast<WelfareSystemLayer*>(player->GetRegisterLayer("WelfareSystemLayer"))) {
            const Widget *first = widget(pages, "Button_Active"), *second = widget(pages, "Button_KMhelp");
            // The tab that is open is the one that cannot be touched, so touching the first swaps
            // the two.
            EXPECT_TRUE(first->isTouchEnabled() && !second->isTouchEnabled());
            const Rect tab = first->worldBounds();
            touch::began(0, {tab.x + 20, tab.y + 20});
            touch::ended(0, {tab.x + 20, tab.y + 20});
            EXPECT_TRUE(!first->isTouchEnabled() && second->isTouchEnabled());
            pages->removeFromParent();
        } else {
            // With no wave left for today, NewKomingLayer closes by itself, and nothing here
            // removes it.
            tell("ReqKomingEnterMsg", cottage(Reply::CONT_PAINO, Reply::PAINO_LOSS, -1));
        }
        EXPECT_FALSE(isOpen(name));
    }
}
