/*
 * Frames the mail window and swaps the page inside it. A page is a child screen tagged with its
 * Page value, so childWithTag tells which one is up, and turnTo is the one place that exchanges
 * them. The page lives apart from the frame: the frame itself only polls the store's change
 * counter to keep the unread badge right.
 */
#include "social/mail/NewEmailLayer.h"

#include "core/GameApi.h"
#include "core/TownMarks.h"
#include "engine/base/Log.h"
#include "engine/ui/Button.h"
#include "social/GameEmailManager.h"
#include "social/mail/NewMailListAndViewLayer.h"
#include "social/mail/NewWriteEmailLayer.h"

using namespace engine;

NewEmailLayer::NewEmailLayer(Page page, int receiver) : Screen("NewEmailLayer") {
    load("ui/NewVersionUI/NewEmailLayer_1.json");
    onClick("Button_Close", &NewEmailLayer::onBtnClose);
    onClick("Button_MailBox", &NewEmailLayer::onBtnMailBox);
    onClick("Button_Write", &NewEmailLayer::onBtnWriteMail);
    if (page == mailbox) {
        turnTo(mailbox, NewMailListAndViewLayer::create());
    } else {
        writeTo(receiver);
    }
    popUp();
    // The page is a screen with a root of its own, so the window's pop is started on it as well.
    for (Page shown : {mailbox, write}) {
        if (auto content = dynamic_cast<Screen*>(childWithTag(shown))) {
            GameApi::showWinAction(content->root(), SHOW_WIN_POP);
        }
    }
    // Run once by hand, so the badge is right before the first tick.
    update(0);
    startUpdate();
}

void NewEmailLayer::closed() {
    showAgain("NewFriendLayer");
    TownMarks::getInstance()->setMainTipAniPlay(MAIN_UI_MAIL, true);
    Screen::closed();
}

void NewEmailLayer::update(float) {
    const int changes = GameEmailManager::getInstance()->changes();
    if (changes == shown_) return;
    shown_ = changes;
    refreshUnreadMailNum();
}

void NewEmailLayer::refreshUnreadMailNum() {
    const int unread = GameEmailManager::getInstance()->unreadMailNum();
    setVisible("ImageView_EmailNumBg", unread > 0);
    setText("Label_EmailNum", itostr(unread));
}

// ---- Pages

void NewEmailLayer::turnTo(Page page, Ref<Screen> content) {
    // Whatever page was up goes, even one of the same kind, so at most one is left.
    for (Page earlier : {mailbox, write}) {
        if (Node* shown = childWithTag(earlier)) shown->removeFromParent();
    }
    content->setTag(page);
    addChild(content, 3);
    const struct {
        const char* name;
        Page page;
    } tabs[] = {{"Button_MailBox", mailbox}, {"Button_Write", write}};
    for (const auto& tab : tabs) {
        if (auto button = widget<Button>(tab.name)) {
            // The tab of the open page gets the normal look and takes no touch; the other one
            // looks pressed and can be touched.
            button->setLook(tab.page == page ? Button::Look::normal : Button::Look::pressed);
            button->setTouchEnabled(tab.page != page);
        }
    }
}

// Replaces a letter that is already open, with all that was typed in it.
void NewEmailLayer::writeTo(int roleId, int answeredMail) {
    turnTo(write, NewWriteEmailLayer::create(roleId, answeredMail));
}

void NewEmailLayer::onBtnMailBox() {
    LOG_INFO("onBtnMailBox");
    GameApi::playEffect(Sound::opening);
    if (!childWithTag(mailbox)) turnTo(mailbox, NewMailListAndViewLayer::create());
}

void NewEmailLayer::onBtnWriteMail() {
    LOG_INFO("onBtnWriteMail");
    GameApi::playEffect(Sound::opening);
    // The check keeps a letter in progress when its tab is pressed; -1 stands for no receiver.
    if (!childWithTag(write)) writeTo(-1);
}

void NewEmailLayer::onBtnClose() {
    for (Page page : {mailbox, write}) {
        if (auto content = dynamic_cast<Screen*>(childWithTag(page))) content->close();
    }
    dismiss();
}
