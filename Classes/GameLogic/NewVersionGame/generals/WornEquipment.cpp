#include "GameLogic/NewVersionGame/generals/WornEquipment.h"

#include <algorithm>

#include "data/CLoadXml.h"
#include "GameLogic/NewVersionGame/items/GameBagManager.h"
#include "vo/KqVItem.pb.h"
#include "vo/KqVSimpleGen.pb.h"

namespace worn {

const VItem* inSlot(const VSimpleGen& general, int slot) {
    constexpr int equipment = 1;
    for (const VItem& piece : general.wearitemlist()) {
        const VItemData* item = GameBagManager::getIndance()->getOneVItemData(piece.itemid());
        if (item && item->itemType == equipment && item->equipType == slot) return &piece;
    }
    return nullptr;
}

std::vector<VItem> candidates(int generalId, int slot) {
    const GEN_ID_CONFIG* general = CLoadXml::GetXml()->GetGenIDConfig(generalId);
    if (!general) return {};
    return GameBagManager::getIndance()->getEquiItemFromBag(slot, general->data4);
}

std::string icon(const VItemData& item) { return "ui/NewVersionUI/Item/" + item.icon; }

std::string qualityFrame(const VItemData& item) {
    return "ui/NewVersionUI/Common/EQuality" + std::to_string(std::clamp(item.quality, 1, 5)) + ".png";
}

int value(const VItem& piece) {
    const GameBagManager* bag = GameBagManager::getIndance();
    const VItemData* item = bag->getOneVItemData(piece.itemid());
    if (!item) return 0;
    return bag->getPropertyValue(piece.equipment().stronglevel(), item->genType, item->equipType,
                                 item->quality);
}

int gemValue(int type, int level) {
    const GEM_ATTR* row = CLoadXml::GetXml()->GetGemAttr(level);
    const auto column = static_cast<size_t>(type - 1);
    return row && column < row->values.size() ? row->values[column] : 0;
}

}  // namespace worn
