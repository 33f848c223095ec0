/*
 * Shows the player's own training halls with their levels, asks the server to raise one, and opens
 * a tip beside a hall that is tapped. Items carry the hall type in their name, which is how a
 * reply finds the one to redraw. Sending the request changes nothing here; RespTrainingLevelUp
 * stores the new record, redraws that item and plays an effect on it. List and tip share the
 * blinking mark: the list places it, and the tip hides it when it closes, reaching the list
 * through the player's register of layers.
 */
#include "generals/training/NewTrainingHallLayer.h"

#include "core/GameApi.h"
#include "core/GamePlayer.h"
#include "core/Quality.h"
#include "data/CLoadXml.h"
#include "data/GeneralRows.h"
#include "engine/anim/Figure.h"
#include "engine/scene/Action.h"
#include "engine/ui/Label.h"
#include "engine/ui/ScrollView.h"
#include "msg/KqMTrainingLevelUp.pb.h"
#include "vo/KqVRole.pb.h"
#include "vo/KqVTraining.pb.h"

using namespace engine;

namespace {

// Types run from 1 to 7, which makes a row of four and a row of three.
constexpr int halls = 7, columns = 4;
std::string itemName(int hallType) { return "NewTrainingHallItem_" + itostr(hallType); }

}  // namespace

NewTrainingHallLayer::NewTrainingHallLayer() : Screen("NewTrainingHallLayer") {
    useAnimations("Ani/MainLayerEffect/TrainingEffect.ExportJson");
    load("ui/NewVersionUI/NewTrainingHallLayer.json");
    onClick("Button_Close", &NewTrainingHallLayer::OnClose);
    auto list = widget<ScrollView>("ScrollView_List");
    for (int type = 1; list && type <= halls; ++type) {
        Ref<Widget> item = layouts::load("ui/NewVersionUI/NewTrainingHallItemLayer.json");
        // Leaves the loop but not the constructor, so the halls built so far are still laid out
        // and the screen opens.
        if (!item) break;
        item->setName(itemName(type));
        item->setTag(type);
        item->onClick(this, [this, type](Widget*) { OnShowInfo(type); });
        if (Widget* button = engine::widget(item, "Button_Level_Up")) {
            button->onClick(this, [type](Widget*) {
                ReqTrainingLevelUpMsg request;
                request.set_trainingtype(static_cast<ETrainingType>(type));
                GameApi::SendMsg(request);
            });
        }
        list->addChild(item);
        // Needs the item in the list already, as it looks it up by name.
        showItem(type);
    }
    if (list) list->layOut(columns);
    setVisible("ImageView_Item_Select", false);
    popUp();
}

void NewTrainingHallLayer::OnClose() { dismiss(); }

void NewTrainingHallLayer::OnShowInfo(int hallType) {
    Widget *mark = widget("ImageView_Item_Select"), *item = widget(itemName(hallType));
    // While a tip is open another tap does nothing, so the mark stays on the hall that the tip
    // describes.
    if (GamePlayer::GetPlayer()->GetRegisterLayer("NewTrainingHallInfoLayer") || !mark || !item) return;
    const Rect place = item->worldBounds();
    // The item lies in the scrolled list and the mark may have another parent, so the middle goes
    // through world coordinates.
    mark->setPosition(mark->parent()->toLocal({place.x + place.width / 2, place.y + place.height / 2}));
    mark->setVisible(true);
    // Ends the blinking from the last tap, or two of them would work on the same mark.
    mark->stopActions();
    mark->run(repeatForever(sequence({fadeOut(0.2f), fadeIn(0.2f)})));
    auto info = NewTrainingHallInfoLayer::create();
    // Beside the hall, not on it.
    const bool left = (hallType - 1) % columns < columns / 2;
    // Halls 1, 2, 5 and 6 are in the left half and get the tip to their right; 3, 4 and 7 get it
    // to their left.
    info->ShowInfo(hallType, {left ? 256.f : -200.f, 0});
    addChild(info, 2);
}

void NewTrainingHallLayer::showItem(int hallType) {
    Widget* item = widget(itemName(hallType));
    const BUILDING_ID* hall = CLoadXml::GetXml()->GetBuildingID(hallType);
    if (!item || !hall) return;
    const VTraining* training = GamePlayer::GetPlayer()->GetTrainingHall(hallType);
    const std::string pictures = "ui/NewVersionUI/Common/";
    // A hall that is closed has no title.
    const bool open = hall->data5.find('.') != std::string::npos;
    // data5 counts as a picture when it has a dot in it, as a file name with an ending does.
    engine::setVisible(item, "ImageView_Title", open);
    if (open) engine::setPicture(item, "ImageView_Title", pictures + hall->data5);
    engine::setPicture(item, "ImageView_BG", pictures + hall->data3);
    engine::setText(item, "LabelAtlas_Level", itostr(training ? training->traininglevel() : 0));
}

void NewTrainingHallLayer::RespTrainingLevelUp(const VTraining& training) {
    // Stored first, because showItem reads the level back from the player.
    GamePlayer::GetPlayer()->SetTraining(training);
    showItem(training.trainingtype());
    Widget* picture = engine::widget(widget(itemName(training.trainingtype())), "ImageView_BG");
    if (!picture) return;
    auto effect = Figure::create("TrainingEffect");
    effect->setPosition(picture->size().width / 2, picture->size().height / 2);
    // Set before play so that no event is missed. Whatever follows the start removes the figure,
    // and repeated level-ups don't pile figures up on the picture.
    effect->onMovement({this, [](Figure* figure, MovementEvent event, const std::string&) {
                            if (event != MovementEvent::started) figure->removeFromParent();
                        }});
    picture->addChild(effect);
    effect->play("TrainingEffect");
}

// ---- What a hall brings

NewTrainingHallInfoLayer::NewTrainingHallInfoLayer()
    : TipLayer("NewTrainingHallInfoLayer", "ui/NewVersionUI/NewTrainingHallInfoLayer.json",
               "Panel_Background", "Panel_Info") {}

void NewTrainingHallInfoLayer::ShowInfo(int hallType, Vec2 offset) {
    setPosition(position() + offset);
    const BUILDING_ID* hall = CLoadXml::GetXml()->GetBuildingID(hallType);
    const VTraining* training = GamePlayer::GetPlayer()->GetTrainingHall(hallType);
    if (!hall) return;
    const int level = training ? training->traininglevel() : 0;
    const int rowId = training ? training->trainingid() : 0;
    const int top = strtoi(CLoadXml::GetXml()->GetGlobalVariablesConfigt("training_hall_top_level"));
    const TRAINING_HALL* now = CLoadXml::GetXml()->GetTrainingHall(rowId);
    // The next level is the row with the following id: at level 4 with row 204 it is 205. From the
    // top level on there is none, and null stands for that below.
    const TRAINING_HALL* next = level < top ? CLoadXml::GetXml()->GetTrainingHall(rowId + 1) : nullptr;

    // The label's own text is the pattern and gets overwritten by the result, so a tip can be
    // filled once; another hall needs a new tip.
    const auto fill = [this](const char* name, const auto&... values) {
        setText(name, GameApi::GetString(engine::text(root(), name), values...));
    };
    setText("Label_Name", hall->data2);
    setText("Label_Description", hall->data4);
    for (const char* name :
         {"Label_Data_Up", "Label_Require_Text", "Label_Role_Require", "Label_Coin_Require"}) {
        setVisible(name, next != nullptr);
    }
    // At the top the plain level replaces the pattern for two levels, and the lines about costs
    // and gains stay hidden.
    if (!next) return setText("Label_Level_Up", itostr(level));
    fill("Label_Level_Up", level, level + 1);
    // Without a row for the present level the gain counts from 0.
    fill("Label_Data_Up", hall->data2, now ? now->data4 : 0, next->data4);
    fill("Label_Role_Require", next->data6);
    fill("Label_Coin_Require", next->data5);
    // Having exactly the price is enough; below it the cost takes the warning colour.
    const bool payable = GamePlayer::GetPlayer()->GetRole()->coin() >= next->data5;
    if (auto cost = widget<Label>("Label_Coin_Require")) {
        cost->setColor(payable ? Color{255, 255, 255} : shortColor);
    }
}

void NewTrainingHallInfoLayer::closed() {
    // The list may have gone before the tip, and then there is no mark to hide.
    if (Node* list = GamePlayer::GetPlayer()->GetRegisterLayer("NewTrainingHallLayer")) {
        engine::setVisible(list, "ImageView_Item_Select", false);
    }
    TipLayer::closed();
}
