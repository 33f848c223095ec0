/*
 * Lists the latest prizes of the lucky lottery, up to twenty. The screen opens without rows;
 * whoever opens it also sends the request, and the reply fills the list. A reconnect asks again,
 * so the list may be filled more than once.
 */
#include "shop/lottery/NewAwardRecordLayer.h"

#include <algorithm>

#include "core/GameApi.h"
#include "core/Quality.h"
#include "core/widgets/ScrollMark.h"
#include "data/CLoadXml.h"
#include "data/ItemRows.h"
#include "data/ShopRows.h"
#include "engine/ui/Label.h"
#include "items/GameBagManager.h"
#include "msg/KqMLotteryDraw.pb.h"

using namespace engine;

NewAwardRecordLayer::NewAwardRecordLayer() : Screen("NewAwardRecordLayer") {
    load("ui/NewVersionUI/NewLuckyLottery_Pop.json");
    onClick("Panel_Get_Board", &NewAwardRecordLayer::OnCloseButton);
    onClick("Button_Close", &NewAwardRecordLayer::OnCloseButton);
    popUp();
}

void NewAwardRecordLayer::onInitAwardRecordDataView(const RespLotteryListMsg& reply) {
    constexpr int most = 20;
    auto list = widget<ScrollView>("ScrollView_GetReward");
    if (!list) return;
    // A later reply replaces the rows instead of adding to them.
    list->removeAllChildren();
    const auto& prizes = CLoadXml::GetXml()->GetLucky();
    const int count = reply.lotterylist_size();
    constexpr int rowsInView = 6;  // rows are called by their place from below
    // Numbers start at the top and fall. With 3 prizes they are 6, 5 and 4; with 25 they run from
    // 20 down to 1.
    int place = std::clamp(count, rowsInView, most);
    // Walks back from the end of the reply. Of 25 entries it takes 24 down to 5 and leaves the
    // five oldest.
    for (int i = count - 1; i >= std::max(count - most, 0); --i) {
        const auto prize = prizes.find(reply.lotterylist(i));
        const VItemData* item = prize == prizes.end()
                                    ? nullptr
                                    : GameBagManager::getIndance()->getOneVItemData(prize->second.data2);
        Ref<Widget> row = item ? layouts::load("ui/NewVersionUI/NewLuckyLottery_PerGet.json") : nullptr;
        // A prize missing from the tables is passed over before place is lowered, so the names of
        // the rows have no gap between them.
        if (!row) continue;
        row->setName("PrivateChatItem_" + itostr(place--));
        engine::setText(row, "Label_Prop_Text", item->name);
        engine::setText(row, "Label_Num", itostr(prize->second.data3));
        if (auto name = dynamic_cast<Label*>(engine::widget(row, "Label_Prop_Text"))) {
            name->setColor(QualityNameColor(item->quality));
        }
        list->addChild(row);
    }
    // Looks at the rows rather than at count, so it also shows when no entry could be resolved.
    setVisible("Label_Nothing", list->children().empty());
    list->layOut();
    list->scrollToTop();
    clip(list, 3);
    followScrolling(list, widget("ImageView_KK"));
}

void NewAwardRecordLayer::reconnected() { GameApi::SendMsg("ReqLotteryListMsg"); }

void NewAwardRecordLayer::OnCloseButton() { dismiss(); }
