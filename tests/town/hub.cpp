/*
 * Plays through the town screen as a player would and checks what shows and what is sent to the
 * server: popups on entering, level gates, guide steps, map, button row, header and energy. A case
 * enters the town with enter(), changes the shared player, role or guide, lets time pass with
 * run(), and then looks at widgets by name, at tip() or at asked(). Calling asked() without using
 * the result empties the list of requests, so that the next call reports just what came since.
 * ComLoadingLayer::RespNetworking(0) ends the wait for an answer before the next tap or pass of a
 * loop.
 */
#include <functional>

#include "arena/NewBattleLayer.h"
#include "battle/StartBattle.h"
#include "core/GameApi.h"
#include "core/guide/NewGuideManager.h"
#include "core/guide/SecondGuideLayer_2.h"
#include "core/NewDateAndTimeUtil.h"
#include "core/NewKickoffErrorLayer.h"
#include "engine/ui/Button.h"
#include "engine/ui/LoadingBar.h"
#include "engine/ui/Panel.h"
#include "engine/ui/ScrollView.h"
#include "main/NewTownLayer.h"
#include "main/StatusBar.h"
#include "msg/KqMActivity.pb.h"
#include "msg/KqMChatSend.pb.h"
#include "msg/KqMContinueLogin.pb.h"
#include "tower/beasts/NewFourMatrix.h"
#include "town_stage.h"
#include "vo/KqVGenInfo.pb.h"
#include "vo/KqVGenPos.pb.h"
#include "vo/KqVGuild.pb.h"

using namespace engine;

namespace {

class Hub : public TownStage {
  protected:
    // Gives a reference into the player's own role, so a setter changes what the town reads. The
    // town takes it up as time passes, which is why a run() follows before widgets are checked.
    VRole& role() { return *player->GetRole(); }
    // Takes the number from the game's configuration, so the level tests follow the configured
    // gates and need no change when a gate moves.
    static int setting(const std::string& name) {
        return strtoi(CLoadXml::GetXml()->GetGlobalVariablesConfigt(name));
    }
};

}  // namespace

// The popup was open before the town was there, and has to outlive the scene that it opened in.
TEST_F(Hub, WhoWasLoggedOutOnTheWayToTheTownIsTold) {
    // Finding the popup isn't enough: it could still exist while hanging in a scene that has been
    // replaced, where nobody would see it.
    auto isTold = [] {
        auto popup = findScreen<NewKickoffErrorLayer>();
        return popup && popup->standsInRunningScene();
    };
    // An empty scene runs first, so that the popup is created outside the town and the change of
    // scene in enter() really takes place under it.
    director::replaceScene(Scene::create());
    run(0.1);
    NewKickoffErrorLayer::create();
    ASSERT_TRUE(enter());
    EXPECT_TRUE(isTold());
    tap("Button_General");
    EXPECT_FALSE(isOpen("FinalGeneralLayer")) << "the popup covers the town";

    // No battle is played here. The scene kind is set by hand because comeBack() is the way back
    // from a battle, and it takes the player through the loading screen again.
    player->m_iSceneKind = SceneKind::battle;
    Town::comeBack();
    run(3);
    EXPECT_TRUE(isOpen("GameLoading") && isTold()) << "there is no line that the town could ask on";
    // Closing the popup stands for the new login. The loading screen, held up until then, has to
    // go on to the town by itself.
    findScreen<NewKickoffErrorLayer>()->OnClose();  // logged in again
    run(2);
    EXPECT_TRUE(isOpen("FinalMainLayer"));
}

// A request for it that was sent twice is answered twice.
TEST_F(Hub, ABattleThatHasBegunGoesOn) {
    enter();
    // The second request comes 0.1 s after the first, while the change of scene may still be under
    // way. The full second after it gives the battle time to open.
    for (double seconds : {0.1, 1.}) {
        GameApi::ReplaceNewBattleScene(false);
        run(seconds);
    }
    EXPECT_TRUE(isOpen("FlightScene"));
    // The mode serves as a mark: had startBattle() below been let through, BATTLE_ARENA would have
    // taken the place of BATTLE_HURDLE.
    FlightMSG::getFlightMSGIndance()->battleMode = BATTLE_HURDLE;
    // Both sides get one general, so an empty army can't be the reason that the second battle
    // doesn't start.
    FlightMSG::List<VGenInfo> army;
    army.Add();
    startBattle(BATTLE_ARENA, army, army, {}, {});
    run(1);
    EXPECT_TRUE(isOpen("FlightScene"));
    EXPECT_EQ(FlightMSG::getFlightMSGIndance()->battleMode, BATTLE_HURDLE) << "it ends as what it is";
    EXPECT_FALSE(isOpen("FinalMainLayer"));
}

// They lie under the boss's hall when it was the first to be opened.
TEST_F(Hub, LoginRewardsThatABattleTookAwayComeAgain) {
    enter();
    // In this state the question for login rewards is out and its answer hasn't been dealt with. A
    // battle that starts now loses the popup, so the way back has to ask again.
    player->m_iMainState = MainState::loginRewardsAsked;
    asked();
    // The numbers are the requests expected after each return: one after the first, as the state
    // was left at loginRewardsAsked, and none after the second, as the end of the first pass sets
    // popupsDone.
    for (int rewards : {1, 0}) {
        GameApi::ReplaceNewBattleScene(false);
        player->m_iSceneKind = SceneKind::battle;
        Town::comeBack();
        run(3);
        ASSERT_TRUE(isOpen("FinalMainLayer"));
        const std::vector<std::string> requests = asked();
        EXPECT_EQ(std::ranges::count(requests, "ReqOpenContinueLoginUIMsg"), rewards);
        player->m_iMainState = MainState::popupsDone;  // the player has closed them
    }
}

// Whatever becomes of the question for login rewards, the guide starts.
TEST_F(Hub, PopupsAfterEnteringComeToTheirEnd) {
    // What happens to the question: answered without a day to claim, answered with an error, cut
    // off with the connection, not asked at all for a new role, or answered while the bulletin
    // stays out.
    enum Fate { noUnclaimedDay, serverError, lineLost, newRole, noNews };
    for (Fate fate : {noUnclaimedDay, serverError, lineLost, newRole, noNews}) {
        SCOPED_TRACE(fate);
        player->m_iMainState = MainState::popupsToCome;
        player->m_bNewRole = fate == newRole;
        // Index 0 puts the guide at its start, so there is a guide that can open once the popups
        // are through.
        reply.set_newbieguideindex(0);
        player->RespEnterGame(reply);
        run(0.5);
        // A new role skips both the activity screen and the login rewards. For others the activity
        // screen comes first, and closing it moves the state from activityOpen to
        // loginRewardsAsked.
        if (fate != newRole) {
            EXPECT_EQ(player->m_iMainState, MainState::activityOpen);
            tell("ReqActivityListMsg", RespActivityListMsg());
            tap("Button_Activity_Close");
            run(0.3);
        }
        const std::vector<std::string> requests = asked();
        // The bulletin is asked for in every case, also for a new role, and exactly once.
        EXPECT_EQ(std::ranges::count(requests, "ReqOnlineServiceBulletinMsg"), 1);
        EXPECT_EQ(std::ranges::count(requests, "ReqOpenContinueLoginUIMsg"), fate == newRole ? 0 : 1);
        if (fate != newRole) {
            EXPECT_EQ(player->m_iMainState, MainState::loginRewardsAsked);
            // While the question is out the guide has to wait, or it would cover the popup that
            // may still come.
            EXPECT_FALSE(isOpen("SecondGuideLayer_2"));
        }
        if (fate != noNews) tell("ReqOnlineServiceBulletinMsg", VRole());
        if (fate == noUnclaimedDay || fate == noNews) {
            RespOpenContinueLoginUIMsg claimed;
            // The answer reports success but names no day, so there is no reward to show and the
            // popups have to move on without a screen.
            claimed.set_status(RespOpenContinueLoginUIMsg::OPEN_SUCC);
            tell("ReqOpenContinueLoginUIMsg", claimed);
        } else if (fate == serverError) {
            MessageUtil::getInstance()->answered(MSG_DATA::serverError);
        } else if (fate == lineLost) {
            MessageUtil::getInstance()->close();
        }
        ComLoadingLayer::RespNetworking(0);
        // With the bulletin unanswered, the popups get another 21 seconds, and the answer about
        // the gifts in between. They must reach popupsDone even so, or the guide would be held up
        // for good.
        if (fate == noNews) {
            run(1);
            tell("ReqOpenGaveGrainMsg", VRole());
            run(20);
        }
        run(0.1);
        EXPECT_EQ(player->m_iMainState, MainState::popupsDone);
        run(1);
        ComLoadingLayer::RespNetworking(0);  // the friends' gifts
        run(1);
        // A lost connection ends the popups like the other fates do, but the player then sees the
        // offline message instead of the guide.
        EXPECT_TRUE(isOpen(fate == lineLost ? "NewOfflineErrorLayer" : "SecondGuideLayer_2"));

        // The next fate needs a fresh start: lineLost has closed the connection, and two more
        // fates come after it. So the scene is reset, the handler started and the connection made
        // anew.
        director::reset();
        CMessageHandler::getInstance()->start();
        MessageUtil::getInstance()->conn("127.0.0.1", server.port);
        server.answer();
    }
}

TEST_F(Hub, FeaturesOpenAtTheirLevel) {
    FinalMainLayer* hub = enter();
    // Each row names a handler, the setting that holds its level and, where there is one, the
    // button that looks closed below that level. Rows without a button leave plate null and skip
    // the opacity checks.
    const struct {
        void (FinalMainLayer::*entry)();
        const char* gate;
        const char* plate = nullptr;
    } gates[] = {
        {&FinalMainLayer::onBtnTask, "Task_turned_rating", "Button_Task"},
        {&FinalMainLayer::OnStrong, "Strengthen_the_open_grade", "Button_Strong"},
        {&FinalMainLayer::OnActive, "Open_daily_rating", "Button_Active"},
        {&FinalMainLayer::OnTrainingHall, "Training_field_open_grade", "Button_Training_Hall"},
        {&FinalMainLayer::OnTreasure, "Cornucopia_opened_rating"},
        {&FinalMainLayer::OnGuild, "Legion_turned_rating"},
        {&FinalMainLayer::OnAthletic, "athletic_role_level_limit"},
        {&FinalMainLayer::OnKoming, "Ming_help_open_the_grade"},
        {&FinalMainLayer::OnAltar, "Grade_four_images_open_array"},
        {&FinalMainLayer::OnBox, "MainTownbox_open_level"},
        {&FinalMainLayer::OnTower, "ExquisiteTower_open_grade"},
    };
    for (const auto& [entry, gate, plate] : gates) {
        SCOPED_TRACE(gate);
        const std::string refusal = GameApi::GetString(1031, setting(gate));
        // Tests both sides of the gate: if the setting were 20, level 19 must be refused with a
        // tip that names 20, and level 20 must not be.
        role().set_level(setting(gate) - 1);
        run(0.1);
        if (plate) {
            EXPECT_LT(find(plate)->opacity(), 255) << "looks closed";
        }
        asked();
        // A screen opened by the handler would be a new child of the hub, so an unchanged count
        // together with no request means that the refusal did nothing but show its tip.
        const size_t children = hub->children().size();
        (hub->*entry)();
        EXPECT_EQ(tip(), refusal);
        EXPECT_TRUE(asked().empty());
        EXPECT_EQ(hub->children().size(), children);

        role().set_level(setting(gate));
        // The wait matters, as tip() would otherwise still return the old refusal and the check
        // after the second call would fail.
        run(4);  // the tip has gone
        if (plate) {
            EXPECT_EQ(find(plate)->opacity(), 255);
        }
        (hub->*entry)();
        EXPECT_NE(tip(), refusal);
        ComLoadingLayer::RespNetworking(0);
    }
}

TEST_F(Hub, ABuildingThatRefusesLooksClosed) {
    // The entries of gated and frames belong together by index: onGuild goes with Panel_Frame_4,
    // onBox with Panel_Frame_13. A new building has to be added to both at the same place.
    void (NewTownLayer::*const gated[])() = {&NewTownLayer::onGuild,  &NewTownLayer::onArena,
                                             &NewTownLayer::onKoming, &NewTownLayer::onAltar,
                                             &NewTownLayer::OnTower,  &NewTownLayer::onBox};
    const char* frames[] = {"Panel_Frame_4", "Panel_Frame_7",  "Panel_Frame_8",
                            "Panel_Frame_9", "Panel_Frame_12", "Panel_Frame_13"};
    FinalMainLayer* hub = enter();
    auto town = findScreen<NewTownLayer>("NewTownLayer");
    const size_t screens = hub->children().size();
    // Index 0 is set when a building opened and index 1 when one refused. The check at the end
    // makes sure that the chosen levels brought about both, as otherwise the comparison would have
    // tested one side alone.
    bool seen[2] = {};
    for (int level : {4, 20, 100}) {
        role().set_level(level);
        for (size_t i = 0; i < std::size(gated); ++i) {
            SCOPED_TRACE(std::string(frames[i]) + " at " + std::to_string(level));
            run(4);  // the last refusal has gone
            std::invoke(gated[i], town);
            const bool refused = !tip().empty();
            seen[refused] = true;
            // The look has to agree with the behaviour both ways: dimmed when the building
            // refuses, full opacity when it opens.
            EXPECT_EQ(engine::widget(find(frames[i]), "Button_Img")->opacity() < 255, refused);
            while (hub->children().size() > screens) hub->children().back()->removeFromParent();
            ComLoadingLayer::RespNetworking(0);
        }
    }
    EXPECT_TRUE(seen[0] && seen[1]);
}

TEST_F(Hub, EveryWayLeadsSomewhere) {
    // The level goes into the reply before enter(), so the role already has it when the town is
    // built, and no level gate turns a way into a refusal.
    reply.mutable_role()->set_level(100);
    FinalMainLayer* hub = enter();
    void (FinalMainLayer::*const ways[])() = {&FinalMainLayer::OnRuseSkillLayerOpen,
                                              &FinalMainLayer::OnMail,
                                              &FinalMainLayer::OnSignIn,
                                              &FinalMainLayer::onBtnTask,
                                              &FinalMainLayer::OnStrong,
                                              &FinalMainLayer::OnActive,
                                              &FinalMainLayer::OnGeneral,
                                              &FinalMainLayer::OnTrainingHall,
                                              &FinalMainLayer::OnBackpack,
                                              &FinalMainLayer::OnAchievement,
                                              &FinalMainLayer::OnConversion,
                                              &FinalMainLayer::OnRoleInfo,
                                              &FinalMainLayer::OnChangeHead,
                                              &FinalMainLayer::OnChangeName,
                                              &FinalMainLayer::OnSetting,
                                              &FinalMainLayer::OnTreasure,
                                              &FinalMainLayer::OnPay,
                                              &FinalMainLayer::OnBuyEnargy,
                                              &FinalMainLayer::OnFriend,
                                              &FinalMainLayer::OnBillBoard,
                                              &FinalMainLayer::OnRecruit,
                                              &FinalMainLayer::OnGuild,
                                              &FinalMainLayer::OnMarket,
                                              &FinalMainLayer::OnAthletic,
                                              &FinalMainLayer::OnKoming,
                                              &FinalMainLayer::OnAltar,
                                              &FinalMainLayer::OnLucky,
                                              &FinalMainLayer::OnTower,
                                              &FinalMainLayer::OnBox,
                                              &FinalMainLayer::OnTreasureTip,
                                              &FinalMainLayer::OnPrivilegeTip,
                                              &FinalMainLayer::OnLoginReward,
                                              &FinalMainLayer::OnStone,
                                              &FinalMainLayer::OnSpirit,
                                              &FinalMainLayer::OnActivity};
    int number = 0;
    for (auto way : ways) {
        // Pointers to members print nothing useful, so a failure is traced by its place in the
        // list, counted from 0.
        SCOPED_TRACE(number++);
        asked();
        const size_t screens = hub->children().size();
        (hub->*way)();
        EXPECT_EQ(tip(), "");
        // Some ways open their screen at once, others first ask the server. Either counts, but a
        // way that does neither leads nowhere.
        EXPECT_TRUE(hub->children().size() > screens || !asked().empty());
        while (hub->children().size() > screens) hub->children().back()->removeFromParent();
        ComLoadingLayer::RespNetworking(0);
    }
}

TEST_F(Hub, ButtonsEndTheirStepOfTheGuide) {
    reply.set_newbieguideindex(0);
    FinalMainLayer* hub = enter();
    auto guide = NewGuideManager::getNewGuideManager();
    // The first entry spells out std::pair because the element type of the list is deduced from
    // it; the braces after it have no type of their own.
    for (auto [control, key] : {std::pair("Panel_Frame_3", "Click_pub"),
                                {"Button_General", "Open_generals1"},
                                {"Panel_Frame_6", "Click_campaign1"},
                                {"Button_RuseSkill", "Open_RoleSkill"}}) {
        SCOPED_TRACE(control);
        const int step = guide->getGuildIdForKey(key);
        guide->setNewbieGuideIndex(step);
        // The rest lasts two seconds, so 2.1 is just enough. With a shorter wait the tap on a
        // building below would be lost and the step would stay.
        run(2.1);  // buildings rest after a screen has opened
        ASSERT_TRUE(isOpen("SecondGuideLayer_2"));
        EXPECT_FALSE(hub->statusBar()->getStatusBarLayer()->isTouchOn());
        // Keys with "Click" point at buildings on the map, which must not scroll away from under
        // the guide. The "Open" keys here belong to buttons outside it, so the map may still
        // scroll.
        EXPECT_EQ(
            dynamic_cast<ScrollView*>(find("ScrollView_TownList"))->direction(),
            std::string(key).starts_with("Click") ? ScrollDirection::none : ScrollDirection::horizontal);
        tap("Button_Pay");
        EXPECT_EQ(guide->getNewbieGuideIndex(), step) << "all else is covered";
        // Taken while the guide is open. The loop that clears up uses >= and so goes one below
        // this count, unlike the loops in the other tests, which stop at a count taken before.
        const size_t open = hub->children().size();
        tap(control);
        EXPECT_EQ(guide->getNewbieGuideIndex(), step + 1);
        while (hub->children().size() >= open) hub->children().back()->removeFromParent();
        ComLoadingLayer::RespNetworking(0);
    }
    // Where it points comes back into view.
    guide->finish();
    ComLoadingLayer::RespNetworking(0);
    // Folds the row of buttons and moves the map to its left end, so that the targets of the next
    // two steps are out of sight when the guide turns to them.
    tap("Button_Rotation");
    dynamic_cast<ScrollView*>(find("ScrollView_TownList"))->scrollToLeft();
    run(2.1);
    for (const char* key : {"Open_achievement", "Battle_guide"}) {
        guide->setNewbieGuideIndex(guide->getGuildIdForKey(key));
        run(1.1);
        EXPECT_TRUE(isOpen("SecondGuideLayer_2")) << key;
        GameApi::removeGuide();
        ComLoadingLayer::RespNetworking(0);
    }
    guide->finish();
    run(0.1);
    EXPECT_FALSE(isOpen("SecondGuideLayer_2"));
    EXPECT_TRUE(hub->statusBar()->getStatusBarLayer()->isTouchOn());
}

TEST_F(Hub, TheGuideLeadsToNobodyWhoIsRecruitedAlready) {
    enter();  // with all generals
    auto guide = NewGuideManager::getNewGuideManager();
    // This step would lead the player to recruit somebody the role already has. It can't be done,
    // so the guide has to move on by itself to Click_campaign2, or it would be stuck.
    guide->setNewbieGuideIndex(guide->getGuildIdForKey("Open_generals2"));
    run(0.1);
    EXPECT_EQ(guide->getNewbieGuideIndex(), guide->getGuildIdForKey("Click_campaign2"));
}

// The guide may lead to any of their controls, and all others are covered.
TEST_F(Hub, ArenaAndAltarEndAStepOfTheGuide) {
    FinalMainLayer* hub = enter();
    // A step made by hand and used for both screens, so the test doesn't hang on which steps the
    // guide really has there.
    GuideData step;
    step.data1 = 12;
    step.data2 = "guide_ruse_close.json";
    // The lambdas capture nothing and so convert to plain function pointers. Each screen is
    // created only when its turn comes, right before it is added to the hub.
    const std::pair<const char*, Ref<Node> (*)()> screens[] = {
        {"NewBattleLayer", [] { return Ref<Node>(NewBattleLayer::create()); }},
        {"NewFourMatrix", [] { return Ref<Node>(NewFourMatrix::create()); }}};
    for (auto [name, create] : screens) {
        hub->addChild(create(), FinalMainLayer::featureZ);
        SecondGuideLayer_2::TryDoNewGuide(step, false);
        run(1.1);
        ASSERT_TRUE(isOpen("SecondGuideLayer_2"));
        tap("Button_Close");
        run(0.1);
        EXPECT_FALSE(isOpen("SecondGuideLayer_2")) << name;
        ComLoadingLayer::RespNetworking(0);  // the server has heard of the step
    }
}

TEST_F(Hub, ABuildingOpensWhenTheFingerLeavesItThere) {
    FinalMainLayer* hub = enter();
    // At level 1 the altar refuses, and its tip is the sign that a tap has got through. An empty
    // tip means that the tap was ignored.
    role().set_level(1);
    const std::string refusal = GameApi::GetString(1031, setting("Grade_four_images_open_array"));
    const Vec2 altar = middleOf("Panel_Frame_9"), beside{altar.x, altar.y - 200};
    Node* ring = find("Panel_Frame_9")->find("ImageView_Frame");

    // Pressing lights the ring. Lifting the finger 200 below the middle must put it out again
    // without opening anything, so a player can still change their mind.
    touch::began(0, altar);
    EXPECT_TRUE(ring->isVisible());
    touch::moved(0, beside);
    touch::ended(0, beside);
    EXPECT_FALSE(ring->isVisible());
    EXPECT_EQ(tip(), "");

    // Any new child of the hub makes the buildings rest for two seconds. The second one comes 1.9
    // s after the first, so the rest ends at 3.9 s: the tap at 3.8 s is ignored, the one at 4.0 s
    // counts.
    hub->addChild(Node::create());
    tap("Panel_Frame_9");
    run(1.9);
    hub->addChild(Node::create());  // begins the two seconds anew
    run(1.9);
    tap("Panel_Frame_9");
    EXPECT_EQ(tip(), "");
    run(0.2);
    tap("Panel_Frame_9");
    EXPECT_EQ(tip(), refusal);
    EXPECT_FALSE(ring->isVisible());
}

TEST_F(Hub, TheMapScrollsWithTheFarLandBehind) {
    enter();
    auto near = dynamic_cast<ScrollView*>(find("ScrollView_TownList"));
    auto far = dynamic_cast<ScrollView*>(find("ScrollView_Far"));
    ASSERT_TRUE(near && far);
    near->scrollToRight();
    run(0.1);
    // The far layer is at its right end when the right edges meet. If the view were 1280 wide and
    // the content 2000, its position would be 1280 - 2000 = -720.
    EXPECT_EQ(far->innerPosition().x, far->size().width - far->innerSize().width);
    near->scrollToLeft();
    run(0.1);
    EXPECT_EQ(far->innerPosition().x, 0);

    Node* plate = find("Panel_Frame_13")->find("Button_Title");
    EXPECT_TRUE(plate->isVisible());
    // One level below its gate the building loses its title altogether.
    role().set_level(setting("MainTownbox_open_level") - 1);
    run(0.1);
    EXPECT_FALSE(plate->isVisible());
}

TEST_F(Hub, BuildingsBesideTheDesignAreaOpenToo) {
    // Comes before enter(), so that the town is laid out for the wide surface from the start.
    Application::surfaceChanged(1600, 720);
    enter();
    const Vec2 spring = middleOf("Panel_Frame_11");
    // The surface leaves a margin of 160 at each side, 1600 - 2 * 160 = 1280 being the design
    // width. An x below 160 shows that the building really lies in the left margin.
    EXPECT_LT(spring.x, 160);
    run(0.04);
    tap("Panel_Frame_11");
    // The click sound is the sign that the touch arrived; exactly one sound also means that it
    // arrived once.
    EXPECT_EQ(audio::effectsStarted(), std::vector<std::string>{"sounds/MouseClick.mp3"});
}

TEST_F(Hub, BuildingsStayWhereTheGuidePointsWhenTheSurfaceChanges) {
    enter();
    const Vec2 pub = middleOf("Panel_Frame_3");
    Application::surfaceChanged(1600, 720);
    run(0.1);
    // The design area moves right by the new margin of 160, and the building must move with it and
    // not be laid out anew, or the guide would point beside it.
    EXPECT_EQ(middleOf("Panel_Frame_3"), pub + Vec2(160, 0));
}

TEST_F(Hub, TheRowOfButtonsFolds) {
    enter();
    Widget* bag = find("Button_Backpack");
    const Vec2 home = bag->position();
    tap("Button_Rotation");
    // If this tap counted, the row would unfold again and the bag would be visible after the half
    // second.
    tap("Button_Rotation");  // lost: they are on their way
    run(0.5);
    EXPECT_FALSE(bag->isVisible());
    EXPECT_EQ(bag->position(), find("Button_Rotation")->position());
    tap("Button_Rotation");
    // In the middle of the way back the buttons must not take touches yet; 0.5 s after the tap
    // they are home and do.
    run(0.2);
    EXPECT_FALSE(bag->isTouchEnabled());
    run(0.3);
    EXPECT_TRUE(bag->isVisible() && bag->isTouchEnabled());
    EXPECT_EQ(bag->position(), home);
}

TEST_F(Hub, TheHeaderShowsTheRole) {
    enter();
    EXPECT_EQ(textOf("Label_Name4"), "漢中王");
    auto bar = dynamic_cast<LoadingBar*>(find("LoadingBar_Exp"));
    // Whole percent, rounded down and capped: 2 of 3 gives 66, 4 of 3 gives 100. A next of 0 must
    // not be divided by; it counts as 0 without experience and as 100 with some.
    const struct {
        int exp, next;
        float percent;
    } levels[] = {{0, 0, 0}, {620, 1000, 62}, {5, 0, 100}, {2, 3, 66}, {4, 3, 100}};
    for (auto [exp, next, percent] : levels) {
        role().set_exp(exp);
        role().set_nextuplevelexp(next);
        run(0.1);
        EXPECT_EQ(bar->percent(), percent) << exp << " of " << next;
    }
    role().set_viplevel(0);
    run(0.1);
    EXPECT_FALSE(find("ImageView_VIP")->isVisible());
    role().set_viplevel(12);
    run(0.1);
    EXPECT_TRUE(find("ImageView_VIP")->isVisible());
    EXPECT_EQ(textOf("LabelAtlas_VIPLevel"), "12");

    role().set_roleiconid(999);  // no such general
    // Nothing is checked afterwards: the call has to come back without failing when no general has
    // that id.
    FinalMainLayer::getInstance()->UpdateHeadAndName();
}

TEST_F(Hub, EnergyComesBack) {
    enter();
    const auto setEnergy = [&](int energy, int secondsToNext) {
        role().set_energy(energy);
        // The due time is a point in game time, not a duration. A negative secondsToNext therefore
        // means that the next point of energy has been due for that long.
        player->m_iEnergyRecoverDue = GamePlayer::GameTime() + secondsToNext;
        run(0.04);
    };
    // A point takes 300 s. At 50 of 60 the first comes in 100 s and the other nine take 9 * 300 =
    // 2700 s, together 2800 s or 00:46:40. At 59 both times are the same, and at 60 both are zero.
    const struct {
        int energy, seconds;
        const char *next, *all;
    } tips[] = {{59, 100, "00:01:40", "00:01:40"},
                {50, 100, "00:01:40", "00:46:40"},
                {60, 100, "00:00:00", "00:00:00"}};
    for (auto [energy, seconds, next, all] : tips) {
        setEnergy(energy, seconds);
        touch::began(0, middleOf("Panel_3"));
        EXPECT_TRUE(find("ImageView_Tips")->isVisible());
        EXPECT_EQ(textOf("Label_NextRecoverTime0"), next);
        EXPECT_EQ(textOf("Label_RecoverAllTime0"), all);
        EXPECT_EQ(find("Label_NextRecoverTime0")->isEnabled(), energy < 60);
        touch::ended(0, middleOf("Panel_3"));
        EXPECT_FALSE(find("ImageView_Tips")->isVisible());
    }
    // One point was due 650 s ago and two more followed at 350 s and 50 s ago, which makes 53.
    setEnergy(50, -650);  // a battle took a while
    run(0.2);
    EXPECT_EQ(role().energy(), 53);
    EXPECT_EQ(engine::text(find("Panel_3"), "Label_Coin0"), "53 / 60");

    // While energy is full the due time has to be moved along. If it stayed 5000 s in the past,
    // the drop to 54 would be filled up again at once.
    setEnergy(60, -5000);
    run(0.1);
    role().set_energy(54);
    run(1);
    EXPECT_EQ(role().energy(), 54) << "the time with all energy there gives nothing back";
}

// Nothing in the town leads to these, but they are there for who calls them.
TEST_F(Hub, TheTownsOwnControlsCanBeTakenAway) {
    FinalMainLayer* hub = enter();
    hub->MakeLeftTopImgItemDisabled();
    tap("Button_Mail");
    EXPECT_FALSE(isOpen("NewEmailLayer"));
    auto panel = Panel::create();
    // Sets the tag by which OnPanel() chooses its way and returns the first request that follows,
    // or an empty string. The result is a string of its own, so it outlives the local list.
    const auto goes = [&](int tag) {
        panel->setTag(tag);
        asked();
        hub->OnPanel(panel);
        const std::vector<std::string> requests = asked();
        ComLoadingLayer::RespNetworking(0);
        return requests.empty() ? "" : requests.front();
    };
    // High enough for the treasure bowl, so that the empty result below comes from the disabled
    // controls and not from a level gate. The same call succeeds once they are enabled.
    role().set_level(60);
    EXPECT_EQ(goes(1), "") << "the treasure bowl goes with them";
    hub->MakeLeftTopImgItemEnabled();
    EXPECT_EQ(goes(1), "ReqTreasureBowlRemainMsg");
    EXPECT_EQ(goes(2), "ReqShowRechargeInfoMsg");
    EXPECT_EQ(goes(3), "");
    EXPECT_EQ(goes(4), "ReqFriendViewMsg");
    EXPECT_TRUE(isOpen("NewFriendLayer"));

    player->m_bIsAppTest = true;  // reads the notices from the pack
    hub->OnBulletin();
    // Set back at once, as the flag sits on the shared player and would change what later calls
    // do.
    player->m_bIsAppTest = false;
    EXPECT_TRUE(isOpen("NewGamePlacard"));
    hub->RefreshQueueToChatItemList(std::vector<RespChatSendMsg>(30));
    hub->removeTown();
    run(0.5);
    EXPECT_FALSE(isOpen("NewTownLayer"));
}
