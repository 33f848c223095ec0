/*
 * Shows the sign-in calendar, one cell for each day of the sign-in table, with buttons for signing
 * in today and for making up for a missed day. The constructor builds the cells; updateData later
 * marks and scrolls them. A day here is a number of sign-ins, and it serves as the tag of the cell
 * and as the key of the table row. The buttons only send requests. popBox is static and needs no
 * open calendar.
 */
#include "activity/signin/NewGameSingIn.h"

#include "core/GameApi.h"
#include "core/TownMarks.h"
#include "data/ActivityRows.h"
#include "data/CLoadXml.h"
#include "data/GeneralRows.h"
#include "engine/ui/ScrollView.h"
#include "items/RewardArrival.h"
#include "msg/KqMAttendence.pb.h"

using namespace engine;

namespace {

constexpr int columns = 5;

void signIn(ReqAttendenceMsg::AttendenceType type) {
    GameApi::playEffect(Sound::click);
    ReqAttendenceMsg request;
    request.set_attendencetype(type);
    GameApi::SendMsg(request);
}

}  // namespace

std::vector<Reward> NewGameSingIn::rewardsOf(int day) {
    const SIGNIN_DATE* row = CLoadXml::GetXml()->GetSignInDate(day);
    std::vector<Reward> rewards;
    // The order matters twice: popBox tells the rewards in it, and the cell shows the last one. A
    // day without a table row gives an empty list.
    if (row && row->data2 != 0) rewards.push_back({Reward::item, row->data2, row->data3});
    if (row && row->data5 != 0) rewards.push_back({Reward::souls, row->data5, row->data6});
    if (row && row->data4 != 0) rewards.push_back({Reward::gold, 0, row->data4});
    return rewards;
}

NewGameSingIn::NewGameSingIn() : DailyScreen("NewGameSingIn", "ReqAttendenceInfoMsg") {
    // Stopped while the calendar is open; onClose starts it again.
    TownMarks::getInstance()->setMainTipAniPlay(MAIN_UI_SIGN_IN, false);
    load("ui/NewVersionUI/NewSignIn.json");
    onClick("Button_close", &NewGameSingIn::onClose);
    onClick("Button_Today", &NewGameSingIn::onReceive_Today);
    onClick("Button_Yesterday", &NewGameSingIn::onReceive_Yesterday);
    initUIScrollView();
    popUp();
}

void NewGameSingIn::initUIScrollView() {
    auto list = widget<ScrollView>("ScrollView_List");
    Ref<Widget> model = layouts::load("ui/NewVersionUI/NewSignIn_Cell.json");
    if (!list || !model) return;
    for (int day = 1; day <= CLoadXml::GetXml()->GetSignInSize(); ++day) {
        Ref<Widget> cell = model->clone();
        // updateData and onShowView both take the day from this tag.
        cell->setTag(day);
        cell->setName("NewSignIn_Cell_" + itostr(day));
        cell->setTouchEnabled(true);
        cell->onClick(this, &NewGameSingIn::onShowView);
        engine::setText(cell, "Label_Month", itostr(day));
        // Only the last reward is shown: gold if the day has any, otherwise souls, otherwise the
        // item. A tap on the cell goes through all of them.
        if (const auto rewards = rewardsOf(day); !rewards.empty()) rewards.back().showIn(cell);
        list->addChild(cell);
    }
    list->layOut(columns);
    clip(list, 3);
}

// ---- What the server says

void NewGameSingIn::updateData(int attendenceTimes, int surplusTimes) {
    setText("Label_AddNumber", itostr(attendenceTimes));
    setText("Label_SurplusNumber", itostr(surplusTimes));
    setUsable(root(), "Button_Yesterday", surplusTimes != 0);
    auto list = widget<ScrollView>("ScrollView_List");
    if (!list) return;
    for (const auto& cell : list->children()) {
        // After 7 sign-ins the cells 1 to 7 are marked.
        engine::setVisible(cell, "ImageView_Config", cell->tag() <= attendenceTimes);
    }
    // The line of the next day is the second that shows.
    if (const Node* next = list->childWithTag(attendenceTimes + 1)) {
        // In a list 500 high with lines of 100, a next day at y 100 gives 500 - 100 - 200 = 200,
        // which leaves one line above it. After the last day no cell has the tag, and the list
        // isn't scrolled.
        const Rect place = next->bounds();
        list->scrollTo({0, list->size().height - place.y - 2 * place.height});
    }
}

void NewGameSingIn::updateMonth(int month) {
    setPicture("ImageView_Month", GameApi::GetString("ui/NewVersionUI/Common/New_SignIn_%d.png", month));
}

void NewGameSingIn::setButtonState(bool on) { setUsable(root(), "Button_Today", on); }

void NewGameSingIn::popBox(int day) {
    constexpr int gotItem = 166, gotSouls = 923;
    for (const Reward& reward : rewardsOf(day)) {
        RewardArrival::show(reward);
        // Needed only for souls; a general that the table doesn't know is told with an empty name.
        const GEN_ID_CONFIG* general = CLoadXml::GetXml()->GetGenIDConfig(reward.id);
        switch (reward.kind) {
            case Reward::item: GameApi::SendError(gotItem, reward.name(), reward.count); break;
            case Reward::souls:
                GameApi::SendError(gotSouls, general ? general->data2 : "", reward.count);
                break;
            default: GameApi::SendError(reward.gained());
        }
    }
}

// ---- Buttons

void NewGameSingIn::onReceive_Today() { signIn(ReqAttendenceMsg::ATTENDENCE); }
void NewGameSingIn::onReceive_Yesterday() { signIn(ReqAttendenceMsg::REISSUE_ATTENDENCE); }

void NewGameSingIn::onShowView(Widget* cell) {
    for (const Reward& reward : rewardsOf(cell->tag())) {
        // A reward that has no tip adds nothing.
        if (Ref<Node> tip = reward.tip()) addChild(tip, 5);
    }
}

void NewGameSingIn::onClose() {
    TownMarks::getInstance()->setMainTipAniPlay(MAIN_UI_SIGN_IN, true);
    dismiss();
}
