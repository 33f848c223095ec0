#pragma once
#include <functional>
#include <istream>
#include <optional>
#include <random>
#include <string>
#include <string_view>

#include "Clock.h"
#include "Player.h"
#include "ProtocolMsg/Codec.h"
#include "Tables.h"

class RespEnterGameMsg;
class RefreshData;

// Hears of every request that was granted: for what counts how often a player does something.
struct Deeds {
    using Count = void (*)(Player&, const std::string& request, std::string_view body);
    explicit Deeds(Count count);
    static void all(Player& player, const std::string& request, std::string_view body);
};

// How a feature takes part: one file in features/, and in it one line for everything that the server shall
// know.
//
//     void openBoxes(Player& player, const ReqOpenUIMsg& request, RespOpenUIMsg& reply) { … }
//     const Answers answers{openBoxes, openOneBox};
//
// The reply goes out under the request's command id. A status that was not set says success.
class Answers {
  public:
    template <class... Handler>
    explicit Answers(Handler... handler) {
        (add(handler), ...);
    }

    using Raw = std::function<std::optional<std::string>(Player&, std::string_view body)>;
    static const Raw* find(const std::string& request);

  private:
    template <class Request, class Reply>
    static void add(void (*handle)(Player&, const Request&, Reply&)) {
        add(Request().GetTypeName(), Reply().GetTypeName(),
            [handle](Player& player, std::string_view body) -> std::optional<std::string> {
                Request request;
                if (!decode(request, body)) return {};
                Reply reply;
                handle(player, request, reply);
                if constexpr (requires { reply.set_status(Reply::SUCC); }) {
                    if (!reply.has_status()) reply.set_status(Reply::SUCC);
                }
                if (isGranted(reply)) Deeds::all(player, request.GetTypeName(), body);
                return encode(reply);
            });
    }
    static void add(const std::string& request, const std::string& reply, Raw answer);

    template <class Reply>
    static bool isGranted(const Reply& reply) {
        if constexpr (requires { Reply::Status_Name(reply.status()); }) {
            const std::string& name = Reply::Status_Name(reply.status());
            return name.find("SUCC") != name.npos || name == "WIN";
        } else {
            return true;
        }
    }
};

// What a feature adds to the state that a player gets on entering, or after a lost line.
struct Entering {
    explicit Entering(void (*add)(Player&, RespEnterGameMsg&));
    static void all(Player& player, RespEnterGameMsg& reply);
};
struct Returning {
    explicit Returning(void (*add)(Player&, RefreshData&));
    static void all(Player& player, RefreshData& data);
};

// An order of the control port. It gives back the value that was asked for, or "ok"; std::runtime_error says
// what is wrong.
//
//     const Order level{"level", "N: the role's level", [](std::istream& in) { … return "ok"; }};
struct Order {
    using Action = std::function<std::string(std::istream&)>;
    Order(const std::string& name, const std::string& help, Action action);
};

namespace server {

// Unasked: after the reply that is being made, or at once.
void push(const google::protobuf::MessageLite& message);

// Everything that goes by chance; the order `chance SEED` makes it come out the same again.
std::mt19937& chance();

// The next words of an order.
int number(std::istream& in);
std::string word(std::istream& in);
std::string rest(std::istream& in);

}  // namespace server
