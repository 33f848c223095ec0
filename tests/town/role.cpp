/*
 * Walks through the role's screen and the changes of head and name that start from it. Taps lead
 * from screen to screen, the requests they cause are read back, and answers are made up here,
 * refusals first. What counts is which screen is open after each step and whether the role has
 * changed. Answers that come after their screen has closed are tried too.
 */
#include "core/GameApi.h"
#include "data/TextRows.h"
#include "engine/ui/EditBox.h"
#include "engine/ui/ScrollView.h"
#include "msg/KqMGetRandomName.pb.h"
#include "msg/KqMModify.pb.h"
#include "msg/KqMSelectInitGeneral.pb.h"
#include "town_stage.h"

using namespace engine;

namespace {

class RoleScreens : public TownStage {
  protected:
    // Every test starts with the role's screen open. The pauses after this tap and in press() give
    // the screens time to change.
    RoleScreens() {
        enter();
        tap("ImageView_HeadBg");
        run(0.3);
    }
    void press(const char* button) {
        tap(button);
        run(0.3);
    }
    // The name field must be on screen: without it the cast gives null and the call crashes.
    void type(const char* name) { dynamic_cast<EditBox*>(find("EditBox_Name"))->setText(name); }
    // Name and gold are filled in for refusals too, so a refusal that was wrongly applied would
    // show in the role.
    void answerRename(int status) {
        RespModifyRoleNameMsg answer;
        answer.set_status(static_cast<RespModifyRoleNameMsg::Status>(status));
        answer.set_rolename("趙子龍");
        answer.set_surplusgold(1180);
        tell("ReqModifyRoleNameMsg", answer);
        run(0.3);
    }
    VRole& role() { return *player->GetRole(); }
};

}  // namespace

TEST_F(RoleScreens, AnotherHead) {
    press("Button_Change_Head");
    EXPECT_FALSE(isOpen("NewRoleLayer"));
    ASSERT_TRUE(isOpen("NewChangeHeadLayer"));
    // Read before the tap, while the item is sure to be there; the tag is the general's id that
    // the request must carry.
    const int chosen = find("NewChangeHeadItem_3")->tag();
    tap("NewChangeHeadItem_3");
    const auto request = sent<ReqModifyRoleIconMsg>();
    EXPECT_EQ(request.generalid(), chosen);

    RespModifyRoleIconMsg answer;
    answer.set_status(RespModifyRoleIconMsg::FAILED_GENERAL_NULL);
    tell("ReqModifyRoleIconMsg", answer);
    EXPECT_EQ(tip(), GameApi::GetString(1038));
    // Still the icon that townReply() gave.
    EXPECT_EQ(role().roleiconid(), 1);
    ASSERT_TRUE(isOpen("NewChangeHeadLayer"));

    answer.set_status(RespModifyRoleIconMsg::SUCC);
    tell("ReqModifyRoleIconMsg", answer);
    EXPECT_EQ(role().roleiconid(), chosen);
    run(0.5);
    EXPECT_TRUE(isOpen("NewRoleLayer"));
    tell("ReqModifyRoleIconMsg", answer);  // nobody asks any more
}

TEST_F(RoleScreens, AnotherName) {
    press("Button_Change_Name");
    EXPECT_EQ(textOf("EditBox_Name"), "漢中王");
    const std::string forbidden = CLoadXml::GetXml()->GetDirtyWord(1)->data2;
    // Refused without leaving the screen: the name the role already has, an empty one, and one
    // with a forbidden word. The "a" in front shows that the word is found inside a longer name as
    // well.
    for (auto [name, text] :
         {std::pair<std::string, int>("漢中王", 1041), {"", 1040}, {"a" + forbidden, 811}}) {
        type(name.c_str());
        press("Button_Ok");
        EXPECT_EQ(tip(), GameApi::GetString(text));
        EXPECT_FALSE(isOpen("NewChangeNameAskLayer"));
    }
    tap("Button_Random");
    ASSERT_TRUE(isAsked("ReqGetRandomNameMsg"));
    RespGetRandomNameMsg proposal;
    proposal.set_randname("常山子龍");
    tell("ReqGetRandomNameMsg", proposal);
    press("Button_Ok");
    EXPECT_FALSE(isOpen("NewChangeNameLayer"));
    ASSERT_TRUE(isOpen("NewChangeNameAskLayer"));
    tell("ReqGetRandomNameMsg", proposal);  // its screen has closed

    // This Button_Ok belongs to the question, not to the screen where the name was typed.
    press("Button_Ok");
    const auto request = sent<ReqModifyRoleNameMsg>();
    EXPECT_EQ(request.rolename(), "常山子龍");
    answerRename(3);
    EXPECT_EQ(tip(), GameApi::GetString(1041));
    answerRename(7);
    EXPECT_TRUE(isOpen("NewPrivilegeTipLayer"));
    player->GetRegisterLayer("NewPrivilegeTipLayer")->removeFromParent();
    EXPECT_EQ(role().name(), "漢中王");
    ASSERT_TRUE(isOpen("NewChangeNameAskLayer"));

    // The answer's name differs from the requested 常山子龍, so the checks below show that the
    // server's word is what gets kept.
    answerRename(1);
    EXPECT_FALSE(isOpen("NewChangeNameAskLayer"));
    ASSERT_TRUE(isOpen("NewRoleLayer"));
    EXPECT_EQ(engine::text(player->GetRegisterLayer("NewRoleLayer"), "Label_Name"), "趙子龍");
    EXPECT_EQ(textOf("Label_Name0"), "趙子龍");
    EXPECT_EQ(role().gold(), 1180);
}

// However the player leaves a change, the role's screen comes back, once.
TEST_F(RoleScreens, CancellingLeadsBack) {
    press("Button_Change_Name");
    press("Button_Cancel");
    ASSERT_TRUE(isOpen("NewRoleLayer"));
    press("Button_Change_Name");
    type("趙子龍");
    press("Button_Ok");
    press("Button_Cancel");
    ASSERT_TRUE(isOpen("NewRoleLayer"));
    EXPECT_FALSE(isOpen("NewChangeNameLayer"));
    press("Button_Change_Name");
    type("關雲長");
    press("Button_Ok");
    ASSERT_TRUE(isOpen("NewChangeNameAskLayer"));
    role().set_name("關雲長");  // its answer was lost with the line, and the whole role has come again
    // No answer is delivered here: the question closes by itself once the role bears the name that
    // was asked for.
    run(0.5);
    ASSERT_TRUE(isOpen("NewRoleLayer"));
    press("Button_Change_Head");
    press("Button_Close");
    ASSERT_TRUE(isOpen("NewRoleLayer"));
    press("Button_Close");
    EXPECT_FALSE(isOpen("NewRoleLayer"));
    answerRename(1);  // a late one still counts
    EXPECT_EQ(role().name(), "趙子龍");
}
