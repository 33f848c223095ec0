/*
 * Builds the replies in which the server describes the tower and the stages of the beasts, with
 * values that the tests rely on.
 */
#pragma once
#include "core/GameApi.h"
#include "msg/KqMExquisteTowerShop.pb.h"
#include "msg/KqMFourBeast.pb.h"
#include "msg/KqMRoleExquisiteTower.pb.h"

// The tower as the server describes it: `floors` of them, each with two guards, and the role on one of them.
inline RespEnterExquisiteTowerMsg towerState(int current, int openedBoxes, bool beaten = false,
                                             int floors = 20) {
    RespEnterExquisiteTowerMsg reply;
    reply.set_curfloor(current);
    reply.set_surplusreset(1);
    for (int box = 1; box <= openedBoxes; ++box) reply.add_openedboxlist(box);
    for (int number = 1; number <= floors; ++number) {
        TowerFloor& floor = *reply.add_towerfloorlist();
        floor.set_floor(number);
        floor.set_name("第" + itostr(number) + "關");
        floor.set_level(9 + number);
        floor.set_iconid(number);
        for (int guard = 0; guard < 2; ++guard) {
            VSimpleGen& general = *floor.add_vsimplegenlist();
            general.set_genid(number + guard);
            general.set_level(9 + number);
            general.set_quality(3);
            general.set_totalsoldiernum(1000);
            // Floors below the current one have no soldiers left. On it the first guard stands
            // with 600 and the second has fallen, unless beaten clears both; above it both have
            // 600. So towerState(7, 1) gives 0 and 0 on floor 6, 600 and 0 on floor 7.
            general.set_cursoldiernum(
                number < current || (number == current && (beaten || guard == 1)) ? 0 : 600);
        }
    }
    return reply;
}

inline RespOpenFourBeastBattleMsg beastState(int stage, bool passed, bool received, int farthest) {
    RespOpenFourBeastBattleMsg reply;
    reply.set_maxfourbeastid(stage);
    reply.set_ispass(passed);
    reply.set_isrecived(received);
    // Tests count from these three battles: a win leaves 2.
    reply.set_surplusbattletimes(3);
    reply.set_maxfourbeastidhistory(farthest);
    return reply;
}
