/*
 * Drives the backpack by taps and made-up replies, through its pages, its sales and its uses. A
 * test opens the bag, chooses a cell and taps a button; sent() or asked() then shows what was
 * requested, and tell() hands back a reply. Its effects are read from the screen, from the counts
 * in the bag and from the role. The last test runs twice, with the screen open and with it closed
 * before the first reply.
 */
#include "items/bag/NewBackpackLayer.h"

#include <limits>

#include "data/GeneralRows.h"
#include "engine/ui/EditBox.h"
#include "engine/ui/PageView.h"
#include "items/bag/ItemUse.h"
#include "items_stage.h"
#include "msg/KqMAddBagGird.pb.h"
#include "msg/KqMItemOpenGift.pb.h"
#include "msg/KqMItemSell.pb.h"
#include "msg/KqMItemSortBag.pb.h"
#include "msg/KqMItemUseSpecial.pb.h"

using namespace engine;

namespace {

class Bag : public ItemsStage {
  protected:
    void open() {
        FinalMainLayer::getInstance()->OnBackpack();
        run(1.5);  // the first page is full
    }
    void choose(int position) {
        // The position in the bag is also the number in the name of its cell.
        tap(("Item_" + itostr(position)).c_str());
        run(0);
    }
    void closeBag() { GamePlayer::GetPlayer()->GetRegisterLayer("NewBackpackLayer")->removeFromParent(); }
    // Null when no stack is chosen, as after the chosen one is used up. The screen itself must be
    // open.
    static const VItem* chosen() { return findScreen<NewBackpackLayer>()->chosenStack(); }
    // One of the stack is used; the answer is still to come.
    void useOne(int position) {
        choose(position);
        tap("Button_use");
        EXPECT_EQ(sent<ReqItemSpecialUseMsg>().bagpos(), position);
    }
    // The first argument is what remains of the stack, not what was used. The role is the present
    // one with only its coin changed, so the reply alters nothing else in it.
    RespItemSpecialUseMsg used(int left, int coin) {
        RespItemSpecialUseMsg answer;
        answer.set_num(left);
        answer.set_usenum(1);
        *answer.mutable_role() = role();
        answer.mutable_role()->set_coin(coin);
        return answer;
    }
};

}  // namespace

TEST_F(Bag, ShowsWhatIsOwned) {
    open();
    // Nothing has been tapped yet: opening the bag chooses a stack by itself.
    EXPECT_EQ(chosen()->itemid(), banknote);
    EXPECT_EQ(textOf("Label_price"), GameApi::GetString(108));  // can't be sold
    EXPECT_FALSE(find("Item_7")->isTouchEnabled());

    choose(5);
    EXPECT_EQ(textOf("Label_ItemName"), "青龍刀  +4");
    // The 4 is the same as the +4 in the name, since the price depends on it too.
    EXPECT_EQ(textOf("Label_price"), itostr(CLoadXml::GetXml()->getEquipPrice(5, 4)));
    EXPECT_FALSE(find("Button_use")->isVisible());
    findScreen<NewBackpackLayer>()->onBackpack();
    EXPECT_EQ(chosen()->itemid(), lance) << "this tab is open already";

    tap("Button_Material");
    run(0.5);
    EXPECT_EQ(chosen()->itemid(), copper);
    findScreen<NewBackpackLayer>()->onBackpack();
    run(0.5);
    // Coming back from the other tab chooses the banknote again; the lance chosen before is not
    // remembered.
    EXPECT_EQ(chosen()->itemid(), banknote);

    // A count of 0 takes the chosen stack away while the screen is open. Nothing is chosen in its
    // place, the panel is disabled, and sorting can still be asked for.
    GameBagManager::getIndance()->setItemNumToBag(1, 0, false);
    run(0.1);
    EXPECT_FALSE(chosen());
    EXPECT_FALSE(find("Panel_Info")->isEnabled());
    tap("Button_settle");
    EXPECT_TRUE(isAsked("ReqItemSortBagMsg"));
}

TEST_F(Bag, FillsAPageWhenThePlayerTurnsToIt) {
    open();
    // A page has 15 cells, and only the first page is filled on opening. Pages are counted from 0,
    // so page 2 is the third and ends with cell 3 * 15 = 45.
    EXPECT_TRUE(find("Item_15"));
    EXPECT_FALSE(find("Item_16"));
    find("Panel_item")->find<PageView>("Panel_item")->scrollToPage(2);
    run(3);
    // Stops the test if the page is not filled, because the lines below use its cells without a
    // check.
    ASSERT_TRUE(find("Item_45"));
    EXPECT_FALSE(find("Item_46"));
    // Forty cells are open, so 41 is the first with a lock.
    EXPECT_FALSE(find("Item_40")->find("ImageView_LockBag")->isVisible());
    EXPECT_TRUE(find("Item_41")->find("ImageView_LockBag")->isVisible());

    tap("Item_41");
    run(0.3);
    tap("Button_Determine");
    EXPECT_TRUE(isAsked("ReqAddBagGirdMsg"));
    RespAddBagGirdMsg more;
    more.set_num(45);
    // This is the gold that is left, not the price: the role has exactly 1260 afterwards.
    more.set_surplusmoney(1260);
    tell("ReqAddBagGirdMsg", more);
    run(0.5);
    EXPECT_FALSE(find("Item_41")->find("ImageView_LockBag")->isVisible());
    EXPECT_EQ(role().gold(), 1260);
}

TEST_F(Bag, OpensWhateverItsSize) {
    // Even the smallest and the largest int must give a bag that opens with its first stack
    // chosen. The sizes are set before opening, and the screen is closed at the end of each round
    // so that the next one builds it anew.
    for (int cells : {std::numeric_limits<int>::min(), 0, std::numeric_limits<int>::max()}) {
        GameBagManager::getIndance()->setMaxBagPosNum(cells);
        GameBagManager::getIndance()->setOpenBagPosNum(cells);
        open();
        EXPECT_EQ(chosen()->itemid(), banknote);
        tap("Button_close");
        run(0.5);
    }
}

// ---- Selling

TEST_F(Bag, SellsThePlainAtOnceAndAsksAboutThePrecious) {
    open();
    choose(6);  // three keys of the lowest quality
    tap("Button_sell");
    const auto keys = sent<ReqItemSellMsg>();
    EXPECT_EQ(keys.num(), 1);
    EXPECT_EQ(keys.bagtype(), 1);
    ComLoadingLayer::RespNetworking(0);

    choose(5);
    tap("Button_sell");
    run(0.3);
    // The lance is precious, so the first tap only opens a question; the request goes out with
    // Button_Ok.
    EXPECT_TRUE(asked().empty());
    tap("Button_Ok");
    EXPECT_EQ(sent<ReqItemSellMsg>().itemid(), lance);
}

TEST_F(Bag, AsksHowManyOfALargeStack) {
    open();
    choose(2);
    tap("Button_sell");
    run(0.3);
    auto field = find("TextField_InputNum")->find<EditBox>("TextField_InputNum");
    // The stack holds 7, and a button keeps the number from 1 to 7: 3 goes up to 4, while 7 stays.
    // A number out of range becomes 7 without a further step, so "9" reduced by one gives 7 and
    // not 6, and "-5" gives 7 as well. An empty field becomes 1.
    constexpr struct {
        const char *from, *button, *to;
    } steps[] = {{"7", "Button_AddOne", "7"},    {"3", "Button_AddOne", "4"},
                 {"1", "Button_ReduceOne", "1"}, {"9", "Button_ReduceOne", "7"},
                 {"2", "Button_AddMore", "7"},   {"5", "Button_ReduceMore", "1"},
                 {"-5", "Button_AddOne", "7"},   {"", "Button_AddOne", "1"}};
    for (const auto& [from, button, to] : steps) {
        field->setText(from);
        tap(button);
        EXPECT_EQ(field->text(), to) << button << " from " << from;
    }
    // The last step above left "1" in the field. Deleting it brings "1" back, and the first digit
    // typed takes its place, so 4 and 0 give "40" and not "140".
    tap("ImageView_Kuang");
    keyboard::deleteCharacter();
    EXPECT_EQ(field->text(), "1");
    for (const char* digit : {"4", "0"}) keyboard::insert(digit);
    EXPECT_EQ(field->text(), "40") << "nobody has typed the 1";
    tap("Button_AddMore");
    tap("ImageView_Kuang");
    for (const char* digit : {"4", "0"}) keyboard::insert(digit);
    EXPECT_EQ(field->text(), "40") << "nor what a button has put there";
    // Makes 4 out of 40, which is the number the sale must carry.
    keyboard::deleteCharacter();
    tap("Button_Determine");
    run(0.3);
    tap("Button_Ok");
    EXPECT_EQ(sent<ReqItemSellMsg>().num(), 4);
    // A refusal takes nothing from the stack and leaves the prompt open, so the sale told below
    // still finds it.
    refuse<RespItemSellMsg>("ReqItemSellMsg", RespItemSellMsg::NOT_ENOUGH);
    run(0.3);
    EXPECT_EQ(count(2), 7);
    EXPECT_TRUE(isOpen("NewBackpackPrompt"));

    RespItemSellMsg sold;
    sold.set_pos(2);
    sold.set_num(6);  // of another sale: the prompt knows how many have gone
    sold.set_coin(30000);
    sold.set_total(1372);
    sold.set_bagtype(1);
    tell("ReqItemSellMsg", sold);
    run(0.3);
    // Four were asked for, so 7 - 4 = 3 are left, whatever number the reply gives. The same
    // position in the other bag keeps its 40.
    EXPECT_EQ(count(2), 3);
    EXPECT_EQ(count(2, true), 40);
    EXPECT_FALSE(isOpen("NewBackpackPrompt"));
}

// ---- Using

TEST_F(Bag, UsesSeveralOnlyOnce) {
    open();
    choose(2);
    tap("Button_use");
    run(0.3);
    tap("Button_Determine");
    // The second tap comes before an answer and must not use another one.
    tap("Button_Determine");
    EXPECT_EQ(sent<ReqItemSpecialUseMsg>().num(), 1);
    ComLoadingLayer::RespNetworking(0);
    // After a reconnection the answer may never come, so the prompt closes by itself while the bag
    // stays open.
    player->tellReconnected();  // without the answer
    run(0.3);
    EXPECT_FALSE(isOpen("NewBackpackPrompt"));
    EXPECT_TRUE(isOpen("NewBackpackLayer"));
}

TEST_F(Bag, GivesExperienceWhileAGeneralIsHeld) {
    open();
    choose(3);
    tap("Button_use");
    run(0.3);
    const std::string cell = "simpleGen_" + itostr(smith);
    auto list = find("ScrollView_GenList")->find<ScrollView>("ScrollView_GenList");
    // Heights are measured from the bottom and the percentage from the top, hence 1 minus the
    // share. The cell must be in view before its middle is taken as the place for the finger.
    list->scrollToPercent(100 * (1 - find(cell.c_str())->position().y / list->innerSize().height));
    const Vec2 finger = middleOf(cell.c_str());
    touch::began(0, finger);
    run(1.1);
    touch::ended(0, finger);
    // Holding for 1.1 sends four requests. Reading them empties the list, so the next check shows
    // that none follow once the finger is lifted.
    EXPECT_EQ(asked(), std::vector<std::string>(4, "ReqItemSpecialUseMsg"));
    run(1);
    EXPECT_TRUE(asked().empty());

    // One reply for each of the four requests, with 4, 3, 2 and then 1 left.
    for (int left = 4; left >= 1; --left) {
        RespItemSpecialUseMsg answer = used(left, role().coin());
        answer.mutable_geninfo()->set_genid(smith);
        answer.mutable_geninfo()->set_level(27);
        tell("ReqItemSpecialUseMsg", answer);
    }
    run(0.1);
    EXPECT_EQ(count(3), 1);
    EXPECT_EQ(text(find(cell.c_str()), "Label_GenAddTimes"), "4");
    EXPECT_EQ(text(find(cell.c_str()), "LabelAtlas_GenLv"), "27");

    // As high as his lord and full: nothing is wasted on him.
    VSimpleGen full = *GeneralManager::getInstance()->GetSimpleGen(smith);
    full.set_level(role().level());
    // One point below the table's value for this level is as full as he can be.
    full.set_exp(CLoadXml::GetXml()->GetGenExp(full.level())->data2 - 1);
    GeneralManager::getInstance()->SetSimpleGen(full);
    tap(cell.c_str());
    EXPECT_TRUE(asked().empty());
    EXPECT_EQ(tip(), GameApi::GetString(828));
}

// The answer to a use doesn't say what was used.
TEST_F(Bag, UsesNothingElseBeforeTheAnswer) {
    open();
    useOne(1);
    ComLoadingLayer::RespNetworking(0);
    choose(2);
    // Called directly, without the button, so the use itself must hold back while the first answer
    // is due.
    useItem(*chosen(), 1);
    EXPECT_TRUE(asked().empty());
    tell("ReqItemSpecialUseMsg", used(1, 38640));
    // The answer counts for position 1, which was used, although position 2 is chosen by now.
    EXPECT_EQ(count(1), 1);
    EXPECT_EQ(count(2), 7);
    EXPECT_EQ(tip(), GameApi::GetString(1079, 10000));
}

// ---- What the server has done counts, whatever has become of the screen that asked

class LateAnswer : public Bag, public testing::WithParamInterface<bool> {
  protected:
    // The parameter is true when the bag is to be closed before the answer arrives.
    void closeIfLate() {
        if (GetParam()) closeBag();
    }
};

TEST_P(LateAnswer, LosesAndDoublesNothing) {
    open();
    useOne(1);
    closeIfLate();
    tell("ReqItemSpecialUseMsg", used(0, 38640));
    EXPECT_EQ(count(1), 0);
    EXPECT_EQ(role().coin(), 38640);

    RespItemOpenGiftMsg opened;
    VGenSoul& souls = *opened.add_vgensoul();
    souls.set_genid(smith);
    souls.set_num(37);
    *opened.add_itemlist() = stackOf(4, gift, 1);
    *opened.add_itemlist() = stackOf(3, pill, 9);
    *opened.add_itemlist() = stackOf(1, key, 2);
    // The stacks go to the positions they name, with the counts they give. Position 1 was emptied
    // just above and now takes the two keys.
    tell("ReqItemOpenGiftMsg", opened);
    EXPECT_EQ(count(4), 1);
    EXPECT_EQ(count(3), 9);
    EXPECT_EQ(count(1), 2);
    EXPECT_EQ(GeneralManager::getInstance()->soulCount(smith), 37);
    EXPECT_TRUE(isOpen("RewardArrival")) << "what was in it is seen";

    RespItemSellMsg sold;
    sold.set_pos(1);
    sold.set_num(4);
    sold.set_coin(38900);
    sold.set_bagtype(2);
    tell("ReqItemSellMsg", sold);
    // The sale is of bag type 2, so the keys at the same position of the first bag remain 2.
    EXPECT_EQ(count(1, true), 4);
    EXPECT_EQ(count(1), 2);
    EXPECT_EQ(role().coin(), 38900);

    RespItemSortBagMsg sorted;
    *sorted.add_itemlist() = stackOf(1, gift, 1);
    *sorted.add_itemlist() = stackOf(1, copper, 4);
    // The sorted list replaces both bags. Both stacks name position 1, and the item decides which
    // bag each belongs to, so each bag ends with one stack.
    tell("ReqItemSortBagMsg", sorted);
    run(0.3);
    EXPECT_EQ(GameBagManager::getIndance()->getItemToBag(false).size(), 1u);
    EXPECT_EQ(GameBagManager::getIndance()->getItemToBag(true).size(), 1u);
    EXPECT_EQ(count(1, true), 4);
    // With the bag closed there is no screen to ask for the chosen stack.
    if (GetParam()) return;
    EXPECT_EQ(chosen()->itemid(), gift);
}

INSTANTIATE_TEST_SUITE_P(ScreenIs, LateAnswer, testing::Bool(),
                         [](const auto& late) { return late.param ? "Closed" : "Open"; });
