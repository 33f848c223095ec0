/*
 * Shows what a sweep costs and turns the buttons into requests to the server. The numbers come
 * from the shared NewGameSweepData, which has to be filled before the screen is made and is
 * deleted when it closes. The last choice between one sweep and many stays in sweepsMany_, so that
 * the request can be repeated when the bag is full.
 */
#include "battle/campaign/SweepPreparation.h"

#include <algorithm>

#include "battle/campaign/CampaignTip.h"
#include "battle/campaign/NewGameSweepData.h"
#include "core/GameApi.h"
#include "generals/GeneralPictures.h"
#include "msg/KqMHurdle.pb.h"

using namespace engine;

SweepPreparation::SweepPreparation() : Screen("NewGameSweep") {
    constexpr int mostSweeps = 10;
    const NewGameSweepData& data = *NewGameSweepData::getInstance();
    // Zero attempts still count as possible: the buttons stay enabled and a tap brings the tip
    // from onAction. A negative number or missing stars switch the sweeps off and leave only the
    // attack.
    const bool possible = data.hasThreeStars && data.attemptsLeft >= 0;
    load("ui/NewVersionUI/NewGameSweep.json");
    setText("Label_Title", data.title);
    setText("Label_CostPhyPt", itostr(data.energy));
    setText("Label_RestTimes", itostr(data.attemptsLeft));
    setText("LabelAtlas_SweepJuan", itostr(data.tickets));
    // 25 attempts show as 10, and a negative number shows as 0.
    setText("LabelAtlas_SweepTimes", itostr(std::clamp(data.attemptsLeft, 0, mostSweeps)));
    setVisible("ImageView_RestTime", data.attemptsLeft >= 0 && data.attemptsLeft < mostSweeps);
    for (size_t i = 0; i < data.heads.size(); ++i) {
        const std::string number = itostr(static_cast<int>(i) + 1);
        setVisible("ImageView_Kuang" + number, data.heads[i] != 0);
        if (data.heads[i] == 0) continue;
        setPicture("ImageView_General" + number, numberedHead(data.heads[i]));
    }

    onClick("Button_Close", &SweepPreparation::close);
    onAction("ImageView_CleanUp", [this] { requestSweep(false); });
    onAction("ImageView_SweepTimes", [this] { requestSweep(true); });
    onAction("ImageView_Attack", [] {
        ReqBattleHurdleMsg request;
        request.set_hurdleid(NewGameSweepData::getInstance()->stage);
        GameApi::SendMsg(request);
    });
    if (!possible) {
        setEnabled("ImageView_CleanUp", false);
        setEnabled("ImageView_SweepTimes", false);
        setVisible("ImageView_SweepJuan", false);
        if (Widget* attack = widget("ImageView_Attack")) {
            attack->setPosition(attack->parent()->size().width / 2, attack->position().y);
        }
    }
    popUp();
}

// The attempts are looked up at the tap, not when the button is set up. Only exactly zero is held
// back, so an attack still goes out when the number is negative.
template <class Action>
void SweepPreparation::onAction(std::string_view button, Action action) {
    constexpr int noAttemptsLeft = 1202;
    onClick(button, [this, action](Widget*) {
        GameApi::playEffect(Sound::click);
        if (NewGameSweepData::getInstance()->attemptsLeft != 0) return action();
        CampaignTip::tell(this, GameApi::GetString(noAttemptsLeft));
    });
}

void SweepPreparation::requestSweep(bool many, bool despiteFullBag) {
    sweepsMany_ = many;
    ReqRaidHurdleMsg request;
    request.set_hurdleid(NewGameSweepData::getInstance()->stage);
    request.set_multiple(many ? 1 : 0);
    request.set_isforceraid(despiteFullBag);
    GameApi::SendMsg(request);
}

void SweepPreparation::addBagTip() {
    // Repeats the choice of the last request, now with isforceraid set.
    CampaignTip::ask(this, "", {this, [this] { requestSweep(sweepsMany_, true); }});
}

void SweepPreparation::closed() {
    NewGameSweepData::deleteSelf();
    Screen::closed();
}
