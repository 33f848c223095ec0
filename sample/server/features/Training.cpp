// The training halls of the generals.
#include "data/GeneralRows.h"
#include "Feature.h"
#include "msg/KqMTrainingLevelUp.pb.h"

namespace {

// Finds the general and the training, refuses what can't start, then buys levels one by one, each
// with its own price. Levels already paid for stay when a later one can't be bought.
void train(Player& player, const ReqTrainingLevelUpMsg& request, RespTrainingLevelUpMsg& reply) {
    using Reply = RespTrainingLevelUpMsg;
    VGenInfo* found = player.general(request.generalid());
    if (!found) return reply.set_status(Reply::UNKNOW_ERROR);
    VGenInfo& general = *found;
    // A reference into the general, so the changes made through the iterator below are changes to
    // the player's own general.
    auto& trainings = *general.mutable_vtraininglist();
    auto training = std::find_if(trainings.begin(), trainings.end(), [&](const VTraining& one) {
        return one.trainingtype() == request.trainingtype();
    });
    const BUILDING_ID* hall = server::tables().GetBuildingID(request.trainingtype());
    if (training == trainings.end() || !hall) return reply.set_status(Reply::TYPE_ERROR);
    if (player.role.level() < hall->data6) return reply.set_status(Reply::LEVEL_LIMIT_NOT_OPEN);
    // A training may reach the general's level but not pass it: at general level 20, a training at
    // 20 is refused and one at 19 can gain one level.
    if (training->traininglevel() >= general.level()) return reply.set_status(Reply::LEVEL_IS_NOT_ENOUGH);

    const bool several = request.status() == ReqTrainingLevelUpMsg::TIMES_TEN;
    int levels = 0;
    // A single request passes once at most. With several, the loop goes on until the general's
    // level, the end of the rows or the lack of coin stops it.
    while (training->traininglevel() < general.level() && (several || levels == 0)) {
        const TRAINING_HALL* next = server::tables().GetTrainingHall(training->trainingid() + 1);
        // The rows of all types share one run of ids, so a following row of another type means
        // that this training has ended.
        if (!next || next->data2 != request.trainingtype()) {
            if (levels == 0) return reply.set_status(Reply::MAX_LEVEL_ERROR);
            break;
        }
        if (!player.payCoin(next->data5)) break;
        training->set_trainingid(next->data1);
        training->set_traininglevel(next->data3);
        ++levels;
    }
    // The level check above lets the loop start at least once, and a missing row returns from
    // inside it, so no levels here can only mean that the first price wasn't paid.
    if (levels == 0) return reply.set_status(Reply::COIN_NOT_ENOUGH);
    Player::refreshValues(general);
    *reply.mutable_training() = *training;
    reply.set_rolecoin(player.role.coin());
}

const Answers answers{train};

}  // namespace
