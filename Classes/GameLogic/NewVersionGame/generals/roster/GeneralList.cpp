/*
 * Lays out the scrolling list of generals and builds its cells as they are needed. A rebuild sorts
 * the ids into owned and recruitable ones and gives each an entry with a place but no cell; a
 * second step then builds or shows the cells near the visible part and hides the others. The count
 * of store changes and the scroll position are remembered from the last pass, so that a frame in
 * which neither has moved costs two comparisons.
 */
#include "generals/roster/GeneralList.h"

#include <algorithm>

#include "core/GameApi.h"
#include "core/widgets/ScrollMark.h"
#include "data/GeneralRows.h"
#include "data/ItemRows.h"
#include "engine/scene/Action.h"
#include "engine/ui/ImageView.h"
#include "engine/ui/Label.h"
#include "engine/ui/Layout.h"
#include "generals/GeneralManager.h"
#include "generals/GeneralPictures.h"
#include "generals/roster/GeneralFigures.h"
#include "generals/WornEquipment.h"
#include "items/GameBagManager.h"
#include "items/ItemCell.h"
#include "vo/KqVItem.pb.h"
#include "vo/KqVSimpleGen.pb.h"

using namespace engine;

namespace {

constexpr size_t columns = 2;
constexpr float dividerHeight = 45;

void initGetGenData(Widget* cell, const GEN_ID_CONFIG& config, const VSimpleGen& general) {
    showName(cell, config, general.quality());
    showStars(cell, "ImageView_star", general.generaladvance());
    setText(cell, "Label_Quality", itostr(general.quality()));
    setText(cell, "LabelAtlas_GenLv", itostr(general.level()));
    const int experience = experiencePercent(general);
    setPercent(cell, "LoadingBar_GenExp", static_cast<float>(experience));
    setText(cell, "Label_expPercent", itostr(experience) + "%");

    for (int slot = 1; slot <= worn::slots; ++slot) {
        const std::string icon = "ImageView_Equ" + itostr(slot);
        const VItem* piece = worn::inSlot(general, slot);
        const VItemData* item =
            piece ? GameBagManager::getIndance()->getOneVItemData(piece->itemid()) : nullptr;
        // A piece whose item data cannot be found is treated like an empty slot.
        if (item) {
            setPicture(cell, icon, itemIcon(*item));
        } else {
            setPicture(cell, icon, "ui/NewVersionUI/Common/wujiang_zhuangbei_jiahao.png");
        }
        // An empty slot keeps its plus sign only while there is something he could wear there;
        // otherwise the icon is hidden.
        setVisible(cell, icon, item || !worn::candidates(config.data1, slot).empty());
    }
}

void initUnGetGenData(Widget* cell, const GEN_ID_CONFIG& config) {
    // data10 is the number of souls it takes to win him: with 15 held of 60, the bar stands at 25
    // and the label reads 15/60.
    const int held = GeneralManager::getInstance()->soulCount(config.data1);
    setText(cell, "Label_GenName", config.data2);
    setPercent(cell, "LoadingBar_GetSoul", percentOf(held, config.data10));
    setText(cell, "Label_GetNum", itostr(held) + "/" + itostr(config.data10));
}

// One number for both stores: a step in either changes the sum, provided that the counters only
// grow.
int storeChanges() {
    return GeneralManager::getInstance()->changes() + GameBagManager::getIndance()->changes();
}

}  // namespace

GeneralList::GeneralList(Widget* root, Handler<int> chosen)
    : view_(widget<ScrollView>(root, "ScrollView_GenList")),
      mark_(widget(root, "ImageView_scrollMark")),
      root_(root),
      ownedModel_(layouts::load("ui/NewVersionUI/FinalGeneralItem3_1.json")),
      otherModel_(layouts::load("ui/NewVersionUI/FinalGeneralItem3_2.json")),
      chosen_(std::move(chosen)) {
    if (view_) clip(view_, 3);
}

void GeneralList::show(FilterGenType filter) {
    filter_ = filter;
    // The rebuild sets the inner size, so it has to come before the jump to the top, and the cells
    // are chosen after it, by the new position.
    addSvList();
    if (view_) view_->scrollToTop();
    showInView();
}

void GeneralList::refresh() {
    if (!view_) return;
    // What the guide points at stays where it is.
    const bool guided = GameApi::IsTheNewGuide("Select_generals");
    view_->setDirection(guided ? ScrollDirection::none : ScrollDirection::vertical);
    // A rebuild empties the remembered position, and an empty one differs from any real one, so
    // the next line then builds the cells in the same frame.
    if (storeChanges() != shownChanges_) addSvList();
    if (view_->innerPosition() != shownPosition_) showInView();
}

// ---- Who stands where

void GeneralList::addSvList() {
    shownChanges_ = storeChanges();
    const GeneralManager* generals = GeneralManager::getInstance();
    const CLoadXml* tables = CLoadXml::GetXml();

    owned_.clear();
    if (filter_ != FILTER_RECRUITABLE) {
        for (const auto& [id, general] : generals->GetSimpleGenSort(filter_)) {
            // addCell dereferences the config row without a test, so an id without one must not
            // get into the list.
            if (tables->GetGenIDConfig(id)) owned_.push_back(id);
        }
    }
    const auto& all = generals->GetSimpleGenMap();
    // Each id must be in the map, since at throws for one that is missing.
    std::ranges::sort(owned_, [&](int id, int other) { return CompareGetGen(&all.at(id), &all.at(other)); });

    std::vector<int> others;
    for (const auto& [id, config] : tables->GetGenIDConfigDataSort(filter_)) {
        if (!all.contains(id)) others.push_back(id);
    }
    // Most souls first; equal counts keep the order of the table. Counts of 0, 12, 5, 12 become
    // 12, 12, 5, 0, with the two twelves in their old order.
    std::ranges::stable_sort(others, std::greater(), [&](int id) { return generals->soulCount(id); });

    setVisible(root_, "ImageView_noneRecruit",
               filter_ == FILTER_RECRUITABLE && owned_.empty() && others.empty());
    loadSvList(others);
}

void GeneralList::loadSvList(const std::vector<int>& others) {
    // The entries hold plain pointers to cells that the view owns, so they go before the children
    // are removed.
    entries_.clear();
    if (!view_ || !ownedModel_ || !otherModel_) return;
    view_->removeAllChildren();
    const auto [width, height] = ownedModel_->size();
    // Rounds up, so that an odd cell gets a row of its own: 5 cells make (5 + 1) / 2 = 3 rows.
    const auto rows = [](size_t cells) { return static_cast<float>((cells + columns - 1) / columns); };
    const float band = others.empty() ? 0 : dividerHeight;
    view_->setInnerSize({view_->size().width, (rows(owned_.size()) + rows(others.size())) * height + band});

    // Places are counted down from the upper edge, since y grows upwards.
    float top = view_->innerSize().height;
    const auto place = [&](const std::vector<int>& ids, bool owned) {
        for (size_t i = 0; i < ids.size(); ++i) {
            const auto column = static_cast<float>(i % columns), row = static_cast<float>(i / columns);
            // The place is the cell's lower left corner. With top 500 and height 100, the fourth
            // cell (i = 3) is in column 1, row 1, at y = 500 - 2 * 100 = 300.
            entries_.push_back({ids[i], owned, {column * width, top - (row + 1) * height}});
        }
        // Moves the edge below this group, where the divider and then the next group begin.
        top -= rows(ids.size()) * height;
    };
    place(owned_, true);
    followScrolling(view_, mark_);
    shownPosition_ = {};  // no cell is built
    if (others.empty()) return;
    auto divider = ImageView::create("ui/NewVersionUI/Common/weihuodewujiang_fg.png");
    divider->setAnchor({0, 1});
    divider->setPosition(0, top);
    divider->setVisible(filter_ != FILTER_RECRUITABLE);
    view_->addChild(divider);
    top -= band;
    place(others, false);
}

// ---- What shows

void GeneralList::showInView() {
    if (!view_ || !ownedModel_) return;
    shownPosition_ = view_->innerPosition();
    // A row more at both ends, for the next frame.
    const float height = ownedModel_->size().height;
    // The inner position is negative once content lies below the view. At y = -300, with rows of
    // 100 and a view of 400, the view shows 300 to 700, and the range here is 200 to 800.
    const float bottom = -view_->innerPosition().y - height, top = bottom + view_->size().height + 2 * height;
    for (Entry& entry : entries_) {
        const bool inView = entry.place.y < top && entry.place.y + height > bottom;
        // A cell is built once for its entry and from then on merely hidden and shown, until the
        // next rebuild discards it.
        if (inView && !entry.cell) entry.cell = addCell(entry);
        if (entry.cell) entry.cell->setVisible(inView);
    }
}

Widget* GeneralList::addCell(const Entry& entry) {
    const GeneralManager* generals = GeneralManager::getInstance();
    const int id = entry.generalId;
    const GEN_ID_CONFIG& config = *CLoadXml::GetXml()->GetGenIDConfig(id);
    Ref<Widget> cell = (entry.owned ? ownedModel_ : otherModel_)->clone();
    cell->setName("GenItem_" + itostr(id));
    cell->setTag(id);
    cell->setPosition(entry.place);
    cell->setTouchEnabled(true);
    // The id is captured by value because the entry itself is gone after a rebuild.
    cell->onClick(view_, [this, id](Widget*) { chosen_(id); });

    setPicture(cell, "ImageView_HeadIcon", headPicture(id));
    setPicture(cell, "ImageView_JopIcon", soldierPicture(id));
    if (entry.owned) {
        initGetGenData(cell, config, *generals->GetSimpleGen(id));
    } else {
        initUnGetGenData(cell, config);
    }
    if (Widget* dot = widget(cell, "ImageView_redPoint")) {
        dot->setVisible(generals->isSoulEnough(id));
        if (dot->isVisible()) {
            // The two moves cancel out, so the dot does not drift. One round takes 2 seconds of
            // rest and two dips of 0.4 seconds each.
            const auto dip = [] { return sequence({moveBy(0.2f, {0, -20}), moveBy(0.2f, {0, 20})}); };
            dot->run(repeatForever(sequence({delay(2), dip(), dip()})));
        }
    }
    view_->addChild(cell);
    return cell;
}
