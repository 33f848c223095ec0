/*
 * Lists the rewards of the guild battle and asks the server for all of them with one button. The
 * constructor fills the list through show, which can be called again with other rewards. The
 * button and a reconnect only send requests; they change nothing on the screen themselves.
 */
#include "guild/battle/NewGuildGetAwardLayer.h"

#include "data/CLoadXml.h"
#include "data/TownRows.h"
#include "engine/ui/Layout.h"

using namespace engine;

namespace {

// "2015-03-08 20:30:00" without year and seconds.
std::string shortDate(const std::string& date) {
    // In the example the first dash is at 4 and the last colon at 16, so 11 characters from 5 on
    // give "03-08 20:30". Without a dash the text starts at 0; without a colon behind the start it
    // runs to its end.
    const size_t year = date.find('-'), seconds = date.rfind(':');
    const size_t start = year == date.npos ? 0 : year + 1;
    return date.substr(start, seconds == date.npos || seconds < start ? date.npos : seconds - start);
}

void fillReward(Widget* row, const VGuildReward& reward) {
    const bool won = reward.ispass();
    setText(row, "Label_Time", shortDate(reward.date()));
    setPicture(row, "ImageView_isPass",
               won ? "ui/NewVersionUI/Common/new_juntuanzhanchang_tongguan_text.png"
                   : "ui/NewVersionUI/Common/new_juntuanzhanchang_weitongguan_text.png");
    const GuildBattle* stage = CLoadXml::GetXml()->getGuildBattleById(reward.hurdleid());
    // A stage that the table does not know shows neither coins nor exploit. Exploit is also hidden
    // for a stage not won, which has its own sum of coins in data12.
    setVisible(row, "ImageView_Coin", stage);
    setVisible(row, "ImageView_Exploit", stage && won);
    setVisible(row, "Label_Exploit", stage && won);
    if (!stage) return;
    setText(row, "Label_LevelName", stage->data2);
    setText(row, "Label_Coin", itostr(won ? stage->data10 : stage->data12));
    setText(row, "Label_Exploit", itostr(stage->data11));
}

}  // namespace

NewGuildGetAwardLayer::NewGuildGetAwardLayer(const Rewards& rewards)
    : GuildPopup("NewGuildGetAwardLayer", "NewGuildBattleEntryLayer"),
      list_(load("ui/NewVersionUI/NewGuildBattleLayer_GetAward.json"), "ScrollView_AwardList",
            "ui/NewVersionUI/NewGuildBattleLayer_AwardItem.json") {
    show(rewards);
    onClick("Button_GetAll", &NewGuildGetAwardLayer::onBtnGetAll);
    onClick("Button_Close", &NewGuildGetAwardLayer::onBtnClose);
    popUp();
}

void NewGuildGetAwardLayer::show(const Rewards& rewards) {
    setVisible("Label_NoAwards", rewards.empty());
    engine::setUsable(root(), "Button_GetAll", !rewards.empty());
    // The lambda holds its own copy, so filling a row does not depend on the caller's message
    // still being there.
    list_.show(rewards.size(), [rewards](Widget* row, int number) { fillReward(row, rewards[number]); });
}

void NewGuildGetAwardLayer::reconnected() { GameApi::SendMsg("ReqBattleGuildRewardInfoMsg"); }

void NewGuildGetAwardLayer::onBtnGetAll() {
    GameApi::playEffect(Sound::click);
    GameApi::SendMsg("ReqBattleGuildRewardMsg");
}
