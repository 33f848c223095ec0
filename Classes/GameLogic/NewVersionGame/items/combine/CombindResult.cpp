/*
 * Shows the item that combining has made, with its count, and its name in the colour of its
 * quality; for an unknown item the window still opens, with those parts left as the layout has
 * them.
 */
#include "items/combine/CombindResult.h"

#include "core/GameApi.h"
#include "core/Quality.h"
#include "data/ItemRows.h"
#include "engine/ui/Label.h"
#include "items/GameBagManager.h"
#include "items/ItemCell.h"

using namespace engine;

CombindResult::CombindResult(int itemId, int count, int strengthenLevel) : Screen("CombindResult") {
    load("ui/NewVersionUI/CombindResult.json");
    onClick("Button_take", &CombindResult::close);
    GameApi::playEffect(Sound::prize);
    if (const VItemData* item = GameBagManager::getIndance()->getOneVItemData(itemId)) {
        showItem(widget("ImageView_img"), item, "x" + itostr(count));
        // A level of 0 leaves the name bare; level 10 adds " +10".
        setText("Label_name", strengthenLevel > 0 ? item->name + " +" + itostr(strengthenLevel) : item->name);
        if (auto name = widget<Label>("Label_name")) name->setColor(QualityInkColor(item->quality));
    }
    popUp(Outside::closes);
}
