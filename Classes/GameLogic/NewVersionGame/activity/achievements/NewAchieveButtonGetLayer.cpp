/*
 * Shows one achievement's picture and rewards and sends the request that claims it. The button and
 * a touch beside the sheet both close the screen at once; the reply isn't awaited here but booked
 * by AchievementRewardGetHandler. Picture and rewards come from the same static functions that
 * fill the cards of NewVersionAchieveMentLayer, so a change there shows here too.
 */
#include "activity/achievements/NewAchieveButtonGetLayer.h"

#include "activity/achievements/NewVersionAchieveMentLayer.h"
#include "core/GameApi.h"
#include "data/ActivityRows.h"
#include "data/CLoadXml.h"
#include "engine/base/Log.h"

using namespace engine;

NewAchieveButtonGetLayer::NewAchieveButtonGetLayer(int achievementId)
    : Screen("NewAchieveButtonGetLayer"), achievementId_(achievementId) {
    load("ui/NewVersionUI/NewAchieveButtonGetLayer_1.json");
    BindData();
    onClick("Button_Sure", &NewAchieveButtonGetLayer::OnSure);
    constexpr int beforeWidgets = -128;
    // Returning false declines a touch on the sheet, which the button needs, and any touch while
    // the screen is already closing.
    const auto began = [this](const Touch& touch) {
        const Widget* sheet = widget("ImageView_Bg");
        if (isClosing() || (sheet && sheet->contains(touch.position))) return false;
        LOG_DEBUG("Touch Location:%f,%f", touch.position.x, touch.position.y);
        close();
        return true;
    };
    touch::listen(this, beforeWidgets, {.began = began, .swallow = true});
    popUp();
}

void NewAchieveButtonGetLayer::BindData() {
    LOG_DEBUG("The Tag is:%i", achievementId_);
    const ACHIEVENMENT* row = CLoadXml::GetXml()->GetAchieveMent(achievementId_);
    if (!row) return;
    setPicture("ImageView_LevelName", NewVersionAchieveMentLayer::seriesPicture(*row));
    const std::vector<Reward> rewards = NewVersionAchieveMentLayer::rewardsOf(*row);
    for (size_t i = 0; i < 2; ++i) {
        Widget* slot = widget("ImageView_AwardBg" + itostr(static_cast<int>(i) + 1));
        if (!slot) continue;
        // A slot without a reward is hidden. With a single reward both slots move to the middle,
        // but only the first is visible.
        slot->setVisible(i < rewards.size());
        if (i < rewards.size()) rewards[i].showIn(slot);
        // One alone stands in the middle.
        if (rewards.size() == 1) slot->setPosition(root()->size().width / 2, slot->position().y);
    }
}

void NewAchieveButtonGetLayer::OnSure() {
    GameApi::playEffect(Sound::click);
    ReqGetAchievementMsg request;
    request.set_id(achievementId_);
    GameApi::SendMsg(request);
    close();
}
