// The activity centre: notices, activities whose tasks are rewarded, and the two feasts of the day.
#include <algorithm>
#include <ctime>
#include <set>

#include "data/ActivityRows.h"
#include "Feature.h"
#include "msg/KqMActivity.pb.h"
#include "msg/KqMGetEnergy.pb.h"
#include "Progress.h"
#include "RedDots.h"

namespace {

// Lists notices and activities, pays the reward of a task once, and gives out energy at the two
// feasts of the day. The activities stand in one fixed table, each with a function that reads its
// progress from the player; list, claim and the reward dot go through that table. What a player
// has claimed and the feast he last attended are kept in Centre. The feasts depend on the local
// hour: openFeast tells which one is on, isFed whether the player has had it.
constexpr int notice = 1, withTasks = 2;
constexpr int feastEnergy = 50;

// A feast is known by day and number together, as the same numbers come back every day.
struct Centre {
    std::set<int> claimed;        // tasks
    int feastDay = 0, feast = 0;  // the last one that was attended
};

// ---- Activities

int wins(Player& player) { return static_cast<int>(server::wonStages(player, 1).size()); }
int generals(Player& player) { return static_cast<int>(player.generals.size()); }
int level(Player& player) { return player.role.level(); }
// The coin in hand, not the sum ever earned: spending before the claim lowers the progress again.
int coin(Player& player) { return player.role.coin(); }

// Filled by position. Task 113 reads: goal 20, 100 gold, no coin, three of item 30002 and ten
// souls of general 49. An item or general of 0 means that there is none.
struct Task {
    int id;
    const char* text;
    int goal, gold, coin, item, count, general = 0, souls = 0;
};
// Task ids must be unique across all activities, because claim and Centre know a task by its id
// alone.
struct Activity {
    int id;
    const char *name, *picture;
    int (*progress)(Player&);
    std::vector<Task> tasks;
};
// Built at the first call and the same for each player; nothing about a player belongs in it.
const std::vector<Activity>& activities() {
    static const std::vector<Activity> all{
        {11,
         "征戰有功",
         "open_campaign.png",
         wins,
         {{111, "攻克關卡三處", 3, 20, 0, 30001, 5},
          {112, "攻克關卡十處", 10, 50, 5000, 50010, 5},
          {113, "攻克關卡二十處", 20, 100, 0, 30002, 3, 49, 10},
          {114, "攻克關卡四十處", 40, 200, 20000, 30003, 2}}},
        {12,
         "廣納賢才",
         "open_pub.png",
         generals,
         {{121, "帳下武將三名", 3, 20, 2000, 0, 0},
          {122, "帳下武將六名", 6, 50, 0, 30021, 3},
          {123, "帳下武將十二名", 12, 100, 0, 0, 0, 72, 10}}},
        {13,
         "步步高升",
         "open_arena.png",
         level,
         {{131, "主公五級", 5, 0, 3000, 30001, 3},
          {132, "主公十級", 10, 30, 5000, 0, 0},
          {133, "主公二十級", 20, 60, 10000, 30061, 1}}},
        {14,
         "天下英雄共赴軍團招賢大會",
         "open_guild.png",
         coin,
         {{141, "廣積錢糧以備北伐，庫銀十萬兩", 100000, 100, 0, 30002, 10},
          {142, "庫銀七十萬兩", 700000, 500, 1000000, 50010, 99, 8, 100},
          {143, "富可敵國，庫銀一千二百萬兩", 12000000, 8888, 5000000, 30003, 999}}}};
    return all;
}

void addNotice(RespActivityListMsg& reply, int id, const char* name, const char* picture, const char* text) {
    VActivityInfo& entry = *reply.add_activitylist();
    entry.set_activityid(id);
    entry.set_activityname(name);
    entry.set_endtimeinfo("長期有效");
    entry.set_activitytype(notice);
    entry.set_res(picture);
    entry.set_noticeinfo(text);
}

void list(Player& player, const ReqActivityListMsg&, RespActivityListMsg& reply) {
    // The doubled backslash puts a backslash and an n into the text, not a line break.
    addNotice(
        reply, 1, "主公安好", "open_rankings.png",
        "漢室傾頹，群雄並起。主公既舉義旗，請多留心以下諸事：\\n\\n一、每日簽到，連日登入，皆有厚禮。\\n"
        "二、午時與酉時開宴犒軍，入席便得體力。\\n三、任務榜與每日常務，日日更新。");
    addNotice(reply, 2, "虎牢關前", "open_campaign.png",
              "世界首領每日現身，各路諸侯合力討之。\\n主公十八級起，可從「每日」一欄前往。");
    for (const Activity& activity : activities()) {
        VActivityInfo& entry = *reply.add_activitylist();
        entry.set_activityid(activity.id);
        entry.set_activityname(activity.name);
        // Only a text to show; nothing here ends an activity.
        entry.set_endtimeinfo("至本月末");
        entry.set_activitytype(withTasks);
        entry.set_res(activity.picture);
        for (const Task& task : activity.tasks) {
            VActivityTaskInfo& info = *entry.add_taskinfolist();
            info.set_taskid(task.id);
            info.set_taskdesc(task.text);
            info.set_targetvalue(task.goal);
            // Capped at the goal: with 12 stages won, task 112 shows 10 of 10, and task 113 shows
            // 12 of 20.
            info.set_currentvalue(std::min(activity.progress(player), task.goal));
            info.set_rewardgold(task.gold);
            info.set_rewardmoney(task.coin);
            info.set_isrewarded(player.part<Centre>().claimed.contains(task.id));
            if (task.general != 0) {
                info.mutable_rewardgen()->set_genid(task.general);
                info.mutable_rewardgen()->set_num(task.souls);
                info.mutable_rewardgen()->set_type(VGenSoul::SOUL);
            }
            // Ends the turn for a task without an item, so anything new that concerns each task
            // belongs above this line.
            if (task.item == 0) continue;
            VRewardItem& item = *info.add_rewarditems();
            item.set_itemid(task.item);
            item.set_itemcount(task.count);
        }
    }
}

bool isClaimable(Player& player, const Activity& activity, const Task& task) {
    return activity.progress(player) >= task.goal && !player.part<Centre>().claimed.contains(task.id);
}

void claim(Player& player, const ReqActivityAwardMsg& request, RespActivityAwardMsg& reply) {
    using Reply = RespActivityAwardMsg;
    // The request names only the task, so the activities are searched in turn. The first match
    // always returns; leaving the loop means that the id is unknown.
    for (const Activity& activity : activities()) {
        const auto task = std::ranges::find(activity.tasks, request.taskid(), &Task::id);
        if (task == activity.tasks.end()) continue;
        // Asked separately, since isClaimable is false both for a claimed task and for one not
        // reached, and the replies differ.
        if (player.part<Centre>().claimed.contains(task->id))
            return reply.set_status(Reply::REWARD_HAS_COMPLETED);
        if (!isClaimable(player, activity, *task)) return reply.set_status(Reply::REWARD_NOT_CONDITION);
        // Asked even when the task gives no item. It comes before anything is marked or paid, so a
        // refused claim can be repeated.
        if (!player.hasRoom()) return reply.set_status(Reply::REWARD_ITEM_BAG_FULL);
        player.part<Centre>().claimed.insert(task->id);
        player.role.set_gold(player.role.gold() + task->gold);
        player.role.set_coin(player.role.coin() + task->coin);
        for (const VItem& stack : player.addItem(task->item, task->count)) *reply.add_itemlist() = stack;
        if (task->general != 0) {
            player.addSouls(task->general, task->souls);
            *reply.mutable_vgensoul() = player.soulsOf(task->general);
        }
        // What was gained, not the new balance.
        reply.set_gold(task->gold);
        reply.set_coin(task->coin);
        return reply.set_status(Reply::REWARD_SUCCESS);
    }
    reply.set_status(Reply::REWARD_ERROR);
}

// ---- The feasts, by the hours of the device, as the game reads them

int openFeast() {
    const std::time_t now = static_cast<std::time_t>(server::now());
    std::tm local{};
    localtime_r(&now, &local);
    for (int feast : {1, 2}) {
        // The first hour counts, the last does not: with 12 and 14 in the row the feast runs from
        // 12:00 to 13:59. A span across midnight would never match.
        const CHICKEN_DATE* row = server::tables().GetChicken(feast);
        if (row && row->data2 <= local.tm_hour && local.tm_hour < row->data3) return feast;
    }
    return 0;
}

// Means something only while a feast is on. Between feasts openFeast gives 0, which does not match
// an attended one, so callers ask openFeast first.
bool isFed(Player& player) {
    const Centre& state = player.part<Centre>();
    return state.feastDay == server::today() && state.feast == openFeast();
}

void showFeast(Player&, const ReqGetEnergyInfoMsg&, RespGetEnergyInfoMsg& reply) {
    reply.set_status(openFeast() ? RespGetEnergyInfoMsg::GETENERGY_INFO_SUCC
                                 : RespGetEnergyInfoMsg::GETENERGY_INFO_FAILED_DONT_INTIME);
    // Sent outside the hours as well.
    reply.set_energy(feastEnergy);
}

void attend(Player& player, const ReqGetEnergyMsg&, RespGeteEnergyMsg& reply) {
    if (!openFeast()) return reply.set_status(RespGeteEnergyMsg::GETENERGY_INFO_FAILED_DONT_INTIME);
    if (isFed(player)) return reply.set_status(RespGeteEnergyMsg::GETENERGY_INFO_FAILED_GOT);
    Centre& state = player.part<Centre>();
    // Both must be set: the day alone would shut him out of the second feast, the number alone out
    // of tomorrow's.
    state.feastDay = server::today();
    state.feast = openFeast();
    // Added on top of what he has, with no upper limit here.
    player.role.set_energy(player.role.energy() + feastEnergy);
    reply.set_countenergy(player.role.energy());
    reply.set_status(RespGeteEnergyMsg::GETENERGY_INFO_SUCC);
}

const Answers answers{list, claim, showFeast, attend};
// Uses the same two conditions as attend, so the dot goes out once he has eaten or the hours are
// over.
const RedDot feastDot{RespPushRedDotStatus::HAS_ENERGY_GET,
                      [](Player& player) { return openFeast() != 0 && !isFed(player); }};
// Lit by a single claimable task; a full bag does not put it out, as isClaimable does not look at
// room.
const RedDot rewardDot{RespPushRedDotStatus::HAS_NEWEST_ACTIVITY_REWARD, [](Player& player) {
                           return std::ranges::any_of(activities(), [&](const Activity& activity) {
                               return std::ranges::any_of(activity.tasks, [&](const Task& task) {
                                   return isClaimable(player, activity, task);
                               });
                           });
                       }};

}  // namespace
