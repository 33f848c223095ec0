// Chat: what the player says comes back to him as to everybody else.
#include "engine/base/Utf8.h"
#include "Feature.h"
#include "Guild.h"
#include "msg/KqMChatSend.pb.h"
#include "msg/KqMPushChat.pb.h"
#include "People.h"

namespace {

// Builds chat messages and pushes them to the game. The player's request and the chat order both
// go through line and end in server::push. The request is checked first and gets the guild
// position added, and its reply is given a status here only when the line is refused; the order
// speaks for somebody else in the world channel.
constexpr size_t longestLine = 100;

PushChatMsg line(const VRole& speaker, const std::string& content, ChatType channel) {
    PushChatMsg message;
    message.set_fromroleid(speaker.id());
    message.set_fromrolename(speaker.name());
    message.set_fromroleviplevel(speaker.viplevel());
    message.set_content(content);
    message.set_createtimesec(static_cast<int>(server::now()));
    message.set_chattype(channel);
    return message;
}

void say(Player& player, const ReqChatSendMsg& request, RespChatSendMsg& reply) {
    if (request.content().empty()) return reply.set_status(RespChatSendMsg::FAILED_CONTENT_NULL);
    // Measured by the UTF-8 helper and not by size(), which counts bytes. A length of exactly 100
    // still passes.
    if (engine::utf8::length(request.content()) > longestLine) {
        return reply.set_status(RespChatSendMsg::FAILED_WORDS_TOO_LONG);
    }
    PushChatMsg said = line(player.role, request.content(), request.chattype());
    said.set_guildposition(server::guild(player).membership.permission());
    server::push(said);
}

const Answers answers{say};

const Order chat{"chat", "ROLE_ID TEXT: another player speaks", [](std::istream& in) -> std::string {
                     const VRole* speaker = server::person(server::number(in));
                     if (!speaker) throw std::runtime_error("nobody has that id");
                     // Takes what is left after the id, so the text may contain spaces.
                     server::push(line(*speaker, server::rest(in), ChatType_World));
                     return "ok";
                 }};

}  // namespace
