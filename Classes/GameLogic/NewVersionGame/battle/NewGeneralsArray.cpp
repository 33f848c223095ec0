#include "GameLogic/NewVersionGame/battle/NewGeneralsArray.h"

#include <algorithm>

#include "core/GameApi.h"
#include "core/GamePlayer.h"
#include "core/guide/NewGuideManager.h"
#include "data/CLoadXml.h"
#include "data/GeneralRows.h"
#include "engine/audio/Audio.h"
#include "engine/scene/Action.h"
#include "GameLogic/NewVersionGame/battle/lineup/GeneralCard.h"
#include "GameLogic/NewVersionGame/battle/lineup/NewAttackTipsLayer.h"
#include "GameLogic/NewVersionGame/generals/GeneralManager.h"
#include "msg/KqMDragGeneral.pb.h"
#include "msg/KqMGetTotalCombatPower.pb.h"
#include "msg/KqMShowGenPos.pb.h"
#include "vo/KqVRole.pb.h"

using namespace engine;

namespace {

// Above the list. What is chosen: a country, or an attribute that fates raise.
struct Filter {
    const char* button;
    int value;
    bool ofGenerals, ofFates;
};
constexpr Filter filters[] = {
    {"Button_all", 0, true, true},       {"Button_Country1", 2, true, false},
    {"Button_Country2", 3, true, false}, {"Button_Country3", 4, true, false},
    {"Button_Country4", 1, true, false}, {"Button_att0", 1, false, true},
    {"Button_att1", 2, false, true},     {"Button_att2", 3, false, true},
    {"Button_att3", 4, false, true},     {"Button_att4", 5, false, true},
    {"Button_att5", 6, false, true},
};

}  // namespace

NewGeneralsArray::NewGeneralsArray(ShowGenPosType battle, Handler<> accepted)
    : Screen("NewGeneralsArray", {.mainStaysTouchable = false, .statusStaysTouchable = false}),
      battle_(battle),
      accepted_(std::move(accepted)) {
    load("ui/NewVersionUI/GeneralsArray_1.json");
    onClick("Button_close", &NewGeneralsArray::OnClose);
    onClick("Button_start", &NewGeneralsArray::OnAttrack);
    for (auto [button, tab] : {std::pair("Button_generallist", ownTab),
                               {"Button_friendlist", friendTab},
                               {"Button_fatelist", fateTab}}) {
        onClick(button, [this, tab = tab](Widget*) {
            if (tab == fateTab) GameApi::removeGuide();
            if (tab != tab_) GameApi::playEffect(Sound::click);
            labelChange(tab);
        });
    }
    for (size_t i = 0; i < std::size(filters); ++i) {
        onClick(filters[i].button, [this, i](Widget*) {
            GameApi::playEffect(Sound::click);
            OnSortGen(i);
        });
    }
    for (size_t i = 0; i < lineup_.size(); ++i) {
        onClick("ImageView_gen" + itostr(static_cast<int>(i) + 1), [this, i](Widget*) { OnRemoveSelect(i); });
    }
    setVisible("Panel_genfull", false);
    if (auto list = widget<ScrollView>("ScrollView_general")) {
        list_ = list;
        listSize_ = list->innerSize();
        clip(list, 3);
    }
    labelChange(ownTab);
    refreshSelectList();

    ReqShowGeneralPosMsg request;
    request.set_type(battle_);
    GameApi::SendMsg("ReqShowGeneralPosMsg", &request);
}

void NewGeneralsArray::playAttackSound() {
    if (GamePlayer::GetPlayer()->m_bSoundOn) audio::playEffect("sounds/AttackSound.mp3");
}

// ---- Buttons

void NewGeneralsArray::labelChange(Tab tab) {
    if (tab == tab_) return;
    tab_ = tab;
    setVisible("ImageView_genList", tab != ownTab);
    setVisible("ImageView_friendList", tab != friendTab);
    setVisible("ImageView_genLuckList", tab != fateTab);
    OnSortGen(0);
}

void NewGeneralsArray::OnSortGen(size_t filter) {
    for (const Filter& other : filters) {
        Widget* button = widget(other.button);
        if (!button) continue;
        const bool chosen = &other == &filters[filter];
        button->setVisible(tab_ == ownTab ? other.ofGenerals : tab_ == fateTab && other.ofFates);
        button->setBright(!chosen);
        button->setTouchEnabled(!chosen);
    }
    filterGenList(filters[filter].value);
}

void NewGeneralsArray::OnItemSelect(Widget* item, TouchEvent event) {
    auto chosen = item->find<Widget>("ImageView_Selected");
    if (chosen && chosen->isVisible()) return;
    auto empty = std::ranges::find(lineup_, 0, &Place::general);
    if (event == TouchEvent::pressed) return setVisible("Panel_genfull", empty == lineup_.end());
    if (event == TouchEvent::moved) return;
    setVisible("Panel_genfull", false);
    if (event == TouchEvent::cancelled) return;

    constexpr int oneLentOnly = 1349, alreadyPlaced = 1350;
    const bool lent = tab_ == friendTab;
    if (empty != lineup_.end()) {
        if (lent && std::ranges::any_of(lineup_, &Place::lent)) {
            GameApi::SendError(oneLentOnly);
        } else if (isPlaced(item->tag())) {
            GameApi::SendError(alreadyPlaced);
        } else {
            *empty = {item->tag(), lent};
            mark(item->tag(), true);
            refreshSelectList();
        }
    }
    GameApi::removeGuide();
}

void NewGeneralsArray::OnRemoveSelect(size_t place) {
    if (lineup_[place].general == 0) return;
    mark(lineup_[place].general, false);
    lineup_[place] = {};
    refreshSelectList();
}

void NewGeneralsArray::OnAttrack() {
    playAttackSound();
    GameApi::removeGuide();
    constexpr int nobodyChosen = 1359;
    const auto empty = std::ranges::count(lineup_, 0, &Place::general);
    if (empty == std::ssize(lineup_)) return GameApi::SendError(nobodyChosen);
    if (empty == 0 || GeneralManager::getInstance()->GetSimpleGenMapSize() < std::ssize(lineup_)) {
        return attackOK();
    }
    if (!GamePlayer::GetPlayer()->GetRegisterLayer("NewAttackTipsLayer")) {
        addChild(NewAttackTipsLayer::create(), 2);
    }
}

void NewGeneralsArray::attackOK() {
    ReqDragGeneralMsg request;
    request.set_type(battle_);
    for (const VGeneralPos& position : positions()) *request.add_genposlist() = position;
    GameApi::SendMsg("ReqDragGeneralMsg", &request);
}

void NewGeneralsArray::OnClose() {
    GameApi::playEffect(Sound::closing);
    removeFromParent();
}

// ---- Replies

void NewGeneralsArray::genPosInforMsgCalledBack(const RespShowGeneralPosMsg& reply) {
    own_.clear();
    for (const VGenCombatPower& power : reply.gencombatpowerlist()) {
        own_.push_back(power.genid());
        powers_[power.genid()] = power;
    }
    // Whom a friend had lent is asked for anew.
    const int self = GamePlayer::GetPlayer()->GetRole()->id();
    lineup_ = {};
    for (const VGeneralPos& saved : reply.genposlist()) {
        const bool lent = saved.ownerroleid() != 0 && saved.ownerroleid() != self;
        if (saved.pos() < 1 || saved.pos() > std::ssize(lineup_) || lent || !find(saved.genid(), false))
            continue;
        lineup_[static_cast<size_t>(saved.pos() - 1)] = {saved.genid(), false};
    }
    tab_ = noTab;
    labelChange(ownTab);
    refreshSelectList();

    // Three generals stand already: the steps that explain how to place them are over.
    constexpr int afterPlacing = 17;
    if (std::ranges::count(lineup_, 0, &Place::general) == 2 &&
        GameApi::IsTheNewGuide("Manoeuvering_interface1")) {
        NewGuideManager::getNewGuideManager()->moveTo(afterPlacing);
    }
    GamePlayer::GetPlayer()->setLayerLoaded("NewGeneralsArray", true);
}

void NewGeneralsArray::FriendHelpforMsgCalledBack(const RespGetFriendHelpGenMsg& reply) {
    lentArrived_ = true;
    for (const FriendGenInfo& offer : reply.friendgeninfolist()) {
        if (offer.vsimplegen().genid() > 0) lent_[offer.vsimplegen().genid()] = offer;
    }
    if (tab_ == friendTab) filterGenList(0);
}

void NewGeneralsArray::RespTotalPower(const RespGetTotalCombatPowerMsg& reply) {
    totalAsked_ = false;
    // Of a lineup that is no more.
    if (changedSince_) return refreshSelectList();
    setText("LabelAtlas_powerpoint", itostr(reply.totalcombatpower()));
}

// ---- The list

void NewGeneralsArray::filterGenList(int filter) {
    if (!list_) return;
    stopTimer("next");
    items_.clear();
    list_->removeAllChildren();
    list_->setInnerSize(listSize_);
    if (tab_ == fateTab) {
        loadGenLuckList(filter);
    } else if (tab_ == ownTab) {
        ofCountry_.clear();
        std::ranges::copy_if(own_, std::back_inserter(ofCountry_), [=, this](int id) {
            const GEN_ID_CONFIG* general = CLoadXml::GetXml()->GetGenIDConfig(id);
            return general && find(id, false) && (filter == 0 || general->data19 == filter);
        });
        fill(ofCountry_);
    } else if (lentArrived_ || !lent_.empty()) {
        std::vector<int> generals;
        for (const auto& [id, offer] : lent_) generals.push_back(id);
        fill(std::move(generals));
    } else {
        ReqGetFriendHelpGenMsg request;
        request.set_type(battle_);
        GameApi::SendMsg("ReqGetFriendHelpGenMsg", &request);
    }
}

void NewGeneralsArray::fill(std::vector<int> generals) {
    waiting_ = std::move(generals);
    next_ = 0;
    addNext();
}

// One after another, so that a long list costs no pause.
void NewGeneralsArray::addNext() {
    constexpr size_t columns = 5;
    constexpr float seconds = 0.05f;
    if (next_ == waiting_.size()) return;
    Ref<Widget> cell = item(waiting_[next_], isTower() ? "ui/NewVersionUI/GeneralsArray_4.json"
                                                       : "ui/NewVersionUI/GeneralsArray_2.json");
    if (!cell) return;
    const auto [width, height] = cell->size();
    if (next_ == 0) {
        const auto rows = static_cast<float>((waiting_.size() + columns - 1) / columns);
        list_->setInnerSize({listSize_.width, std::max(listSize_.height, rows * height)});
        list_->scrollToTop();
    }
    cell->setPosition(static_cast<float>(next_ % columns) * width,
                      list_->innerSize().height - static_cast<float>(next_ / columns + 1) * height);
    cell->run(fadeIn(seconds));
    const bool below = isTower() && (cell->find("ImageView_dead")->isVisible() ||
                                     cell->find("ImageView_unLevel")->isVisible());
    list_->addChild(cell, below ? 0 : 1);
    ++next_;
    after("next", seconds, [this] { addNext(); });
}

void NewGeneralsArray::loadGenLuckList(int attribute) {
    std::vector<std::string> names;
    std::vector<int> generals = ofCountry_;
    std::ranges::sort(generals);
    for (int general : generals) {
        for (const Fate& fate : fatesWithinReach(general, attribute)) {
            if (std::ranges::find(names, fate.name) != names.end()) continue;
            names.push_back(fate.name);
            addFate(fate, static_cast<int>(names.size()) - 1);
        }
    }
    list_->layOut();
    list_->scrollToTop();
}

void NewGeneralsArray::addFate(const Fate& fate, int number) {
    constexpr int firstTag = 20000;
    constexpr float step = 150;
    Ref<Widget> group = layouts::load("ui/NewVersionUI/GeneralsArray_3.json");
    if (!group) return;
    group->setTag(firstTag + number);
    engine::setText(group, "Label_luckName", fate.name + "    " + fate.description);
    std::vector<int> members = fate.partners;
    members.insert(members.begin(), fate.generalId);
    for (size_t i = 0; i < members.size(); ++i) {
        Ref<Widget> cell = item(members[i], "ui/NewVersionUI/GeneralsArray_2.json");
        if (!cell) continue;
        cell->setPosition(step * static_cast<float>(i), 0);
        group->addChild(cell);
    }
    list_->addChild(group);
}

// An own general, or with the friends' tab one of theirs.
Ref<Widget> NewGeneralsArray::item(int id, const char* layout) {
    const bool lent = tab_ == friendTab;
    const VSimpleGen* general = find(id, lent);
    Ref<Widget> cell = general ? layouts::load(layout) : nullptr;
    if (!cell) return {};
    cell->setTag(id);
    cell->setName("GeneralsList_" + itostr(id));
    showGeneral(cell, *general);
    showGeneralName(cell, *general);
    const auto isHere = [=, this](const Place& place) {
        return place.general == id && (tab_ == fateTab || place.lent == lent);
    };
    engine::setVisible(cell, "ImageView_Selected", std::ranges::any_of(lineup_, isHere));
    const int lowestLevel =
        strtoi(CLoadXml::GetXml()->GetGlobalVariablesConfigt("ExquisiteTower_battle_level"));
    engine::setVisible(cell, "ImageView_dead", isTower() && powerOf(id, lent).cursoldiernum() < 1);
    engine::setVisible(cell, "ImageView_unLevel", isTower() && general->level() < lowestLevel);
    if (isTower() && tab_ != fateTab) showSoldiers(cell, powerOf(id, lent));
    cell->setTouchEnabled(true);
    cell->onTouch(this, &NewGeneralsArray::OnItemSelect);
    items_.push_back(cell);
    return cell;
}

void NewGeneralsArray::mark(int general, bool chosen) {
    for (Widget* cell : items_) {
        if (cell->tag() == general) engine::setVisible(cell, "ImageView_Selected", chosen);
    }
}

// ---- The lineup

bool NewGeneralsArray::isPlaced(int general) const {
    return std::ranges::find(lineup_, general, &Place::general) != lineup_.end();
}

void NewGeneralsArray::refreshSelectList() {
    int sum = 0;
    for (size_t i = 0; i < lineup_.size(); ++i) {
        const std::string number = itostr(static_cast<int>(i) + 1);
        const auto [id, lent] = lineup_[i];
        const VSimpleGen* general = find(id, lent);
        Widget* panel = widget("ImageView_general" + number);
        if (panel) panel->setVisible(general != nullptr);
        Widget* frame = widget("ImageView_gen" + number);
        if (frame) engine::setVisible(frame, "ImageView_bloodBg", general && isTower());
        if (!general) continue;
        if (panel) showGeneral(panel, *general, number);
        if (frame && isTower()) showSoldiers(frame, powerOf(id, lent));
        sum += powerOf(id, lent).combatpower();
    }
    setText("LabelAtlas_powerpoint", itostr(sum));
    const std::string fates = activeFates();
    setText("Label_genLuckDes", fates);

    // Only the server knows what fates are worth.
    changedSince_ = totalAsked_;
    if (fates.empty() || totalAsked_) return;
    totalAsked_ = true;
    ReqGetTotalCombatPowerMsg request;
    request.set_type(battle_);
    for (const VGeneralPos& position : positions()) *request.add_generalpos() = position;
    GameApi::SendMsg("ReqGetTotalCombatPowerMsg", &request);
}

std::string NewGeneralsArray::activeFates() const {
    std::vector<std::string> names;
    for (const Place& place : lineup_) {
        if (place.general == 0 || place.lent) continue;
        for (const Fate& fate : fatesWithinReach(place.general)) {
            const bool active = std::ranges::all_of(fate.partners, [this](int id) { return isPlaced(id); });
            if (active && std::ranges::find(names, fate.name) == names.end()) names.push_back(fate.name);
        }
    }
    std::string text;
    for (const std::string& name : names) text += name + "  ";
    return text;
}

std::vector<VGeneralPos> NewGeneralsArray::positions() const {
    std::vector<VGeneralPos> positions;
    for (size_t i = 0; i < lineup_.size(); ++i) {
        const auto [id, lent] = lineup_[i];
        if (id == 0) continue;
        const auto offer = lent_.find(id);
        const int owner = lent && offer != lent_.end() ? offer->second.ownerroleid() : 0;
        VGeneralPos& position = positions.emplace_back();
        position.set_pos(static_cast<EGeneralBattlePos>(i + 1));
        position.set_genid(id);
        position.set_ownerroleid(owner > 0 ? owner : GamePlayer::GetPlayer()->GetRole()->id());
    }
    return positions;
}

const VSimpleGen* NewGeneralsArray::find(int general, bool lent) const {
    if (general == 0) return nullptr;
    if (!lent) return GeneralManager::getInstance()->GetSimpleGen(general);
    const auto offer = lent_.find(general);
    return offer == lent_.end() ? nullptr : &offer->second.vsimplegen();
}

const VGenCombatPower& NewGeneralsArray::powerOf(int general, bool lent) const {
    if (lent) {
        const auto offer = lent_.find(general);
        if (offer != lent_.end()) return offer->second.gencombatpower();
    } else if (const auto power = powers_.find(general); power != powers_.end()) {
        return power->second;
    }
    return VGenCombatPower::default_instance();
}
