/*
 * Builds the reply that brings up the arena, for the tests to hand over.
 */
#pragma once
#include "arena/NewBattleLayer.h"
#include "core/GameApi.h"
#include "town/town_stage.h"

// The arena with so many opponents: rank 10 is role 1010, and so on.
inline RespAthleticEnterMsg arenaReply(int opponents, int left = 5, int rest = 0) {
    RespAthleticEnterMsg reply;
    for (int i = 0; i < opponents; ++i) {
        Match& opponent = *reply.add_matchlist();
        opponent.set_name("常山趙子龍");
        opponent.set_rank(10 + i);
        opponent.set_level(20 + i);
        opponent.set_firstgenid(1 + i);
        opponent.set_roleid(1010 + i);
    }
    reply.set_myrank(15);
    reply.set_mylavenum(left);
    // The end of the rest is a point in time, so set the clock first; a negative rest lies in the
    // past.
    reply.set_mynextsecond(GamePlayer::GameTime() + rest);
    return reply;
}
