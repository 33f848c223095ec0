/*
 * Tests the row of fifty boxes: what a round shows, what each kind of prize does, refusals, the
 * reset and answers that come late. open() enters the town if need be, calls up the boxes and
 * answers with a round; a test then taps Button_Open, finds the request with asksToOpen() and
 * replies with opened(), filled up by add(). Stacks, keys and gold in the replies are totals, so
 * the bag and the role take them over as they are.
 */
#include "core/GameApi.h"
#include "data/ItemRows.h"
#include "engine/ui/Label.h"
#include "engine/ui/ScrollView.h"
#include "generals/GeneralManager.h"
#include "msg/KqMCityBox.pb.h"
#include "town_stage.h"

using namespace engine;

namespace {

constexpr int key = 50001, keyStack = 500;

class Boxes : public TownStage {
  protected:
    // As the server tells it when the building is tapped.
    void open(int left, int opened, int keys = 5, int resets = 2) {
        // A test may open several rounds, and the town is entered for the first of them alone.
        if (!FinalMainLayer::getInstance()) enter();
        FinalMainLayer::getInstance()->OnBox();
        // A failed ASSERT ends open() here, not the test that called it.
        ASSERT_TRUE(isAsked("ReqOpenUIMsg"));
        RespOpenUIMsg round;
        round.set_boxnum(left);
        round.set_counttime(opened);
        round.set_keynum(keys);
        round.set_surplusresettime(resets);
        tell("ReqOpenUIMsg", round);
        run(0.3);
    }
    void close() {
        tap("Button_Close");
        run(0.3);
        EXPECT_FALSE(isOpen("NewBoxLayer"));
    }
    bool asksToOpen(int spendGold) {
        ReqRecieveBoxMsg request;
        // isAsked() comes first, and lastBody is read only when the request was there.
        return isAsked("ReqRecieveBoxMsg") && decode(request, lastBody) && request.spendgold() == spendGold;
    }
    // The prize of a row of the table: 4 is three things, 5 five souls.
    static RespRecieveBosMsg opened(int left, int count, int row) {
        RespRecieveBosMsg answer;
        answer.set_surplusbox(left);
        answer.set_counttime(count);
        answer.set_rewardexcelid(row);
        // Unless a test changes them, 77 gold and 4 keys are what is left afterwards.
        answer.set_surplusgold(77);
        answer.mutable_surpluskey()->set_itemid(key);
        answer.mutable_surpluskey()->set_pos(keyStack);
        answer.mutable_surpluskey()->set_num(4);
        return answer;
    }
    static void add(RespRecieveBosMsg& answer, int item, int position, int total) {
        VItem& stack = *answer.add_vitem();
        stack.set_itemid(item);
        stack.set_pos(position);
        stack.set_num(total);
    }
    static bool shows(const char* name) { return find(name)->isVisible(); }
    static int itemsOf(int id) { return GameBagManager::getIndance()->getItemTotalNumById(id); }
};

}  // namespace

TEST_F(Boxes, ShowTheRoundAndWhatIsAhead) {
    // Here before counts the boxes up to the next tenth one, 9 - opened % 10, so it is 9 at the
    // start and 0 after 9. The keys grow by one with each ten, opened / 10 + 1: after 10 a box
    // costs 2, after 49 it costs 5. At 50 this would be 6, and it stays at 5.
    const struct {
        int left, opened, resets;
        const char *hint, *before, *keys;
        int shownPrize;  // the first rare one of the next tenth box
    } rounds[] = {{50, 0, 2, "ImageView_GetItemTip", "9", "1", 30061},
                  {41, 9, 2, "ImageView_WillGet", "0", "1", 30061},
                  {40, 10, 0, "ImageView_GetItemTip", "9", "2", 50020},
                  {1, 49, 1, "ImageView_WillGet", "0", "5", 40202},
                  {0, 50, 1, "ImageView_AllOpenTips", "9", "5", 40202}};
    for (const auto& round : rounds) {
        SCOPED_TRACE(round.opened);
        open(round.left, round.opened, 5, round.resets);
        for (const char* hint : {"ImageView_GetItemTip", "ImageView_WillGet", "ImageView_AllOpenTips"}) {
            EXPECT_EQ(shows(hint), std::string(hint) == round.hint) << hint;
        }
        EXPECT_EQ(textOf("LabelAtlas_LeftTimes"), round.before);
        EXPECT_EQ(textOf("Label_KeysWaste"), round.keys);
        EXPECT_EQ(textOf("Label_Box"), itostr(round.left) + "/50");
        EXPECT_EQ(find("Button_Reset")->isTouchEnabled(), round.resets > 0);

        // The next box lies in view.
        auto strip = dynamic_cast<ScrollView*>(find("ScrollView_BoxDisplay"));
        // Tags run from 0 to 49. With no box left, 50 - 0 would be past the end, so the last one
        // is looked at, which is then open.
        const int next = std::min(50 - round.left, 49);
        Node* box = strip->childWithTag(next);
        EXPECT_EQ(box->find("ImageView_Open")->isVisible(), round.left == 0);
        const Rect area = strip->worldBounds(), place = box->worldBounds();
        EXPECT_GE(place.x, area.x);
        // The 0.1 allows for the rounding of floats.
        EXPECT_LE(place.x + place.width, area.x + area.width + 0.1f);

        Widget* prize = dynamic_cast<Widget*>(find("ScrollView_ItemDisplay")->children().front().get());
        const Rect there = prize->worldBounds();
        // Touched by position, 40 in from the corner, as the item is found by its place in the
        // list and not by name.
        touch::began(0, {there.x + 40, there.y + 40});
        touch::ended(0, {there.x + 40, there.y + 40});
        ASSERT_TRUE(isOpen("NewEquipTipLayer"));
        EXPECT_EQ(textOf("Label_EquipName"),
                  GameBagManager::getIndance()->getOneVItemData(round.shownPrize)->name);
        player->GetRegisterLayer("NewEquipTipLayer")->removeFromParent();
        close();
    }
}

// Whatever was inside, the player gets it once and can go on.
TEST_F(Boxes, OpenWithEveryKindOfPrize) {
    enum Inside { item, souls, twoStacks, both, nothing, unknownRow };
    open(50, 0);
    int left = 50;
    for (Inside inside : {item, souls, twoStacks, both, nothing, unknownRow}) {
        SCOPED_TRACE(inside);
        tap("Button_Open");
        ASSERT_TRUE(asksToOpen(0));
        --left;
        // Row 999 stands for a prize the table does not know; the player still has to be able to
        // go on.
        const int row = inside == souls ? 5 : inside == unknownRow ? 999 : 1;
        RespRecieveBosMsg answer = opened(left, 50 - left, row);
        const int things = itemsOf(30001);
        if (inside == item || inside == both || inside == unknownRow) add(answer, 30001, 900, things + 3);
        if (inside == twoStacks) {
            add(answer, 30001, 901, 99);
            add(answer, 30001, 902, 1);
        }
        if (inside == souls || inside == both) {
            VGenSoul& soul = *answer.add_gensoul();
            soul.set_genid(45);
            // 41 with souls and 43 with both: the totals differ, so the second booking is seen as
            // well.
            soul.set_num(40 + inside);
        }
        if (inside == nothing) answer.clear_surpluskey();  // that was the last one
        tell("ReqRecieveBoxMsg", answer);
        EXPECT_EQ(textOf("Label_Key"), inside == nothing ? "0" : "4");
        EXPECT_EQ(GameBagManager::getIndance()->getOneItemToBag(keyStack, false)->num(), 4);
        EXPECT_EQ(player->GetRole()->gold(), 77);
        if (inside == souls || inside == both) {
            EXPECT_EQ(GeneralManager::getInstance()->soulCount(45), 40 + inside);
        }
        run(1.3);
        tap("Button_Open");
        tap("Button_Close");
        EXPECT_TRUE(asked().empty()) << "the prize is in front of everything";
        // The text names 3 things in both cases, though the two stacks hold 99 and 1: it tells the
        // prize, not the totals.
        if (inside == item || inside == twoStacks) {
            EXPECT_EQ(tip(), GameApi::GetString(756, "養氣丹", 3));
        }
        run(2.2);
        auto strip = dynamic_cast<ScrollView*>(find("ScrollView_BoxDisplay"));
        // With 49 left, box 0 is the one just opened and box 1 the next.
        EXPECT_TRUE(strip->childWithTag(49 - left)->find("ImageView_Open")->isVisible());
        EXPECT_FALSE(strip->childWithTag(50 - left)->find("ImageView_Open")->isVisible());
        EXPECT_EQ(textOf("Label_Box"), itostr(left) + "/50");
    }
    close();
}

TEST_F(Boxes, RefusalsChangeNothing) {
    open(40, 10, 1);
    const int gold = player->GetRole()->gold();
    const auto refuse = [&](int status) {
        tap("Button_Open");
        ASSERT_TRUE(asksToOpen(0));
        // The refusal carries 39 boxes left and 11 opened as if it had worked; the label must
        // still read 40/50 in the end.
        RespRecieveBosMsg answer = opened(39, 11, 1);
        answer.set_status(static_cast<RespRecieveBosMsg::Status>(status));
        tell("ReqRecieveBoxMsg", answer);
    };
    for (auto [status, text] : {std::pair(2, 824), {4, 1001}, {5, 1000}}) {
        refuse(status);
        EXPECT_EQ(tip(), GameApi::GetString(text));
    }
    // Keys are short: one of two is there, gold pays for the other.
    refuse(3);
    ASSERT_TRUE(isOpen("NewBoxNeedKeyLayer"));
    const int price = strtoi(CLoadXml::GetXml()->GetGlobalVariablesConfigt("MainTownbox_key_price"));
    EXPECT_EQ(textOf("Label_69"), itostr(price));
    run(0.3);
    tap("Button_Confirm");
    EXPECT_TRUE(asksToOpen(1));
    // The loading is ended without a reply to the paid request, so boxes and gold have to stay as
    // they were.
    ComLoadingLayer::RespNetworking(0);
    run(0.3);
    EXPECT_EQ(textOf("Label_Box"), "40/50");
    EXPECT_EQ(player->GetRole()->gold(), gold);
    close();

    open(0, 50);
    tap("Button_Open");
    EXPECT_TRUE(asked().empty());
    EXPECT_EQ(tip(), GameApi::GetString(1360));
}

TEST_F(Boxes, BeginAnew) {
    open(3, 47);
    tap("Button_Reset");
    run(0.3);
    tap("Button_Cancel");
    run(0.3);
    EXPECT_TRUE(asked().empty());
    // The refusal comes first, since after the success the button can no longer be tapped.
    for (bool refused : {true, false}) {
        tap("Button_Reset");
        run(0.3);
        tap("Button_Confirm");
        EXPECT_TRUE(isAsked("ReqResetCountBoxMsg"));
        run(0.3);
        RespResetCountBoxMsg answer;
        if (refused) answer.set_status(RespResetCountBoxMsg::RESET_FAILD_TIME_FULL);
        tell("ReqResetCountBoxMsg", answer);
        EXPECT_EQ(textOf("Label_Box"), refused ? "3/50" : "50/50");
        if (refused) {
            EXPECT_EQ(tip(), GameApi::GetString(1348));
        }
    }
    EXPECT_FALSE(find("NewBoxItem_0")->find("ImageView_Open")->isVisible());
    EXPECT_FALSE(find("Button_Reset")->isTouchEnabled()) << "that was the last time";
}

// The server has opened the box, though nobody looks any more.
TEST_F(Boxes, PrizesArriveAfterTheScreenHasClosed) {
    open(50, 0);
    tap("Button_Open");
    player->GetRegisterLayer("NewBoxLayer")->removeFromParent();
    RespRecieveBosMsg answer = opened(49, 1, 1);
    add(answer, 30001, 900, 8);
    tell("ReqRecieveBoxMsg", answer);
    EXPECT_EQ(GameBagManager::getIndance()->getOneItemToBag(900, false)->num(), 8);
    EXPECT_EQ(player->GetRole()->gold(), 77);
    // Without the screen a lack of keys must not ask for gold, and a reset has nothing to renew.
    answer.set_status(RespRecieveBosMsg::REC_FAILED_KEY_NOTENOUGH);
    tell("ReqRecieveBoxMsg", answer);
    tell("ReqResetCountBoxMsg", RespResetCountBoxMsg());
    EXPECT_FALSE(isOpen("NewBoxNeedKeyLayer"));
    // Gives anything left behind by the closed screen time to go off; nothing is checked after it.
    run(3);
}
