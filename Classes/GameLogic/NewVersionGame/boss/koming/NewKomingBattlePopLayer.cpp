/*
 * Shows the four difficulties of one wave, with the level each needs and the rewards it gives, and
 * sends the choice to the server. The constructor fills in each difficulty from the wave table and
 * locks those the role's level doesn't reach. A tap runs choose(), which notes the server's number
 * for the difficulty and opens the choice of generals; its callback sends the check request. The
 * battle itself starts from the reply to that, outside this class.
 */
#include "boss/koming/NewKomingBattlePopLayer.h"

#include <array>

#include "battle/NewGeneralsArray.h"
#include "boss/koming/KongMingHelp.h"
#include "core/GameApi.h"
#include "core/GamePlayer.h"
#include "data/CLoadXml.h"
#include "data/TownRows.h"
#include "engine/base/Log.h"
#include "items/Reward.h"
#include "msg/KqMKoming.pb.h"
#include "vo/KqVRole.pb.h"

using namespace engine;

namespace {

struct Difficulty {
    const char *button, *lock, *logged;
};
// Difficulty 1 is at index 0. A null lock marks a difficulty that needs no level.
constexpr std::array<Difficulty, 4> difficulties{{{"Button_EASY", nullptr, "onEasyTouch"},
                                                  {"Button_COMMON", "ImageView_15", "onCommonTouch"},
                                                  {"Button_HARD", "ImageView_25", "onHardTouch"},
                                                  {"Button_NIGHTMARE", "ImageView_35", "onNightMareTouch"}}};

// The waves of a difficulty follow each other in the table.
const KongMingISO* rowOf(int difficulty, int wave) {
    const int waves = KongMingHelp::waves();
    // Keeps a lookup from running into the rows of another difficulty, and gives null for the -1
    // of a day that is over.
    if (wave < 1 || wave > waves) return nullptr;
    // With 10 waves, wave 2 of difficulty 3 is row 22.
    return CLoadXml::GetXml()->GetKongMingData(waves * (difficulty - 1) + wave);
}

std::string slotName(int slot) { return "ImageView_PropBg" + itostr(slot); }

}  // namespace

NewKomingBattlePopLayer::NewKomingBattlePopLayer(int wave) : Screen("NewKomingBattlePopLayer") {
    load("ui/NewVersionUI/NewKMHelpLevelLayer_1.json");
    onClick("Button_Close", &NewKomingBattlePopLayer::onClose);
    for (int difficulty = 1; difficulty <= static_cast<int>(difficulties.size()); ++difficulty) {
        showDifficulty(difficulty, wave);
    }
    popUp();
}

void NewKomingBattlePopLayer::showDifficulty(int difficulty, int wave) {
    const Difficulty& names = difficulties[static_cast<size_t>(difficulty - 1)];
    const KongMingISO *first = rowOf(difficulty, 1), *current = rowOf(difficulty, wave);
    // The level stands in the row of the first wave, so it is the same for every wave of the
    // difficulty. Without that row it is 0.
    const int level = first ? first->data17 : 0;
    const bool isOpen = !names.lock || GamePlayer::GetPlayer()->GetRole()->level() >= level;
    if (names.lock) {
        setVisible(names.lock, !isOpen);
        setText(names.lock, GameApi::GetString(1031, level));
    }
    if (Widget* button = widget(names.button)) {
        constexpr Color locked{119, 136, 153};
        // choose() looks at no level, so this is what holds back a locked difficulty here.
        button->setTouchEnabled(isOpen);
        if (!isOpen) button->setTint(locked);
    }
    onClick(names.button, [this, difficulty](Widget*) { choose(difficulty); });
    showRewards(difficulty, current);

    Widget* middle = widget("ImageViewMiddle_" + itostr(difficulty));
    Widget* number = engine::widget(middle, "LabelAtlas_Battle");
    Widget* sign = engine::widget(middle, "ImageView_AddSign");
    if (!middle || !number || !sign) return;
    if (!isOpen) {
        engine::setPicture(middle, middle->name(),
                           "ui/NewVersionUI/Common/new_kongmingyuanzhu_tongguankq_text.png");
    }
    const int bonus = current ? current->data18 : 0;
    number->setVisible(isOpen && bonus > 0);
    sign->setVisible(isOpen && bonus > 0);
    engine::setText(middle, "LabelAtlas_Battle", itostr(bonus));
    // The sign's place depends on the number's width, so the text has to be set first.
    sign->setPosition(number->position() + Vec2{number->size().width, 0});
}

// ---- Rewards

void NewKomingBattlePopLayer::showRewards(int difficulty, const KongMingISO* wave) {
    // Each difficulty has two neighbouring slots: 1 and 2 for the first, 7 and 8 for the fourth.
    const int itemSlot = 2 * difficulty - 1, soulSlot = 2 * difficulty;
    const bool hasItem = showReward(itemSlot, Reward::item, wave ? wave->data12 : "");
    const bool hasSouls = showReward(soulSlot, Reward::souls, wave ? wave->data14 : "");
    Widget *item = widget(slotName(itemSlot)), *souls = widget(slotName(soulSlot));
    if (!item || !souls) return;
    // The one that is left moves towards the middle.
    if (!hasItem) souls->setPosition(souls->position() - Vec2{souls->size().width / 2, 0});
    // Both shifts start from the current position, so a second call for the same difficulty would
    // move the slots further.
    if (!hasSouls) item->setPosition(item->position() + Vec2{item->size().width / 3, 0});
}

bool NewKomingBattlePopLayer::showReward(int slot, int kind, const std::string& packed) {
    std::vector<int> numbers;  // id, count and one without use
    CLoadXml::intParseUnderlineInt(packed, numbers);
    // Only exactly three numbers make a reward: 1203, 5 and 0 give id 1203, shown with x5.
    // Otherwise it stays blank, and a reward without a name hides its slot.
    const Reward reward = numbers.size() == 3 ? Reward{kind, numbers[0], numbers[1]} : Reward{};
    Widget* cell = widget(slotName(slot));
    const bool exists = !reward.name().empty();
    if (!cell) return exists;
    cell->setVisible(exists);
    if (!exists) return false;
    engine::setPicture(cell, "ImageView_Item", reward.picture());
    engine::setPicture(cell, "ImageView_Equality", reward.frame());
    engine::setText(cell, "LabelAtlas_Num", "x" + itostr(reward.count));
    LOG_DEBUG("Good Luck,All Can Get!");
    // The reward is captured by value, as the tap comes after this method has returned.
    cell->onClick(this, [this, reward, slot](Widget*) {
        LOG_DEBUG("Number is %d", slot);
        if (Ref<Node> tip = reward.tip()) addChild(tip, 2);
    });
    return true;
}

// ---- Buttons

void NewKomingBattlePopLayer::choose(int difficulty) {
    LOG_DEBUG("NewKomingBattlePopLayer::%s", difficulties[static_cast<size_t>(difficulty - 1)].logged);
    const KongMingISO* first = rowOf(difficulty, 1);
    if (!first) return;
    // Kept in a member because the callback takes no argument and runs only later, from the choice
    // of generals.
    chosen_ = first->data15;
    addChild(NewGeneralsArray::create(ShowGenPosType_KongMingHelp,
                                      {this, &NewKomingBattlePopLayer::onGenArrayCalledBack}),
             2);
}

void NewKomingBattlePopLayer::onGenArrayCalledBack() {
    GamePlayer::GetPlayer()->setKongMingDifficult(chosen_);
    ReqCheckKomingBattleMsg request;
    request.set_difficulty(chosen_);
    GameApi::SendMsg(request);
}

void NewKomingBattlePopLayer::onClose() { dismiss(); }
