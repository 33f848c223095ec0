/*
 * Shows the achievements as a row of cards built from the server's list. InitAchievmentMethod()
 * stores the list and resets the count of built cards, then update() builds one card per frame
 * until the count reaches the list's size. A claim goes out from a card's button and is remembered
 * in claimed_ until the reply replaces that entry and refills its card in place. The static
 * functions turn a table row into wording, picture and rewards, and are shared with the claim
 * dialog.
 */
#include "activity/achievements/NewVersionAchieveMentLayer.h"

#include <algorithm>
#include <cmath>
#include <utility>

#include "core/GameApi.h"
#include "core/GamePlayer.h"
#include "core/TownMarks.h"
#include "data/ActivityRows.h"
#include "data/CLoadXml.h"
#include "engine/base/Log.h"

using namespace engine;

namespace {

constexpr const char* screenName = "NewVersionAchieveMentLayer";
constexpr const char* pictures = "ui/NewVersionUI/Common/";
// A row's data2, counted from 1, picks the entry: 1 gives "roleup", 12 gives
// "chengjiu_wujiang_text". The order has to follow the table.
constexpr const char* categories[] = {"roleup",
                                      "battlezhan",
                                      "strongerexercise",
                                      "battledou",
                                      "superroad",
                                      "fighterji",
                                      "inherit",
                                      "nodouble",
                                      "chengjiu_qunxiongshouji_text",
                                      "chengjiu_weijiangshouji_text",
                                      "chengjiu_shujiangshouji_text",
                                      "chengjiu_wujiang_text"};

void showMarker(bool waits) {
    TownMarks* markers = TownMarks::getInstance();
    markers->setMainTipShow(MAIN_UI_ACHIEVEMENT, waits);
    markers->setMainTipAniPlay(MAIN_UI_ACHIEVEMENT, waits);
}

}  // namespace

// ---- What an achievement is

NewVersionAchieveMentLayer::Wording NewVersionAchieveMentLayer::wordingOf(const std::string& text) {
    const size_t dash = text.find('-');
    if (dash == text.npos) return {text, "", ""};
    // A missing colon is npos, the largest value, so min() falls back to the dash, as it does for
    // a colon behind it. "Level:reach-20" gives "Level", "reach" and "-20"; "Level-20" gives
    // "Level", "" and "-20". The rest keeps its dash.
    const size_t colon = std::min(text.find(':'), dash);
    const size_t middle = colon == dash ? dash : colon + 1;
    return {text.substr(0, colon), text.substr(middle, dash - middle), text.substr(dash)};
}

std::string NewVersionAchieveMentLayer::seriesPicture(const ACHIEVENMENT& row) {
    // An empty name tells fill() to leave the series part of the card as it was loaded.
    if (row.data2 < 1 || row.data2 > static_cast<int>(std::size(categories))) return "";
    return pictures + std::string(categories[row.data2 - 1]) + ".png";
}

std::vector<Reward> NewVersionAchieveMentLayer::rewardsOf(const ACHIEVENMENT& row) {
    std::vector<Reward> rewards = Reward::list(Reward::item, row.data7);
    for (const Reward& souls : Reward::list(Reward::souls, row.data8)) rewards.push_back(souls);
    if (row.data9 > 0) rewards.push_back({Reward::coin, 0, row.data9});
    if (row.data10 > 0) rewards.push_back({Reward::gold, 0, row.data10});
    // The order above decides what is dropped: items come before souls, coin and gold, so two
    // items and some coin show only the items.
    if (rewards.size() > 2) rewards.resize(2);
    return rewards;
}

NewVersionAchieveMentLayer::NewVersionAchieveMentLayer() : Screen(screenName) {
    load("ui/NewVersionUI/NewAchievementLayer_1.json");
    onClick("Button_Close", &NewVersionAchieveMentLayer::OnClose);
    cards_ = widget<ScrollView>("ScrollView_Item");
    clip(cards_, 3);
    popUp();
    startUpdate();
}

// ---- What the server says

void NewVersionAchieveMentLayer::InitAchievmentMethod(const RespShowAchievementMsg& reply) {
    list_ = reply;
    // Setting built_ to 0 makes update() build the cards anew, so the old ones must go, or each
    // would hang there twice.
    built_ = claimed_ = 0;
    if (cards_) cards_->removeAllChildren();
}

void NewVersionAchieveMentLayer::ReInitAchieveMentTableList(int claimed, const Achievement& next) {
    LOG_DEBUG("NewVersionAchieveMentLayer::ReInitAchieveMentTableList");
    // Any answer ends the pending claim, even one that finds no entry below.
    const int asked = std::exchange(claimed_, 0);
    if (claimed == 0) claimed = asked;  // not every server names it
    auto& all = *list_.mutable_achievement();
    auto place = std::ranges::find(all, claimed, &Achievement::id);
    if (place == all.end()) return;
    // The last of its series: the server knows what is left.
    if (!CLoadXml::GetXml()->GetAchieveMent(next.id())) return GameApi::SendMsg("ReqShowAchievementMsg");
    *place = next;
    // The card still bears the claimed id as its tag until fill() gives it the next one. If its
    // turn in update() hasn't come, there is no card yet, and it will be built from the entry just
    // replaced.
    auto card = cards_ ? dynamic_cast<Widget*>(cards_->childWithTag(claimed)) : nullptr;
    if (card) fill(card, next);
}

// ---- Cards

void NewVersionAchieveMentLayer::InitAchieveMentTable() {
    LOG_DEBUG("NewVersionAchieveMentLayer::InitAchieveMentTable");
    // Counted before the checks, so an entry that can't be shown is skipped rather than tried
    // again every frame.
    const Achievement& achievement = list_.achievement(built_++);
    if (!CLoadXml::GetXml()->GetAchieveMent(achievement.id())) return;
    Ref<Widget> card = layouts::load("ui/NewVersionUI/NewAchievementLayer_3.json");
    if (!card || !cards_) return;
    cards_->addChild(card);
    fill(card, achievement);
    cards_->setDirection(ScrollDirection::horizontal);
    cards_->layOut();
    // The first card stays where the guide points.
    if (GameApi::IsTheNewGuide()) cards_->setDirection(ScrollDirection::none);
}

void NewVersionAchieveMentLayer::fill(Widget* card, const Achievement& achievement) {
    // The row is used without a check: both callers have looked it up first and stop if it is
    // missing.
    const ACHIEVENMENT& row = *CLoadXml::GetXml()->GetAchieveMent(achievement.id());
    card->setTag(row.data1);
    card->setName("Achievement_" + itostr(row.data1));

    if (const std::string series = seriesPicture(row); !series.empty()) {
        engine::setPicture(card, "ImageView_177",
                           pictures + GameApi::GetString("icon_achievement_%d.png", row.data2));
        engine::setPicture(card, "ImageView_RoleUp", series);
        engine::setText(card, "LabelAtlas_8", itostr(row.data3));
        Widget *word = engine::widget(card, "ImageView_RoleUp"),
               *number = engine::widget(card, "LabelAtlas_8");
        if (word && number) {
            // Centres word and number as a pair. On a card 200 wide, a word of 80 and a number of
            // 32 make 120 with the gap: the word goes to x 80 and the number to 160, the right end
            // of the pair.
            const float gap = 8, width = word->size().width + gap + number->size().width;
            word->setPosition((card->size().width - width + word->size().width) / 2, word->position().y);
            number->setPosition((card->size().width + width) / 2, word->position().y);
        }
    }
    const Wording words = wordingOf(row.data6);
    engine::setText(card, "Label_Title", words.title);
    engine::setText(card, "Label_Content", words.middle + words.rest);

    const std::vector<Reward> rewards = rewardsOf(row);
    Widget* slots[] = {engine::widget(card, "ImageView_PropBg1"), engine::widget(card, "ImageView_PropBg2")};
    for (size_t i = 0; i < 2; ++i) {
        if (!slots[i]) continue;
        slots[i]->setVisible(i < rewards.size());
        if (i < rewards.size()) rewards[i].showIn(slots[i]);
        // One reward stands in the middle; two stand at 28% and 72% of the card's width.
        const float middle = card->size().width / 2, aside = 0.22f * card->size().width;
        slots[i]->setPosition(rewards.size() < 2 ? middle
                              : i == 0           ? middle - aside
                                                 : middle + aside,
                              slots[i]->position().y);
    }

    const bool reached = achievement.status() == Achievement::CAN_GET_STATUS;
    engine::setVisible(card, "ImageView_LoadBg", !reached);
    engine::setText(card, "Label_CurNum", itostr(achievement.curprogress()) + "/" + itostr(row.data4));
    // Cutting off the fraction keeps a bar at 99.5 percent from looking full.
    engine::setPercent(card, "LoadingBar", std::trunc(percentOf(achievement.curprogress(), row.data4, 0)));
    if (Widget* get = engine::widget(card, "Button_Get")) {
        // The tag carries the id to OnButtonGetEvent(). It is set on every fill, as a card passes
        // from one achievement to the next of its series.
        get->setTag(row.data1);
        get->setEnabled(reached);
        get->onClick(this, &NewVersionAchieveMentLayer::OnButtonGetEvent);
    }
}

// ---- Buttons

void NewVersionAchieveMentLayer::OnButtonGetEvent(Widget* button) {
    LOG_DEBUG("NewVersionAchieveMentLayer::OnButtonGetEvent");
    LOG_DEBUG("You Touch Button:%d", button->tag());
    // claimed_ holds a single id, so a second claim has to wait for the reply to the first.
    if (GameApi::awaitsReply("ReqGetAchievementMsg")) return;
    GameApi::playEffect(Sound::click);
    GameApi::removeGuide();
    // Set before the reply comes, so that update() stops counting this achievement for the town's
    // marker right away; claimFailed() takes it back.
    claimed_ = button->tag();
    ReqGetAchievementMsg request;
    request.set_id(claimed_);
    GameApi::SendMsg(request);
}

// The reply starts the cards afresh and also clears a claim whose answer was lost with the line.
void NewVersionAchieveMentLayer::reconnected() { GameApi::SendMsg("ReqShowAchievementMsg"); }

void NewVersionAchieveMentLayer::OnClose() {
    LOG_DEBUG("NewVersionAchieveMentLayer::onClose");
    GameApi::removeGuide();
    dismiss();
}

// ---- What a frame does

void NewVersionAchieveMentLayer::update(float) {
    // A card a frame, so that a long list doesn't hold up the opening.
    if (built_ < list_.achievement_size()) InitAchieveMentTable();
    // The guide points at the first card's button.
    if (built_ > 0 && list_.achievement(0).status() == Achievement::CAN_GET_STATUS) {
        // A built_ above 0 proves that the list has a first entry, so achievement(0) may be read.
        GamePlayer::GetPlayer()->setLayerLoaded(screenName, true);
    }
    // Looks at the whole list, not just at the cards built so far, so the marker is right from the
    // first frame after the reply.
    showMarker(std::ranges::any_of(list_.achievement(), [this](const Achievement& achievement) {
        return achievement.status() == Achievement::CAN_GET_STATUS && achievement.id() != claimed_;
    }));
    if (!cards_) return;
    // x is 0 at the left end and falls below it as the row scrolls. With 900 of cards in a view of
    // 600, the right arrow shows at x 0 (900 > 601) and goes at x -300 (600 > 601 fails); the 1
    // absorbs rounding.
    const float x = cards_->innerPosition().x;
    setVisible("ImageView_Left", x < 0);
    setVisible("ImageView_Right", x + cards_->innerSize().width > cards_->size().width + 1);
}

void NewVersionAchieveMentLayer::closed() {
    // Only the animation is switched on; whether the marker is visible stays as the last update()
    // left it.
    TownMarks::getInstance()->setMainTipAniPlay(MAIN_UI_ACHIEVEMENT, true);
    Screen::closed();
}
