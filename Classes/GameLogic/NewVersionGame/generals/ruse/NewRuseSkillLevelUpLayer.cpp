/*
 * Lets the player offer souls of generals one tap at a time and shows what they would bring to a
 * ruse before anything is sent. Taps change nothing but offers_: the counts left, the slots and
 * the projected level are worked out from it and the two stores. When either store changes,
 * updateUI empties the slots and rebuilds the list from what is there now. OnLevelUp sends the
 * offer, and the reply handler calls learned after it has stored the result.
 */
#include "generals/ruse/NewRuseSkillLevelUpLayer.h"

#include <algorithm>

#include "core/GameApi.h"
#include "core/guide/GuidePromtLayer.h"
#include "data/CLoadXml.h"
#include "data/GeneralRows.h"
#include "engine/base/Log.h"
#include "engine/scene/Action.h"
#include "engine/ui/ScrollView.h"
#include "generals/GeneralManager.h"
#include "generals/GeneralPictures.h"
#include "generals/roster/GeneralFigures.h"
#include "generals/ruse/NewRuseSkillLayer.h"
#include "generals/RuseSkills.h"
#include "msg/KqMRoleSkill.pb.h"
#include "vo/KqVRoleSkill.pb.h"

using namespace engine;

namespace {

constexpr int soulColumns = 4, ruseAtTop = 388;

// The experience that leads from this level to the next.
int expOf(int level) { return CLoadXml::GetXml()->getRuseSkillLevelExpById(level); }
std::string itemName(int generalId) { return "Soul_" + itostr(generalId); }
// Both change counters in one number, so that a single comparison in update notices new souls as
// well as a changed ruse.
int storeChanges() { return GeneralManager::getInstance()->changes() + RuseSkills::ruseSkillChanges(); }

}  // namespace

// Pays for one level after another and keeps the rest. Level 3 with 50 gains 200: if levels 3 and
// 4 cost 100 and 120, 250 becomes 150 at level 4 and then 30 at level 5.
RuseProgress withExp(RuseProgress now, int gained) {
    now.exp += gained;
    // A cost of 0 stops the climb, or such a level would be passed for nothing. At the top level
    // the surplus simply stays in exp.
    while (now.level < NewRuseSkillLayer::topLevel && expOf(now.level) > 0 && now.exp >= expOf(now.level)) {
        now.exp -= expOf(now.level);
        ++now.level;
    }
    return now;
}

NewRuseSkillLevelUpLayer::NewRuseSkillLevelUpLayer(int skillId)
    : Screen("NewRuseSkillLevelUpLayer"), skillId_(skillId) {
    load("ui/NewVersionUI/NewRuseSkillLayer_LevelUpLayer.json");
    onClick("Button_levelUp", &NewRuseSkillLevelUpLayer::OnLevelUp);
    onClick("Button_close", &NewRuseSkillLevelUpLayer::OnClose);
    for (size_t slot = 0; slot < offers_.size(); ++slot) {
        // Slots count from 0 in offers_ but from 1 in the layout's names.
        onClick("ImageView_Item" + std::to_string(slot + 1), [this, slot](Widget*) { takeBack(slot); });
    }
    if (const RuseSkillNew* ruse = CLoadXml::GetXml()->getRuseSkillBySkillId(skillId_)) {
        setPicture("ImageView_selectSkillImage", ruseIcon(*ruse));
        setText("Label_ruseSkillName", ruse->data2);
    }
    updateUI();
    startUpdate();
    popUp();
}

void NewRuseSkillLevelUpLayer::update(float) {
    // A changed store empties the slots too, since the souls offered may no longer be there.
    if (shownChanges_ != storeChanges()) updateUI();
}

void NewRuseSkillLevelUpLayer::shown() {
    Screen::shown();
    GameApi::tryShowGuidePromt(GUIDE_PROMT_RUSES);
}

// ---- Buttons

void NewRuseSkillLevelUpLayer::OnLevelUp() {
    GameApi::playEffect(Sound::click);
    ReqUpdateSkillMsg request;
    request.set_roleskillid(skillId_);
    // Slots keep their souls while the request is under way. Success clears them through learned;
    // a refusal that changes no store leaves them as they were.
    for (const Offer& offer : offers_) {
        if (offer.souls == 0) continue;
        VGenSoul& soul = *request.add_vgensoul();
        soul.set_genid(offer.general);
        soul.set_num(offer.souls);
    }
    GameApi::SendMsg(request);
}

void NewRuseSkillLevelUpLayer::OnClose() {
    LOG_DEBUG("NewRuseSkillLevelUpLayer::OnClose");
    dismiss();
}

// ---- Souls go into the slots and back

int NewRuseSkillLevelUpLayer::offered(int generalId) const {
    const auto offer = std::ranges::find(offers_, generalId, &Offer::general);
    return offer == offers_.end() ? 0 : offer->souls;
}

void NewRuseSkillLevelUpLayer::oneItemHandler(int generalId) {
    LOG_DEBUG("id = %d", generalId);
    GameApi::playEffect(Sound::click);
    // The projected level counts, not the present one: once the souls in the slots reach the top,
    // further ones would be wasted.
    if (projected().level >= NewRuseSkillLayer::topLevel) return GameApi::SendError(ruseAtTop);
    // Offered souls are still in the store's count, so a general with 3 souls and 3 offered has
    // none left to give.
    if (GeneralManager::getInstance()->soulCount(generalId) <= offered(generalId)) return;
    // A general keeps to one slot. Only if he has none is a free one looked for, which is known by
    // general 0; with four others offered the tap does nothing.
    auto offer = std::ranges::find(offers_, generalId, &Offer::general);
    if (offer == offers_.end()) offer = std::ranges::find(offers_, 0, &Offer::general);
    if (offer == offers_.end()) return;
    offer->general = generalId;
    ++offer->souls;
    showOffer(static_cast<size_t>(offer - offers_.begin()));
    showSouls(generalId);
    updataUILevelUpUI();
}

void NewRuseSkillLevelUpLayer::takeBack(size_t slot) {
    Offer& offer = offers_[slot];
    if (offer.souls == 0) return;
    GameApi::playEffect(Sound::click);
    // Kept aside because emptying the slot wipes the id, and the general's item in the list still
    // has to be redrawn.
    const int generalId = offer.general;
    // The last soul resets the general as well. With his id left behind, the slot would not count
    // as free for another one.
    if (--offer.souls == 0) offer = {};
    showOffer(slot);
    showSouls(generalId);
    updataUILevelUpUI();
}

// ---- What shows

void NewRuseSkillLevelUpLayer::learned() {
    // Draws the new level before the effect starts, and notes the store counters so that the next
    // update doesn't rebuild the list again.
    updateUI();
    GameApi::playEffect(Sound::prize);
    for (const char* name : {"ImageView_selectSkillImage", "LabelAtlas_levelNum"}) {
        Widget* changed = widget(name);
        if (!changed) continue;
        // The picture and the level jump to 1.6 times their size and shrink back to normal.
        changed->setScale(1.6f);
        changed->run(easeSineIn(scaleTo(0.25f, 1)));
    }
}

void NewRuseSkillLevelUpLayer::updateUI() {
    shownChanges_ = storeChanges();
    // Must come before the list is built, because showSouls takes the offered souls off the
    // counts.
    offers_ = {};
    buildSouls();
    for (size_t slot = 0; slot < offers_.size(); ++slot) showOffer(slot);
    updataUILevelUpUI();
}

void NewRuseSkillLevelUpLayer::buildSouls() {
    auto list = widget<ScrollView>("ScrollView_soulScrollView");
    if (!list) return;
    list->removeAllChildren();
    for (const auto& [id, soul] : GeneralManager::getInstance()->GetGenSoulMap()) {
        // Souls of a general whom the tables don't know get no item.
        if (!CLoadXml::GetXml()->GetGenIDConfig(id)) continue;
        Ref<Widget> item = layouts::load("ui/NewVersionUI/NewRuseSkillLayer_soulItem.json");
        if (!item) return;
        item->setName(itemName(id));
        engine::setPicture(item, "ImageView_hearImage", headPicture(id));
        engine::setPicture(item, "ImageView_name", namePicture(id));
        // The id is copied into the handler, which outlives this loop.
        item->onClick(this, [this, id = id](Widget*) { oneItemHandler(id); });
        list->addChild(item);
        // Works only after addChild, as the item is looked up by name within the screen.
        showSouls(id);
    }
    list->layOut(soulColumns);
    list->scrollToTop();
    // Shows when the list is empty, whatever its name suggests.
    setVisible("ImageView_hasSoul", list->children().empty());
}

void NewRuseSkillLevelUpLayer::showSouls(int generalId) {
    Widget* item = widget(itemName(generalId));
    if (!item) return;
    // With 5 in the store and 2 offered it reads x3. At 0 the head turns grey, and a further tap
    // is turned down by oneItemHandler.
    const int left = GeneralManager::getInstance()->soulCount(generalId) - offered(generalId);
    engine::setText(item, "Label_soulCount", "x" + itostr(left));
    engine::setVisible(item, "ImageView_select", offered(generalId) > 0);
    if (Widget* head = engine::widget(item, "ImageView_hearImage")) {
        head->setTint(left > 0 ? Color{255, 255, 255} : Color{166, 166, 166});
    }
}

void NewRuseSkillLevelUpLayer::showOffer(size_t slot) {
    const Offer& offer = offers_[slot];
    Widget* place = widget("ImageView_Item" + std::to_string(slot + 1));
    for (const char* part : {"ImageView_bg", "ImageView_hearImage", "Label_soulCount", "ImageView_delete"}) {
        engine::setVisible(place, part, offer.souls > 0);
    }
    if (offer.souls == 0) return;
    engine::setPicture(place, "ImageView_hearImage", headPicture(offer.general));
    engine::setText(place, "Label_soulCount", "x" + itostr(offer.souls));
}

RuseProgress NewRuseSkillLevelUpLayer::now() const {
    const VRoleSkill skill = RuseSkills::getRuseSkillInfoById(skillId_);
    return {skill.skilllv(), skill.skillexp()};
}

// Each soul is worth its general's data22: 3 souls at 20 and 2 at 50 add 160 to the present
// experience.
RuseProgress NewRuseSkillLevelUpLayer::projected() const {
    int gained = 0;
    for (const Offer& offer : offers_) {
        const GEN_ID_CONFIG* general = CLoadXml::GetXml()->GetGenIDConfig(offer.general);
        if (general) gained += offer.souls * general->data22;
    }
    return withExp(now(), gained);
}

void NewRuseSkillLevelUpLayer::updataUILevelUpUI() {
    const RuseProgress before = now(), after = projected();
    const int needed = expOf(after.level);
    // Gains without a rise show both bars, such as 50 of 100 over 80 of 100. With a rise the
    // present bar goes, because the other one now measures progress within the new level.
    const bool gains = after != before, rises = after.level != before.level;
    setText("LabelAtlas_levelNum", itostr(before.level));
    setText("LabelAtlas_addLevel", itostr(after.level));
    for (const char* name : {"ImageView_jiantou", "ImageView_lv", "LabelAtlas_addLevel"})
        setVisible(name, rises);
    // What is there lies over what will be, unless a new level begins.
    setVisible("LoadingBar_currExp", !rises);
    setVisible("LoadingBar_addToExp", gains);
    setPercent("LoadingBar_currExp", percentOf(before.exp, expOf(before.level)));
    setPercent("LoadingBar_addToExp", percentOf(after.exp, needed));
    setText("Label_expNum", itostr(after.exp) + "/" + itostr(needed));
    const RuseSkillNew* ruse = CLoadXml::GetXml()->getRuseSkillBySkillId(skillId_);
    if (!ruse) return;
    setText("Label_ruseSkillDesc", ruseEffect(ruse->data4, *ruse, before.level));
    // Describes the level above the projected one: a projected 7 shows 8, and 25 stays at 25, so
    // no level past the top is asked for.
    setText("Label_levelUpEffect",
            ruseEffect(ruse->data5, *ruse, std::min(after.level + 1, NewRuseSkillLayer::topLevel)));
}
