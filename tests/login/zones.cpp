// The tap to start, the zone entry with its notices, and the list of zones.
#include "core/ShellServices.h"
#include "engine/ui/Label.h"
#include "engine/ui/ScrollView.h"
#include "login/NoticeBoard.h"
#include "login/WebPlatform.h"
#include "login_stage.h"

using namespace engine;

namespace {

class Zones : public LoginStage {
  protected:
    // GamePlayer is shared by the whole process, so the zones of an earlier test are cleared
    // first.
    Zones() {
        player->m_mapRecentZones.clear();
        player->m_mapRecommendZones.clear();
        player->m_mapAllZones.clear();
        player->m_currentZone = {};
        player->m_strAccount = player->m_strPassword = "zhaoyun";
    }
    // Fits readable replies only, since value() is taken without a look.
    static void take(const std::string& reply) { WebReply::read(reply).value().takeZones(); }
    static std::string zone(int id, const std::string& name, int status = 1) {
        return R"({"id":)" + std::to_string(id) + R"(,"name":")" + name + R"(","status":)" +
               std::to_string(status) + R"(,"areaName":"中原"})";
    }

    GamePlayer* player = GamePlayer::GetPlayer();
};

}  // namespace

TEST_F(Zones, TheReplyChoosesTheCurrentOne) {
    // A reply that brings no zones must leave the current one alone.
    take(R"({"code":805})");
    EXPECT_EQ(player->m_currentZone.id, 0);
    // The current zone comes from the first recommended one, 4, though the list of all zones is
    // there too. That list's only entry has a text for its id and a number for its name; neither
    // is taken.
    take(R"({"recommendZones":[)" + zone(4, "d") + "," + zone(1, "a") +
         R"(],"zones":[{"id":"7","name":5}]})");
    EXPECT_EQ(player->m_currentZone.id, 4);
    EXPECT_EQ(player->m_mapAllZones[0].id, 0);  // texts are no numbers, and the other way round
    EXPECT_EQ(player->m_mapAllZones[0].name, "");
    // Recent zones go before recommended ones, so 2 becomes the current zone.
    take(R"({"recentZones":[)" + zone(2, "b") + R"(],"recommendZones":[)" + zone(3, "c") + "]}");
    EXPECT_EQ(player->m_currentZone.id, 2);
    EXPECT_EQ(player->m_mapRecommendZones[0].id, 3);
    // The new list has one entry and replaces just the first; the second, from the earlier reply,
    // is still there.
    EXPECT_EQ(player->m_mapRecommendZones[1].id, 1);
    // No text, no object, a mere number and an object without its end are all refused.
    for (const char* text : {"", "[]", "805", "{\"code\":805"}) EXPECT_FALSE(WebReply::read(text)) << text;
}

TEST_F(Zones, OneThatIsOpenCanBePickedOnce) {
    std::string all;
    // Zones 1 to 14 get their number modulo 4 as status, so zone 3 has 3 and can't be touched,
    // while 1 and 2 can.
    for (int id = 1; id <= 14; ++id)
        all += (id > 1 ? "," : "") + zone(id, "zone" + std::to_string(id), id % 4);
    // Repeated zones are handled in two ways: the recent list goes past the second 2 and shows 9,
    // the recommended one ends at the second 4 and so never shows 6. Zone 2 also comes under three
    // names, to see which one wins.
    take(R"({"recentZones":[)" + zone(2, "old name") + "," + zone(5, "e") + "," + zone(2, "b") + "," +
         zone(9, "i") + R"(],"recommendZones":[)" + zone(4, "d") + "," + zone(5, "e") + "," + zone(4, "d") +
         "," + zone(6, "f") + R"(],"zones":[)" + all + "]}");
    scene()->AddServerListLayer();
    run(0.5);
    EXPECT_EQ(text("Label_TotalName"), "中原");
    EXPECT_FALSE(inspect::isTouchable(*find("NewVersionChoseZoneAll_3")));  // under maintenance

    auto view = dynamic_cast<ScrollView*>(find("ScrollView_Right"));
    ASSERT_TRUE(view);
    view->scrollToBottom();
    run(0.1);
    EXPECT_TRUE(inspect::isTouchable(*find("NewVersionChoseZoneAll_14")));  // every row can be reached
    view->scrollToTop();
    run(0.1);

    auto recent = dynamic_cast<ScrollView*>(find("ScrollView_Recent"));
    ASSERT_TRUE(recent);
    recent->scrollToRight();
    run(0.1);
    EXPECT_TRUE(
        inspect::isTouchable(*find("NewVersionChoseZoneRecent_9")));  // one beside the other, however many
    recent->scrollToLeft();
    run(0.1);
    EXPECT_TRUE(find("NewVersionChoseZoneRecom_5"));
    EXPECT_FALSE(find("NewVersionChoseZoneRecom_6"));  // the list has started again before

    tap("NewVersionChoseZoneRecent_2", 2);
    EXPECT_EQ(player->m_currentZone.name, "zone2");  // the list of all zones is the latest
    // A touch on another zone after the choice must not replace it: the entry still shows zone2.
    touch(*find("NewVersionChoseZoneAll_1"));
    ASSERT_TRUE(opens("FinalLoginEnterLayer"));
    run(1);
    EXPECT_FALSE(isOpen("NewVersionChoseZone"));
    EXPECT_EQ(text("Label_ServiceName"), "zone2");
    EXPECT_EQ(scene()->children().size(), 2u);  // the background and one step
}

TEST_F(Zones, EntryAsksOnceForTwoTaps) {
    server.order("role");
    take(R"({"zones":[)" + zone(1, "a") + "]}");
    scene()->AddEnterLayer();
    settle();
    // The failure is ordered for one request. If the second tap sent another, that one would
    // succeed and the client would be connected.
    server.order("on auth.php status 500");
    tap("Button_ClickEnterGame", 2);
    // While the request runs, the loading picture stands in the button's place.
    EXPECT_FALSE(find("Button_ClickEnterGame"));
    EXPECT_TRUE(find("ImageView_Loading"));
    settle();
    run(1);
    EXPECT_FALSE(MessageUtil::getInstance()->isConnected());  // a second request would have got through
    EXPECT_FALSE(find("ImageView_Loading"));
    server.order("zoneport 1");  // nobody listens there
    tap("Button_ClickEnterGame");
    settle();
    EXPECT_FALSE(MessageUtil::getInstance()->isConnected());
    // The wrong port held for one entry, so this try gets through and shows that both failures
    // left the button usable.
    tap("Button_ClickEnterGame");
    ASSERT_TRUE(opens("FinalMainLayer"));
}

TEST_F(Zones, AnAnswerWithoutAStatusOpensNoTown) {
    server.order("role");
    take(R"({"zones":[)" + zone(1, "a") + "]}");
    scene()->AddEnterLayer();
    settle();
    // The true answer is held back so that the pushed one is the first to arrive.
    server.order("on ReqEnterGameMsg hold");
    tap("Button_ClickEnterGame");
    ASSERT_TRUE(comes([] { return MessageUtil::getInstance()->awaitedReplies() > 0; }));
    server.order("push RespEnterGameMsg role { name: 'nobody' }");
    // The pushed message has been taken as the awaited answer, so it was its missing status that
    // kept the town closed.
    ASSERT_TRUE(comes([] { return MessageUtil::getInstance()->awaitedReplies() == 0; }));
    run(1);
    EXPECT_FALSE(isOpen("FinalMainLayer"));
    EXPECT_TRUE(isOpen("FinalLoginEnterLayer"));
}

TEST_F(Zones, NoticesStandInOrderFromTheTop) {
    // The second number is the notice, the third the kind of line: 1 a title, 2 a text, 3 an
    // indented text. 9 is unknown and must take up no room.
    std::vector<GAMEPLACARD_DATA> rows = {{0, 1, 1, "first"},      {0, 1, 2, "body"},
                                          {0, 1, 3, "indented"},   {0, 1, 9, "unknown"},
                                          {0, 2, 1, "title only"}, {0, 3, 2, "no title"}};
    for (int notice = 4; notice <= 60; ++notice) rows.push_back({0, notice, 1, std::to_string(notice)});
    auto board = ScrollView::create({600, 400});
    fillNoticeBoard(board, rows);
    ASSERT_EQ(board->children().size(), 60u);
    float top = board->innerSize().height;
    // A box takes 45, a title 35 and a line of text 25. The first notice has 130, the second 80,
    // the third 70, and the 57 from 4 to 60 have 80 each, which makes 4840.
    EXPECT_EQ(top, (45 + 35 + 25 + 25) + 80 + (45 + 25) + 57 * 80);
    for (const auto& box : board->children()) {
        // Each box begins where the one above it ends, so after the last the sum must come out at
        // 0.
        EXPECT_EQ(box->bounds().top(), top);
        top -= box->size().height;
    }
    EXPECT_EQ(top, 0);
    EXPECT_EQ(engine::text(board->children()[1], "Label_Title"), "title only");
    EXPECT_EQ(board->children()[1]->size().height, 80);
    EXPECT_EQ(widget(board->children()[1], "ImageView_Line")->position().y, 10);

    std::string words;
    for (int word = 0; word < 40; ++word) words += "將";
    auto narrow = ScrollView::create({600, 400});
    fillNoticeBoard(narrow, {{0, 1, 2, words}, {0, 1, 3, "next"}});
    const auto& box = narrow->children().front();
    // The forty characters need two lines, so the second text must make way for both: 45 + 50 + 25
    // = 120.
    EXPECT_EQ(box->size().height, 45 + 2 * 25 + 25);
    for (const auto& line : box->children()) EXPECT_LE(line->bounds().right(), 580);
}

TEST_F(Zones, NoticesReachTheScreenThatIsOpen) {
    take(R"({"zones":[)" + zone(1, "a") + "]}");
    scene()->AddEnterLayer();
    // The notices are still on their way when their layer goes. They must do no harm then, and the
    // second layer has to get its own.
    player->GetRegisterLayer("FinalLoginEnterLayer")->removeFromParent();  // before they are here
    scene()->AddEnterLayer();
    settle();
    EXPECT_FALSE(find("ScrollView_Content")->children().empty());
}

TEST_F(Zones, TheTapToStartLogsInOnce) {
    // Static, because the platform takes a plain function pointer and a lambda with a capture
    // can't become one. It is set to 0 separately, for it keeps its value when the test is
    // repeated.
    static int logins;
    logins = 0;
    GamePlatform shell{};
    shell.login = [](void*) { ++logins; };
    platform::set(shell);
    scene()->AddClickLayer();
    run(0.1);
    tap("Panel_ClickScreen", 3);
    run(1);
    EXPECT_EQ(logins, 1);
    // After each of these answers the screen must take a tap again: one login before and four here
    // make 5.
    for (int state : {2, 3, 0, 99}) {  // cancelled, failed, and what no channel should say
        loginCalledBack("", state, 5);
        run(0.1);
        tap("Panel_ClickScreen");
        run(0.2);
    }
    EXPECT_EQ(logins, 5);
    // A refused check of the channel's proof has to lead back to the tap to start.
    server.order("on check code 0");
    loginCalledBack("http://127.0.0.1:" + std::to_string(server.web) + "/channel/check?token=proof", 1, 5);
    EXPECT_TRUE(find("ImageView_Loading"));  // the platform is asked
    settle();
    EXPECT_FALSE(find("ImageView_Loading"));
    EXPECT_TRUE(find("Panel_ClickScreen"));
    // State 4 needs no check and opens the platform's own accounts at once.
    loginCalledBack("", 4, 5);
    EXPECT_TRUE(opens("FinalAcountManagerLayer"));
    EXPECT_EQ(player->m_iChannelId, 2);
    EXPECT_EQ(player->m_iSdkChannel, 5);
    // The platform is shared as well, so the counting login must not stay for later tests.
    platform::set({});
}
