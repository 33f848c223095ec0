/*
 * Builds the server replies that the boss tests feed to the screens: what a test varies is an
 * argument, and the rest is fixed here. A restsUntil is a moment in game time and not a duration,
 * so its default of 0 has passed and means no rest.
 */
#pragma once
#include "msg/KqMKoming.pb.h"
#include "msg/KqMSoulsBattle.pb.h"

/* A wave of -1 means that none is left today. The count of days is fixed at 2, one short of the
   reward. */
inline RespKomingEnterMsg cottage(RespKomingEnterMsg::PianoStatus piano,
                                  RespKomingEnterMsg::BattleStatus battle, int wave, int restsUntil = 0) {
    RespKomingEnterMsg reply;
    reply.set_pianostatus(piano);
    reply.set_countinuenum(2);
    reply.set_battlestatus(battle);
    reply.set_curbattleid(wave);
    reply.set_cdtime(restsUntil);
    return reply;
}

inline RespShowSoulChallengeMsg nextBoss(SoulTodayStatus::Status status, int period, int opensAt,
                                         const char* killer = "", int coin = 0) {
    RespShowSoulChallengeMsg reply;
    reply.mutable_soultodaystatus()->set_status(status);
    reply.mutable_soultodaystatus()->set_soulid(period);
    reply.mutable_soultodaystatus()->set_nextopensec(opensAt);
    reply.mutable_lastkillrecord()->set_killerrolename(killer);
    reply.mutable_lastkillrecord()->set_killrewardcoin(coin);
    return reply;
}

inline RespSoulsEnterMsg hall(int period, int restsUntil = 0) {
    RespSoulsEnterMsg reply;
    reply.set_soulid(period);
    reply.set_soulcursoldier(18250000);
    reply.set_soultotalsoldier(30000000);
    reply.set_inspireattadd(20);
    reply.set_inspiredefadd(20);
    reply.set_preparebattletime(restsUntil);
    return reply;
}

inline RespSoulsRankMsg ranking(int entries) {
    RespSoulsRankMsg reply;
    reply.set_soultotalsoldier(30000000);
    reply.set_myrank(4);
    reply.set_mykillsoldiernum(1234567);
    /* Kills fall with the rank: 10000000, 5000000, 3333333. The VIP level goes round 6, 12 and 0,
       and the second name is longer than the others. With no entries the player's own rank is
       still sent. */
    for (int rank = 1; rank <= entries; ++rank) {
        SoulRank& entry = *reply.add_ranklist();
        entry.set_rank(rank);
        entry.set_rolename(rank == 2 ? "虎牢關前一聲吼" : "將軍");
        entry.set_killsoldiernum(10000000 / rank);
        entry.set_viplevel(rank % 3 * 6);
    }
    return reply;
}
