// The whole road from the start to the town, for a player who taps what the screens offer.
#include <array>
#include <vector>

#include "core/ShellServices.h"
#include "login_stage.h"

using namespace engine;

namespace {

// One failure on the road: the request it strikes, what the server does to it, and the kind of
// player who meets it.
struct Trouble {
    std::string request, action;
    // The order counts: Road gives a role to the kinds up to withChannel, while the two after it
    // start without one.
    enum Player { withRole, withChannel, newRole, afterFirstBattle } player = withRole;
};

// Found by the test library through the argument's type, it names the case in the output; without
// it the raw bytes would be shown.
void PrintTo(const Trouble& trouble, std::ostream* out) { *out << trouble.request << " " << trouble.action; }

class Road : public LoginStage, public testing::WithParamInterface<Trouble> {
  protected:
    Road() {
        if (GetParam().player <= Trouble::withChannel) server.order("role");
        GamePlatform shell{};
        // Comes back as the argument of login, which is a plain function pointer and can't capture
        // the fixture itself.
        shell.context = this;
        shell.login = [](void* self) { static_cast<Road*>(self)->answerLogin(); };
        platform::set(shell);
    }
    // The platform holds a pointer to this fixture, so it must be reset before the fixture is
    // gone.
    ~Road() override { platform::set({}); }

    void answerLogin() {
        std::string check = "http://127.0.0.1:" + std::to_string(server.web) + "/channel/check?token=proof";
        bool channel = GetParam().player == Trouble::withChannel;
        // The answer is put off to the main thread's queue instead of being given inside the login
        // call, and the values are copied, since this function has returned by then. A channel
        // player reports state 1 with an address to check; the others report 4, which leads to the
        // platform's own accounts.
        director::runOnMainThread([=] { loginCalledBack(channel ? check : "", channel ? 1 : 4, 7); });
    }

    // What a player would press, the most urgent first.
    void tapWhatIsOffered() {
        // Messages that lie over a screen come before the buttons of the screen itself. At most
        // one of these is pressed in a call, because a press may change what is shown.
        static constexpr std::array buttons{
            "Button_Reconnect",      "Button_Ok",   "Panel_ClickScreen", "Button_OneKey",
            "Button_ClickEnterGame", "Button_Okay", "Button_Sure",       "GameCutScene"};
        // The box is missing when the request for a random name has failed, and may be empty when
        // it is there; in both cases another name is asked for. A name already drawn is kept.
        if (Node* name = find("EditBox_UserName"); !name || inspect::text(*name).empty()) {
            tapIfPossible("Button_Random");
        }
        // Without a picked general Button_Sure doesn't react and the road would end here.
        if (find("Button_Sure")) tapIfPossible("ImageView_Center");
        for (const char* button : buttons) {
            if (tapIfPossible(button)) return;
        }
        // What is said around the first battle.
        for (int line = 0; line <= 6; ++line) tapIfPossible(("NewGuideBoss_" + std::to_string(line)).c_str());
    }
    bool tapIfPossible(const char* name) {
        Node* node = find(name);
        // A button that is there but can't be touched counts as not offered, so the caller goes on
        // to the next.
        if (!node || !inspect::isTouchable(*node)) return false;
        tap(name);
        return true;
    }

    // Puts the order together, as in "on version status 500".
    void makeTrouble() { server.order("on " + GetParam().request + " " + GetParam().action); }

    // Web requests have time-outs of their own, in real time; the game stands still for them.
    bool reachesTheTown() {
        // Such a player enters the game twice, before the role is made and after the battle. An
        // order given at the start would strike the first entry, so it waits until NewGuideBoss_3
        // is on the screen.
        bool awaitsTrouble = GetParam().player == Trouble::afterFirstBattle;
        if (!awaitsTrouble) makeTrouble();
        scene()->checkUpdate();
        // At 30 frames a second these 18,000 frames make ten minutes of game time, enough for
        // time-outs and repeated tries.
        for (int frame = 0; frame < 30 * 600; ++frame) {
            comes([] { return !http::pending(); });
            if (isOpen("FinalMainLayer")) return true;
            if (awaitsTrouble && find("NewGuideBoss_3")) {
                awaitsTrouble = false;
                makeTrouble();
            }
            // One round of taps in a second of game time, at frames 29, 59 and so on, so that a
            // screen can react before the next.
            if (frame % 30 == 29) tapWhatIsOffered();
            // The server works in real time. With 3 milliseconds a frame it gets about 90 for a
            // second of game time, so a time-out isn't reached merely because the game ran ahead.
            if (MessageUtil::getInstance()->awaitedReplies() > 0) {
                std::this_thread::sleep_for(std::chrono::milliseconds(3));
            }
            director::step(1 / 30.f);
        }
        return false;
    }
};

}  // namespace

TEST_P(Road, LeadsToTheTownThoughSomethingFailsOnce) {
    // On failure the tree of the running scene shows at which screen the player got stuck.
    EXPECT_TRUE(reachesTheTown()) << inspect::tree(*director::runningScene());
    // No ordered trouble may be left over, or the road was passed without meeting it and the case
    // proves nothing.
    EXPECT_EQ(server.order("troubles"), "0");
}

// Failures of the web requests. The check request is made for players of a channel, so its cases
// need withChannel.
INSTANTIATE_TEST_SUITE_P(Web, Road,
                         testing::Values(Trouble{"version", "status 500"}, Trouble{"version", "cut"},
                                         Trouble{"oneKeyRegAuth.php", "rubbish"},
                                         Trouble{"accountLoginAuth.php", "code 811"},
                                         Trouble{"accountLoginAuth.php", "cut"},
                                         Trouble{"auth.php", "status 503"}, Trouble{"auth.php", "rubbish"},
                                         Trouble{"auth.php", "code 0"}, Trouble{"auth.php", "silence"},
                                         Trouble{"check", "code 0", Trouble::withChannel},
                                         Trouble{"check", "rubbish", Trouble::withChannel},
                                         Trouble{"check", "code 805", Trouble::withChannel},
                                         Trouble{"auth.php", "cut", Trouble::withChannel}));
// Failures on the game connection. Names and generals are asked for by a newRole alone, and the
// last four cases strike the second entry, the one after the first battle.
INSTANTIATE_TEST_SUITE_P(Game, Road,
                         testing::Values(Trouble{"ReqEnterGameMsg", "status 2"},
                                         Trouble{"ReqEnterGameMsg", "status 4", Trouble::withChannel},
                                         Trouble{"ReqEnterGameMsg", "cut"},
                                         Trouble{"ReqEnterGameMsg", "silence"},
                                         Trouble{"ReqEnterGameMsg", "rubbish"},
                                         Trouble{"ReqEnterGameMsg", "refuse"},
                                         Trouble{"ReqGetRandomNameMsg", "cut", Trouble::newRole},
                                         Trouble{"ReqGetRandomNameMsg", "silence", Trouble::newRole},
                                         Trouble{"ReqSelectRoleNameMsg", "status 2", Trouble::newRole},
                                         Trouble{"ReqSelectRoleNameMsg", "cut", Trouble::newRole},
                                         Trouble{"ReqSelectInitGeneralMsg", "status 4", Trouble::newRole},
                                         Trouble{"ReqSelectInitGeneralMsg", "cut", Trouble::newRole},
                                         Trouble{"ReqSelectInitGeneralMsg", "silence", Trouble::newRole},
                                         Trouble{"ReqEnterGameMsg", "status 4", Trouble::afterFirstBattle},
                                         Trouble{"ReqEnterGameMsg", "status 2", Trouble::afterFirstBattle},
                                         Trouble{"ReqEnterGameMsg", "cut", Trouble::afterFirstBattle},
                                         Trouble{"ReqEnterGameMsg", "silence", Trouble::afterFirstBattle}));
