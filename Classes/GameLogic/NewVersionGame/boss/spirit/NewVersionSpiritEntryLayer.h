#pragma once
#include "core/Screen.h"

class RespShowSoulChallengeMsg;
class RespSoulsRankMsg;

// Between two periods of the world boss: who comes next and when, who struck the last blow, and the ranking
// of the damage. Asks the server anew once the time has come.
class NewVersionSpiritEntryLayer : public Screen {
  public:
    static engine::Ref<NewVersionSpiritEntryLayer> create(const RespShowSoulChallengeMsg& reply) {
        return engine::make<NewVersionSpiritEntryLayer>(reply);
    }
    explicit NewVersionSpiritEntryLayer(const RespShowSoulChallengeMsg& reply);

    void showRanking(const RespSoulsRankMsg& reply);

  protected:
    void entered() override;

  private:
    void updateRemainTime();
    void onTouchHarmRank();
    void onBtnClose();

    long opensAt_ = 0;
};

// At most six digits that count, and none needless: 33.3333, 12.5, 100.
std::string ftostr(float value);
