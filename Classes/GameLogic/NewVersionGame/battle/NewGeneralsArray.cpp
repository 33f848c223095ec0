/*
 * Lets the player put generals, his own and at most one lent by a friend, into the places of a
 * lineup and send it to the server. The screen asks for the saved lineup when it opens, and the
 * start button stays locked until shortly after the reply. Each change of lineup_ goes through
 * refreshSelectList, which redraws the places and adds up the known powers. When fates are active
 * it also asks the server for the true total, with one request under way at a time.
 */
#include "battle/NewGeneralsArray.h"

#include <algorithm>

#include "battle/lineup/GeneralCard.h"
#include "battle/lineup/NewAttackTipsLayer.h"
#include "core/GameApi.h"
#include "core/GamePlayer.h"
#include "core/guide/NewGuideManager.h"
#include "data/GeneralRows.h"
#include "engine/audio/Audio.h"
#include "engine/scene/Action.h"
#include "generals/GeneralManager.h"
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
// The first entry is the one that labelChange selects on each new tab, so "all" has to stay in
// front.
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
    : Screen("NewGeneralsArray", Covers::all), battle_(battle), accepted_(std::move(accepted)) {
    load("ui/NewVersionUI/GeneralsArray_1.json");
    onClick("Button_close", &NewGeneralsArray::OnClose);
    onClick("Button_start", &NewGeneralsArray::OnAttrack);
    for (auto [button, tab] : {std::pair("Button_generallist", ownTab),
                               {"Button_friendlist", friendTab},
                               {"Button_fatelist", fateTab}}) {
        onClick(button, [this, tab = tab](Widget*) {
            // Choosing the fate list also ends a running guide, even when that tab is open
            // already.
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
        // Places count from 0 and widgets from 1: lineup_[0] belongs to ImageView_gen1.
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
    // Unlocked again by genPosInforMsgCalledBack, so that a lineup is not sent before the saved
    // one has arrived.
    letStart(false);
    askForSaved();
}

void NewGeneralsArray::askForSaved() const {
    ReqShowGeneralPosMsg request;
    request.set_type(battle_);
    GameApi::SendMsg(request);
}

// Replies may have been lost with the connection, so totalAsked_ is cleared; otherwise no total
// would be asked for again. An empty own_ means the saved lineup has not come yet, and then that
// request is repeated first.
void NewGeneralsArray::reconnected() {
    totalAsked_ = false;
    if (own_.empty()) return askForSaved();
    refreshSelectList();
    if (tab_ == friendTab && !lentArrived_) filterGenList(0);
}

void NewGeneralsArray::letStart(bool possible) {
    if (Widget* start = widget("Button_start")) start->setTouchEnabled(possible);
}

void NewGeneralsArray::playAttackSound() {
    if (GamePlayer::GetPlayer()->m_bSoundOn) audio::playEffect("sounds/AttackSound.mp3");
}

// ---- Buttons

void NewGeneralsArray::labelChange(Tab tab) {
    // A tab that is open already is not built again. Code that needs a rebuild sets tab_ to noTab
    // beforehand.
    if (tab == tab_) return;
    tab_ = tab;
    setVisible("ImageView_genList", tab != ownTab);
    setVisible("ImageView_friendList", tab != friendTab);
    setVisible("ImageView_genLuckList", tab != fateTab);
    setVisible("Label_friendHint", tab == friendTab);  // in the place of the filters
    OnSortGen(0);
}

void NewGeneralsArray::OnSortGen(size_t filter) {
    for (const Filter& other : filters) {
        Widget* button = widget(other.button);
        if (!button) continue;
        const bool chosen = &other == &filters[filter];
        // On the friend tab both conditions fail, which hides the filters and makes room for the
        // hint.
        button->setVisible(tab_ == ownTab ? other.ofGenerals : tab_ == fateTab && other.ofFates);
        // The chosen filter cannot be tapped a second time.
        setUsable(root(), other.button, !chosen);
    }
    filterGenList(filters[filter].value);
}

// A general is placed when the finger is lifted. While it is down the "full" panel shows if no
// place is free; moving changes nothing, and cancelling just hides the panel.
void NewGeneralsArray::OnItemSelect(Widget* item, TouchEvent event) {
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
    // Done before the place is cleared, as the id is gone afterwards.
    mark(lineup_[place].general, false);
    lineup_[place] = {};
    refreshSelectList();
}

// An empty lineup is refused and a full one is sent at once. With gaps the player is asked first,
// unless he owns fewer generals than there are places.
void NewGeneralsArray::OnAttrack() {
    playAttackSound();
    GameApi::removeGuide();
    constexpr int nobodyChosen = 1359;
    const auto empty = std::ranges::count(lineup_, 0, &Place::general);
    if (empty == std::ssize(lineup_)) return GameApi::SendError(nobodyChosen);
    if (empty == 0 || GeneralManager::getInstance()->GetSimpleGenMapSize() < std::ssize(lineup_)) {
        return attackOK();
    }
    // A further tap does not open a second question over the first.
    if (!GamePlayer::GetPlayer()->GetRegisterLayer("NewAttackTipsLayer")) {
        addChild(NewAttackTipsLayer::create(), 2);
    }
}

void NewGeneralsArray::attackOK() {
    ReqDragGeneralMsg request;
    request.set_type(battle_);
    for (const VGeneralPos& position : positions()) *request.add_genposlist() = position;
    GameApi::SendMsg(request);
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
        // An owner of 0 or the player's own role id both mean that the general is his own.
        const bool lent = saved.ownerroleid() != 0 && saved.ownerroleid() != self;
        // Positions from the server start at 1. Those out of range, lent generals and generals the
        // player does not have are skipped, and their places stay empty.
        if (saved.pos() < 1 || saved.pos() > std::ssize(lineup_) || lent || !find(saved.genid(), false))
            continue;
        lineup_[static_cast<size_t>(saved.pos() - 1)] = {saved.genid(), false};
    }
    // Without this labelChange would return at once on the own tab, and the list would not show
    // the generals just received.
    tab_ = noTab;
    labelChange(ownTab);
    refreshSelectList();

    // Three generals stand already: the steps that explain how to place them are over.
    constexpr int afterPlacing = 17;
    // Two empty places are what three placed generals leave.
    if (std::ranges::count(lineup_, 0, &Place::general) == 2 &&
        GameApi::IsTheNewGuide("Manoeuvering_interface1")) {
        NewGuideManager::getNewGuideManager()->moveTo(afterPlacing);
    }
    GamePlayer::GetPlayer()->setLayerLoaded("NewGeneralsArray", true);

    // Not by the second tap on what has opened this screen, which lies under the same finger.
    constexpr float doubleTap = 0.5f;
    after("start", doubleTap, [this] { letStart(true); });
}

void NewGeneralsArray::FriendHelpforMsgCalledBack(const RespGetFriendHelpGenMsg& reply) {
    // Set for an empty reply too, so that reconnected can tell "no offers" from "no answer yet".
    lentArrived_ = true;
    for (const FriendGenInfo& offer : reply.friendgeninfolist()) {
        // Offers are kept by general id, so when two friends lend the same general the later offer
        // replaces the earlier.
        if (offer.vsimplegen().genid() > 0) lent_[offer.vsimplegen().genid()] = offer;
    }
    if (tab_ == friendTab) filterGenList(0);
}

void NewGeneralsArray::RespTotalPower(const RespGetTotalCombatPowerMsg& reply) {
    // Cleared before refreshSelectList, which sends no new request while this is set.
    totalAsked_ = false;
    // Of a lineup that is no more.
    if (changedSince_) return refreshSelectList();
    setText("LabelAtlas_powerpoint", itostr(reply.totalcombatpower()));
}

// ---- The lineup

bool NewGeneralsArray::isPlaced(int general) const {
    return std::ranges::find(lineup_, general, &Place::general) != lineup_.end();
}

// Redraws the places from lineup_ and shows the plain sum of powers at once; a server total may
// replace it later. Generals that cannot be found are treated like empty places and add nothing.
void NewGeneralsArray::refreshSelectList() {
    int sum = 0;
    std::vector<int> own, placed;
    for (size_t i = 0; i < lineup_.size(); ++i) {
        const std::string number = itostr(static_cast<int>(i) + 1);
        const auto [id, lent] = lineup_[i];
        const VSimpleGen* general = find(id, lent);
        Widget* panel = widget("ImageView_general" + number);
        if (panel) panel->setVisible(general != nullptr);
        Widget* frame = widget("ImageView_gen" + number);
        if (frame) engine::setVisible(frame, "ImageView_bloodBg", general && isTower());
        if (!general) continue;
        placed.push_back(id);
        // Fates are worked out from two lists: the player's own generals in the lineup, and
        // everyone placed, lent ones included.
        if (!lent) own.push_back(id);
        if (panel) showGeneral(panel, *general, number);
        if (frame && isTower()) showSoldiers(frame, powerOf(id, lent));
        sum += powerOf(id, lent).combatpower();
    }
    setText("LabelAtlas_powerpoint", itostr(sum));
    const std::string fates = getActiveGenLuck(own, placed);
    setText("Label_genLuckDes", fates);

    // Only the server knows what fates are worth.
    changedSince_ = totalAsked_;
    if (fates.empty() || totalAsked_) return;
    totalAsked_ = true;
    ReqGetTotalCombatPowerMsg request;
    request.set_type(battle_);
    for (const VGeneralPos& position : positions()) *request.add_generalpos() = position;
    GameApi::SendMsg(request);
}

// The lineup as the server wants it, used both for the total and for the attack. Empty places are
// left out but the others keep their numbers: generals in places 0 and 2 are sent as positions 1
// and 3.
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
        // A lent general carries the friend's role id. His own generals, and a lent one whose
        // offer has no owner, carry the player's.
        position.set_ownerroleid(owner > 0 ? owner : GamePlayer::GetPlayer()->GetRole()->id());
    }
    return positions;
}

// Null for an empty place or an unknown general. A lent general is looked up among the offers and
// not among the player's own, as the same id may exist in both.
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
    // Unknown powers give the shared default message, so the reference stays valid and adds 0 to
    // the sum. This is also the case for own generals before the first reply has filled powers_.
    return VGenCombatPower::default_instance();
}
