// The generals and fates to choose from, above the places of the lineup.
#include <algorithm>

#include "battle/lineup/GeneralCard.h"
#include "battle/NewGeneralsArray.h"
#include "core/GameApi.h"
#include "data/CLoadXml.h"
#include "data/GeneralRows.h"
#include "engine/scene/Action.h"

using namespace engine;

// Builds the list of the current tab anew. The filter is an attribute on the fates' tab and a
// country on the own generals' tab, where 0 lets all pass; the friends' tab ignores it.
void NewGeneralsArray::filterGenList(int filter) {
    if (!list_) return;
    // A timer still running from the last list would go on adding cells to the new one.
    stopTimer("next");
    items_.clear();
    list_->removeAllChildren();
    // fill may have stretched the inner size for a longer list.
    list_->setInnerSize(listSize_);
    if (tab_ == fateTab) {
        // The fates are looked up for the generals in ofCountry_. This branch doesn't refill it,
        // so the country chosen last on the own generals' tab still counts.
        loadGenLuckList(filter);
    } else if (tab_ == ownTab) {
        ofCountry_.clear();
        // The check with find matters for the loading, too: item gives no cell for an unknown
        // general, and loadGenerList ends at the first one it can't get.
        std::ranges::copy_if(own_, std::back_inserter(ofCountry_), [=, this](int id) {
            const GEN_ID_CONFIG* general = CLoadXml::GetXml()->GetGenIDConfig(id);
            return general && find(id, false) && (filter == 0 || general->data19 == filter);
        });
        // Once an answer has come, even an empty one, the friends are not asked again. Until then
        // the list stays empty and a request goes out.
        fill(ofCountry_);
    } else if (lentArrived_ || !lent_.empty()) {
        std::vector<int> generals;
        for (const auto& [id, offer] : lent_) generals.push_back(id);
        fill(std::move(generals));
    } else {
        ReqGetFriendHelpGenMsg request;
        request.set_type(battle_);
        GameApi::SendMsg(request);
    }
}

void NewGeneralsArray::fill(std::vector<int> generals) {
    // Replaces what was still waiting and starts from the front. The first cell appears at once,
    // the others by the timer.
    waiting_ = std::move(generals);
    next_ = 0;
    loadGenerList();
}

// One after another, so that a long list costs no pause.
void NewGeneralsArray::loadGenerList() {
    constexpr size_t columns = 5;
    constexpr float seconds = 0.05f;
    if (next_ == waiting_.size()) return;
    Ref<Widget> cell = item(waiting_[next_], isTower() ? "ui/NewVersionUI/GeneralsArray_4.json"
                                                       : "ui/NewVersionUI/GeneralsArray_2.json");
    if (!cell) return;
    const auto [width, height] = cell->size();
    if (next_ == 0) {
        // Rounded up: 11 generals need (11 + 4) / 5 = 3 rows. This is done with the first cell,
        // whose height is needed for it.
        const auto rows = static_cast<float>((waiting_.size() + columns - 1) / columns);
        list_->setInnerSize({listSize_.width, std::max(listSize_.height, rows * height)});
        list_->scrollToTop();
    }
    // Heights count from the bottom, so the first row lies one cell below the top. Index 7 is in
    // column 2 of the second row: two widths to the right, two heights below the top.
    cell->setPosition(static_cast<float>(next_ % columns) * width,
                      list_->innerSize().height - static_cast<float>(next_ / columns + 1) * height);
    cell->run(fadeIn(seconds));
    const auto shows = [&](const char* sign) {
        const Widget* found = engine::widget(cell, sign);
        return found && found->isVisible();
    };
    // Generals who can't fight in the tower are drawn beneath their neighbours. item has set both
    // signs by now.
    const bool below = isTower() && (shows("ImageView_dead") || shows("ImageView_unLevel"));
    list_->addChild(cell, below ? 0 : 1);
    ++next_;
    // Each step sets the timer for the next one, and the check at the top ends the chain. 21
    // generals take a second.
    after("next", seconds, [this] { loadGenerList(); });
}

void NewGeneralsArray::loadGenLuckList(int attribute) {
    const std::vector<Fate> fates = genLuckList(ofCountry_, attribute);
    for (size_t i = 0; i < fates.size(); ++i) addFate(fates[i], static_cast<int>(i));
    list_->layOut();
    list_->scrollToTop();
}

void NewGeneralsArray::addFate(const Fate& fate, int number) {
    constexpr int firstTag = 20000;
    Ref<Widget> group = layouts::load("ui/NewVersionUI/GeneralsArray_3.json");
    if (!group) return;
    group->setTag(firstTag + number);
    engine::setText(group, "Label_luckName", fate.name + "    " + fate.description);
    std::vector<int> members = fate.partners;
    // The owner of the fate stands first, then the partners. A member without a cell leaves its
    // place empty, as the position follows the index.
    members.insert(members.begin(), fate.generalId);
    for (size_t i = 0; i < members.size(); ++i) {
        Ref<Widget> cell = item(members[i], "ui/NewVersionUI/GeneralsArray_2.json");
        if (!cell) continue;
        cell->setPosition(cell->size().width * static_cast<float>(i), 0);
        group->addChild(cell);
    }
    list_->addChild(group);
}

// An own general, or with the friends' tab one of theirs.
Ref<Widget> NewGeneralsArray::item(int id, const char* layout) {
    const bool lent = tab_ == friendTab;
    const VSimpleGen* general = find(id, lent);
    Ref<Widget> cell = general ? layouts::load(layout) : nullptr;
    if (!cell) return {};
    cell->setTag(id);
    cell->setName("GeneralsList_" + itostr(id));
    showGeneral(cell, *general);
    showGeneralName(cell, *general);
    const auto isHere = [=, this](const Place& place) {
        // An own general and a friend's may have the same id, so they are told apart by lent. On
        // the fates' tab either one counts as chosen.
        return place.general == id && (tab_ == fateTab || place.lent == lent);
    };
    const bool chosen = std::ranges::any_of(lineup_, isHere);
    engine::setVisible(cell, "ImageView_Selected", chosen);
    const int lowestLevel =
        strtoi(CLoadXml::GetXml()->GetGlobalVariablesConfigt("ExquisiteTower_battle_level"));
    engine::setVisible(cell, "ImageView_dead", isTower() && powerOf(id, lent).cursoldiernum() < 1);
    engine::setVisible(cell, "ImageView_unLevel", isTower() && general->level() < lowestLevel);
    if (isTower() && tab_ != fateTab) showSoldiers(cell, powerOf(id, lent));
    // The sign and the touch go together: who stands in the lineup can't be picked again. mark
    // keeps both in step later.
    cell->setTouchEnabled(!chosen);
    cell->onTouch(this, &NewGeneralsArray::OnItemSelect);
    items_.push_back(cell);
    return cell;
}

void NewGeneralsArray::mark(int general, bool chosen) {
    for (Widget* cell : items_) {
        // No stop at the first match, since a general can have a cell in several fates.
        if (cell->tag() != general) continue;
        engine::setVisible(cell, "ImageView_Selected", chosen);
        cell->setTouchEnabled(!chosen);
    }
}
