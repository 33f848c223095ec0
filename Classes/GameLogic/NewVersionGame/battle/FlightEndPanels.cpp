// What the result screen shows, by the kind of the battle.
#include <algorithm>
#include <cmath>

#include "core/GameApi.h"
#include "core/GamePlayer.h"
#include "core/Quality.h"
#include "core/tips/NewSoulTipsLayer.h"
#include "data/CLoadXml.h"
#include "data/CampaignRows.h"
#include "data/GeneralRows.h"
#include "data/ItemRows.h"
#include "engine/scene/Action.h"
#include "FlightEnd.h"
#include "FlightMSG.h"
#include "GameHurdleManager.h"
#include "GameLogic/NewVersionGame/generals/GeneralManager.h"
#include "GameLogic/NewVersionGame/generals/NewCommonRecruitPopLayer.h"
#include "GameLogic/NewVersionGame/items/GameBagManager.h"
#include "GameLogic/NewVersionGame/items/GameTipsManager.h"
#include "GameLogic/NewVersionGame/items/NewEquipTipLayer.h"
#include "vo/KqVFightMsg.pb.h"
#include "vo/KqVRole.pb.h"

using namespace engine;

namespace {

constexpr int panels = 5;
constexpr int tipLayer = 300;
const std::string heads = "ui/NewVersionUI/general/icon/head";
const std::string pictures = "ui/NewVersionUI/FlightScene/Common/new_zhandouxitong_";

// Who has nothing left to reach is full.
float percent(int part, int whole) {
    return whole > 0 ? static_cast<float>(part) * 100 / static_cast<float>(whole) : 100;
}

std::string headOf(int generalId) {
    const GEN_ID_CONFIG* row = CLoadXml::GetXml()->GetGenIDConfig(generalId);
    return row ? heads + row->data5 + ".png" : "";
}

// Panels are numbered from 1.
std::string generalPanel(size_t index) { return "Panel_wj" + std::to_string(index + 1); }
std::string rewardPanel(size_t index) { return "Panel_jl" + std::to_string(index + 1); }

}  // namespace

void FlightEnd::loadPanel(int number) {
    load("ui/NewVersionUI/FlightScene/FlightScence_" + itostr(number) + ".json");
    onClick("Button_exit", [this](Widget*) {
        loseJumpId = 0;
        OnExitFlight();
    });
    popUp();
}

// ---- Panels

void FlightEnd::commShow() {
    isWin = outcome_.win;
    loadPanel(isWin ? 2 : 3);
    isWin ? showVictory() : showDefeat();
}

void FlightEnd::showDefeat() {
    for (int tip = 1; tip <= 3; ++tip) {
        onClick("ImageView_tip" + itostr(tip), [=, this](Widget*) {
            loseJumpId = tip;
            OnExitFlight();
        });
    }
}

void FlightEnd::showVictory() {
    const int stars = FlightMSG::getFlightMSGIndance()->lastResult().fightstar();
    for (int star = 1; star <= 3; ++star) {
        setVisible("ImageView_Star" + itostr(star), star <= stars);
        setVisible("ImageView_noStar" + itostr(star), star > stars);
    }
    const VRole& role = *GamePlayer::GetPlayer()->GetRole();
    setText("Label_coin", itostr(outcome_.reward.coinreward()));
    setText("Label_RoleExp", itostr(outcome_.reward.roleexpreward()));
    setPercent("LoadingBar_RoleExp", percent(role.exp(), role.nextuplevelexp()));
    setText("LabelAtlas_RoleLv", itostr(role.level()));
    showGenerals(1);
    placeGenerals();
    takeReward();
    showRewards(true);
    placeRewards();
    if (FlightMSG::getFlightMSGIndance()->battleMode == BATTLE_TOWER) showRecruited();
    if (hasOpenedLegend()) showHardLevelOpenTip();
}

void FlightEnd::arenaShow() {
    loadPanel(11);
    setPicture("ImageView_end",
               pictures + (outcome_.win ? "zhandoushengli_text.png" : "zhandoushibai_text.png"));
    setText("Label_coin", itostr(outcome_.reward.goldreward()));
    showGenerals(0);
    takeReward();
    showRewards(false);
}

void FlightEnd::soloPlayerShow() {
    outcome_.reward.clear_itemlist();
    outcome_.reward.clear_vgensoullist();
    arenaShow();
}

void FlightEnd::spiritShow() {
    if (outcome_.bossState == BOSS_KILLED_BY_OTHERS) {
        loadPanel(10);
        return setText("Label_KillerBossName", outcome_.text);
    }
    if (outcome_.bossState == BOSS_FOUGHT_WITH_TEXT) {
        loadPanel(12);
        return setText("Label_1240", GameApi::GetString(text(root(), "Label_1240"), outcome_.text));
    }
    loadPanel(9);
    setPicture("ImageView_end",
               pictures + (outcome_.win ? "zhandoushengli_text.png" : "zhandoujieshu_text.png"));
    setVisible("ImageView_LastBloor", outcome_.win);
    int harm = 0;
    for (const VPosInfo& enemy : FlightMSG::getFlightMSGIndance()->lastResult().enemyinfo()) {
        harm += enemy.losesoldiernum();
    }
    setText("Label_HarmNum", itostr(harm));
    const int left = static_cast<int>(percent(outcome_.bossSoldiersLeft, outcome_.bossSoldiers));
    setText("Label_HarmPerant", itostr(left) + "/100");
    setPercent("LoadingBar_HarmLoardBar", static_cast<float>(left));
    const Widget* number = widget("Label_HarmPerant");
    Widget* sign = widget("Label_PercentSymbol");
    if (number && sign) sign->setPosition(number->position() + Vec2{number->size().width / 2 + 3, 0});
    VRole* role = GamePlayer::GetPlayer()->GetRole();
    role->set_coin(role->coin() + outcome_.reward.coinreward());
    role->set_gold(role->gold() + outcome_.reward.goldreward());
    takeReward();
    showRewards(false);
}

// ---- Generals

void FlightEnd::showGenerals(int expBeforeFull) {
    for (size_t i = 0; i < panels; ++i) {
        const bool isThere = i < outcome_.generals.size();
        setVisible(generalPanel(i), isThere);
        if (isThere) showGeneral(widget(generalPanel(i)), outcome_.generals[i], expBeforeFull);
    }
}

void FlightEnd::showGeneral(Widget* panel, const VSimpleGen& general, int expBeforeFull) {
    engine::setPicture(panel, "ImageView_GenIcon", headOf(general.genid()));
    engine::setPicture(panel, "ImageView_kg", QualityFrameImage(general.quality()));
    engine::setPercent(panel, "LoadingBar_GenLv", percent(general.exp(), general.nextlevelupexp()));
    engine::setText(panel, "Label_GenExp", itostr(outcome_.reward.genexpreward()));
    engine::setText(panel, "Label_GenLv", itostr(general.level()));
    engine::setVisible(panel, "ImageView_expMax", general.exp() >= general.nextlevelupexp() - expBeforeFull);
}

void FlightEnd::placeGenerals() {
    const int count = std::min<int>(panels, static_cast<int>(outcome_.generals.size()));
    for (int i = 0; i < count; ++i) {
        if (Widget* panel = widget(generalPanel(static_cast<size_t>(i)))) {
            panel->setPosition(static_cast<float>(780 * (i + 1) / (count + 1) + 45), panel->position().y);
        }
    }
}

// ---- Rewards

// All of it, however much can be shown.
void FlightEnd::takeReward() {
    for (const VGenSoul& soul : outcome_.reward.vgensoullist()) {
        GeneralManager::getInstance()->SetGenSoulEx(soul);
    }
    for (const VItem& item : outcome_.reward.itemlist()) GameBagManager::getIndance()->addItemToBagEx(item);
}

// Souls first, then items.
void FlightEnd::showRewards(bool withTips) {
    size_t next = 0;
    for (const VGenSoul& soul : outcome_.reward.vgensoullist()) {
        if (next == panels) break;
        const std::string panel = rewardPanel(next++);
        showSoul(widget(panel), soul);
        if (withTips) onClick(panel, [=, this](Widget*) { onSoulTipsShow(soul.genid()); });
    }
    for (const VItem& item : outcome_.reward.itemlist()) {
        if (next == panels) break;
        const std::string panel = rewardPanel(next++);
        showItem(widget(panel), item);
        if (withTips) onClick(panel, [=, this](Widget*) { onItemTipsShow(item.itemid()); });
    }
    for (; next < panels; ++next) setVisible(rewardPanel(next), false);
}

void FlightEnd::showSoul(Widget* panel, const VGenSoul& soul) {
    engine::setText(panel, "Label_nb", itostr(soul.num()));
    engine::setPicture(panel, "ImageView_icon", headOf(soul.genid()));
    engine::setPicture(panel, "ImageView_kg", "ui/NewVersionUI/Common/new_yinghun_k_bg.png");
    if (Widget* icon = engine::widget(panel, "ImageView_icon")) icon->setScale(0.8f);
    if (Widget* frame = engine::widget(panel, "ImageView_kg")) frame->setScale(0.9f);
}

void FlightEnd::showItem(Widget* panel, const VItem& item) {
    engine::setText(panel, "Label_nb", itostr(item.num()));
    const VItemData* data = GameBagManager::getIndance()->getOneVItemData(item.itemid());
    if (!data) return;
    engine::setPicture(panel, "ImageView_icon", "ui/NewVersionUI/Item/" + data->icon);
    engine::setPicture(panel, "ImageView_kg",
                       "ui/NewVersionUI/Common/EQuality" + itostr(data->quality) + ".png");
}

// In one row, however many there are.
void FlightEnd::placeRewards() {
    const int count = outcome_.reward.vgensoullist_size() + outcome_.reward.itemlist_size();
    float x = 270;
    for (size_t i = 0; i < panels; ++i) {
        Widget* panel = widget(rewardPanel(i));
        if (!panel) continue;
        const float width = panel->size().width;
        if (i == 0) x -= static_cast<float>(std::min<int>(count, panels) - 1) * (std::floor(width / 2) + 5);
        panel->setPosition(x + (width + 10) * static_cast<float>(i), -50);
    }
}

void FlightEnd::onSoulTipsShow(int generalId) {
    auto tip = NewSoulTipsLayer::create(generalId, GeneralManager::getInstance()->soulCount(generalId));
    tip->setMidPos();
    addChild(tip, tipLayer);
}

void FlightEnd::onItemTipsShow(int itemId) {
    auto tip = GameTipsManager::getTipsManager()->getItemTipsLayer(itemId);
    if (!tip) return;
    tip->setMidPosition();
    addChild(tip, tipLayer);
}

// A floor of the tower may give a general, or souls in his place when he is owned already.
void FlightEnd::showRecruited() {
    const GenReward& recruited = outcome_.reward.genreward();
    if (recruited.res() == GenReward::GEN && recruited.simplegen().genid() != 0) {
        GeneralManager::getInstance()->SetSimpleGen(recruited.simplegen());
        auto popup = NewCommonRecruitPopLayer::createGuild();
        addChild(popup, 2);
        popup->ShowGen(recruited.gen());
    } else if (recruited.has_res() && recruited.res() == GenReward::GEN_REPEATED) {
        GeneralManager::getInstance()->SetGenSoul(recruited.vgensoul());
        setVisible(rewardPanel(0), true);
        engine::setPicture(widget(rewardPanel(0)), "ImageView_icon",
                           heads + itostr(recruited.vgensoul().genid()) + ".png");
    }
}

// ---- The legendary form of a chapter opens with its last stage

bool FlightEnd::hasOpenedLegend() const {
    const FlightMSG* battle = FlightMSG::getFlightMSGIndance();
    if (battle->battleMode != BATTLE_HURDLE) return false;
    const CLoadXml* tables = CLoadXml::GetXml();
    const NEWMAP_DATA* chapter =
        tables->GetNewMapDataForBuildId(tables->GetNewMapBuildId(battle->hurdleId), 1);
    return chapter && chapter->data5 == battle->hurdleId &&
           GameHurdleManager::GetHurdleManagerIndance()->getCurHurdleId() <= battle->hurdleId;
}

void FlightEnd::showHardLevelOpenTip() {
    Widget* tip = load("ui/NewVersionUI/FlightScene/FlightScence_6.json", Margins::covered, 2);
    tip->onClick(this, [tip](Widget*) { tip->parent()->removeFromParent(); });
    if (Widget* banner = engine::widget(tip, "ImageView_checkpoint_bg")) banner->run(fadeIn(1));
    engine::setPicture(tip, "ImageView_checkpoint_name",
                       "ui/NewVersionUI/FlightScene/CheckpointOpen/new_zhanyi_yikaiqi_" +
                           itostr(FlightMSG::getFlightMSGIndance()->hurdleId / 1000) + "_text.png");
}
