/*
 * Shows the result of one recruit in a popup: a general with his figures, the souls gained, or
 * just whose souls they are. The shared base builds the window and fills in portrait, troop
 * picture and name; each ShowGen() calls that first and then adds what is particular to its kind.
 * The souls popup also depends on the pub, which holds the count from before the recruit.
 */
#include "generals/recruit/SingleRecruitPopups.h"

#include "core/GameApi.h"
#include "core/GamePlayer.h"
#include "data/CLoadXml.h"
#include "data/GeneralRows.h"
#include "engine/anim/Figure.h"
#include "engine/base/Log.h"
#include "engine/ui/Label.h"
#include "generals/GeneralPictures.h"
#include "generals/recruit/NewVersionRecruitLayer.h"
#include "vo/KqVGenInfo.pb.h"
#include "vo/KqVGenSoul.pb.h"
#include "vo/KqVTraining.pb.h"

using namespace engine;

// The name is both the screen's name and that of its layout file, so a new popup needs a layout
// called the same. The animation is loaded before a figure is made from it.
SingleRecruitPopup::SingleRecruitPopup(const std::string& name) : Screen(name) {
    useAnimations("Ani/MainLayerEffect/HeroSoulEffect.ExportJson");
    load("ui/NewVersionUI/" + name + ".json");
    onClick("Button_Close", &SingleRecruitPopup::close);
    if (Widget* place = widget("ImageView_28")) {
        auto light = Figure::create("HeroSoulEffect");
        light->setScale(2);
        light->setPosition(place->size().width / 2, place->size().height / 2);
        light->play("HeroSoulEffect", Loop::forever);
        place->addChild(light, -1);
    }
    popUp();
}

void SingleRecruitPopup::showGeneral(int generalId) {
    LOG_DEBUG("iID = %d", generalId);
    const GEN_ID_CONFIG* general = CLoadXml::GetXml()->GetGenIDConfig(generalId);
    // Without a row the pictures stay as the layout has them.
    if (!general) return;
    setPicture("ImageView_General_Chest", "ui/NewVersionUI/general/athletic/" + general->data6 + ".png");
    setPicture("ImageView_Job", soldierPicture(generalId));
    setPicture("ImageView_Name", namePicture(generalId));
}

namespace {

// What the role's own training of that kind adds to every general.
int trainingBonus(ETrainingType type) {
    const VTraining* training = GamePlayer::GetPlayer()->GetTrainingHall(type);
    const TRAINING_HALL* row =
        training ? CLoadXml::GetXml()->GetTrainingHall(training->trainingid()) : nullptr;
    // No training, or one without a row, adds 0.
    return row ? row->data4 : 0;
}

}  // namespace

void NewRecruitDialogLayer::ShowGen(const VGenInfo& general) {
    showGeneral(general.genid());
    if (const GEN_ID_CONFIG* row = CLoadXml::GetXml()->GetGenIDConfig(general.genid())) {
        setText("Label_Description", row->data7);
    }
    setText("LabelAtlas_LV", itostr(general.level()));
    const struct {
        const char* label;
        int value;
        int training;
    } figures[] = {{"LabelBMFont_ATK", general.attack(), 1},
                   {"LabelBMFont_DEF", general.defend(), 2},
                   {"LabelBMFont_SOL", general.soldiernum(), 3},
                   {"LabelBMFont_SPD", general.speed(), 4}};
    for (auto [label, value, training] : figures) {
        // The general's values include the role's training, which is taken off to show what is his
        // own: an attack of 150 with a bonus of 20 shows 130. The third column is the training
        // type that belongs to the figure.
        setText(label, itostr(value - trainingBonus(static_cast<ETrainingType>(training))));
    }
}

void NewRecruitGenRepeatLayer::ShowGen(const VGenSoul& souls) {
    showGeneral(souls.genid());
    auto pub = findScreen<NewVersionRecruitLayer>();
    // The message carries the new total, so the gain is the difference: 35 now and 25 before shows
    // 10. If the pub has been closed there is nothing to subtract, and the whole total shows.
    setText("LabelAtlas_Num", itostr(souls.num() - (pub ? pub->previousSouls : 0)));
}

void NewRecruitSoulLayer::ShowGen(const VGenSoul& souls) { showGeneral(souls.genid()); }
