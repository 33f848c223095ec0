#pragma once
#include <array>
#include <string>
#include <vector>

#include "items/Reward.h"

class RespRaidHurdleMsg;
class RespZanDorReadyInfoMsg;

// What the sweep popup shows. It lives from the reply that fills it until the popup closes.
class NewGameSweepData {
  public:
    struct Sweep {
        int exp = 0, coin = 0;
        std::vector<Reward> items, souls;
    };

    static NewGameSweepData* getInstance();  // a new one when there is none
    static void deleteSelf();

    void setMsgDataEnd(const RespRaidHurdleMsg& reply);  // takes the gains into the stores, too
    void setMsgDataBegin(const RespZanDorReadyInfoMsg& reply);

    bool showsResult = false;  // otherwise what a sweep of the stage would be
    std::vector<Sweep> sweeps;

    // ---- Before a sweep
    int stage = 0;
    bool hasThreeStars = true;
    std::string title;
    int energy = 0, attemptsLeft = 0, tickets = 0;
    std::array<int, 5> heads{};  // pictures of the enemies, 0 for none

  private:
    NewGameSweepData() = default;
};
