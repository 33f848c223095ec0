// The calendar of the month: a reward for every day, and days that can be made up for.
#include <algorithm>
#include <ctime>

#include "data/ActivityRows.h"
#include "Feature.h"
#include "msg/KqMAttendence.pb.h"
#include "msg/KqMEnterGameCmd.pb.h"
#include "RedDots.h"

namespace {

// Gives one reward for each signing, either for today or for a missed day that is paid for with
// gold. Both ways go through sign, which hands out the next reward, and differ in what they check
// before and note afterwards. The Month of the player is fetched through month, which starts it
// anew when the calendar month changes.
constexpr int makeUpsAMonth = 3, makeUpPrice = 20;

struct Month {
    int number = 0;  // 1 to 12
    int signedDays = 0, makeUps = makeUpsAMonth, lastDay = 0;
};

std::tm date() {
    const std::time_t now = static_cast<std::time_t>(server::now());
    std::tm parts{};
    // The date is taken in UTC, whatever the time zone of the machine.
    gmtime_r(&now, &parts);
    return parts;
}

Month& month(Player& player) {
    Month& state = player.part<Month>();
    const int number = date().tm_mon + 1;
    // A new player has number 0, which fits no month, so he is set up here too. Fields left out of
    // the braces take their defaults: no signed days and three make-ups.
    if (state.number != number) state = {number};
    return state;
}

bool isDoneToday(Player& player) { return month(player).lastDay == server::today(); }

// Days before today that were missed, as long as the month allows.
int missed(Player& player) {
    const Month& state = month(player);
    // Today's signing must not count for an earlier day. On the 10th, with 6 signings including
    // today's, 5 are for earlier days and 9 - 5 = 4 were missed, which the make-ups then limit to
    // 3.
    const int before = state.signedDays - isDoneToday(player);
    return std::clamp(date().tm_mday - 1 - before, 0, state.makeUps);
}

bool sign(Player& player, RespAttendenceMsg& reply) {
    // The reward follows the number of signings, not the date: the fifth signing brings row 5 even
    // on the 9th.
    const SIGNIN_DATE* row = server::tables().GetSignInDate(month(player).signedDays + 1);
    if (!row || !player.hasRoom()) return false;
    month(player).signedDays++;
    player.role.set_gold(player.role.gold() + row->data4);
    for (const VItem& stack : player.addItem(row->data2, row->data3)) *reply.mutable_vitem() = stack;
    if (row->data5 != 0) {
        player.addSouls(row->data5, row->data6);
        *reply.mutable_vgensoul() = player.soulsOf(row->data5);
    }
    return true;
}

void show(Player& player, const ReqAttendenceInfoMsg&, RespAttendenceInfoMsg& reply) {
    reply.set_attendencetimes(month(player).signedDays);
    reply.set_surplustimes(missed(player));
    reply.set_month(month(player).number);
    reply.set_isattendence(isDoneToday(player));
}

RespAttendenceMsg::Status signToday(Player& player, RespAttendenceMsg& reply) {
    if (isDoneToday(player)) return RespAttendenceMsg::ATTENDENCE_FAILED_ALREADY_ATTENDENCE;
    if (!sign(player, reply)) return RespAttendenceMsg::UNKNOWN_ERROR;
    // Noted only after sign has succeeded, so a full bag leaves today open for another try.
    month(player).lastDay = server::today();
    return RespAttendenceMsg::ATTENDENCE_SUCC;
}

RespAttendenceMsg::Status makeUp(Player& player, RespAttendenceMsg& reply) {
    if (missed(player) == 0) return RespAttendenceMsg::REISSUE_ATTENDENCE_FAILED_ALREADY;
    if (player.role.gold() < makeUpPrice) return RespAttendenceMsg::REISSUE_ATTENDENCE_FAILED_GOLD_NOTENOUGH;
    if (!sign(player, reply)) return RespAttendenceMsg::UNKNOWN_ERROR;
    // Price and make-up are taken after the reward, so a failed signing costs neither. The gold
    // was checked above, before sign could add any.
    player.payGold(makeUpPrice);
    month(player).makeUps--;
    return RespAttendenceMsg::REISSUE_ATTENDENCE_SUCC;
}

void attend(Player& player, const ReqAttendenceMsg& request, RespAttendenceMsg& reply) {
    const bool today = request.attendencetype() == ReqAttendenceMsg::ATTENDENCE;
    reply.set_status(today ? signToday(player, reply) : makeUp(player, reply));
    // These are read after the signing, since it changes the count, the days left and the gold.
    reply.set_attendencetimes(month(player).signedDays);
    reply.set_surplustimes(missed(player));
    reply.set_curgold(player.role.gold());
}

const Answers answers{show, attend};
const Entering entering{
    [](Player& player, RespEnterGameMsg& reply) { reply.set_todayattendence(isDoneToday(player)); }};
const RedDot dot{RespPushRedDotStatus::HAS_TODAY_ATTENDENCE,
                 [](Player& player) { return !isDoneToday(player); }};

}  // namespace
