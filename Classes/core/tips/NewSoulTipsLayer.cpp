/*
 * Fills one shared layout for two kinds of people, generals with their souls and monsters. Each
 * constructor looks at its data first, sets what is particular to its kind and leaves the common
 * fields to show(). Without data the tip still opens, with what the layout holds, and a touch on
 * its background closes it.
 */
#include "core/tips/NewSoulTipsLayer.h"

#include "core/GameApi.h"
#include "core/Quality.h"
#include "data/BattleRows.h"
#include "data/GeneralRows.h"
#include "data/CLoadXml.h"
#include "engine/base/Log.h"

using namespace engine;

PersonTipLayer::PersonTipLayer(std::string registeredName)
    : TipLayer(std::move(registeredName), "ui/NewVersionUI/NewSignIn_Tips.json", "ScrollView_BG",
               "ImageView_Bg") {}

// The pictures are found by number: head 12 is head12.png, soldier type 3 is job_3.png. The name
// picture comes as a whole file name.
void PersonTipLayer::show(int head, const std::string& namePicture, int soldierType, int number,
                          const std::string& description) {
    setPicture("ImageView_Head", format("ui/NewVersionUI/general/icon/head%d.png", {head}));
    setPicture("ImageView_Name", "ui/NewVersionUI/general/Name/" + namePicture);
    setPicture("ImageView_Job", format("ui/NewVersionUI/Common/job_%d.png", {soldierType}));
    setText("Label_Number", itostr(number));
    setText("Label_Description", description);
}

NewSoulTipsLayer::NewSoulTipsLayer(int generalId, int souls) : PersonTipLayer("NewSoulTipsLayer") {
    const GEN_ID_CONFIG* general = CLoadXml::GetXml()->GetGenIDConfig(generalId);
    if (!general) {
        LOG_WARNING("No general %d", generalId);
        return;
    }
    setPicture("ImageView_Quality", "ui/NewVersionUI/Common/new_yinghun_k_bg.png");
    char name[32];
    // Three digits at least: general 7 has name007.png, general 1234 has name1234.png.
    std::snprintf(name, sizeof name, "name%03d.png", generalId);
    show(generalId, name, general->data4, souls, general->data12);
    Widget *picture = widget("ImageView_Name"), *soul = widget("ImageView_Soul");
    // Puts the soul mark where the name ends, so it has to come after show(), which sets the name
    // picture. Its height stays that of the layout.
    if (picture && soul) soul->setPosition(picture->position().x + picture->size().width, soul->position().y);
}

NewMonsterTipsLayer::NewMonsterTipsLayer(const Monster* monster) : PersonTipLayer("NewMonsterTipsLayer") {
    // Before the check for null, so that the soul mark is hidden in an empty tip too.
    setVisible("ImageView_Soul", false);
    if (!monster) {
        LOG_WARNING("No such monster");
        return;
    }
    setPicture("ImageView_Quality", QualityFrameImage(monster->data3));
    setText("Label_DataType", GameApi::GetString(1213));
    show(monster->data5, monster->data17, monster->data4, monster->data9, monster->data7);
}
