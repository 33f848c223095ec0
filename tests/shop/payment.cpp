/*
 * Follows a recharge from the choice of an offer, through the order fetched from the web service,
 * to the payment handed to the phone. The fixture replaces the phone's pay function by one that
 * writes down offer and order, so a test can count payments and read what they were given. The
 * practice server at the other end is told by name how to misbehave. A test must call settle() or
 * release() before it looks, as the order arrives from a real connection.
 */
#include "core/GameApi.h"
#include "core/ShellServices.h"
#include "engine/base/Log.h"
#include "LogLines.h"
#include "msg/KqMRoleVip.pb.h"
#include "shop/vip/NewGameVIP.h"
#include "web_stage.h"

using namespace engine;

namespace {

constexpr int smallOffer = 3;

class Payment : public WebStage {
  protected:
    Payment() {
        // The list is static and outlives a test, so it has to be emptied for each one.
        paid().clear();
        GamePlatform shell{};
        // The shell takes a plain function, so the lambda can't capture anything and reaches the
        // list through a static method. The order is copied into a string there.
        shell.pay = [](void*, int offer, const char* order) { paid().emplace_back(offer, order); };
        platform::set(shell);
        // A value no server gives out: whoever still finds it knows that no order was stored.
        player->m_strOrderNumber = "before";
        player->m_currentZone = {.id = 4, .name = "赤壁東風"};
    }
    // The shell is shared by the whole program, so the recording function mustn't stay behind for
    // the next test.
    ~Payment() override {
        platform::set({});
        player->m_iSdkChannel = 0;
    }
    static std::vector<std::pair<int, std::string>>& paid() {
        static std::vector<std::pair<int, std::string>> payments;
        return payments;
    }
};

}  // namespace

TEST_F(Payment, EachChannelGetsItsOrder) {
    // What channel 9 expects behind the order number. Here the name stays unescaped, ampersand
    // included.
    const std::string role = "&1280&3&28&&常山 趙&雲&1&赤壁東風";
    for (auto [channel, page, more] : {std::tuple(2, "addOrder.php", std::string()),
                                       {9, "addOrder.php", role},
                                       {10, "TessaPayAddOrder.php", "&20140305090307"}}) {
        SCOPED_TRACE(channel);
        player->m_iSdkChannel = channel;
        paid().clear();
        NewGameVIP::RequestOrder(smallOffer);
        settle();
        ASSERT_EQ(paid().size(), 1u);
        EXPECT_EQ(paid()[0], std::pair(smallOffer, player->m_strOrderNumber + more));
        const std::string visit = services.order("visits " + std::string(page));
        for (const char* field : {"productId=3", "zoneId=4", "roleName=常山 趙&雲"}) {
            // The name holds a space and an ampersand. That it reaches the server whole shows that
            // the query was escaped.
            EXPECT_NE(visit.find(field), visit.npos) << visit;
        }
        // Compares two truths: the amount has to be missing for channel 10 and present for the
        // other two.
        EXPECT_EQ(visit.find("amount=30") == visit.npos, channel == 10);
    }
}

TEST_F(Payment, AnOrderThatFailsIsNotPaid) {
    // Broken connections give one text, unreadable answers another. A refusal shows the server's
    // own words for 801, while 800 ends like an unreadable answer.
    for (auto [trouble, text] : {std::pair("status 500", GameApi::GetString(200)),
                                 {"cut", GameApi::GetString(200)},
                                 {"rubbish", GameApi::GetString(203)},
                                 {"code 801", "暫時無法辦理"},
                                 {"code 800", GameApi::GetString(203)}}) {  // without a number
        SCOPED_TRACE(trouble);
        services.order("on addOrder.php " + std::string(trouble));
        NewGameVIP::RequestOrder(smallOffer);
        // Looked at before settle(), while the order is still on its way.
        EXPECT_TRUE(isOpen("NewGameVIPLoading"));
        settle();
        EXPECT_EQ(tip(), text);
        EXPECT_FALSE(isOpen("NewGameVIPLoading"));
        EXPECT_TRUE(paid().empty());
        EXPECT_EQ(player->m_strOrderNumber, "before");
    }
}

TEST_F(Payment, OneIsOpenAtATime) {
    services.order("on addOrder.php hold");
    Town::open<NewGameVIP>()->InitMsg(RespShowRechargeInfoMsg());
    run(0.5);
    // The server holds the order back, so these taps and the closing all fall into the wait. Only
    // the first tap may lead to a payment.
    for (int i = 0; i < 3; ++i) tap("ImageView_Recharge_Cell");
    tap("Button_Close");
    run(0.5);
    EXPECT_TRUE(isOpen("NewGameVIP")) << "nothing else until the order is there";
    release();
    tap("ImageView_Recharge_Cell");
    settle();
    EXPECT_EQ(paid().size(), 1u) << "the phone is still opening its payment";
    const auto payAgain = [&] {
        run(0.3);
        tap("ImageView_Recharge_Cell");
        settle();
    };
    // The phone's report ends the payment and allows the next one. Further down three seconds
    // without a report do the same.
    payCalledBack(0);
    payAgain();
    EXPECT_EQ(paid().size(), 2u);
    run(3);  // without an outcome
    payAgain();
    ASSERT_EQ(paid().size(), 3u);
    EXPECT_TRUE(paid()[0] != paid()[1] && paid()[1] != paid()[2]) << "each has an order of its own";
}

// No channel offers these yet.
TEST_F(Payment, TheOtherWaysCloseTheirChoice) {
    Town::open<NewGameVIP>()->InitMsg(RespShowRechargeInfoMsg());
    auto screen = findScreen<NewGameVIP>();
    // Puts a child with tag 888 on the screen as the open choice, runs the handler and expects the
    // child to be gone. The tag 6 of the widget is the amount, which comes back below as money=6.
    const auto choose = [&](auto pay) {
        auto amount = make<Widget>();
        amount->setTag(6);
        auto choice = make<Node>();
        choice->setTag(888);
        screen->addChild(choice);
        pay(amount.get());
        EXPECT_FALSE(screen->childWithTag(888));
    };
    // The address isn't opened anywhere a test could see, so it is read from the log, which has to
    // take lines of level info.
    LogLines log(log::Level::info);
    choose([&](Widget* amount) { screen->OnYINLIAN(amount); });
    EXPECT_GT(log.with("/Ombrel_platform/pay/unionPay/unionPay.php?channelId="), 0);
    EXPECT_GT(log.with("&serverId=4&accountId="), 0);
    // Form encoding: the space becomes a plus and the ampersand %26, so the name can't break the
    // query apart.
    EXPECT_GT(log.with("&money=6&roleName=%E5%B8%B8%E5%B1%B1+%E8%B6%99%26"), 0);
    choose([&](Widget*) { screen->OnZHIFUBO(); });
    EXPECT_EQ(tip(), GameApi::GetString(1020));
    EXPECT_TRUE(paid().empty());
}
