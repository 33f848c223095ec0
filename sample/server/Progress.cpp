#include "Progress.h"

#include "Feature.h"
#include "msg/KqMEnterGameCmd.pb.h"

std::vector<int> server::wonStages(Player& player, int difficulty) {
    // What the game is told on entering says it.
    RespEnterGameMsg state;
    Entering::all(player, state);
    std::vector<int> won;
    for (const VHurdle& stage : state.hurdlelist()) {
        if (stage.hurdleid() / 100 % 10 == difficulty) won.push_back(stage.hurdleid());
    }
    return won;
}
