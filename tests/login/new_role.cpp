// From the first name to the first battle.
#include "battle/FlightMSG.h"
#include "core/net/MessageCmd.h"
#include "data/TextRows.h"
#include "login/GameCutScene.h"
#include "login/RoleChangeScreen.h"
#include "login_stage.h"
#include "msg/KqMModify.pb.h"
#include "msg/KqMRoleRecoverEnergy.pb.h"
#include "msg/KqMSelectInitGeneral.pb.h"
#include "ProtocolMsg/Codec.h"
#include "vo/KqVRole.pb.h"

using namespace engine;

namespace {

using Lines = std::vector<std::string>;

// The helpers build on one another: enter leads to the zone, enterAndName to the name box,
// chooseName to the generals, makeRole to the story. A failed ASSERT_TRUE in a helper leaves just
// that helper and the test goes on, so of several failures the first one reported is the one to
// look at.
class NewRole : public LoginStage {
  protected:
    // An account without a role, let into a zone.
    void enter() {
        scene()->AddAcountManagerLayer();
        run(0.3);
        tap("Button_OneKey");
        ASSERT_TRUE(opens("FinalLoginEnterLayer"));
        run(0.3);
        tap("Button_ClickEnterGame");
    }
    void enterAndName() {
        enter();
        ASSERT_TRUE(opens("FinalLoginNameLayer"));
        // The layer opens before its edit box is there. The box waits for the server's random
        // name, as the first test shows by holding that answer, so waiting for the layer alone
        // would be too early for typing.
        ASSERT_TRUE(comes([] { return find("EditBox_UserName"); }));
        run(0.3);
    }
    void chooseName(const std::string& name) {
        type("EditBox_UserName", name);
        tap("Button_Okay");
        ASSERT_TRUE(opens("FinalLoginInitGenLayer"));
        run(0.3);
    }
    void makeRole() {
        enterAndName();
        chooseName("新主公");
        // Button_Sure can't be touched until a general has been picked, so the picture comes
        // first.
        tap("ImageView_Center");
        tap("Button_Sure");
        ASSERT_TRUE(comes([] { return find("GameCutScene"); }));
    }
};

}  // namespace

TEST_F(NewRole, GetsANameThatTheServerTakes) {
    enter();
    // The hold has to reach the server before the name layer asks for a name, hence its place
    // between the tap on the zone and the wait for the layer.
    server.order("on ReqGetRandomNameMsg hold");
    ASSERT_TRUE(opens("FinalLoginNameLayer"));
    run(0.5);
    EXPECT_FALSE(find("EditBox_UserName"));
    // The request may still be on its way, so the release is repeated until the server confirms
    // it.
    ASSERT_TRUE(comes([&] { return server.tryOrder("release ReqGetRandomNameMsg") == "ok"; }));
    ASSERT_TRUE(comes([] { return find("EditBox_UserName"); }));
    std::string first = text("EditBox_UserName");
    EXPECT_NE(first, "");
    // A draw may bring the same name once more, so the button is tapped until the text differs.
    // While ComLoadingLayer is open no further tap is made.
    ASSERT_TRUE(comes([&] {
        if (!isOpen("ComLoadingLayer")) tap("Button_Random");
        return text("EditBox_UserName") != first;
    }));
    settle();

    // Tips stay on the screen for a while and tips() is compared with exactly one line, so the
    // earlier ones must have gone before the next is provoked.
    run(4);
    // An empty name, one with an improper word and one with a space inside; no status is ordered
    // from the server for them.
    const std::pair<const char*, const char*> refused[] = {
        {"", "請輸入名號"}, {"我是笨蛋嗎", "名號中含有不當字詞"}, {"張 三", "名號中含有不可用的字"}};
    for (auto& [name, tip] : refused) {
        type("EditBox_UserName", name);
        tap("Button_Okay");
        settle();
        EXPECT_EQ(tips(), Lines{tip});
        run(4);
    }
    const std::pair<int, const char*> statuses[] = {
        {2, "名號不可為空"}, {3, "此名號已有人使用"}, {5, "名號須為二至七個字"}, {6, "名號中含有不當字詞"}};
    // Typed once and kept through the refusals: the last tap on Button_Okay sends the same name
    // and gets it accepted, since an ordered status holds for one request.
    type("EditBox_UserName", "張三");
    for (auto& [status, tip] : statuses) {
        server.order("on ReqSelectRoleNameMsg status " + std::to_string(status));
        tap("Button_Okay");
        settle();
        EXPECT_EQ(tips(), Lines{tip});
        run(4);
    }
    // Two taps in a row must still end in a single step to the generals.
    tap("Button_Okay", 2);
    ASSERT_TRUE(opens("FinalLoginInitGenLayer"));
    EXPECT_FALSE(isOpen("FinalLoginNameLayer"));
    EXPECT_EQ(GamePlayer::GetPlayer()->pendingInitGeneral()->name(), "張三");
}

// The server's answer decides where the player goes: statuses 2 and 3 leave him with the generals,
// 4 sends him back to the name, 5 back to the zone entry, and success leads to the story.
TEST_F(NewRole, ChoosesItsFirstGeneral) {
    enterAndName();
    chooseName("張三");
    EXPECT_FALSE(inspect::isTouchable(*find("Button_Sure")));
    tap("ImageView_Left");
    EXPECT_TRUE(find("ImageView_Left_Bound"));
    // Picking another general has to move the frame, so the left one loses it when the right one
    // gets it.
    tap("ImageView_Right");
    run(0.2);
    EXPECT_TRUE(find("ImageView_Right_Bound"));
    EXPECT_FALSE(find("ImageView_Left_Bound"));

    // Refused this way, the choice of the right general stays: Button_Sure is tapped again each
    // time without a new pick.
    for (int status : {2, 3}) {
        server.order("on ReqSelectInitGeneralMsg status " + std::to_string(status));
        tap("Button_Sure");
        settle();
        ASSERT_TRUE(isOpen("FinalLoginInitGenLayer"));
    }
    // The name turns out to be wrong: another one, and the choice anew.
    server.order("on ReqSelectInitGeneralMsg status 4");
    tap("Button_Sure");
    ASSERT_TRUE(opens("FinalLoginNameLayer"));
    EXPECT_FALSE(isOpen("FinalLoginInitGenLayer"));
    ASSERT_TRUE(comes([] { return find("EditBox_UserName"); }));
    run(0.3);
    chooseName("李四");
    tap("ImageView_Left");
    // The login is worth nothing any more: back to the zone, and through all of it again.
    server.order("on ReqSelectInitGeneralMsg status 5");
    tap("Button_Sure");
    ASSERT_TRUE(opens("FinalLoginEnterLayer"));
    run(0.3);
    tap("Button_ClickEnterGame");
    ASSERT_TRUE(opens("FinalLoginNameLayer"));
    ASSERT_TRUE(comes([] { return find("EditBox_UserName"); }));
    run(0.3);
    chooseName("王五");
    tap("ImageView_Left");
    tap("Button_Sure", 2);
    ASSERT_TRUE(comes([] { return find("GameCutScene"); }));
    EXPECT_EQ(GamePlayer::GetPlayer()->m_iSceneKind, SceneKind::cutScene);
    // Ordering a role makes one where there is none, so this error proves that the choice above
    // has made it on the server.
    EXPECT_EQ(server.tryOrder("role"), "error there is one");
}

// The connection is cut when the role is already made but the answer hasn't come. The client can't
// know that, so the player confirms again, hears that he has a role here, and enters with it
// through the zone entry.
TEST_F(NewRole, MadeWithoutAnAnswerEntersAllTheSame) {
    enterAndName();
    chooseName("張三");
    tap("ImageView_Left");
    server.order("on ReqSelectInitGeneralMsg cut");
    // The tips are compared as a whole further down, so those of the naming must not be among
    // them.
    run(3);  // earlier tips have gone
    tap("Button_Sure");
    ASSERT_TRUE(opens("NewOfflineErrorLayer"));
    run(0.3);
    tap("NewOfflineErrorLayer/Button_Ok");
    settle();
    EXPECT_FALSE(isOpen("NewOfflineErrorLayer"));
    EXPECT_EQ(tips(), Lines{"連接失敗，請檢查網絡"});  // and no login that could not be resumed
    run(4);
    tap("Button_Sure");
    ASSERT_TRUE(opens("FinalLoginEnterLayer"));
    EXPECT_EQ(tips(), Lines{"此區已有您的角色"});
    run(0.3);
    tap("Button_ClickEnterGame");
    EXPECT_TRUE(opens("FinalMainLayer"));
}

// The battle mode is the witness: it must stay as set while the story runs and turn to
// BATTLE_OPENING when the story is over, whether by itself or by a touch.
TEST_F(NewRole, SeesTheStoryToItsEndOrToATouch) {
    FlightMSG* battle = FlightMSG::getFlightMSGIndance();
    for (bool touched : {true, false}) {
        // Set anew in each round, because the round before has left BATTLE_OPENING behind, which
        // would hide a change that never came.
        battle->battleMode = BATTLE_HURDLE;
        GamePlayer::GetPlayer()->pendingInitGeneral()->set_generalid(1);
        director::replaceScene(GameCutScene::scene());
        // Untouched, the story must still run after 10 seconds and be gone after 14. Touched after
        // half a second, it has to be gone a tenth later.
        run(touched ? 0.5 : 10);
        EXPECT_EQ(battle->battleMode, BATTLE_HURDLE);
        if (touched) touch(*find("GameCutScene"), 2);
        run(touched ? 0.1 : 4);
        EXPECT_EQ(battle->battleMode, BATTLE_OPENING);
        EXPECT_FALSE(find("GameCutScene"));
    }
}

// ---- A role that is there

namespace {

// Takes the place of a screen that has asked for a change. It is made under that screen's name and
// counts the calls to RespChange, so a test can tell which of the two was told.
class Asker : public Screen, public RoleChangeScreen {
  public:
    explicit Asker(const char* name) : Screen(name, Covers::nothing) {}
    void RespChange() override { ++changes; }
    int changes = 0;
};

template <class Reply>
void receive(const char* request, const Reply& reply) {
    // Looks up the number that belongs to the request's name and hands the encoded reply to the
    // handler directly, without a connection. Request and reply type aren't checked against each
    // other, so the caller must pair them rightly.
    MessageCmd::GetCmd()->HandleManager(CLoadXml::GetXml()->GetMsgCmdByReq(request)->data1, encode(reply));
}

}  // namespace

TEST_F(NewRole, TakesANewNameAndHeadFromTheServer) {
    auto name = make<Asker>("NewChangeNameAskLayer"), head = make<Asker>("NewChangeHeadLayer");
    scene()->addChild(name);
    scene()->addChild(head);
    VRole* role = GamePlayer::GetPlayer()->GetRole();
    role->set_name("舊名");
    role->set_gold(150);

    RespModifyRoleNameMsg renamed;
    renamed.set_rolename("新名");
    renamed.set_surplusgold(50);
    // The refused reply already carries the new name and the lower gold, so taking them over
    // without a look at the status would show.
    renamed.set_status(RespModifyRoleNameMsg::FAILED_NAME_EXIST);
    receive("ReqModifyRoleNameMsg", renamed);
    EXPECT_EQ(role->name(), "舊名");
    EXPECT_EQ(tips(), Lines{"此名號已有人使用"});
    renamed.set_status(RespModifyRoleNameMsg::SUCC);
    receive("ReqModifyRoleNameMsg", renamed);
    receive("ReqModifyRoleNameMsg", RespModifyRoleNameMsg());  // what it leaves out stays
    EXPECT_EQ(role->name(), "新名");
    EXPECT_EQ(role->gold(), 50);
    // Three replies have come, but the screen hears of two.
    EXPECT_EQ(name->changes, 2);

    RespModifyRoleIconMsg icon;
    icon.set_status(RespModifyRoleIconMsg::FAILED_GENERAL_NULL);
    receive("ReqModifyRoleIconMsg", icon);
    EXPECT_EQ(head->changes, 0);
    icon.set_status(RespModifyRoleIconMsg::SUCC);
    receive("ReqModifyRoleIconMsg", icon);
    EXPECT_EQ(head->changes, 1);
}

TEST_F(NewRole, HearsOfItsEnergyAtAnyTime) {
    RespRoleRecoverEnergyMsg reply;
    reply.set_roleenergy(41);
    reply.set_laverecoverenergytime(120);
    constexpr int energyPush = 3013;
    // Handed over by its number, with no request before it, as the server may send it unasked.
    MessageCmd::GetCmd()->HandleManager(energyPush, encode(reply));
    EXPECT_EQ(GamePlayer::GetPlayer()->GetRole()->energy(), 41);
    // The reply says how many seconds are left, the player keeps the moment when they are over:
    // 120 seconds told at game time 1000 become 1120.
    EXPECT_EQ(GamePlayer::GetPlayer()->m_iEnergyRecoverDue, GamePlayer::GameTime() + 120);
}
