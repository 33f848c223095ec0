/*
 * Plays the mail window against a scripted server, from reading and taking attachments to deleting
 * and writing. The fixture logs in with three titles and opens the window; the text of a mail is
 * asked for when it is first opened and kept afterwards. Many answers don't say which mail they
 * mean, so the tests change the selection, close the window or cut the line while one is due, and
 * check that the right mail is affected. Checks go to the widgets, the mail store, the bag and the
 * player's balance.
 */
#include "engine/ui/Keyboard.h"
#include "items/GameBagManager.h"
#include "msg/KqMMailAttachGet.pb.h"
#include "msg/KqMMailAttachGetAll.pb.h"
#include "msg/KqMMailDelete.pb.h"
#include "msg/KqMMailRead.pb.h"
#include "msg/KqMPushMail.pb.h"
#include "msg/KqMSendEMail.pb.h"
#include "social/mail/NewMailListAndViewLayer.h"
#include "social_stage.h"

using namespace engine;

namespace {

constexpr const char* list = "ScrollView_Mail";
constexpr int box = 60001;

// Mail 3 is personal and has nothing attached, 9 holds an item and 5 holds coins. Their sender,
// 101, is a friend, which replying requires.
class Mailbox : public SocialStage {
  protected:
    Mailbox() {
        *reply.add_friendlist() = friendRole(101, "趙子龍");
        // The ids are out of order on purpose. The list must sort them itself and show 9, 5, 3.
        for (int id : {3, 9, 5}) {
            VEmailTitle& title = *reply.add_mailtitlelist();
            title.set_id(id);
            title.set_type(id == 3 ? EMailType_Personal : EMailType_System);
            title.set_attchtype(attached(id));
            title.set_attchitemid(id == 9 ? box : 0);
            title.set_title("第" + std::to_string(id) + "封");
        }
        enter()->OnMail();
        run(0.3);
        // Settles and forgets what opening the window asked for, so that tests see their own
        // requests alone.
        noMoreAnswers();
        asked();
    }
    // 9 holds an item, 5 holds coins.
    static EAttchType attached(int id) {
        return id == 9 ? EAttchType_Item : id == 5 ? EAttchType_Coin : EAttchType_None;
    }
    static RespMailReadMsg body(int id) {
        RespMailReadMsg message;
        VEMail& mail = *message.mutable_mail();
        mail.set_id(id);
        mail.set_type(id == 3 ? EMailType_Personal : EMailType_System);
        mail.set_sendroleid(101);
        mail.set_title("第" + std::to_string(id) + "封");
        // Format signs in a letter have to appear as they were written.
        mail.set_content("%s%n");
        mail.set_attchtype(attached(id));
        // Set for every mail, even one without an item, so the type of the attachment must decide
        // what is shown.
        mail.set_attchitemid(box);
        mail.set_attchcount(500);
        mail.set_createtimesec(GamePlayer::GameTime());
        return message;
    }
    // For a mail whose text isn't stored yet. One that is stored sends no request, and the check
    // of the id would fail.
    void read(int id) {
        tap(("mailItem_" + std::to_string(id)).c_str());
        EXPECT_EQ(sent<ReqMailReadMsg>().mailid(), id);
        answer("ReqMailReadMsg", body(id));
        noMoreAnswers();
    }
    // The number is the new balance, not the amount added: after coins(777) the player has exactly
    // 777.
    static RespMailAttachGetMsg coins(int now) {
        RespMailAttachGetMsg message;
        message.set_atttype(EAttchType_Coin);
        message.set_lastcoin(now);
        return message;
    }
    void closeWindow() {
        tap("Button_Close");
        run(0.5);
        EXPECT_FALSE(isOpen("NewEmailLayer"));
    }
};

}  // namespace

TEST_F(Mailbox, AMailIsReadOnceItIsThere) {
    EXPECT_EQ(rows(list), (Names{"mailItem_9", "mailItem_5", "mailItem_3"}));
    EXPECT_EQ(textOf("Label_EmailNum"), "3");
    tap("mailItem_3");
    EXPECT_TRUE(isAsked("ReqMailReadMsg"));
    RespMailReadMsg refused;
    refused.set_status(RespMailReadMsg::FAILED_NULL);
    answer("ReqMailReadMsg", refused);
    EXPECT_EQ(tip(), "郵件不存在");
    // The count falls from 3 to 2 although no text came.
    EXPECT_EQ(textOf("Label_EmailNum"), "2") << "one without attachment counts as read, also when it is gone";

    // The refusal stored no text, so the mail is asked for again. It already counts as read, and
    // the number stays at 2.
    read(3);
    EXPECT_EQ(textOf("Label_EmailNum"), "2");
    EXPECT_EQ(textOf("Label_Content"), "%s%n");
    EXPECT_TRUE(find("mailItem_3")->find("ImageView_PersonalRd")->isVisible());
    tap("mailItem_3");
    EXPECT_EQ(asked(), Names{}) << "it is kept";

    // Another is chosen before the answer is there.
    tap("mailItem_9");
    ComLoadingLayer::RespNetworking(0);
    run(0.1);
    // The text of 3 is stored and shown at once. The late answer for 9 must not take its place.
    tap("mailItem_3");
    answer("ReqMailReadMsg", body(9));
    EXPECT_EQ(textOf("Label_EmailTopic"), "第3封");

    // The line is lost with the answer.
    tap("mailItem_5");
    // Drops the first request from the record, so the one found after the reconnect is a second
    // one.
    asked();
    player->tellReconnected();
    EXPECT_TRUE(isAsked("ReqMailReadMsg"));
}

TEST_F(Mailbox, AFriendsMailGivesWhatIsAttached) {
    tap("mailItem_5");
    RespMailReadMsg letter = body(5);
    // Coins in a personal mail are unusual in this fixture. Such a mail needs both ways out,
    // taking what is attached and replying, and the reply has a button of its own here.
    letter.mutable_mail()->set_type(EMailType_Personal);
    answer("ReqMailReadMsg", letter);
    noMoreAnswers();
    asked();
    tap("Button_Exact");
    EXPECT_EQ(sent<ReqMailAttachGetMsg>().mailid(), 5);
    ComLoadingLayer::RespNetworking(0);
    tap("Button_ReplyAttached");
    EXPECT_TRUE(isOpen("NewWriteEmailLayer"));
}

TEST_F(Mailbox, AnAttachmentIsTakenOutOfItsOwnMail) {
    read(9);
    // Both texts are stored now, so switching between the mails below sends nothing that would
    // blur the record.
    read(5);
    EXPECT_EQ(textOf("Label_AttachNum"), "x500");
    tap("Button_Exact");
    EXPECT_EQ(sent<ReqMailAttachGetMsg>().mailid(), 5);
    // Lifts the wait while the answer for 5 is still due, so that 9 can be chosen and tried.
    ComLoadingLayer::RespNetworking(0);
    run(0.1);
    tap("mailItem_9");
    tap("Button_Exact");
    EXPECT_EQ(asked(), Names{}) << "one after the other";
    // The answer names no mail. It must remove 5, which was asked for, and not 9, which is open.
    answer("ReqMailAttachGetMsg", coins(777));
    EXPECT_EQ(player->GetRole()->coin(), 777);
    EXPECT_EQ(tip(), "獲得銀兩");
    EXPECT_EQ(rows(list), (Names{"mailItem_9", "mailItem_3"}));
    EXPECT_EQ(textOf("Label_EmailTopic"), "第9封") << "still open";

    // No room: it stays. Then it is taken while the window is closed.
    RespMailAttachGetMsg item;
    item.set_status(RespMailAttachGetMsg::FAILED_BAG_FULL);
    tap("Button_Exact");
    answer("ReqMailAttachGetMsg", item);
    EXPECT_EQ(tip(), "背包已滿，請先整理");
    EXPECT_TRUE(find("Panel_Attach")->isVisible());
    noMoreAnswers();
    asked();
    tap("Button_Exact");
    ComLoadingLayer::RespNetworking(0);
    run(0.1);
    closeWindow();
    item.set_status(RespMailAttachGetMsg::SUCC);
    item.set_atttype(EAttchType_Item);
    VItem& stack = *item.add_vitem();
    // The answer gives the place in the bag and the number that lies there afterwards. The bag
    // takes both even though the window is closed.
    stack.set_pos(99);
    stack.set_itemid(box);
    stack.set_num(8);
    answer("ReqMailAttachGetMsg", item);
    EXPECT_EQ(GameBagManager::getIndance()->getOneItemToBag(99, false)->num(), 8);
    // Title and text are stored apart, and both have to go.
    EXPECT_FALSE(mails->getEmailTitleList().contains(9));
    EXPECT_FALSE(mails->getEmailList().contains(9));
    EXPECT_EQ(asked(), Names{"ReqMailAttachGetMsg"}) << "nothing is deleted at the server";
}

TEST_F(Mailbox, ATipStandsBesideTheAttachment) {
    read(9);
    // The place is taken before the touch, as the tip must end to the left of this cell and not
    // cover it.
    const Rect cell = find("Panel_Attach")->find("ImageView_AttachBg")->worldBounds();
    const Vec2 middle{cell.x + cell.width / 2, cell.y + cell.height / 2};
    touch::began(0, middle);
    touch::ended(0, middle);
    run(0.4);
    Node* tip = player->GetRegisterLayer("NewEquipTipLayer");
    ASSERT_TRUE(tip);
    EXPECT_LT(tip->find("Panel_Moveable")->worldBounds().right(), cell.x);
}

TEST_F(Mailbox, WhatWasTakenBeforeTheLineWasLostIsGone) {
    read(5);
    const int coin = player->GetRole()->coin();
    tap("Button_Exact");
    // The answer carries a balance of 1 along with the failure. It must not be applied, yet the
    // mail goes, since nothing is left in it to take.
    RespMailAttachGetMsg before = coins(1);
    before.set_status(RespMailAttachGetMsg::FAILED_HAS_ALREADY_GET);
    answer("ReqMailAttachGetMsg", before);
    EXPECT_EQ(tip(), "附件已領取過");
    EXPECT_EQ(player->GetRole()->coin(), coin);
    EXPECT_EQ(rows(list), (Names{"mailItem_9", "mailItem_3"}));
}

TEST_F(Mailbox, WhatTheServerHoldsNoLongerIsGone) {
    read(3);
    read(9);
    player->ReqStateAgain();
    reply.clear_friendlist();
    // The titles were added as 3, 9, 5, so the first two go. 3 has nothing attached and was read,
    // so it survives here. 9 was read as well, but its item is with the server, so it goes, and
    // the open panel with it.
    reply.mutable_mailtitlelist()->DeleteSubrange(0, 2);  // leaves 5
    answer("ReqEnterGameMsg", reply);
    EXPECT_EQ(rows(list), (Names{"mailItem_5", "mailItem_3"})) << "what was read is kept here";
    EXPECT_FALSE(find("Panel_Mail")->isVisible());
    EXPECT_TRUE(friends->getFriendOrderedList().empty());
}

TEST_F(Mailbox, AllAttachmentsAreTakenAtOnce) {
    tap("Button_GetAllAttaches");
    EXPECT_TRUE(isAsked("ReqMailAttachGetAllMsg"));
    RespMailAttachGetAllMsg all;
    all.set_status(RespMailAttachGetAllMsg::FAILED_BAG_NOT_ENOUGH);
    answer("ReqMailAttachGetAllMsg", all);
    EXPECT_EQ(rows(list).size(), 3u);
    all.set_status(RespMailAttachGetAllMsg::SUCC);
    // 77 is in no list and has to be passed over without disturbing the rest.
    for (int id : {9, 5, 77}) all.add_mailid(id);
    // Both numbers are new balances, as with a single attachment.
    all.set_curcoin(11);
    all.set_curgold(12);
    VItem& stack = *all.add_vitem();
    stack.set_pos(98);
    stack.set_itemid(box);
    stack.set_num(6);
    answer("ReqMailAttachGetAllMsg", all);
    EXPECT_EQ(player->GetRole()->coin(), 11);
    EXPECT_EQ(player->GetRole()->gold(), 12);
    EXPECT_EQ(GameBagManager::getIndance()->getOneItemToBag(98, false)->num(), 6);
    EXPECT_EQ(rows(list), Names{"mailItem_3"});
    EXPECT_TRUE(isOpen("RewardArrival")) << "what was attached is seen";
}

TEST_F(Mailbox, MailsAreDeletedAfterAQuestion) {
    read(3);
    tap("Button_RightDel");
    run(0.3);
    // Cancelling must keep the mail, or the second question would have nothing to delete.
    tap("Button_Cancel");
    run(0.3);
    EXPECT_EQ(rows(list).size(), 3u);
    tap("Button_RightDel");
    run(0.3);
    tap("Button_Confirm");
    run(0.3);
    EXPECT_EQ(asked(), Names{}) << "the server has forgotten it already";
    EXPECT_EQ(tip(), "郵件已刪除");
    EXPECT_FALSE(find("Panel_Mail")->isVisible());

    // One that the server still holds goes when it says so.
    for (auto status : {RespMailDeleteMsg::FAILED_NULL, RespMailDeleteMsg::SUCC}) {
        auto mailbox = findScreen<NewMailListAndViewLayer>();
        // Called directly, so 5 can be deleted without being opened, which would ask for its text.
        mailbox->onBtnDelOne(5);
        run(0.3);
        tap("Button_Confirm");
        EXPECT_EQ(sent<ReqMailDeleteMsg>().mailid(), 5);
        run(0.3);
        RespMailDeleteMsg one;
        one.set_status(status);
        answer("ReqMailDeleteMsg", one);
        EXPECT_EQ(mails->getEmailTitleList().contains(5), status != RespMailDeleteMsg::SUCC);
    }

    tap("Button_DeleteAll");
    run(0.3);
    tap("Button_Confirm");
    run(0.3);
    EXPECT_EQ(asked(), Names{"ReqMailDeleteAllMsg"});
    RespMailDeleteAllMsg all;
    all.set_status(RespMailDeleteAllMsg::FAILED_UNKNOW_ERROR);
    answer("ReqMailDeleteAllMsg", all);
    EXPECT_EQ(tip(), "刪除未成，請稍後再試");
    EXPECT_EQ(rows(list).size(), 1u);
    all.set_status(RespMailDeleteAllMsg::SUCC);
    // Just 9 was left, unread and with its item. Deleting all spares neither.
    answer("ReqMailDeleteAllMsg", all);
    EXPECT_EQ(rows(list), Names{});
    EXPECT_FALSE(find("Button_DeleteAll")->isTouchEnabled());

    RespPushMailMsg news;
    news.mutable_mail()->set_id(12);
    // The same mail is pushed twice and must give one row and a count of one.
    push(151, news);
    push(151, news);
    EXPECT_EQ(rows(list), Names{"mailItem_12"});
    EXPECT_TRUE(find("Button_DeleteAll")->isTouchEnabled());
    EXPECT_EQ(textOf("Label_EmailNum"), "1");
}

TEST_F(Mailbox, ALetterStaysUntilItIsSent) {
    // Success comes last because it empties the letter, while the failures have to leave it as it
    // was for the next attempt.
    const struct {
        RespSendEMailMsg::Status status;
        const char* text;
    } answers[] = {{RespSendEMailMsg::FAILED_TITLE_TOO_LOOG, "標題過長"},
                   {RespSendEMailMsg::FAILED_UNKNOW, "出了點差錯，請稍後再試"},
                   {RespSendEMailMsg::SUCC, "郵件已寄出"}};
    read(3);
    tap("Button_Reply");
    run(0.2);
    EXPECT_EQ(textOf("Label_Receiver"), "趙子龍");
    tap("ImageView_ContBg");
    keyboard::insert("會師");
    for (auto [status, text] : answers) {
        run(4);
        tap("Button_Send");
        const auto letter = sent<ReqSendEMailMsg>();
        EXPECT_EQ(letter.toroleid(), 101);
        EXPECT_EQ(letter.emailtype(), EMailType_Personal);
        // The title is made from that of the mail being answered, with the mark for a reply in
        // front.
        EXPECT_EQ(letter.title(), "回覆：第3封");
        EXPECT_EQ(letter.content(), "會師");
        run(0.1);
        // Locked until the answer is there, so the letter can't go out twice.
        EXPECT_FALSE(find("Button_Send")->isTouchEnabled());
        RespSendEMailMsg message;
        message.set_status(status);
        answer("ReqSendEMailMsg", message);
        EXPECT_EQ(tip(), text);
        EXPECT_TRUE(find("Button_Send")->isTouchEnabled());
    }
    tap("Button_Send");
    // After success the title is empty, and the letter is sent that way without being held back
    // here.
    EXPECT_EQ(sent<ReqSendEMailMsg>().title(), "");
    noMoreAnswers();
    EXPECT_TRUE(find("Button_Send")->isTouchEnabled()) << "an error is an answer too";

    std::string longLetter;
    for (int i = 0; i < 150; ++i) longLetter += "會";
    tap("ImageView_ContBg");
    // 151 characters are typed and 150 go out; the last one, which differs from the rest, is
    // dropped. The limit counts characters, not bytes, of which UTF-8 needs three for each of
    // these.
    keyboard::insert(longLetter + "師");
    tap("Button_Send");
    const std::string lines = sent<ReqSendEMailMsg>().content();
    EXPECT_EQ(lines, longLetter);
    noMoreAnswers();

    // The sender is no longer a friend, so replying to his mail further down has to fail.
    friends->clearFriends();
    tap("Button_MailBox");
    run(0.2);
    tap("mailItem_5");
    RespMailReadMsg letter = body(5);
    letter.mutable_mail()->set_content(lines);
    answer("ReqMailReadMsg", letter);
    noMoreAnswers();
    // Eight lines of 36 each. 150 characters fill eight when a line holds 19 to 21: with 20, seven
    // full lines take 140 and the last takes 10.
    EXPECT_EQ(find("Label_Content")->size().height, 36.f * 8) << "all lines but the last are full";
    tap("mailItem_3");
    tap("Button_Reply");
    EXPECT_EQ(tip(), "只能回信給好友");
    EXPECT_TRUE(isOpen("NewMailListAndViewLayer"));
}

TEST_F(Mailbox, AFriendsCardLeadsToALetterAndBack) {
    closeWindow();
    FinalMainLayer::getInstance()->OnFriend();
    run(0.3);
    noMoreAnswers();
    tap("roleid101");
    tap("Button_WriteMail");
    run(0.3);
    Node* screen = player->GetRegisterLayer("NewFriendLayer");
    ASSERT_TRUE(screen);
    // The friends screen is hidden, not closed, so the pointer stays good and the same screen can
    // return after the letter.
    EXPECT_FALSE(screen->isVisible());
    EXPECT_EQ(textOf("Label_Receiver"), "趙子龍");
    const Rect button = player->GetRegisterLayer("NewEmailLayer")->find("Button_Close")->worldBounds();
    touch::began(0, {button.x + 30, button.y + 30});
    touch::ended(0, {button.x + 30, button.y + 30});
    run(0.5);
    EXPECT_TRUE(screen->isVisible());
    // Left at its defaults, the answer counts as success. It is reported even though the letter
    // has been closed.
    RespSendEMailMsg late;
    answer("ReqSendEMailMsg", late);
    EXPECT_EQ(tip(), "郵件已寄出");
}
