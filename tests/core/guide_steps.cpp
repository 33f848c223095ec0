/*
 * Drives the newcomer's guide through GameApi and NewGuideManager and checks both the overlay and
 * the numbers reported to the server. The fixture registers four steps, and a test then picks the
 * step that is due with setNewbieGuideIndex. Replies are handed straight to MessageCmd, so no
 * connection is needed. The manager and the player outlive a single test, which is why the
 * fixture's constructor sets the level and the index again.
 */
#include "core/GameApi.h"
#include "core/guide/GuidePromtLayer.h"
#include "core/guide/NewGuideManager.h"
#include "core/net/MessageCmd.h"
#include "core/Screen.h"
#include "core_stage.h"
#include "data/CampaignRows.h"
#include "engine/settings/Settings.h"
#include "engine/ui/Button.h"
#include "engine/ui/Panel.h"
#include "msg/KqMNewbieGuide.pb.h"
#include "stores/requests.h"
#include "vo/KqVRole.pb.h"

using namespace engine;

namespace {

// The row in table 50, the requests looked for and the replies handed in have to agree on this
// number.
constexpr int doGuide = 21;

// Only the name of the town's main screen.
class MainScreen : public Screen {
  public:
    MainScreen() : Screen("FinalMainLayer", Covers::nothing) { addLayer(Margins::open); }
};

class Guide : public CoreStage {
  protected:
    Guide() {
        tables.write(50, row({std::to_string(doGuide), "RoleGuideHandler", "-", "ReqDoGuideMsg"}));
        CLoadXml::GetXml()->LoadTablesXml();
        // The manager keeps its steps from test to test, so a static adds them for the first
        // fixture only. Five calls leave four steps, because "pub" comes twice.
        static bool once = [this] {
            addStep(1, "guide_pub.json", "pub", 1);
            addStep(1, "none.json", "pub", 1);  // the first of a key stays
            addStep(2, "guide_generals.json", "generals", 5);
            addStep(37, "guide_ruses.json", "late", 1);
            addStep(38, "guide_ruses.json", "last", 1);
            return true;
        }();
        (void)once;
        // These two run for every test, unlike the static above: a test may leave the role at
        // level 5 or the guide at a late step.
        player->GetRole()->set_level(1);
        guide->setNewbieGuideIndex(0);
    }
    void addStep(int id, const char* layout, const char* key, int level) {
        GuideData step;
        step.data1 = id;
        step.data2 = layout;
        step.data4 = key;
        step.data6 = level;
        guide->addOneGuildData(step);
    }
    // The body the server should get when the guide moves to `index`, encoded so that it can be
    // compared as bytes.
    static std::string reported(int index) {
        ReqDoGuideMsg message;
        message.set_guideid(index);
        return encode(message);
    }
    // Takes the way of a real reply: encoded, then handed over by its number.
    static void answer(RespDoGuideMsg::Status status) {
        RespDoGuideMsg reply;
        reply.set_status(status);
        MessageCmd::GetCmd()->HandleManager(doGuide, encode(reply));
    }

    Requests server;
    GamePlayer* player = GamePlayer::GetPlayer();
    NewGuideManager* guide = NewGuideManager::getNewGuideManager();
};

}  // namespace

TEST_F(Guide, TakesTheServersWord) {
    struct Case {
        int served, index;
        bool told;
    };
    // Served 0 gives step 1, and served 3 moves on to 5, which is reported; 5 and -1 stay as they
    // are. A report from a row with `told` false would be caught by nothingMore() further down.
    for (auto [served, index, told] : {Case{0, 1, false}, {3, 5, true}, {5, 5, false}, {-1, -1, false}}) {
        guide->enterGame(served);
        EXPECT_EQ(guide->getNewbieGuideIndex(), index) << served;
        if (told) {
            EXPECT_TRUE(server.got(doGuide, reported(index)));
        }
    }
    // Set to 2 first, so that an index left alone can be told from one taken from the served 4.
    guide->setNewbieGuideIndex(2);
    guide->enterGame(4);  // as many as there are steps
    EXPECT_EQ(guide->getNewbieGuideIndex(), 2);
    // Resuming goes to the step after the served one, so 5 gives 6 and 10 gives 11, but 7 stays 7.
    // None of these is reported.
    for (auto [served, index] : {std::pair{5, 6}, {7, 7}, {3, 4}, {10, 11}, {0, 1}}) {
        guide->resumeLogin(served);
        EXPECT_EQ(guide->getNewbieGuideIndex(), index);
    }
    EXPECT_TRUE(server.nothingMore());

    // This index is the player's, not the manager's: a refused step leaves it at 8, and a success
    // counts it up to 9.
    player->SetNewbieGuideIndex(8);
    answer(RespDoGuideMsg::FAILED_HAVE_DONE);
    EXPECT_EQ(player->GetNewbieGuideIndex(), 8);
    answer(RespDoGuideMsg::SUCC);
    EXPECT_EQ(player->GetNewbieGuideIndex(), 9);
}

TEST_F(Guide, AStepLeavesOnlyItsControl) {
    // With index 1 the "pub" step is due and the level is enough, so the main screen is all that
    // is lacking.
    guide->setNewbieGuideIndex(1);
    GameApi::TryDoGuide("pub", false);
    EXPECT_FALSE(isOpen("SecondGuideLayer_2")) << "the town isn't open";

    auto main = make<MainScreen>();
    scene->addChild(main);
    std::vector<std::string> pressed;
    for (auto [name, x, y] : {std::tuple{"pub", 395, 430}, {"other", 900, 430}, {"generals", 858, 122}}) {
        auto button = Button::create("kit/close.png");
        button->setPosition(static_cast<float>(x), static_cast<float>(y));
        // `name = name` copies the pointer into the handler. A reference to the loop's variable
        // would dangle once the loop has gone on, and the buttons are pressed much later.
        button->onClick(main.get(), [&pressed, name = name](Widget*) { pressed.emplace_back(name); });
        main->ui()->addChild(button);
    }
    GameApi::TryDoGuide("generals", false);
    EXPECT_FALSE(isOpen("SecondGuideLayer_2")) << "another step is due";
    GameApi::TryDoGuide("pub", false);
    // Asking again while the step is shown must not stack a second overlay: a single removal has
    // to be enough below.
    GameApi::TryDoGuide("pub", false);
    Node* overlay = player->GetRegisterLayer("SecondGuideLayer_2");
    ASSERT_TRUE(overlay);
    EXPECT_EQ(overlay->parent(), main.get());
    run(1);
    // The tap on "other" is swallowed by the overlay, while the one on "pub" goes through to the
    // button, so one name is recorded.
    tap({900, 430});
    tap({395, 430});
    EXPECT_EQ(pressed, std::vector<std::string>{"pub"});

    GameApi::removeGuide();
    // The second removal finds nothing to remove and must not report again; the nothingMore() at
    // the end of the test holds it to that.
    GameApi::removeGuide();
    EXPECT_FALSE(isOpen("SecondGuideLayer_2"));
    EXPECT_TRUE(server.got(doGuide, reported(2)));
    answer(RespDoGuideMsg::SUCC);
    GameApi::TryDoGuide("generals", false);
    EXPECT_FALSE(isOpen("SecondGuideLayer_2")) << "the role's level is too low";
    // The "generals" step was added with level 5, and the fixture starts the role at 1.
    player->GetRole()->set_level(5);
    GameApi::TryDoGuide("generals", false);
    ASSERT_TRUE(isOpen("SecondGuideLayer_2"));

    // Something opens over the control: the step makes way until it has gone.
    auto popup = Panel::create({1280, 720});
    popup->setTouchEnabled(true);
    main->ui()->addChild(popup);
    // The overlay is already up when the popup covers its control, so it needs some game time to
    // withdraw. While the popup stays, the step can't be shown again either.
    run(1.1);
    EXPECT_FALSE(isOpen("SecondGuideLayer_2"));
    GameApi::TryDoGuide("generals", false);
    EXPECT_FALSE(isOpen("SecondGuideLayer_2"));
    popup->removeFromParent();
    GameApi::TryDoGuide("generals", false);
    ASSERT_TRUE(isOpen("SecondGuideLayer_2"));
    // Resuming at 7 leaves the "generals" step behind, so its overlay has to go with it.
    guide->resumeLogin(7);
    EXPECT_FALSE(isOpen("SecondGuideLayer_2"));

    guide->setNewbieGuideIndex(1);
    GameApi::TryDoGuide("pub", false);
    run(0.1);
    // This tap skips the whole guide. Four steps are known, so the index reported is 5.
    tap({700, 668});
    EXPECT_FALSE(isOpen("SecondGuideLayer_2"));
    EXPECT_TRUE(server.got(doGuide, reported(5))) << "skipped: past the last step";
    EXPECT_TRUE(server.nothingMore());
}

TEST_F(Guide, LeadsUntilItsLateSteps) {
    // At level 1 the first step leads, but step 2, which asks for level 5, doesn't. Step 38 asks
    // for level 1 only and still doesn't lead, and 39 has no step at all.
    for (auto [index, leads] : {std::pair{1, true}, {2, false}, {37, true}, {38, false}, {39, false}}) {
        guide->setNewbieGuideIndex(index);
        EXPECT_EQ(GameApi::IsTheNewGuide(), leads) << index;
    }
    EXPECT_FALSE(GameApi::IsTheNewGuide("unknown"));
}

TEST_F(Guide, PromptsComeOnceForEachFeature) {
    // The settings remember which prompts were seen, perhaps since an earlier test, so both
    // records are cleared before the first prompt is asked for.
    for (const char* seen : {"Finalshijiguide_Record", "Finaljimouguide_Record"})
        settings::setBool(seen, false);
    EXPECT_TRUE(GameApi::tryShowGuidePromt(GUIDE_PROMT_MARKET));
    run(0.5);
    tap({30, 30});
    run(0.5);
    EXPECT_FALSE(isOpen("GuidePromtLayer"));
    // The market's prompt has been seen and closed, so it is refused now, while the one for the
    // ruses has a record of its own and still comes.
    EXPECT_FALSE(GameApi::tryShowGuidePromt(GUIDE_PROMT_MARKET));
    EXPECT_TRUE(GameApi::tryShowGuidePromt(GUIDE_PROMT_RUSES));
    EXPECT_TRUE(settings::getBool("Finaljimouguide_Record"));
}
