#pragma once
#include <optional>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "engine/base/Object.h"
#include "engine/base/Value.h"
#include "engine/net/Http.h"

// A reply of the web platform. What is missing or of the other kind reads as 0 or "": a number in quotes is
// no number.
class WebReply {
  public:
    // Nothing, with a log line, when the text is no JSON object.
    static std::optional<WebReply> read(std::string_view body);

    int number(std::string_view key) const;
    std::string text(std::string_view key) const;
    bool hasNumber(std::string_view key) const;
    const engine::Value& list(std::string_view key) const { return fields_[key]; }
    int code() const { return number("code"); }
    std::string msg() const { return text("msg"); }

    // Recent, recommended and all zones become those of GamePlayer, with the first one as the current zone.
    void takeZones() const;

  private:
    explicit WebReply(engine::Value fields) : fields_(std::move(fields)) {}
    engine::Value fields_;
};

// The platform of accounts and zones, and the server of the resources.
namespace web {

// Of the code field.
enum { registered = 800, loggedIn = 805, changed = 806, refused = 811 };

// Replies have a few thousand bytes; millions would keep the game busy for long.
constexpr engine::http::Limits replyLimits{.bodyBytes = 1 << 20};

std::string platformAddress(std::string_view path);
std::string resourceAddress(std::string_view path);
// Beside the platform: payment orders of some channels, gift codes.
std::string payAddress(std::string_view path);
std::string giftAddress(std::string_view path);

// In the order of the query. Values are sent as typed; those of secrets stay out of the log.
using Fields = std::vector<std::pair<std::string_view, std::string>>;

// Asks the platform. Whatever goes wrong, the player is told (text 200 without an answer, `notJsonText` when
// it makes no sense) before `failed` is called. Neither is called once its owner has closed.
//
//     web::ask("/Ombrel_platform/auth/Pelmo/accountReg.php", {{"account", name}, {"password", password}},
//     205,
//              {this, &FinalRegistAcountLayer::OnRegisterUrlCallback});
void ask(std::string_view path, const Fields& fields, int notJsonText,
         engine::Handler<const WebReply&> answered, engine::Handler<> failed = {});
// The same of another server, by its whole address. Payments and codes go out like forms: a space is "+".
void askAt(const std::string& address, const Fields& fields, int notJsonText,
           engine::Handler<const WebReply&> answered, engine::Handler<> failed = {});
// Such an address with its fields, for whoever opens it outside the game.
std::string link(const std::string& address, const Fields& fields);

}  // namespace web
