#pragma once
#include <google/protobuf/repeated_ptr_field.h>

#include <vector>

#include "core/widgets/LongList.h"
#include "guild/GuildPopup.h"
#include "vo/KqVDonate.pb.h"

// Gold for the guild's wealth, in two sizes, and who gave lately.
class NewGuildDonateLayer : public GuildPopup {
  public:
    static engine::Ref<NewGuildDonateLayer> create() { return engine::make<NewGuildDonateLayer>(); }
    NewGuildDonateLayer();

    void displayData(int myContribute, int guildWealth, int gold);
    void reconnected() override;
    void showDonations(std::vector<VDonate> fromTheTop);

  private:
    void refresh();
    void onBtnDonate(int size);  // 1 is the smaller

    LongList list_;
};
