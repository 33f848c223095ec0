/*
 * Lists the four difficulties of one beast with their rewards and asks the server to open the one
 * tapped. Which panels are open is settled in the constructor; updateData later renews just the
 * battle counts. The battles left come from NewFourMatrixEachData, so createSelectLayer fills it
 * before making or refreshing this screen.
 */
#include "tower/beasts/NewFourMatrixSelect.h"

#include "core/GameApi.h"
#include "data/CLoadXml.h"
#include "engine/base/Log.h"
#include "items/HeldTip.h"
#include "items/Reward.h"
#include "msg/KqMFourBeast.pb.h"
#include "tower/beasts/BuyTipsLayer.h"
#include "tower/beasts/NewFourMatrixEachData.h"

using namespace engine;

NewFourMatrixSelect::NewFourMatrixSelect(int beastType, int maxDifficulty)
    : Screen("NewFourMatrix_Select"), beastType_(beastType) {
    load("ui/NewVersionUI/NewFourMatrix_Select.json");
    onClick("Button_Close", &NewFourMatrixSelect::close);
    onClick("Button_Buy", &NewFourMatrixSelect::onBtnPlus);
    constexpr int difficulties = 4;
    for (int difficulty = 0; difficulty < difficulties; ++difficulty) {
        Widget* panel = widget("ImageView_Level" + itostr(difficulty + 1));
        // Both sides count from 0: a maxDifficulty of 1 opens ImageView_Level1 and
        // ImageView_Level2 and greys the other two.
        if (panel) fill(panel, difficulty, difficulty <= maxDifficulty);
    }
    updateData();
    popUp();
}

void NewFourMatrixSelect::fill(Widget* panel, int difficulty, bool open) {
    constexpr Color white{255, 255, 255}, grey{166, 166, 166};
    panel->setTint(open ? white : grey);
    engine::setVisible(panel, "ImageView_Recommend", open);
    engine::setVisible(panel, "ImageView_Open", !open);
    setUsable(panel, "Button_Difficulty", open);
    if (Widget* button = engine::widget(panel, "Button_Difficulty")) {
        button->onClick(this, [this, difficulty](Widget*) { onBtnDifficulty(difficulty); });
    }
    // The configuration counts beasts from 0, so beast 2 reads row 1.
    const std::array<int, 4>* row = CLoadXml::GetXml()->getFourBeastsData(beastType_ - 1, difficulty);
    if (!row) return;
    // The row holds the item id, its amount and the figure shown as LabelAtlas_Military.
    const Reward reward{Reward::item, (*row)[0], (*row)[1]};
    engine::setText(panel, "LabelAtlas_Military", itostr((*row)[2]));
    engine::setText(panel, "Label_Min_Max", "x" + itostr(reward.count));
    engine::setPicture(panel, "ImageView_Item", reward.picture());
    engine::setPicture(panel, "ImageView_Quality", reward.frame());
    Widget* room = engine::widget(panel, "ImageView_ItemBg");
    fitIcon(engine::widget(panel, "ImageView_Item"), room);
    if (!room) return;
    showTipWhenTapped(this, room, reward);
}

void NewFourMatrixSelect::updateData() {
    setText("LabelAtlas_TotalTime",
            CLoadXml::GetXml()->GetGlobalVariablesConfigt("Grade_four_battle_num_limit"));
    setText("LabelAtlas_LeftTime", itostr(NewFourMatrixEachData::getInstance()->m_iSurplusBattleTimes));
}

void NewFourMatrixSelect::reconnected() {
    ReqShowFourBeastDifficultyMsg request;
    request.set_fourbeasttypeid(beastType_);
    // A reply handled by createSelectLayer finds this screen by its name and calls updateData
    // instead of adding a second one.
    GameApi::SendMsg(request);
}

void NewFourMatrixSelect::onBtnDifficulty(int difficulty) {
    GameApi::playEffect(Sound::click);
    LOG_DEBUG("NewFourMatrix::onBtnDifficulty");
    ReqOpenFourBeastBattleMsg request;
    request.set_fourbeasttypeid(beastType_);
    request.set_difficulty(difficulty);
    // Once the stages are shown, createNFME removes the altar, and this screen goes with it as its
    // child.
    GameApi::SendMsg(request);
}

void NewFourMatrixSelect::onBtnPlus() {
    const int left = NewFourMatrixEachData::getInstance()->m_iSurplusBuyTimes;
    addChild(BuyTipsLayer::create(beastType_, left, BuyTipsLayer::price), 2);
}
