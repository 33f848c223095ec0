/*
 * Lets the player pick a friend, type a subject and a text, and send them as a personal mail.
 * receiver_ is the one record of the choice: rows and the receiver line are drawn from it, and the
 * request takes it over. update follows two things, the friend store's change counter and whether
 * a sent letter still awaits its reply. The input fields are made in code over backgrounds of the
 * layout, and they are null if those are missing.
 */
#include "social/mail/NewWriteEmailLayer.h"

#include <algorithm>

#include "core/GameApi.h"
#include "core/net/MessageUtil.h"
#include "core/text/ChatCursorTextField.h"
#include "core/text/CursorTextField.h"
#include "core/widgets/Line.h"
#include "engine/base/Log.h"
#include "msg/KqMSendEMail.pb.h"
#include "social/FriendManager.h"
#include "social/GameEmailManager.h"
#include "vo/KqVRole.pb.h"

using namespace engine;

namespace {

constexpr int sendCommand = 150;
constexpr float fieldMargin = 16;

}  // namespace

// The -1 for no receiver becomes 0 here, which is what receiver_ holds for nobody; a real id such
// as 1234 stays as it is. The fields are added before answer, which writes into the subject.
NewWriteEmailLayer::NewWriteEmailLayer(int receiver, int answeredMail)
    : Screen("NewWriteEmailLayer"),
      list_(
          dynamic_cast<ScrollView*>(engine::widget(
              load("ui/NewVersionUI/NewEmailLayer_WriteMail.json", Margins::open), "ScrollView_FriendList")),
          "ui/NewVersionUI/NewEmailLayer_FriendItem.json"),
      receiver_(std::max(receiver, 0)) {
    onClick("Button_Send", &NewWriteEmailLayer::onBtnSend);
    addFields();
    answer(answeredMail);
    update(0);
    startUpdate();
}

// Each field becomes a child of its background, and subject_ and content_ merely point at it. The
// users of both pointers test them, since a layout without the background leaves them null.
void NewWriteEmailLayer::addFields() {
    constexpr int subjectText = 585, contentText = 586;
    constexpr int longestSubject = 10, longestContent = 150;
    if (Widget* hollow = widget("ImageView_TitleBg")) {
        const Size size = hollow->size();
        // Leaves the margin on both sides: a background 400 wide gives a field of 368. The subject
        // keeps the full height, while the text below loses the margin in height too.
        auto field = ChatCursorTextField::textFieldWithPlaceHolder(
            GameApi::GetString(subjectText), "Arial", 25, {size.width - 2 * fieldMargin, size.height});
        field->setName("TextField_Title");
        field->setMaximum(longestSubject);
        field->setPosition(size.width / 2, size.height / 2);
        subject_ = field;
        hollow->addChild(field);
    }
    if (Widget* hollow = widget("ImageView_ContBg")) {
        const Size size = hollow->size();
        auto field = CursorTextField::initCursorTextField(
            GameApi::GetString(contentText), "Arial", 25,
            {size.width - 2 * fieldMargin, size.height - 2 * fieldMargin}, true, longestContent);
        field->countCharacters();
        field->setName("TextField_Cont");
        field->setPosition(size.width / 2, size.height / 2);
        content_ = field;
        hollow->addChild(field);
    }
}

// Finds the mail among the bodies in the store; -1 is the usual case of a fresh letter and leaves
// the subject empty.
void NewWriteEmailLayer::answer(int mailId) {
    constexpr int answerText = 1077, answerMark = 1379, noMail = -1;
    const auto& mails = GameEmailManager::getInstance()->getEmailList();
    auto mail = mails.find(mailId);
    if (mail == mails.end() && mailId != noMail) LOG_INFO("Found The Email Title");
    if (mail == mails.end() || !subject_) return;
    const std::string& title = mail->second.title;
    // A title that holds the mark anywhere is taken over unchanged, so answers to answers don't
    // pile up prefixes. Otherwise the title replaces %s in the pattern: were that "A: %s", the
    // title Hello would become "A: Hello".
    const bool isAnswer = title.find(GameApi::GetString(answerMark)) != std::string::npos;
    subject_->setText(isAnswer ? title : replace_all(GameApi::GetString(answerText), "%s", title));
}

void NewWriteEmailLayer::update(float) {
    // Checked on every tick, so the button is blocked while a letter awaits its reply and a second
    // press can't send it twice.
    setUsable(root(), "Button_Send", !MessageUtil::getInstance()->awaits(sendCommand));
    FriendManager* friends = FriendManager::getFriendManager();
    // While the list is under way shown_ stays old, so the change isn't lost but drawn on a later
    // tick. The receiver given at creation is not checked against the friends until then either.
    if (friends->changes() == shown_ || friends->isListUnderWay()) return;
    shown_ = friends->changes();
    showFriendList();
}

void NewWriteEmailLayer::showFriendList() {
    const auto& friends = FriendManager::getFriendManager()->getFriendOrderedList();
    setVisible("Label_NoFriends", friends.empty());
    list_.show(
        friends, [](const VRole& role) { return "roleid" + itostr(role.id()); },
        [this](Widget* row, const VRole& role) {
            row->setTag(role.id());
            row->onClick(this, &NewWriteEmailLayer::onFriendListItem);
            setLine(row, "Label_RoleName", role.name());
            engine::setText(row, "LabelAtlas_LV", itostr(role.level()));
        });
    // Has to follow the rows: they need their frames, and the receiver may no longer be a friend.
    showReceiver();
}

void NewWriteEmailLayer::showReceiver() {
    constexpr int nobodyText = 584;
    const auto& friends = FriendManager::getFriendManager()->getFriendFindList();
    auto role = friends.find(receiver_);
    // A receiver who is not in the friend list is dropped, not just left unnamed, so the request
    // can't carry the old id. This comes before the frames are set, so no friend's row stays
    // framed.
    if (role == friends.end()) receiver_ = 0;
    setLine(root(), "Label_Receiver",
            role == friends.end() ? GameApi::GetString(nobodyText) : role->second.name());
    for (Widget* row : list_.rows()) engine::setVisible(row, "ImageView_SelFrame", row->tag() == receiver_);
}

void NewWriteEmailLayer::onFriendListItem(Widget* row) {
    LOG_INFO("-------selected friend id is: %d", row->tag());
    GameApi::playEffect(Sound::click);
    receiver_ = row->tag();
    showReceiver();
}

// What is missing or too long the server says.
void NewWriteEmailLayer::onBtnSend() {
    LOG_INFO("-----------send   Mail -------------");
    GameApi::playEffect(Sound::click);
    if (!subject_ || !content_) return;
    ReqSendEMailMsg request;
    request.set_emailtype(EMailType_Personal);
    // Goes out as 0 when nobody is chosen.
    request.set_toroleid(receiver_);
    // The filtered text goes into the request only; the fields keep what was typed, so a refused
    // letter can be mended.
    request.set_title(GameApi::CheckDirtyWordForString(subject_->text()));
    request.set_content(GameApi::CheckDirtyWordForString(content_->getText()));
    GameApi::SendMsg(sendCommand, &request);
}

// Leaves the receiver as it is, so another letter can go to the same friend.
void NewWriteEmailLayer::clearTitleAndCont() {
    if (subject_) subject_->setText("");
    if (content_) content_->clearText();
}
