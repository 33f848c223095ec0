/*
 * Builds the tip that lists what one box holds, and reads that content from the reward table for
 * other callers too. The constructor sorts its own copy, so the order that rewardsOf gives stays
 * as it is for the messages.
 */
#include "activity/routines/RoutinesTip.h"

#include <algorithm>

#include "core/GameApi.h"
#include "data/ActivityRows.h"
#include "data/CLoadXml.h"
#include "engine/ui/ScrollView.h"

using namespace engine;

RoutinesTip::RoutinesTip(int box)
    : TipLayer("RoutinesTip", "ui/NewVersionUI/RewardList.json", "ScrollView_BG", "ImageView_Bg") {
    // Box 3 shows 30.
    setText("Label_PointType", itostr(box * pointsABox));
    auto list = widget<ScrollView>("ScrollView_RewardList");
    if (!list) return;
    std::vector<Reward> contents = rewardsOf(box);
    std::ranges::sort(contents, {}, &Reward::kind);  // coin stands before gold, which is told first
    for (const Reward& reward : contents) {
        Ref<Widget> cell = layouts::load("ui/NewVersionUI/RewardItem.json");
        if (!cell) return;
        reward.showIn(cell);
        list->addChild(cell);
    }
    list->layOut(2);
}

std::vector<Reward> RoutinesTip::rewardsOf(int box) {
    const GENERAL_ACTIVE_AWARD* row = CLoadXml::GetXml()->GetActiveRewardById(box);
    if (!row) return {};
    std::vector<Reward> rewards{{Reward::item, row->data3, row->data4},
                                {Reward::gold, 0, row->data6},
                                {Reward::coin, 0, row->data5},
                                {Reward::exp, 0, row->data7}};
    // A reward with no amount or no picture is dropped here, and so is missing from both the tip
    // and the messages. A box without a table row gives an empty list.
    std::erase_if(rewards,
                  [](const Reward& reward) { return reward.count <= 0 || reward.picture().empty(); });
    return rewards;
}
