#include "GameLogic/NewVersionGame/social/NewChattingLayer.h"

#include "core/GameApi.h"
#include "core/GamePlayer.h"
#include "core/net/MessageUtil.h"
#include "core/text/ChatCursorTextField.h"
#include "core/Town.h"
#include "engine/base/Utf8.h"
#include "engine/scene/Action.h"
#include "engine/scene/Director.h"
#include "engine/ui/Label.h"
#include "GameLogic/NewVersionGame/social/ChatList.h"
#include "GameLogic/NewVersionGame/social/ChatMsgManager.h"
#include "msg/KqMChatSend.pb.h"
#include "msg/KqMGuildChat.pb.h"
#include "msg/KqMPushChat.pb.h"
#include "msg/KqMRole.pb.h"

using namespace engine;

namespace {

constexpr size_t keptLines = 20;
constexpr float slideSeconds = 0.3f;

// The start that fits, with dots for the rest.
std::string shortened(const std::string& text, const TextStyle& style, float width) {
    if (measure(text, style).width <= width) return text;
    size_t characters = utf8::length(text);
    std::string shorter;
    do {
        shorter = std::string(utf8::prefix(text, --characters)) + "…";
    } while (characters > 0 && measure(shorter, style).width > width);
    return shorter;
}

}  // namespace

NewChattingLayer::NewChattingLayer() : Screen("NewChattingLayer", {}) {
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
        openPlace_ = drawer_->position();
        drawer_->setPosition(hiddenPlace());
        drawer_->setVisible(false);
    }
    showTab(true);
    showLast();
    showUnread(0);
}

NewChattingLayer::~NewChattingLayer() = default;

// ---- Opening and closing

Vec2 NewChattingLayer::hiddenPlace() const {
    const float margin = (director::windowSize().width - director::designSize().width) / 2;
    return {-drawer_->size().width / 2 - margin - 20, openPlace_.y};
}

void NewChattingLayer::onClickToShow() {
    if (isShown_ || !drawer_) return;
    GameApi::playEffect(Sound::opening);
    GameApi::SendMsg("ReqGuildChatMsg");
    isShown_ = true;
    showUnread(0);
    setMainUIEnabled(false);
    refrushChatView();
    drawer_->setVisible(true);
    slideTo(openPlace_, [] {});
    if (Widget* town = widget("Panel_Outside")) town->run(fadeIn(slideSeconds));
}

void NewChattingLayer::onClickToHide() {
    if (!isShown_) return;
    GameApi::playEffect(Sound::closing);
    slideOut();
}

void NewChattingLayer::slideOut() {
    if (!isShown_) return;
    isShown_ = false;
    if (field_) field_->close();
    if (Widget* town = widget("Panel_Outside")) town->run(fadeOut(slideSeconds));
    slideTo(hiddenPlace(), [this] {
        drawer_->setVisible(false);
        setMainUIEnabled(true);
    });
}

void NewChattingLayer::slideTo(Vec2 position, std::function<void()> done) {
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
    GameApi::playEffect(Sound::click);
    showWorld();
}

void NewChattingLayer::showWorld() {
    showTab(true);
    refrushChatView();
}

void NewChattingLayer::onClickPartyButton() {
    constexpr int noGuildText = 856;
    if (!isGuildReady_) GameApi::SendError(noGuildText);
    GameApi::SendMsg("ReqGuildChatMsg");
    if (!isGuildReady_) return;
    showTab(false);
    refrushChatView();
}

void NewChattingLayer::showTab(bool world) {
    isWorldCurrent_ = world;
    if (Widget* button = widget("Button_World")) button->setBright(world);
    if (Widget* button = widget("Button_JunDui")) button->setBright(!world);
    setEnabled("ImageView_World", world);
    setEnabled("Panel_Jun_Dui", !world);
}

void NewChattingLayer::reInitOverGuildScrollViewData(const RespGuildChatMsg& guild) {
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
    if (lines.size() > keptLines) lines.erase(lines.begin());

    if (!toGuild) showLast();
    if (!isShown_) return showUnread(unread_ + 1);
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
    auto name = widget<Label>("Label_Last_Name");
    auto text = widget<Label>("Label_Last_Text");
    const Widget* strip = widget("Panel_Last");
    if (lines.empty() || !name || !text || !strip) return;
    name->setText(shortened(lines.back().fromrolename(), name->style(), 200));
    const float start = name->position().x + name->size().width + 20;
    text->setPosition(start, text->position().y);
    text->setText(shortened(chatText(lines.back()), text->style(), strip->size().width - start - 24));
}

void NewChattingLayer::showUnread(int count) {
    unread_ = count;
    setVisible("Panel_Message_Count", count > 0);
    setText("LabelAtlas_Message_Count", itostr(count));
}

// ---- Sending

void NewChattingLayer::onClickSendTextButton() {
    GameApi::playEffect(Sound::click);
    if (!field_) return;
    ReqChatSendMsg request;
    request.set_content(field_->text());
    request.set_chattype(isWorldCurrent_ ? ChatType_World : ChatType_Guild);
    GameApi::SendMsg("ReqChatSendMsg", &request);
    if (Widget* button = widget("Button_Sure_Input")) button->setTouchEnabled(false);
    startUpdate();
}

// The answer may never come: an error, or a lost line.
void NewChattingLayer::update(float) {
    if (MessageUtil::getInstance()->awaitedReplies() == 0) makeSendTextButtonActive();
}

void NewChattingLayer::clearEditBoxText() {
    if (field_) field_->setText("");
    makeSendTextButtonActive();
}

void NewChattingLayer::makeSendTextButtonActive() {
    stopUpdate();
    if (Widget* button = widget("Button_Sure_Input")) button->setTouchEnabled(true);
}

// ---- The card of who said something

void NewChattingLayer::onClickToShowPlayerInfo(Widget* row) {
    GameApi::playEffect(Sound::click);
    ReqRoleInfoMsg request;
    request.set_roleid(row->tag());
    GameApi::SendMsg("ReqRoleInfoMsg", &request);
}

void NewChattingLayer::lookAtPlayerInfo(const RespRoleInfoMsg& player) {
    if (auto town = Town::getInstance()) town->showPlayer(this, player);
}
