/*
 * Shows the portrait of a general and splits his figures into his own part and the part that
 * equipment, gems and training add. The total from figuresOf is the starting point: addedTo sums
 * the extras and showInfo subtracts them. GeneralDetail calls showInfo again when the general
 * changes, while the pictures are set once.
 */
#include "generals/roster/FiguresPage.h"

#include "core/GameApi.h"
#include "data/CLoadXml.h"
#include "data/GeneralRows.h"
#include "data/ItemRows.h"
#include "engine/base/Log.h"
#include "generals/GeneralPictures.h"
#include "generals/roster/GeneralFigures.h"
#include "generals/WornEquipment.h"
#include "items/GameBagManager.h"
#include "vo/KqVGenInfo.pb.h"

using namespace engine;

namespace {

Figures addedTo(const VGenInfo& general) {
    constexpr int equipment = 1, mount = 4, critical = 5;
    Figures sums{};
    for (const VItem& piece : general.wearitemlist()) {
        const VItemData* item = GameBagManager::getIndance()->getOneVItemData(piece.itemid());
        if (!item || item->itemType != equipment || item->equipType < 1 || item->equipType > mount) continue;
        // Types 1 to 3 count towards the figure of the same number, but a mount, type 4, towards
        // 5: a mount worth 30 with a gem of type 2 worth 8 adds 30 to sums[5] and 8 to sums[2].
        const int attribute = item->equipType == mount ? critical : item->equipType;
        sums[static_cast<size_t>(attribute)] += worn::value(piece);
        for (const VGem& gem : piece.equipment().gemlist()) {
            sums[static_cast<size_t>(gem.type())] += worn::gemValue(gem.type(), gem.level());
        }
    }
    for (const VTraining& training : general.vtraininglist()) {
        const TRAINING_HALL* hall = CLoadXml::GetXml()->GetTrainingHall(training.trainingid());
        if (hall) sums[static_cast<size_t>(training.trainingtype())] += hall->data4;
    }
    return sums;
}

}  // namespace

FiguresPage::FiguresPage(const VGenInfo& general)
    : SidePage(figures, "ui/NewVersionUI/FinalGeneralTujian3.json") {
    setPicture(root(), "ImageView_genImg", fullPicture(general.genid()));
    setPicture(root(), "ImageView_DetailJop", soldierPicture(general.genid()));
    showInfo(general);
}

void FiguresPage::showInfo(const VGenInfo& general) {
    const GEN_ID_CONFIG* config = CLoadXml::GetXml()->GetGenIDConfig(general.genid());
    if (config) showName(root(), *config, general.quality());
    const Figures all = figuresOf(general), added = addedTo(general);
    for (size_t i : {1, 2, 3, 5, 6, 7}) {
        LOG_DEBUG("Obtain Training Data..........");
        const std::string number = std::to_string(i);
        // A total of 120 with 30 added reads 90 and +30; an added 0 is hidden.
        setText(root(), "Label_Value" + number, itostr(all[i] - added[i]));
        setText(root(), "Label_AddValue" + number, "+" + itostr(added[i]));
        engine::setVisible(root(), "Label_AddValue" + number, added[i] != 0);
    }
}
