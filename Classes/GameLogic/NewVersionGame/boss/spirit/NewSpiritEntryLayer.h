#pragma once
#include "core/Screen.h"

struct SpiritInfo;

// The world bosses of the day, side by side: when each comes, and the way to the one that is there.
class NewSpiritEntryLayer : public Screen {
  public:
    static engine::Ref<NewSpiritEntryLayer> create() { return engine::make<NewSpiritEntryLayer>(); }
    NewSpiritEntryLayer();

    void clearOldData();
    void addToBossList(const SpiritInfo& period);

  private:
    struct Entry {
        engine::Widget* row;
        long opens, closes;
    };

    void setSvSize(int rows);  // widens the list
    void updateRemainTime();
    void onBossChallenge();

    std::vector<Entry> entries_;
};
