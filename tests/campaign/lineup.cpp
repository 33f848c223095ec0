/*
 * Checks the screen on which the player lines up as many as five generals before a battle. The
 * helper open creates it over the town and answers its request with the saved places and twelve
 * generals, of whom number n has a power of n times 100, so that sums are easy to follow. Taps
 * then move generals in and out, the start button sends the lineup, and the counter accepted tells
 * whether the screen has called back, which it may do once the server has agreed.
 */
#include "battle/lineup/Fates.h"
#include "battle/NewGeneralsArray.h"
#include "core/GameApi.h"
#include "engine/ui/ScrollView.h"
#include "generals/GeneralManager.h"
#include "msg/KqMDragGeneral.pb.h"
#include "msg/KqMGetTotalCombatPower.pb.h"
#include "msg/KqMShowGenPos.pb.h"
#include "town/town_stage.h"
#include "vo/KqVSimpleGen.pb.h"

using namespace engine;

namespace {

using Lineup = std::vector<int>;  // by place, 0 for none

class LineupTest : public TownStage {
  protected:
    LineupTest() : town(enter()) {}

    void open(ShowGenPosType battle, const Lineup& saved) {
        // Lets a test open the screen a second time for another kind of battle.
        if (isOpen("NewGeneralsArray")) player->GetRegisterLayer("NewGeneralsArray")->removeFromParent();
        asked();
        accepted = 0;
        town->addChild(NewGeneralsArray::create(battle, {town, [this] { ++accepted; }}), 2);
        ASSERT_TRUE(isAsked("ReqShowGeneralPosMsg"));
        RespShowGeneralPosMsg message;
        for (size_t i = 0; i < saved.size(); ++i) {
            VGeneralPos& position = *message.add_genposlist();
            // Places count from 1, the list from 0: {4, 0, 8} puts general 4 on place 1, nobody on
            // place 2 and general 8 on place 3.
            position.set_pos(static_cast<EGeneralBattlePos>(i + 1));
            position.set_genid(saved[i]);
        }
        for (int id = 1; id <= 12; ++id) {
            VGenCombatPower& power = *message.add_gencombatpowerlist();
            power.set_genid(id);
            power.set_combatpower(id * 100);
            // General 5 has no soldiers left and serves as the fallen one. The others have 50 of
            // 100.
            power.set_cursoldiernum(id == 5 ? 0 : 50);
            power.set_totalsoldiernum(100);
        }
        tell("ReqShowGeneralPosMsg", message);
        run(1);
    }
    // Offers two generals of friends: the wanted one with a power of 5000 and an owner, and the
    // one with the next number without either. The second is there to be refused.
    void lend(int general, int owner) {
        RespGetFriendHelpGenMsg message;
        FriendGenInfo& offer = *message.add_friendgeninfolist();
        offer.set_ownerroleid(owner);
        offer.mutable_vsimplegen()->set_genid(general);
        offer.mutable_gencombatpower()->set_combatpower(5000);
        FriendGenInfo& other = *message.add_friendgeninfolist();
        other.mutable_vsimplegen()->set_genid(general + 1);
        tell("ReqGetFriendHelpGenMsg", message);
        run(0.3);
    }
    void tapGeneral(int id) { tap(("GeneralsList_" + itostr(id)).c_str()); }
    void tellTotal(int power) {
        RespGetTotalCombatPowerMsg message;
        message.set_totalcombatpower(power);
        tell("ReqGetTotalCombatPowerMsg", message);
    }
    // What goes out when the player starts.
    ReqDragGeneralMsg saved() {
        const auto request = sent<ReqDragGeneralMsg>();
        return request;
    }
    static Lineup generalsOf(const ReqDragGeneralMsg& request) {
        Lineup lineup(5);
        // Sorts the generals by place, whatever order they were sent in. Places that the request
        // leaves out stay 0, and at() throws for one beyond the fifth.
        for (const VGeneralPos& place : request.genposlist()) lineup.at(place.pos() - 1u) = place.genid();
        return lineup;
    }
    static std::string power() { return textOf("LabelAtlas_powerpoint"); }

    FinalMainLayer* town;
    int accepted = 0;
};

}  // namespace

TEST_F(LineupTest, PlacesRemovesAndSaves) {
    open(ShowGenPosType_Arena, {4, 0, 8});
    // 400 and 800 for the generals 4 and 8.
    EXPECT_EQ(power(), "1200");
    tapGeneral(9);  // the first free place
    tapGeneral(9);  // stands already
    tapGeneral(10);
    // 900 and 1000 more. Had the second tap on general 9 counted, the sum would be off.
    EXPECT_EQ(power(), "3100");
    // Began and ended are sent apart, because the notice is to be seen just while the finger is
    // down. This touch fills the fifth place, so the next general finds none.
    touch::began(0, middleOf("GeneralsList_7"));
    EXPECT_FALSE(find("Panel_genfull")->isVisible());
    touch::ended(0, middleOf("GeneralsList_7"));
    touch::began(0, middleOf("GeneralsList_6"));
    EXPECT_TRUE(find("Panel_genfull")->isVisible()) << "all five are taken";
    touch::ended(0, middleOf("GeneralsList_6"));
    EXPECT_FALSE(find("Panel_genfull")->isVisible());
    // The first tap empties place 1 and the second finds nobody there. General 6 then takes it, as
    // the first free place.
    tap("ImageView_gen1");
    tap("ImageView_gen1");
    tapGeneral(6);

    tap("Button_start");
    const ReqDragGeneralMsg request = saved();
    EXPECT_EQ(request.type(), ShowGenPosType_Arena);
    EXPECT_EQ(generalsOf(request), (Lineup{6, 9, 8, 10, 7}));
    // 7 is the player's own role, which marks the general as his and not a friend's.
    EXPECT_EQ(request.genposlist(0).ownerroleid(), 7);
    EXPECT_EQ(accepted, 0);
    // Pairs of a status and the number of the text that explains it. None of these refusals may
    // start the battle.
    for (auto [status, text] : {std::pair(2, 1006),
                                {3, 1007},
                                {4, 1019},
                                {7, 1349},
                                {8, 1350},
                                {9, 593},
                                {10, 1351},
                                {11, 1352},
                                {12, 1375}}) {
        RespDragGeneralMsg refusal;
        refusal.set_status(static_cast<RespDragGeneralMsg::Status>(status));
        tell("ReqDragGeneralMsg", refusal);
        EXPECT_EQ(tip(), GameApi::GetString(text));
    }
    EXPECT_EQ(accepted, 0);
    // A reply with nothing set counts as consent.
    tell("ReqDragGeneralMsg", RespDragGeneralMsg());
    EXPECT_EQ(accepted, 1);
}

// What offers a battle lies under the button that starts it.
TEST_F(LineupTest, ADoubleTapDoesNotStartTheBattle) {
    town->addChild(NewGeneralsArray::create(ShowGenPosType_Campaign, {town, [] {}}), 2);
    ASSERT_TRUE(isAsked("ReqShowGeneralPosMsg"));
    findScreen<NewGeneralsArray>()->reconnected();
    ASSERT_TRUE(isAsked("ReqShowGeneralPosMsg")) << "the answer was lost with the line";
    RespShowGeneralPosMsg saved;
    // Fills all five places, so that the start button has no empty one to ask about.
    for (int id = 1; id <= 5; ++id) {
        saved.add_gencombatpowerlist()->set_genid(id);
        saved.add_genposlist()->set_genid(id);
        saved.mutable_genposlist(id - 1)->set_pos(static_cast<EGeneralBattlePos>(id));
    }
    tell("ReqShowGeneralPosMsg", saved);
    tellTotal(1);
    // After 0.4 seconds the start button is still dead, and after 0.2 more it works. A second tap
    // meant for the button below falls into the first span.
    run(0.4);
    asked();
    tap("Button_start");
    EXPECT_FALSE(isAsked("ReqDragGeneralMsg"));
    run(0.2);
    tap("Button_start");
    EXPECT_TRUE(isAsked("ReqDragGeneralMsg"));
}

TEST_F(LineupTest, AsksOnlyAboutPlacesThatCouldBeFilled) {
    open(ShowGenPosType_Campaign, {});
    tap("Button_start");
    // With nobody in line there is a hint and no request at all.
    EXPECT_EQ(tip(), GameApi::GetString(1359));
    EXPECT_TRUE(asked().empty());
    tapGeneral(9);
    tap("Button_start");
    // One general stands and four places are free, so the screen asks the player first and sends
    // nothing yet.
    EXPECT_TRUE(asked().empty());
    run(0.3);
    // After a refusal the question has to come again at the next start, and a yes then sends the
    // lineup with its gaps.
    tap("Button_Cancel");
    run(0.3);
    tap("Button_start");
    run(0.3);
    tap("Button_Sure");
    EXPECT_EQ(generalsOf(saved()), (Lineup{9, 0, 0, 0, 0}));
}

TEST_F(LineupTest, TakesOneGeneralOfAFriend) {
    open(ShowGenPosType_Campaign, {9});
    tap("Button_friendlist");
    ASSERT_TRUE(isAsked("ReqGetFriendHelpGenMsg"));
    lend(9, 104);
    tapGeneral(9);
    EXPECT_EQ(tip(), GameApi::GetString(1350)) << "the own one of the same name stands there";
    tap("ImageView_gen1");
    tapGeneral(9);
    // The friend's general counts with his own 5000, not with the 900 of the player's general of
    // the same number.
    EXPECT_EQ(power(), "5000");
    // A second general of a friend is refused, even though places are free.
    tapGeneral(10);
    EXPECT_EQ(tip(), GameApi::GetString(1349));
    tap("Button_generallist");
    run(0.5);
    tapGeneral(8);
    tap("Button_start");
    run(0.3);
    tap("Button_Sure");
    const ReqDragGeneralMsg request = saved();
    EXPECT_EQ(generalsOf(request), (Lineup{9, 8, 0, 0, 0}));
    // The owner goes along with each place: the friend's role for the first, the player's for the
    // second.
    EXPECT_EQ(request.genposlist(0).ownerroleid(), 104);
    EXPECT_EQ(request.genposlist(1).ownerroleid(), 7);
}

// Liu Bei and his brothers (1, 2, 3) share a fate; the server alone knows what it is worth.
TEST_F(LineupTest, AsksWhatFatesAreWorth) {
    open(ShowGenPosType_Campaign, {1, 2});
    EXPECT_EQ(textOf("Label_genLuckDes"), "");
    // Two of the three make no fate, so the plain sum needs no question.
    EXPECT_TRUE(asked().empty());
    tapGeneral(3);
    EXPECT_EQ(textOf("Label_genLuckDes"), "桃園結義  ");
    // Until the server answers, the plain sum of 100, 200 and 300 is shown.
    EXPECT_EQ(power(), "600");
    ASSERT_TRUE(isAsked("ReqGetTotalCombatPowerMsg"));

    ComLoadingLayer::RespNetworking(0);
    tapGeneral(9);
    EXPECT_TRUE(asked().empty()) << "one question at a time";
    // This answers the question about 1, 2 and 3, but general 9 has joined since. The number is
    // dropped, 600 and 900 stay as 1500, and the screen asks again for the present lineup.
    tellTotal(777);
    EXPECT_EQ(power(), "1500") << "that was another lineup";
    ASSERT_TRUE(isAsked("ReqGetTotalCombatPowerMsg"));
    tellTotal(1777);
    EXPECT_EQ(power(), "1777");

    tap("Button_Country1");
    run(0.2);
    // The choice of a country thins out the list of generals. General 1 leaves the list but not
    // his place, so the power stays as it was.
    EXPECT_FALSE(find("GeneralsList_1"));
    EXPECT_TRUE(find("GeneralsList_9"));
    EXPECT_EQ(power(), "1777");
    tap("Button_generallist");
    EXPECT_TRUE(find("GeneralsList_9")) << "the page shows already";
}

TEST_F(LineupTest, ListsFatesByWhatTheyRaise) {
    const auto names = [](int general, int attribute) {
        std::vector<std::string> found;
        for (const Fate& fate : genLuckList(general, attribute)) found.push_back(fate.name);
        return found;
    };
    // Attribute 0 gives all fates of the general, another number those that raise it, and a
    // general without fates gives an empty list.
    EXPECT_EQ(names(1, 0), (std::vector<std::string>{"桃園結義", "三顧茅廬"}));
    EXPECT_EQ(names(1, 3), std::vector<std::string>{"桃園結義"});
    EXPECT_EQ(names(21, 0), std::vector<std::string>{});

    open(ShowGenPosType_Campaign, {2});
    tap("Button_fatelist");
    auto list = dynamic_cast<ScrollView*>(find("ScrollView_general"));
    const Node* group = list->childWithTag(20000);
    ASSERT_TRUE(group);
    // In this group general 3 has to come to the right of general 1.
    EXPECT_GT(group->childWithTag(3)->position().x, group->childWithTag(1)->position().x);
    tapGeneral(1);
    for (const auto& each : list->children()) {
        // Groups without general 1 are passed over; in the others he has to be marked as chosen.
        if (Node* general = each->childWithTag(1)) {
            EXPECT_TRUE(general->find("ImageView_Selected")->isVisible()) << "in every fate";
        }
    }
}

TEST_F(LineupTest, OfTheTowerCountsTheFallen) {
    open(ShowGenPosType_Tower, {4});
    const auto shows = [](const char* cell, const char* mark) { return find(cell)->find(mark)->isVisible(); };
    EXPECT_TRUE(shows("GeneralsList_5", "ImageView_dead"));
    EXPECT_FALSE(shows("GeneralsList_4", "ImageView_dead"));
    EXPECT_TRUE(find("ImageView_gen1")->find("ImageView_bloodBg")->isVisible());
    // The same numbers of soldiers again, but in the campaign a general without any isn't marked
    // as dead.
    open(ShowGenPosType_Campaign, {4});
    EXPECT_FALSE(shows("GeneralsList_5", "ImageView_dead"));
}

TEST_F(LineupTest, ClosesWhenTheServerHasNone) {
    open(ShowGenPosType_Campaign, {4});
    RespShowGeneralPosMsg refusal;
    refusal.set_status(RespShowGeneralPosMsg::FAILED_UNKNOWN_ERROR);
    tell("ReqShowGeneralPosMsg", refusal);
    EXPECT_FALSE(isOpen("NewGeneralsArray"));
    EXPECT_EQ(tip(), GameApi::GetString(813));
    // Late replies after the screen has gone. The first would mean consent if it were still open,
    // so the counter has to stay at 0.
    tell("ReqDragGeneralMsg", RespDragGeneralMsg());
    tell("ReqGetFriendHelpGenMsg", RespGetFriendHelpGenMsg());
    tellTotal(3);
    EXPECT_EQ(accepted, 0);
}
