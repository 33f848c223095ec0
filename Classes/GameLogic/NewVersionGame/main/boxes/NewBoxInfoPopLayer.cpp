/*
 * Fills a tip with the contents of one box, looked up by its id in the award table. The award row
 * gives the amounts and the id of an item, whose name comes from the item data. An id without a
 * row leaves the texts as they were.
 */
#include "main/boxes/NewBoxInfoPopLayer.h"

#include "core/GameApi.h"
#include "data/ActivityRows.h"
#include "data/CLoadXml.h"
#include "data/ItemRows.h"
#include "engine/base/Log.h"
#include "items/GameBagManager.h"

using namespace engine;

NewBoxInfoPopLayer::NewBoxInfoPopLayer()
    : TipLayer("NewBoxInfoPopLayer", "ui/NewVersionUI/NewBoxPopLayer_1.json", "ScrollView_BG",
               "ImageView_PopBg") {}

void NewBoxInfoPopLayer::changePopLayerInfo(int boxId) {
    LOG_DEBUG("You Click Tag:===========================%i", boxId);
    const GENERAL_ACTIVE_AWARD* award = CLoadXml::GetXml()->GetActiveRewardById(boxId);
    if (!award) return;
    const VItemData* item = GameBagManager::getIndance()->getOneVItemData(award->data3);
    setText("Label_Prop_Name", item ? item->name : "");
    setText("Label_Prop_Num", itostr(award->data4));
    setText("Label_Coin_Num", itostr(award->data5));
    setText("Label_Yuan_Num", itostr(award->data6));
    setText("Label_Active_Num", itostr(award->data7));
    const Widget* name = widget("Label_Prop_Name");
    if (Widget* times = widget("Label_28"); name && times) {
        // Must follow the setting of the name, whose width it uses: a name at x 100 that is 80
        // wide puts this label at 205.
        times->setPosition(name->position() + Vec2{name->size().width + 25, 0});
    }
}
