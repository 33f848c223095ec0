/*
 * Tests the game's connection against a ServerPeer on the same machine: order and loss of
 * messages, back pressure, broken lines, heartbeat and the overlay that waits for replies.
 * Messages with the command 900 reach ProbeHandler, which stores their bodies in received, the
 * list that the tests compare. comes() waits for a condition while the game goes on, and run()
 * lets game time pass. Where one side could block on full buffers, the peer works in its own
 * thread, which is joined before its results are used or the test ends.
 */
#include <atomic>
#include <numeric>

#include "core/GameApi.h"
#include "core/net/MessageCmd.h"
#include "core/net/ODSocket.h"
#include "core/NewOfflineErrorLayer.h"
#include "core_stage.h"
#include "engine/ui/Button.h"
#include "LogLines.h"
#include "server_peer.h"

using namespace engine;

namespace {

constexpr int probeCommand = 900;
// Shared by all the tests here, so the fixture clears it before each of them.
std::vector<std::string> received;

class ProbeHandler : public MessageBase {
    void ParseMsg(std::string_view body) override { received.emplace_back(body); }
};

std::string probe(const std::string& body) { return MessageStream::frame(probeCommand, body); }

class Line : public CoreStage {
  protected:
    Line() {
        // The table row ties command 900 to the handler and to the name ReqProbe. It has to be
        // written before the tables are loaded.
        tables.write(50, row({"900", "ProbeHandler", "-", "ReqProbe"}));
        CLoadXml::GetXml()->LoadTablesXml();
        MessageCmd::GetCmd()->add<ProbeHandler>();
        received.clear();
    }
    void connect() {
        // A failed ASSERT leaves only this method; the calling test goes on.
        ASSERT_TRUE(util->conn("127.0.0.1", server.port));
        server.answer();
    }

    MessageUtil* util = MessageUtil::getInstance();
    ServerPeer server;
};

}  // namespace

TEST_F(Line, ThousandsOfMessagesArriveOnceAndInOrder) {
    connect();
    constexpr int count = 20000;
    // Sending may block until the game reads, so it can't share the thread that drives the game.
    std::thread sender([this] {
        std::string bytes;
        for (int i = 0; i < count; ++i) bytes += probe(std::to_string(i));
        server.send(bytes);
    });
    EXPECT_TRUE(comes([] { return received.size() >= count; }));
    sender.join();
    // Gives surplus messages time to arrive, so that the exact count below would reveal a
    // duplicate.
    run(0.1);
    ASSERT_EQ(received.size(), size_t{count});
    for (int i = 0; i < count; ++i) ASSERT_EQ(received[i], std::to_string(i));
}

TEST_F(Line, AServerThatFloodsASleepingGameHasToWait) {
    connect();
    const std::string message = probe(std::string(100000, 'f'));
    constexpr size_t count = 600;
    std::atomic<size_t> sent = 0;
    std::thread flood([&] {
        while (sent < count && server.send(message)) ++sent;
    });
    // The game isn't stepped here. The loop ends when 100 milliseconds pass without another
    // message sent, that is, when the flood is stuck. Of 600 messages, 60 MB in all, fewer than
    // 300 may have gone out by then.
    for (size_t before = count; before != sent;) {
        before = sent;
        std::this_thread::sleep_for(std::chrono::milliseconds(100));
    }
    EXPECT_LT(sent, count / 2);
    EXPECT_TRUE(comes([] { return received.size() == count; }));
    flood.join();
}

TEST_F(Line, WhatAnOldConnectionLeftNeverReachesTheNext) {
    size_t lastWords = 0;
    for (int round = 0; round < 20; ++round) {
        received.clear();
        ServerPeer old;
        ASSERT_TRUE(util->conn("127.0.0.1", old.port));
        old.answer();
        std::atomic<bool> flooding = false;
        // The thread ends when a send fails, which the switch to the new line brings about; the
        // join after connect() relies on that.
        std::thread flood([&] {
            while (old.send(probe("old") + probe("old"))) flooding = true;
        });
        EXPECT_TRUE(comes([&] { return flooding.load() && !received.empty(); }));
        connect();  // in the middle of a frame, most often
        flood.join();
        received.clear();
        // One step delivers what the old line had handed over before it ended. It is counted and
        // cleared, so anything else of the old line would show up beside "new" and "newer".
        director::step(0);
        lastWords += received.size();
        received.clear();
        server.send(probe("new") + probe("newer"));
        EXPECT_TRUE(comes([] { return received.size() >= 2; }));
        ASSERT_EQ(received, (std::vector<std::string>{"new", "newer"}));
    }
    // Summed over the rounds, since a single round may have nothing left over.
    EXPECT_GT(lastWords, 0u) << "what had come before the line ended still counts";
}

TEST_F(Line, HalfAFrameThenACutThenANewLine) {
    connect();
    // Nine bytes are the header of eight and one letter of the body.
    server.send(probe("whole") + probe("half").substr(0, 9));
    EXPECT_TRUE(comes([] { return received.size() == 1; }));
    server.hangUp();
    // The loss is noticed by the next request.
    EXPECT_TRUE(comes([this] {
        GameApi::SendMsg("ReqProbe");
        return !util->isConnected();
    }));
    EXPECT_TRUE(isOpen("NewOfflineErrorLayer"));
    EXPECT_FALSE(isOpen("ComLoadingLayer"));
    GameApi::SendMsg("ReqProbe");
    // The second failed request must not put another popup on the first.
    EXPECT_EQ(scene->children().size(), 2u) << "the tips and one popup";

    ASSERT_TRUE(util->reConn());
    server.answer();
    server.send(probe("again"));
    // The count of 2 also proves that the half frame was dropped and not joined to the bytes of
    // the new line.
    EXPECT_TRUE(comes([] { return received.size() == 2; }));
    EXPECT_EQ(received.back(), "again");
}

TEST_F(Line, ACloseIsNoticedAtOnceByWhoWaitsForAReply) {
    connect();
    // Two requests and one reply leave 902 awaited, so the close is reported without a further
    // request. The probe sent before it is still delivered.
    util->send(901, "");
    util->send(902, "");
    server.send(MessageStream::frame(901, "") + probe("last words"));
    server.hangUp();
    EXPECT_TRUE(comes([this] { return !util->isConnected(); }));
    EXPECT_EQ(received, std::vector<std::string>{"last words"});
    EXPECT_TRUE(isOpen("NewOfflineErrorLayer"));
    EXPECT_FALSE(isOpen("ComLoadingLayer"));

    // The new scene gets rid of the popup before the second case, in which no reply is outstanding
    // and the close goes unnoticed.
    director::replaceScene(Scene::create(), 0);
    connect();
    util->send(901, "");
    server.send(MessageStream::frame(901, ""));
    server.hangUp();
    EXPECT_TRUE(comes([this] { return util->awaitedReplies() == 0; }));
    run(1);
    EXPECT_TRUE(util->isConnected()) << "nobody waits";
}

TEST_F(Line, GarbageClosesItAndNothingElse) {
    LogLines log;
    connect();
    // Read as a length, the bytes are 0xFFFFFFFF. The message before them still counts, and the
    // log names the fault just once.
    server.send(probe("good") + std::string(64, '\xFF'));
    EXPECT_EQ(server.receive(1), "");  // closed by the game
    EXPECT_TRUE(comes([] { return received.size() == 1; }));
    util->send(probeCommand, "");
    EXPECT_FALSE(util->isConnected());
    EXPECT_EQ(std::count_if(log.lines.begin(), log.lines.end(),
                            [](auto& line) { return line.find("impossible length") != line.npos; }),
              1);
}

TEST_F(Line, WritingNeverWaits) {
    connect();
    std::string body(80000, 'w');
    size_t sent = 0;
    // 200 bodies of 80000 bytes make 16 MB that the server doesn't read. send() must return all
    // the same, and nine seconds are too few for the line to be given up.
    for (; sent < 200; ++sent) util->send(probeCommand, body);
    run(9);
    EXPECT_TRUE(util->isConnected());

    std::string all;
    std::atomic<bool> done = false;
    // The server reads in its own thread while comes() keeps the game writing. done is set after
    // all is filled, and all is read only after the join.
    std::thread reader([&] {
        all = server.receive(sent * (body.size() + MessageStream::headerSize));
        done = true;
    });
    EXPECT_TRUE(comes([&] { return done.load(); }));
    reader.join();
    std::string expected;
    for (size_t i = 0; i < sent; ++i) expected += probe(body);
    // Compared inside EXPECT_TRUE so that a failure prints two sizes and not megabytes of text.
    EXPECT_TRUE(all == expected) << all.size() << " of " << expected.size() << " bytes";

    // A server that takes nothing for ten seconds is gone.
    for (size_t i = 0; i < 200; ++i) util->send(probeCommand, body);
    // Measured by the real clock: the system's buffers take some bytes first, and the ten seconds
    // should count from when nothing moves any more.
    const auto buffersAreFull = std::chrono::steady_clock::now() + std::chrono::milliseconds(300);
    comes([&] { return std::chrono::steady_clock::now() > buffersAreFull; });
    run(9.5);
    EXPECT_TRUE(util->isConnected());
    run(1);
    EXPECT_FALSE(util->isConnected());
    EXPECT_TRUE(isOpen("NewOfflineErrorLayer"));
}

TEST_F(Line, ThePopupStaysUntilTheServerIsBack) {
    // The peer is destroyed, so the attempt made by OnOk() fails. The popup must remain, or the
    // player would have no way to try again.
    auto gone = std::make_unique<ServerPeer>();
    ASSERT_TRUE(util->conn("127.0.0.1", gone->port));
    gone = nullptr;
    util->netTimeOut();
    findScreen<NewOfflineErrorLayer>()->OnOk();
    EXPECT_TRUE(isOpen("NewOfflineErrorLayer"));
    EXPECT_FALSE(isOpen("ComLoadingLayer"));
}

TEST_F(Line, ConnectingGivesUp) {
    EXPECT_FALSE(util->conn("no address", 80));
    EXPECT_FALSE(util->conn("127.0.0.1", 1));
    EXPECT_TRUE(isOpen("CommonTipLayer"));

    // Nobody takes these calls; once the queue is full, the next gets no answer at all.
    std::vector<std::unique_ptr<ODSocket>> waiting;
    // The sockets stay in the vector so that their calls keep filling the queue. The loop stops at
    // the first call without an answer in 0.05 seconds; the game's own attempt then has to end by
    // itself within 15.
    auto before = std::chrono::steady_clock::now();
    for (int i = 0; i < 20; ++i) {
        waiting.push_back(std::make_unique<ODSocket>());
        waiting.back()->Create(AF_INET, SOCK_STREAM, 0);
        if (!waiting.back()->Connect("127.0.0.1", server.port, 0.05)) break;
    }
    ASSERT_FALSE(util->conn("127.0.0.1", server.port));
    EXPECT_LT(std::chrono::steady_clock::now() - before, std::chrono::seconds(15));
    EXPECT_FALSE(util->isConnected());
}

// ---- Heartbeat

namespace {
// A length of 4, command 1 and no body.
const std::string beat("\0\0\0\4\0\0\0\1", 8);
}

TEST_F(Line, HeartBeatEvery30SecondsWhateverTheGameDoes) {
    connect();
    // Neither the threefold time scale nor the pause may shift the beat: nothing has come after
    // 29.9 seconds, and the first is there after 30.1.
    director::setTimeScale(3);
    run(29.9);
    EXPECT_EQ(server.receive(1, 0), "");
    director::pause();
    run(0.2);
    EXPECT_EQ(server.receive(8), beat);
    EXPECT_FALSE(isOpen("ComLoadingLayer"));
    run(30);
    EXPECT_EQ(server.receive(8), beat);
}

TEST_F(Line, SilenceOf300SecondsIsALoss) {
    connect();
    run(400);
    EXPECT_TRUE(util->isConnected()) << "no reply has ever come, so none is missed";
    server.send(beat);
    EXPECT_TRUE(comes([] { return CMessageHandler::getInstance()->getHeartBeat() > 0; }));
    GamePlayer::GetPlayer()->synchronizeClock(GamePlayer::GameTime() + 100000);
    // 299 seconds of silence are still allowed. The clock set forward by 100000 must not count
    // towards them.
    run(299);
    EXPECT_TRUE(util->isConnected()) << "the game's clock was set, which is no silence";

    Application::enterBackground();
    run(100);
    Application::enterForeground();
    // 299 and 25 seconds make 324, more than the limit, yet the line holds because the game was in
    // the background in between. After 35 more it is given up.
    run(25);
    EXPECT_TRUE(util->isConnected()) << "nothing could be heard in the background";
    run(35);
    EXPECT_FALSE(util->isConnected());

    connect();
    run(31);
    EXPECT_TRUE(util->isConnected()) << "a new line isn't blamed for the old silence";
}

// ---- Waiting for replies

TEST_F(Line, OverlayWaitsForOneReply) {
    connect();
    auto send = [this](int command) { util->send(command, ""); };
    // Sends one frame and waits until it has taken effect: either the number of awaited replies
    // changes or, for a push, received gets its body.
    auto reply = [this](int command) {
        server.send(MessageStream::frame(command, ""));
        int before = util->awaitedReplies();
        comes([&] { return util->awaitedReplies() != before || received.size() == 1; });
        received.clear();
    };
    // A button below the overlay counts the taps that get through: one before the request and none
    // after it.
    auto below = make<Button>();
    int taps = 0;
    below->setSize({200, 200});
    below->setPosition(640, 360);
    below->onClick(scene.get(), [&](Widget*) { ++taps; });
    scene->addChild(below);
    tap({640, 360});
    send(901);
    tap({640, 360});
    EXPECT_EQ(taps, 1);
    send(902);
    EXPECT_TRUE(isOpen("ComLoadingLayer"));
    EXPECT_EQ(util->awaitedReplies(), 2);
    // Replies may come in another order than the requests. The overlay stays while 901 is missing,
    // and a push doesn't count as its reply.
    reply(902);
    reply(probeCommand);  // a push
    EXPECT_TRUE(isOpen("ComLoadingLayer"));
    reply(901);
    EXPECT_FALSE(isOpen("ComLoadingLayer"));

    send(901);
    // An error reply names no request; it ends the wait and shows its number.
    reply(8001);
    EXPECT_FALSE(isOpen("ComLoadingLayer"));
    EXPECT_EQ(text(scene, "Label_TipContent"), "伺服器錯誤：8001");
    EXPECT_EQ(util->awaitedReplies(), 0);

    // What never comes is given up, but the time in the background doesn't count, nor what nobody waits for.
    send(901);
    run(15);
    send(902);
    Application::enterBackground();
    run(60);
    Application::enterForeground();
    run(15);
    EXPECT_TRUE(util->isConnected());
    reply(901);
    EXPECT_TRUE(util->awaits(902));
    // 902 is dropped from the list without costing the connection, unlike 901 further down.
    run(30);
    EXPECT_TRUE(util->isConnected());
    EXPECT_FALSE(util->awaits(902)) << "its button would stay dead";
    send(903);
    reply(8001);
    EXPECT_FALSE(util->awaits(903)) << "the error is no answer to what went astray before";
    // Alone and unanswered, 901 ends the line within 21 seconds, even though the director is
    // paused.
    send(901);
    director::pause();
    run(21);
    director::resume();
    EXPECT_FALSE(util->isConnected());
    EXPECT_TRUE(isOpen("NewOfflineErrorLayer"));
    EXPECT_FALSE(isOpen("ComLoadingLayer"));
    findScreen<NewOfflineErrorLayer>()->OnClose();
    connect();

    // A handler that sends the next request finds the way free, and the next scene has no overlay.
    send(901);
    // The second request falls into the change of scenes, which takes one second. The overlay must
    // outlive it, and the reply to 902 is enough to close it although 901 was never answered.
    director::replaceScene(Scene::create(), 1);
    send(902);
    EXPECT_TRUE(isOpen("ComLoadingLayer"));
    run(2);
    EXPECT_TRUE(isOpen("ComLoadingLayer"));
    reply(902);
    EXPECT_FALSE(isOpen("ComLoadingLayer"));
}
