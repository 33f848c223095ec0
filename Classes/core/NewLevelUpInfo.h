#pragma once
#include "core/Screen.h"

// The role has risen a level: what it had and has now, and what the new level opens.
class NewLevelUpInfo : public Screen {
  public:
    static engine::Ref<NewLevelUpInfo> create(int oldLevel, int oldEnergy, int oldEnergyLimit) {
        return engine::make<NewLevelUpInfo>(oldLevel, oldEnergy, oldEnergyLimit);
    }
    NewLevelUpInfo(int oldLevel, int oldEnergy, int oldEnergyLimit);

  private:
    void addEffect();
    void levelUpInfo(int oldLevel, int oldEnergy, int oldEnergyLimit);
    void showUnlocked(int level);
    void setDown();
};
