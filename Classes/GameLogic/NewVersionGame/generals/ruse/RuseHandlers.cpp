// Replies about the role's ruses.
#include "core/GameApi.h"
#include "core/GamePlayer.h"
#include "core/net/MessageCmd.h"
#include "core/Town.h"
#include "engine/base/Log.h"
#include "generals/GeneralManager.h"
#include "generals/ruse/NewRuseSkillLayer.h"
#include "generals/ruse/NewRuseSkillLevelUpLayer.h"
#include "generals/RuseSkills.h"
#include "msg/KqMRoleSkill.pb.h"

namespace {

// Starts from the stored record so that level and experience survive, and changes the place alone.
// Place 0 takes the ruse out.
void put(int skillId, int place) {
    VRoleSkill skill = RuseSkills::getRuseSkillInfoById(skillId);
    skill.set_skillid(skillId);
    skill.set_skillgirdindex(place);
    RuseSkills::setRuseSkill(skill);
}

class OpenRoleSkillHandler : public HandlerOf<RespOpenSkillMsg> {
    void handle(const RespOpenSkillMsg& reply) override {
        // Stored before the screen opens, since its constructor already draws from RuseSkills.
        for (const VRoleSkill& skill : reply.vroleskill()) RuseSkills::setRuseSkill(skill);
        Town::open<NewRuseSkillLayer>(Sound::opening);
    }
};

class DressRoleSkillHandler : public HandlerOf<RespDressSkillMsg> {
    void handle(const RespDressSkillMsg& reply) override {
        // The reply brings a status but no ruse or place, so both are read from the request it
        // answers.
        const auto request = asked<ReqDressSkillMsg>();
        const int place = request.skillgirdindex();
        if (!reply.has_status() || reply.status() != RespDressSkillMsg::DRESS_SKILL_SUCC || place == 0) {
            return LOG_DEBUG("unkonwErr");
        }
        // A place holds one ruse: who was there has left.
        if (int before = RuseSkills::getCurrGridSkillId(place).skillid()) put(before, 0);
        // Comes second: with ruse 4 in place 2, ruse 9 arrives after 4 has been set to 0. The
        // other way round, the lookup by place could meet two ruses.
        put(request.skillid(), place);
    }
};

class UploadRoleSkillHandler : public HandlerOf<RespUnLoadSkillMsg> {
    void handle(const RespUnLoadSkillMsg& reply) override {
        const int skillId = asked<ReqUnLoadSkillMsg>().skillid();
        // A field that was not set reads as 0, so an id of 0 is handled like a failure and nothing
        // is stored.
        if (!reply.has_status() || reply.status() != RespUnLoadSkillMsg::UNLOAD_SKILL_SUCC || skillId == 0) {
            return LOG_DEBUG("unkonwErr");
        }
        put(skillId, 0);
    }
};

class UpdateRoleSkillHandler : public HandlerOf<RespUpdateSkillMsg> {
    void handle(const RespUpdateSkillMsg& reply) override {
        // Without success the stores stay untouched, and so do the souls in the popup's slots.
        if (!reply.has_status() || reply.status() != RespUpdateSkillMsg::UPDATE_SUCC) {
            return LOG_DEBUG("RespUpdateSkillMsg_Status_%s",
                             RespUpdateSkillMsg::Status_Name(reply.status()).c_str());
        }
        // Souls and ruse go into their stores first because learned redraws from them. The popup
        // may have been closed by then; the stores are brought up to date regardless.
        for (const VGenSoul& soul : reply.vgensoul()) GeneralManager::getInstance()->SetGenSoul(soul);
        if (reply.vroleskill().skillid() != 0) RuseSkills::setRuseSkill(reply.vroleskill());
        if (auto popup = findScreen<NewRuseSkillLevelUpLayer>()) popup->learned();
    }
};

}  // namespace

const Handlers<OpenRoleSkillHandler, DressRoleSkillHandler, UploadRoleSkillHandler, UpdateRoleSkillHandler>
    ruseHandlers;
