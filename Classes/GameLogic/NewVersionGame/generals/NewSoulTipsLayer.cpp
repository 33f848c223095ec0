/*
 * Fills a tip with a general's picture name, two columns of his row and the number of his souls.
 * An unknown id is logged and leaves the tip unfilled.
 */
#include "generals/NewSoulTipsLayer.h"

#include "data/CLoadXml.h"
#include "data/GeneralRows.h"
#include "engine/base/Log.h"
#include "generals/GeneralManager.h"

using namespace engine;

NewSoulTipsLayer::NewSoulTipsLayer(int generalId) : PersonTipLayer("NewSoulTipsLayer") {
    const GEN_ID_CONFIG* general = CLoadXml::GetXml()->GetGenIDConfig(generalId);
    if (!general) {
        LOG_WARNING("No general %d", generalId);
        return;
    }
    setPicture("ImageView_Quality", "ui/NewVersionUI/Common/new_yinghun_k_bg.png");
    char name[32];
    // Pads to three digits: id 7 gives "name007.png".
    std::snprintf(name, sizeof name, "name%03d.png", generalId);
    show(generalId, name, general->data4, GeneralManager::getInstance()->soulCount(generalId),
         general->data12);
    // The soul picture starts where the name ends: x 100 and width 80 put it at 180.
    Widget *picture = widget("ImageView_Name"), *soul = widget("ImageView_Soul");
    if (picture && soul) soul->setPosition(picture->position().x + picture->size().width, soul->position().y);
}
