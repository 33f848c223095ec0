/*
 * Takes pictures of the arena and the rankings, filled with long names and large numbers. Replies
 * are handed over with tell to the screens that earlier steps have left open, so the order of the
 * steps decides what a picture shows, and run gives the changes time to settle. Both tests end by
 * requiring an empty log.
 */
#include "town/look_stage.h"

#include "arena/NewBuyAthleticCoolLayer.h"
#include "arena_stage.h"
#include "msg/KqMAthleticShop.pb.h"
#include "msg/KqMCharts.pb.h"

using namespace engine;

namespace {

class ArenaLook : public HubLook {
  protected:
    // The card shared by both tests: five generals whose quality rises from 2 to 10 in steps of
    // two while the advance goes from 0 to 4.
    static ChartPlayer playerCard() {
        ChartPlayer card;
        card.set_iconid(7);
        card.set_name("虎牢關前一聲吼啊");
        card.set_level(100);
        card.set_combatpowertotal(1234567);
        card.set_guildname("天下第一大軍團");
        for (int i = 1; i <= 5; ++i) {
            VSimpleGen& general = *card.add_simplegen();
            general.set_genid(i);
            general.set_level(100);
            general.set_quality(2 * i);
            general.set_generaladvance(i - 1);
        }
        return card;
    }
};

}  // namespace

TEST_F(ArenaLook, OfTheArena) {
    for (bool won : {true, false}) {
        RespPushAthleticBattle battle;
        battle.set_attrolename("虎牢關前一聲吼啊");
        battle.set_iswin(won);
        battle.set_rolecurrank(1999);
        // One battle the player started and won, and one he was drawn into and lost.
        battle.set_battleway(won ? RespPushAthleticBattle::INITIATIVE : RespPushAthleticBattle::PASSIVE);
        battle.set_time(GamePlayer::GameTime() - 7200);
        // These go straight to the player, before the arena opens.
        player->addMessageForAthleticBattle(battle);
    }
    RespAthleticEnterMsg state = arenaReply(5, 5, 299);
    state.set_myrank(1999);
    state.set_mylavenum(15);
    for (int rank = 1; rank <= 20; ++rank) {
        AthleticRank& entry = *state.add_top20ranklist();
        entry.set_rolename("虎牢關前一聲吼啊");
        entry.set_rank(rank);
        entry.set_rolelevel(100);
        entry.set_viplevel(rank % 13);
    }
    for (Match& opponent : *state.mutable_matchlist()) {
        opponent.set_name("虎牢關前一聲吼啊");
        // The rank read here is still the one from arenaReply, so 10 to 14 become 1910 to 1914,
        // ahead of the player's 1999.
        opponent.set_rank(1900 + opponent.rank());
    }
    tell("ReqAthleticEnterMsg", state);
    run(0.5);
    shoot("arena");
    tap("Button_Rank");
    run(0.3);
    shoot("arena-ranks");
    // A second tap on the same button puts the ranks away before the battles are opened.
    tap("Button_Rank");
    tap("Button_Battle_Info");
    run(0.3);
    shoot("arena-battles");
    tap("Button_Battle_Info");
    run(0.3);
    // The rest of 299 seconds set above is what this button offers to end.
    tap("Button_Quick_Frost");
    run(0.5);
    shoot("arena-rest");
    close("NewBuyAthleticCoolLayer");
    RespOpenAthleticShopMsg shop;
    shop.set_curathleticpoint(350);
    shop.set_freshconsume(50);
    // Ids 2 to 7 make six offers.
    for (int id = 2; id <= 7; ++id) shop.add_vguildshopitemlist()->set_itemid(id);
    tell("ReqOpenAthleticShopMsg", shop);
    run(0.5);
    shoot("arena-shop");
    close("NewArenaShopLayer");
    RespViewChartPlayerMsg card;
    *card.mutable_player() = playerCard();
    tell("ReqViewChartPlayerMsg", card);
    run(0.5);
    shoot("arena-card");
    close("NewCommonBillBoardTipLayer");
    // Zero challenges left and only three opponents.
    tell("ReqAthleticEnterMsg", arenaReply(3, 0));
    run(0.5);
    shoot("arena-bought-up");
    EXPECT_EQ(log.lines, std::vector<std::string>{});
}

TEST_F(ArenaLook, OfTheRankings) {
    hub->OnBillBoard();
    RespViewChartMsg chart;
    for (int rank = 1; rank <= 50; ++rank) {
        VChartEntity& entry = *chart.add_vchartentity();
        entry.set_rank(rank);
        entry.set_id(rank);
        entry.set_iconid(rank % 7 + 1);
        entry.set_name("虎牢關前一聲吼啊");
        entry.set_level(100);
        entry.set_viplevel(rank % 13);
    }
    tell("ReqViewChartMsg", chart);
    run(2);
    shoot("rankings");
    RespViewChartPlayerMsg card;
    *card.mutable_player() = playerCard();
    tell("ReqViewChartPlayerMsg", card);
    run(0.5);
    shoot("rankings-card");
    // The chart is reused, so the generals' ranking gets the same 50 entries, now with an entry
    // for the player himself.
    chart.set_type(ViewChartType_Generals);
    chart.mutable_mychart()->set_id(8);
    chart.mutable_mychart()->set_rank(8);
    chart.mutable_mychart()->set_name("漢中王麾下第一謀士");
    tell("ReqViewChartMsg", chart);
    RespViewCollectGeneralPlayerMsg collector;
    CollectGeneralPlayer& owner = *collector.mutable_player();
    owner.set_name("虎牢關前一聲吼啊");
    owner.set_level(100);
    owner.set_generalamount(184);
    // The four camps add up to the 184 above: 61 + 48 + 43 + 32.
    owner.set_weicampgeneral(61), owner.set_shucampgeneral(48);
    owner.set_wucampgeneral(43), owner.set_herogroupgeneral(32);
    tell("ReqViewCollectGeneralPlayerMsg", collector);
    run(0.5);
    shoot("rankings-collector");
    RespViewGuildChartGuildMsg guild;
    guild.mutable_guilddetail()->set_name("天下第一大軍團");
    guild.mutable_guilddetail()->set_chairmanname("虎牢關前一聲吼啊");
    guild.mutable_guilddetail()->set_guildlevel(100);
    guild.mutable_guilddetail()->set_num(150);
    guild.mutable_guilddetail()->set_notice(
        "每晚八點軍團戰，請諸位將軍提前布陣。遲到者罰酒三杯，缺席者罰銀百兩，連續三日不至者請另投明主。"
        "新人多捐獻，老人多提攜；有事先在軍團頻道說一聲。");
    tell("ReqViewGuildChartGuildMsg", guild);
    run(0.5);
    shoot("rankings-guild");
    close("NewCommonBillBoardTipLayer");
    // Clears the 50 entries and the player's own one; otherwise the guild chart would not be
    // empty.
    chart = {};
    chart.set_type(ViewChartType_Guilds);
    tell("ReqViewChartMsg", chart);
    run(1.5);
    shoot("rankings-no-guild");
    EXPECT_EQ(log.lines, std::vector<std::string>{});
}
