/*
 * Shows the mail titles as a list and the chosen mail beside it. The store owns all data: handlers
 * send requests or alter the selection, and update redraws both halves when the store's change
 * counter has moved. A click on a row sets selected_, asks for the body if the store lacks it, and
 * shows it now or when it has come. The selection is a mail id, with -1 for none, and it is
 * dropped when its title leaves the store.
 */
#include "social/mail/NewMailListAndViewLayer.h"

#include <ranges>

#include "core/GameApi.h"
#include "core/GamePlayer.h"
#include "core/widgets/Line.h"
#include "data/ItemRows.h"
#include "engine/base/Log.h"
#include "engine/ui/Label.h"
#include "items/GameBagManager.h"
#include "items/GameTipsManager.h"
#include "items/HeldTip.h"
#include "items/ItemCell.h"
#include "items/NewEquipTipLayer.h"
#include "social/FriendManager.h"
#include "social/GameEmailManager.h"
#include "social/mail/NewEmailDelConfirmLayer.h"
#include "social/mail/NewEmailLayer.h"
#include "vo/KqVEMail.pb.h"
#include "vo/KqVRole.pb.h"

using namespace engine;

namespace {

constexpr Color systemColor{255, 150, 60}, personalColor{255, 225, 110};

GameEmailManager* mailStore() { return GameEmailManager::getInstance(); }

// Coins and gold have fixed pictures. Any other type is looked up by item id, and an unknown item
// yields no path.
std::string attachmentPicture(int type, int itemId) {
    if (type == EAttchType_Coin) return "ui/NewVersionUI/Common/goldtext.png";
    if (type == EAttchType_Gold) return "ui/NewVersionUI/Common/yuanbao.png";
    const VItemData* item = GameBagManager::getIndance()->getOneVItemData(itemId);
    return item ? itemIcon(*item) : "";
}

// Fits the picture into its background.
void showAttached(Widget* root, const char* background, const char* picture, int type, int itemId) {
    setPicture(root, picture, attachmentPicture(type, itemId));
    fitIcon(widget(root, picture), widget(root, background));
}

void setSenderColor(Widget* root, const char* name, int type) {
    if (auto sender = dynamic_cast<Label*>(widget(root, name))) {
        sender->setColor(type == EMailType_Personal ? personalColor : systemColor);
    }
}

}  // namespace

// The layout is loaded inside the initializer of list_, since the list wants its scroll view
// before the body runs. If ScrollView_Mail is missing or of another type, the cast hands the list
// a null pointer.
NewMailListAndViewLayer::NewMailListAndViewLayer()
    : Screen("NewMailListAndViewLayer"),
      list_(dynamic_cast<ScrollView*>(engine::widget(
                load("ui/NewVersionUI/NewEmailLayer_MailList.json", Margins::open), "ScrollView_Mail")),
            "ui/NewVersionUI/NewEmailLayer_MailItem.json") {
    // Reads selected_ at the moment of the click, so one handler serves whichever mail is then
    // open.
    const auto deleteShown = [this](Widget*) { onBtnDelOne(selected_); };
    onClick("Button_RightDel", deleteShown);
    onClick("Button_MidDel", deleteShown);
    onClick("Button_DeleteAll", &NewMailListAndViewLayer::onBtnDelAll);
    onClick("Button_GetAllAttaches", &NewMailListAndViewLayer::onBtnGetAll);
    for (const char* reply : {"Button_Reply", "Button_ReplyAttached"}) {
        onClick(reply, &NewMailListAndViewLayer::onBtnReply);
    }
    onClick("Button_Exact", &NewMailListAndViewLayer::onBtnGetAttach);
    // The rows have marks of the same name.
    if (Widget* attached = engine::widget(widget("Panel_Attach"), "ImageView_AttachBg")) {
        attached->onClick(this, &NewMailListAndViewLayer::onAttachImg);
    }
    upShadow_ = widget("ImageView_UpShadow");
    downShadow_ = widget("ImageView_DownShadow");
    if (auto list = widget<ScrollView>("ScrollView_Mail")) {
        list->onScroll(this, [this](ScrollView*, ScrollEvent) { onSvMailTitleList(); });
    }
    // Puts the view into its empty state first; update then fills the list at once instead of on
    // the first tick.
    clearMailView();
    update(0);
    startUpdate();
}

// A body that was asked for earlier gets on screen from here, because nothing else calls showMail
// after the click. The list goes first: it may clear the selection, and showMail then finds
// nothing to show.
void NewMailListAndViewLayer::update(float) {
    if (mailStore()->changes() == shown_) return;
    shown_ = mailStore()->changes();
    showEmailTitleList();
    showMail();
}

// ---- The list

void NewMailListAndViewLayer::showEmailTitleList() {
    const auto& titles = mailStore()->getEmailTitleList();
    setVisible("Label_Empty", titles.empty());
    setUsable(root(), "Button_DeleteAll", !titles.empty());
    setUsable(root(), "Button_GetAllAttaches", !titles.empty());
    // Walks the titles from the last key to the first: keys 3, 5, 9 in the store give the rows
    // mailItem_9, mailItem_5, mailItem_3.
    list_.show(
        std::views::reverse(titles), [](const auto& title) { return "mailItem_" + itostr(title.first); },
        [this](Widget* row, const auto& title) { fillRow(row, title.second); });
    // The open mail may have been deleted. Clearing has to come before markSelected, which would
    // otherwise work with the old id; the shadows come last because the length of the list may
    // have changed.
    if (!titles.contains(selected_)) clearMailView();
    markSelected();
    onSvMailTitleList();
}

void NewMailListAndViewLayer::fillRow(Widget* row, const VEmailTitleData& title) {
    // The tag carries the mail id to onEmailItem and markSelected, so neither needs the title.
    row->setTag(title.id);
    row->onClick(this, &NewMailListAndViewLayer::onEmailItem);
    setLine(row, "Label_Sender", title.sendRoleName);
    setLine(row, "Label_Title", title.title);
    setSenderColor(row, "Label_Sender", title.type);
    if (Widget* bin = engine::widget(row, "ImageView_Del")) {
        // The id is copied into the handler, as the title is only a reference for the length of
        // this call. The bin deletes its own row's mail, whether or not that one is open.
        bin->onClick(this, [this, id = title.id](Widget*) { onBtnDelOne(id); });
    }

    // Exactly one of the four marks is visible. An unread mail of a type other than personal, for
    // instance, shows ImageView_SystemUnRead alone.
    const bool unread = title.status == EMailStatus_Unread, personal = title.type == EMailType_Personal;
    engine::setVisible(row, "ImageView_SystemUnRead", !personal && unread);
    engine::setVisible(row, "ImageView_SystemRd", !personal && !unread);
    engine::setVisible(row, "ImageView_PersonalUnread", personal && unread);
    engine::setVisible(row, "ImageView_PersonalRd", personal && !unread);

    const bool attached = title.attchType != EAttchType_None;
    engine::setVisible(row, "ImageView_AttachBg", attached);
    if (attached) {
        showAttached(row, "ImageView_AttachBg", "ImageView_Attached", title.attchType, title.attchItemId);
    }
}

// Compares tags only, so a change of selection needs no refilling of rows. With selected_ at -1
// the rows all turn unselected.
void NewMailListAndViewLayer::markSelected() {
    for (Widget* row : list_.rows()) {
        engine::setVisible(row, "ImageView_Selected", row->tag() == selected_);
        engine::setVisible(row, "ImageView_Unselected", row->tag() != selected_);
    }
}

// The shadows say where the list goes on.
void NewMailListAndViewLayer::onSvMailTitleList() {
    const auto list = widget<ScrollView>("ScrollView_Mail");
    if (!list) return;
    // The inner area is moved by a negative y as long as something lies below the view. With 500
    // of content in a view of 300, 200 are hidden: at the top y is -200, so only the lower shadow
    // shows; at the end y is 0, so only the upper one does. A rest of up to 1 counts as nothing.
    const float hiddenBelow = -list->innerPosition().y;
    const float hidden = list->innerSize().height - list->size().height;
    if (upShadow_) upShadow_->setVisible(hidden - hiddenBelow > 1);
    if (downShadow_) downShadow_->setVisible(hiddenBelow > 1);
}

void NewMailListAndViewLayer::onEmailItem(Widget* row) {
    LOG_INFO("onEmailItem");
    GameApi::playEffect(Sound::click);
    // Empties the view so the previous mail doesn't stand beside the new selection while its body
    // is on the way. It also resets selected_, so the new id must be set after it.
    clearMailView();
    selected_ = row->tag();
    markSelected();
    auto title = mailStore()->getEmailTitleList().find(selected_);
    // Only a mail without attachment is marked read by the click; one with an attachment keeps its
    // status here.
    if (title != mailStore()->getEmailTitleList().end() && title->second.attchType == EAttchType_None) {
        mailStore()->setTitleRead(selected_);
    }
    askForMail();
    showMail();
}

// Sends nothing if no mail is selected or its body is already in the store. It also runs after a
// reconnect, so a body that is still lacking is requested again.
void NewMailListAndViewLayer::askForMail() {
    if (selected_ != -1 && !mailStore()->getEmailList().contains(selected_)) {
        mailStore()->sendMailReadReq(selected_);
    }
}

// ---- The opened mail

// Nothing while it is still on its way.
void NewMailListAndViewLayer::showMail() {
    auto mail = mailStore()->getEmailList().find(selected_);
    if (mail != mailStore()->getEmailList().end()) showEmailCont(mail->second);
}

// Leaves the marks of the rows alone; markSelected has to follow once there are rows.
void NewMailListAndViewLayer::clearMailView() {
    selected_ = -1;
    setVisible("Panel_Mail", false);
    setVisible("Panel_NoMail", true);
}

void NewMailListAndViewLayer::showEmailCont(const VEMailData& mail) {
    // A plain personal mail gets reply and the right delete button, any other plain mail the
    // middle delete button. With an attachment those three are hidden and Panel_Attach comes up,
    // so this half then offers no delete; the bin in the row still does.
    const bool attached = mail.attchType != EAttchType_None;
    const bool personal = mail.type == EMailType_Personal;
    setVisible("Panel_Mail", true);
    setVisible("Panel_NoMail", false);
    setVisible("Button_Reply", personal && !attached);
    setVisible("Button_RightDel", personal && !attached);
    setVisible("Button_MidDel", !personal && !attached);
    setVisible("Panel_Attach", attached);
    setVisible("Button_ReplyAttached", personal);
    if (attached) showAttachment(mail);

    setLine(root(), "Label_EmailAddress", mail.sendRoleName);
    constexpr float longestTopic = 800;  // a long one is smaller, one without end ends with dots
    setLine(root(), "Label_EmailTopic", mail.title, longestTopic);
    setText("Label_Content", mail.content);
    setSenderColor(root(), "Label_EmailAddress", mail.type);
    auto page = widget<ScrollView>("ScrollView_Content");
    Widget* content = widget("Label_Content");
    if (!page || !content) return;
    // The order counts. The label's size is read after its text was set, the inner area takes that
    // size, and the label is then placed at the height the page reports. Done earlier, this would
    // use the measures of the previous mail.
    page->setInnerSize(content->size());
    content->setPosition(0, page->innerSize().height);
    page->scrollToTop();
}

void NewMailListAndViewLayer::showAttachment(const VEMailData& mail) {
    Widget* panel = widget("Panel_Attach");
    showAttached(panel, "ImageView_AttachBg", "ImageView_Prop", mail.attchType, mail.attchItemId);
    setText("Label_AttachNum", "x" + itostr(mail.attchCount));
    if (Widget* cell = engine::widget(panel, "ImageView_AttachBg")) {
        // The tag hands the item id to onAttachImg. Coins and gold have no item tip, so the cell
        // takes touches only for items.
        cell->setTag(mail.attchItemId);
        cell->setTouchEnabled(mail.attchType == EAttchType_Item);
    }
}

void NewMailListAndViewLayer::onAttachImg(Widget* attached) {
    auto tip = GameTipsManager::getTipsManager()->getItemTipsLayer(attached->tag());
    if (!tip) return;
    addChild(tip, 4);
    placeBeside(tip, attached);
}

// Only asks for the attachment of the open mail; the view changes when the store does.
void NewMailListAndViewLayer::onBtnGetAttach() {
    LOG_INFO("get Attach");
    GameApi::playEffect(Sound::click);
    mailStore()->sendGetAttachMsg(selected_);
}

void NewMailListAndViewLayer::onBtnGetAll() {
    LOG_INFO("Get All Attach");
    GameApi::playEffect(Sound::click);
    GameApi::SendMsg("ReqMailAttachGetAllMsg");
}

void NewMailListAndViewLayer::onBtnReply() {
    LOG_INFO("reply mail");
    constexpr int noFriendText = 587;
    // The sender's id is in the body, not taken from the title, so a mail that is still on its way
    // can't be answered yet. A sender who is not among the friends gets an error text instead of a
    // letter.
    auto mail = mailStore()->getEmailList().find(selected_);
    auto window = findScreen<NewEmailLayer>();
    if (mail == mailStore()->getEmailList().end() || !window) return;
    const int sender = mail->second.sendRoleId;
    if (!FriendManager::getFriendManager()->getFriendFindList().contains(sender)) {
        return GameApi::SendError(noFriendText);
    }
    // This takes the mailbox page out of the window, so it has to stay the last step: nothing of
    // this object may be used after it.
    window->writeTo(sender, selected_);
}

// ---- Deleting

void NewMailListAndViewLayer::onBtnDelOne(int mailId) {
    // Only opens the question. The row stays until the store no longer lists the mail.
    LOG_INFO("onBtnDelOne");
    GameApi::playEffect(Sound::click);
    addChild(NewEmailDelConfirmLayer::create(NewEmailDelConfirmLayer::oneMail, mailId), 3);
}

void NewMailListAndViewLayer::onBtnDelAll() {
    LOG_INFO("onBtnDelAll");
    GameApi::playEffect(Sound::click);
    addChild(NewEmailDelConfirmLayer::create(NewEmailDelConfirmLayer::allMails), 3);
}
