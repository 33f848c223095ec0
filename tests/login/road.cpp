// The whole road from the start to the town, for a player who taps what the screens offer.
#include <array>
#include <vector>

#include "core/ShellServices.h"
#include "login_stage.h"

using namespace engine;

namespace {

struct Trouble {
    std::string request, action;
    bool channel = false;
    bool newRole = false;
};

void PrintTo(const Trouble& trouble, std::ostream* out) { *out << trouble.request << " " << trouble.action; }

class Road : public LoginStage, public testing::WithParamInterface<Trouble> {
  protected:
    Road() {
        if (!GetParam().newRole) server.order("role");
        GamePlatform shell{};
        shell.context = this;
        shell.login = [](void* self) { static_cast<Road*>(self)->answerLogin(); };
        platform::set(shell);
        scene()->checkUpdate();
    }
    ~Road() override { platform::set({}); }

    void answerLogin() {
        std::string check = "http://127.0.0.1:" + std::to_string(server.web) + "/channel/check?token=proof";
        bool channel = GetParam().channel;
        director::runOnMainThread([=] { loginCalledBack(channel ? check : "", channel ? 1 : 4, 7); });
    }

    // What a player would press, the most urgent first.
    void tapWhatIsOffered() {
        static constexpr std::array buttons{
            "Button_Reconnect",      "Button_Ok",   "Panel_ClickScreen", "Button_OneKey",
            "Button_ClickEnterGame", "Button_Okay", "Button_Sure",       "GameCutScene"};
        if (find("Button_Random") && !find("EditBox_UserName")) tapIfPossible("Button_Random");
        if (find("Button_Sure")) tapIfPossible("ImageView_Center");
        for (const char* button : buttons) {
            if (tapIfPossible(button)) return;
        }
    }
    bool tapIfPossible(const char* name) {
        Node* node = find(name);
        if (!node || !inspect::isTouchable(*node)) return false;
        tap(name);
        return true;
    }

    // Web requests have time-outs of their own, in real time; the game stands still for them.
    bool reachesTheTown() {
        for (int frame = 0; frame < 30 * 90; ++frame) {
            comes([] { return !http::pending(); });
            if (isOpen("FinalMainLayer")) return true;
            if (frame % 30 == 29) tapWhatIsOffered();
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
    const Trouble& trouble = GetParam();
    server.order("on " + trouble.request + " " + trouble.action);
    EXPECT_TRUE(reachesTheTown()) << inspect::tree(*director::runningScene());
    EXPECT_EQ(server.order("troubles"), "0");
}

INSTANTIATE_TEST_SUITE_P(Web, Road,
                         testing::Values(Trouble{"version", "status 500"}, Trouble{"version", "cut"},
                                         Trouble{"oneKeyRegAuth.php", "rubbish"},
                                         Trouble{"accountLoginAuth.php", "code 811"},
                                         Trouble{"accountLoginAuth.php", "cut"},
                                         Trouble{"auth.php", "status 503"}, Trouble{"auth.php", "rubbish"},
                                         Trouble{"auth.php", "code 0"}, Trouble{"auth.php", "silence"},
                                         Trouble{"check", "code 0", true}, Trouble{"check", "rubbish", true},
                                         Trouble{"auth.php", "cut", true}));
INSTANTIATE_TEST_SUITE_P(
    Game, Road,
    testing::Values(Trouble{"ReqEnterGameMsg", "status 2"}, Trouble{"ReqEnterGameMsg", "status 4", true},
                    Trouble{"ReqEnterGameMsg", "cut"}, Trouble{"ReqEnterGameMsg", "silence"},
                    Trouble{"ReqEnterGameMsg", "rubbish"}, Trouble{"ReqEnterGameMsg", "refuse"},
                    Trouble{"ReqGetRandomNameMsg", "cut", false, true},
                    Trouble{"ReqGetRandomNameMsg", "silence", false, true},
                    Trouble{"ReqSelectRoleNameMsg", "status 2", false, true},
                    Trouble{"ReqSelectRoleNameMsg", "cut", false, true},
                    Trouble{"ReqSelectInitGeneralMsg", "status 4", false, true},
                    Trouble{"ReqSelectInitGeneralMsg", "cut", false, true},
                    Trouble{"ReqSelectInitGeneralMsg", "silence", false, true}));
