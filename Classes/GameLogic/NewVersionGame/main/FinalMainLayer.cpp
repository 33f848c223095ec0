/*
 * Builds the main screen and keeps its header, markers and popups in step with the role. The
 * constructor puts the layers together, binds the buttons and starts the frame updates; from then
 * on update compares the shared GamePlayer data with what was last shown and touches a widget only
 * where something differs. The popups after entering follow a state kept in GamePlayer, which
 * startPopups, OnActivity, ReqContinuousLogin and endPopups move forward. A lost connection during
 * the login rewards is remembered and made good by reconnected.
 */
#include "main/FinalMainLayer.h"

#include <algorithm>
#include <climits>
#include <utility>

#include "activity/centre/NewGameActivity.h"
#include "core/GameApi.h"
#include "core/GamePlayer.h"
#include "core/net/MessageUtil.h"
#include "core/NewDateAndTimeUtil.h"
#include "engine/base/Log.h"
#include "generals/GeneralPictures.h"
#include "main/FoldingButtons.h"
#include "main/MainLayerAniManager.h"
#include "main/NewTownLayer.h"
#include "main/NewVersionBroadCastLayer.h"
#include "main/StatusBar.h"
#include "main/VipLevelBox.h"
#include "msg/KqMChatSend.pb.h"
#include "social/FriendManager.h"
#include "social/GameEmailManager.h"
#include "social/NewChattingLayer.h"
#include "vo/KqVApplyFriend.pb.h"
#include "vo/KqVGrain.pb.h"
#include "vo/KqVRole.pb.h"

using namespace engine;

// What the widgets show at present, or the change counters they were drawn from. The starting
// values differ from those of a real role, so the first UpdateAllData fills in everything.
struct FinalMainLayer::Shown {
    int level = INT_MIN, exp = INT_MIN, nextLevelExp = INT_MIN, vipLevel = INT_MIN;
    int mail = -1, friends = -1, second = -1;
};

FinalMainLayer::FinalMainLayer()
    : Town("FinalMainLayer", Covers::nothing), shown_(std::make_unique<Shown>()) {
    // First, because an open popup takes the touches away from it as soon as another screen registers.
    load("ui/NewVersionUI/FinalMainLayer_Main_V1.json", Margins::open);
    // Before the status bar, which is drawn over the town also while it steps back.
    auto town = NewTownLayer::create();
    town_ = town;
    addChild(town, 0);
    auto bar = StatusBar::create();
    statusBar_ = bar;
    addChild(bar, StatusBar::shownZ);
    addChild(NewVersionBroadCastLayer::create(), 200);
    addChild(NewChattingLayer::create(), featureZ);

    // The labels, the folding buttons and the status bar have to exist before the two updates
    // below, which use them without a check.
    name_ = {root(), "Label_Name"};
    level_ = {root(), "Label_Level"};
    folding_ = std::make_unique<FoldingButtons>(root());
    bindButtons();
    UpdateHeadAndName();
    UpdateAllData();

    startPopups();
    // Asks for the friends' gifts a little later, apart from the requests that startPopups sends.
    after("gifts", 1, [] { FriendManager::getFriendManager()->sendViewStrengthReq(); });
    startUpdate();
}

// Defined here, where Shown is a complete type, because a unique_ptr can't delete a type that is
// only declared.
FinalMainLayer::~FinalMainLayer() = default;

FinalMainLayer* FinalMainLayer::getInstance() { return findScreen<FinalMainLayer>(); }

void FinalMainLayer::closed() {
    // The markers are cleared while this screen is still whole, before the base class closes it.
    MainLayerAniManager::getMainLayerAniManager()->clearAniInfo(this);
    Screen::closed();
}

// Everything laid over the town also pauses the town's buttons for a moment. While there is no
// town, as before the constructor adds it, only the child is added.
void FinalMainLayer::addChild(Ref<Node> child, int z) {
    Node::addChild(std::move(child), z);
    if (auto town = findScreen<NewTownLayer>()) town->pauseButtons(2);
}

void FinalMainLayer::bindButtons() {
    // The background gives up its touches, while the head picture needs them for the role screen
    // that is bound below.
    if (Widget* background = widget("ImageView_LeftUpBg")) background->setTouchEnabled(false);
    if (Widget* head = widget("ImageView_HeadBg")) head->setTouchEnabled(true);
    // Name and method stand together in one row, so a new button without arguments needs only a
    // row here. The rotation button is bound apart, as it calls the folding buttons and not this
    // class.
    constexpr struct {
        const char* widget;
        void (FinalMainLayer::*entry)();
    } buttons[] = {
        {"ImageView_HeadBg", &FinalMainLayer::OnRoleInfo},
        {"Button_Sign_In", &FinalMainLayer::OnSignIn},
        {"Button_Pay", &FinalMainLayer::OnPay},
        {"Button_Mail", &FinalMainLayer::OnMail},
        {"Button_Conversion", &FinalMainLayer::OnConversion},
        {"Button_Achievement", &FinalMainLayer::OnAchievement},
        {"Button_Strong", &FinalMainLayer::OnStrong},
        {"Button_Training_Hall", &FinalMainLayer::OnTrainingHall},
        {"Button_General", &FinalMainLayer::OnGeneral},
        {"Button_Backpack", &FinalMainLayer::OnBackpack},
        {"Button_Activity", &FinalMainLayer::OnActivity},
        {"Button_Task", &FinalMainLayer::onBtnTask},
        {"Button_Active", &FinalMainLayer::OnActive},
        {"Button_RuseSkill", &FinalMainLayer::OnRuseSkillLayerOpen},
    };
    for (const auto& [name, entry] : buttons) onClick(name, entry);
    onClick("Button_Rotation", [this](Widget*) { folding_->OnBack(); });
}

void FinalMainLayer::setLeftTopTouch(bool on) {
    // Kept besides the widgets' own state, because OnPanel asks for it before it opens the bowl.
    leftTopDisabled_ = !on;
    for (const char* name : {"Button_Sign_In", "Button_Pay", "Button_Mail"}) {
        if (Widget* button = widget(name)) button->setTouchEnabled(on);
    }
}

void FinalMainLayer::removeTown() {
    MainLayerAniManager::getMainLayerAniManager()->setMainTipAniPlay(MAIN_UI_TOWN, false);
    if (Node* town = GamePlayer::GetPlayer()->GetRegisterLayer("NewTownLayer")) town->removeFromParent();
    // Cleared so that it doesn't go on pointing at the layer that was just removed.
    town_ = nullptr;
}

// Shows as many rows as there are messages, 20 at most, and leaves their text alone. Three
// messages show the rows 3, 2 and 1; with 25 the first six steps all give row 20 and the rest go
// down to 1.
void FinalMainLayer::RefreshQueueToChatItemList(const std::vector<RespChatSendMsg>& queue) {
    constexpr size_t rows = 20;
    auto chat = findScreen<NewChattingLayer>();
    for (size_t i = 0; chat && i < queue.size(); ++i) {
        const int row = static_cast<int>(std::min(queue.size() - i, rows));
        if (Node* item = chat->root()->find("PrivateChatItem_" + itostr(row))) item->setVisible(true);
    }
}

// ---- The popups after entering. Whatever the server answers, they come to their end: only then the guide
// starts.

namespace {

// A reference, so the state can be assigned through it. It lives in GamePlayer and thus outlasts
// this screen.
MainState& mainState() { return GamePlayer::GetPlayer()->m_iMainState; }

}  // namespace

void FinalMainLayer::startPopups() {
    // Reading the flag also clears it, so rewards left over are asked for once. This way skips the
    // activities and the bulletin.
    if (std::exchange(GamePlayer::GetPlayer()->m_bLoginRewardsLeft, false)) return ReqContinuousLogin();
    if (mainState() != MainState::popupsToCome) return;
    if (GamePlayer::GetPlayer()->m_bNewRole) {
        // A new role gets no activities, so its popups are over at once; the bulletin is still
        // asked for.
        mainState() = MainState::popupsDone;
    } else {
        after("popups", 0.1f, [this] { OnActivity(); });
    }
    ReqOnlineServiceBulletin();
}

void FinalMainLayer::ReqOnlineServiceBulletin() {
    LOG_DEBUG("FinalMainLayer::ReqOnlineServiceBulletin");
    GameApi::SendMsg("ReqOnlineServiceBulletinMsg");
}

// Serves the button as well as the popups. Only the first call after entering moves the state on;
// later ones leave it alone, but still ask for the list again, even with the screen open.
void FinalMainLayer::OnActivity() {
    if (mainState() == MainState::popupsToCome) mainState() = MainState::activityOpen;
    if (!GamePlayer::GetPlayer()->GetRegisterLayer("NewGameActivity")) {
        addChild(NewGameActivity::create(), featureZ);
    }
    GameApi::SendMsg("ReqActivityListMsg");
}

void FinalMainLayer::ReqContinuousLogin() {
    LOG_INFO("FinalMainLayer::ReqContinuousLogin");
    // endPopups acts in this state only, so it has to be set for the rewards ever to count as
    // finished.
    mainState() = MainState::loginRewardsAsked;
    GameApi::SendMsg("ReqOpenContinueLoginUIMsg");
}

// The rewards are closed, or nothing will open them any more: no gift, an error, a damaged reply. After a
// lost line they are asked for again.
void FinalMainLayer::endPopups() {
    // As long as a reply is awaited, the rewards may still open, so the end is not yet decided.
    if (mainState() != MainState::loginRewardsAsked || MessageUtil::getInstance()->awaitedReplies() > 0)
        return;
    if (GamePlayer::GetPlayer()->GetRegisterLayer("NewContinuousLoginLayer")) return;
    mainState() = MainState::popupsDone;
    // Without a connection the answer can't have been a refusal, so reconnected starts the request
    // over, which also takes the state back from popupsDone.
    rewardsLost_ = !MessageUtil::getInstance()->isConnected();
}

void FinalMainLayer::reconnected() {
    if (std::exchange(rewardsLost_, false)) ReqContinuousLogin();
}

// ---- What a frame does

void FinalMainLayer::update(float seconds) {
    // Comes first, so that popups which end in this frame are settled before the guide has its
    // turn.
    endPopups();
    UpdateAllData();
    UpdateRefreshGuide(seconds);
}

void FinalMainLayer::UpdateAllData() {
    const VRole& role = *GamePlayer::GetPlayer()->GetRole();
    if (role.exp() != shown_->exp || role.nextuplevelexp() != shown_->nextLevelExp) {
        shown_->exp = role.exp();
        shown_->nextLevelExp = role.nextuplevelexp();
        const float all = static_cast<float>(role.nextuplevelexp());
        // A role at the highest level has no next one.
        const float percent = all > 0 ? static_cast<float>(role.exp()) / all * 100 : role.exp() > 0 ? 100 : 0;
        setPercent("LoadingBar_Exp", static_cast<float>(static_cast<int>(std::min(percent, 100.f))));
    }
    if (role.level() != shown_->level) {
        shown_->level = role.level();
        // Levels of three digits get the smaller font.
        setRoleLevel(role.level(), role.level() > 99 ? 24 : 30);
        // These buttons depend on the role's level, so it is enough to look at them again when the
        // level changes.
        showReached(widget("Button_Strong"), "Strengthen_the_open_grade");
        showReached(widget("Button_Training_Hall"), "Training_field_open_grade");
        showReached(widget("Button_Task"), "Task_turned_rating");
        showReached(widget("Button_Active"), "Open_daily_rating");
    }
    VIPFocus();
    RefreshMailFocus();
    RefreshFriendApplyFocus();

    MainLayerAniManager* markers = MainLayerAniManager::getMainLayerAniManager();
    // Waits until the folding buttons have come to rest.
    if (folding_->isIdle()) markers->playMainUiAni();
    statusBar_->updateStatus();
    statusBar_->energyTip();
    markers->setLevelUpInfo(false);
    markers->playMainMoneyAni();
}

// Level 0 hides both the picture and the number.
void FinalMainLayer::VIPFocus() {
    const int level = GamePlayer::GetPlayer()->GetRole()->viplevel();
    if (level == shown_->vipLevel) return;
    shown_->vipLevel = level;
    setVisible("ImageView_VIP", level != 0);
    setVisible("LabelAtlas_VIPLevel", level != 0);
    setText("LabelAtlas_VIPLevel", itostr(level));
}

void FinalMainLayer::RefreshMailFocus() {
    GameEmailManager* mail = GameEmailManager::getInstance();
    // Compares a counter instead of the mails, so a frame without news costs almost nothing.
    if (mail->changes() == shown_->mail) return;
    shown_->mail = mail->changes();
    MainLayerAniManager::getMainLayerAniManager()->setMainTipShow(MAIN_UI_MAIL, mail->unreadMailNum() > 0);
}

void FinalMainLayer::RefreshFriendApplyFocus() {
    FriendManager* friends = FriendManager::getFriendManager();
    // The renewal is checked when the game's second changes, not in each frame.
    if (const int now = GamePlayer::GameTime(); now != shown_->second) {
        constexpr int giftsADay = 6;
        const int last = std::exchange(shown_->second, now);
        const auto renewal = NewDateAndTimeUtil::parseServerDateLocalTime("4:00:00");
        // The game may have slept over it. How many gifts may be taken now the server tells.
        if (last > 0 && last < renewal && renewal <= now) {
            friends->setstrengthTime(giftsADay);
            friends->sendViewStrengthReq();
        }
    }
    if (friends->changes() == shown_->friends) return;
    // Applicants light the marker only while there is room: with the friend list full, they don't
    // count.
    const bool asked = !friends->getApplyList().empty() &&
                       static_cast<int>(friends->getFriendOrderedList().size()) != friends->getMaxFriendNum();
    // Gifts count only while some may still be taken today; either reason is enough for the
    // marker.
    const bool gifts = !friends->getStrengthList().empty() && friends->getLeftRecvTime() > 0;
    shown_->friends = friends->changes();
    MainLayerAniManager::getMainLayerAniManager()->setMainTipShow(MAIN_UI_FRIEND, asked || gifts);
}

// ---- The role's header

void FinalMainLayer::UpdateHeadAndName() {
    const VRole& role = *GamePlayer::GetPlayer()->GetRole();
    const std::string picture = headPicture(role.roleiconid());
    setPicture("ImageView_Head", picture);
    if (Node* screen = GamePlayer::GetPlayer()->GetRegisterLayer("NewRoleLayer")) {
        // The role screen shows the same picture and would keep the old one. The engine's function
        // is named in full because the member of the same name hides it here.
        engine::setPicture(screen, "ImageView_Head", picture);
    }
    setRoleName(oneLine(role.name()), asItIs);
}

// With asItIs the label keeps its font size; any other value is set before the text.
void FinalMainLayer::setRoleName(std::string_view name, int fontSize) {
    if (fontSize != asItIs) name_.setFontSize(fontSize);
    name_.setText(name);
}

void FinalMainLayer::setRoleLevel(int level, int fontSize) {
    if (fontSize != asItIs) level_.setFontSize(fontSize);
    level_.setText(itostr(level));
}

void FinalMainLayer::setStatusBarEnabled(bool shown) { statusBar_->setStatusBarEnabled(shown); }

// ---- A recharge has raised the VIP level

void FinalMainLayer::popUpVipLevelBox(int beforeLevel, int afterLevel) {
    addChild(make<VipLevelBox>(beforeLevel, afterLevel), StatusBar::shownZ + 1);
}
