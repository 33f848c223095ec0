#pragma once
#include "core/Screen.h"
#include "msg/KqMSoulsBattle.pb.h"

struct Monster;
struct SpiritData;

// The elder hall of the world boss: he and the player's lineup face to face, and who has hurt him most.
class NewChallengeFieldLayer : public Screen {
  public:
    static engine::Ref<NewChallengeFieldLayer> create(const SpiritData& data) {
        return engine::make<NewChallengeFieldLayer>(data);
    }
    explicit NewChallengeFieldLayer(const SpiritData& data);

    // ---- Replies
    void refreshInspireData(int attack, int defence);
    void hideClearCDBtn();
    void showRecount(const RespSoulsRankMsg& reply);

  protected:
    void update(float seconds) override;

  private:
    void showBoss(const SpiritData& data, const Monster& boss);
    void showLineup();
    void hideRecount();
    void onChallenge();
    void onGenArrayCalledBack();
    void encourage(ReqSoulEncourage::CostType money);
};
