/*
 * Fills a prepared layout with a stage's name, story, power, prizes and enemies. The constructor
 * ties the touch tips to their frames once. Each call of show then changes what those tips read:
 * the prizes in shown_ and the tag on each enemy's frame. The numbers in widget names start at 1,
 * while shown_ counts from 0.
 */
#include "battle/campaign/StageCard.h"

#include "battle/FlightManager.h"
#include "battle/GameHurdleManager.h"
#include "battle/NewMonsterTipsLayer.h"
#include "core/GameApi.h"
#include "core/Quality.h"
#include "data/BattleRows.h"
#include "data/CampaignRows.h"
#include "data/CLoadXml.h"
#include "data/ItemRows.h"
#include "engine/ui/Label.h"
#include "generals/GeneralPictures.h"
#include "items/HeldTip.h"

using namespace engine;

namespace {

constexpr int certain = 10000, lastNamedGeneral = 100;

std::string numbered(const char* name, int number) { return name + itostr(number); }

}  // namespace

// The tips are made at the touch and not here, so they follow the stage shown last. They hold
// this, so the card has to stay at its address for as long as the frames can be touched.
StageCard::StageCard(Screen* screen, Widget* root) : root_(root) {
    for (int i = 1; i <= prizes; ++i) {
        if (Widget* frame = widget(root, numbered("ImageView_GetQ", i))) {
            showTipWhileHeld(screen, frame, [this, i] { return shown_[static_cast<size_t>(i - 1)].tip(); });
        }
    }
    for (int i = 1; i <= enemies; ++i) {
        if (Widget* frame = widget(root, numbered("ImageView_Q", i))) {
            showTipWhileHeld(screen, frame, [frame]() -> Ref<Node> {
                auto tip = NewMonsterTipsLayer::create(frame->tag());
                tip->setMidPos();
                return tip;
            });
        }
    }
}

void StageCard::show(const FLIGHTLEVEL_CONF& stage) {
    setText(root_, "Label_Name", stageName(stage));
    for (const char* name : {"Label_Discribe", "Label_DiscribeUp"}) {
        if (auto story = dynamic_cast<Label*>(widget(root_, name))) {
            story->setArea(450, 80);
            story->setText(stage.data16);
        }
    }
    setText(root_, "Label_Power", itostr(stage.data27));
    showPrizes(stage);
    showEnemies(stage);
}

// Souls come first.
void StageCard::showPrizes(const FLIGHTLEVEL_CONF& stage) {
    int count = 0;
    const auto add = [&](const Reward& prize, const std::string& icon, const std::string& frame, int chance) {
        // The place in shown_ is taken before the step and the widget number after it: the first
        // prize goes to shown_[0] and ImageView_Get1.
        shown_[static_cast<size_t>(count++)] = prize;
        setPicture(root_, numbered("ImageView_Get", count), icon);
        setPicture(root_, numbered("ImageView_GetQ", count), frame);
        setVisible(root_, numbered("ImageView_Must", count), chance == certain);
    };
    std::vector<int> soul;
    // Only the entry before the first comma counts; without a comma find gives npos and the whole
    // cell is taken. "5_2_10000,7_1_500" gives general 5, two souls and the chance 10000, which
    // shows the sign of a certain prize.
    CLoadXml::intParseUnderlineInt(stage.data26.substr(0, stage.data26.find(',')), soul);
    if (soul.size() == 3) {
        add({Reward::souls, soul[0], soul[1]}, headPicture(soul[0]),
            "ui/NewVersionUI/Common/new_yinghun_k_bg.png", soul[2]);
    }
    for (const RewardItemData& drop :
         GameHurdleManager::GetHurdleManagerIndance()->getRewardItemData(stage.data1)) {
        // shown_ has three places, so after a soul two items still fit.
        if (count == prizes) break;
        add({Reward::item, drop.item->itemId, drop.count}, "ui/NewVersionUI/Item/" + drop.item->icon,
            "ui/NewVersionUI/Common/EQuality" + itostr(drop.item->quality) + ".png", drop.chance);
    }
    spread("ImageView_GetBG", count, prizes, 400);
}

void StageCard::showEnemies(const FLIGHTLEVEL_CONF& stage) {
    int count = 0;
    for (int id : stage.monsters) {
        const Monster* monster = FlightManager::getFlightManagerIndance()->getOneBossData(id);
        // An id of 0 ends the list, while an unknown monster is skipped without leaving a gap in
        // the slots.
        if (id == 0) break;
        if (!monster) continue;
        ++count;
        const bool isGeneral = monster->data5 <= lastNamedGeneral;
        setPicture(root_, numbered("ImageView_Gen", count), numberedHead(monster->data5));
        setPicture(root_, numbered("ImageView_Q", count), QualityFrameImage(monster->data3));
        setVisible(root_, numbered("ImageView_Boss", count), isGeneral);
        // The tip of this frame reads the monster's id from the tag.
        if (Widget* frame = widget(root_, numbered("ImageView_Q", count))) frame->setTag(id);
        Widget* slot = widget(root_, numbered("ImageView_GenBG", count));
        if (slot && count == 1) slot->setScale(isGeneral ? 0.7f : 0.6f);
    }
    spread("ImageView_GenBG", count, enemies, 540);
}

// At even distances round the middle; the rest is hidden.
void StageCard::spread(const char* name, int shown, int all, float width) {
    for (int i = 1; i <= all; ++i) {
        Widget* slot = widget(root_, numbered(name, i));
        if (!slot) continue;
        slot->setVisible(i <= shown);
        // Three shown on a width of 400 stand at 1/4, 2/4 and 3/4 of it, so at -100, 0 and 100.
        // With none shown the divisor is still 1.
        const auto place = static_cast<float>(i) / static_cast<float>(shown + 1);
        slot->setPosition(place * width - width / 2, slot->position().y);
    }
}
