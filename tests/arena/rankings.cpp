/*
 * Checks the ranking lists and the cards that open from their rows. chart() builds a list in which
 * rank n has the id 1000 + n, and that id tells which row a later request is about. pinned() and
 * rankOf() read the player's own row, which can stand outside the scrolling ones. asked() empties
 * the record of requests where a later check must see only new ones.
 */
#include "arena/NewBillBoardLayer.h"
#include "arena_stage.h"
#include "battle/NewGeneralsArray.h"
#include "boss/SpiritManager.h"
#include "engine/ui/ScrollView.h"
#include "msg/KqMFriendAdd.pb.h"
#include "msg/KqMGuildInvit.pb.h"
#include "msg/KqMSoloWithPlayerOnChart.pb.h"

using namespace engine;

namespace {

class Rankings : public TownStage {
  protected:
    Rankings() {
        enter();
        asked();
    }
    void open() {
        FinalMainLayer::getInstance()->OnBillBoard();
        run(0.3);
    }
    // `own` is the player's rank, 0 when the server tells none.
    static RespViewChartMsg chart(ViewChartType type, int entries, int own) {
        RespViewChartMsg reply;
        reply.set_type(type);
        for (int rank = 1; rank <= entries; ++rank) {
            VChartEntity& entry = *reply.add_vchartentity();
            entry.set_rank(rank);
            entry.set_id(1000 + rank);
            entry.set_name("臥龍崗上人");
            entry.set_level(100 - rank);
        }
        // Returning early leaves mychart unset, which is not the same as a rank of 0 in it.
        if (own == 0) return reply;
        reply.mutable_mychart()->set_rank(own);
        reply.mutable_mychart()->set_id(1000 + own);
        reply.mutable_mychart()->set_name("漢中王");
        return reply;
    }
    void closeCard() { player->GetRegisterLayer("NewCommonBillBoardTipLayer")->removeFromParent(); }
    static ScrollView* list() { return dynamic_cast<ScrollView*>(find("ScrollView_BillBoard")); }
    // What stands over or below the list, beside the rows.
    static Widget* pinned() {
        for (const auto& child : list()->parent()->children()) {
            // Three conditions pick it out: not the list itself, with a player's name somewhere
            // inside, and visible. Null means that no such row is showing.
            if (child.get() != list() && child->find("Label_PlayerName") && child->isVisible()) {
                return dynamic_cast<Widget*>(child.get());
            }
        }
        return nullptr;
    }
    static std::string rankOf(Widget* row) {
        const char* plus = row->find("ImageView_Add")->isVisible() ? "+" : "";
        // The rank stands in one of two labels, so both are joined; a player beyond rank 50 reads
        // as 50 with the plus, which gives "50+".
        return text(row, "LabelAtlas_Rank") + text(row, "LabelAtlas_RankLow") + plus;
    }
};

}  // namespace

TEST_F(Rankings, TheOwnRowStaysInSight) {
    open();
    EXPECT_TRUE(isAsked("ReqViewChartMsg"));
    // Of 60 entries 55 get a row. Rank 3 is in sight at the top and pinned once the list is
    // scrolled down; rank 55 has a row as well and is still pinned as 50+. An unset rank also
    // reads 50+, and an empty list pins nothing even for rank 7.
    const struct {
        int entries, own;
        const char* atTop;  // rank of the row that stands by itself, when the list is at its top
        const char* atBottom;
        int rows;
    } cases[] = {{60, 3, "", "3", 55},        {60, 50, "50", "50", 55},  {55, 55, "50+", "50+", 55},
                 {60, 400, "50+", "50+", 55}, {20, 0, "50+", "50+", 20}, {0, 7, "", "", 0}};
    for (const auto& [entries, own, atTop, atBottom, rows] : cases) {
        SCOPED_TRACE(own);
        tell("ReqViewChartMsg", chart(ViewChartType_Level, entries, own));
        run(2);
        EXPECT_EQ(list()->children().size(), static_cast<size_t>(rows));
        if (rows == 55) {
            EXPECT_EQ(rankOf(dynamic_cast<Widget*>(find("Rank_53"))), "53");
        }
        EXPECT_EQ(pinned() ? rankOf(pinned()) : "", atTop);
        list()->scrollToBottom();
        EXPECT_EQ(pinned() ? rankOf(pinned()) : "", atBottom);
        if (own == 55) {
            EXPECT_EQ(rankOf(dynamic_cast<Widget*>(find("Rank_55"))), "55") << "the plus is for the other";
        }
    }

    // Who has no guild has no row among them, and the others take its place.
    const float whole = list()->size().height;
    player->GetRole()->clear_guildname();
    tell("ReqViewChartMsg", chart(ViewChartType_Guilds, 20, 0));
    EXPECT_FALSE(pinned());
    EXPECT_EQ(list()->size().height, whole);

    // He has joined one since the login.
    tell("ReqViewChartMsg", chart(ViewChartType_Guilds, 60, 400));
    // The role still has no guild name here; the rank in the reply is enough for the row to come
    // back.
    EXPECT_EQ(pinned() ? rankOf(pinned()) : "", "50+");
}

TEST_F(Rankings, EachChartIsAskedForOnce) {
    SpiritManager::getSpiritManager()->m_iBillboardReturnState = 66;  // back from a duel
    open();
    const auto request = sent<ReqViewChartMsg>();
    EXPECT_EQ(request.type(), ViewChartType_Battle);
    // The state 66 made the screen open on the battle chart, and it must not stay, or the next
    // opening would do the same.
    EXPECT_NE(SpiritManager::getSpiritManager()->m_iBillboardReturnState, 66);
    tell("ReqViewChartMsg", chart(ViewChartType_Battle, 5, 2));
    run(0.3);
    tap("Button_Battle");
    EXPECT_TRUE(asked().empty());
    tap("Rank_2");
    EXPECT_TRUE(asked().empty()) << "nobody fights himself";

    // A refusal leaves what is there, and the chart can be asked for again.
    tap("Button_Guild");
    EXPECT_TRUE(isAsked("ReqViewChartMsg"));
    RespViewChartMsg refused;
    refused.set_status(RespViewChartMsg::FAILED_UNKNOWN_ERROR);
    tell("ReqViewChartMsg", refused);
    EXPECT_EQ(tip(), GameApi::GetString(73));
    EXPECT_EQ(list()->children().size(), 5u);
    tap("Button_Guild");
    EXPECT_TRUE(isAsked("ReqViewChartMsg"));
    tell("ReqViewChartMsg", chart(ViewChartType_Guilds, 0, 0));
    EXPECT_TRUE(find("ImageView_NoGuild")->isVisible());

    player->GetRegisterLayer("NewBillBoardLayer")->removeFromParent();
    // A reply that comes after the screen has closed must not open it again.
    tell("ReqViewChartMsg", chart(ViewChartType_Guilds, 3, 0));
    EXPECT_FALSE(isOpen("NewBillBoardLayer"));
}

TEST_F(Rankings, CardsOfPlayers) {
    open();
    RespViewChartPlayerMsg card;
    card.mutable_player()->set_roleid(1001);
    card.mutable_player()->set_name("臥龍崗上人");
    for (int id = 1; id <= 7; ++id) {
        VSimpleGen& general = *card.mutable_player()->add_simplegen();
        general.set_genid(id == 2 ? 7777 : id);
        general.set_quality(id * 5);
        general.set_level(id);
    }
    for (auto type : {ViewChartType_Level, ViewChartType_Battle}) {
        tell("ReqViewChartMsg", chart(type, 3, 0));
        run(0.3);
        asked();
        tap("Rank_1");
        ASSERT_TRUE(isAsked("ReqViewChartPlayerMsg"));
        tell("ReqViewChartPlayerMsg", card);
        run(0.3);
        EXPECT_EQ(textOf("Label_GuildName"), GameApi::GetString(830));
        // Comparing is possible from the battle chart but not from the level chart.
        EXPECT_EQ(find("Button_Compare")->isEnabled(), type == ViewChartType_Battle);
        // The second card, from the battle chart, stays open for the friend and duel steps below.
        if (type == ViewChartType_Level) closeCard();
    }
    tap("Button_AddFriend");
    const auto friendship = sent<ReqFriendAddByNameMsg>();
    EXPECT_EQ(friendship.name(), "臥龍崗上人");
    ComLoadingLayer::RespNetworking(0);
    card.set_isfriend(true);
    // Takes out entries 3 to 6 counted from zero, so three of seven generals remain.
    card.mutable_player()->mutable_simplegen()->DeleteSubrange(3, 4);
    tell("ReqViewChartPlayerMsg", card);
    run(0.3);
    EXPECT_FALSE(find("Button_AddFriend")->isTouchEnabled());
    EXPECT_TRUE(find("ImageView_PropBg4")->isVisible());
    EXPECT_FALSE(find("ImageView_PropBg5")->isVisible());

    tap("Button_Compare");
    findScreen<NewGeneralsArray>()->sendFlightMSG();
    ReqSoloWithPlayerOnChartMsg duel;
    // lastBody is the body of the last request, so the duel has to come last among the names
    // before it is decoded.
    ASSERT_EQ(asked().back(), "ReqSoloWithPlayerOnChartMsg");
    ASSERT_TRUE(decode(duel, lastBody));
    EXPECT_EQ(duel.roleid(), 1001);
    RespSoloWithPlayerOnChartMsg refused;
    refused.set_status(RespSoloWithPlayerOnChartMsg::FAILED_UNKNOWN_ERR);
    tell("ReqSoloWithPlayerOnChartMsg", refused);
    EXPECT_EQ(tip(), GameApi::GetString(73));
    player->GetRegisterLayer("NewGeneralsArray")->removeFromParent();
    touch::began(0, {20, 360});
    touch::ended(0, {20, 360});
    run(0.3);
    EXPECT_FALSE(isOpen("NewCommonBillBoardTipLayer"));
}

TEST_F(Rankings, CardsOfCollectorsAndGuilds) {
    open();
    tell("ReqViewChartMsg", chart(ViewChartType_Generals, 3, 0));
    run(0.3);
    asked();
    tap("Rank_2");
    EXPECT_TRUE(isAsked("ReqViewCollectGeneralPlayerMsg"));
    RespViewCollectGeneralPlayerMsg collector;
    collector.mutable_player()->set_weicampgeneral(12);
    tell("ReqViewCollectGeneralPlayerMsg", collector);
    EXPECT_EQ(textOf("Label_Wei"), "12");

    // The guild chart arrives while the collector's card is still open; the card is closed
    // afterwards so that the row can be tapped.
    tell("ReqViewChartMsg", chart(ViewChartType_Guilds, 3, 0));
    closeCard();
    run(0.3);
    tap("Rank_3");
    EXPECT_TRUE(isAsked("ReqViewGuildChartGuildMsg"));
    RespViewGuildChartGuildMsg guild;
    guild.mutable_guilddetail()->set_name("白帝城");
    // Forty repeats make a long notice, and the scroll area has to be at least as high as its
    // label.
    for (int i = 0; i < 40; ++i) guild.mutable_guilddetail()->mutable_notice()->append("遲到者罰酒三杯。");
    tell("ReqViewGuildChartGuildMsg", guild);
    run(0.3);
    auto notice = dynamic_cast<ScrollView*>(find("ScrollView_479"));
    EXPECT_GE(notice->innerSize().height, find("Label_GuildGao2")->size().height);
    tap("Button_Join");
    const auto request = sent<ReqGuildInvitedOrNotMsg>();
    // Rank 3 carries the id 1003, and joining asks for that guild though the card's reply sets no
    // id itself.
    EXPECT_EQ(request.guildid(), 1003);

    player->GetRegisterLayer("NewBillBoardLayer")->removeFromParent();
    tell("ReqViewGuildChartGuildMsg", guild);
    EXPECT_FALSE(isOpen("NewCommonBillBoardTipLayer"));
}
