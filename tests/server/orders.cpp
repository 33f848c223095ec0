// What a script can order to go wrong, on the line of the game and on the web.
#include "core/net/CMessageHandler.h"
#include "msg/KqMChatSend.pb.h"
#include "msg/KqMGetRandomName.pb.h"
#include "msg/KqMModify.pb.h"
#include "msg/KqMPushChat.pb.h"
#include "msg/KqMRoleRecoverEnergy.pb.h"
#include "ServerTest.h"

namespace {

using Orders = ServerTest;

TEST_F(Orders, WhatIsUnknownGetsTheServerErrorAndTheHeartBeatItself) {
    // Both frames leave in one write, so the server must part them itself and answer in order. The
    // heartbeat gets its own command back and does not appear among the requests.
    write(MessageStream::frame(7777, "") + MessageStream::frame(CMessageHandler::m_cmdIdHeartBeat, ""));
    EXPECT_EQ(next().command, MSG_DATA::serverError);
    EXPECT_EQ(next().command, CMessageHandler::m_cmdIdHeartBeat);
    EXPECT_EQ(server.order("requests"), "7777");
}

TEST_F(Orders, ARequestFailsWithAStatusOnceOrAlways) {
    server.order("role");
    server.order("on ReqModifyRoleNameMsg status FAILED_NAME_EXIST");
    ReqModifyRoleNameMsg rename;
    rename.set_rolename("張三");
    EXPECT_EQ(ask<RespModifyRoleNameMsg>(rename).status(), RespModifyRoleNameMsg::FAILED_NAME_EXIST);
    // Without "always" an order is used up by one request, so the same name is accepted now.
    EXPECT_EQ(ask<RespModifyRoleNameMsg>(rename).status(), RespModifyRoleNameMsg::SUCC);
    EXPECT_EQ(server.order("last ReqModifyRoleNameMsg"), "roleName: \"張三\"");

    // A status may be given by number as well as by name: 4 comes back as FAILED_NAME_BAD_CHAR. It
    // would hold for every later rename, so "heal" has to lift it before the next order is tried.
    server.order("on ReqModifyRoleNameMsg status 4 always");
    for (int i = 0; i < 2; ++i) {
        EXPECT_EQ(ask<RespModifyRoleNameMsg>(rename).status(), RespModifyRoleNameMsg::FAILED_NAME_BAD_CHAR);
    }
    server.order("heal");
    server.order("on ReqModifyRoleNameMsg refuse");
    request(rename);
    EXPECT_EQ(next().command, MSG_DATA::serverError);
}

TEST_F(Orders, AnswersComeLateByThePlayersTimeOrWhenReleased) {
    server.order("pass 0");
    server.order("on ReqGetRandomNameMsg late 3");
    request(ReqGetRandomNameMsg());
    // 2.9 of the 3 seconds are not enough; the 0.2 that follow make 3.1, and the answer comes.
    server.order("pass 2.9");
    // Silence can only be shown by waiting the time out, so this wait is 50 milliseconds instead
    // of ten seconds.
    EXPECT_EQ(next(50).command, 0);
    server.order("pass 0.2");
    EXPECT_FALSE(read<RespGetRandomNameMsg>().randname().empty());

    server.order("on ReqGetRandomNameMsg hold");
    request(ReqGetRandomNameMsg());
    EXPECT_EQ(next(50).command, 0);
    server.order("release");
    read<RespGetRandomNameMsg>();
}

TEST_F(Orders, TheLineIsDamagedOrCut) {
    server.order("on ReqGetRandomNameMsg rubbish");
    request(ReqGetRandomNameMsg());
    RespGetRandomNameMsg reply;
    // The frame itself is sound, or next would not return it with a body; only the content cannot
    // be decoded.
    EXPECT_FALSE(decode(reply, next().body));
    server.order("pieces 3");
    // The reply comes in small parts, and the parser has to join them into one message.
    EXPECT_FALSE(ask<RespGetRandomNameMsg>(ReqGetRandomNameMsg()).randname().empty());
    for (const char* action : {"half", "cut"}) {
        // A line that the server ended still counts as open here, and write would not replace it,
        // so each round connects anew.
        connect();
        server.order(std::string("on ReqGetRandomNameMsg ") + action);
        request(ReqGetRandomNameMsg());
        // Whether half a message comes or none, the line ends before one is whole, which next
        // reports as command 0.
        EXPECT_EQ(next().command, 0) << action;
    }
}

TEST_F(Orders, ValuesMakeNoSenseButCanBeRead) {
    server.order("chance 1");
    server.order("on ReqGetRandomNameMsg absurd always");
    int empty = 0, huge = 0;
    for (int i = 0; i < 200; ++i) {
        // Each reply must still decode, since ask checks that. Over 200 replies both extremes have
        // to turn up at least once: an empty name, and one of more than 1000 bytes.
        const std::string name = ask<RespGetRandomNameMsg>(ReqGetRandomNameMsg()).randname();
        empty += name.empty();
        huge += name.size() > 1000;
    }
    EXPECT_GT(empty, 0);
    EXPECT_GT(huge, 0);
}

TEST_F(Orders, MessagesComeUnasked) {
    server.order("role 主公");
    connect();
    // The answer to the heartbeat shows that the server has taken up the line. Without this
    // exchange the push could be ordered before there is anyone to send it to.
    write(MessageStream::frame(CMessageHandler::m_cmdIdHeartBeat, ""));
    EXPECT_EQ(next().command, CMessageHandler::m_cmdIdHeartBeat);
    server.order("push RespRoleRecoverEnergyMsg roleEnergy: 12 laveRecoverEnergyTime: 30");
    EXPECT_EQ(read<RespRoleRecoverEnergyMsg>().roleenergy(), 12);

    ReqChatSendMsg line;
    line.set_content("有人嗎？");
    // The sender gets the reply to his request first and then his own line as a push, as
    // everybody's chat comes; the two reads rely on this order.
    EXPECT_EQ(ask<RespChatSendMsg>(line).status(), RespChatSendMsg::SUCC);
    EXPECT_EQ(read<PushChatMsg>().fromrolename(), "主公");
}

TEST_F(Orders, WrongOnesSayWhatIsWrong) {
    // In turn: an unknown request, an unknown action, a word in place of a number, an unknown
    // status, an unknown field and an unknown order. The last has to stay last, because it closes
    // the line for orders.
    for (const char* wrong :
         {"on ReqNoSuchMsg hold", "on ReqGetRandomNameMsg explode", "level many",
          "on ReqModifyRoleNameMsg status NO_SUCH", "push RespRoleRecoverEnergyMsg speed: 3", "fly"}) {
        EXPECT_EQ(server.tryOrder(wrong).substr(0, 6), "error ") << wrong;
    }
    // After an order that does not exist the line is closed: it may come from a web page.
    EXPECT_NE(server.tryOrder("level 3"), "ok");
}

TEST_F(Orders, AStatusForEveryRequestReachesRepliesWithoutOne) {
    server.order("role");
    connect();
    server.order("on * status 3");
    request(ReqGetRandomNameMsg());
    // The reply to this request has no status field to set, so the server error takes its place.
    // The order is then used up, and the second request is answered as usual.
    EXPECT_EQ(next().command, MSG_DATA::serverError);
    EXPECT_FALSE(ask<RespGetRandomNameMsg>(ReqGetRandomNameMsg()).randname().empty());
}

TEST_F(Orders, WebRequestsFailToo) {
    const char* address = "/resource/Halvik/SERVERA/version";
    server.order("on version status 503");
    get(address);
    EXPECT_EQ(status, 503);
    server.order("on accountReg.php code 899");
    // The code is put into the body of the page, unlike the status above, which stands in the
    // head.
    EXPECT_NE(get("/Ombrel_platform/auth/Pelmo/accountReg.php").find("\"code\":899"), std::string::npos);
    server.order("on accountReg.php rubbish");
    // If the body were empty, index 0 would give the null character, so the check would fail
    // without a crash.
    EXPECT_EQ(get("/Ombrel_platform/auth/Pelmo/accountReg.php")[0], '<');
    server.order("pass 0");
    server.order("on version late 0");
    // A delay of zero needs no further "pass": the usual page comes with status 200.
    EXPECT_EQ(get(address), "1.0.9");
    EXPECT_EQ(status, 200);
}

TEST_F(Orders, TheArchiveOfResourcesIsServedAndCutInTheMiddle) {
    const char* address = "/resource/Halvik/SERVERA/package.zip";
    server.order("version 1.0.9#7");
    EXPECT_EQ(get("/resource/Halvik/SERVERA/version"), "1.0.9#7");
    server.order("archive entry news/");
    server.order("archive entry news/today.txt 今日無事");
    // Fetched before the cut is ordered, as the measure for both the announced length and the
    // half.
    std::string whole = get(address);
    EXPECT_EQ(whole.substr(0, 2), "PK");
    EXPECT_TRUE(get(address, "HEAD").empty());
    // HEAD announces the length of the full archive but sends no body; get has left the header
    // lines in head.
    EXPECT_NE(head.find("Content-Length: " + std::to_string(whole.size())), std::string::npos) << head;
    server.order("on package.zip cut");
    // get does not compare the body with the announced length, so the shortened archive is
    // returned as it came. The half is rounded down: 301 bytes would give 150.
    EXPECT_EQ(get(address).size(), whole.size() / 2);
}

}  // namespace
