/*
 * Declares a popup that takes its ranks once, in the constructor. It has no method to replace
 * them, so other ranks need a new layer.
 */
#pragma once
#include <google/protobuf/repeated_ptr_field.h>

#include "core/widgets/LongList.h"
#include "guild/GuildPopup.h"
#include "msg/KqMGuildFight.pb.h"

// Who has beaten how many soldiers in the guild battle.
class NewGuildHurtRankLayer : public GuildPopup {
  public:
    using Ranks = google::protobuf::RepeatedPtrField<BattleGuildRank>;
    static engine::Ref<NewGuildHurtRankLayer> create(const Ranks& ranks) {
        return engine::make<NewGuildHurtRankLayer>(ranks);
    }
    explicit NewGuildHurtRankLayer(const Ranks& ranks);

  private:
    LongList list_;
};
