// What the result screen shows, by the kind of the battle.
#include <algorithm>

#include "battle/FlightEnd.h"
#include "battle/FlightMSG.h"
#include "battle/GameHurdleManager.h"
#include "battle/result/Arrivals.h"
#include "core/GameApi.h"
#include "core/GamePlayer.h"
#include "core/Quality.h"
#include "core/Town.h"
#include "data/CampaignRows.h"
#include "data/CLoadXml.h"
#include "engine/scene/Action.h"
#include "generals/GeneralManager.h"
#include "generals/GeneralPictures.h"
#include "generals/NewCommonRecruitPopLayer.h"
#include "items/GameBagManager.h"
#include "items/Reward.h"
#include "vo/KqVFightMsg.pb.h"
#include "vo/KqVHurdle.pb.h"
#include "vo/KqVRole.pb.h"

using namespace engine;

namespace {

// The row of generals and the row of rewards have this many places each. What goes beyond it is
// still taken over, just not shown.
constexpr int panels = 5;
constexpr int tipLayer = 300;
const std::string outcomePictures = "ui/NewVersionUI/FlightScene/Common/new_zhandouxitong_";

bool isNew(const GenReward& general) {
    return general.res() == GenReward::GEN && general.simplegen().genid() != 0;
}
// An unset res reads as its default value, so has_res keeps a cleared genreward from counting as
// repeated. isNew gets the same protection from the general's id, which is 0 when nothing was
// given.
bool isRepeated(const GenReward& general) {
    return general.has_res() && general.res() == GenReward::GEN_REPEATED;
}

// Panels are numbered from 1.
std::string generalPanel(size_t index) { return "Panel_wj" + std::to_string(index + 1); }
std::string rewardPanel(size_t index) { return "Panel_jl" + std::to_string(index + 1); }

// What a battle doesn't give isn't spoken of.
void showGain(Widget* panel, const std::string& what, int gained) {
    engine::setText(panel, "Label_" + what, itostr(gained));
    engine::setVisible(panel, "Panel_" + what, gained != 0);
}

}  // namespace

void FlightEnd::loadPanel(int number) {
    load("ui/NewVersionUI/FlightScene/FlightScence_" + itostr(number) + ".json");
    onClick("Button_exit", [this](Widget*) {
        // loseJumpId is static, so a plain exit has to clear what a tip of this or an earlier
        // defeat has left in it.
        loseJumpId = 0;
        OnExitFlight();
    });
    popUp();
}

// ---- Panels

void FlightEnd::commShow() {
    // Set here alone among the panels: arena, duel and world boss leave the value of an earlier
    // battle as it is.
    isWin = outcome_.win;
    loadPanel(isWin ? 2 : 3);
    isWin ? showVictory() : showDefeat();
}

void FlightEnd::showDefeat() {
    for (int tip = 1; tip <= 3; ++tip) {
        onClick("ImageView_tip" + itostr(tip), [=, this](Widget*) { onLoseTipsClick(tip); });
    }
    Town::showReached(widget("ImageView_tip2"), "Strengthen_the_open_grade");
    Town::showReached(widget("ImageView_tip3"), "Training_field_open_grade");
}

void FlightEnd::onLoseTipsClick(int tip) {
    loseJumpId = tip;
    OnExitFlight();
}

void FlightEnd::showVictory() {
    const int stars = FlightMSG::getFlightMSGIndance()->lastResult().fightstar();
    // With 2 stars, ImageView_Star1 and ImageView_Star2 show along with ImageView_noStar3; each
    // place shows exactly one of its two pictures.
    for (int star = 1; star <= 3; ++star) {
        setVisible("ImageView_Star" + itostr(star), star <= stars);
        setVisible("ImageView_noStar" + itostr(star), star > stars);
    }
    const VRole& role = *GamePlayer::GetPlayer()->GetRole();
    showGain(root(), "coin", outcome_.reward.coinreward());
    showGain(root(), "RoleExp", outcome_.reward.roleexpreward());
    setPercent("LoadingBar_RoleExp", percentOf(role.exp(), role.nextuplevelexp()));
    setText("LabelAtlas_RoleLv", itostr(role.level()));
    // With 1, a general counts as full one point early: if he needs 500, the mark shows from 499.
    // The arena passes 0 and so waits for the full 500.
    showGenerals(1);
    showRewards(true);
}

void FlightEnd::arenaShow() {
    loadPanel(11);
    setPicture("ImageView_end",
               outcomePictures + (outcome_.win ? "zhandoushengli_text.png" : "zhandoushibai_text.png"));
    // The widgets named coin carry the gold reward here.
    showGain(root(), "coin", outcome_.reward.goldreward());
    showGenerals(0);
    showRewards(false);
}

// Emptied before arenaShow, so that rewards() finds nothing and the row stays hidden. It agrees
// with takeOver, which takes nothing in a duel.
void FlightEnd::soloPlayerShow() {
    outcome_.reward.clear_itemlist();
    outcome_.reward.clear_vgensoullist();
    arenaShow();
    // Has to follow arenaShow, whose showGeneral sets these marks anew for each general.
    for (size_t i = 0; i < panels; ++i)
        engine::setVisible(widget(generalPanel(i)), "ImageView_expMax", false);
}

// Two of the three states show only a text and return before the damage is worked out; takeOver
// takes no reward in the same two.
void FlightEnd::spiritShow() {
    if (outcome_.bossState == BOSS_KILLED_BY_OTHERS) {
        loadPanel(10);
        return setText("Label_KillerBossName", outcome_.text);
    }
    if (outcome_.bossState == BOSS_FOUGHT_WITH_TEXT) {
        loadPanel(12);
        // The label's own text goes into the new one, so it has to be read before setText replaces
        // it.
        return setText("Label_1240", GameApi::GetString(text(root(), "Label_1240"), outcome_.text));
    }
    loadPanel(9);
    setPicture("ImageView_end",
               outcomePictures + (outcome_.win ? "zhandoushengli_text.png" : "zhandoujieshu_text.png"));
    setVisible("ImageView_LastBloor", outcome_.win);
    int harm = 0;
    for (const VPosInfo& enemy : FlightMSG::getFlightMSGIndance()->lastResult().enemyinfo()) {
        harm += enemy.losesoldiernum();
    }
    setText("Label_HarmNum", itostr(harm));
    // The share of soldiers the boss has left, not the share he lost, cut to a whole number: 1250
    // of 5000 shows as "25/100". A total of 0 gives 0 and is never divided by.
    const int left = outcome_.bossSoldiers > 0
                         ? static_cast<int>(percentOf(outcome_.bossSoldiersLeft, outcome_.bossSoldiers))
                         : 0;
    setText("Label_HarmPerant", itostr(left) + "/100");
    setPercent("LoadingBar_HarmLoardBar", static_cast<float>(left));
    const Widget* number = widget("Label_HarmPerant");
    Widget* sign = widget("Label_PercentSymbol");
    // Placed after setText because the number's width changes with its digits; the sign then
    // stands 3 beyond half that width.
    if (number && sign) sign->setPosition(number->position() + Vec2{number->size().width / 2 + 3, 0});
    showRewards(false);
}

// ---- Generals

void FlightEnd::showGenerals(int expBeforeFull) {
    for (size_t i = 0; i < panels; ++i) {
        const bool isThere = i < outcome_.generals.size();
        setVisible(generalPanel(i), isThere);
        if (isThere) showGeneral(widget(generalPanel(i)), outcome_.generals[i], expBeforeFull);
    }
    placeGenerals();
}

// The experience gained is one value for the whole battle, so each general shows the same number;
// level and bar are his own.
void FlightEnd::showGeneral(Widget* panel, const VSimpleGen& general, int expBeforeFull) {
    engine::setPicture(panel, "ImageView_GenIcon", headPicture(general.genid()));
    engine::setPicture(panel, "ImageView_kg", QualityFrameImage(general.quality()));
    engine::setPercent(panel, "LoadingBar_GenLv", percentOf(general.exp(), general.nextlevelupexp()));
    showGain(panel, "GenExp", outcome_.reward.genexpreward());
    engine::setText(panel, "Label_GenLv", itostr(general.level()));
    engine::setVisible(panel, "ImageView_expMax", general.exp() >= general.nextlevelupexp() - expBeforeFull);
}

void FlightEnd::placeGenerals() {
    const int count = std::min<int>(panels, static_cast<int>(outcome_.generals.size()));
    for (int i = 0; i < count; ++i) {
        if (Widget* panel = widget(generalPanel(static_cast<size_t>(i)))) {
            // Spreads the centres evenly: one general stands at 435, three stand at 240, 435 and
            // 630. The whole-number division loses nothing, as 780 divides by each count + 1 from
            // 2 to 6.
            panel->setPosition(static_cast<float>(780 * (i + 1) / (count + 1) + 45), panel->position().y);
        }
    }
}

// ---- Rewards

// With the reply, not when the panel shows it: the whole state may arrive in between, and holds it already.
void FlightEnd::takeOver() {
    const int mode = FlightMSG::getFlightMSGIndance()->battleMode;
    // From here on a general or his souls exist only after a won tower battle. takeRecruited,
    // rewards, hasNews and showRecruited rely on this and don't check the mode again.
    if (mode != BATTLE_TOWER || !outcome_.win) outcome_.reward.clear_genreward();
    switch (mode) {
        case BATTLE_WORLD_BOSS: {
            if (outcome_.bossState == BOSS_KILLED_BY_OTHERS || outcome_.bossState == BOSS_FOUGHT_WITH_TEXT)
                return;
            VRole* role = GamePlayer::GetPlayer()->GetRole();
            // Coins and gold are added to the role in this mode alone; the other modes take over
            // only souls, items and recruits here.
            role->set_coin(role->coin() + outcome_.reward.coinreward());
            role->set_gold(role->gold() + outcome_.reward.goldreward());
            return takeReward();
        }
        case BATTLE_ARENA: return takeReward();
        case BATTLE_DUEL: return;
        default:
            // A lost battle adds nothing to the stores, whatever the reply holds.
            if (!outcome_.win) return;
            takeReward();
            takeRecruited();
    }
}

// All of it, however much can be shown.
void FlightEnd::takeReward() {
    for (const VGenSoul& soul : outcome_.reward.vgensoullist()) {
        GeneralManager::getInstance()->SetGenSoulEx(soul);
    }
    for (const VItem& item : outcome_.reward.itemlist()) GameBagManager::getIndance()->addItemToBagEx(item);
}

// Souls first, then items.
std::vector<Reward> FlightEnd::rewards() const {
    std::vector<Reward> all;
    const GenReward& recruited = outcome_.reward.genreward();
    if (isRepeated(recruited)) {
        // The count shown comes from vaddgensoul, while takeRecruited hands vgensoul to the
        // manager; mixing them up would show or store the wrong number.
        all.push_back({Reward::souls, recruited.vgensoul().genid(), recruited.vaddgensoul().num()});
    }
    for (const VGenSoul& soul : outcome_.reward.vgensoullist()) {
        all.push_back({Reward::souls, soul.genid(), soul.num()});
    }
    for (const VItem& item : outcome_.reward.itemlist()) {
        all.push_back({Reward::item, item.itemid(), item.num()});
    }
    return all;
}

// In one row, however many there are.
void FlightEnd::showRewards(bool withTips) {
    const std::vector<Reward> all = rewards();
    // Looked up with find because not every panel needs to have this label.
    if (Node* none = root()->find("Label_NoPrize")) none->setVisible(all.empty());
    const auto count = static_cast<float>(std::min<size_t>(panels, all.size()));
    for (size_t i = 0; i < panels; ++i) {
        Widget* panel = widget(rewardPanel(i));
        if (!panel) continue;
        panel->setVisible(i < all.size());
        if (i >= all.size()) continue;
        showReward(panel, all[i]);
        // The reward is copied into the handler, since the list it comes from is gone when this
        // method returns.
        if (withTips) onClick(rewardPanel(i), [this, reward = all[i]](Widget*) { onItemTipsShow(reward); });
        const float step = panel->size().width + 10;
        // Centres the row on 270. With a width of 90 the step is 100: three rewards stand at 170,
        // 270 and 370, two at 220 and 320. count is a float so that an even row gets its half
        // step.
        panel->setPosition(270 + step * (static_cast<float>(i) - (count - 1) / 2), -50);
    }
}

void FlightEnd::showReward(Widget* panel, const Reward& reward) {
    const bool soul = reward.kind == Reward::souls;
    engine::setText(panel, "Label_nb", "x" + itostr(reward.count));
    engine::setText(panel, "Label_name", reward.name());
    // Without a picture the layout's own icon and frame stay, and so do their scales.
    if (reward.picture().empty()) return;
    engine::setPicture(panel, "ImageView_icon", reward.picture());
    engine::setPicture(panel, "ImageView_kg", reward.frame());
    if (Widget* icon = engine::widget(panel, "ImageView_icon")) icon->setScale(soul ? 0.8f : 1);
    if (Widget* frame = engine::widget(panel, "ImageView_kg")) frame->setScale(soul ? 0.9f : 1);
}

void FlightEnd::onItemTipsShow(const Reward& reward) {
    if (Ref<Node> tip = reward.tip()) addChild(tip, tipLayer);
}

// A floor of the tower may give a general, or souls in his place when he is owned already.
void FlightEnd::takeRecruited() {
    const GenReward& recruited = outcome_.reward.genreward();
    if (isNew(recruited)) GeneralManager::getInstance()->SetSimpleGen(recruited.simplegen());
    if (isRepeated(recruited)) GeneralManager::getInstance()->SetGenSoul(recruited.vgensoul());
}

// OnExitFlight asks this to decide whether a first tap on exit must show the news before it may
// leave.
bool FlightEnd::hasNews() const { return isNew(outcome_.reward.genreward()) || hasOpenedLegend(); }

void FlightEnd::showRecruited() {
    if (!isNew(outcome_.reward.genreward())) return;
    auto popup = NewCommonRecruitPopLayer::createGuild();
    addChild(popup, 2);
    popup->ShowGen(outcome_.reward.genreward().gen());
}

// ---- One after another

// Returns when the last thing has arrived.
float FlightEnd::letArrive() {
    constexpr float boardOpens = 0.25f, countingTakes = 0.3f, aMoment = 0.12f;
    // A panel may lack some of these names, so arrivals is handed null for them and has to cope
    // with it.
    const auto find = [this](const std::string& name) { return root()->find(name); };
    Arrivals arrivals;
    arrivals.wait(boardOpens);
    arrivals.press(find("ImageView_end"));
    for (int star = 1; star <= 3; ++star) {
        arrivals.set(find("ImageView_Star" + itostr(star)), "sounds/StarSound" + itostr(star) + ".mp3");
    }
    for (const char* number : {"Label_RoleExp", "Label_coin", "Label_HarmNum"}) arrivals.count(find(number));
    arrivals.fill(find("LoadingBar_RoleExp"));
    arrivals.wait(countingTakes);
    for (size_t i = 0; i < panels; ++i) {
        Node* general = find(generalPanel(i));
        // Places are filled from the first without gaps, so the first hidden one ends the row; the
        // rewards below follow the same rule.
        if (!general || !general->isVisible()) break;
        arrivals.set(general);
        arrivals.fill(general->find("LoadingBar_GenLv"));
    }
    for (size_t i = 0; i < panels; ++i) {
        Node* reward = find(rewardPanel(i));
        if (!reward || !reward->isVisible()) break;
        arrivals.set(reward, "sounds/GainSound.mp3");
        arrivals.wait(aMoment);
    }
    return arrivals.seconds();
}

// ---- The legendary form of a chapter opens with its last stage

bool FlightEnd::hasOpenedLegend() const {
    const FlightMSG* battle = FlightMSG::getFlightMSGIndance();
    if (battle->battleMode != BATTLE_HURDLE || !outcome_.win) return false;
    const CLoadXml* tables = CLoadXml::GetXml();
    const NEWMAP_DATA* chapter =
        tables->GetNewMapDataForBuildId(tables->GetNewMapBuildId(battle->hurdleId), 1);
    const auto& records = GameHurdleManager::GetHurdleManagerIndance()->getPassVHurdle();
    return chapter && chapter->data5 == battle->hurdleId &&
           std::none_of(records.upper_bound(battle->hurdleId), records.end(),
                        [](const auto& later) { return later.second.winenable(); });
}

void FlightEnd::showHardLevelOpenTip() {
    Widget* tip = load("ui/NewVersionUI/FlightScene/FlightScence_6.json", Margins::covered, 2);
    // A tap removes the parent as well, so that nothing load has put around the tip stays on the
    // screen.
    tip->onClick(this, [tip](Widget*) { tip->parent()->removeFromParent(); });
    if (Widget* banner = engine::widget(tip, "ImageView_checkpoint_bg")) banner->run(fadeIn(1));
    engine::setPicture(tip, "ImageView_checkpoint_name",
                       "ui/NewVersionUI/FlightScene/CheckpointOpen/new_zhanyi_yikaiqi_" +
                           itostr(FlightMSG::getFlightMSGIndance()->hurdleId / 1000) + "_text.png");
}
