#include "boss_stage.h"
#include "GameLogic/NewVersionGame/battle/FlightMSG.h"
#include "GameLogic/NewVersionGame/boss/koming/NewKomingBattlePopLayer.h"
#include "GameLogic/NewVersionGame/boss/koming/NewKomingLayer.h"

using namespace engine;
using Reply = RespKomingEnterMsg;

namespace {

class Cottage : public BossStage {
  protected:
    Cottage() {
        hub->OnKoming();
        run(0.5);
    }
    bool marked() { return MainLayerAniManager::getMainLayerAniManager()->isMainTipShown(MAIN_UI_KOMING); }
};

}  // namespace

TEST_F(Cottage, ShowsWhatCanBeDone) {
    EXPECT_TRUE(isAsked("ReqKomingEnterMsg"));
    EXPECT_FALSE(shows("Button_Tan") || shows("Button_JiTui"));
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
    const char* lefts[] = {"Button_Tan", "Button_GetPianoReward"};
    const char* rights[] = {"Panel_FlightLock", "Button_JiTui", "Button_Get", "Panel_DayEnd",
                            "Panel_FlightCD"};
    for (const auto& now : cases) {
        SCOPED_TRACE(std::string(now.left) + " " + now.right);
        tell("ReqKomingEnterMsg", cottage(now.piano, now.battle, now.wave));
        for (const char* name : lefts) EXPECT_EQ(shows(name), name == std::string(now.left)) << name;
        for (const char* name : rights) EXPECT_EQ(shows(name), name == std::string(now.right)) << name;
        EXPECT_EQ(marked(), now.marked);
        const bool playable = now.piano == Reply::CAN_PAINO || now.piano == Reply::CAN_REWARD;
        EXPECT_EQ(find(now.left)->isTouchEnabled(), playable);
    }
}

TEST_F(Cottage, TheThirdDayIsRewardedOnce) {
    tell("ReqKomingEnterMsg", cottage(Reply::CAN_PAINO, Reply::NO_PAINOED, 1));
    RespKomingPianoMsg played;
    played.set_status(RespKomingPianoMsg::PAINOED_ERR);
    tell("ReqKomingPianoMsg", played);
    EXPECT_TRUE(shows("Button_Tan"));
    played.set_status(RespKomingPianoMsg::SUCC);
    played.set_countinuenum(3);
    tell("ReqKomingPianoMsg", played);
    EXPECT_TRUE(shows("Button_GetPianoReward") && shows("Button_JiTui"));

    RespKomingRewardMsg reward;
    reward.set_goldreward(50);
    reward.set_rolegold(1330);
    tell("ReqKomingRewardMsg", reward);
    EXPECT_EQ(role.gold(), 1330);
    // Played today: the next time is tomorrow.
    EXPECT_TRUE(shows("Button_Tan"));
    EXPECT_FALSE(find("Button_Tan")->isTouchEnabled());
}

TEST_F(Cottage, TheRestCanBeWaitedForOrPaid) {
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
    cleared.set_status(RespKomingClearTimeMsg::FAILED_GOLD_NOT_ENOUGH);
    tell("ReqKomingClearTimeMsg", cleared);
    run(0.1);
    EXPECT_EQ(role.gold(), 1280);
    EXPECT_TRUE(shows("Button_SpeedUp"));
    pass(631);
    EXPECT_TRUE(shows("Button_JiTui"));

    tell("ReqKomingEnterMsg", cottage(Reply::CONT_PAINO, Reply::PAINO_LOSS, 2, GamePlayer::GameTime() + 100));
    cleared.set_status(RespKomingClearTimeMsg::SUCC);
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
    ASSERT_FALSE(isOpen("NewKongMingHelpLayer"));
    RespKomingRewardMsg gold;
    gold.set_rolegold(2000);
    tell("ReqKomingRewardMsg", gold);
    RespKomingBattleRewardMsg coin;
    coin.set_curcoin(30000);
    tell("ReqKomingBattleRewardMsg", coin);
    tell("ReqKomingEnterMsg", cottage(Reply::CAN_PAINO, Reply::NO_PAINOED, 1));
    tell("ReqKomingPianoMsg", RespKomingPianoMsg());
    EXPECT_EQ(role.gold(), 2000);
    EXPECT_EQ(role.coin(), 30000);
}

TEST_F(Cottage, LevelsOpenTheDifficulties) {
    const char* buttons[] = {"Button_EASY", "Button_COMMON", "Button_HARD", "Button_NIGHTMARE"};
    const char* locks[] = {"ImageView_15", "ImageView_25", "ImageView_35"};
    tell("ReqKomingEnterMsg", cottage(Reply::CONT_PAINO, Reply::PAINO_LOSS, 2));
    for (auto [level, open] : {std::pair{28, 3}, {27, 2}, {20, 2}, {19, 1}}) {
        player->GetRole()->set_level(level);
        tap("Button_JiTui");
        run(0.5);
        for (int i = 0; i < 4; ++i) {
            EXPECT_EQ(find(buttons[i])->isTouchEnabled(), i < open) << level << buttons[i];
        }
        for (int i = 0; i < 3; ++i) EXPECT_EQ(shows(locks[i]), i + 1 >= open) << level << locks[i];
        player->GetRegisterLayer("NewKomingBattlePopLayer")->removeFromParent();
    }
    // A wave that the table lacks offers nothing, and breaks nothing.
    hub->addChild(NewKomingBattlePopLayer::create(6));
    EXPECT_FALSE(shows("ImageView_PropBg1"));
}

TEST_F(Cottage, ARefusedBattleLeavesTheTown) {
    RespCheckKomingBattleMsg check;
    for (int status = 2; status <= 9; ++status) {
        check.set_status(static_cast<RespCheckKomingBattleMsg::Status>(status));
        tell("ReqCheckKomingBattleMsg", check);
        EXPECT_NE(tip(), "") << status;
        EXPECT_TRUE(isOpen("FinalMainLayer"));
    }
    check.set_status(RespCheckKomingBattleMsg::SUCC);
    tell("ReqCheckKomingBattleMsg", check);
    EXPECT_EQ(FlightMSG::getFlightMSGIndance()->battleMode, BATTLE_KONGMING);
    EXPECT_FALSE(isOpen("FinalMainLayer"));
}

TEST_F(Cottage, IsTheSameAsAPageAmongOthers) {
    player->GetRegisterLayer("NewKongMingHelpLayer")->removeFromParent();
    hub->addChild(NewKomingLayer::create(), 2);
    run(0.5);
    tell("ReqKomingEnterMsg", cottage(Reply::CAN_PAINO, Reply::PAINO_LOSS, 3));
    asked();
    tap("Button_Tan");
    EXPECT_TRUE(isAsked("ReqKomingPianoMsg"));
    tell("ReqKomingPianoMsg", RespKomingPianoMsg());
    tap("Button_JiTui");
    EXPECT_TRUE(isOpen("NewKomingBattlePopLayer"));
    player->GetRegisterLayer("NewKomingBattlePopLayer")->removeFromParent();
    tap("Button_Close");
    run(0.3);
    EXPECT_FALSE(isOpen("NewKomingLayer"));
}
