/*
 * Builds a chapter's map from one loaded cell per stage, put where the layout's numbered panels
 * stand, and later answers questions about a stage by its id. The constructor adds the cells in id
 * order, so a stage's cell is found at its distance from the first id. An entry stays null where
 * the panel, the data row or the cell's layout is missing, and marking, scrolling and attempt
 * counts then do nothing. Taps leave through the handler, with the stage id carried as the
 * button's tag.
 */
#include "battle/campaign/CampaignMap.h"

#include <algorithm>

#include "battle/campaign/CampaignProgress.h"
#include "battle/GameHurdleManager.h"
#include "core/GameApi.h"
#include "core/Quality.h"
#include "data/CampaignRows.h"
#include "data/CLoadXml.h"
#include "engine/scene/Action.h"
#include "engine/ui/Button.h"
#include "engine/ui/Label.h"
#include "engine/ui/Layout.h"
#include "vo/KqVHurdle.pb.h"

using namespace engine;

namespace {

void showNumber(Node* site, const char* label, const std::string& text, Color color) {
    auto number = dynamic_cast<Label*>(widget(site, label));
    if (!number) return;
    number->setText(text);
    number->setColor(color);
}

}  // namespace

// One full cycle takes a second, half of it each way. A null node is let through, so callers can
// hand over the result of a lookup unchecked.
void blinkBetween(Node* node, Color color) {
    if (node) node->run(repeatForever(sequence({tintTo(0.5f, color), tintTo(0.5f, Color{})})));
}

CampaignMap::CampaignMap(Widget* root, Vec2 position, const NEWMAP_DATA& map, Handler<int> chosen)
    : view_(widget<ScrollView>(root, "ScrollView_Map")),
      chosen_(std::move(chosen)),
      first_(map.data4),
      lastReached_(campaign::lastReached(map)) {
    // Without the scroll view no cell is built and the list stays empty. The lookup by stage then
    // gives null, which keeps bringIntoView away from the null view.
    if (!view_) return;
    view_->setPosition(position);
    clip(view_, 3);
    for (int stage = map.data4; stage <= map.data5; ++stage) {
        // Panels count from 1: with a first stage of 10101, stage 10103 takes Panel_3.
        build(widget(view_, "Panel_" + itostr(stage - first_ + 1)), stage);
    }
}

void CampaignMap::build(Widget* placeholder, int stage) {
    Ref<Widget> site = layouts::load("ui/NewVersionUI/FinalCampaignItem.json");
    const FLIGHTLEVEL_CONF* row = CLoadXml::GetXml()->GetFlightLevelData(stage);
    // Something is pushed for a skipped stage too. Leaving it out would shift the later cells, and
    // the lookup by distance would return the wrong stage.
    sites_.push_back(placeholder && row ? site.get() : nullptr);
    if (!sites_.back() || !site) return;
    placeholder->setVisible(false);
    site->setPosition(placeholder->position());
    site->setName("FinalCampaignItem_" + itostr(stage));
    setText(site, "Label_Name", stageName(*row));
    if (auto house = dynamic_cast<Button*>(widget(site, "Button_House"))) {
        const std::string picture = "ui/NewVersionUI/campaign/battlemap_site_" + itostr(row->data17);
        house->setPicture(picture + "_1.png");
        house->setPressedPicture(picture + "_2.png");
        house->setDisabledPicture(picture + "_4.png");
        house->setTag(stage);
        // The handler works on its own copy of the callback but keeps the same owner. The id is
        // read from the sender's tag, so the tag has to be set on the button itself.
        house->onClick(
            Handler<Widget*>(chosen_.owner(), [chosen = chosen_](Widget* sender) { chosen(sender->tag()); }));
    }
    showState(site, stage);
    view_->addChild(site);
}

void CampaignMap::showState(Widget* site, int stage) {
    // A won stage stays open even if it lies beyond the first gap in the chain, where lastReached_
    // stops.
    const bool won = campaign::isWon(stage), open = won || stage <= lastReached_;
    const VHurdle* record = GameHurdleManager::GetHurdleManagerIndance()->getPassVHurdle(stage);
    won_ += won;
    // The record is only read for a won stage, and isWon has already required one. Two stars show
    // images 1 and 2 and hide 3.
    for (int star = 1; star <= 3; ++star) {
        setVisible(site, "ImageView_Star_" + itostr(star), won && star <= record->star());
    }
    Widget* news = widget(site, "ImageView_New");
    if (news) news->setVisible(open && !won);
    if (open && !won) blinkBetween(news);
    setUsable(site, "Button_House", open);
    // The badge starts hidden; only the showAttempts with a daily limit brings it out.
    setVisible(site, "ImageView_Times", false);
}

// ---- The chosen stage

Widget* CampaignMap::site(int stage) const {
    const int index = stage - first_;
    return index >= 0 && index < std::ssize(sites_) ? sites_[static_cast<size_t>(index)] : nullptr;
}

bool CampaignMap::isOpen(int stage) const {
    const Widget* place = site(stage);
    return place && (stage <= lastReached_ || campaign::isWon(stage));
}

void CampaignMap::bringIntoView(int stage) {
    const Widget* place = site(stage);
    if (!place) return;
    const Rect area = place->bounds();
    // The inner position runs from this negative value, the top of the map, up to 0, its bottom.
    // With a view 600 high and a map of 1500 it is -900; a cell at 1000, 100 high, gives 300 -
    // 1000 - 50 = -750 and lands in the middle. The clamp needs a map at least as high as the
    // view.
    const float lowest = view_->size().height - view_->innerSize().height;
    const float y = view_->size().height / 2 - area.y - area.height / 2;
    view_->setInnerPosition({0, std::clamp(y, lowest, 0.f)});
}

void CampaignMap::select(int stage) {
    // The old mark goes first, so choosing a stage without a cell still clears it. The mark also
    // removes itself when its movement completes, which is why it is held only weakly.
    if (mark_) mark_->removeFromParent();
    Node* ground = site(stage) ? widget(site(stage), "ImageView_Selected") : nullptr;
    if (!ground) return;
    auto mark = Figure::create("zhangyi_jianzhu_bg");
    mark->setPosition(ground->size().width / 2, ground->size().height / 2);
    mark->onMovement({mark.get(), [](Figure* figure, MovementEvent event, const std::string&) {
                          if (event == MovementEvent::completed) figure->removeFromParent();
                      }});
    mark->play("Animation1");
    ground->addChild(mark);
    mark_ = mark;
}

void CampaignMap::holdStill() {
    if (view_) view_->setDirection(ScrollDirection::none);
}

// ---- Attempts that are left today

void CampaignMap::showAttempts(int stage, int left) {
    if (Widget* place = site(stage))
        showNumber(place, "Label_RestTime", itostr(left), left == 0 ? shortColor : Color{});
}

void CampaignMap::showAttempts(int stage, int left, int perDay) {
    showAttempts(stage, left);
    // What the server says of a stage without a limit.
    constexpr int anyNumber[] = {10, 100};
    Widget* place = site(stage);
    // No daily limit means no badge, though the plain number above has been set by then. With 3
    // left of 5 the badge reads "3 / 5".
    if (!place || perDay == 0 || std::ranges::find(anyNumber, left) != std::end(anyNumber)) return;
    setVisible(place, "ImageView_Times", true);
    showNumber(place, "Label_Times", itostr(left) + " / " + itostr(perDay),
               left == 0 ? shortColor : enoughColor);
}
