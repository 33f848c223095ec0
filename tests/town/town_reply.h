/*
 * Builds the reply with which the tests enter the town. The role's values are fixed, while
 * generals, items and stages are taken from the loaded tables, so these must be loaded before the
 * call, as TownStage does. With empty tables those lists stay empty. Tests rely on some of the
 * values, such as the name, the icon 1 and the level.
 */
#pragma once
#include "data/ActivityRows.h"
#include "data/CampaignRows.h"
#include "data/CLoadXml.h"
#include "data/GeneralRows.h"
#include "data/ItemRows.h"
#include "items/GameBagManager.h"
#include "msg/KqMEnterGameCmd.pb.h"

// What the server tells a player who has come a good way: every general, a full bag, half the campaign.
inline RespEnterGameMsg townReply() {
    RespEnterGameMsg reply;
    reply.set_status(RespEnterGameMsg::SUCC);
    reply.set_servertime(1700000000);
    reply.set_newbieguideindex(-1);  // no guide
    reply.set_laverecoverenergytime(100);
    VRole& role = *reply.mutable_role();
    role.set_id(7);
    role.set_name("漢中王");
    role.set_level(28);
    role.set_exp(620);
    role.set_nextuplevelexp(1000);
    role.set_coin(28640);
    role.set_gold(1280);
    role.set_energy(46);
    role.set_maxenergy(60);
    role.set_viplevel(3);
    role.set_roleiconid(1);

    for (const auto& [id, row] : CLoadXml::GetXml()->GetGenIDConfigData()) {
        VSimpleGen& general = *reply.add_simplegenlist();
        general.set_genid(id);
        general.set_level(20);
        general.set_quality(3);
        VGenSoul& soul = *reply.add_vgensoullist();
        soul.set_genid(id);
        soul.set_num(1);
    }
    for (const auto& [id, item] : GameBagManager::getIndance()->getVItemData()) {
        if (reply.bagitemlist_size() == 100) break;
        VItem& stack = *reply.add_bagitemlist();
        // The size already counts the stack just added, so positions run from 1 to 100.
        stack.set_pos(reply.bagitemlist_size());
        stack.set_itemid(id);
        stack.set_num(3);
    }
    for (const auto& [id, stage] : CLoadXml::GetXml()->GetFlightLevelData()) {
        VHurdle& hurdle = *reply.add_hurdlelist();
        hurdle.set_hurdleid(id);
        hurdle.set_star(3);
    }
    for (int id = 1; id <= 20; ++id) {
        VRole& other = *reply.add_friendlist();
        // Ids 101 to 120, apart from the role's own 7.
        other.set_id(100 + id);
        other.set_name("將軍" + std::to_string(id));
        other.set_level(id);
    }
    return reply;
}
