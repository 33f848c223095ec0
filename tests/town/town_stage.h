#pragma once
#include <gtest/gtest.h>

#include <algorithm>
#include <string>
#include <vector>

#include "core/ComLoadingLayer.h"
#include "core/GamePlayer.h"
#include "core/net/CMessageHandler.h"
#include "core/net/MessageCmd.h"
#include "core/net/MessageUtil.h"
#include "core/server_peer.h"
#include "core/start/Application.h"
#include "data/CLoadXml.h"
#include "data/GeneralRows.h"
#include "data/TextRows.h"
#include "engine/audio/Audio.h"
#include "engine/files/Files.h"
#include "engine/scene/Director.h"
#include "engine/ui/Layout.h"
#include "Hands.h"
#include "main/FinalMainLayer.h"
#include "main/MainLayerAniManager.h"
#include "msg/KqMEnterGameCmd.pb.h"
#include "ProtocolMsg/Codec.h"
#include "town_reply.h"
#include "vo/KqVRole.pb.h"

// The town as a reply of the server opens it, with the sample pack's tables, pictures and layouts.
class TownStage : public testing::Test, public Hands {
  protected:
    TownStage() {
        engine::files::setSearchPaths({SOURCE_DIR "/sample/layouts/", PACK_DIR "/"});
        engine::layouts::forget();
        if (CLoadXml::GetXml()->GetGenIDConfigData().empty()) CLoadXml::GetXml()->LoadTablesXml();
        Application::surfaceChanged(1280, 720);
        CMessageHandler::getInstance()->start();
        MessageUtil::getInstance()->conn("127.0.0.1", server.port);
        server.answer();
        player->m_iMainState = MainState::backFromBattle;  // no popups, and the guide may speak
        player->m_bSoundOn = true;
        reply = townReply();
        // No popup of a level that the role has risen since the last test.
        player->SetRole(reply.role());
        MainLayerAniManager::getMainLayerAniManager()->setLevelUpInfo(true);
    }
    ~TownStage() override {
        MessageUtil::getInstance()->close();
        engine::director::reset();
    }

    FinalMainLayer* enter() {
        player->RespEnterGame(reply);
        run(1.2);
        ComLoadingLayer::RespNetworking(0);  // the friends' gifts that it asks for
        run(1);                              // the buildings can be touched
        return FinalMainLayer::getInstance();
    }

    // Names of the requests that have come since the last call.
    std::vector<std::string> asked() {
        std::vector<std::string> names;
        for (std::string header; (header = server.receive(8, 0)).size() == 8;) {
            const auto byte = [&](size_t i) { return static_cast<uint8_t>(header[i]); };
            lastBody = server.receive(byte(2) * 256u + byte(3) - 4u);
            const MSG_CMD* row = CLoadXml::GetXml()->GetMsgCmdById(byte(6) * 256 + byte(7));
            names.push_back(row ? row->data4 : "?");
        }
        return names;
    }
    bool isAsked(const char* request) { return std::ranges::count(asked(), request) == 1; }
    // The one request that has come since, with its fields.
    template <class Request>
    Request sent() {
        Request request;
        EXPECT_TRUE(isAsked(request.GetTypeName().c_str())) << request.GetTypeName();
        EXPECT_TRUE(decode(request, lastBody));
        return request;
    }
    static void tell(const char* request, const google::protobuf::MessageLite& message) {
        const MSG_CMD* row = CLoadXml::GetXml()->GetMsgCmdByReq(request);
        ASSERT_TRUE(row);
        MessageUtil::getInstance()->answered(row->data1);
        MessageCmd::GetCmd()->HandleManager(row->data1, encode(message));
    }
    // The last line of the tip stack.
    static std::string tip() {
        std::string last;
        auto search = [&](auto& self, engine::Node* node) -> void {
            if (node->name() == "Label_TipContent") last = engine::text(node, "Label_TipContent");
            for (const auto& child : node->children()) self(self, child.get());
        };
        if (engine::Node* stack = GamePlayer::GetPlayer()->GetRegisterLayer("CommonTipLayer"))
            search(search, stack);
        return last;
    }

    GamePlayer* player = GamePlayer::GetPlayer();
    RespEnterGameMsg reply;
    ServerPeer server;
    std::string lastBody;  // of what was asked
};
