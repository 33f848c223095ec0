/*
 * Checks friends, chat and award lines, and mail, from the lists in memory to the bytes that go to
 * the server and into the mail file. Where requests matter, a Requests object is connected first
 * and then takes them one by one in the order they were sent. The Mail fixture fixes the clock and
 * the role's id, because mails expire with age and the id is part of the file's name.
 */
#include <gtest/gtest.h>

#include "game_tables.h"
#include "LogLines.h"
#include "requests.h"
#include "social/AwardMsgManager.h"
#include "social/ChatMsgManager.h"
#include "social/FriendManager.h"
#include "social/GameEmailManager.h"
#include "vo/KqVApplyFriend.pb.h"
#include "vo/KqVEMail.pb.h"
#include "vo/KqVGrain.pb.h"
#include "vo/KqVRole.pb.h"
#include "vo/KqVSimpleRole.pb.h"

namespace {

VRole role(int id) {
    VRole role;
    role.set_id(id);
    return role;
}

}  // namespace

TEST(Friends, AreListedInOrderAndKnownById) {
    FriendManager store;
    for (int id : {5, 3, 5}) store.addToFriendList(role(id));
    EXPECT_EQ(store.getFriendOrderedList().size(), 3u);
    EXPECT_EQ(store.getFriendOrderedList()[1].id(), 3);
    // One of the two 5s stays in the ordered list, yet the lookup by id no longer knows 5.
    store.deleteOneFromFriendList(5);
    store.deleteOneFromFriendList(77);
    EXPECT_EQ(store.getFriendOrderedList().size(), 2u);
    EXPECT_FALSE(store.getFriendFindList().contains(5));
    EXPECT_TRUE(store.getFriendFindList().contains(3));
    store.clearFriends();
    EXPECT_TRUE(store.getFriendFindList().empty());
}

TEST(Friends, AnswersAndGiftsGoTogetherWithTheirLikes) {
    FriendManager store;
    for (int id : {5, 3, 5}) {
        VApplyFriend request;
        request.set_sendroleid(id);
        store.addToApplyList(request);
    }
    // Both requests of role 5 go at once, unlike in the friend list.
    store.deleteOneFromApplyList(5);
    ASSERT_EQ(store.getApplyList().size(), 1u);
    EXPECT_EQ(store.getApplyList()[0].first, 3);

    for (auto [id, time] : {std::pair{5, 100}, {5, 200}, {7, 100}}) {
        VGrain gift;
        gift.set_rolefriednid(id);
        gift.set_gavetime(time);
        store.addToStrengthList(gift);
    }
    // A key is giver and time joined by x, as in 5x200. The first ones are malformed, the last
    // names a gift that isn't there, and none may remove anything.
    for (const char* key : {"5_200", "5x", "x200", "", "5x300"}) store.delOneFromStrengthList(key);
    EXPECT_EQ(store.getStrengthList().size(), 3u);
    store.delOneFromStrengthList("5x200");
    ASSERT_EQ(store.getStrengthList().size(), 2u);
    EXPECT_EQ(store.getStrengthList()[1].rolefriednid(), 7);
}

TEST(Friends, VipLevelsAllowMore) {
    readTables();
    FriendManager store;
    VRole& player = *GamePlayer::GetPlayer()->GetRole();
    player.set_viplevel(0);
    EXPECT_EQ(store.getMaxFriendNum(), 30);
    player.set_viplevel(2);
    int before = store.changes();
    // 30 comes from the table of settings and 5 from the row of VIP level 2. Asking for the limit
    // also raises the change counter when the level has changed.
    EXPECT_EQ(store.getMaxFriendNum(), 35);
    EXPECT_GT(store.changes(), before);
    // The player is shared, so the level is put back for later tests.
    player.set_viplevel(0);
}

TEST(Friends, RequestsGoOutUnderTheirIds) {
    Requests server;
    FriendManager store;
    store.sendFriendReqByName("ab");
    // A protobuf body: 0x0a announces field 1 as text, 0x02 is its length. The literal is split
    // since a and b are hex digits and would be read as part of the escape.
    EXPECT_TRUE(server.got(129,
                           "\x0a\x02"
                           "ab"));
    store.sendFriendReqAgree(5);
    // 0x08 announces field 1 as a number, here the id 5.
    EXPECT_TRUE(server.got(131, "\x08\x05"));
    store.sendDelFriendReq(5);
    EXPECT_TRUE(server.got(132, "\x08\x05"));
    store.sendFriendViewReq();
    EXPECT_TRUE(server.got(133, ""));
    store.sendFriendReqRefuse(5);
    EXPECT_TRUE(server.got(137, "\x08\x05"));
    store.sendGiveStrengthReq(5);
    EXPECT_TRUE(server.got(142, "\x08\x05"));
    store.sendGetStrengthFromOneReq("5_9");
    EXPECT_TRUE(server.got(143,
                           "\x0a\x03"
                           "5_9"));
    store.sendViewStrengthReq();
    EXPECT_TRUE(server.got(144, ""));
    store.sendGetAllStrengthReq();
    EXPECT_TRUE(server.got(145, ""));
}

// ---- Lines

TEST(Lines, AreKeptByKind) {
    ChatMsgManager& chat = *ChatMsgManager::getChatMsgManager();
    std::vector<PushChatMsg> said(3);
    chat.setChatMsg(said);
    RespPushFourbeastMsg deed;
    deed.set_rolename("趙雲");
    chat.addOneBroCastForFourBeat(deed);
    EXPECT_EQ(chat.getChatMsg().size(), 3u);
    EXPECT_EQ(chat.getSociatyMsg().size(), 0u);
    EXPECT_EQ(chat.getBroadFour().back().rolename(), "趙雲");
    chat.getChatMsg().clear();

    AwardMsgManager& awards = *AwardMsgManager::getAwardMsgManager();
    std::vector<RespLotteryDrawMsg> won(2);
    awards.setChatMsg(won);
    awards.addOneChatMsg({});
    EXPECT_EQ(AwardMsgManager::getAwardMsgManager()->getChatMsg().size(), 3u);
}

// ---- Mail

namespace {

VEMailData mail(int id, int status) {
    VEMail mail;
    mail.set_id(id);
    mail.set_type(EMailType_Personal);
    // Title and content hold what a careless XML writer or reader would spoil: markup, an entity,
    // quotes, the end mark of CDATA, a line break and outer spaces.
    mail.set_title("<b>&amp; \"5 > 4\"</b>");
    mail.set_sendroleid(77);
    mail.set_sendrolename("趙雲");
    mail.set_content("  two lines,\nthe second ]]> ends with 'quotes'  ");
    mail.set_createtimesec(GamePlayer::GameTime());
    return {mail, status};
}

class Mail : public testing::Test {
  protected:
    Mail() {
        setTime("2014-03-05 12:00:00");
        GamePlayer::GetPlayer()->GetRole()->set_id(10023);
    }
    std::string file() {
        return engine::files::readFile(folder.path + "EmailFile10023.xml").value_or("none");
    }
    // What the next start of the game finds.
    static GameEmailManager restarted() {
        GameEmailManager store;
        // The titles are built from the loaded mails, so the file comes first.
        store.loadEmailFormFile();
        store.loadEmailTitleFromEmailList();
        return store;
    }

    TestFolder folder;
    GameEmailManager store;
};

}  // namespace

TEST_F(Mail, ReadMailsSurviveARestart) {
    store.addMail(mail(7, EMailStatus_Read));
    store.addMail(mail(8, EMailStatus_Unread));  // its attachment was not taken
    store.saveEmailToFile();

    GameEmailManager later = restarted();
    ASSERT_EQ(later.getEmailList().size(), 1u);
    // Only kept is a reference; the & doesn't extend to sent, which is an object of its own.
    const VEMailData &kept = later.getEmailList().at(7), sent = mail(7, EMailStatus_Read);
    EXPECT_EQ(kept.title, sent.title);
    EXPECT_EQ(kept.content, sent.content);
    EXPECT_EQ(kept.sendRoleName, sent.sendRoleName);
    EXPECT_EQ(std::tie(kept.type, kept.sendRoleId, kept.createTimeSec, kept.status),
              std::tie(sent.type, sent.sendRoleId, sent.createTimeSec, sent.status));

    // The server lists it again; it was read all the same.
    for (int id : {7, 8}) {
        VEmailTitle title;
        title.set_id(id);
        later.addTitle({title, EMailStatus_Unread});
    }
    EXPECT_EQ(later.getEmailTitleList().at(7).title, sent.title);
    EXPECT_EQ(later.unreadMailNum(), 1);

    GamePlayer::GetPlayer()->GetRole()->set_id(10024);
    EXPECT_TRUE(restarted().getEmailList().empty()) << "another role's mails";
}

TEST_F(Mail, AWeekOldMailIsForgotten) {
    store.addMail(mail(7, EMailStatus_Read));
    store.saveEmailToFile();
    // One second short of seven days the mail is kept; at exactly seven days it goes, and loading
    // also rewrites the file without it.
    setTime("2014-03-12 11:59:59");
    EXPECT_EQ(restarted().getEmailList().size(), 1u);
    setTime("2014-03-12 12:00:00");
    EXPECT_TRUE(restarted().getEmailList().empty());
    EXPECT_EQ(file(), "<EmailData/>\n");
}

TEST_F(Mail, ADamagedFileIsDropped) {
    store.addMail(mail(7, EMailStatus_Read));
    store.saveEmailToFile();
    const std::string whole = file();
    // Half a file, an empty one and two bytes that are no XML. The length is given because the
    // zero byte would end the literal.
    for (const std::string& text :
         {whole.substr(0, whole.size() / 2), std::string(), std::string("\0\xff", 2)}) {
        engine::files::writeFile(folder.path + "EmailFile10023.xml", text);
        LogLines log;
        EXPECT_TRUE(restarted().getEmailList().empty());
        EXPECT_EQ(log.lines.size(), 1u);
        EXPECT_EQ(file(), "<EmailData/>\n");
    }
    // Missing and senseless fields cost no more than themselves.
    std::string now = std::to_string(GamePlayer::GameTime());
    // A type that is no number reads as 0, and the second item, which has no id, is left out.
    engine::files::writeFile(folder.path + "EmailFile10023.xml",
                             "<EmailData><EmailItem><EmailID>9</EmailID><EmailType>x</EmailType><EmailTitle/>"
                             "<createTime>" +
                                 now + "</createTime></EmailItem><EmailItem/></EmailData>");
    GameEmailManager later = restarted();
    ASSERT_EQ(later.getEmailList().size(), 1u);
    EXPECT_EQ(later.getEmailList().at(9).type, 0);
}

TEST_F(Mail, OnlyUnreadMailIsDeletedAtTheServer) {
    Requests server;
    store.addMail(mail(7, EMailStatus_Read));
    store.addMail(mail(8, EMailStatus_Unread));
    store.saveEmailToFile();
    store.deleteOneFromEmailList(7, false);
    EXPECT_EQ(file(), "<EmailData/>\n");
    EXPECT_TRUE(server.nothingMore());
    // With true, no request goes out for unread mail; with false, the server is asked to delete
    // it.
    store.deleteOneFromEmailList(8, true);
    EXPECT_TRUE(server.nothingMore());
    store.deleteOneFromEmailList(8, false);
    EXPECT_TRUE(server.got(154, "\x08\x08"));

    // Taking the attachment makes the mail count as read, so the call with true now deletes it,
    // again without a request.
    store.setAttachmentTaken(8);
    store.deleteOneFromEmailList(8, true);
    EXPECT_TRUE(store.getEmailList().empty());
    EXPECT_TRUE(server.nothingMore());

    store.addMail(mail(9, EMailStatus_Read));
    store.sendMailReadReq(9);
    EXPECT_TRUE(server.got(152, "\x08\x09"));
    store.sendGetAttachMsg(9);
    EXPECT_TRUE(server.got(153, "\x08\x09"));
    store.sendDeleteAllReq();
    EXPECT_TRUE(server.got(155, ""));
    EXPECT_EQ(store.getEmailList().size(), 1u) << "until the server has agreed";
    store.clearAllData();
    EXPECT_TRUE(store.getEmailList().empty());
}
