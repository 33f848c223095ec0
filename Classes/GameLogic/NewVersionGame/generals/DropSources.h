#pragma once
#include <vector>

#include "engine/ui/ScrollView.h"

struct RewardSoulData;

// A row for each stage that gives what the player lacks, with the way there; `showReward` puts the picture of
// what it gives, or of the stage, into the row.
void addDropSources(engine::ScrollView* list, const std::vector<RewardSoulData>& sources,
                    void (*showReward)(engine::Widget* row, const RewardSoulData& source));
void showStage(engine::Widget* row, const RewardSoulData& source);
void showSite(engine::Widget* row, const RewardSoulData& source);  // as on the campaign's map
