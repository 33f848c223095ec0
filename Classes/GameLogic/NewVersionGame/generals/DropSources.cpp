/*
 * Fills a scroll list with a row for each stage that has a checkpoint entry. addDropSources loads
 * the rows, sets their texts and passes each row to the caller's callback for its picture;
 * showStage and showSite fit that callback and share showPlace. The button of a row leads to
 * OnGotoHurld, which looks the stage up again by its id.
 */
#include "generals/DropSources.h"

#include "battle/FinalCampaignLayer.h"
#include "battle/GameHurdleManager.h"
#include "core/GameApi.h"
#include "core/Town.h"
#include "data/CampaignRows.h"
#include "data/CLoadXml.h"
#include "engine/ui/ImageView.h"
#include "engine/ui/Layout.h"

using namespace engine;

namespace {

// A stage whose data23 is 1 opens directly, while others lead to the town's altar and a guide.
// Both ways need the town and the stage's row to exist.
void OnGotoHurld(int hurdleId) {
    constexpr int campaignStage = 1;
    const FLIGHTLEVEL_CONF* stage = CLoadXml::GetXml()->GetFlightLevelData(hurdleId);
    Town* town = Town::getInstance();
    if (!town || !stage) return;
    if (stage->data23 == campaignStage) {
        FinalCampaignLayer::OnStage(hurdleId);
    } else {
        town->OnAltar();
        GameApi::TryDoGuide("kingfight3", false);
    }
}

std::string difficulty(const RewardSoulData& source) {
    constexpr int normal = 558, legend = 559;
    if (source.source != RewardSoulData::CAMPAIGN) return "";
    // A mapDifficulty of 1 gives text 558; 2 or another value gives 559.
    return GameApi::GetString(source.mapDifficulty == 1 ? normal : legend);
}

}  // namespace

void addDropSources(ScrollView* list, const std::vector<RewardSoulData>& sources,
                    void (*showReward)(Widget* row, const RewardSoulData& source)) {
    if (!list) return;
    // Rows are added to those already in the list, so a caller that fills it again must empty it
    // first.
    for (const RewardSoulData& source : sources) {
        if (!CLoadXml::GetXml()->GetCheckpointConf(source.hurdleId)) continue;
        Ref<Widget> row = layouts::load("ui/NewVersionUI/FinalSoulDrogItem3.json");
        if (!row) return;
        showReward(row, source);
        setText(row, "Label_HurdleMapName1", source.mapName);
        setText(row, "Label_HurdleName1", source.hurdleName);
        setText(row, "Label_HurdleModle1", difficulty(source));
        if (Widget* way = widget(row, "Button_Goto")) {
            // The id is copied because source only refers into the caller's vector, which may be
            // gone when the button is tapped.
            way->onClick(list, [id = source.hurdleId](Widget*) { OnGotoHurld(id); });
        }
        list->addChild(row);
    }
    list->layOut();
}

namespace {

void showPlace(Widget* row, const RewardSoulData& source, const std::string& before, const char* after) {
    const CHECKPOINT_CONF* stage = CLoadXml::GetXml()->GetCheckpointConf(source.hurdleId);
    auto picture = dynamic_cast<ImageView*>(widget(row, "ImageView_SoulPicItem"));
    if (!stage || !picture) return;
    // With "12" in data17, showSite gets ui/NewVersionUI/campaign/battlemap_site_12_1.png.
    picture->setPicture("ui/NewVersionUI/" + before + stage->data17 + after);
    picture->setFixedSize({88, 66});
}

}  // namespace

void showStage(Widget* row, const RewardSoulData& source) {
    showPlace(row, source, "FlightScene/LevelSmallImg/", "");
}

void showSite(Widget* row, const RewardSoulData& source) {
    showPlace(row, source, "campaign/battlemap_site_", "_1.png");
}
