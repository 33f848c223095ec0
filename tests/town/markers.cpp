/*
 * Checks when the markers on the town's buttons and buildings show. A test changes a manager, the
 * role or the clock, lets time pass and asks shows() for a slot. Some slots keep what
 * setMainTipShow() gave them, while others are worked out again from the managers and the time, so
 * setting them by hand has no lasting effect. The managers are shared objects that outlive the
 * town.
 */
#include "boss/SpiritManager.h"
#include "core/GameApi.h"
#include "core/net/MessageCmd.h"
#include "core/NewDateAndTimeUtil.h"
#include "guild/GuildManager.h"
#include "main/MainLayerAniManager.h"
#include "msg/KqMPushRedDotStatus.pb.h"
#include "social/FriendManager.h"
#include "stores/game_tables.h"
#include "town_stage.h"
#include "vo/KqVApplyFriend.pb.h"
#include "vo/KqVGrain.pb.h"
#include "vo/KqVGuild.pb.h"

using namespace engine;

namespace {

class Markers : public TownStage {
  protected:
    // Ten o'clock lies before the feast at noon, so a test starts with no feast going on.
    Markers() { setTime("2023-11-14 10:00:00"); }
    // As it is drawn, a frame later.
    bool shows(MainUI slot) {
        run(0.04);
        return markers->isMainTipShown(slot);
    }
    MainLayerAniManager* markers = MainLayerAniManager::getMainLayerAniManager();
};

}  // namespace

TEST_F(Markers, SitOnWhatTheyMark) {
    FinalMainLayer* hub = enter();
    markers->setMainTipShow(MAIN_UI_TASK, true);
    markers->setMainTipShow(MAIN_UI_STONE, true);
    markers->setMainTipShow(MAIN_UI_GUILD, true);  // follows the guild alone
    EXPECT_TRUE(shows(MAIN_UI_TASK));
    EXPECT_FALSE(shows(MAIN_UI_STONE));
    EXPECT_FALSE(shows(MAIN_UI_GUILD));

    const Vec2 corner = find("Button_Task")->position();
    // The dot is a sibling of the button, not its child, so the search goes through the parent. It
    // counts when it is visible, above the button's position and less than 40 to the right of it.
    const auto isDotAt = [&] {
        for (const auto& child : find("Button_Task")->parent()->children()) {
            const Vec2 place = child->position();
            if (child->isVisible() && child->name() == "ImageView_SignInboxPoint" && place.x > corner.x &&
                place.x < corner.x + 40 && place.y > corner.y) {
                return true;
            }
        }
        return false;
    };
    EXPECT_TRUE(isDotAt());
    tap("Button_Rotation");
    run(0.5);
    EXPECT_FALSE(isDotAt());
    tap("Button_Rotation");
    run(0.5);
    EXPECT_TRUE(isDotAt());

    // The markers belong to their manager and not to the town, so updating without a town must do
    // no harm and the next town must show the same dot.
    hub->removeFromParent();
    EXPECT_FALSE(FinalMainLayer::getInstance());
    markers->updateAniAtOnce();
    enter();
    EXPECT_TRUE(isDotAt()) << "the next town shows the same";
    // The manager is shared, so the dot would otherwise stay set after this test.
    markers->setMainTipShow(MAIN_UI_TASK, false);
}

TEST_F(Markers, FollowTheStores) {
    enter();
    GuildManager* guild = GuildManager::getGuildManager();
    guild->m_bGuildInviteDot = true;
    run(1);
    EXPECT_TRUE(shows(MAIN_UI_GUILD));
    // Any guild id makes the role a member: the invitation stops counting, while the worship dot
    // below does count.
    player->GetGuild()->set_guildid(3);
    run(1);
    EXPECT_FALSE(shows(MAIN_UI_GUILD)) << "members aren't invited";
    guild->m_bGuildWorshipDot = true;
    run(1);
    EXPECT_TRUE(shows(MAIN_UI_GUILD));

    FriendManager* friends = FriendManager::getFriendManager();
    // A waiting gift marks the slot only while some may still be taken today. An application to be
    // friends marks it even with none left.
    friends->setLeftRecvTime(3);
    friends->addToStrengthList(VGrain());
    EXPECT_TRUE(shows(MAIN_UI_FRIEND));
    friends->setLeftRecvTime(0);
    EXPECT_FALSE(shows(MAIN_UI_FRIEND)) << "no more gifts today";
    VApplyFriend request;
    request.set_sendroleid(5);
    friends->addToApplyList(request);
    EXPECT_TRUE(shows(MAIN_UI_FRIEND));

    // In the morning others may be taken.
    const long four = NewDateAndTimeUtil::parseServerDateLocalTime("4:00:00");
    // The clock goes from 3:59 to 5:00. Passing four o'clock begins a new day for gifts, so the
    // list has to be asked for again.
    player->synchronizeClock(static_cast<int>(four) - 60);
    run(0.1);
    asked();
    player->synchronizeClock(static_cast<int>(four) + 3600);
    run(0.1);
    EXPECT_TRUE(isAsked("ReqOpenGaveGrainMsg"));

    const int now = GamePlayer::GameTime();
    // Entry 1 has been free for 5 s but doesn't count, as lowRecruitFreeCount is 0. Entry 3 is
    // free in 3 s, so the marker is off after one second and on after about four, without any
    // message.
    markers->recruitFreeAt = {{1, now - 5}, {3, now + 3}};
    markers->lowRecruitFreeCount = 0;
    run(1);
    EXPECT_FALSE(shows(MAIN_UI_RECRUIT));
    run(3);
    EXPECT_TRUE(shows(MAIN_UI_RECRUIT)) << "by time alone";
    markers->recruitFreeAt[3] = now + 9999;
    run(1);
    EXPECT_FALSE(shows(MAIN_UI_RECRUIT));
    RespPushRedDotStatus midnight;
    midnight.add_status(RespPushRedDotStatus::HAS_FREE_RECRUIT);
    MessageCmd::GetCmd()->HandleManager(1301, encode(midnight));
    run(1);
    EXPECT_TRUE(shows(MAIN_UI_RECRUIT)) << "others of a new day";

    markers->komingRemainTime = now + 60;
    run(1);
    EXPECT_FALSE(shows(MAIN_UI_KOMING));
    SpiritManager::getSpiritManager()->m_iKomingTipState = 5;
    run(1);
    EXPECT_TRUE(shows(MAIN_UI_KOMING));
}

TEST_F(Markers, CallToTheFeastAndTheWorldBoss) {
    SpiritManager* spirit = SpiritManager::getSpiritManager();
    // Level 18 is the last at which the boss doesn't call; 19 is the first at which it does. The
    // reply gets the level too, so that entering doesn't change it.
    player->GetRole()->set_level(18);
    reply.mutable_role()->set_level(18);
    enter();
    const auto at = [&](const char* time) {
        setTime(time);
        return shows(MAIN_UI_ACTIVITY);
    };
    spirit->setBossAlive(false);
    EXPECT_FALSE(at("2023-11-14 11:59:59"));
    EXPECT_TRUE(at("2023-11-14 12:00:00"));
    EXPECT_EQ(spirit->m_iFeastEnergyState, 0);
    // The state holds for the current feast alone: it silences the marker at 12:30, yet the feast
    // at 18:00 shows it again.
    spirit->m_iFeastEnergyState = 79;  // taken
    EXPECT_FALSE(at("2023-11-14 12:30:00"));
    spirit->setActivityReward(true);
    EXPECT_TRUE(at("2023-11-14 12:40:00"));
    spirit->setActivityReward(false);
    EXPECT_FALSE(at("2023-11-14 12:41:00"));

    EXPECT_FALSE(at("2023-11-14 12:56:00"));  // the boss rises
    EXPECT_TRUE(spirit->isBossAlive());
    EXPECT_FALSE(at("2023-11-14 13:10:00")) << "only above its level";
    player->GetRole()->set_level(19);
    EXPECT_TRUE(at("2023-11-14 13:11:00"));
    EXPECT_FALSE(at("2023-11-14 15:00:00"));
    EXPECT_TRUE(at("2023-11-14 18:00:00"));

    spirit->m_iFeastEnergyState = 79;
    markers->setMainTipShow(MAIN_UI_ACTIVITY, false);
    EXPECT_FALSE(at("2023-11-14 19:00:00"));
    // The clock jumps from one feast into the next with no moment between them, so a change from
    // feast to no feast can't be what resets the state; the new day's feast has to be told from
    // the old one.
    EXPECT_TRUE(at("2023-11-15 12:30:00")) << "another feast; the game slept in between";
}
