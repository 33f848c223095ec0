/*
 * Fills a screen with a boss's picture and strength and the player's lineup, and turns its buttons
 * into requests to the server. The constructor finds the boss through the period's table row and
 * does the first drawing; later the replies come in through refreshInspireData, hideClearCDBtn and
 * showRecount. The rest after a battle is not counted down in a member: update works it out from
 * the time that SpiritManager keeps and the game clock. A battle is asked for in two steps, first
 * the choice of the lineup, then the request from its callback.
 */
#include "boss/spirit/NewChallengeFieldLayer.h"

#include "battle/FlightManager.h"
#include "battle/NewGeneralsArray.h"
#include "boss/SpiritManager.h"
#include "core/GameApi.h"
#include "core/GamePlayer.h"
#include "core/widgets/Line.h"
#include "data/BattleRows.h"
#include "data/CLoadXml.h"
#include "data/ShopRows.h"
#include "data/TownRows.h"
#include "engine/scene/Action.h"
#include "engine/ui/ScrollView.h"
#include "generals/GeneralManager.h"
#include "generals/GeneralPictures.h"
#include "vo/KqVGenPos.pb.h"
#include "vo/KqVRole.pb.h"

using namespace engine;

namespace {

constexpr int restAfterBattle = 60;
constexpr float recountSeconds = 0.6f;

}  // namespace

NewChallengeFieldLayer::NewChallengeFieldLayer(const SpiritData& data) : Screen("NewChallengeFieldLayer") {
    Widget* field = load("ui/NewVersionUI/NewSpiritChallengeLayer_Field.json", Margins::covered, 3);
    field->onClick(this, [this](Widget*) { hideRecount(); });
    onClick("Button_Close", [this](Widget*) { removeFromParent(); });
    onClick("Button_Challenge", &NewChallengeFieldLayer::onChallenge);
    onClick("Button_RemoveCD", [](Widget*) { GameApi::SendMsg("ReqSoulClearCD"); });
    onClick("Button_Recount", [](Widget*) { GameApi::SendMsg("ReqSoulsRankMsg"); });
    onClick("ImageView_GoldInspire1", [this](Widget*) { encourage(ReqSoulEncourage::COST_GOLD); });
    onClick("ImageView_CoinInspire1", [this](Widget*) { encourage(ReqSoulEncourage::COST_COIN); });
    // Scaled to nothing rather than made invisible, because showRecount opens the list by growing
    // it and hideRecount reads the scale to see whether it is open.
    if (Widget* recount = widget("ImageView_ListBg")) recount->setScale(0);

    const SpiritInfo* period = CLoadXml::GetXml()->getSpiritInfoById(data.soulId);
    // Either lookup may find nothing. The boss's part then keeps what the layout has, while the
    // rest of the screen is still filled.
    const Monster* boss =
        period ? FlightManager::getFlightManagerIndance()->getOneBossData(period->data3) : nullptr;
    if (boss) showBoss(data, *boss);
    refreshInspireData(data.inspireAttAdd, data.inspireDefAdd);
    showLineup();
    // The stored copy is the one that later replies change before they pass the new figures back
    // to this screen.
    SpiritManager::getSpiritManager()->saveCurData(data);

    const VIP_Level* vip = CLoadXml::GetXml()->GetVipLevel(GamePlayer::GetPlayer()->GetRole()->viplevel());
    if (vip && vip->data8 == 1) {
        hideClearCDBtn();
    } else {
        // The updates start before the direct call, because update(0) may find the rest over and
        // stop them again.
        startUpdate();
        update(0);
    }
    popUp();
}

// ---- What shows

void NewChallengeFieldLayer::showBoss(const SpiritData& data, const Monster& boss) {
    const std::string pictures = "ui/NewVersionUI/";
    setPicture("ImageView_Job", pictures + "Common/job_" + itostr(boss.data4) + ".png");
    setPicture("ImageView_GenPic6", numberedHead(boss.data5));
    setText("Label_SpiritInfo", boss.data2 + "  LV" + itostr(boss.data9));
    setText("Label_Soldier", itostr(data.soulCurSoldier) + "/" + itostr(boss.data12));
    // The full strength is the table's. A row with 0 gives an empty bar instead of a division by
    // zero. The factor 100. makes the sum a double: 250 of 1000 gives 25, and a large count can't
    // overflow an int.
    const double share = boss.data12 > 0 ? 100. * data.soulCurSoldier / boss.data12 : 0;
    setPercent("LoadingBar_CurForce", static_cast<float>(share));
}

void NewChallengeFieldLayer::showLineup() {
    for (int place = 1; place <= 5; ++place) {
        const VGeneralPos* taken = GeneralManager::getInstance()->GetGenPos(place);
        const std::string name = "ImageView_GenPic" + itostr(place);
        setVisible(name, taken && taken->genid() > 0);
        if (!taken || taken->genid() <= 0) continue;
        setPicture(name, headPicture(taken->genid()));
        Widget *picture = widget(name), *frame = widget("ImageView_GenPos" + itostr(place));
        if (picture && frame && picture->size().height > 0) {
            // Fits the head to nine tenths of the frame's height: a frame of 100 and a picture of
            // 120 give 0.9 * 100 / 120 = 0.75. A picture without height is left alone, since it
            // would divide by zero.
            picture->setScale(0.9f * frame->size().height / picture->size().height);
        }
    }
}

void NewChallengeFieldLayer::refreshInspireData(int attack, int defence) {
    constexpr int inspired = 643;
    setText("Label_AttrStrong", GameApi::GetString(inspired, attack, defence));
}

void NewChallengeFieldLayer::hideClearCDBtn() {
    stopUpdate();
    setVisible("Button_RemoveCD", false);
    setVisible("ImageView_ColdDown", false);
}

void NewChallengeFieldLayer::update(float) {
    constexpr int resting = 653;
    const long last = SpiritManager::getSpiritManager()->getLastTime();
    const long left = last + restAfterBattle - GamePlayer::GameTime();
    // A last time of 0 means that no battle is on record. With a battle at 1000, the clock at 1045
    // leaves 15 seconds; at 1060 the label keeps its last text, and from 1061 on the button goes
    // and the updates stop.
    if (last == 0 || left < 0) return hideClearCDBtn();
    if (left > 0) setText("Label_ColdDown", GameApi::GetString(resting, static_cast<int>(left)));
}

// ---- Who has hurt the boss most

void NewChallengeFieldLayer::showRecount(const RespSoulsRankMsg& reply) {
    Widget* recount = widget("ImageView_ListBg");
    auto list = widget<ScrollView>("ScrollView_Recount");
    if (!recount || !list) return;
    // The list may have been filled by an earlier reply, so its rows go first.
    list->removeAllChildren();
    for (const SoulRank& entry : reply.ranklist()) {
        Ref<Widget> row = layouts::load("ui/NewVersionUI/NewSpiritChallengeLayer_StatisticsItem.json");
        if (!row) break;
        engine::setText(row, "Label_Rank", itostr(entry.rank()));
        setLine(row, "Label_RoleName", entry.rolename());
        engine::setText(row, "Label_Hurt", itostr(entry.killsoldiernum()));
        list->addChild(row);
    }
    list->layOut();
    list->scrollToTop();
    // A closing that is still under way would pull against the opening, so it is stopped first.
    recount->stopActions();
    recount->run(scaleTo(recountSeconds, 1));
}

void NewChallengeFieldLayer::hideRecount() {
    Widget* recount = widget("ImageView_ListBg");
    // Each tap on the field ends up here, also while the list is closed. The width alone tells,
    // because closing takes only that to 0.
    if (!recount || recount->scaleX() == 0) return;
    recount->stopActions();
    recount->run(scaleTo(recountSeconds, 0, 1));
}

// ---- Buttons

void NewChallengeFieldLayer::onChallenge() {
    NewGeneralsArray::playAttackSound();
    addChild(NewGeneralsArray::create(ShowGenPosType_WorldBoss,
                                      {this, &NewChallengeFieldLayer::onGenArrayCalledBack}),
             4);
}

// Called by the lineup screen that onChallenge opens. The server's answer, not this call, starts
// the battle.
void NewChallengeFieldLayer::onGenArrayCalledBack() { GameApi::SendMsg("ReqSoulsBattleCheckMsg"); }

void NewChallengeFieldLayer::encourage(ReqSoulEncourage::CostType money) {
    GameApi::playEffect(Sound::click);
    ReqSoulEncourage request;
    request.set_costtype(money);
    GameApi::SendMsg(request);
}
