// Replies about single generals: what the server has changed goes into the stores, whatever screen is open.
#include "core/GameApi.h"
#include "core/GamePlayer.h"
#include "core/net/MessageCmd.h"
#include "core/Refusals.h"
#include "core/Town.h"
#include "engine/base/Log.h"
#include "generals/GeneralManager.h"
#include "generals/roster/FinalGeneralLayer.h"
#include "generals/roster/GeneralDetail.h"
#include "items/GameBagManager.h"
#include "msg/kqMRecruitSoulCmd.pb.h"
#include "msg/KqMShowGeneralInfo.pb.h"
#include "msg/KqMUpAdvanceLv.pb.h"
#include "msg/KqMUpSkillLv.pb.h"
#include "vo/KqVRole.pb.h"

namespace {

using namespace refusals;
constexpr int noSuchGeneral = 1025;

// Null while that screen is closed, which is normal when a reply arrives late; test it at each
// use.
FinalGeneralLayer* screen() { return findScreen<FinalGeneralLayer>(); }
GeneralDetail* detail() { return findScreen<GeneralDetail>("m_pGenDetailLayer"); }

class ShowGeneralInfoHandler : public HandlerOf<RespShowGeneralInfoMsg> {
    void handle(const RespShowGeneralInfoMsg& reply) override {
        // Stands before the switch so that the page hears of each failed status, even one that has
        // no case below, and before the error message goes out.
        if (detail() && reply.status() != RespShowGeneralInfoMsg::SUCC) detail()->refusedGeneralInfo();
        switch (reply.status()) {
            case RespShowGeneralInfoMsg::SUCC:
                if (detail()) detail()->RespShowGeneralInfo(reply.general());
                return;
            case RespShowGeneralInfoMsg::GENERAL_NOT_EXIST_ERR: return GameApi::SendError(1021);
            case RespShowGeneralInfoMsg::GENERAL_UNKNOW_ERROR: return GameApi::SendError(systemError);
        }
    }
};

class RecruitSoulHander : public HandlerOf<RespRecruitSoulMsg> {
    void handle(const RespRecruitSoulMsg& reply) override {
        switch (reply.status()) {
            case RespRecruitSoulMsg::SOUL_SUCC: return take(reply);
            case RespRecruitSoulMsg::SOUL_FAILED_NOT_ENOUGH: return GameApi::SendError(1036);
            case RespRecruitSoulMsg::SOUL_UNKNOW_ERROR: return GameApi::SendError(systemError);
            case RespRecruitSoulMsg::SOUL_FAILED_SMRITI_REACHED_MAX: return GameApi::SendError(1043);
            case RespRecruitSoulMsg::SOULE_FAILED_SMRITI_LEVEL_LIMIT: return GameApi::SendError(levelTooLow);
        }
    }

    // The stores come first and the screen last: with the screen closed the change is still kept,
    // and an open screen finds the new state when it reads them.
    static void take(const RespRecruitSoulMsg& reply) {
        LOG_DEBUG("RespRecruitSoulMsg::SOUL_SUCC");
        GeneralManager* generals = GeneralManager::getInstance();
        // A reply without a soul entry reads as genid 0; it is passed over here, while the general
        // himself is stored in either case.
        if (reply.vgensoul().genid() > 0) generals->SetGenSoul(reply.vgensoul());
        generals->SetSimpleGen(reply.vsimplegen());
        if (!screen()) return;
        // Whatever is not a recruitment is shown as a rise in quality.
        if (reply.soultype() == RespRecruitSoulMsg::SOUL_RECRUIT) {
            screen()->RespShowGeneralRecruit(reply);
        } else {
            screen()->RespShowGeneralSmriti(reply);
        }
    }
};

class UpSkillLvHandler : public HandlerOf<RespUpSkillLvMsg> {
    void handle(const RespUpSkillLvMsg& reply) override {
        switch (reply.status()) {
            case RespUpSkillLvMsg::SUCC:
                // An absent field would read as its default and wipe the player's coin, so it is
                // tested first. The coin is set before the page is told, because the skill page
                // colours its price by the role's coin.
                if (reply.has_curcoin()) GamePlayer::GetPlayer()->GetRole()->set_coin(reply.curcoin());
                // The notice of success goes out through SendError too, with its own number.
                GameApi::SendError(299);
                if (detail()) detail()->upSkillLvMsg(reply.vgeninfo());
                return;
            case RespUpSkillLvMsg::FAILED_UNKNOWN: return GameApi::SendError(somethingWentWrong);
            case RespUpSkillLvMsg::FAILED_MAX_LEVEL: return GameApi::SendError(388);
            // Refused in silence: the player gets no message and the page stays as it was.
            case RespUpSkillLvMsg::FAILED_SKILL_ID_ERR: return;
            case RespUpSkillLvMsg::FAILED_GEN_ID_ERR: return GameApi::SendError(noSuchGeneral);
            // Too little coin leads to the town's treasure tip instead of an error number, and to
            // nothing where there is no town.
            case RespUpSkillLvMsg::FAILED_COIN_NOT_ENOUGH:
                if (auto town = Town::getInstance()) town->OnTreasureTip();
                return;
            case RespUpSkillLvMsg::FAILED_LEVEL_LIMIT: return GameApi::SendError(1342);
        }
    }
};

class UpAdvanceLvHandler : public HandlerOf<RespUpAcvanceLvMsg> {
    void handle(const RespUpAcvanceLvMsg& reply) override {
        switch (reply.status()) {
            case RespUpAcvanceLvMsg::UP_SUCCESS:
                // The general and the bag are both brought up to date before the screen
                // celebrates, so that what it redraws matches the reply.
                GeneralManager::getInstance()->SetSimpleGen(reply.simplegen());
                // The server sends the stacks that changed, each with its position in the bag and
                // its number; stacks it does not name stay untouched.
                for (const VItem& stack : reply.vitems()) {
                    GameBagManager::getIndance()->setItemNumToBag(stack.pos(), stack.num(), false);
                }
                if (screen()) screen()->AdvancedSuccess(reply);
                return;
            case RespUpAcvanceLvMsg::UP_FAILED_ITEM_NOTENOUTHG: return GameApi::SendError(1223);
            case RespUpAcvanceLvMsg::UP_FAILED_LV_FULL: return GameApi::SendError(1224);
            case RespUpAcvanceLvMsg::UP_FAILED_UNKNOW: return GameApi::SendError(tryAgain);
            case RespUpAcvanceLvMsg::UP_FAILED_LEVEL_LIMIT_NOT_OPEN: return GameApi::SendError(levelTooLow);
        }
    }
};

}  // namespace

// The handler classes are local to this source, so this list is the one place that can name them.
// A new handler has to be added here, or nothing will ever create it.
const Handlers<ShowGeneralInfoHandler, RecruitSoulHander, UpSkillLvHandler, UpAdvanceLvHandler>
    generalHandlers;
