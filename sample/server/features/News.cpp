// The zone is alive: now and then the player hears of others.
#include <random>

#include "data/GeneralRows.h"
#include "Feature.h"
#include "msg/KqMBulletin.pb.h"
#include "msg/KqMEnterGameCmd.pb.h"
#include "msg/KqMPushChat.pb.h"
#include "People.h"

namespace {

// Keeps up a chain of timed messages, started by the first player to enter: tell() pushes one and
// then books its own next call. Bulletins about a recruited general and lines in the world chat
// take turns, each about or from a random person of the zone.
constexpr double firstSeconds = 20, pauseSeconds = 90;
constexpr int recruited = 1201;  // "%s has recruited %s"
constexpr const char* remarks[]{"有人一起打虎牢關嗎？", "剛招到一員大將！", "求教，弩兵該站哪裡？",
                                "今日手氣不錯。"};

void tell() {
    std::mt19937& random = server::chance();
    static size_t turn = 0;
    const VRole& who = server::people()[random() % server::people().size()];
    if (turn++ % 2 == 0) {
        const GEN_ID_CONFIG* general = server::tables().GetGenIDConfig(who.roleiconid());
        RespBulletinMsg news;
        news.set_bulletinid(recruited);
        news.add_arglist(who.name());
        // Added even when no row fits the icon, because the bulletin's text asks for two names.
        news.add_arglist(general ? general->data2 : "");
        server::push(news);
    } else {
        PushChatMsg line;
        line.set_fromroleid(who.id());
        line.set_fromrolename(who.name());
        line.set_fromroleviplevel(who.viplevel());
        line.set_content(remarks[random() % std::size(remarks)]);
        line.set_createtimesec(static_cast<int>(server::now()));
        line.set_chattype(ChatType_World);
        server::push(line);
    }
    server::after(pauseSeconds, tell);
}

const Entering entering{[](Player&, RespEnterGameMsg&) {
    static bool telling = false;
    // The flag outlives this entry. Without it every further entry would start a second chain
    // beside the first.
    if (!telling) server::after(firstSeconds, tell);
    telling = true;
}};

}  // namespace
