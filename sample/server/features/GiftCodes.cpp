// Codes that are worth something, once: GIFT or FRIEND and any digits.
#include <set>

#include "Feature.h"
#include "Mailing.h"
#include "Web.h"

namespace {

// Kept for each player, so a code used by one player is still open to another.
struct Codes {
    std::set<std::string> used;
    bool promoted = false;
};

bool isCode(const std::string& code, const std::string& family) {
    // The length check asks for at least one digit: GIFT alone fails, GIFT7 passes and GIFT7a
    // fails.
    return code.size() > family.size() && code.starts_with(family) &&
           code.find_first_not_of("0123456789", family.size()) == code.npos;
}

const server::Page gift{"/gift/useGiftCode", [](server::Query& query) -> std::string {
                            Player& player = server::player();
                            const std::string& code = query["cdkey"];
                            if (!isCode(code, "GIFT")) return R"({"code":801})";
                            // insert both tests and records the code, so a second try gets 802 and
                            // no second box. Codes are compared as text: GIFT1 and GIFT01 are two
                            // codes.
                            if (!player.part<Codes>().used.insert(code).second) return R"({"code":802})";
                            constexpr int box = 60001;
                            server::mailItem("禮包兌換", "兌換所得，請查收。", box, 1);
                            return R"({"code":800})";
                        }};

const server::Page promotion{
    "/Ombrel_platform/Quisk/usePromocode.php", [](server::Query& query) -> std::string {
        bool& promoted = server::player().part<Codes>().promoted;
        if (promoted) return R"({"status":201,"msg":"已使用過邀請碼"})";
        // Written through the reference into the player's state. A wrong code stores false, which
        // leaves him free to try again.
        promoted = isCode(query["promocode"], "FRIEND");
        return promoted ? R"({"status":200,"msg":"邀請碼已生效"})" : R"({"status":202,"msg":"邀請碼有誤"})";
    }};

}  // namespace
