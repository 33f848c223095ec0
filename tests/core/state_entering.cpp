/*
 * Plays the login and the return after a lost connection against a server inside the test. The
 * fixture writes the tables, connects the client and reads its requests; the tests send framed
 * protobuf replies and wait with comes() until an effect shows. Command 11 brings the whole game
 * state, 12 resumes a session, and an empty frame 4 opens the kickoff popup. Player and message
 * unit come from global getters, so what one test leaves in them can reach the next.
 */
#include "core/net/MessageCmd.h"
#include "core/NewKickoffErrorLayer.h"
#include "core/NewOfflineErrorLayer.h"
#include "core/PendingBattle.h"
#include "core_stage.h"
#include "engine/platform/Inspect.h"
#include "engine/platform/Platform.h"
#include "generals/GeneralManager.h"
#include "items/GameBagManager.h"
#include "main/FinalMainLayer.h"
#include "msg/KqMEnterGameCmd.pb.h"
#include "msg/KqMReLogin.pb.h"
#include "ProtocolMsg/Codec.h"
#include "server_peer.h"
#include "social/FriendManager.h"
#include "social/GameEmailManager.h"

using namespace engine;

namespace {

class Entering : public CoreStage {
  protected:
    Entering() {
        // Both tables must be written before LoadTablesXml, which reads them. The text of 1033 is
        // the one the resume test looks for at its end.
        tables.write(44, row({"325", "0", "連線已經中斷"}) + row({"1033", "0", "請重新登入"}));
        // A "-" leaves its cell out, so the request's name lands in data4 and data3 is missing.
        tables.write(50, row({"4", "IHandler4"}) +
                             row({"11", "RoleEnterGameHandler", "-", "ReqEnterGameMsg"}) +
                             row({"12", "RoleReLoginHandler", "-", "ReqReLoginMsg"}) +
                             row({"13", "ItemSortBagHandler", "-", "ReqItemSortBagMsg"}));
        CLoadXml::GetXml()->LoadTablesXml();
        util->conn("127.0.0.1", server.port);
        server.answer();
        // An empty shell drops the one an earlier test may have set, whose context pointed to a
        // local of that test.
        platform::set({});
    }
    void reply(int command, const google::protobuf::MessageLite& message) {
        server.send(MessageStream::frame(command, encode(message)));
    }
    // The next request, after its header.
    template <class Message>
    Message request(int command) {
        std::string header = server.receive(8);
        // Only the last byte of the length is read, so a request's body may have 251 bytes at
        // most. The length counts the four bytes of the command too: a 14 here means a body of 10.
        size_t size = static_cast<uint8_t>(header.at(3)) - 4u;
        EXPECT_EQ(header.at(7), command);
        Message message;
        EXPECT_TRUE(decode(message, server.receive(size)));
        return message;
    }

    // Neither pointer is owned here. The server is a member, so it is ready when the constructor's
    // body connects to its port.
    GamePlayer* player = GamePlayer::GetPlayer();
    MessageUtil* util = MessageUtil::getInstance();
    ServerPeer server;
};

}  // namespace

TEST_F(Entering, OneReplyFillsTheGameAndOpensTheTown) {
    struct Report {
        std::string role, account;
        int level = 0;
    } report;
    GamePlatform shell{};
    // The callback captures nothing and finds the report through context. The report must
    // therefore outlive every call the shell can still get.
    shell.context = &report;
    shell.commitGameData = [](void* context, const char* role, int, int level, const char* account,
                              const char*, int) {
        *static_cast<Report*>(context) = {role, account, level};
    };
    platform::set(shell);

    // Account and login code have to be set before the request, which carries both.
    player->m_iAccountId = 77;
    player->SetLoginCode("code");
    player->ReqEnterGame();
    auto sent = request<ReqEnterGameMsg>(11);
    EXPECT_EQ(sent.accountid(), 77);
    EXPECT_EQ(sent.logincode(), "code");

    RespEnterGameMsg answer;
    answer.set_status(RespEnterGameMsg::SUCC);
    answer.mutable_role()->set_name("劉備");
    answer.mutable_role()->set_level(12);
    answer.set_servertime(1700000000);
    answer.set_laverecoverenergytime(120);
    answer.mutable_open()->set_openbagposnum(30);
    answer.set_relogincode("again");
    // One offer of each kind: the category decides which map it goes to, OFF_SALE to the special
    // one and HOT_SALE to the hot one.
    for (auto [id, cate] : {std::pair{1, VShopItem::OFF_SALE}, {2, VShopItem::HOT_SALE}}) {
        VShopItem* offer = answer.add_shopitems();
        offer->set_shopid(id);
        offer->set_cate(cate);
    }
    answer.add_friendlist()->set_id(2);
    answer.add_applyfriendlist()->set_sendroleid(3);
    reply(11, answer);
    EXPECT_TRUE(comes([] { return isOpen("FinalMainLayer"); }));
    EXPECT_EQ(player->GetRole()->name(), "劉備");
    EXPECT_EQ(player->GetReLoginCode(), "again");
    EXPECT_EQ(GamePlayer::GameTime(), 1700000000);
    // The reply gives the wait, the player keeps the moment: 1700000000 + 120 = 1700000120.
    EXPECT_EQ(player->m_iEnergyRecoverDue, 1700000120);
    EXPECT_EQ(GameBagManager::getIndance()->getOpenBagPosNum(), 30);
    EXPECT_TRUE(player->GetShopItemSpecialMap().count(1));
    EXPECT_TRUE(player->GetShopItemHotSaleMap().count(2));
    EXPECT_EQ(report.role, "劉備");
    EXPECT_EQ(report.account, "77");
    EXPECT_EQ(report.level, 12);
    // The clock starts from the server's time and goes on with the frames: two seconds later it
    // shows 1700000002.
    run(2);
    EXPECT_EQ(GamePlayer::GameTime(), 1700000002);

    // A slow server answers each of two tries: nothing is there twice, and the town stays.
    const Scene* town = director::runningScene();
    // The new level marks the second reply as handled. Only after it do the list sizes tell
    // anything, as the same friend and the same application have then come twice.
    answer.mutable_role()->set_level(13);
    reply(11, answer);
    EXPECT_TRUE(comes([this] { return player->GetRole()->level() == 13; }));
    EXPECT_EQ(FriendManager::getFriendManager()->getFriendOrderedList().size(), 1u);
    EXPECT_EQ(FriendManager::getFriendManager()->getApplyList().size(), 1u);
    run(0.1);
    EXPECT_EQ(director::runningScene(), town);

    // Damaged bytes are no success.
    server.send(MessageStream::frame(11, "\x12\x7F damaged"));
    run(0.1);
    EXPECT_EQ(player->GetRole()->name(), "劉備");
}

TEST_F(Entering, ALostConnectionIsResumed) {
    // Stands in the registry where the battle is looked up, and counts how often it is told to
    // send its result again.
    struct Battle : Node, PendingBattle {
        void ResendResult() override { ++resent; }
        int resent = 0;
    };
    auto battle = make<Battle>();
    player->RegisterGameLayer("FlightLogic", battle, true, true);
    player->m_iMainState = MainState::inBattle;
    player->m_iAccountId = 77;
    player->SetReLoginCode("again");

    util->netTimeOut();
    auto popup = findScreen<NewOfflineErrorLayer>();
    ASSERT_TRUE(popup);
    // OnOk closes the popup and connects anew, so the server has to accept a second time before
    // the request can be read.
    popup->OnOk();
    EXPECT_FALSE(isOpen("NewOfflineErrorLayer"));
    server.answer();
    auto sent = request<ReqReLoginMsg>(12);
    EXPECT_EQ(sent.accountid(), 77);
    EXPECT_EQ(sent.relogincode(), "again");

    // The kickoff comes while the re-login is still unanswered. The successful reply below must
    // take its popup away again.
    server.send(MessageStream::frame(4, ""));
    EXPECT_TRUE(comes([] { return isOpen("NewKickoffErrorLayer"); }));

    VRole old;
    old.set_id(1);
    // Friend 1 is known before the reply, which lists only friend 2. A list of one afterwards
    // shows that the reply replaces the old friends and doesn't add to them.
    FriendManager::getFriendManager()->addToFriendList(old);
    RespReLoginMsg answer;
    answer.set_servertime(1800000000);
    answer.set_relogincode("third");
    answer.mutable_refreshdata()->set_curgold(5);
    answer.mutable_refreshdata()->add_friendlist()->set_id(2);
    answer.mutable_refreshdata()->add_mailtitlelist()->set_id(9);
    reply(12, answer);
    EXPECT_TRUE(comes([] { return !isOpen("NewKickoffErrorLayer"); }));
    EXPECT_EQ(player->GetReLoginCode(), "third");
    EXPECT_EQ(GamePlayer::GameTime(), 1800000000);
    EXPECT_EQ(player->GetRole()->gold(), 5);
    EXPECT_EQ(battle->resent, 1);
    EXPECT_EQ(FriendManager::getFriendManager()->getFriendFindList().size(), 1u);
    EXPECT_EQ(GameEmailManager::getInstance()->getEmailTitleList().count(9), 1u);

    // What a reply leaves out stays.
    reply(12, RespReLoginMsg());
    EXPECT_TRUE(comes([=] { return battle->resent == 2; }));
    EXPECT_EQ(player->GetReLoginCode(), "third");
    // Not an exact time, because the clock runs on while the test waits.
    EXPECT_GE(GamePlayer::GameTime(), 1800000000);
    EXPECT_EQ(player->GetRole()->gold(), 5);
    EXPECT_EQ(FriendManager::getFriendManager()->getFriendOrderedList().size(), 1u);

    // A request was under way: whatever it has changed comes with the whole state, and the battle goes on.
    VGenSoul spent;
    spent.set_genid(5);
    spent.set_num(40);
    // Soul 5 has 40 pieces here and is in no state that follows, so it must be gone after the
    // loop.
    GeneralManager::getInstance()->SetGenSoul(spent);
    for (bool refused : {false, true}) {
        // This request is open when the connection ends. That is why the client, once resumed,
        // asks for the whole state with 11 and isn't content with the refresh of 12.
        util->send(900, "");
        util->netTimeOut();
        findScreen<NewOfflineErrorLayer>()->OnOk();
        server.answer();
        request<ReqReLoginMsg>(12);
        reply(12, answer);
        EXPECT_TRUE(comes([this] { return util->awaits(11); }));
        request<ReqEnterGameMsg>(11);
        RespEnterGameMsg state;
        // In the first round the state is accepted and its gold of 777 shows that. In the second
        // it is refused, and the sign to wait for is the client's request 13.
        state.mutable_role()->set_gold(refused ? 1 : 777);
        state.add_simplegenlist()->set_genid(31);
        state.add_vgensoullist()->set_genid(6);
        // Fills the same entry as the line above: soul 6 with 12 pieces.
        state.mutable_vgensoullist(0)->set_num(12);
        state.set_relogincode("fourth");
        state.set_status(refused ? RespEnterGameMsg::FAILED_ONLING_ERROR : RespEnterGameMsg::SUCC);
        reply(11, state);
        EXPECT_TRUE(
            comes([=, this] { return refused ? util->awaits(13) : player->GetRole()->gold() == 777; }));
        // In the first test a reply to 11 opened the town; with a battle registered the scene has
        // to stay.
        EXPECT_EQ(director::runningScene(), scene.get());
    }
    EXPECT_TRUE(GeneralManager::getInstance()->GetSimpleGen(31));
    EXPECT_EQ(GeneralManager::getInstance()->soulCount(5), 0);
    EXPECT_EQ(GeneralManager::getInstance()->soulCount(6), 12);
    // The replies in the loop carried "third" and "fourth". A fixed value here makes the check at
    // the end depend only on the refusals below.
    player->SetReLoginCode("third");

    // So does what a damaged reply can't tell.
    server.send(MessageStream::frame(13, "\x0a\x7f\x01"));
    EXPECT_TRUE(comes([this] { return util->awaits(11); }));

    answer.set_status(RespReLoginMsg::RE_LOGIN_ERR);
    // A refused reply must not hand over its code; the last checks still expect "third".
    answer.set_relogincode("refused");
    reply(12, answer);
    run(0.1);
    EXPECT_FALSE(isOpen("NewKickoffErrorLayer"));  // the login itself may still hold
    // Only when 11 is refused as well is the login lost, and the text of row 1033 appears.
    RespEnterGameMsg refusal;
    refusal.set_status(RespEnterGameMsg::FAILED_ONLING_ERROR);
    reply(11, refusal);
    EXPECT_TRUE(comes([this] { return inspect::tree(*scene).find("請重新登入") != std::string::npos; }));
    EXPECT_EQ(player->GetReLoginCode(), "third");
    EXPECT_TRUE(player->GetRegisterLayer("NewKickoffErrorLayer"));  // no town that is dead stays open
    // The battle is a local of this test while the player is shared, so entry and main state are
    // taken back here.
    player->RemoveRegisterLayer("FlightLogic");
    player->m_iMainState = MainState::popupsToCome;
}

TEST_F(Entering, WhoIsLoggedOutWhileHeWaitsForAReplyCanEndTheGame) {
    // Nobody answers this request, so the client is still waiting when the kickoff arrives. The
    // popup's button has to take touches all the same.
    util->send(900, "");
    server.send(MessageStream::frame(4, ""));
    ASSERT_TRUE(comes([] { return isOpen("NewKickoffErrorLayer"); }));
    run(1);
    EXPECT_TRUE(inspect::isTouchable(*inspect::find("NewKickoffErrorLayer/Button_Cancel")));
}

TEST_F(Entering, AStateWithoutContentTakesNothingAway) {
    player->GetRole()->set_gold(5);
    player->ReqStateAgain();
    RespEnterGameMsg state;
    state.set_status(RespEnterGameMsg::SUCC);
    reply(11, state);
    // The end of the wait is the only sign that the reply was handled, since nothing else may
    // change. A success without a role must leave the gold at 5.
    EXPECT_TRUE(comes([this] { return !util->awaits(11); }));
    EXPECT_EQ(player->GetRole()->gold(), 5);
}
