/*
 * Holds a fixed list of roles besides the player and finds them by id or by name. The list is
 * built at first use and is constant from then on, so pointers into it stay good for the rest of
 * the run.
 */
#include "People.h"

#include <algorithm>

namespace server {
namespace {

// `generalId` ends up as the icon of the role, which inShort() passes on.
VRole make(int id, const char* name, int level, int vipLevel, int generalId, bool online) {
    VRole role;
    role.set_id(id);
    role.set_name(name);
    role.set_level(level);
    role.set_viplevel(vipLevel);
    role.set_roleiconid(generalId);
    role.set_isonline(online);
    return role;
}

}  // namespace

// Ids and names must each stay unique: both searches stop at the first hit, so a second role with
// the same one could not be found by it.
const std::vector<VRole>& people() {
    static const std::vector<VRole> all{
        make(101, "臥龍崗上人", 38, 6, 37, true),
        make(102, "長坂坡快馬", 27, 3, 4, true),
        make(103, "江東小周郎", 31, 4, 13, true),
        make(104, "酒館老掌櫃", 12, 0, 3, false),
        make(105, "銅雀台樂師", 22, 1, 36, true),
        make(106, "白帝城守夜人", 45, 8, 1, false),
        make(107, "赤壁借東風", 18, 0, 23, true),
        make(108, "虎牢關前一聲吼", 52, 9, 7, true),
        make(109, "草船三千箭", 9, 0, 11, false),
        make(110, "洛陽賣餅郎", 6, 0, 70, true),
        make(111, "西涼放馬人", 24, 2, 6, true),
        make(112, "荊襄讀書客", 15, 0, 18, false),
        // As long as the game lets a name be.
        make(113, "紫氣東來鎮三關踏雪尋梅飲馬長江畔聽風看雨的常山老兵趙二郎", 3, 12, 4, true),
    };
    return all;
}

const VRole* person(int roleId) {
    auto found = std::ranges::find(people(), roleId, &VRole::id);
    return found == people().end() ? nullptr : &*found;
}

// Compares whole names byte for byte. checkName() relies on the null for a name that nobody here
// has.
const VRole* personCalled(const std::string& name) {
    auto found = std::ranges::find(people(), name, &VRole::name);
    return found == people().end() ? nullptr : &*found;
}

// Leaves out whether the role is online, so who needs that must keep the full role.
VSimpleRole inShort(const VRole& role) {
    VSimpleRole result;
    result.set_id(role.id());
    result.set_icon(role.roleiconid());
    result.set_name(role.name());
    result.set_level(role.level());
    result.set_viplevel(role.viplevel());
    return result;
}

}  // namespace server
