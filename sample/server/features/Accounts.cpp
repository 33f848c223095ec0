// The web platform: accounts, the account centre, and the zones that an account may enter.
#include <map>
#include <utility>

#include "Codes.h"
#include "engine/base/Json.h"
#include "Feature.h"
#include "Game.h"
#include "Web.h"

using server::Page;
using server::Query;

namespace {

// Answers the web requests by which a player registers, logs in and is sent on to the game. Each
// page pairs a path with a handler that reads the query and returns JSON text put together by say
// and field. The accounts live in one map in memory, shared by the login, registration and account
// centre pages. Both ways of authorisation end in enterZone, which hands out a login code and the
// address of the game. On the channel's way the check must come first, because it makes the code
// that the authorisation compares.
constexpr const char* clientVersion = "1.0.9";
// The code of a reply. Authorisation departs from it: a wrong password or channel proof answers 0
// there, while an old client still gets refused.
enum Code { registered = 800, loggedIn = 805, changed = 806, refused = 811 };
// Sent to the client as plain numbers, guest 0, bound 1, complete 2, so the order must stay.
enum Identity { guest, bound, complete };

// The name is not kept here, as it is the key of the map; identity holds one of the Identity
// values.
struct Account {
    int id;
    std::string password;
    int identity;
};
// By name. A map leaves its elements where they are when others are added, so the pointers that
// find returns outlive later registrations.
std::map<std::string, Account> accounts;
// Raised before use: the first account gets 1.
int lastId = 0;

struct Zone {
    int id;
    const char* name;
    int type, status;  // type 2: new; status 1 open, 2 full, 3 closed
};
// zoneLists picks from this table by position, not by id, so a row moved or removed changes what
// is recommended. Position 13 must exist.
constexpr Zone zones[]{{1, "桃園結義", 1, 1},         {2, "虎牢關前", 1, 2},
                       {3, "官渡烽火", 1, 3},         {4, "赤壁東風", 2, 1},
                       {5, "長坂坡前七進七出", 1, 1}, {6, "五丈原", 1, 2},
                       {7, "水淹七軍", 1, 1},         {8, "火燒連營七百里", 2, 1},
                       {9, "空城計", 1, 3},           {10, "單刀赴會", 1, 1},
                       {11, "白帝城託孤", 1, 1},      {12, "古城聚義", 1, 1},
                       {13, "銅雀春深", 1, 2},        {14, "千里走單騎過五關斬六將", 2, 1}};

std::string quoted(const std::string& text) { return engine::quotedJson(text); }
// The text in more goes in as it stands, so it must be empty or begin with a comma, as the results
// of field do.
std::string say(int code, const std::string& text, const std::string& more = "") {
    return "{\"code\":" + std::to_string(code) + ",\"msg\":" + quoted(text) + more + "}";
}
// The leading comma lets fields be strung together behind msg: field("id", 5) gives ,"id":5. The
// name is not escaped, only a text value is.
std::string field(const std::string& name, int value) { return ",\"" + name + "\":" + std::to_string(value); }
std::string field(const std::string& name, const std::string& text) {
    return ",\"" + name + "\":" + quoted(text);
}

// The port here is the game's own; one set by the zoneport order shows up only in the answer of
// enterZone.
std::string listed(const Zone& zone) {
    return "{\"id\":" + std::to_string(zone.id) + field("name", zone.name) + field("serverIp", "127.0.0.1") +
           field("serverPort", server::gamePort()) + field("weight", 1) + field("type", zone.type) +
           field("status", zone.status) + field("areaName", "中原") + "}";
}

std::string zoneLists() {
    std::string all;
    for (const Zone& zone : zones) all += (all.empty() ? "" : ",") + listed(zone);
    std::string recent;
    // A player without a role has not played anywhere yet, so the recent list stays empty.
    if (server::player().hasRole()) {
        // Positions, not ids: these are zones 1, 5, 8, 2 and 14, in the order in which they are
        // sent.
        for (int played : {0, 4, 7, 1, 13}) recent += (recent.empty() ? "" : ",") + listed(zones[played]);
    }
    return ",\"recentZones\":[" + recent + "],\"recommendZones\":[" + listed(zones[3]) + "," +
           listed(zones[0]) + "," + listed(zones[7]) + "," + listed(zones[13]) + "],\"zones\":[" + all + "]";
}

// An entry of the same name would be overwritten and get a new id, so callers that must not
// replace an account look it up first.
Account& open(const std::string& name, const std::string& password, int identity) {
    return accounts[name] = {++lastId, password, identity};
}

// Nothing is kept between two runs of the server, so an account that a player remembers from an earlier one
// is taken as it comes.
Account* find(Query& query) {
    // The reference stays good although reading the password below may add a key to the query,
    // since a map does not move its elements.
    const std::string& name = query["account"];
    if (name.empty()) return nullptr;
    auto account = accounts.find(name);
    // An unknown name is opened with whatever password came along, so null means an empty name or
    // a wrong password, not an unknown account.
    if (account == accounts.end()) return &open(name, query["password"], bound);
    return account->second.password == query["password"] ? &account->second : nullptr;
}

const Page login{"/Ombrel_platform/auth/Pelmo/accountLoginAuth.php", [](Query& query) {
                     Account* account = find(query);
                     if (!account) return say(refused, "帳號或密碼不正確");
                     return say(loggedIn, "登入成功",
                                field("identity", account->identity) + field("isAppTest", 0) +
                                    field("usePromocode", 1) + zoneLists());
                 }};
const Page oneKey{"/Ombrel_platform/auth/Pelmo/oneKeyRegAuth.php", [](Query&) {
                      // Reads lastId before open raises it: in a fresh run the first guest is
                      // guest1000 and has id 1.
                      std::string name = "guest" + std::to_string(1000 + lastId);
                      std::string password = server::newCode().substr(0, 8);
                      open(name, password, guest);
                      // The player chose neither name nor password, so both must go back to him
                      // here.
                      return say(registered, "註冊成功", field("name", name) + field("pwd", password));
                  }};
const Page registration{"/Ombrel_platform/auth/Pelmo/accountReg.php", [](Query& query) {
                            if (query["account"].empty() || query["password"].empty()) {
                                return say(refused, "帳號與密碼皆不可為空");
                            }
                            // Has to come before open, which would replace the account of the
                            // present holder.
                            if (accounts.contains(query["account"])) return say(refused, "此帳號已有人使用");
                            open(query["account"], query["password"], bound);
                            return say(registered, "註冊成功");
                        }};

// Of the next authorisation; 0 is the game's own.
int nextPort = 0;
// Holds for a single authorisation, whoever makes it, as enterZone takes the port and puts 0 back.
const Order zonePort{"zoneport", "N: where the next authorisation sends the game",
                     [](std::istream& in) -> std::string {
                         nextPort = std::stoi(server::word(in));
                         return "ok";
                     }};

std::string enterZone(int accountId) {
    // Read and reset in one step. After "zoneport 9000" the next entry is sent to 9000 and the one
    // after it to the game's own port again.
    int port = std::exchange(nextPort, 0);
    return say(loggedIn, "",
               field("accountId", accountId) + field("loginCode", server::admit(accountId)) +
                   field("serverIp", "127.0.0.1") + field("serverPort", port ? port : server::gamePort()));
}

const Page authorisation{"/Ombrel_platform/auth/Pelmo/auth.php", [](Query& query) {
                             // Tested before find, so that an old client does not open an account
                             // by asking.
                             if (query["versionId"] != clientVersion) return say(refused, "版本過舊");
                             Account* account = find(query);
                             return account ? enterZone(account->id) : say(0, "帳號或密碼不正確");
                         }};

// ---- Players of a channel bring a proof of their own; their account is known by its number.

std::string channelCode;
// Not an entry of the accounts map; those ids count up from 1.
constexpr int channelAccount = 900001;

const Page channelCheck{"/channel/check", [](Query& query) {
                            if (query["version"] != clientVersion) return say(refused, "版本過舊");
                            // Each check replaces the code, so an authorisation with the code of
                            // an earlier check is turned down.
                            channelCode = server::newCode();
                            return say(loggedIn, "",
                                       field("identity", bound) + field("unitizationId", channelAccount) +
                                           field("loginCode", channelCode) + zoneLists());
                        }};
const Page channelAuthorisation{"/Ombrel_platform/auth/channel/auth.php", [](Query& query) {
                                    // Before the first check the code is empty, and a missing
                                    // loginCode reads as empty too; without the middle test the
                                    // two would match.
                                    bool known = query["unitizationId"] == std::to_string(channelAccount) &&
                                                 !channelCode.empty() && query["loginCode"] == channelCode;
                                    return known ? enterZone(channelAccount)
                                                 : say(0, "登入已逾時，請重新登入");
                                }};

// ---- The account centre

const Page bind{"/Ombrel_platform/userCenter/bindAccount.php", [](Query& query) {
                    auto old = accounts.find(query["oldAccount"]);
                    if (old == accounts.end()) return say(refused, "查無此帳號");
                    // Also refuses the old name itself as the new one. Were the name taken, the
                    // insert below would not put the account back.
                    if (accounts.contains(query["account"])) return say(refused, "此帳號已有人使用");
                    // Taking the node out of the map allows its key to be changed; the account
                    // keeps its id.
                    auto moved = accounts.extract(old);
                    moved.key() = query["account"];
                    moved.mapped().password = query["password"];
                    moved.mapped().identity = bound;
                    accounts.insert(std::move(moved));
                    return say(changed, "綁定成功");
                }};
const Page completion{"/Ombrel_platform/userCenter/completeInfo.php", [](Query& query) {
                          auto account = accounts.find(query["account"]);
                          if (account == accounts.end()) return say(refused, "查無此帳號");
                          // The four values must be there but are not stored; the first empty one
                          // ends the request with the identity unchanged.
                          for (const char* needed : {"email", "mobilePhone", "realName", "identityCard"}) {
                              if (query[needed].empty()) return say(refused, "請填寫所有欄位");
                          }
                          account->second.identity = complete;
                          return say(changed, "資料已更新");
                      }};
const Page password{"/Ombrel_platform/userCenter/modifyPwd.php", [](Query& query) {
                        auto account = accounts.find(query["account"]);
                        // Unlike find, this does not open an unknown name. The test for end must
                        // stand first, as the second half reads the entry.
                        if (account == accounts.end() || account->second.password != query["password"]) {
                            return say(refused, "原密碼不正確");
                        }
                        if (query["newPassword"].empty()) return say(refused, "新密碼不可為空");
                        if (query["newPassword"] != query["rePassword"])
                            return say(refused, "兩次輸入的新密碼不一致");
                        account->second.password = query["newPassword"];
                        return say(changed, "密碼已更新");
                    }};

}  // namespace
