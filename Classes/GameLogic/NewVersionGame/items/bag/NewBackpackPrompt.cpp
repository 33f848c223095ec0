/*
 * Lets the player set a count for the bag's chosen stack, then passes that count on to selling or
 * to using. The count lives in the text field alone: buttons and typing both write there, and
 * GetInputNum reads it back. The stack is asked of the bag at each press instead of being kept
 * here, so a press with nothing chosen changes and sends nothing. proposed_ must follow each
 * change of the text, since it tells how many leading digits the next typed one replaces.
 */
#include "items/bag/NewBackpackPrompt.h"

#include <algorithm>
#include <utility>

#include "core/GameApi.h"
#include "data/Cells.h"
#include "items/bag/ItemUse.h"
#include "items/bag/NewBackpackLayer.h"
#include "items/bag/NewBackpackSellAskLayer.h"
#include "vo/KqVItem.pb.h"

using namespace engine;

namespace {

// Takes each digit as 16 wide: two digits in a field of width 200 get a margin of (200 - 32) / 2 =
// 84. Has to run again whenever the text changes length.
void centreText(EditBox* field) {
    constexpr float digit = 16;
    field->setMargin((field->size().width - digit * static_cast<float>(field->text().size())) / 2);
}

}  // namespace

NewBackpackPrompt::NewBackpackPrompt(NewBackpackLayer* bag, PromptWinBtnType purpose)
    : Screen("NewBackpackPrompt"), bag_(bag), purpose_(purpose) {
    load("ui/NewVersionUI/NewBackpackPromptLayer.json");
    setVisible("Label_Sell", purpose == sell);
    setVisible("Label_Use", purpose == use);
    onClick("Button_ClosedPromt", &NewBackpackPrompt::OnClose);
    onClick("Button_Determine", &NewBackpackPrompt::OnDetermine);

    // A negative count is a very large one.
    const auto counts = [this](const char* button, int (*count)(unsigned typed, unsigned all)) {
        onClick(button, [this, count](Widget*) { onCount(count); });
    };
    counts("Button_AddOne", [](unsigned typed, unsigned all) { return int(typed < all ? typed + 1 : all); });
    // Capping at all + 1 first brings an oversized count straight down to the whole stack: with 20
    // owned, 50 becomes 21 and then 20. A count of 1 or 0 stays as it is.
    counts("Button_ReduceOne", [](unsigned typed, unsigned all) {
        const unsigned from = std::min(typed, all + 1);
        return int(from > 1 ? from - 1 : from);
    });
    counts("Button_AddMore", [](unsigned, unsigned all) { return int(all); });
    counts("Button_ReduceMore", [](unsigned, unsigned) { return 1; });

    // The frame opens the field: by itself it would take touches through whatever lies above it.
    count_ = widget<EditBox>("TextField_InputNum");
    if (count_) {
        count_->setTouchEnabled(false);
        count_->onEdit(this, &NewBackpackPrompt::BackPackEvent);
        centreText(count_);
        onClick("ImageView_Kuang", [this](Widget*) { count_->openIME(); });
    }
    popUp();
}

// The field always holds a number. One that nobody has typed makes room for the first digit.
void NewBackpackPrompt::BackPackEvent(EditBox* field, EditEvent event) {
    // With a proposed "20", proposed_ is 2, so typing 7 gives "207" and leaves "7". The exchange
    // sets proposed_ to 0, so further digits are appended.
    if (event == EditEvent::inserted) field->setText(field->text().substr(std::exchange(proposed_, 0)));
    if (event == EditEvent::deleted) {
        proposed_ = field->text().empty() ? 1 : 0;
        if (proposed_) field->setText("1");
    }
    centreText(field);
}

// Gives 0 when the layout has no input field.
int NewBackpackPrompt::GetInputNum() const { return count_ ? strtoi(count_->text()) : 0; }

void NewBackpackPrompt::onCount(int (*count)(unsigned typed, unsigned all)) {
    GameApi::playEffect(Sound::click);
    const VItem* stack = bag_->chosenStack();
    if (!stack || !count_) return;
    count_->setText(itostr(count(static_cast<unsigned>(GetInputNum()), static_cast<unsigned>(stack->num()))));
    proposed_ = count_->text().size();
    centreText(count_);
}

void NewBackpackPrompt::OnDetermine() {
    const VItem* stack = bag_->chosenStack();
    if (!stack) return;
    if (purpose_ == sell) {
        NewBackpackSellAskLayer::sell(this, *stack, GetInputNum(), bag_->showsMaterials());
    } else {
        useItem(*stack, GetInputNum());
    }
}

void NewBackpackPrompt::OnClose() { dismiss(); }
