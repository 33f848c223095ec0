#pragma once

#include "core/Screen.h"

struct KongMingISO;

// The four difficulties of a wave, and what each gives.
class NewKomingBattlePopLayer : public Screen {
  public:
    static engine::Ref<NewKomingBattlePopLayer> create(int wave) {
        return engine::make<NewKomingBattlePopLayer>(wave);
    }
    explicit NewKomingBattlePopLayer(int wave);

  private:
    void showDifficulty(int difficulty, int wave);
    void showRewards(int difficulty, const KongMingISO* wave);
    bool showReward(int slot, int kind, const std::string& packed);
    void choose(int difficulty);
    void onGenArrayCalledBack();
    void onClose();

    int chosen_ = 0;  // as the server calls the difficulty
};
