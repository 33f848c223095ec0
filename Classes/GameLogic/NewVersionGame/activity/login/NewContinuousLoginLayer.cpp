/*
 * Lists the gifts for seven days of logging in and lets the player take those that wait. InitData
 * builds the rows from the configuration and then lays the server's state of each day over them. A
 * press sends the day to the server, and after the reply RespRecContinueLogin marks the remembered
 * day as taken. Rows are found again by the name that rowName makes from the day.
 */
#include "activity/login/NewContinuousLoginLayer.h"

#include <algorithm>

#include "core/GameApi.h"
#include "data/ActivityRows.h"
#include "data/CLoadXml.h"
#include "engine/base/Log.h"
#include "engine/ui/ScrollView.h"
#include "items/GameTipsManager.h"
#include "items/NewEquipTipLayer.h"
#include "items/Reward.h"
#include "msg/KqMContinueLogin.pb.h"

using namespace engine;

namespace {

constexpr int days = 7;
// The value unknown is used only on this side, for a row whose state hasn't been set yet.
enum State { unknown = -1, waits = 0, taken = 1, ahead = 2 };  // of a day, as the server sends it

// The third gift is an item or a general's souls.
Reward thirdGift(const ContinuousLogin& row) {
    // The souls in data5 count only when data4 holds no item. With neither, an empty Reward is
    // returned.
    std::vector<Reward> gifts = Reward::list(Reward::item, row.data4);
    if (gifts.empty()) gifts = Reward::list(Reward::souls, row.data5);
    return gifts.empty() ? Reward{} : gifts.front();
}

std::string rowName(int day) { return "NewContinuousLoginItem_" + itostr(day); }

// At most one of the three is enabled, and none for unknown or a state not listed here.
void mark(Node* row, int state) {
    setEnabled(row, "Button_Get", state == waits);
    setEnabled(row, "ImageView_Have_Got", state == taken);
    setEnabled(row, "ImageView_Not_Reach", state == ahead);
}

void fill(Widget* row, int day) {
    setPicture(row, "ImageView_Title",
               GameApi::GetString("ui/NewVersionUI/Common/new_lianxudenglu_tianshu_%d.png", day));
    // A day without a row in the configuration keeps the texts and pictures of the layout.
    if (const ContinuousLogin* gifts = CLoadXml::GetXml()->getContinuousLogin(day)) {
        setText(widget(row, "ImageView_Gift_1"), "Label_Num", "x" + itostr(gifts->data2));
        setText(widget(row, "ImageView_Gift_2"), "Label_Num", "x" + itostr(gifts->data3));
        thirdGift(*gifts).showIn(widget(row, "ImageView_Gift_3"));
    }
    setVisible(row, "ImageView_Keep", day == days);
    mark(row, unknown);
}

}  // namespace

NewContinuousLoginLayer::NewContinuousLoginLayer()
    : DailyScreen("NewContinuousLoginLayer", "ReqOpenContinueLoginUIMsg") {
    load("ui/NewVersionUI/NewContinuousLoginLayer.json");
    onClick("Button_Close", &NewContinuousLoginLayer::OnClose);
    onClick("Button_Detail", &NewContinuousLoginLayer::OnDetail);
    popUp();
}

// Days already taken or still ahead don't count. The handler of the reply uses this to decide
// whether to open the screen.
bool NewContinuousLoginLayer::hasGift(const RespOpenContinueLoginUIMsg& reply) {
    return std::ranges::any_of(reply.vcontinuelogins(),
                               [](const VContinueLogin& day) { return day.state() == waits; });
}

void NewContinuousLoginLayer::InitData(const RespOpenContinueLoginUIMsg& reply) {
    LOG_DEBUG("NewContinuousLoginLayer::InitData");
    auto list = widget<ScrollView>("ScrollView_List");
    Ref<Widget> model = layouts::load("ui/NewVersionUI/NewContinuousLoginItem.json");
    // Checked before the old rows are removed, so a failed load leaves the list as it was.
    if (!list || !model) return;
    list->removeAllChildren();
    for (int day = 1; day <= days; ++day) {
        Ref<Widget> row = model->clone();
        row->setName(rowName(day));
        fill(row, day);
        if (Widget* button = engine::widget(row, "Button_Get")) {
            // The tag tells ReqRecContinueLogin which day was pressed.
            button->setTag(day);
            button->onClick(this, &NewContinuousLoginLayer::ReqRecContinueLogin);
        }
        list->addChild(row);
    }
    list->layOut();

    int lastWaiting = 1;
    // The rows must exist by now, as ProgressListItem looks them up by name. Days that the reply
    // leaves out stay unmarked.
    for (const VContinueLogin& day : reply.vcontinuelogins()) {
        ProgressListItem(day.days(), day.state());
        if (day.state() == waits) lastWaiting = std::max(lastWaiting, day.days());
    }
    // The list scrolls towards the latest day that waits, in steps of 25 percent. Day 5 gives (5 -
    // 2) * 25 = 75; days 1 and 2 give 0, as does a list where nothing waits, and days 6 and 7 both
    // give 100.
    const auto percent = static_cast<float>(std::clamp(lastWaiting - 2, 0, 4) * 25);
    LOG_DEBUG("m_iMaxDay = %d, fPercent = %f", lastWaiting, percent);
    list->scrollToPercent(percent, 0.2f, false);
}

void NewContinuousLoginLayer::ProgressListItem(int day, int state) {
    Node* list = widget("ScrollView_List");
    // A day that has no row, such as 8, is passed over.
    if (Node* row = list ? list->child(rowName(day)) : nullptr) mark(row, state);
}

// ---- Buttons

void NewContinuousLoginLayer::ReqRecContinueLogin(Widget* button) {
    LOG_DEBUG("NewContinuousLoginLayer::ReqRecContinueLogin");
    // askedDay_ holds one day only, so a second request has to wait for the reply; otherwise the
    // wrong row would be marked.
    if (GameApi::awaitsReply("ReqRecContinueLoginMsg")) return;
    GameApi::playEffect(Sound::click);
    askedDay_ = button->tag();
    LOG_DEBUG("iTag = %d", askedDay_);
    ReqRecContinueLoginMsg request;
    request.set_days(askedDay_);
    GameApi::SendMsg(request);
}

void NewContinuousLoginLayer::OnDetail() {
    LOG_DEBUG("NewContinuousLoginLayer::OnDetail");
    GameApi::playEffect(Sound::click);
    // The item shown is set in the configuration and doesn't depend on any day's row.
    const int item =
        strtoi(CLoadXml::GetXml()->GetGlobalVariablesConfigt("First_successive_login_awards_item"));
    auto tip = GameTipsManager::getTipsManager()->getItemTipsLayer(item);
    if (!tip) return;
    tip->setMidPosition();
    addChild(tip, 10);
}

void NewContinuousLoginLayer::OnClose() { dismiss(); }

// ---- Reply

void NewContinuousLoginLayer::RespRecContinueLogin() {
    LOG_DEBUG("NewContinuousLoginLayer::RespRecContinueLogin");
    // The handler passes no day along, so the row is found through askedDay_. Only this row
    // changes; the list is neither rebuilt nor scrolled.
    ProgressListItem(askedDay_, taken);
}
