// The town: what a still frame costs, and how long a player waits for it after the login.
#include <algorithm>
#include <chrono>
#include <cstdio>
#include <thread>

#include "benches/Bench.h"
#include "core/ComLoadingLayer.h"
#include "core/GamePlayer.h"
#include "core/net/MessageCmd.h"
#include "core/net/MessageUtil.h"
#include "core/start/Application.h"
#include "core/start/NewGameScene.h"
#include "data/AllRows.h"
#include "engine/files/Files.h"
#include "engine/graphics/Gl.h"
#include "engine/graphics/Offscreen.h"
#include "engine/graphics/Picture.h"
#include "engine/scene/Director.h"
#include "engine/scene/Scene.h"
#include "engine/ui/ScrollView.h"
#include "login/FianalLoginScene.h"
#include "main/FinalMainLayer.h"
#include "ProtocolMsg/Codec.h"
#include "social/GameEmailManager.h"
#include "social/mail/NewMailListAndViewLayer.h"
#include "tests/core/server_peer.h"
#include "tests/town/town_reply.h"

using namespace engine;

namespace {

constexpr float frame = 1 / 30.f;

template <class Work>
double milliseconds(Work work) {
    // Real time, waiting included, unlike processorSeconds(). The steady clock isn't moved when
    // the system's time is set.
    const auto start = std::chrono::steady_clock::now();
    work();
    return std::chrono::duration<double, std::milli>(std::chrono::steady_clock::now() - start).count();
}

// From the bytes of the reply to the first picture. The stores' share is what the same reply takes while the
// name of the main screen is taken, so that none is built.
void benchEntering() {
    const int command = CLoadXml::GetXml()->GetMsgCmdByReq("ReqEnterGameMsg")->data1;
    // Encoded beforehand, so the measured time begins with decoding and not with making the reply.
    const std::string body = encode(townReply());
    auto enter = [&] { MessageCmd::GetCmd()->HandleManager(command, body); };

    GamePlayer* player = GamePlayer::GetPlayer();
    auto placeholder = Node::create();
    player->RegisterGameLayer("FinalMainLayer", placeholder, true, true);
    const double stores = milliseconds(enter);
    // Frees the name again, so that the second entering does build the main screen.
    player->RemoveRegisterLayer("FinalMainLayer");

    // The player chooses his zone.
    director::replaceScene(FianalLoginScene::scene());
    director::step(0);
    FianalLoginScene::getInstance()->stopTimer("checkUpdate");
    FianalLoginScene::getInstance()->AddEnterLayer();
    player->ReqEnterGame();
    director::step(frame);
    director::draw();
    // Real time passes here without a step, and neither measurement includes it.
    std::this_thread::sleep_for(std::chrono::seconds(2));

    // The counter runs on for the whole process, so only the difference belongs to this entering.
    const long decoded = pictures::decodedPixels();
    const double all = milliseconds(enter);
    const double picture = milliseconds([] {
        director::step(frame);
        director::draw();
        // Waits for the drawing to end, so that it counts towards the first picture.
        gl.Finish();
    });
    // In screens of 1280 by 720: 1.0 stands for 921600 decoded pixels.
    std::printf("enter.decoded %.1f\n",
                static_cast<double>(pictures::decodedPixels() - decoded) / (1280 * 720));
    std::printf("enter.ms %.1f\n", all + picture);
    std::printf("enter.stores_ms %.1f\n", stores);
    // The second entering does what the first did and builds the town as well, so the difference
    // is the town's share.
    std::printf("enter.town_ms %.1f\n", all - stores);
    std::printf("enter.picture_ms %.1f\n", picture);
}

void benchFrames() {
    // Until the last cloud has come into sight.
    for (int i = 0; i < 450; ++i) {
        // 450 steps make 15 seconds of game time; the call below comes after about two of them.
        director::step(frame);
        director::draw();
        if (i == 60) ComLoadingLayer::RespNetworking(0);  // the town has asked for what it needs
    }

    // GL is silent during these frames, so the milliseconds are the engine's and the game's own
    // work.
    const Frames frames = measureFrames(400);
    std::printf("town.allocations %ld\n", frames.mostAllocations);
    std::printf("town.frame_ms %.3f\n", frames.milliseconds);
    std::printf("town.draws %d\n", frames.draws);
    std::printf("town.layers %.2f\n", static_cast<double>(frames.layers));
}

// The bag over the town, while nobody touches it.
void benchBag() {
    FinalMainLayer::getInstance()->OnBackpack();
    // Two seconds for the bag to open and settle before drawn frames are counted.
    for (int i = 0; i < 60; ++i) director::step(frame);
    std::printf("screen.drawn %d\n", drawnOf60());
}

// What a frame costs while the list of mails is dragged.
double dragMails(int count) {
    // Brings the list to exactly count titles, from the end: going from 1000 to 10 drops the 990
    // highest, and going back adds 11 to 1000. This relies on the ids running from 1 without gaps.
    auto mails = GameEmailManager::getInstance();
    while (mails->getEmailTitleList().size() > static_cast<size_t>(count))
        mails->deleteOneFromTitleList(mails->getEmailTitleList().rbegin()->first);
    for (int id = static_cast<int>(mails->getEmailTitleList().size()) + 1; id <= count; ++id) {
        VEmailTitleData title;
        title.id = id;
        title.title = "城中來信";
        title.sendRoleName = "水鏡先生";
        mails->addTitle(title);
    }
    // The reference keeps the list alive after it has left its parent, until this function
    // returns.
    Ref<NewMailListAndViewLayer> list = NewMailListAndViewLayer::create();
    FinalMainLayer::getInstance()->addChild(list, 2);
    // One second of frames, so the cost of building the list isn't measured.
    for (int i = 0; i < 30; ++i) director::step(frame), director::draw();
    auto view = list->find<ScrollView>("ScrollView_Mail");
    const Rect area = view->worldBounds();
    const Vec2 middle{area.x + area.width / 2, area.y + area.height / 2};
    // The finger goes down in the middle of the visible area, in world coordinates, so the drag
    // reaches the scroll view.
    touch::began(0, middle);
    const Gl real = gl;
    // From here to the end of the loop GL does nothing, and the time doesn't depend on the driver.
    gl = Gl::silent();
    const double start = processorSeconds();
    for (int i = 0; i < 300; ++i) {
        // The finger moves 3 units a frame up to 177, then jumps back to 0, five times in all. The
        // list is thus pulled both ways.
        touch::moved(0, middle + Vec2{0, static_cast<float>(i % 60 * 3)});
        director::step(frame);
        director::draw();
    }
    const double used = processorSeconds() - start;
    gl = real;
    // The touch is ended before the list is removed, so no drag is left open for the next round.
    touch::ended(0, middle);
    list->removeFromParent();
    director::step(frame);
    return used;
}

void benchMail() {
    // The best of eight rounds counts, and the starting values are larger than any real time. A
    // ratio near 1 means that a hundred times as many mails make a frame no dearer.
    double few = 1e9, many = 1e9;
    for (int round = 0; round < 8; ++round) {  // a busy machine disturbs some
        few = std::min(few, dragMails(10));
        many = std::min(many, dragMails(1000));
    }
    std::printf("mail.ratio %.2f\n", many / few);
}

}  // namespace

// The order matters: benchEntering looks up its command in the tables and builds the main screen,
// which the bag and the mails then use. The connection is closed and the director reset while
// server and surface still exist.
void benchTown() {
    files::setSearchPaths({PACK_DIR "/"});
    CLoadXml::GetXml()->LoadTablesXml();
    OffscreenSurface surface(1280, 720);
    Application::surfaceChanged(1280, 720);
    ServerPeer server;
    MessageUtil::getInstance()->conn("127.0.0.1", server.port);
    server.answer();
    GamePlayer::GetPlayer()->m_iMainState = MainState::popupsDone;
    benchEntering();
    benchFrames();
    benchBag();
    benchMail();
    MessageUtil::getInstance()->close();
    director::reset();
}
