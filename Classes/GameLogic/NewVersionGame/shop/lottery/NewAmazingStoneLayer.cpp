/*
 * Shows the stones that can turn up, sends requests to cut one or five, and lists who has won
 * what. The preview is built once from a table, while the winners and the state of the buttons
 * come with the reply to the show request. That request goes out shortly after the screen is
 * entered, after a reconnect and after the answer to a cut. The buttons merely send; they change
 * nothing on the screen themselves.
 */
#include "shop/lottery/NewAmazingStoneLayer.h"

#include <ranges>
#include <utility>
#include <vector>

#include "core/GameApi.h"
#include "core/Quality.h"
#include "core/TownMarks.h"
#include "core/widgets/Line.h"
#include "data/CLoadXml.h"
#include "data/ItemRows.h"
#include "data/ShopRows.h"
#include "engine/base/Log.h"
#include "engine/ui/Label.h"
#include "engine/ui/ScrollView.h"
#include "items/GameBagManager.h"
#include "items/Reward.h"
#include "msg/KqMStoneReward.pb.h"

using namespace engine;

namespace {

void cut(ReqStoneRewardMsg::CutStoneType stones) {
    ReqStoneRewardMsg request;
    request.set_cuttype(stones);
    GameApi::SendMsg(NewAmazingStoneLayer::cutCommand, &request);
}

// Expects a row of the NoticeItem layout. The stone's name takes the colour of its quality.
void fillWinner(Widget* row, const std::string& name, const VItemData& stone) {
    constexpr float nameRoom = 220;  // leaves room for the stone
    setLine(row, "Label_RoleName", name, nameRoom);
    engine::setText(row, "Label_Stone", stone.name);
    if (auto label = dynamic_cast<Label*>(engine::widget(row, "Label_Stone"))) {
        label->setColor(QualityNameColor(stone.quality));
    }
    // Comes after both texts are set, because their widths differ from winner to winner.
    setInRow(row, {"Label_RoleName", "Label_Mid", "Label_Stone"});
}

}  // namespace

// The layout is loaded while winners_ is initialised, which is after the Screen base and before
// the body. The lookups of buttons and pictures below depend on that.
NewAmazingStoneLayer::NewAmazingStoneLayer()
    : Screen("NewAmazingStoneLayer"),
      winners_(load("ui/NewVersionUI/NewAmazingStoneLayer_1.json"), "ScrollView_LotteryResult",
               "ui/NewVersionUI/NewAmazingStoneLayer_NoticeItem.json") {
    onClick("Button_Close", &NewAmazingStoneLayer::close);
    onClick("Button_FreeLottery", &NewAmazingStoneLayer::onBtnFreeLottery);
    onClick("Button_LotteryOnce", &NewAmazingStoneLayer::onBtnLotteryOnce);
    onClick("Button_LotteryFiveTimes", &NewAmazingStoneLayer::onBtnLotteryFiveTimes);
    initStonePreview();
    clip(widget("ScrollView_LotteryResult"), 3);
    popUp();
}

// The key of a table row is part of the widget names: slot 3 fills ImageView_Stone_3 and
// ImageView_Quality_3. The item id is kept as the picture's tag, from which onDisStone reads it,
// so one method serves all slots.
void NewAmazingStoneLayer::initStonePreview() {
    for (const auto& [slot, row] : CLoadXml::GetXml()->GetDisStone()) {
        const Reward stone{Reward::item, row.data2, 1};
        setPicture("ImageView_Stone_" + itostr(slot), stone.picture());
        setPicture("ImageView_Quality_" + itostr(slot), stone.frame());
        if (Widget* picture = widget("ImageView_Stone_" + itostr(slot))) picture->setTag(stone.id);
        onClick("ImageView_Stone_" + itostr(slot), &NewAmazingStoneLayer::onDisStone);
    }
}

void NewAmazingStoneLayer::onDisStone(Widget* stone) {
    if (Ref<Node> tip = Reward{Reward::item, stone->tag(), 1}.tip()) addChild(tip, 3);
}

void NewAmazingStoneLayer::entered() {
    Screen::entered();
    // Until the reply comes, the list is empty and the buttons stand as the layout has them.
    after("ask", 0.2f, sendStoneRewardShowReq);
}

void NewAmazingStoneLayer::closed() {
    TownMarks::getInstance()->setMainTipAniPlay(MAIN_UI_STONE, true);
    Screen::closed();
}

void NewAmazingStoneLayer::sendStoneRewardShowReq() { GameApi::SendMsg(showCommand); }

// The server knows whether one is free.
void NewAmazingStoneLayer::onBtnFreeLottery() {
    LOG_INFO("free lottery!");
    cut(ReqStoneRewardMsg::STONE_CUT_1);
}

void NewAmazingStoneLayer::onBtnLotteryOnce() {
    LOG_INFO("lottery once");
    cut(ReqStoneRewardMsg::STONE_CUT_1);
}

void NewAmazingStoneLayer::onBtnLotteryFiveTimes() {
    LOG_INFO("lottery five times");
    cut(ReqStoneRewardMsg::STONE_CUT_5);
}

// One of the two single cuts is enabled at a time. With 2 free cuts left, enable is false: the
// free button works, the paid one does not, and the mark in town shows. With 0 left it is the
// other way round. The button for five is not touched.
void NewAmazingStoneLayer::setBtnLotteryOnceEnabled(bool enable) {
    setEnabled("Button_LotteryOnce", enable);
    setEnabled("Button_FreeLottery", !enable);
    TownMarks::getInstance()->setMainTipShow(MAIN_UI_STONE, !enable);
}

// The last one that the server names stands above.
void NewAmazingStoneLayer::showLotteryResult(const RespStoneRewardShowMsg& reply) {
    setBtnLotteryOnceEnabled(reply.remainfreecount() == 0);
    std::vector<std::pair<std::string, const VItemData*>> winners;
    for (const vStoneGetShow& winner : reply.stonegetlist() | std::views::reverse) {
        const VItemData* stone = GameBagManager::getIndance()->getOneVItemData(winner.itemid());
        // The name is copied because the rows may be filled after the reply is gone. A winner
        // whose item is unknown gets no row.
        if (stone) winners.emplace_back(oneLine(winner.rolename()), stone);
    }
    // Counted before the call below: the order in which arguments are evaluated is not fixed, so a
    // size taken there might be that of the vector already moved from.
    const int count = static_cast<int>(winners.size());
    // The function owns the names but merely points to the item data, which must live as long as
    // the list can fill rows.
    winners_.show(count, [winners = std::move(winners)](Widget* row, int number) {
        const auto& [name, stone] = winners[static_cast<size_t>(number)];
        fillWinner(row, name, *stone);
    });
}
