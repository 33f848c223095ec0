/*
 * Tests what a sweep report does to the player's goods and how its window tells it. The fixture
 * leaves the map open on stage 1102 with its attempts answered, and report() builds successful
 * replies that the tests then alter. One test compares coins, souls and bag before and after; the
 * other follows the rows of the window and the touches that hurry it to its end and close it.
 */
#include "battle/FinalCampaignLayer.h"
#include "campaign_stage.h"
#include "core/GameApi.h"
#include "engine/ui/ScrollView.h"
#include "generals/GeneralManager.h"
#include "items/GameBagManager.h"
#include "msg/KqMHurdle.pb.h"
#include "msg/KqMRoleActive.pb.h"

using namespace engine;

namespace {

constexpr int iron = 20011;

class SweepTest : public TownStage {
  protected:
    // The first request for attempts is answered and then taken off the list, so a later
    // ReqOpenEpicMsg can only come from a sweep.
    SweepTest() {
        enter();
        winUpTo(1105);
        FinalCampaignLayer::OnStage(1102);
        tell("ReqOpenEpicMsg", attemptsLeft(10, 5));
        asked();
    }
    // By the number of things that each of them brings.
    static RespRaidHurdleMsg report(std::initializer_list<int> sweeps) {
        RespRaidHurdleMsg message;
        message.set_status(RespRaidHurdleMsg::SUCC);
        *message.mutable_role() = *GamePlayer::GetPlayer()->GetRole();
        // Differs from what adding the rewards of 100 would give, so the test can tell that the
        // coins are taken from the role in the reply.
        message.mutable_role()->set_coin(4321);
        for (int things : sweeps) {
            VReward& reward = *message.add_rewardlist();
            reward.set_coinreward(100);
            // Positions start at 700 in each sweep, so two sweeps report gains in the same place
            // of the bag.
            for (int i = 0; i < things; ++i) {
                VItem& item = *reward.add_itemlist();
                item.set_itemid(iron);
                item.set_pos(700 + i);
                item.set_num(2);
            }
        }
        return message;
    }
    static Node* row(int tag) { return find("ScrollView_Show")->childWithTag(tag); }
    static int ironIn(int position) {
        // An empty place counts as zero, which lets the test check that a stack has gone.
        const VItem* stack = GameBagManager::getIndance()->getOneItemToBag(position, true);
        return stack ? stack->num() : 0;
    }
};

}  // namespace

TEST_F(SweepTest, GivesEveryGainOnce) {
    RespRaidHurdleMsg message = report({1, 1});
    const int souls = GeneralManager::getInstance()->soulCount(45);
    VGenSoul& soul = *message.mutable_rewardlist(0)->add_vgensoullist();
    soul.set_genid(45);
    soul.set_num(3);
    // Each of the two rewards names 2 iron at place 700, but the total sent along says 9. The bag
    // must end at 9: adding the rewards on top would count them twice.
    VItem total;
    total.set_itemid(iron);
    total.set_pos(700);
    total.set_num(9);
    *message.add_vitem() = total;
    tell("ReqShowActiveReward", RespShowActiveReward());  // sweeping is one of the daily routines
    tell("ReqRaidHurdleMsg", message);
    // Kept in a variable because both counts below need the same list.
    const auto requests = asked();
    EXPECT_EQ(player->GetRole()->coin(), 4321);
    EXPECT_EQ(ironIn(700), 9);
    EXPECT_EQ(GeneralManager::getInstance()->soulCount(45), souls + 3);
    EXPECT_EQ(std::ranges::count(requests, "ReqOpenEpicMsg"), 1);
    EXPECT_EQ(std::ranges::count(requests, "ReqShowActiveReward"), 1);

    // What finds no room in the bag comes without a position.
    constexpr int sword = 10131;
    message = report({1});
    message.mutable_rewardlist(0)->mutable_itemlist(0)->set_itemid(sword);
    message.mutable_rewardlist(0)->mutable_itemlist(0)->clear_pos();
    const int swords = GameBagManager::getIndance()->getItemTotalNumById(sword);
    tell("ReqRaidHurdleMsg", message);
    EXPECT_EQ(GameBagManager::getIndance()->getItemTotalNumById(sword), swords);

    message = report({});
    *message.add_vitem() = total;
    // A total of zero empties the place in the bag.
    message.mutable_vitem(0)->set_num(0);
    tell("ReqRaidHurdleMsg", message);
    EXPECT_EQ(ironIn(700), 0);
}

TEST_F(SweepTest, TellsOneBattleAfterAnother) {
    // Per sweep, the number of things; then the height of each row, the first being the highest,
    // and that of the closing part. Three things need less room than six, so the single row sits
    // at 300 instead of 150.
    const struct {
        std::initializer_list<int> things;
        std::vector<float> rows;
        float end;
    } reports[] = {{{3}, {300}, 150}, {{6}, {150}, 0}, {{0, 6, 1}, {580, 320, 150}, 0}};
    for (const auto& expected : reports) {
        SCOPED_TRACE(expected.rows.front());
        tell("ReqRaidHurdleMsg", report(expected.things));  // takes the place of the last
        tell("ReqOpenEpicMsg", attemptsLeft(10, 5));
        for (size_t i = 0; i < expected.rows.size(); ++i) {
            EXPECT_EQ(row(static_cast<int>(i) + 1)->position().y, expected.rows[i]);
        }
        EXPECT_EQ(find("ImageView_SweepOver")->parent()->position().y, expected.end);
        EXPECT_EQ(row(1)->find("ImageView_NoGet")->isVisible(), false);
        run(0.3);
        // While the report is still being told, the first touch only brings its end and the window
        // stays open.
        tap("Button_Close");
        run(0.5);
        ASSERT_TRUE(isOpen("NewGameSweep")) << "there is more to tell";
        EXPECT_TRUE(find("ImageView_SweepOver")->isVisible()) << "the touch brings it at once";
        run(8);
        EXPECT_TRUE(find("ImageView_SweepOver")->isVisible());
        // The note for an empty sweep appears only when its row has been told, and only if the
        // sweep brought nothing, as the first of {0, 6, 1}.
        EXPECT_EQ(row(1)->find("ImageView_NoGet")->isVisible(), *expected.things.begin() == 0);
    }
    touch::began(0, {30, 360});  // beside it
    touch::ended(0, {30, 360});
    run(0.3);
    EXPECT_FALSE(isOpen("NewGameSweep"));
}
