#pragma once
#include <google/protobuf/repeated_ptr_field.h>

#include "core/widgets/LongList.h"
#include "guild/GuildPopup.h"
#include "vo/KqVGuildReward.pb.h"

// What the stages of the guild battle have brought to the player. One button takes it all.
class NewGuildGetAwardLayer : public GuildPopup {
  public:
    using Rewards = google::protobuf::RepeatedPtrField<VGuildReward>;
    static engine::Ref<NewGuildGetAwardLayer> create(const Rewards& rewards) {
        return engine::make<NewGuildGetAwardLayer>(rewards);
    }
    explicit NewGuildGetAwardLayer(const Rewards& rewards);
    void onBtnGetAll();
    void reconnected() override;
    void show(const Rewards& rewards);

  private:
    LongList list_;
};
