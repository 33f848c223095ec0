/*
 * Takes the server's chat messages and passes each to the open NewChattingLayer. The layer is
 * looked up anew for every message, since it may have closed between a request and its reply.
 * Without it the message changes nothing here, though a refused line still gives its error text.
 */
#include "core/GameApi.h"
#include "core/GamePlayer.h"
#include "core/net/MessageCmd.h"
#include "msg/KqMChatSend.pb.h"
#include "msg/KqMGuildChat.pb.h"
#include "msg/KqMPushChat.pb.h"
#include "msg/KqMRole.pb.h"
#include "social/NewChattingLayer.h"

namespace {

NewChattingLayer* drawer() { return findScreen<NewChattingLayer>(); }

// What was sent comes back as a push, like the lines of all others.
class SendChatHandler : public HandlerOf<RespChatSendMsg> {
    void handle(const RespChatSendMsg& reply) override {
        if (reply.status() == RespChatSendMsg::SUCC) {
            if (auto chat = drawer()) chat->clearEditBoxText();
            return;
        }
        // The input is cleared only on success, so a refused line isn't cleared here and the
        // button works for another try.
        if (auto chat = drawer()) chat->makeSendTextButtonActive();
        GameApi::SendError(refusal(reply.status()));
    }

    // Picks the text number for a refusal: FAILED_TOO_FAST gives 224, and a status without a case
    // of its own gives 236.
    static int refusal(RespChatSendMsg::Status status) {
        switch (status) {
            case RespChatSendMsg::FAILED_CONTENT_NULL: return 221;
            case RespChatSendMsg::FAILED_LEVEL_LIMIT: return 222;
            case RespChatSendMsg::FAILED_FORBIDDEN: return 223;
            case RespChatSendMsg::FAILED_TOO_FAST: return 224;
            case RespChatSendMsg::FAILED_WORDS_TOO_LONG: return 228;
            case RespChatSendMsg::FAILED_BAD_CHAR: return 1381;
            default: return 236;
        }
    }
};

// Without a drawer, in a battle for example, what is said is lost.
class IHandler169 : public HandlerOf<PushChatMsg> {
    void handle(const PushChatMsg& line) override {
        if (auto chat = drawer()) chat->addWorldItem(line);
    }
};

class GuildChatHandler : public HandlerOf<RespGuildChatMsg> {
    void handle(const RespGuildChatMsg& reply) override {
        auto chat = drawer();
        if (!chat) return;
        if (reply.status() == RespGuildChatMsg::GUILD_CHAT_INFO_SUCC) {
            chat->reInitOverGuildScrollViewData(reply);
        } else {
            chat->refuseGuild();
        }
    }
};

class RoleInfoCmd : public HandlerOf<RespRoleInfoMsg> {
    void handle(const RespRoleInfoMsg& reply) override {
        if (auto chat = drawer()) chat->lookAtPlayerInfo(reply);
    }
};

}  // namespace

// The unnamed namespace hides the handler classes, so this list is their only way out of the file.
const Handlers<SendChatHandler, IHandler169, GuildChatHandler, RoleInfoCmd> chatHandlers;
