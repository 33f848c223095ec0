/*
 * Builds the addresses of web requests, sends them and turns the JSON replies into objects that
 * can be read without checking kinds first. A request passes from ask or askAt through get, which
 * writes the address to the log without its secrets. The reply is parsed by WebReply::read and
 * goes either to the handler for answers or, after an error text, to the one for failures.
 * takeZones is the step that copies a reply into the state shared through GamePlayer.
 */
#include "login/WebPlatform.h"

#include <algorithm>

#include "core/GameApi.h"
#include "core/GamePlayer.h"
#include "engine/base/Json.h"
#include "engine/base/Log.h"
#include "engine/platform/Platform.h"

using namespace engine;

namespace {

// Compares the whole name, with its case, for requests and replies alike. A new field with private
// content has to be added here, or its value appears in the debug log.
bool isSecret(std::string_view field) {
    constexpr std::string_view secrets[] = {"password",     "newPassword", "rePassword",  "pwd",
                                            "loginCode",    "email",       "mobilePhone", "realName",
                                            "identityCard", "cdkey",       "promocode"};
    return std::ranges::find(secrets, field) != std::end(secrets);
}

// For the log a secret keeps its name and loses its value: account "ann" with a password gives
// "?account=ann&password=". Without fields the result is empty, so the address gets no "?". Names
// are not encoded, only values.
std::string query(const web::Fields& fields, bool forTheLog) {
    std::string text;
    for (const auto& [name, value] : fields) {
        text.append(text.empty() ? "?" : "&").append(name).append("=");
        if (!forTheLog || !isSecret(name)) text += http::encoded(value);
    }
    return text;
}

void logReply(const Value& fields) {
    // Leaves before the line is put together, which would be wasted work when nobody reads it.
    if (!log::enabled(log::Level::debug)) return;
    std::string line;
    for (const Value& field : fields) {
        line.append(" ").append(field.key()).append("=");
        if (field.kind() == Value::Kind::list) {
            line += itostr(static_cast<int>(field.size())) + " entries";
        } else if (!isSecret(field.key())) {
            line += field.text();
        }
    }
    LOG_DEBUG("platform:%s", line.c_str());
}

// The kind is checked before the value is read, so a field "5" in quotes gives 0 here. Who must
// tell a 0 that was sent from a missing field asks hasNumber.
int numberOf(const Value& value) { return value.kind() == Value::Kind::number ? value.integer() : 0; }
std::string textOf(const Value& value) { return value.kind() == Value::Kind::text ? value.text() : ""; }

SERVER_LIST zoneOf(const Value& fields) {
    return {.id = numberOf(fields["id"]),
            .name = textOf(fields["name"]),
            .serverIp = textOf(fields["serverIp"]),
            .serverPort = numberOf(fields["serverPort"]),
            .weight = numberOf(fields["weight"]),
            .type = numberOf(fields["type"]),
            .status = numberOf(fields["status"]),
            .areaName = textOf(fields["areaName"])};
}

// The keys are positions from 0 on, not zone ids; takeZones relies on this when it takes entry 0
// as the first zone.
void fillZones(std::map<int, SERVER_LIST>& zones, const Value& list) {
    int position = 0;
    for (const Value& zone : list) zones[position++] = zoneOf(zone);
}

// The path is appended as it stands, so it has to bring its own leading slash.
std::string address(const char* option, std::string_view path) {
    return platform::option(option, "http://127.0.0.1:8101").append(path);
}

// In the manner of forms a space is "+", else "%20".
std::string url(const std::string& address, const web::Fields& fields, bool asForm) {
    // The spaces are exchanged after the encoding: "a b" is "a%20b" first and "a+b" as a form.
    const std::string values = query(fields, false);
    return address + (asForm ? replace_all(values, "%20", "+") : values);
}

void get(const std::string& address, const web::Fields& fields, bool asForm, int notJsonText,
         const Handler<const WebReply&>& answered, const Handler<>& failed) {
    LOG_DEBUG("%s%s", address.c_str(), query(fields, true).c_str());
    // The closure holds copies of the handlers and of the text number, because the reply comes
    // after this function has returned.
    http::get(
        url(address, fields, asForm),
        [=](const HttpReply& reply) {
            // No connection and a body that is no JSON object both end as an empty value; the
            // success flag tells them apart below.
            auto content = reply.success ? WebReply::read(reply.body) : std::nullopt;
            if (content) {
                // The reply lives only as long as this callback, so a handler has to copy what it
                // wants to keep.
                answered(*content);
                return;
            }
            // The error text is not bound to a screen, so the owner is checked here; otherwise a
            // closed screen could still bring up a message.
            if (!answered.owner() || answered.owner()->isClosed()) return;
            constexpr int noAnswerText = 200;
            GameApi::SendError(reply.success ? notJsonText : noAnswerText);
            failed();
        },
        web::replyLimits);
}

}  // namespace

// ---- Replies

std::optional<WebReply> WebReply::read(std::string_view body) {
    // The kind is checked before logReply, which goes through the fields by their keys.
    Value fields = parseJson(body, "the platform's reply");
    if (fields.kind() != Value::Kind::table) return {};
    logReply(fields);
    return WebReply(std::move(fields));
}

int WebReply::number(std::string_view key) const { return numberOf(fields_[key]); }
std::string WebReply::text(std::string_view key) const { return textOf(fields_[key]); }
bool WebReply::hasNumber(std::string_view key) const { return fields_[key].kind() == Value::Kind::number; }

void WebReply::takeZones() const {
    GamePlayer* player = GamePlayer::GetPlayer();
    fillZones(player->m_mapRecentZones, list("recentZones"));
    fillZones(player->m_mapRecommendZones, list("recommendZones"));
    fillZones(player->m_mapAllZones, list("zones"));
    // Recent zones win: with 7 and 3 as recent and 9 as recommended, zone 7 becomes the current
    // one. A recommended zone is taken only while the current id is 0, so a zone chosen before
    // stays when there are no recent ones.
    if (list("recentZones").size() > 0) player->m_currentZone = player->m_mapRecentZones[0];
    if (list("recommendZones").size() > 0 && player->m_currentZone.id == 0) {
        player->m_currentZone = player->m_mapRecommendZones[0];
    }
}

// ---- Requests

std::string web::platformAddress(std::string_view path) { return address("web", path); }
std::string web::resourceAddress(std::string_view path) { return address("resources", path); }

std::string web::payAddress(std::string_view path) { return address("pay", path); }
std::string web::giftAddress(std::string_view path) { return address("gift", path); }

// Encodes like askAt, so the same fields give the same query whether the game or something outside
// it opens the address.
std::string web::link(const std::string& address, const Fields& fields) { return url(address, fields, true); }

void web::ask(std::string_view path, const Fields& fields, int notJsonText, Handler<const WebReply&> answered,
              Handler<> failed) {
    get(platformAddress(path), fields, false, notJsonText, answered, failed);
}

void web::askAt(const std::string& address, const Fields& fields, int notJsonText,
                Handler<const WebReply&> answered, Handler<> failed) {
    get(address, fields, true, notJsonText, answered, failed);
}
