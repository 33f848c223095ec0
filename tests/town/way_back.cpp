/*
 * Ends made-up battles and checks where the player lands in the town: which requests go out, which
 * screen opens and what is left in the shared battle state. The town must have been entered once
 * before. After that, the cases run one after another in the same town.
 */
#include "battle/FlightEnd.h"
#include "battle/FlightMSG.h"
#include "core/Town.h"
#include "town_stage.h"

namespace {

class WayBack : public TownStage {
  protected:
    // isWin is static and would carry over into the next test.
    ~WayBack() override { FlightEnd::isWin = false; }
    // Leads into the town again; returns what is asked of the server there.
    std::string leave(int mode, bool win, int improve = 0) {
        FlightMSG::getFlightMSGIndance()->battleMode = mode;
        FlightMSG::getFlightMSGIndance()->hurdleId = 1101;
        FlightEnd::isWin = win;
        FlightEnd::loseJumpId = improve;
        player->m_iSceneKind = SceneKind::battle;
        Town::comeBack();
        // Drops what was asked up to here; just the requests of the next 0.6 are returned.
        asked();
        run(0.6);
        std::string requests;
        // Each name is followed by a space, hence the space at the end of the strings in the
        // table.
        for (const std::string& name : asked()) requests += name + " ";
        EXPECT_TRUE(isOpen("FinalMainLayer"));
        EXPECT_EQ(player->m_iSceneKind, SceneKind::town);
        EXPECT_EQ(FlightEnd::loseJumpId, 0);
        return requests;
    }
};

}  // namespace

TEST_F(WayBack, LeadsToWhereTheBattleWasFought) {
    ASSERT_TRUE(enter());
    struct Case {
        int mode;
        bool win;
        int improve;
        const char *requests, *screen;
    };
    // A lost campaign battle leads back to the campaign, unless an improvement was chosen: with 1
    // the generals open and nothing is asked.
    const Case cases[] = {
        {BATTLE_HURDLE, true, 0, "ReqOpenEpicMsg ", "FinalCampaignLayer"},
        {BATTLE_HURDLE, false, 0, "ReqOpenEpicMsg ", "FinalCampaignLayer"},
        {BATTLE_HURDLE, false, 1, "", "FinalGeneralLayer"},
        {BATTLE_ARENA, false, 0, "ReqAthleticEnterMsg ", ""},
        {BATTLE_WORLD_BOSS, true, 0, "ReqShowSoulChallengeMsg ", ""},
        {BATTLE_KONGMING, true, 0, "ReqKomingEnterMsg ", "NewKongMingHelpLayer"},
        {BATTLE_DUEL, true, 0, "ReqViewChartMsg ", "NewBillBoardLayer"},
        {BATTLE_GUILD, false, 0, "", ""},
        {BATTLE_TOWER, false, 0, "", ""},
        {BATTLE_TOWER, true, 0, "ReqEnterExquisiteTowerMsg ", ""},
        {BATTLE_GUILD, true, 0, "ReqGuildDetailMsg ReqGuildMemberShowListMsg ReqBattleGuildShowMsg ", ""},
    };
    for (const Case& one : cases) {
        SCOPED_TRACE(testing::Message() << one.mode << " " << one.win << " " << one.improve);
        // A won tower battle raises this flag, so it is lowered before each case.
        player->m_bTowerReturn = false;
        EXPECT_EQ(leave(one.mode, one.win, one.improve), one.requests);
        for (const char* screen :
             {"FinalCampaignLayer", "FinalGeneralLayer", "NewKongMingHelpLayer", "NewBillBoardLayer"}) {
            // An empty screen equals none of the four names, so all of them must then be closed.
            EXPECT_EQ(isOpen(screen), std::string_view(one.screen) == screen) << screen;
        }
        EXPECT_EQ(player->m_bTowerReturn, one.mode == BATTLE_TOWER && one.win);
    }
}
