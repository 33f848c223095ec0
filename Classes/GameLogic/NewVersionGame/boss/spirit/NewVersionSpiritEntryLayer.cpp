/*
 * Shows the wait for the next period, the outcome of the last one and, on request, a ranking of
 * the damage. The time the wait ends is fixed once in the constructor, and a timer compares it
 * with the game clock every second. When it is reached, the screen removes itself and asks the
 * server again, whose reply leads either to a new screen of this kind or on to the hall. The
 * ranking is a screen of its own, laid over this one when its reply arrives.
 */
#include "boss/spirit/NewVersionSpiritEntryLayer.h"

#include <algorithm>
#include <cmath>
#include <sstream>

#include "boss/spirit/BossFigure.h"
#include "core/GameApi.h"
#include "core/GamePlayer.h"
#include "core/NewDateAndTimeUtil.h"
#include "core/Quality.h"
#include "core/widgets/Line.h"
#include "data/CLoadXml.h"
#include "data/TownRows.h"
#include "engine/ui/Label.h"
#include "engine/ui/ScrollView.h"
#include "msg/KqMSoulsBattle.pb.h"

using namespace engine;

// The stream's default format turns to exponents for large values: 1234567 becomes 1.23457e+06.
// The percentages made below stay far from that.
std::string ftostr(float value) {
    std::ostringstream text;
    text << value;
    return text.str();
}

namespace {

// When the countdown ends. The server's answer counts; without one the hours of the table do.
long openingTime(const SoulTodayStatus& today) {
    constexpr long day = 24 * 3600, shortly = 2, minute = 60;
    const long now = GamePlayer::GameTime();
    // Its clock may be a little behind ours: then it is asked again soon.
    if (today.nextopensec() > now - minute) return std::max<long>(today.nextopensec(), now + shortly);
    // Reached when the server's time is a minute or more in the past, as it is when the field is
    // 0. An hour of the table that has already gone by today is taken for tomorrow; without a row
    // the wait becomes a full day.
    const SpiritInfo* period = CLoadXml::GetXml()->getSpiritInfoById(today.soulid());
    const long opens = period ? NewDateAndTimeUtil::parseTime(period->data8) : now;
    return opens > now ? opens : opens + day;
}

// In percent, to the hundredth.
std::string share(int damage, int total) {
    if (total <= 0) return "0";
    // The damage becomes a float before it is multiplied, so a large number can't overflow an int.
    // 1 of 3 is rounded to 33.33; 1 of 20000 is 0.005 and shows as "<0.01", so that a small share
    // doesn't look like none.
    const float percent = static_cast<float>(damage) * 100 / static_cast<float>(total);
    constexpr float least = 0.01f;
    if (damage > 0 && percent < least) return "<0.01";
    return ftostr(std::round(percent * 100) / 100);
}

// Sets a widget to the left of the next one by that one's width: with the next at 200 and 50 wide,
// it goes to 150.
void placeBefore(Widget* widget, const Widget* next) {
    if (widget && next) widget->setPosition(next->position() - Vec2{next->size().width, 0});
}

// The ranking of the last period's damage.
class SoulRanking : public Screen {
  public:
    // The total is kept before the body runs, because the player's own share and that of each row
    // are worked out from it. The row layout is loaded once and copied for each entry.
    explicit SoulRanking(const RespSoulsRankMsg& reply)
        : Screen("SoulRanking"), total_(reply.soultotalsoldier()) {
        load("ui/NewVersionUI/NewWorldBossBattleLayer_2.json");
        onClick("Button_Sure", [this](Widget*) { dismiss(); });
        setText("LabelAtlas_MyRank", itostr(reply.myrank()));
        setText("Label_89", itostr(reply.mykillsoldiernum()));
        setText("Label_Number", share(reply.mykillsoldiernum(), total_));
        // From right to left, and only after the texts are set: each position depends on the one
        // to its right and on the width its text has given it.
        placeBefore(widget("Label_311"), widget("Label_Number"));
        placeBefore(widget("Label_89"), widget("Label_311"));
        auto list = widget<ScrollView>("ScrollView_52");
        Ref<Widget> pattern = layouts::load("ui/NewVersionUI/NewWorldBossBattleLayer_4.json");
        if (list && pattern) {
            for (const SoulRank& entry : reply.ranklist()) list->addChild(row(*pattern, entry));
            list->layOut();
            list->scrollToTop();
        }
        popUp();
    }

  private:
    Ref<Widget> row(const Widget& pattern, const SoulRank& entry) const {
        Ref<Widget> row = pattern.clone();
        // The first three ranks keep the colours of the layout.
        if (Widget* rank = engine::widget(row, "LabelAtlas_Rank"); rank && entry.rank() > 3) {
            rank->setTint(inkColor);
        }
        engine::setText(row, "LabelAtlas_Rank", itostr(entry.rank()));
        setLine(row, "Label_Name", entry.rolename());
        engine::setText(row, "Label_HitNum", itostr(entry.killsoldiernum()));
        engine::setText(row, "Label_Percent", share(entry.killsoldiernum(), total_));
        // The same chain as for the player's own line, again after the texts.
        placeBefore(engine::widget(row, "Label_126"), engine::widget(row, "Label_Percent"));
        placeBefore(engine::widget(row, "Label_HitNum"), engine::widget(row, "Label_126"));
        const bool isVip = entry.viplevel() >= 1;
        engine::setVisible(row, "ImageView_VIP", isVip);
        engine::setVisible(row, "LabelAtlas_VipNum", isVip);
        engine::setText(row, "LabelAtlas_VipNum", itostr(entry.viplevel()));
        return row;
    }

    const int total_;
};

}  // namespace

NewVersionSpiritEntryLayer::NewVersionSpiritEntryLayer(const RespShowSoulChallengeMsg& reply)
    : Screen("NewVersionSpiritEntryLayer"), opensAt_(openingTime(reply.soultodaystatus())) {
    load("ui/NewVersionUI/NewWorldBossBattleLayer_1.json");
    onClick("Button_Close", &NewVersionSpiritEntryLayer::onBtnClose);
    onClick("Button_Harm", &NewVersionSpiritEntryLayer::onTouchHarmRank);
    constexpr float firstBossScale = 0.73f;
    bosses::show(root(), bosses::sideOf(reply.soultodaystatus().soulid()), firstBossScale);

    // Before the first period of the day there is nothing to look back on.
    const bool isFirst = reply.soultodaystatus().status() == SoulTodayStatus::WAIT_FOR_FIRST_OPEN;
    const KillBossRecord& record = reply.lastkillrecord();
    // Both a name and a reward are needed. If either is missing, the last period counts as one the
    // boss survived.
    const bool wasKilled = !record.killerrolename().empty() && record.killrewardcoin() > 0;
    // Just one of the three pictures shows: the one for the first period, the last blow or the
    // survival.
    setVisible("ImageView_27", isFirst);
    setVisible("Button_Harm", !isFirst);
    setVisible("ImageView_LastHit", !isFirst && wasKilled);
    setVisible("ImageView_NoSucceed", !isFirst && !wasKilled);
    setLine(root(), "Label_PlayerName", record.killerrolename());
    setText("Label_48", itostr(record.killrewardcoin()));

    // Shown at once, so that the layout's placeholder time isn't seen until the first tick.
    bosses::showTime(root(), opensAt_ - GamePlayer::GameTime());
    every("remain time", 1, [this] { updateRemainTime(); });
    popUp();
}

void NewVersionSpiritEntryLayer::entered() {
    Screen::entered();
    // The finger that led here may still be tapping.
    constexpr float moment = 0.2f;
    ui()->setTouchOn(false);
    after("touchable", moment, [this] { ui()->setTouchOn(true); });
}

void NewVersionSpiritEntryLayer::updateRemainTime() {
    const long left = opensAt_ - GamePlayer::GameTime();
    // The removal may release the last hold on this object, so only a static call that needs no
    // member follows it.
    if (left > 0) return bosses::showTime(root(), left);
    removeFromParent();
    GameApi::SendMsg("ReqShowSoulChallengeMsg");
}

// ---- Buttons

void NewVersionSpiritEntryLayer::onTouchHarmRank() {
    GameApi::playEffect(Sound::click);
    GameApi::SendMsg("ReqSoulsRankMsg");
}

void NewVersionSpiritEntryLayer::onBtnClose() { dismiss(); }

// ---- Replies

void NewVersionSpiritEntryLayer::showRanking(const RespSoulsRankMsg& reply) {
    // An empty ranking opens nothing, and a second reply doesn't lay another ranking over the open
    // one. The name looked up here has to match the one SoulRanking gives to its base class.
    if (reply.ranklist().empty() || GamePlayer::GetPlayer()->GetRegisterLayer("SoulRanking")) return;
    GameApi::playEffect(Sound::opening);
    addChild(make<SoulRanking>(reply), 2);
}
