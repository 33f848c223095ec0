/*
 * Shows a round of treasure boxes and opens them one by one through the server. InitData,
 * receiveResp and resetResp copy the counts of a reply into the fields and then call refresh,
 * which derives the labels, the key price, the hints and the next rare prize from them. The
 * buttons change no count themselves; they send a request or ask a question, and the screen moves
 * on when the reply comes. The constructor leaves both strips empty, so InitData has to follow it.
 */
#include "main/boxes/NewBoxLayer.h"

#include <algorithm>

#include "core/GameApi.h"
#include "core/Quality.h"
#include "data/CLoadXml.h"
#include "data/ShopRows.h"
#include "engine/base/Log.h"
#include "engine/scene/Action.h"
#include "engine/ui/Label.h"
#include "items/BoxReveal.h"
#include "items/HeldTip.h"
#include "items/Reward.h"
#include "main/FinalMainLayer.h"
#include "msg/KqMCityBox.pb.h"

using namespace engine;

namespace {

constexpr int rareStep = 10;
constexpr Color white{255, 255, 255}, grey{166, 166, 166};
constexpr const char* toTheLeft = "ImageView_2343_Copy0";
constexpr const char* toTheRight = "ImageView_2343";

// Asks before a new round, because the boxes that are left are lost.
class ResetQuestion : public Screen {
  public:
    ResetQuestion() : Screen("NewBoxLayer_ResetTips") {
        load("ui/NewVersionUI/NewBoxLayer_ResetTips.json");
        onClick("Button_Close", &ResetQuestion::close);
        onClick("Button_Cancel", &ResetQuestion::close);
        // Sends the request and closes without waiting; the new round starts when the reply
        // reaches resetResp.
        onClick("Button_Confirm", [this](Widget*) {
            GameApi::SendMsg("ReqResetCountBoxMsg");
            close();
        });
        popUp();
    }
};

}  // namespace

NewBoxLayer::NewBoxLayer() : Screen("NewBoxLayer") {
    load("ui/NewVersionUI/NewBoxLayer.json");
    onClick("Button_Close", &NewBoxLayer::OnClose);
    onClick("Button_Reset", &NewBoxLayer::onBtnReset);
    onClick("Button_Open", &NewBoxLayer::onBtnOpen);
    boxStrip_ = widget<ScrollView>("ScrollView_BoxDisplay");
    rareStrip_ = widget<ScrollView>("ScrollView_ItemDisplay");
    clip(boxStrip_, 3);
    clip(rareStrip_, 3);
    if (rareStrip_) rareStrip_->onScroll(this, [this](ScrollView*, ScrollEvent) { scrollAction(); });
    for (const char* arrow : {toTheLeft, toTheRight}) {
        if (Widget* sign = widget(arrow)) sign->run(repeatForever(sequence({fadeIn(0.5f), fadeOut(0.5f)})));
    }
    popUp();
}

void NewBoxLayer::InitData(const RespOpenUIMsg& reply) {
    LOG_DEBUG("NewBoxLayer::OnOk");
    // Kept within 0 and boxes, because indices into the strip are worked out from it.
    left_ = std::clamp(reply.boxnum(), 0, boxes);
    opened_ = reply.counttime();
    keys_ = reply.keynum();
    resetsLeft_ = reply.surplusresettime();
    InitBox();
    refresh();
}

// ---- Buttons

void NewBoxLayer::onBtnOpen() {
    GameApi::playEffect(Sound::click);
    constexpr int nothingToOpen = 1360;
    // Stops a request that has nothing to open. Missing keys are not checked here; the server's
    // reply reports them.
    if (opened_ >= boxes || left_ <= 0) return GameApi::SendError(nothingToOpen);
    open();
}

void NewBoxLayer::OnOne(Widget*) { open(); }

void NewBoxLayer::open() {
    ReqRecieveBoxMsg request;
    request.set_spendgold(0);
    GameApi::SendMsg(request);
}

void NewBoxLayer::OnNeedKey() {
    if (auto town = FinalMainLayer::getInstance()) town->OnBoxNeedKey();
}

// Replies may have been lost with the connection, so the whole state is asked for again.
void NewBoxLayer::reconnected() { GameApi::SendMsg("ReqOpenUIMsg"); }

void NewBoxLayer::onBtnReset() {
    GameApi::playEffect(Sound::click);
    addChild(make<ResetQuestion>(), 2);
}

void NewBoxLayer::OnClose() { dismiss(); }

// ---- Replies

void NewBoxLayer::receiveResp(const RespRecieveBosMsg& reply) {
    left_ = std::clamp(reply.surplusbox(), 0, boxes);
    opened_ = reply.counttime();
    keys_ = reply.surpluskey().num();  // none is left when the server names none
    refresh();

    // The boxes open from the left, so the newest open one follows from the number left: with 30
    // boxes and 28 left it is 30 - 1 - 28 = 1, the second. With all boxes left it would be -1, and
    // there is nothing to reveal.
    const int index = boxes - 1 - left_;
    Node* box = boxStrip_ && index >= 0 ? boxStrip_->childWithTag(index) : nullptr;
    if (!box) return;
    auto reveal = make<BoxReveal>(*box, prizesOf(reply));
    // The box in the strip turns open when the reveal has ended, and the strip then moves on to
    // the next one. The index is captured by value, so a later change of left_ cannot shift it.
    reveal->onEnd({this, [this, index] {
                       SetBoxOpen(index, true);
                       if (index + 1 < boxes) bringIntoView(index + 1, 0.5f);
                   }});
    addLayer(Margins::covered, 3)->addChild(reveal);
}

void NewBoxLayer::resetResp(const RespResetCountBoxMsg& reply) {
    resetsLeft_ = reply.surplusresettime();
    // Back to zero, so that refresh also returns to the first key price and the first rare prize.
    opened_ = 0;
    left_ = boxes;
    InitBox();
    refresh();
}

// ---- The boxes

void NewBoxLayer::InitBox() {
    if (!boxStrip_) return;
    boxStrip_->removeAllChildren();
    for (int i = 0; i < boxes; ++i) {
        Ref<Widget> box = layouts::load("ui/NewVersionUI/NewBoxItemLayer.json");
        // Leaves before the scrolling below, which needs the child it scrolls to.
        if (!box) return;
        box->setTag(i);
        box->setName("NewBoxItem_" + itostr(i));
        boxStrip_->addChild(box);
        // The first boxes - left_ are open: with 30 boxes and 28 left, those with tags 0 and 1.
        SetBoxOpen(i, i < boxes - left_);
    }
    boxStrip_->layOut();
    // Goes to the first closed box, or to the last one when all are open. The layout has to come
    // first, as the scrolling reads the bounds of the box.
    bringIntoView(std::min(boxes - left_, boxes - 1), 0);
}

void NewBoxLayer::SetBoxOpen(int index, bool open) { showBoxOpen(boxStrip_->childWithTag(index), open); }

void NewBoxLayer::bringIntoView(int index, float seconds) {
    const Rect box = boxStrip_->childWithTag(index)->bounds();
    // Puts the middle of the box at 70% of the strip's width, which leaves more room for the
    // opened ones on its left. Strip 500 wide, box at 600 and 100 wide: 350 - 600 - 50 = -300.
    boxStrip_->scrollTo({0.7f * boxStrip_->size().width - box.x - box.width / 2, 0}, seconds);
}

// ---- What shows

void NewBoxLayer::refresh() {
    const auto show = [this](const char* name, const std::string& text, bool exhausted) {
        auto label = widget<Label>(name);
        if (!label) return;
        label->setText(text);
        label->setColor(exhausted ? shortColor : white);
    };
    show("Label_Box", itostr(left_) + "/" + itostr(boxes), left_ == 0);
    show("Label_LeftResetTimes", itostr(resetsLeft_), resetsLeft_ == 0);
    setUsable(root(), "Button_Reset", resetsLeft_ > 0);
    const CLoadXml* tables = CLoadXml::GetXml();
    // The price of the next opening. Beyond the table its last number stays in force: with 10 rows
    // and 12 opened, row 10 is asked for.
    keyCost_ =
        tables->getKeyWasteByTime(std::min(opened_ + 1, static_cast<int>(tables->getKeyWasteMap().size())));
    setText("Label_Key", itostr(keys_));
    setText("Label_KeysWaste", itostr(keyCost_));
    showTips();
    showRareItem();
}

void NewBoxLayer::showTips() {
    const bool allOpen = left_ < 1;
    // Boxes still to open before the one with a rare prize: 9 when none is open, 0 when 9 are, as
    // the next is the tenth, and 9 again after 10.
    const int before = rareStep - 1 - opened_ % rareStep;
    setVisible("ImageView_AllOpenTips", allOpen);
    setVisible("ImageView_WillGet", !allOpen && before == 0);
    setVisible("ImageView_GetItemTip", !allOpen && before > 0);
    setText("LabelAtlas_LeftTimes", itostr(before));
}

void NewBoxLayer::showRareItem() {
    const auto& prizes = CLoadXml::GetXml()->getTownBoxMap();
    if (!rareStrip_ || prizes.empty()) return;
    // The next multiple of ten above the opened count: 0 to 9 give 10, 23 gives 30. The map is
    // sorted, so its last key caps this at the highest box that has prizes.
    const int rareBox = std::min((opened_ / rareStep + 1) * rareStep, prizes.rbegin()->first);
    // Refreshing within the same ten keeps the cells and the place the player has scrolled to.
    if (rareBox == rareBox_) return;
    rareBox_ = rareBox;
    rareStrip_->removeAllChildren();
    for (auto [row, end] = prizes.equal_range(rareBox); row != end; ++row) {
        if (!row->second.rare) continue;
        const Reward prize{row->second.kind, row->second.itemId, row->second.data4};
        Ref<Widget> cell = prizeCell(prize);
        if (!cell) return;
        showTipWhenTapped(this, cell, prize);
        rareStrip_->addChild(cell);
    }
    rareStrip_->layOut();
    rareStrip_->scrollToLeft();
    // Sets the arrows for the new cells without waiting for the player to scroll.
    scrollAction();
}

// An arrow shows when cells lie hidden on its side. With a strip 300 wide and an inner part 400
// wide at -50, the right edge is at 350, so both show; at 0 just the right one does.
void NewBoxLayer::scrollAction() {
    const float x = rareStrip_->innerPosition().x;
    setVisible(toTheLeft, x < 0);
    setVisible(toTheRight, x + rareStrip_->innerSize().width > rareStrip_->size().width);
}
