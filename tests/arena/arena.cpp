/*
 * Plays the arena through made-up server replies: picking an opponent, resting between challenges,
 * paying with gold or points, and taking in the outcome. open() brings the screen up with a state
 * from arenaReply and then empties the record of requests, so that later checks see only what came
 * after. Several tests also close the screen before a reply arrives: what was paid for must still
 * be booked on the player, but a late reply may not open a screen.
 */
#include "arena/NewArenaShopLayer.h"
#include "arena_stage.h"
#include "battle/FlightMSG.h"
#include "battle/NewGeneralsArray.h"
#include "engine/ui/Label.h"
#include "generals/GeneralManager.h"
#include "items/GameBagManager.h"
#include "msg/KqMAthleticBattleNewMsg.pb.h"
#include "msg/KqMAthleticBuyCount.pb.h"
#include "msg/KqMAthleticClearTimeMsg.pb.h"
#include "msg/KqMAthleticShop.pb.h"
#include "msg/KqMCharts.pb.h"
#include "vo/KqVOpen.pb.h"

using namespace engine;

namespace {

class Arena : public TownStage {
  protected:
    Arena() {
        // Later times are built from this clock, so it is set before the town is entered.
        player->synchronizeClock(1'000'000);
        enter();
    }
    void open(const RespAthleticEnterMsg& state) {
        tell("ReqAthleticEnterMsg", state);
        ComLoadingLayer::RespNetworking(0);  // what a lineup has asked
        run(0.3);
        asked();
    }
    // A name that isn't found counts as not shown, the same as a hidden or disabled widget.
    static bool shows(const char* name) {
        Widget* it = find(name);
        return it && it->isVisible() && it->isEnabled();
    }
    // The status arrives as a plain number, so loops can run through the refusals of any reply
    // type that has a nested Status.
    template <class Reply>
    static Reply with(int status) {
        Reply answer;
        answer.set_status(static_cast<typename Reply::Status>(status));
        return answer;
    }
    void close(const char* screen) { player->GetRegisterLayer(screen)->removeFromParent(); }
};

}  // namespace

// Slots fill from 5 down: three opponents with ranks 10, 11 and 12 stand in slots 5, 4 and 3, and
// slot 2 stays hidden. Of seven, the fifth with rank 14 takes slot 1 and the other two have no
// place.
TEST_F(Arena, OpponentsStandFromTheRight) {
    open(arenaReply(3));
    EXPECT_FALSE(shows("ImageView_RoleKuang_2"));
    EXPECT_EQ(textOf("Label_Rank_3"), "12");
    EXPECT_EQ(textOf("Label_Rank_5"), "10");
    EXPECT_EQ(textOf("Label_JiAward"), "400");
    open(arenaReply(7));
    EXPECT_EQ(textOf("Label_Rank_1"), "14");
    open(arenaReply(0));
    EXPECT_FALSE(shows("ImageView_RoleKuang_5"));
}

TEST_F(Arena, ChallengesWaitForRestAndCount) {
    // A rest that ended 10 seconds ago counts as none. With no challenge left the screen offers to
    // sell some and doesn't show the rest, even with 61 seconds to go.
    const struct {
        int left, rest;
        bool resting, sellsChallenges, fights;
    } cases[] = {{5, -10, false, false, true}, {5, 61, true, false, false}, {0, 61, false, true, false}};
    for (const auto& [left, rest, resting, sells, fights] : cases) {
        SCOPED_TRACE(rest);
        open(arenaReply(5, left, rest));
        EXPECT_EQ(shows("ImageView_Battle_Frost"), resting);
        EXPECT_EQ(shows("Button_Buy"), sells);
        tap("ImageView_RoleKuang_5");
        EXPECT_EQ(isOpen("NewGeneralsArray"), fights);
        if (left == 0) {
            EXPECT_EQ(tip(), GameApi::GetString(1202));
        }
    }
    // It ends by itself.
    open(arenaReply(5, 5, 61));
    // 61 seconds read as 01 and 01 in two labels.
    EXPECT_EQ(textOf("Label_Frost_Time") + textOf("Label_Frost_Time2"), "0101");
    // The clock lands exactly on the end of the rest, and that is already enough.
    player->synchronizeClock(GamePlayer::GameTime() + 61);
    run(0.1);
    EXPECT_TRUE(shows("ImageView_Can_Battle"));
    // Another day has other challenges.
    asked();
    player->synchronizeClock(GamePlayer::GameTime() + 24 * 3600);
    run(0.1);
    EXPECT_TRUE(isAsked("ReqAthleticEnterMsg"));
}

TEST_F(Arena, ARefusedChallengeCanBeTriedAgain) {
    open(arenaReply(5));
    // Slot 4 holds the second opponent, so rank 11 and role 1011 are expected below.
    tap("ImageView_RoleKuang_4");
    findScreen<NewGeneralsArray>()->sendFlightMSG();
    ReqCheckAlticBattleMsg request;
    std::vector<std::string> names = asked();
    ASSERT_EQ(names.back(), "ReqCheckAlticBattleMsg");
    ASSERT_TRUE(decode(request, lastBody));
    EXPECT_EQ(request.rank(), 11);
    EXPECT_EQ(request.roleid(), 1011);
    EXPECT_EQ(FlightMSG::getFlightMSGIndance()->arenaOpponentId, 1011);
    // Tips 282 to 287 go with statuses 2 to 7. Statuses up to RANG_ERR also make the screen ask
    // for the opponents again; those above it do not.
    for (int status = 2; status <= 7; ++status) {
        tell("ReqCheckAlticBattleMsg", with<RespCheckAlticBattleMsg>(status));
        EXPECT_EQ(tip(), GameApi::GetString(280 + status));
        EXPECT_EQ(isAsked("ReqAthleticEnterMsg"), status <= RespCheckAlticBattleMsg::RANG_ERR);
    }
    tell("ReqAthleticEnterMsg", arenaReply(2));
    EXPECT_FALSE(isOpen("NewGeneralsArray")) << "it was for an opponent who is not there any more";
    EXPECT_TRUE(isOpen("NewBattleLayer"));

    close("NewBattleLayer");
    tell("ReqCheckAlticBattleMsg", with<RespCheckAlticBattleMsg>(RespCheckAlticBattleMsg::RANG_ERR));
    EXPECT_FALSE(isAsked("ReqAthleticEnterMsg"));
}

TEST_F(Arena, AnOutcomeIsTakenOverOnce) {
    player->GetRole()->set_gold(500);
    player->GetOpen()->set_openbattlegeneralnum(3);
    // The hub is registered under the battle's name, so that there seems to be a battle going on.
    player->RegisterGameLayer("FlightScene", FinalMainLayer::getInstance(), true, true);
    // The reply has no role in it, and its defaults must not overwrite the 500 gold.
    tell("ReqAthleticBattleNewMsg", with<RespAthleticBattleNewMsg>(RespAthleticBattleNewMsg::WIN));
    EXPECT_EQ(player->GetRole()->gold(), 500) << "a victory that says nothing about the role";
    EXPECT_EQ(player->GetOpen()->openbattlegeneralnum(), 3);
    run(0.1);
    auto again = with<RespAthleticBattleNewMsg>(RespAthleticBattleNewMsg::WIN);
    again.mutable_role()->set_gold(900);
    // FlightEnd is still open from the first victory, and the role in this second one is not taken
    // over.
    tell("ReqAthleticBattleNewMsg", again);
    EXPECT_EQ(player->GetRole()->gold(), 500);
    close("FlightEnd");
    again.set_status(RespAthleticBattleNewMsg::LOSE);
    // A loss opens FlightEnd but leaves the gold alone, although the reply still carries 900.
    tell("ReqAthleticBattleNewMsg", again);
    EXPECT_TRUE(isOpen("FlightEnd"));
    EXPECT_EQ(player->GetRole()->gold(), 500);

    close("FlightEnd");
    player->RemoveRegisterLayer("FlightScene");
    again.set_status(RespAthleticBattleNewMsg::WIN);
    // Without the battle no end screen comes, but the role's 900 gold is taken over.
    tell("ReqAthleticBattleNewMsg", again);
    EXPECT_FALSE(isOpen("FlightEnd")) << "the battle has been left";
    EXPECT_EQ(player->GetRole()->gold(), 900);
}

TEST_F(Arena, GoldBuysChallengesAndEndsTheRest) {
    // The prices fit rest / 60 + 1 in whole numbers: 59 seconds cost 1, while 60 and 61 cost 2.
    for (auto [rest, price] : {std::pair(59, "1"), {60, "2"}, {61, "2"}}) {
        open(arenaReply(5, 5, rest));
        tap("Button_Quick_Frost");
        run(0.3);
        EXPECT_EQ(textOf("Label_24"), price);
        tap("Button_Cancel");
        run(0.3);
    }
    tap("Button_Quick_Frost");
    run(0.3);
    tap("Button_Sure");
    tap("Button_Sure");
    EXPECT_TRUE(isAsked("ReqAthleticClearTimeMsg"));
    for (auto [status, text] : {std::pair(3, 128), {4, 51}, {5, 644}}) {
        tell("ReqAthleticClearTimeMsg", with<RespAthleticClearTimeMsg>(status));
        EXPECT_EQ(tip(), GameApi::GetString(text));
        EXPECT_TRUE(shows("ImageView_Battle_Frost"));
    }
    auto ended = with<RespAthleticClearTimeMsg>(RespAthleticClearTimeMsg::SUCC);
    // The reply gives the gold that is left, not the price, so 77 is stored as it is.
    ended.set_rolegold(77);
    tell("ReqAthleticClearTimeMsg", ended);
    EXPECT_EQ(player->GetRole()->gold(), 77);
    EXPECT_TRUE(shows("ImageView_Can_Battle"));

    open(arenaReply(5, 0));
    run(0.3);
    tap("Button_Buy");
    run(0.3);
    EXPECT_EQ(textOf("Label_24"), "50");
    tap("Button_Sure");
    EXPECT_TRUE(isAsked("ReqBuyAthleticCountMsg"));
    for (auto [status, text] : {std::pair(2, 1000), {3, 1001}, {4, 859}, {5, 1226}}) {
        tell("ReqBuyAthleticCountMsg", with<RespBuyAthleticCountMsg>(status));
        EXPECT_EQ(tip(), GameApi::GetString(text));
        EXPECT_EQ(textOf("LabelAtlas_Time"), "0");
    }
    auto bought = with<RespBuyAthleticCountMsg>(RespBuyAthleticCountMsg::SUCC);
    bought.set_curgold(27);
    bought.set_mylavenum(5);
    tell("ReqBuyAthleticCountMsg", bought);
    EXPECT_EQ(textOf("LabelAtlas_Time"), "5");
    EXPECT_FALSE(shows("Button_Buy"));

    close("NewBattleLayer");
    bought.set_curgold(7);
    tell("ReqBuyAthleticCountMsg", bought);
    EXPECT_EQ(player->GetRole()->gold(), 7) << "paid, whatever has become of the screen";
}

TEST_F(Arena, ATouchBesideADrawerOnlyClosesIt) {
    RespPushAthleticBattle battle;
    battle.set_attrolename("燕人張翼德");
    battle.set_rolecurrank(23);
    // Ages are rounded in steps: 30 seconds already read as 1 minute, 86400 are still 24 hours,
    // and 90000, which is 25 hours, become 1 day.
    const struct {
        RespPushAthleticBattle::BattleWay way;
        bool won;
        int ago;
        const char *sentence, *when;
    } cases[] = {
        {RespPushAthleticBattle::INITIATIVE, true, 30, "您挑戰燕人張翼德得勝，名次升至23", "1分鐘前"},
        {RespPushAthleticBattle::INITIATIVE, false, 86400, "您挑戰燕人張翼德，惜敗而歸", "24小時前"},
        {RespPushAthleticBattle::PASSIVE, true, 7200, "燕人張翼德前來挑戰，被您擊退", "2小時前"},
        {RespPushAthleticBattle::PASSIVE, false, 90000, "燕人張翼德前來挑戰，您不敵，名次降至23", "1天前"}};
    for (const auto& entry : cases) {
        battle.set_battleway(entry.way);
        battle.set_iswin(entry.won);
        battle.set_time(GamePlayer::GameTime() - entry.ago);
        MessageCmd::GetCmd()->HandleManager(312, encode(battle));
    }
    open(arenaReply(5));
    const auto& rows = find("ScrollView_Info")->children();
    ASSERT_GE(rows.size(), std::size(cases));
    for (size_t i = 0; i < std::size(cases); ++i) {
        // With four cases, i = 0 looks at row 3 and i = 3 at row 0. More rows may follow, hence
        // the ASSERT_GE.
        Node* row = rows[std::size(cases) - 1 - i];  // the newest is the first
        std::string sentence;
        for (const char* part : {"Label_Battle_Info", "Label_Fix_Text1", "Label_Fix_Text2", "Label_Rank"}) {
            sentence += text(row, part);
        }
        EXPECT_EQ(sentence, cases[i].sentence);
        EXPECT_EQ(text(row, "Label_Time"), cases[i].when);
    }
    battle.set_attrolename("紫氣東來鎮三關踏雪尋梅飲馬長江畔聽風看雨的常山老兵趙二郎");
    MessageCmd::GetCmd()->HandleManager(312, encode(battle));
    // rows refers to the live children, so front() is now the battle just pushed. However long the
    // name is, the rank after it must end inside the list.
    EXPECT_TRUE(text(rows.front(), "Label_Battle_Info").starts_with("紫氣"));
    const Widget* rank = widget(rows.front(), "Label_Rank");
    EXPECT_LT(rank->position().x + rank->size().width, find("ScrollView_Info")->size().width);

    const float closed = find("ImageView_Info")->position().x;
    tap("Button_Battle_Info");
    run(0.3);
    // This drawer opens to the left, so its x falls; the ranks' drawer comes in from the other
    // side and has a positive x when open.
    EXPECT_LT(find("ImageView_Info")->position().x, closed);
    tap("Button_Rank");  // the other one takes its place
    run(0.3);
    EXPECT_EQ(find("ImageView_Info")->position().x, closed);
    EXPECT_GT(find("ImageView_Rank")->position().x, 0);
    // The first touch on an opponent is used up by closing the drawer; the next one, after it,
    // opens the lineup.
    tap("ImageView_RoleKuang_5");
    run(0.3);
    EXPECT_LT(find("ImageView_Rank")->position().x, 0);
    EXPECT_FALSE(isOpen("NewGeneralsArray"));
    tap("ImageView_RoleKuang_1");
    EXPECT_TRUE(isOpen("NewGeneralsArray"));
}

TEST_F(Arena, PointsBuyGoodsOnce) {
    open(arenaReply(5));
    tap("Button_Shop");
    EXPECT_TRUE(isAsked("ReqOpenAthleticShopMsg"));
    RespOpenAthleticShopMsg shop;
    shop.set_curathleticpoint(350);
    shop.set_freshconsume(70);
    for (int id : {1, 7, 9}) shop.add_vguildshopitemlist()->set_itemid(id);
    tell("ReqOpenAthleticShopMsg", shop);
    run(0.3);
    const auto color = [](Node* label) { return dynamic_cast<Label*>(label)->style().color; };
    const auto price = [](const char* offer) { return widget(find(offer), "Label_NumGoal"); };
    EXPECT_NE(color(price("Offer_1")), color(price("Offer_2"))) << "400 points are too dear, 100 are not";
    tap("ImageView_PerWdtBg");
    run(0.3);
    // The arena has a Button_Buy of its own, so this one is looked up in the tip's layer and
    // touched 9 units inside its corner.
    const Rect buy = player->GetRegisterLayer("NewMarket_Tips")->find("Button_Buy")->worldBounds();
    touch::began(0, {buy.x + 9, buy.y + 9});
    touch::ended(0, {buy.x + 9, buy.y + 9});
    run(0.3);
    EXPECT_TRUE(isAsked("ReqBuyShopItemMsg"));
    for (auto [status, text] : {std::pair(2, 120), {3, 367}, {4, 890}, {5, 339}, {6, 73}, {7, 644}}) {
        tell("ReqBuyShopItemMsg", with<RespBuyShopItemMsg>(status));
        EXPECT_EQ(tip(), GameApi::GetString(text));
        EXPECT_EQ(textOf("Label_MyJi"), "350");
    }
    auto bought = with<RespBuyShopItemMsg>(RespBuyShopItemMsg::BUY_SUCC);
    // 350 points less the price of 100 are 250, sent as the new total.
    bought.set_curathleticpoint(250);
    bought.mutable_vguildshopitem()->set_itemid(1);
    bought.mutable_vguildshopitem()->set_isselled(true);
    tell("ReqBuyShopItemMsg", bought);
    EXPECT_EQ(textOf("Label_MyJi"), "250");
    EXPECT_TRUE(widget(find("Offer_1"), "ImageView_SoldAll")->isVisible());
    // An unset total is not the same as 0: the label has to keep 250.
    bought.clear_curathleticpoint();
    tell("ReqBuyShopItemMsg", bought);
    EXPECT_EQ(textOf("Label_MyJi"), "250") << "the reply says nothing of them";
    findScreen<NewArenaShopLayer>()->changeJiFenLabelColor();
    EXPECT_EQ(color(find("Label_MyJi")), color(price("Offer_2")));
    tap("Button_Refresh");
    run(0.3);
    EXPECT_EQ(textOf("LabelAtlas_Num"), "70") << "what the server takes";
    player->tellReconnected();
    EXPECT_TRUE(isAsked("ReqOpenAthleticShopMsg"));

    close("NewBattleLayer");
    bought.mutable_vgensoul()->set_genid(20);
    bought.mutable_vgensoul()->set_num(5);
    tell("ReqBuyShopItemMsg", bought);
    EXPECT_EQ(GeneralManager::getInstance()->soulCount(20), 5) << "paid, and the shop has gone";
    tell("ReqOpenAthleticShopMsg", shop);
    EXPECT_FALSE(isOpen("NewArenaShopLayer"));
}

TEST_F(Arena, AnOpponentsCardLeadsToTheChallenge) {
    open(arenaReply(5));
    // Slot 2 holds the fourth opponent, rank 13 and role 1013.
    tap("Button_Info2");
    const auto request = sent<ReqViewChartPlayerMsg>();
    EXPECT_EQ(request.roleid(), 1013);
    RespViewChartPlayerMsg card;
    card.mutable_player()->set_roleid(1013);
    tell("ReqViewChartPlayerMsg", card);
    run(0.3);
    tap("Button_Challenge");
    EXPECT_FALSE(isOpen("NewCommonBillBoardTipLayer"));
    EXPECT_TRUE(isOpen("NewGeneralsArray"));

    open(arenaReply(5, 5, 61));
    tell("ReqViewChartPlayerMsg", card);
    run(0.3);
    tap("Button_Challenge");
    // Only 0.1 passes, so the sign is still enlarged when its scale is read.
    run(0.1);
    EXPECT_FALSE(isOpen("NewGeneralsArray"));
    EXPECT_GT(find("ImageView_Battle_Frost")->scaleX(), 1) << "says why";
    close("NewBattleLayer");
    tell("ReqViewChartPlayerMsg", card);
    EXPECT_FALSE(isOpen("NewCommonBillBoardTipLayer"));
}
