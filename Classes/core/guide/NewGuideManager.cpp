/*
 * Keeps the guide's steps by key and the index of the one that is due. Moving on changes the index
 * and sends it to the server in one go, while a successful reply raises the separate counter in
 * `GamePlayer`. The server's number sets the index again through `enterGame` or `resumeLogin`.
 */
#include "core/guide/NewGuideManager.h"

#include <algorithm>

#include "core/GameApi.h"
#include "core/GamePlayer.h"
#include "core/net/MessageCmd.h"
#include "data/CampaignRows.h"
#include "data/CLoadXml.h"
#include "engine/base/Log.h"
#include "msg/KqMNewbieGuide.pb.h"
#include "vo/KqVRole.pb.h"

NewGuideManager* NewGuideManager::getNewGuideManager() {
    static NewGuideManager* manager = [] {
        auto created = new NewGuideManager;  // outlives every static
        CLoadXml* tables = CLoadXml::GetXml();
        tables->sendRowsTo<GuideData>([=](const GuideData& row) { created->addOneGuildData(row); });
        tables->sendRowsTo<GuideBossData>([=](const GuideBossData& row) { created->addGuideBossData(row); });
        return created;
    }();
    return manager;
}

void NewGuideManager::addOneGuildData(const GuideData& step) { steps_.emplace(step.data4, step); }

const GuideData* NewGuideManager::getGuideData(std::string_view key) const {
    auto found = steps_.find(key);
    return found == steps_.end() ? nullptr : &found->second;
}

int NewGuideManager::getGuildIdForKey(std::string_view key) const {
    const GuideData* step = getGuideData(key);
    return step ? step->data1 : -1;
}

const GuideBossData* NewGuideManager::getGuideBossData(int generalId) const {
    auto found = guideBosses_.find(generalId);
    return found == guideBosses_.end() ? nullptr : &found->second;
}

// The index changes at once, without waiting for the reply.
void NewGuideManager::moveTo(int index) {
    index_ = index;
    ReqDoGuideMsg request;
    request.set_guideid(index);
    GameApi::SendMsg(request);
}

// With 40 steps numbered 1 to 40 this gives 41, which matches no step, so nothing is due any more.
void NewGuideManager::finish() { moveTo(static_cast<int>(steps_.size()) + 1); }

bool NewGuideManager::isDue(const GuideData& step) const {
    return step.data1 == index_ && GamePlayer::GetPlayer()->GetRole()->level() >= step.data6;
}

bool NewGuideManager::isAnyDue() const {
    return std::any_of(steps_.begin(), steps_.end(), [this](auto& entry) { return isDue(entry.second); });
}

void NewGuideManager::setNewbieGuideIndexForService(int served) {
    if (served == 0) index_ = 1;
    // The finished step names its successor in `data5`. If no step has the served id, the index
    // stays as it was.
    for (const auto& [key, step] : steps_) {
        if (served != 0 && step.data1 == served) index_ = step.data5;
    }
}

// With 40 steps, 0 starts at 1; 1 to 39 ends the guide and sends 41 to the server; 40 leaves the
// index alone; any other number is taken as it is. The player's counter gets the served number in
// each case.
void NewGuideManager::enterGame(int served) {
    GamePlayer::GetPlayer()->SetNewbieGuideIndex(served);
    const int count = static_cast<int>(steps_.size());
    if (served == 0) {
        setNewbieGuideIndexForService(0);
    } else if (served > 0 && served < count) {
        finish();
    } else if (served != count) {
        index_ = served;
    }
    LOG_INFO("m_iNewbieGuideIndex = %d", served);
}

void NewGuideManager::resumeLogin(int served) {
    if (engine::Node* overlay = GamePlayer::GetPlayer()->GetRegisterLayer("SecondGuideLayer_2")) {
        // Removed without `OnClose`, which would report the step as done.
        overlay->removeFromParent();
    }
    // Steps 3, 5 and 10 are passed over: 5 becomes 6, while 7 stays 7. Nothing is sent to the
    // server.
    bool cannotGoOn = served == 3 || served == 5 || served == 10;
    index_ = cannotGoOn || served == 0 ? served + 1 : served;  // 0: not begun yet
}

namespace {

class RoleGuideHandler : public HandlerOf<RespDoGuideMsg> {
    void handle(const RespDoGuideMsg& reply) override {
        if (reply.status() != RespDoGuideMsg::SUCC) return;
        GamePlayer* player = GamePlayer::GetPlayer();
        // Counts one up whatever id was sent, and leaves the manager's index alone.
        player->SetNewbieGuideIndex(player->GetNewbieGuideIndex() + 1);
        LOG_INFO("m_iNewbieGuideIndex = %d", player->GetNewbieGuideIndex());
    }
};

}  // namespace

const Handlers<RoleGuideHandler> guideHandler;
