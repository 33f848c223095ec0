/*
 * Passes the two achievement replies on. A list goes to the open screen and is dropped if there is
 * none. A claimed reward is first booked through gains, whether or not the screen is still open,
 * and then the screen puts the next achievement in the place of the claimed one.
 */
#include "activity/achievements/NewVersionAchieveMentLayer.h"
#include "activity/Gains.h"
#include "core/GameApi.h"
#include "core/GamePlayer.h"
#include "core/net/MessageCmd.h"
#include "engine/base/Log.h"

namespace {

NewVersionAchieveMentLayer* screen() { return findScreen<NewVersionAchieveMentLayer>(); }

class ShowAchievementHandler : public HandlerOf<RespShowAchievementMsg> {
    void handle(const RespShowAchievementMsg& reply) override {
        LOG_DEBUG("ShowAchievementHandler::ParseMsg");
        if (auto open = screen()) open->InitAchievmentMethod(reply);
    }
};

class AchievementRewardGetHandler : public HandlerOf<RespGetAchievementMsg> {
    void handle(const RespGetAchievementMsg& reply) override {
        if (reply.status() == RespGetAchievementMsg::SUCC) LOG_DEBUG("SUCC");
        // Only this status returns before the booking; the screen gives up its pending claim, so
        // the achievement counts as waiting again.
        if (reply.status() == RespGetAchievementMsg::FAILED_UNKNOW_ERROR) {
            LOG_DEBUG("UNKNOWN ERROR");
            if (auto open = screen()) open->claimFailed();
            return;
        }
        constexpr int sentByMail = 838;
        if (reply.status() == RespGetAchievementMsg::SUCC_SEND_TO_MAIL) GameApi::SendError(sentByMail);
        // These are totals, so they go to gains as they are, without adding what the role has.
        gains::coin(reply.curcoin());
        gains::gold(reply.curgold());
        for (const VItem& item : reply.vitem()) gains::stack(item);
        for (const VGenSoul& souls : reply.vgensoul()) gains::souls(souls);
        if (auto open = screen())
            open->ReInitAchieveMentTableList(reply.achievementid(), reply.achievement());
    }
};

}  // namespace

const Handlers<ShowAchievementHandler, AchievementRewardGetHandler> achievementHandlers;
