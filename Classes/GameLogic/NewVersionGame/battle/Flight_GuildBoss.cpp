#include "battle/Flight_GuildBoss.h"

#include <cstdio>
#include <cstdlib>

#include "battle/FlightGui.h"
#include "core/GameApi.h"
#include "core/GamePlayer.h"
#include "data/CLoadXml.h"
#include "data/GeneralRows.h"
#include "engine/scene/Action.h"
#include "msg/KqMSelectInitGeneral.pb.h"

using namespace engine;

namespace {

constexpr int afterFight = 3, lastText = 6;  // the first line after the battle, and the last of all
constexpr int boss = 5;

// By line: the boss, or the player's first general.
constexpr bool bossSpeaks[] = {true, false, true, false, true, false};

const GEN_ID_CONFIG* firstGeneral() {
    return CLoadXml::GetXml()->GetGenIDConfig(GamePlayer::GetPlayer()->pendingInitGeneral()->generalid());
}

void beckon(Widget* box) {
    Widget* sign = widget(box, "ImageView_Continue");
    if (!sign) return;
    sign->setVisible(true);
    sign->run(repeatForever(blink(2, 3)));
}

}  // namespace

Flight_GuildBoss::Flight_GuildBoss() : Screen("Flight_GuildBoss") { playSayIndex(); }

// The box is built with the old index_, which is raised afterwards. While a line is on show,
// OnContinue therefore sees the number of the next one.
void Flight_GuildBoss::playSayIndex() {
    if (index_ == 0 || index_ == afterFight) GameApi::playEffect(Sound::opening);
    if (!box_ && index_ <= lastText) {
        const std::string name = "NewGuideBoss_" + itostr(index_);
        box_ = load("ui/NewVersionGuideV1/" + name + ".json");
        box_->setName(name);
        index_ < lastText ? say() : showText();
    }
    ++index_;
}

// The boss's picture and name are the default, and also stay when the general's row is missing.
// index_ must be below lastText here, as bossSpeaks has no entry for the closing text.
void Flight_GuildBoss::say() {
    box_->onClick(this, &Flight_GuildBoss::OnContinue);
    beckon(box_);
    std::string image = itostr(boss);
    int nameNumber = boss;
    if (bossSpeaks[index_]) {
        // A negative width mirrors the portrait.
        if (Widget* head = engine::widget(box_, "ImageView_HeadIcon")) head->setScale(-1, 1);
    } else if (const GEN_ID_CONFIG* general = firstGeneral()) {
        image = general->data6;
        nameNumber = std::atoi(general->data5.c_str());
    }
    char name[32];
    // The number is padded to three digits: 5 becomes name005.png.
    std::snprintf(name, sizeof name, "name%03d.png", nameNumber);
    engine::setPicture(box_, "ImageView_HeadIcon", "ui/NewVersionUI/general/image/" + image + ".png");
    engine::setPicture(box_, "ImageView_Name", std::string("ui/NewVersionUI/general/Name/") + name);
}

void Flight_GuildBoss::showText() {
    const GEN_ID_CONFIG* general = firstGeneral();
    engine::setText(box_, "Label_generals", general ? general->data2 : "");
    engine::setText(box_, "Label_name", GamePlayer::GetPlayer()->pendingInitGeneral()->name());
    for (int i = 1; i <= 4; ++i) {
        Widget* line = engine::widget(box_, "ImageView_text" + itostr(i));
        if (!line) continue;
        line->setOpacity(0);
        // The lines start at 0, 1, 2 and 3 and take 1 each to appear, so the last is done at 4,
        // when showTextEnd is due. Until then the box has no click handler and cannot be tapped
        // away.
        line->run(sequence({delay(static_cast<float>(i - 1)), fadeIn(1)}));
    }
    after("text", 4, [this] { showTextEnd(); });
}

void Flight_GuildBoss::showTextEnd() {
    box_->onClick(this, &Flight_GuildBoss::OnContinue);
    beckon(box_);
}

void Flight_GuildBoss::OnContinue() {
    // box_ has to be null before playSayIndex runs, or that would take the old line for an open
    // one and skip the next.
    std::exchange(box_, nullptr)->parent()->removeFromParent();
    if (index_ == afterFight) return;  // the battle goes on
    if (index_ <= lastText) return playSayIndex();
    GameApi::playEffect(Sound::closing);
    if (auto hud = findScreen<FlightGui>()) hud->onExitFlight();
}
