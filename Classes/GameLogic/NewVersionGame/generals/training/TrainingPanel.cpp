/*
 * Shows one general's training in one hall and sends the requests to raise it. The constructor
 * collects the halls in which he trains, and at_ picks the one on show, which the arrows change.
 * showHall draws the hall and leaves levels and costs to showNumbers. A level-up changes nothing
 * here directly: update compares the role's coin and the generals' change counter with those last
 * drawn, and redraws when either differs.
 */
#include "generals/training/TrainingPanel.h"

#include <algorithm>

#include "core/GameApi.h"
#include "core/GamePlayer.h"
#include "core/Quality.h"
#include "data/CLoadXml.h"
#include "data/GeneralRows.h"
#include "engine/anim/Figure.h"
#include "engine/ui/Label.h"
#include "generals/GeneralManager.h"
#include "generals/GeneralPicker.h"
#include "msg/KqMTrainingLevelUp.pb.h"
#include "vo/KqVRole.pb.h"
#include "vo/KqVSimpleGen.pb.h"

using namespace engine;

namespace {

constexpr Color white{255, 255, 255};

// The level after that of the row; none at the hall's top, where the next row belongs to another hall.
const TRAINING_HALL* rowAfter(int trainingId) {
    // Levels of one hall have consecutive ids, so the next level is sought at id + 1, and data2
    // must match because the id after a hall's last level may belong to another hall. An unknown
    // id also gives null.
    const TRAINING_HALL* row = CLoadXml::GetXml()->GetTrainingHall(trainingId);
    const TRAINING_HALL* next = CLoadXml::GetXml()->GetTrainingHall(trainingId + 1);
    return row && next && next->data2 == row->data2 ? next : nullptr;
}

void show(Label* label, int number, Color color) {
    if (!label) return;
    label->setText(itostr(number));
    label->setColor(color);
}

}  // namespace

const VTraining* trainingOf(const VSimpleGen& general, int hallType) {
    // The result points into the general's own list, so use it at once and do not keep it across a
    // change of that list.
    auto found = std::ranges::find(general.vtraininglist(), hallType,
                                   [](const VTraining& training) { return int(training.trainingtype()); });
    return found == general.vtraininglist().end() ? nullptr : &*found;
}

int costOfLevels(int trainingId, int levels, int coin) {
    const TRAINING_HALL* next = rowAfter(trainingId);
    const int first = next ? next->data5 : 0;
    int total = 0;
    // Adds up whole levels while the coin covers them. With costs 100, 120 and 150 and 250 coin,
    // the total goes 100, 220 and stops, since 370 is too much. With 50 coin nothing is added and
    // the first cost, 100, is returned, so the label still has a price. At the hall's top the
    // result is 0.
    for (; next && levels > 0 && total + next->data5 <= coin; --levels) {
        total += next->data5;
        next = rowAfter(next->data1);
    }
    return total > 0 ? total : first;
}

TrainingPanel::TrainingPanel(int generalId, int hallType) : Screen(screenName), generalId_(generalId) {
    useAnimations("Ani/MainLayerEffect/TrainingEffect.ExportJson");
    load("ui/NewVersionUI/FTrainingLevelUpPanel3.json");
    if (const VSimpleGen* general = GeneralManager::getInstance()->GetSimpleGen(generalId_)) {
        for (int type : CLoadXml::GetXml()->getCurBuildingVec()) {
            if (trainingOf(*general, type)) halls_.push_back(type);
        }
    }
    // A hall in which he does not train leaves at_ equal to halls_.size(), which showHall and
    // OnLevelUp both check before they index.
    at_ = static_cast<size_t>(std::ranges::find(halls_, hallType) - halls_.begin());
    onClick("Button_Close", [this](Widget*) { dismiss(); });
    onClick("Button_upOneLv", [this](Widget*) { OnLevelUp(false); });
    onClick("Button_upTenLv", [this](Widget*) { OnLevelUp(true); });
    onClick("Button_left", [this](Widget*) { turnTo(-1); });
    onClick("Button_right", [this](Widget*) { turnTo(1); });
    for (const char* arrow : {"Button_left", "Button_right"}) blink(widget(arrow));
    showHall();
    startUpdate();
    popUp();
}

// ---- Buttons

void TrainingPanel::OnLevelUp(bool several) {
    // While an answer is outstanding a further tap is dropped, so quick tapping cannot send a
    // second request based on the old level.
    if (at_ >= halls_.size() || GameApi::awaitsReply("ReqTrainingLevelUpMsg")) return;
    GameApi::playEffect(Sound::click);
    ReqTrainingLevelUpMsg request;
    request.set_status(several ? ReqTrainingLevelUpMsg::TIMES_TEN : ReqTrainingLevelUpMsg::TIMES_ONE);
    request.set_generalid(generalId_);
    request.set_trainingtype(static_cast<ETrainingType>(halls_[at_]));
    GameApi::SendMsg(request);
}

void TrainingPanel::turnTo(int step) {
    GameApi::playEffect(Sound::click);
    // For -1 the cast gives the largest size_t, and unsigned addition wraps round: from 2 it
    // arrives at 1. There is no range check here; showHall disables the arrow at either end.
    at_ += static_cast<size_t>(step);
    showHall();
}

// ---- Replies

void TrainingPanel::playEffect() {
    Widget* icon = widget("ImageView_icon");
    if (!icon) return;
    // Who taps quickly sees the last one alone.
    if (Node* earlier = icon->find("Effect")) earlier->removeFromParent();
    auto effect = Figure::create("TrainingEffect");
    effect->setName("Effect");
    effect->setPosition(icon->size().width / 2, icon->size().height * 3 / 4);
    effect->onMovement({this, [](Figure* figure, MovementEvent event, const std::string&) {
                            // Any event but the start removes the figure, so it clears itself away
                            // when the movement ends.
                            if (event != MovementEvent::started) figure->removeFromParent();
                        }});
    icon->addChild(effect);
    effect->play("TrainingEffect");
}

// ---- What shows

void TrainingPanel::update(float) {
    const int coin = GamePlayer::GetPlayer()->GetRole()->coin();
    // Coin may change for reasons outside training, and it decides the colours and the cost of
    // several levels, so it is watched along with the generals.
    if (coin != shownCoin_ || GeneralManager::getInstance()->changes() != shownChanges_) showHall();
}

void TrainingPanel::showHall() {
    // Both marks are noted before the early return; otherwise a missing general would make update
    // call this again on every frame.
    shownCoin_ = GamePlayer::GetPlayer()->GetRole()->coin();
    shownChanges_ = GeneralManager::getInstance()->changes();
    const VSimpleGen* general = GeneralManager::getInstance()->GetSimpleGen(generalId_);
    if (!general || at_ >= halls_.size()) return;
    setEnabled("Button_left", at_ > 0);
    setEnabled("Button_right", at_ + 1 < halls_.size());
    if (const BUILDING_ID* hall = CLoadXml::GetXml()->GetBuildingID(halls_[at_])) {
        const std::string pictures = "ui/NewVersionUI/Common/";
        setPicture("ImageView_title", pictures + hall->data5);
        setPicture("ImageView_propertyTxt", pictures + hall->data7);
        setPicture("ImageView_icon", pictures + hall->data3);
    }
    if (const VTraining* training = trainingOf(*general, halls_[at_])) showNumbers(*general, *training);
}

void TrainingPanel::showNumbers(const VSimpleGen& general, const VTraining& training) {
    const int level = training.traininglevel(), limit = general.level();
    const TRAINING_HALL* now = CLoadXml::GetXml()->GetTrainingHall(training.trainingid());
    const TRAINING_HALL* next = rowAfter(training.trainingid());
    // Two limits apply: the general's own level, and the last row of the hall. A training at 20
    // for a general of level 20 cannot rise even when the hall has a row for 21.
    const bool canRise = level < limit && next;
    const bool hallIsDone = now && !next;  // he may rise further, the hall has no more to teach
    // Without a further level-up for the general himself, his level will not lift the limit any
    // more, so this state takes precedence over the two hints below.
    const bool atTop = !canRise && general.nextlevelupexp() == 0;

    setEnabled("Panel_genNotMaxLv", !atTop);
    setVisible("ImageView_genMaxLv", atTop);
    setEnabled("Panel_canUp", canRise);
    setVisible("Panel_maxLv", !canRise && !atTop && !hallIsDone);
    setVisible("Label_upTenLvPassMax", !atTop && hallIsDone);
    show(widget<Label>("Label_lv_max"), limit, canRise ? priceColor : shortColor);
    setText("Label_lv_cur", itostr(level));
    setText("LabelAtlas_lv", itostr(level));
    setText("Label_property_cur", itostr(now ? now->data4 : 0));
    for (const char* button : {"Button_upOneLv", "Button_upTenLv"}) setUsable(root(), button, canRise);
    // Past this point next is not null, as canRise includes it; the lines below rely on that.
    if (!canRise) return;
    setText("Label_lv_next", itostr(next->data3));
    setText("Label_property_next", itostr(next->data4));
    const int coin = GamePlayer::GetPlayer()->GetRole()->coin();
    // The gap to the general's level bounds the count: at 12 with a limit of 30, up to 18 levels
    // are added, as far as the coin goes.
    const int several = costOfLevels(training.trainingid(), limit - level, coin);
    show(widget<Label>("Label_upOneLvCost"), next->data5, coin < next->data5 ? shortColor : white);
    // The sum exceeds the coin only when costOfLevels fell back to the first level, so this label
    // turns to the short colour exactly when the one above does.
    show(widget<Label>("Label_upTenLvCost"), several, coin < several ? shortColor : white);
}
