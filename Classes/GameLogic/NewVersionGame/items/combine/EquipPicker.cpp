/*
 * Fills a list with the bag's pieces of one item and reports the tapped one to the caller. The
 * constructor does all the building, from a single loaded cell that is cloned for each piece. The
 * list is not refreshed afterwards, so the positions are those at the time of opening.
 */
#include "items/combine/EquipPicker.h"

#include "core/GameApi.h"
#include "data/ItemRows.h"
#include "engine/ui/ScrollView.h"
#include "items/GameBagManager.h"
#include "items/ItemCell.h"
#include "vo/KqVItem.pb.h"

using namespace engine;

EquipPicker::EquipPicker(int itemId, int chosenPosition, Handler<int> chosen)
    : Screen("Panel_selectEquipPanel"), chosen_(std::move(chosen)) {
    load("ui/NewVersionUI/NewEquipSelectPanel.json");
    onClick("Button_ClosePicker", &EquipPicker::close);
    auto list = widget<ScrollView>("ScrollView_equips");
    Ref<Widget> model = layouts::load("ui/NewVersionUI/ItemCell.json");
    // Comes before the early return, so that the window opens even when the list or the cell
    // layout fails to load.
    popUp(Outside::closes);
    if (!list || !model) return;
    const GameBagManager& bag = *GameBagManager::getIndance();
    for (const auto& [position, stack] : bag.getItemToBag(false)) {
        if (stack.itemid() != itemId || stack.num() < 1) continue;
        Ref<Widget> cell = model->clone();
        cell->setName("ImageView_equip" + itostr(static_cast<int>(list->children().size())));
        cell->setTouchEnabled(true);
        showItem(cell, bag.getOneVItemData(itemId), "+" + itostr(stack.equipment().stronglevel()));
        engine::setVisible(cell, "ImageView_selectMark", position == chosenPosition);
        cell->onClick(this, [this, position = position](Widget*) {
            GameApi::playEffect(Sound::click);
            // The handler still uses chosen_ after close(), so closing must not destroy this
            // object at once.
            close();
            chosen_(position);
        });
        list->addChild(cell);
    }
    constexpr int columns = 5;
    list->layOut(columns);
    setVisible("Label_noEquip", list->children().empty());
}
