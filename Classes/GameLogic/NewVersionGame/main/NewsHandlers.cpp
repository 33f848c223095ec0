// What the server tells the town unasked: news of the zone, and where something waits for the player.
#include "boss/SpiritManager.h"
#include "core/GameApi.h"
#include "core/GamePlayer.h"
#include "core/net/MessageCmd.h"
#include "engine/base/Log.h"
#include "guild/GuildManager.h"
#include "main/MainLayerAniManager.h"
#include "main/NewVersionBroadCastLayer.h"
#include "msg/KqMBulletin.pb.h"
#include "msg/KqMOnlineServiceBulletin.pb.h"
#include "msg/KqMPushRedDotStatus.pb.h"

namespace {

// News that comes while other news runs is lost.
class IHandler190 : public HandlerOf<RespBulletinMsg> {
    void handle(const RespBulletinMsg& push) override {
        LOG_DEBUG("IHandler 190");
        auto marquee = findScreen<NewVersionBroadCastLayer>();
        if (marquee && marquee->isReady()) marquee->changeShowText(push);
    }
};

// Only raises red dots; using the feature takes them away.
class IHandler1301 : public HandlerOf<RespPushRedDotStatus> {
    void handle(const RespPushRedDotStatus& push) override {
        for (int status : push.status()) raise(status);
    }

    static void raise(int status) {
        using Push = RespPushRedDotStatus;
        const auto show = [](MainUI slot) {
            MainLayerAniManager::getMainLayerAniManager()->setMainTipShow(slot, true);
        };
        switch (status) {
            case Push::HAS_TODAY_ATTENDENCE: return show(MAIN_UI_SIGN_IN);
            case Push::HAS_ACHIEVEMENT_REWARD: return show(MAIN_UI_ACHIEVEMENT);
            case Push::HAS_ACTIVE_REWARD: return show(MAIN_UI_ACTIVE);
            case Push::HAS_FREE_RECRUIT: {
                // A new day has others than the last visit counted.
                MainLayerAniManager* markers = MainLayerAniManager::getMainLayerAniManager();
                const bool isKnown = markers->isMainTipShown(MAIN_UI_RECRUIT);
                if (!isKnown && markers->lowRecruitFreeCount == 0) markers->lowRecruitFreeCount = -1;
                return show(MAIN_UI_RECRUIT);
            }
            case Push::HAS_KOMING_PIANO:
                // News counts for more than what the last visit has left.
                SpiritManager::getSpiritManager()->m_iKomingTipState = SpiritManager::KOMING_TIP_BY_TIME;
                TownMarks::getInstance()->komingRemainTime.reset();
                return show(MAIN_UI_KOMING);
            case Push::HAS_MONTH_CARD: return show(MAIN_UI_PAY);
            case Push::HAS_ATHLETIC_CAN_BATTLE: return show(MAIN_UI_ARENA);
            case Push::HAS_TASK_REWARD:
                show(MAIN_UI_TASK);
                if (GamePlayer::GetPlayer()->GetRegisterLayer("NewMission"))
                    GameApi::SendMsg("ReqShowTaskMsg");
                return;
            case Push::HAS_ENERGY_GET:
                SpiritManager::getSpiritManager()->m_iFeastEnergyState = SpiritManager::FEAST_ENERGY_WAITS;
                return show(MAIN_UI_ACTIVITY);
            case Push::HAS_WORLD_BOSS:
                SpiritManager::getSpiritManager()->setBossAlive(true);
                return show(MAIN_UI_ACTIVITY);
            case Push::HAS_NEWEST_ACTIVITY_REWARD:
                SpiritManager::getSpiritManager()->setActivityReward(true);
                return show(MAIN_UI_ACTIVITY);
            case Push::HAS_GUILD_FIGHT_REWARD:
                GuildManager::getGuildManager()->m_bGuildFightRewardDot = true;
                return;
            case Push::HAS_GUILD_WORSHIP: GuildManager::getGuildManager()->m_bGuildWorshipDot = true; return;
            case Push::HAS_GUILD_INVITE: GuildManager::getGuildManager()->m_bGuildInviteDot = true; return;
        }
    }
};

// Asked for when the town opens; says nothing that the client needs.
class VipOnlineServerBulletinHandler : public HandlerOf<RespOnlineServiceBulletinMsg> {
    void handle(const RespOnlineServiceBulletinMsg&) override { LOG_DEBUG("receive msg but no deal it"); }
};

}  // namespace

const Handlers<IHandler190, IHandler1301, VipOnlineServerBulletinHandler> newsHandlers;
