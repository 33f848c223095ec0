/*
 * Slides a set of buttons into a toggle and back out to the places the layout gave them. OnBack
 * flips the state, starts one of the two animations and tells the red dots about it. The arrow's
 * rotation is the clock: idle_ stays false until it has ended, and OnBack ignores calls until
 * then.
 */
#include "main/FoldingButtons.h"

#include "core/GameApi.h"
#include "engine/scene/Action.h"
#include "main/MainLayerAniManager.h"

using namespace engine;

namespace {
constexpr float foldSeconds = 0.3f;
constexpr const char* buttonNames[] = {
    "Button_RuseSkill",     "Button_Activity", "Button_Achievement", "Button_Strong", "Button_General",
    "Button_Training_Hall", "Button_Backpack", "Button_Task",        "Button_Active",
};
}  // namespace

FoldingButtons::FoldingButtons(Node* root)
    : toggle_(widget(root, "Button_Rotation")),
      arrow_(widget(root, "Button_Arrow")),
      background_(widget(root, "ImageView_Button_Array")),
      openAngle_(arrow_ ? arrow_->rotation() : 0) {
    // The position read here is the home to which unfold returns a button, so the layout must
    // still be unfolded. Names that the layout lacks are skipped.
    for (const char* name : buttonNames) {
        if (Widget* button = widget(root, name)) buttons_.push_back({button, button->position()});
    }
}

void FoldingButtons::OnBack() {
    if (!idle_ || !toggle_ || !arrow_ || !background_) return;
    idle_ = false;
    expanded_ = !expanded_;
    GameApi::playEffect(expanded_ ? Sound::opening : Sound::closing);
    expanded_ ? unfold() : fold();
    // Folding hides the dots at once, while unfolding only marks them for the next playMainUiAni.
    MainLayerAniManager::getMainLayerAniManager()->setMainHideBtnAniEnabled(expanded_);
}

void FoldingButtons::fold() {
    arrow_->run(sequence({rotateTo(foldSeconds, 0), call([this](Node*) { idle_ = true; })}));
    background_->run(scaleTo(foldSeconds, 0));
    for (auto& [button, home] : buttons_) {
        button->stopActions();
        // Off before the slide begins, so that no button can be pressed on its way or under the
        // toggle.
        button->setTouchEnabled(false);
        button->setVisible(true);
        button->run(sequence({moveTo(foldSeconds, toggle_->position()), hide()}));
    }
}

void FoldingButtons::unfold() {
    // Touches come back only here: the arrow turns for foldSeconds, as long as the slides take.
    arrow_->run(sequence({rotateTo(foldSeconds, openAngle_), call([this](Node*) {
                              idle_ = true;
                              for (auto& [button, home] : buttons_) button->setTouchEnabled(true);
                          })}));
    background_->setVisible(true);
    background_->run(scaleTo(foldSeconds, 1));
    for (auto& [button, home] : buttons_) {
        button->stopActions();
        button->setVisible(true);
        button->setPosition(toggle_->position());
        button->run(moveTo(foldSeconds, home));
    }
}
