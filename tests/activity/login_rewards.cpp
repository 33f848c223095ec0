/*
 * Covers the rewards for logging in on successive days and the card that is turned at login.
 * `open` brings up the list by way of the town's popups and answers it with chosen states, `claim`
 * touches the button of one day, and `stateOf` reads back what a row shows. The player's main
 * state is followed as well, since closing the list has to end the chain of popups. The two kinds
 * of answer differ: the list sends new totals, the card sends amounts to add.
 */
#include "engine/ui/ScrollView.h"
#include "generals/GeneralManager.h"
#include "msg/KqMContinueLogin.pb.h"
#include "msg/KqMLoginReward.pb.h"
#include "town/town_stage.h"

using namespace engine;

namespace {

// The order matters twice: these numbers are sent as the state of a day, and `stateOf` uses them
// as positions in its array of marks.
enum { waits, taken, ahead };

class LoginRewards : public TownStage {
  protected:
    // Has to be set before the town is entered, since `open` counts on the popups that follow from
    // it.
    LoginRewards() { player->m_iMainState = MainState::popupsToCome; }
    // The first days are taken, the next ones wait, the rest is ahead.
    void open(int takenDays, int waitingDays) {
        // Only the first call in a test goes through the town's entry and its activity popup;
        // later calls ask for the list directly.
        if (FinalMainLayer::getInstance()) {
            FinalMainLayer::getInstance()->ReqContinuousLogin();
        } else {
            enter();
            tap("Button_Activity_Close");
            run(0.3);
        }
        ASSERT_TRUE(isAsked("ReqOpenContinueLoginUIMsg"));
        RespOpenContinueLoginUIMsg answer;
        answer.set_status(RespOpenContinueLoginUIMsg::OPEN_SUCC);
        for (int day = 9; day > 0; --day) {  // more than there are, and in any order
            VContinueLogin& entry = *answer.add_vcontinuelogins();
            entry.set_days(day);
            // With 2 taken and 1 waiting, days 1 and 2 are taken, day 3 waits and the rest are
            // ahead.
            entry.set_state(day <= takenDays ? taken : day <= takenDays + waitingDays ? waits : ahead);
        }
        tell("ReqOpenContinueLoginUIMsg", answer);
        run(0.5);
    }
    // Ends every reply still awaited with a server error. The loop relies on `answered` lowering
    // the count.
    static void answerAll() {
        MessageUtil* line = MessageUtil::getInstance();
        while (line->awaitedReplies() > 0) line->answered(MSG_DATA::serverError);
    }
    static Node* row(int day) {
        return director::runningScene()->find("NewContinuousLoginItem_" + std::to_string(day));
    }
    // Exactly one mark should be enabled. Two of them fail the test here, and none gives -1, which
    // matches no state.
    static int stateOf(int day) {
        const char* marks[] = {"Button_Get", "ImageView_Have_Got", "ImageView_Not_Reach"};
        int state = -1;
        for (int i = 0; i < 3; ++i) {
            if (!row(day)->find(marks[i])->isEnabled()) continue;
            EXPECT_EQ(state, -1) << "two marks on day " << day;
            state = i;
        }
        return state;
    }
    // Every row has a `Button_Get`, so the button is looked up within its row and touched by
    // position, 20 units in from its corner. The row therefore has to be in view.
    void claim(int day) {
        const Rect button = dynamic_cast<Widget*>(row(day)->find("Button_Get"))->worldBounds();
        touch::began(0, {button.x + 20, button.y + 20});
        touch::ended(0, {button.x + 20, button.y + 20});
        const auto request = sent<ReqRecContinueLoginMsg>();
        EXPECT_EQ(request.days(), day);
    }
};

}  // namespace

TEST_F(LoginRewards, ShowEachDayAndTheOneThatWaits) {
    const struct {
        int taken, waiting;
        // Follows the first day that waits: day 3 gives 0.25, day 5 gives 0.75, and days 6 and 7
        // both rest at the end.
        float scrolled;  // of the way to the end
    } cases[] = {{0, 2, 0}, {2, 1, 0.25f}, {4, 1, 0.75f}, {5, 1, 1}, {6, 1, 1}};
    for (auto [done, waiting, scrolled] : cases) {
        SCOPED_TRACE(done);
        open(done, waiting);
        for (int day = 1; day <= 7; ++day) {
            EXPECT_EQ(stateOf(day), day <= done ? taken : day <= done + waiting ? waits : ahead);
        }
        auto list = dynamic_cast<ScrollView*>(find("ScrollView_List"));
        const float way = list->innerSize().height - list->size().height;
        // The inner position runs from minus `way` at the top to 0 at the end. With a way of 400,
        // a position of -300 gives 0.25.
        EXPECT_NEAR(1 + list->innerPosition().y / way, scrolled, 0.01f);
        EXPECT_EQ(player->m_iMainState, MainState::loginRewardsAsked);

        answerAll();
        tap("Button_Close");
        run(0.5);
        EXPECT_FALSE(isOpen("NewContinuousLoginLayer"));
        EXPECT_EQ(player->m_iMainState, MainState::popupsDone);
    }
}

TEST_F(LoginRewards, AClaimedDayIsPaidOnce) {
    open(0, 2);
    RespRecContinueLoginMsg answer;
    // After either refusal the day must still wait, so that it can be claimed again. The first one
    // is silent, the second shows a general tip.
    for (auto [status, tipText] : {std::pair{RespRecContinueLoginMsg::REC_FALED_CANNOT_REC, ""},
                                   {RespRecContinueLoginMsg::REC_FALED_BAG_FULL, "出了點差錯，請稍後再試"}}) {
        claim(1);
        answer.set_status(status);
        tell("ReqRecContinueLoginMsg", answer);
        EXPECT_EQ(tip(), tipText);
        EXPECT_EQ(stateOf(1), waits);
        EXPECT_EQ(player->GetRole()->coin(), reply.role().coin());
    }
    claim(1);
    answer.set_status(RespRecContinueLoginMsg::REC_SUCC);
    // A new total despite its name: the role has to hold exactly 500 afterwards, not 500 more.
    answer.set_countcoin(500);
    answer.set_countgold(20);
    answer.mutable_vitem()->set_pos(900);
    answer.mutable_vitem()->set_itemid(30001);
    answer.mutable_vitem()->set_num(5);
    answer.mutable_vgensoul()->set_genid(48);
    answer.mutable_vgensoul()->set_num(11);
    tell("ReqRecContinueLoginMsg", answer);
    EXPECT_EQ(stateOf(1), taken);
    EXPECT_EQ(stateOf(2), waits);
    EXPECT_EQ(player->GetRole()->coin(), 500);
    EXPECT_EQ(player->GetRole()->gold(), 20);
    EXPECT_EQ(GameBagManager::getIndance()->getOneItemToBag(900, false)->num(), 5);
    EXPECT_EQ(GeneralManager::getInstance()->GetGenSoul(48)->num(), 11);

    claim(2);
    // Raised along with a refusal, to show that the row changes to taken while the purse stays at
    // 500. The same 700 counts once the status is a success.
    answer.set_countcoin(700);
    answer.set_status(RespRecContinueLoginMsg::REC_FALED_ALREADY);
    tell("ReqRecContinueLoginMsg", answer);
    EXPECT_EQ(stateOf(2), taken) << "an earlier answer was lost with the line";
    EXPECT_EQ(player->GetRole()->coin(), 500);
    answer.set_status(RespRecContinueLoginMsg::REC_SUCC);
    player->GetRegisterLayer("NewContinuousLoginLayer")
        ->removeFromParent();  // given, although the list has closed
    tell("ReqRecContinueLoginMsg", answer);
    EXPECT_EQ(player->GetRole()->coin(), 700);
    run(0.1);
    answerAll();
    run(0.1);
    EXPECT_EQ(player->m_iMainState, MainState::popupsDone);
}

TEST_F(LoginRewards, ATurnedCardAddsWhatItShows) {
    enter();
    // A live reference, whereas gold and coin are copied on the next line to keep the values from
    // before.
    VRole& role = *player->GetRole();
    const int gold = role.gold(), coin = role.coin();
    RespLoginReward card;
    card.set_rewardgold(5);
    card.set_rewardcoin(70);
    card.mutable_rewarditem()->set_pos(901);
    card.mutable_rewarditem()->set_itemid(30001);
    card.mutable_rewarditem()->set_num(2);
    card.set_rewarditemnum(2);
    card.set_status(RespLoginReward::SUCC_SEND_TO_MAIL);
    tell("ReqLoginReward", card);
    EXPECT_FALSE(GameBagManager::getIndance()->getOneItemToBag(901, false));
    card.set_status(RespLoginReward::SUCC);
    tell("ReqLoginReward", card);
    EXPECT_TRUE(GameBagManager::getIndance()->getOneItemToBag(901, false));
    card.set_status(RespLoginReward::HAS_NOT_CARDID);
    tell("ReqLoginReward", card);
    // Three answers came but two pay, so 2 times 5 gold and 2 times 70 coin are added. Sending to
    // the mail withholds only the item, while a missing card adds nothing.
    EXPECT_EQ(role.gold(), gold + 10);
    EXPECT_EQ(role.coin(), coin + 140);
}
