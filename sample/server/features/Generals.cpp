// A general in full, and what makes him stronger: souls, his skill, his rank. Equipment is in Wearing.cpp.
#include "data/GeneralRows.h"
#include "Feature.h"
#include "msg/kqMRecruitSoulCmd.pb.h"
#include "msg/KqMShowGeneralInfo.pb.h"
#include "msg/KqMUpAdvanceLv.pb.h"
#include "msg/KqMUpSkillLv.pb.h"

namespace {

void show(Player& player, const ReqShowGeneralInfoMsg& request, RespShowGeneralInfoMsg& reply) {
    const VGenInfo* general = player.general(request.genid());
    // On success no status is set here, and the reply keeps the default of its message.
    if (!general) return reply.set_status(RespShowGeneralInfoMsg::GENERAL_NOT_EXIST_ERR);
    *reply.mutable_general() = *general;
}

// ---- Souls recruit a general, or raise him by a quality

int soulsForNextQuality(const VGenInfo& general) {
    const GEN_ID_CONFIG* row = server::tables().GetGenIDConfig(general.genid());
    const Smriti_Quality_Config* quality = server::tables().getSmritiQualityConfig(general.quality());
    // Multiplying before dividing loses a fraction only at the end: 25 times 15 over 10 gives 37.
    // The result is 0 when either row is missing.
    return row && quality ? row->data14 * quality->data3 / 10 : 0;
}

// Serves two requests with one flow: without the general the souls recruit him, with him they
// raise his quality by one. The checks all come before the first change.
void useSouls(Player& player, const ReqRecruitSoulMsg& request, RespRecruitSoulMsg& reply) {
    using Reply = RespRecruitSoulMsg;
    const int id = request.genid();
    const bool recruits = request.soultype() == ReqRecruitSoulMsg::SOUL_RECRUIT;
    const GEN_ID_CONFIG* row = server::tables().GetGenIDConfig(id);
    VGenInfo* general = player.general(id);
    // Recruiting is refused when the player has the general already, and raising when he has not.
    // The comparison covers both, since either mistake makes its two sides equal.
    if (!row || recruits == (general != nullptr)) return reply.set_status(Reply::SOUL_UNKNOW_ERROR);
    // The highest quality differs from general to general and comes from his own row.
    if (general && general->quality() >= row->data23)
        return reply.set_status(Reply::SOUL_FAILED_SMRITI_REACHED_MAX);
    const int need = general ? soulsForNextQuality(*general) : row->data10;
    if (player.soulsOf(id).num() < need) return reply.set_status(Reply::SOUL_FAILED_NOT_ENOUGH);

    player.souls[id] -= need;
    if (general) {
        *reply.mutable_voldgen() = *general;
        // The line above has copied the general as he was, so the reply can show him before and
        // after. The order of copy, change and refresh matters.
        general->set_quality(general->quality() + 1);
        Player::refreshValues(*general);
    } else {
        // Points at the new general, so that the lines below fill the reply for both cases. The
        // old general stays unset in the reply.
        general = &player.addGeneral(id);
    }
    *reply.mutable_vnewgen() = *general;
    *reply.mutable_vsimplegen() = Player::simple(*general);
    *reply.mutable_vgensoul() = player.soulsOf(id);
    reply.set_soultype(recruits ? Reply::SOUL_RECRUIT : Reply::SOUL_SMRITI);
    reply.set_status(Reply::SOUL_SUCC);
}

// ---- Skill and rank

void raiseSkill(Player& player, const ReqUpSkillLvMsg& request, RespUpSkillLvMsg& reply) {
    using Reply = RespUpSkillLvMsg;
    VGenInfo* general = player.general(request.genid());
    if (!general) return reply.set_status(Reply::FAILED_GEN_ID_ERR);
    // Only the first skill can be raised, and the general must have one. The reference reaches
    // into the general himself, so the copy in the reply shows the new level.
    VSkill& skill = *general->mutable_skilllist(0);
    if (skill.skillid() != request.skillid()) return reply.set_status(Reply::FAILED_SKILL_ID_ERR);
    // The price belongs to the level the skill has now. No row, or a price below 1, means that
    // there is no further level.
    const SkillLevelUp* price = server::tables().getSkillUseMoneyByLevel(skill.skilllevel());
    if (!price || price->data2 < 1) return reply.set_status(Reply::FAILED_MAX_LEVEL);
    // A skill can't pass its general: at general level 10, a skill of level 10 has to wait.
    if (skill.skilllevel() >= general->level()) return reply.set_status(Reply::FAILED_LEVEL_LIMIT);
    if (!player.payCoin(price->data2)) return reply.set_status(Reply::FAILED_COIN_NOT_ENOUGH);
    skill.set_skilllevel(skill.skilllevel() + 1);
    *reply.mutable_vgeninfo() = *general;
    reply.set_curcoin(player.role.coin());
}

void advance(Player& player, const ReqUpAdvanceLvMsg& request, RespUpAcvanceLvMsg& reply) {
    using Reply = RespUpAcvanceLvMsg;
    VGenInfo* general = player.general(request.generalid());
    if (!general) return reply.set_status(Reply::UP_FAILED_UNKNOW);
    if (player.role.level() < server::setting("Ascending_Order_generals_turned_rating"))
        return reply.set_status(Reply::UP_FAILED_LEVEL_LIMIT_NOT_OPEN);
    const GenAdvanced* price = server::tables().getGenAdvancedById(general->generaladvance());
    // The row of the present rank holds the price, but the next rank needs a row too. Without this
    // second look a general could rise past the end of the table.
    if (!price || !server::tables().getGenAdvancedById(general->generaladvance() + 1))
        return reply.set_status(Reply::UP_FAILED_LV_FULL);
    // A full copy of the bag, taken before the payment, because the changed stacks are found by
    // comparing with it afterwards.
    const std::map<int, VItem> before = player.bag;
    if (!player.takeItem(price->data3, price->data4))
        return reply.set_status(Reply::UP_FAILED_ITEM_NOTENOUTHG);
    *reply.mutable_oldvgeninfo() = *general;
    general->set_generaladvance(general->generaladvance() + 1);
    Player::refreshValues(*general);
    *reply.mutable_newvgeninfo() = *general;
    *reply.mutable_simplegen() = Player::simple(*general);
    // Sends the stacks that the payment changed, not the whole bag.
    for (const VItem& stack : player.changesSince(before)) *reply.add_vitems() = stack;
    reply.set_status(Reply::UP_SUCCESS);
}

const Answers answers{show, useSouls, raiseSkill, advance};

}  // namespace
