/*
 * Shows how far a chosen general has come in each training hall and opens a panel for raising one.
 * generalId_ steers the screen: while it is 0 the halls are disabled and a hint shows, and
 * choosing a general sets it and redraws through InitBgView. Hall items are built once under names
 * that carry their type; InitBgView finds them by those names, so buildHalls has to run before it.
 */
#include "generals/training/FinalTrainingHallLayer.h"

#include "core/GameApi.h"
#include "core/GamePlayer.h"
#include "data/CLoadXml.h"
#include "data/GeneralRows.h"
#include "generals/GeneralManager.h"
#include "generals/GeneralPicker.h"
#include "generals/GeneralPictures.h"
#include "generals/training/TrainingPanel.h"
#include "msg/KqMTrainingLevelUp.pb.h"
#include "vo/KqVSimpleGen.pb.h"

using namespace engine;

FinalTrainingHallLayer::FinalTrainingHallLayer() : Screen("FinalTrainingHallLayer") {
    load("ui/NewVersionUI/FinalTrainingLayer3.json");
    onClick("Button_Close", &FinalTrainingHallLayer::OnClose);
    onClick("Button_selectGen", &FinalTrainingHallLayer::OnSelectGen);
    onClick("Panel_GenSelectAssist", &FinalTrainingHallLayer::OnSelectGen);
    buildHalls();
    InitBgView();
    popUp();
    GamePlayer::GetPlayer()->setLayerLoaded("FinalTrainingHallLayer", true);
}

// ---- Buttons

void FinalTrainingHallLayer::OnSelectGen() {
    GameApi::playEffect(Sound::click);
    auto picker = make<GeneralPicker>(generalId_);
    picker->onChosen({this, &FinalTrainingHallLayer::OnChosenGen});
    addChild(picker, 3);
}

void FinalTrainingHallLayer::OnChosenGen(int generalId) {
    GameApi::playEffect(Sound::opening);
    generalId_ = generalId;
    InitBgView();
}

void FinalTrainingHallLayer::OnChosenHall(int hallType) {
    GameApi::playEffect(Sound::click);
    addChild(make<TrainingPanel>(generalId_, hallType), 3);
}

void FinalTrainingHallLayer::OnClose() { dismiss(); }

// ---- Replies

void FinalTrainingHallLayer::RespTrainingLevelUp(const RespTrainingLevelUpMsg& reply) {
    InitBgView();
    // A reply redraws the levels whatever its status, while the effect needs success and a panel
    // that is still open.
    auto panel = findScreen<TrainingPanel>(TrainingPanel::screenName);
    if (panel && reply.has_status() && reply.status() == RespTrainingLevelUpMsg::SUCC) panel->playEffect();
}

// ---- What shows

void FinalTrainingHallLayer::buildHalls() {
    Widget* first = widget("Panel_item0");
    Widget* place = widget("Panel_halls");
    if (!first || !place) return;
    const Size size = first->size();
    const Vec2 start = first->position();
    // As many as fit whole: 700 wide with items of 160 gives 4. The lower bound of 1 matters
    // because the count is divided by this number below.
    const int columns = std::max(1, static_cast<int>(place->size().width / size.width));
    int count = 0;
    for (int type : CLoadXml::GetXml()->getCurBuildingVec()) {
        // The layout's own panel serves as the first hall; the others are copies of it that get
        // their own place, name, click and pictures.
        Ref<Widget> item(first);
        if (count > 0) {
            item = first->clone();
            place->addChild(item);
        }
        const auto column = static_cast<float>(count % columns), row = static_cast<float>(count / columns);
        // Rows go downwards, so y shrinks: with 4 columns, the sixth hall (count 5) stands in
        // column 1 of row 1, one width right and one height down from the start.
        item->setPosition(start.x + column * size.width, start.y - row * size.height);
        item->setName("Panel_item_" + itostr(type));
        item->onClick(this, [this, type](Widget*) { OnChosenHall(type); });
        shrinkWhilePressed(item);
        const BUILDING_ID* hall = CLoadXml::GetXml()->GetBuildingID(type);
        engine::setPicture(item, "ImageView_icon", "ui/NewVersionUI/Common/" + hall->data3);
        engine::setPicture(item, "ImageView_title", "ui/NewVersionUI/Common/" + hall->data5);
        ++count;
    }
}

void FinalTrainingHallLayer::InitBgView() {
    // An id that the manager has no general for ends up with the same empty look as no choice at
    // all.
    const VSimpleGen* general =
        generalId_ > 0 ? GeneralManager::getInstance()->GetSimpleGen(generalId_) : nullptr;
    setVisible("ImageView_tip", !general);
    setVisible("ImageView_genShadow", !general);
    for (const char* name : {"ImageView_nameBg", "Panel_halls"}) setEnabled(name, general != nullptr);
    if (!general) return;
    setPicture("ImageView_frame", gradeFrame(general->quality()));
    setPicture("ImageView_genPic", fullPicture(generalId_));
    setPicture("ImageView_DetailJop", soldierPicture(generalId_));
    showGrade(root(), generalId_, general->quality());
    for (int type : CLoadXml::GetXml()->getCurBuildingVec()) {
        Widget* item = widget("Panel_item_" + itostr(type));
        const VTraining* training = trainingOf(*general, type);
        if (!item) continue;
        // A hall in which the general has no training record is disabled rather than shown with
        // level 0.
        item->setEnabled(training != nullptr);
        if (training) engine::setText(item, "LabelAtlas_lv", itostr(training->traininglevel()));
    }
}
