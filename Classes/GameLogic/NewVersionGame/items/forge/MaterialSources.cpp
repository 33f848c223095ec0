/*
 * Shows one material of a recipe with the amount owned, the amount needed and the stages that drop
 * it. The constructor fills in what stays the same: picture, name and the list that stagesOf()
 * builds from the item's row. The count is left to update(), which polls the bag's change counter
 * and redraws when it has moved, so the numbers follow while the player gathers more.
 */
#include "items/forge/MaterialSources.h"

#include "battle/GameHurdleManager.h"
#include "core/GameApi.h"
#include "core/Quality.h"
#include "data/CampaignRows.h"
#include "data/CLoadXml.h"
#include "data/ItemRows.h"
#include "engine/ui/ScrollView.h"
#include "generals/DropSources.h"
#include "items/GameBagManager.h"
#include "items/ItemCell.h"

using namespace engine;

namespace {

// The row holds the stage ids as comma-separated text. An id whose stage or scene is not in the
// tables is passed over, so the result may be shorter than the text, or empty.
std::vector<RewardSoulData> stagesOf(const VItemData& item) {
    const CLoadXml& tables = *CLoadXml::GetXml();
    std::vector<int> ids;
    CLoadXml::ParseCommaInt(item.data23, ids);
    std::vector<RewardSoulData> stages;
    for (int id : ids) {
        const FLIGHTLEVEL_CONF* stage = tables.GetFlightLevelData(id);
        const INDEX_BATSCENE* scene = stage ? tables.GetIndexBatScene(stage->data15) : nullptr;
        if (!scene) continue;
        // The difficulty is the hundreds digit of the id: 12345 / 100 is 123, and 123 % 10 gives
        // 3.
        stages.push_back({.hurdleId = id,
                          .itemId = item.itemId,
                          .mapName = scene->data2,
                          .hurdleName = stageName(*stage),
                          .mapDifficulty = id / 100 % 10,
                          .source = RewardSoulData::CAMPAIGN});
    }
    return stages;
}

}  // namespace

// The need is copied into the screen, so the caller's may go away. Its item must exist in the
// tables, because the row is dereferenced without a check; the smelting page tests this before it
// opens the screen.
MaterialSources::MaterialSources(const ItemCount& need) : Screen("NewForgeLayer_3"), need_(need) {
    load("ui/NewVersionUI/NewForgeLayer_3.json");
    onClick("Button_close", &MaterialSources::close);
    const VItemData& item = *GameBagManager::getIndance()->getOneVItemData(need.itemId);
    setPicture("ImageView_equItem", itemIcon(item));
    setPicture("ImageView_quality", itemFrame(item));
    setText("Label_equName", item.name);
    addDropSources(widget<ScrollView>("ScrollView_SoulPathList"), stagesOf(item), showStage);
    startUpdate();
    popUp();
}

void MaterialSources::update(float) {
    // shownChanges_ starts at -1, which lets the first call draw the count.
    if (GameBagManager::getIndance()->changes() == shownChanges_) return;
    shownChanges_ = GameBagManager::getIndance()->changes();
    showCount();
}

void MaterialSources::showCount() {
    const int have = GameBagManager::getIndance()->countItemNumToBag(need_.itemId, true);
    setText("Label_itemNum", itostr(have) + "/" + itostr(need_.num));
    if (Widget* count = widget("Label_itemNum")) {
        // Having just the needed number counts as enough: 5/5 gets the colour for enough, 4/5 the
        // one for short.
        count->setTint(have >= need_.num ? enoughColor : shortColor);
    }
}
