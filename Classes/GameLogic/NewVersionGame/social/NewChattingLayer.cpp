/*
 * Runs the chat drawer of the town. Arriving lines go through addWorldItem into ChatMsgManager,
 * which holds the lines of both channels; the lists and the strip with the last line are redrawn
 * from there. Two flags follow the slide: isShown_ turns when it starts, isOpen_ becomes true only
 * when the drawer is fully out. Sending locks the send button until clearEditBoxText,
 * makeSendTextButtonActive or update frees it.
 */
#include "social/NewChattingLayer.h"

#include "core/GameApi.h"
#include "core/GamePlayer.h"
#include "core/net/MessageUtil.h"
#include "core/text/ChatCursorTextField.h"
#include "core/Town.h"
#include "core/widgets/Line.h"
#include "engine/base/Log.h"
#include "engine/scene/Action.h"
#include "engine/scene/Director.h"
#include "msg/KqMChatSend.pb.h"
#include "msg/KqMGuildChat.pb.h"
#include "msg/KqMPushChat.pb.h"
#include "msg/KqMRole.pb.h"
#include "social/ChatList.h"
#include "social/ChatMsgManager.h"

using namespace engine;

namespace {

// Counted for each channel on its own: the 21st line pushes out the oldest.
constexpr size_t keptLines = 20;
constexpr float slideSeconds = 0.3f;

}  // namespace

NewChattingLayer::NewChattingLayer() : Screen("NewChattingLayer", Covers::nothing) {
    load("ui/NewVersionUI/NewChattingLayer.json", Margins::open);
    onClick("Button_Bound_Show", &NewChattingLayer::onClickToShow);
    onClick("Panel_Last", &NewChattingLayer::onClickToShow);
    onClick("Button_Bound_Hide", &NewChattingLayer::onClickToHide);
    onClick("Panel_Outside", [this](Widget*) { slideOut(); });
    onClick("Button_World", &NewChattingLayer::onClickWorldButton);
    onClick("Button_JunDui", &NewChattingLayer::onClickPartyButton);
    onClick("Button_Sure_Input", &NewChattingLayer::onClickSendTextButton);

    const Handler<Widget*> tapped(this, &NewChattingLayer::onClickToShowPlayerInfo);
    world_ = std::make_unique<ChatList>(widget<ScrollView>("ScrollView_World"), ChatList::world, tapped);
    guild_ = std::make_unique<ChatList>(widget<ScrollView>("ScrollView_JunDui"), ChatList::guild, tapped);
    if (Widget* hollow = widget("ImageView_EditBox_Bg")) {
        constexpr int placeholderText = 614;
        constexpr float margin = 20;
        // The field is narrower than its box by the margin on both sides: a box 400 wide leaves
        // 360 for the text.
        const Size size = hollow->size();
        auto field = ChattingCursorLeftTextField::textFieldWithPlaceHolder(
            GameApi::GetString(placeholderText), "Arial", 28, {size.width - 2 * margin, size.height});
        field->setName("TextField_EditBox_Bg");
        field->setMaximum(28);
        field->setPosition(size.width / 2, size.height / 2);
        field_ = field;
        hollow->addChild(field);
    }
    drawer_ = widget("Panel_ChatWt");
    if (drawer_) {
        // Taken before any slide moves the drawer, since openPlace works out every later position
        // from it.
        layoutPlace_ = drawer_->position();
        drawer_->setVisible(false);
    }
    showTab(true);
    showLast();
    showUnread(0);
    startUpdate();
}

NewChattingLayer::~NewChattingLayer() = default;

// ---- Opening and closing

// The drawer comes out of the screen's edge, however wide that is.
Vec2 NewChattingLayer::openPlace() const {
    // The layout is made for the design width, and half of the surplus lies on each side. With a
    // window of 1400 and a design of 1200 the margin is 100, so a drawer laid out at x = 0 opens
    // at -100.
    const float margin = (director::windowSize().width - director::designSize().width) / 2;
    return {layoutPlace_.x - margin, layoutPlace_.y};
}

// Its own width and 20 more to the left of the open place. Needs drawer_: the callers get here
// only after onClickToShow has found one.
Vec2 NewChattingLayer::hiddenPlace() const { return openPlace() - Vec2{drawer_->size().width + 20, 0}; }

void NewChattingLayer::onClickToShow() {
    // Without a drawer isShown_ never becomes true, and that keeps slideOut and update from using
    // a null drawer_.
    if (isShown_ || !drawer_) return;
    GameApi::playEffect(Sound::opening);
    GameApi::SendMsg("ReqGuildChatMsg");
    LOG_INFO("NewChattingLayer::OnClickToShow");
    isShown_ = true;
    showUnread(0);
    setMainUIEnabled(false);
    refrushChatView();
    // A drawer that is still sliding out is visible and turns round where it is; only a hidden one
    // is put at the start.
    if (!drawer_->isVisible()) drawer_->setPosition(hiddenPlace());
    drawer_->setVisible(true);
    slideTo(openPlace(), [this] { isOpen_ = true; });
    if (Widget* town = widget("Panel_Outside")) town->run(fadeIn(slideSeconds));
}

void NewChattingLayer::onClickToHide() {
    LOG_INFO("NewChattingLayer::onClickToHide");
    // slideOut checks this too, but here it also keeps the closing sound from playing for a drawer
    // that is already closed.
    if (!isShown_) return;
    GameApi::playEffect(Sound::closing);
    slideOut();
}

void NewChattingLayer::slideOut() {
    if (!isShown_) return;
    // isOpen_ has to fall before the slide starts, or update would put the drawer back to its open
    // place in every frame.
    isShown_ = isOpen_ = false;
    if (Widget* town = widget("Panel_Outside")) town->run(fadeOut(slideSeconds));
    slideTo(hiddenPlace(), [this] {
        if (field_) field_->closeIME();  // it may have been tapped on the way
        drawer_->setVisible(false);
        setMainUIEnabled(true);
    });
}

void NewChattingLayer::slideTo(Vec2 position, std::function<void()> done) {
    // Ends a slide under way together with its closing call. Otherwise reopening during a close
    // would still hide the drawer and give the touches back to the town.
    drawer_->stopActions();
    drawer_->run(sequence(
        {engine::moveTo(slideSeconds, position), call([done = std::move(done)](Node*) { done(); })}));
}

// While the drawer is open, the town below takes no touches.
void NewChattingLayer::setMainUIEnabled(bool enabled) {
    GamePlayer* player = GamePlayer::GetPlayer();
    if (player->GetRegisterLayer("NewChattingLayer") != this) return;  // the next town has its own
    player->RemoveRegisterLayer("NewChattingLayer", this);
    player->RegisterGameLayer("NewChattingLayer", this, enabled, enabled);
    setVisible("Panel_Outside", !enabled);
    setVisible("Button_Bound_Show", enabled);
}

// ---- Channels

void NewChattingLayer::onClickWorldButton() {
    LOG_INFO("NewChattingLayer::onClickWorldButton");
    GameApi::playEffect(Sound::click);
    showWorld();
}

void NewChattingLayer::showWorld() {
    showTab(true);
    refrushChatView();
}

void NewChattingLayer::onClickPartyButton() {
    LOG_INFO("NewChattingLayer::onClickPartyButton");
    constexpr int noGuildText = 856;
    // The guild is asked for even when the tab is refused: once reInitOverGuildScrollViewData has
    // run for the answer, the next tap gets in.
    if (!isGuildReady_) GameApi::SendError(noGuildText);
    GameApi::SendMsg("ReqGuildChatMsg");
    if (!isGuildReady_) return;
    showTab(false);
    refrushChatView();
}

// The player has left his guild, or it is gone.
void NewChattingLayer::refuseGuild() {
    // Cleared first, so the guild tab stays refused until guild data arrives again.
    isGuildReady_ = false;
    showWorld();
}

void NewChattingLayer::showTab(bool world) {
    isWorldCurrent_ = world;
    if (Widget* button = widget("Button_World")) button->setBright(world);
    if (Widget* button = widget("Button_JunDui")) button->setBright(!world);
    setEnabled("ImageView_World", world);
    setEnabled("Panel_Jun_Dui", !world);
}

void NewChattingLayer::reInitOverGuildScrollViewData(const RespGuildChatMsg& guild) {
    LOG_INFO("NewChattingLayer::InitOverGuildScrollViewData");
    isGuildReady_ = true;
    setText("Label_Group_Name", guild.guuildname());
    setText("Label_Cur", itostr(guild.guildcountnum()) + " / " + itostr(guild.guildmaxnum()));
}

// ---- Lines

void NewChattingLayer::addWorldItem(const PushChatMsg& line) {
    ChatMsgManager* store = ChatMsgManager::getChatMsgManager();
    const bool toGuild = line.chattype() == ChatType_Guild;
    toGuild ? store->addOneSociatyMsg(line) : store->addOneChatMsg(line);
    auto& lines = toGuild ? store->getSociatyMsg() : store->getChatMsg();
    // New lines go to the end, so the first is the oldest, and showLast takes the last as the
    // newest.
    if (lines.size() > keptLines) lines.erase(lines.begin());

    if (!toGuild) showLast();
    // A closed drawer only counts, lines of both channels together; onClickToShow resets the count
    // and draws the list.
    if (!isShown_) return showUnread(unread_ + 1);
    // True when the line belongs to the tab in front: a guild line with the guild tab is true !=
    // false, a world line with the world tab false != true. A guild line under the world tab gives
    // true != true and draws nothing.
    if (toGuild != isWorldCurrent_) refrushChatView();
}

// Only what can be seen: the other channel is drawn when its turn comes.
void NewChattingLayer::refrushChatView() {
    ChatMsgManager* store = ChatMsgManager::getChatMsgManager();
    isWorldCurrent_ ? world_->show(store->getChatMsg()) : guild_->show(store->getSociatyMsg());
}

void NewChattingLayer::showLast() {
    const auto& lines = ChatMsgManager::getChatMsgManager()->getChatMsg();
    setVisible("Panel_Last", !lines.empty());
    const Widget* name = widget("Label_Last_Name");
    Widget* text = widget("Label_Last_Text");
    const Widget* strip = widget("Panel_Last");
    if (lines.empty() || !name || !text || !strip) return;
    setLine(root(), "Label_Last_Name", lines.back().fromrolename(), 200);
    // The name must be set before this, as its width decides where the text starts. A name at x =
    // 10 and 120 wide puts the text at 150; in a strip 600 wide it gets 600 - 150 - 24 = 426.
    const float start = name->position().x + name->size().width + 20;
    text->setPosition(start, text->position().y);
    setLine(root(), "Label_Last_Text", chatText(lines.back()), strip->size().width - start - 24);
}

void NewChattingLayer::showUnread(int count) {
    unread_ = count;
    setVisible("Panel_Message_Count", count > 0);
    setText("LabelAtlas_Message_Count", itostr(count));
}

// ---- Sending

void NewChattingLayer::onClickSendTextButton() {
    LOG_INFO("NewChattingLayer::onClickSendTextButton");
    GameApi::playEffect(Sound::click);
    if (!field_) return;
    ReqChatSendMsg request;
    request.set_content(field_->text());
    // The line goes to the channel whose tab is in front.
    request.set_chattype(isWorldCurrent_ ? ChatType_World : ChatType_Guild);
    GameApi::SendMsg(request);
    // One line at a time: a second tap does nothing until the button is freed again.
    if (Widget* button = widget("Button_Sure_Input")) button->setTouchEnabled(false);
}

// Corrects the place only once isOpen_ is set; before that the slide itself moves the drawer.
void NewChattingLayer::update(float) {
    // The answer may never come: an error, or a lost line.
    if (MessageUtil::getInstance()->awaitedReplies() == 0) makeSendTextButtonActive();
    if (isOpen_) drawer_->setPosition(openPlace());  // the screen may have another shape now
}

void NewChattingLayer::reconnected() {
    // A closed drawer needs no request here, because opening it asks anyway.
    if (isShown_) GameApi::SendMsg("ReqGuildChatMsg");
}

void NewChattingLayer::clearEditBoxText() {
    if (field_) field_->setText("");
    makeSendTextButtonActive();
}

void NewChattingLayer::makeSendTextButtonActive() {
    if (Widget* button = widget("Button_Sure_Input")) button->setTouchEnabled(true);
}

// ---- The card of who said something

void NewChattingLayer::onClickToShowPlayerInfo(Widget* row) {
    GameApi::playEffect(Sound::click);
    ReqRoleInfoMsg request;
    // Each row carries the role id of its speaker as its tag.
    request.set_roleid(row->tag());
    GameApi::SendMsg(request);
}

void NewChattingLayer::lookAtPlayerInfo(const RespRoleInfoMsg& player) {
    LOG_INFO("NewChattingLayer::lookAtPlayerInfo");
    if (auto town = Town::getInstance()) town->showPlayer(this, player);
}
