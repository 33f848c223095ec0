#pragma once
#include <string_view>

#include "ProtocolMsg/Codec.h"

// Handles one kind of reply or push. Its class has the name that the table of commands gives.
class MessageBase {
  public:
    virtual ~MessageBase() = default;
    virtual void ParseMsg(std::string_view body) = 0;

  protected:
    static void tellOfDamage();  // when the player has asked for this message

    // The last request of the command that is being answered, for what a reply doesn't say itself.
    template <class Request>
    static Request asked() {
        Request request;
        if (!decode(request, lastRequest())) request.Clear();
        return request;
    }

  private:
    static std::string_view lastRequest();
};

// The usual one: a body that is damaged is logged and dropped, and never looks like a success.
//
//     class OpenMarketHandler : public HandlerOf<RespMarketInfoMsg> {
//         void handle(const RespMarketInfoMsg& reply) override { … }
//     };
template <class Message>
class HandlerOf : public MessageBase {
  public:
    void ParseMsg(std::string_view body) final {
        if (Message message; decode(message, body)) return handle(message);
        tellOfDamage();
    }

  protected:
    virtual void handle(const Message& message) = 0;
};
