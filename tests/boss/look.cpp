/*
 * Takes pictures of the boss screens in one state after another. A test hands made-up replies to
 * the screen it has opened, lets some time run and stores the picture under a name. Several
 * pictures come from a new reply to a screen that is already there, so the order of the replies
 * matters. All three tests end by expecting an empty log, so a screen that draws but complains on
 * the way fails too.
 */
#include "boss/koming/NewKomingLayer.h"
#include "boss/koming/WelfareSystemLayer.h"
#include "boss/spirit/NewChallengeFieldLayer.h"
#include "boss/spirit/NewSpiritEntryLayer.h"
#include "boss/SpiritManager.h"
#include "boss_replies.h"
#include "core/NewDateAndTimeUtil.h"
#include "generals/GeneralManager.h"
#include "town/look_stage.h"

using namespace engine;

namespace {

class BossLook : public HubLook {};

}  // namespace

TEST_F(BossLook, OfTheCottage) {
    using Reply = RespKomingEnterMsg;
    hub->OnKoming();
    tell("ReqKomingEnterMsg", cottage(Reply::CAN_PAINO, Reply::NO_PAINOED, 1));
    run(0.5);
    shoot("cottage-locked");
    tell("ReqKomingEnterMsg", cottage(Reply::CONT_PAINO, Reply::PAINO_LOSS, 2));
    run(0.1);
    shoot("cottage-open");
    tap("Button_JiTui");
    run(0.5);
    shoot("cottage-levels");
    close("NewKomingBattlePopLayer");
    // The last argument is a moment on the game's clock, not a duration: 595 seconds ahead, or 9
    // minutes 55.
    tell("ReqKomingEnterMsg", cottage(Reply::CAN_REWARD, Reply::PAINO_LOSS, 2, GamePlayer::GameTime() + 595));
    run(0.1);
    shoot("cottage-rest");
    tell("ReqKomingEnterMsg", cottage(Reply::HAS_GOT_REWARD, Reply::PAINO_WIN, 5));
    run(0.1);
    shoot("cottage-reward");
    tell("ReqKomingEnterMsg", cottage(Reply::CONT_PAINO, Reply::PAINO_LOSS, -1));
    run(0.1);
    shoot("cottage-over");
    close("NewKongMingHelpLayer");
    hub->addChild(NewKomingLayer::create(), 2);
    tell("ReqKomingEnterMsg", cottage(Reply::CONT_PAINO, Reply::PAINO_LOSS, 2));
    run(0.5);
    shoot("cottage-page");
    close("NewKomingLayer");
    hub->addChild(WelfareSystemLayer::creatKM(), 2);
    tell("ReqKomingEnterMsg", cottage(Reply::CONT_PAINO, Reply::PAINO_LOSS, 2));
    run(0.5);
    shoot("welfare");
    EXPECT_EQ(log.lines, std::vector<std::string>{});
}

// No way leads to these from the town.
TEST_F(BossLook, OfTheElderScreens) {
    // Pins the hour before the screen is made, so that the picture doesn't depend on when the test
    // runs.
    player->synchronizeClock(static_cast<int>(NewDateAndTimeUtil::parseTime("13:10:00")));
    hub->addChild(NewSpiritEntryLayer::create(), 2);
    run(0.5);
    shoot("boss-elder-entry");
    close("NewSpiritEntryLayer");
    // The player's rest is counted from this moment, so the hall is pictured while he still has to
    // wait.
    SpiritManager::getSpiritManager()->recordLastTime(GamePlayer::GameTime());
    // General 1 stands on place 1 and so on up to 4.
    for (int place = 1; place <= 4; ++place) {
        VGeneralPos general;
        general.set_pos(static_cast<EGeneralBattlePos>(place));
        general.set_genid(place);
        GeneralManager::getInstance()->SetGenPos(general);
    }
    hub->addChild(NewChallengeFieldLayer::create({1, 25, 30, 18250000, 30000000, 0}), 2);
    run(0.5);
    shoot("boss-elder-hall");
    tell("ReqSoulsRankMsg", ranking(12));
    run(0.7);
    shoot("boss-elder-ranking");
    EXPECT_EQ(log.lines, std::vector<std::string>{});
}

TEST_F(BossLook, OfTheWorldBoss) {
    const int now = GamePlayer::GameTime();
    // 5025 seconds are 1:23:45, and the 25025 further down are 6:57:05, which has leading zeros to
    // draw.
    tell("ReqShowSoulChallengeMsg", nextBoss(SoulTodayStatus::WAIT_FOR_FIRST_OPEN, 1, now + 5025));
    run(0.5);
    shoot("boss-first");
    tell("ReqShowSoulChallengeMsg",
         nextBoss(SoulTodayStatus::WAIT_FOR_OPEN, 2, now + 25025, "虎牢關前一聲吼", 50000));
    run(0.5);
    shoot("boss-waiting");
    tap("Button_Harm");
    tell("ReqSoulsRankMsg", ranking(12));
    run(0.5);
    shoot("boss-ranking");
    close("NewVersionSpiritEntryLayer");
    tell("ReqSoulsEnterMsg", hall(1, now + 45));
    run(0.5);
    shoot("boss-hall");
    tell("ReqSoulsEnterMsg", hall(2));
    run(0.5);
    shoot("boss-hall-ready");
    EXPECT_EQ(log.lines, std::vector<std::string>{});
}
