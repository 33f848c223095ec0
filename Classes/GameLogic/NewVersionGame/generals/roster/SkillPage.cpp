/*
 * Shows a general's skill with its level, text and price, and asks the server to raise it. A tap
 * or a held button leads to the same check and request, and the page itself changes no level or
 * coin: it waits until showInfo brings the general anew. The page works on its own copy of the
 * general, which showInfo sets and nearly everything else reads, so that call has to come first.
 * Between replies, update watches the player's coin and redraws the price.
 */
#include "generals/roster/SkillPage.h"

#include <vector>

#include "battle/FlightSkillManager.h"
#include "core/GameApi.h"
#include "core/GamePlayer.h"
#include "core/Town.h"
#include "data/BattleRows.h"
#include "data/CLoadXml.h"
#include "data/GeneralRows.h"
#include "engine/ui/Label.h"
#include "generals/GeneralManager.h"
#include "msg/KqMUpSkillLv.pb.h"
#include "vo/KqVGenInfo.pb.h"
#include "vo/KqVRole.pb.h"
#include "vo/KqVSimpleGen.pb.h"

using namespace engine;

namespace {

template <class... Numbers>
std::string fill(const std::string& text, const Numbers&... numbers) {
    return GameApi::GetString(std::string_view(text), numbers...);
}
std::string hundredths(float value) { return format("%.2f", {value}); }

// Which numbers are whole and which are not differs from skill to skill.
std::string description(const _FlightSkill_& skill, int general, const std::vector<float>& values) {
    // No values means no text, and the accesses below rely on there being at least one.
    if (values.empty()) return "";
    const int whole = static_cast<int>(values[0]);
    if (values.size() == 1) {
        // Generals 11 and 26 have fractions that matter: 0.256 shows as 0.26, while a 12.7 of
        // another general is cut to 12.
        return general == 11 || general == 26 ? fill(skill.data29, hundredths(values[0]))
                                              : fill(skill.data29, whole);
    }
    if (general == 14) return fill(skill.data29, whole, hundredths(values[1]));
    if (general == 42) return fill(skill.data29, whole, static_cast<int>(values[1]));
    return fill(skill.data29, whole, values[1]);
}

std::string gain(const _FlightSkill_& skill, int general, const std::vector<float>& values) {
    if (values.empty()) return "";
    const int whole = static_cast<int>(values[0]);
    if (values.size() == 1) {
        // General 28 joins 11 and 26 here in showing two decimals.
        return general == 11 || general == 26 || general == 28 ? fill(skill.data31, hundredths(values[0]))
                                                               : fill(skill.data31, whole);
    }
    if (general == 14) return fill(skill.data29, whole, hundredths(values[1]));
    return fill(skill.data31, whole, static_cast<int>(values[1]));
}

// Null for an unknown general as well as for one without skill data; callers test the result
// before using it.
const _FlightSkill_* skillOf(int generalId) {
    const GEN_ID_CONFIG* general = CLoadXml::GetXml()->GetGenIDConfig(generalId);
    return general ? FlightSkillManager::getFlightSkillManager()->getFlightSkillData(general->data8)
                   : nullptr;
}

}  // namespace

SkillPage::SkillPage(const VGenInfo& general) : SidePage(skill, "ui/NewVersionUI/FinalGeneraSkill.json") {
    if (Widget* raise = widget(root(), "Button_addSkill")) {
        // The touch handler runs the repeat while the button is held, the click handler answers
        // the single tap.
        raise->onTouch(this, [this](Widget*, TouchEvent event) { OnSkillLevelUp(event); });
        raise->onClick(this, &SkillPage::OnLevelUp);
    }
    // Must precede the updates, since level() dereferences the copy that is made here.
    showInfo(general);
    startUpdate();
}

// Defined here, where VGenInfo is a complete type; the header only declares it, and unique_ptr
// needs the whole type to delete it.
SkillPage::~SkillPage() = default;

int SkillPage::level() const {
    // Only the first skill counts; a general without any is at level 0.
    return general_->skilllist_size() > 0 ? general_->skilllist(0).skilllevel() : 0;
}

int SkillPage::cost(int level) const {
    const SkillLevelUp* row = CLoadXml::GetXml()->getSkillUseMoneyByLevel(level);
    return row ? row->data2 : 0;
}

void SkillPage::showInfo(const VGenInfo& general) {
    // A copy, because the page outlives the message that the general came in.
    general_ = std::make_unique<VGenInfo>(general);
    const _FlightSkill_* row = skillOf(general.genid());
    engine::setVisible(root(), "Panel_item0", row);
    if (!row) return;
    setPicture(root(), "ImageView_skillImg", "ui/NewVersionUI/Common/spell" + itostr(row->data1) + ".png");
    setText(root(), "Label_skillName", row->data2);
    setText(root(), "Label_skillLevel", itostr(level()));
    const auto values = FlightSkillManager::getFlightSkillManager()->getSkillLevelUpCountArr(
        general.genid(), row->data1, level(), level(), false);
    setText(root(), "Label_skillTips", description(*row, general.genid(), values));
    setText(root(), "Label_skillTipsEffect", row->data30 == "0" ? "" : row->data30);
    showPrice();
}

// Passes the present level and the one at the last touch: pressed at 7 and now at 10, it asks for
// the values with 10 and 7.
std::string SkillPage::gained() const {
    const _FlightSkill_* row = skillOf(general_->genid());
    if (!row) return "";
    return gain(*row, general_->genid(),
                FlightSkillManager::getFlightSkillManager()->getSkillLevelUpCountArr(
                    general_->genid(), row->data1, level(), pressedAt_, true));
}

void SkillPage::showPrice() {
    // Remembered so that update can tell when the colour of the price may be out of date.
    shownCoin_ = GamePlayer::GetPlayer()->GetRole()->coin();
    const int price = cost(level());
    engine::setVisible(root(), "Panel_Price", price > 0);
    setText(root(), "Label_skillMoney", itostr(price));
    constexpr Color red{255, 150, 130}, light{0xF6, 0xE7, 0xC6};
    if (auto money = widget<Label>(root(), "Label_skillMoney"))
        money->setColor(shownCoin_ >= price ? light : red);
}

void SkillPage::update(float) {
    // Runs each frame, yet the labels are touched only when the coin has really changed.
    if (GamePlayer::GetPlayer()->GetRole()->coin() != shownCoin_) showPrice();
}

void SkillPage::OnSkillLevelUp(TouchEvent event) {
    constexpr float untilRepeat = 1, between = 0.8f;
    pressedAt_ = level();
    if (event == TouchEvent::pressed) {
        GameApi::playEffect(Sound::click);
        // The first repeat comes after 1 second, the next ones 0.8 seconds apart, so holding for 3
        // seconds asks at 1, 1.8 and 2.6. A shorter tap never gets this far and counts through its
        // click.
        every(
            "levelUp", between, [this] { OnLevelUp(); }, untilRepeat);
    } else if (event != TouchEvent::moved) {
        // Any end of the touch stops the repeat; a mere move of the finger lets it run on.
        stopTimer("levelUp");
    }
}

void SkillPage::OnLevelUp() {
    constexpr int highest = 388, notAboveGeneral = 1342;
    // A price of 0 means that the table has no further level to sell.
    if (cost(level()) < 1) return GameApi::SendError(highest);
    // He may have risen since this page was told of him.
    const VSimpleGen* now = GeneralManager::getInstance()->GetSimpleGen(general_->genid());
    // The skill may reach the general's level but not pass it: with him at 20, 19 can still be
    // raised and 20 is refused. The page's copy serves when the store does not have him.
    if (level() >= (now ? now->level() : general_->level())) return GameApi::SendError(notAboveGeneral);
    if (GamePlayer::GetPlayer()->GetRole()->coin() < cost(level())) {
        // Without this the tip would come up again at each repeat while the button is held.
        stopTimer("levelUp");
        if (auto town = Town::getInstance()) town->OnTreasureTip();
        return;
    }
    const _FlightSkill_* row = skillOf(general_->genid());
    if (!row) return;
    ReqUpSkillLvMsg request;
    // Only the ids are sent; the new level and the remaining coin come back with the reply.
    request.set_genid(general_->genid());
    request.set_skillid(row->data1);
    GameApi::SendMsg(request);
}
