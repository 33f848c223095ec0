// The example of docs/screens.md.
#include "core/GameApi.h"
#include "core/net/MessageCmd.h"
#include "core/Screen.h"
#include "core_stage.h"
#include "msg/KqMGetEnergy.pb.h"
#include "server_peer.h"
#include "vo/KqVRole.pb.h"

using namespace engine;

namespace {

// The names are what ties the layout to the screen: `Label_Energy` is filled in by RespGet and
// `Button_Get` is bound to OnGet. `Button_Close` isn't listed, so it has to come with the popup.
constexpr const char* layout = R"({
  "is": "popup", "title": "送體力", "size": [640, 360],
  "widgets": [
    ["Label_Energy", "heading", "50%", 200],
    ["Button_Get", "button1", "50%", 90, "領取"]
  ]
})";

class EnergyGiftLayer : public Screen {
  public:
    EnergyGiftLayer() : Screen("EnergyGiftLayer") {
        load("ui/EnergyGiftLayer.json");
        onClick("Button_Get", &EnergyGiftLayer::OnGet);
        onClick("Button_Close", &EnergyGiftLayer::dismiss);
        popUp();
    }
    void OnGet() { GameApi::SendMsg("ReqGetEnergyMsg"); }
    void RespGet(int energy) { setText("Label_Energy", itostr(energy)); }
};

// Stores the energy in the role first, then shows it if the screen is still open; a reply may well
// come after the player has closed it.
class GetEnergyHandler : public HandlerOf<RespGeteEnergyMsg> {
    void handle(const RespGeteEnergyMsg& reply) override {
        if (reply.status() != RespGeteEnergyMsg::GETENERGY_INFO_SUCC) return GameApi::SendError(1204);
        GamePlayer::GetPlayer()->GetRole()->set_energy(reply.countenergy());
        if (auto screen = findScreen<EnergyGiftLayer>()) screen->RespGet(reply.countenergy());
    }
};

class Example : public CoreStage {};

}  // namespace

TEST_F(Example, AsksIsAnsweredAndCloses) {
    files::createFolder(tables.folder.path + "ui");
    files::writeFile(tables.folder.path + "ui/EnergyGiftLayer.json", layout);
    // The row joins number 900 to both the request's name and the handler's, so it has to be
    // loaded before the request is sent by name.
    tables.write(50, row({"900", "GetEnergyHandler", "-", "ReqGetEnergyMsg"}));
    CLoadXml::GetXml()->LoadTablesXml();
    MessageCmd::GetCmd()->add<GetEnergyHandler>();
    ServerPeer server;
    // The connection can be made before answer() accepts it, because a listening socket queues
    // callers.
    ASSERT_TRUE(MessageUtil::getInstance()->conn("127.0.0.1", server.port));
    server.answer();

    scene->addChild(make<EnergyGiftLayer>(), 2);
    run(0.5);
    tap("Button_Get");
    // A frame with an empty body takes 8 bytes, so this waits for exactly the one request.
    EXPECT_EQ(server.receive(8), MessageStream::frame(900, ""));
    // No status is set, so the handler's check for success rests on the message's default.
    RespGeteEnergyMsg reply;
    reply.set_countenergy(62);
    server.send(MessageStream::frame(900, encode(reply)));
    EXPECT_TRUE(comes([this] { return text(scene, "Label_Energy") == "62"; }));
    EXPECT_EQ(GamePlayer::GetPlayer()->GetRole()->energy(), 62);
    tap("Button_Close");
    run(0.5);
    EXPECT_FALSE(isOpen("EnergyGiftLayer"));
}

TEST_F(Example, WithoutItsLayoutClosesAtATouch) {
    // Both the file and the layouts already loaded have to go, or the screen would still find its
    // layout. A touch in the middle must then be enough to leave it.
    files::removeFolder(tables.folder.path + "ui");
    layouts::forget();
    scene->addChild(make<EnergyGiftLayer>(), 2);
    run(0.5);
    tap({640, 360});
    run(0.5);
    EXPECT_FALSE(isOpen("EnergyGiftLayer"));
}
