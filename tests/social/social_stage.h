/*
 * Prepares the town for tests of friends and mail and lets them play the server. Messages go in
 * through push, under a command number, or through answer, under a request's name; both then let
 * the game run briefly so that it can react. What came of it is read back from the screen with
 * rows.
 */
#pragma once
#include "social/FriendManager.h"
#include "social/GameEmailManager.h"
#include "town/town_stage.h"
#include "vo/KqVApplyFriend.pb.h"
#include "vo/KqVEMail.pb.h"
#include "vo/KqVGrain.pb.h"

// A town whose player has neither friends nor mail from earlier tests.
class SocialStage : public TownStage {
  protected:
    SocialStage() {
        // Both managers are shared objects that outlive a test. As members with initialisers they
        // are set before this body runs.
        friends->clearFriends();
        friends->clearApplyList();
        friends->clearStengthList();
        mails->clearAllData();
        reply.clear_friendlist();
    }
    static VRole friendRole(int id, const std::string& name) {
        VRole role;
        role.set_id(id);
        role.set_name(name);
        role.set_isonline(true);
        return role;
    }
    static void push(int command, const google::protobuf::MessageLite& message) {
        MessageCmd::GetCmd()->HandleManager(command, encode(message));
        run(0.2);
    }
    static void answer(const char* request, const google::protobuf::MessageLite& message) {
        tell(request, message);
        run(0.2);
    }
    // The server has nothing more to say; what waits for it goes on.
    static void noMoreAnswers() {
        while (MessageUtil::getInstance()->awaitedReplies()) {
            MessageUtil::getInstance()->answered(MSG_DATA::serverError);
        }
        ComLoadingLayer::RespNetworking(0);
        run(0.3);
    }
    // Names of a list's rows, from the top.
    static std::vector<std::string> rows(const char* list) {
        std::vector<engine::Node*> nodes;
        for (const auto& row : find(list)->children()) nodes.push_back(row.get());
        // The children's order need not be the one on screen, and y grows upwards, so the greatest
        // y comes first.
        std::ranges::sort(nodes, std::greater{}, [](engine::Node* row) { return row->position().y; });
        std::vector<std::string> names;
        for (engine::Node* row : nodes) names.push_back(row->name());
        return names;
    }
    using Names = std::vector<std::string>;

    FriendManager* friends = FriendManager::getFriendManager();
    GameEmailManager* mails = GameEmailManager::getInstance();
};
