/*
 * Brings up item tips, the chat and the login rewards with made-up data and shoots each under a
 * name. Replies are filled in by hand and given to the game under the name of their request, then
 * run() lets time pass before the shot. Each test ends by checking that nothing was logged on the
 * way.
 */
#include "town/look_stage.h"

#include "engine/ui/ScrollView.h"
#include "items/GameTipsManager.h"
#include "items/NewEquipTipLayer.h"

#include "msg/KqMContinueLogin.pb.h"
#include "msg/KqMGuildChat.pb.h"
#include "msg/KqMPushChat.pb.h"

using namespace engine;

namespace {

class FeatureLook : public HubLook {};

}  // namespace

TEST_F(FeatureLook, OfItemTips) {
    for (int item : {10521, 50001}) {
        auto tip = GameTipsManager::getTipsManager()->getItemTipsLayer(item);
        tip->setMidPosition();
        show(tip, item == 50001 ? "tip-key" : "tip-bow");
    }
    EXPECT_EQ(log.lines, std::vector<std::string>{});
}

TEST_F(FeatureLook, OfTheChat) {
    const auto say = [](const char* who, const char* what, int vip, int rank = 0) {
        PushChatMsg line;
        line.set_fromroleid(101);
        line.set_fromrolename(who);
        line.set_fromroleviplevel(vip);
        line.set_content(what);
        line.set_createtimesec(GamePlayer::GameTime() - 60 * vip);
        // Any rank but 0 turns the line into one for the guild.
        line.set_chattype(rank ? ChatType_Guild : ChatType_World);
        line.set_guildposition(rank);
        MessageCmd::GetCmd()->HandleManager(169, encode(line));
    };
    say("西涼鐵騎大將軍", "虎牢關的箭樓射不到城門，弩兵白白站在那裡。有沒有人知道該怎麼打？求教！", 12);
    say("江東小霸王", "有人一起打虎牢關嗎？", 0);
    say("趙子龍", "糧草已備，速來會師", 3);
    say("臥龍崗上人與清風明月為伴不問世事只愛讀書飲酒彈琴觀星者", "剛招到一員大將！", 15);
    say("西涼鐵騎大將軍", "虎牢關的箭樓射不到城門，弩兵白白站在那裡", 9);
    say("趙子龍", "今晚攻城", 3, 1);
    say("大喬", "遵命", 0, 3);
    run(0.2);
    shoot("chat-closed");
    tap("Button_Bound_Show");
    RespGuildChatMsg guild;
    guild.set_guuildname("虎賁營");
    guild.set_guildcountnum(12);
    guild.set_guildmaxnum(50);
    tell("ReqGuildChatMsg", guild);
    run(0.5);
    shoot("chat");
    tap("Button_JunDui");
    ComLoadingLayer::RespNetworking(0);
    run(0.5);
    shoot("chat-guild");
    EXPECT_EQ(log.lines, std::vector<std::string>{});
}

TEST_F(FeatureLook, OfLoginRewards) {
    RespOpenContinueLoginUIMsg days;
    for (int day = 1; day <= 7; ++day) {
        VContinueLogin& entry = *days.add_vcontinuelogins();
        entry.set_days(day);
        // Days 1 and 2 get state 1, day 3 gets 0 and days 4 to 7 get 2, so each state is in the
        // shot.
        entry.set_state(day < 3 ? 1 : day == 3 ? 0 : 2);
    }
    tell("ReqOpenContinueLoginUIMsg", days);
    run(0.6);
    shoot("login-rewards");
    // Without a time the list jumps to its end at once.
    dynamic_cast<ScrollView*>(find("ScrollView_List"))->scrollToBottom();
    run(0.1);
    shoot("login-rewards-end");
    tap("Button_Detail");
    run(0.4);
    shoot("login-rewards-tip");
    EXPECT_EQ(log.lines, std::vector<std::string>{});
}
