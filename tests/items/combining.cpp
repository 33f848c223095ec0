/*
 * Plays the combining screen by taps as a player would and stands in for the server. A test fills
 * the bag, opens a tab, picks a recipe and presses combine, then hands over a reply with tell. It
 * compares the latest hint, the request that went out and the labels once the reply is in. The
 * fixture puts 100000 coin in the purse, so a shortage of coin arises only where a test lowers it.
 */
#include "items/combine/NewCombindLayer.h"
#include "items_stage.h"
#include "msg/KqMAdvanced.pb.h"

using namespace engine;

namespace {

constexpr int ruby = 40101, betterRuby = 40102;

class Combining : public ItemsStage {
  protected:
    Combining() { role().set_coin(100000); }
    static void own(const VItem& stack) { GameBagManager::getIndance()->addItemToBag(stack, true); }
    static void open(const char* tab) {
        FinalMainLayer::getInstance()->addChild(NewCombindLayer::create(), 2);
        run(0.5);
        tap(tab);
    }
    // The key is the id of the material that is used up, not of the result: 50032 taps
    // Recipe_50032. Key 0 taps no recipe and confirms the one the sheet has marked by itself.
    static void chooseRecipe(int key) {
        tap("ImageView_gz");
        run(0.5);
        if (key) tap(("Recipe_" + itostr(key)).c_str());
        tap("Button_ok");
        run(0.5);
    }
    static std::string amountIn(const char* cell) { return engine::text(find(cell), "Label_numhas"); }
};

}  // namespace

TEST_F(Combining, TakesAsManyGemsAsThereAre) {
    own(stackOf(11, ruby, 12));
    open("Button_gem");
    // No recipe is chosen yet, so the press has to end in a hint.
    tap("Button_combind");
    EXPECT_EQ(tip(), GameApi::GetString(1125));
    chooseRecipe(0);  // the first that can be made is marked
    EXPECT_EQ(amountIn("ImageView_mainMaterialBG"), "12/5");
    // Twelve rubies at five for each result pay for two, so the first tap reaches 2 and the second
    // cannot pass it.
    for (const char* amount : {"2", "2"}) {
        tap("Button_plus");
        EXPECT_EQ(textOf("Label_num"), amount);
    }
    // One result costs 400 and two cost 800, so 799 is refused and exactly 800 is enough.
    EXPECT_EQ(textOf("Label_coin_value"), "800");
    role().set_coin(799);
    tap("Button_combind");
    EXPECT_EQ(tip(), GameApi::GetString(1127));
    role().set_coin(800);
    tap("Button_combind");
    const auto request = sent<ReqItemAdvancedMsg>();
    EXPECT_EQ(request.itemid(), ruby);
    // The request counts rubies used up, not gems made: 2 results times 5.
    EXPECT_EQ(request.itemnum(), 10);

    // The reply gives the stacks as they are afterwards, not the differences: 12 - 10 leaves 2
    // rubies in position 11.
    RespItemAdvancedMsg done;
    *done.add_itemlist() = stackOf(11, ruby, 2);
    *done.add_itemlist() = stackOf(12, betterRuby, 2);
    done.set_rolecoin(0);
    tell("ReqItemAdvancedMsg", done);
    run(0.5);
    EXPECT_EQ(engine::text(find("ImageView_img"), "Label_numhas"), "x2");
    tap("Button_take");
    run(0.5);
    EXPECT_TRUE(find("ImageView_combindImg_cross")->isVisible());  // two are too few for another
}

TEST_F(Combining, OffersOnlyWhatCanBeMade) {
    // One ruby short of the five that a result takes.
    own(stackOf(11, ruby, 4));
    open("Button_gem");
    tap("ImageView_gz");
    run(0.5);
    tap("Recipe_40101");  // grey
    tap("CheckBox_onlyUsable");
    EXPECT_TRUE(find("Label_noRecipe")->isVisible());
    // A touch outside the sheet closes it without choosing a recipe, so the cross stays.
    touch::began(0, {20, 400});  // beside the sheet
    touch::ended(0, {20, 400});
    run(0.5);
    EXPECT_FALSE(isOpen("NewItemSelectPanel"));
    EXPECT_TRUE(find("ImageView_combindImg_cross")->isVisible());
}

TEST_F(Combining, MakesToolsAsItMakesGems) {
    constexpr int feather = 50032, fang = 50033;
    own(stackOf(11, feather, 4));
    open("Button_gem");
    // The gem tab is open, and the page for tools is reached by a direct call.
    findScreen<NewCombindLayer>()->updateCombindUI(combindTool);
    chooseRecipe(feather);
    EXPECT_EQ(amountIn("ImageView_mainMaterialBG"), "4/3");
    tap("Button_combind");
    // A tool takes three of its material, so one of the four feathers is left in the reply.
    EXPECT_EQ(sent<ReqItemAdvancedMsg>().itemnum(), 3);
    RespItemAdvancedMsg done;
    *done.add_itemlist() = stackOf(11, feather, 1);
    *done.add_itemlist() = stackOf(12, fang, 1);
    done.set_rolecoin(98000);
    tell("ReqItemAdvancedMsg", done);
    run(0.5);
    EXPECT_EQ(engine::text(find("ImageView_img"), "Label_numhas"), "x1");
    EXPECT_EQ(role().coin(), 98000);
}

TEST_F(Combining, NeedsAPieceAtItsHighestLevel) {
    own(stackOf(11, blade, 1, 39));
    own(stackOf(12, blade, 1, 40));
    open("Button_equip");
    chooseRecipe(blade);
    // For equipment the recipe is not enough: until a piece is chosen as well, the press gives the
    // same hint as with no recipe.
    tap("Button_combind");
    EXPECT_EQ(tip(), GameApi::GetString(1125));
    const auto choosePiece = [](const char* cell) {
        tap("ImageView_mainMaterialBG");
        run(0.5);
        tap(cell);
        run(0.5);
        tap("Button_combind");
    };
    choosePiece("ImageView_equip0");
    EXPECT_EQ(tip(), GameApi::GetString(1130));
    // The piece at level 40 passes the check of the level, so the check of the materials speaks
    // next.
    choosePiece("ImageView_equip1");
    EXPECT_EQ(tip(), GameApi::GetString(1126));

    // Positions 1 and 3 are those of the materials, which are numbered apart from the goods, so
    // the banknotes in position 1 stay.
    own(stackOf(1, copper, 15));
    own(stackOf(3, 20052, 2));
    run(0.1);
    tap("Button_combind");
    EXPECT_EQ(sent<ReqEquipmentAdvancedMsg>().euipmentbagpos(), 12);
    RespEquipmentAdvancedMsg done;
    *done.add_itemlist() = stackOf(12, 10331, 1, 40);
    tell("ReqEquipmentAdvancedMsg", done);
    run(0.5);
    EXPECT_EQ(GameBagManager::getIndance()->getOneItemToBag(12, false)->itemid(), 10331);
    EXPECT_NE(textOf("Label_name").find("+40"), std::string::npos);
}

// The answer never comes; the state that is asked for instead says whether there is a new piece.
TEST_F(Combining, GoesOnAfterALostLine) {
    own(stackOf(12, blade, 1, 40));
    own(stackOf(1, copper, 30));
    own(stackOf(3, 20052, 4));
    open("Button_equip");
    chooseRecipe(blade);
    tap("ImageView_mainMaterialBG");
    run(0.5);
    tap("ImageView_equip0");
    run(0.5);
    // Sends the request, drops the line, connects again and answers the new question for the state
    // with a bag that holds the given piece. The last call to asked throws away what was sent
    // meanwhile, so the next round sees only its own request.
    const auto loseTheAnswer = [&](const VItem& piece) {
        tap("Button_combind");
        EXPECT_EQ(sent<ReqEquipmentAdvancedMsg>().euipmentbagpos(), 12);
        MessageUtil::getInstance()->close();
        MessageUtil::getInstance()->conn("127.0.0.1", server.port);
        server.answer();
        ComLoadingLayer::RespNetworking(0);
        reply.mutable_role()->set_coin(100000);
        // The stage uses one reply object throughout, so the stacks of the round before must go
        // first.
        reply.clear_bagitemlist();
        for (const VItem& stack :
             {piece, stackOf(1, copper, 30), stackOf(2, 20051, 40), stackOf(3, 20052, 4)}) {
            *reply.add_bagitemlist() = stack;
        }
        player->ReqStateAgain();
        tell("ReqEnterGameMsg", reply);
        ComLoadingLayer::RespNetworking(0);
        run(0.5);
        asked();
    };
    // The same blade comes back in position 12, so the choice holds and the next round can press
    // combine without choosing again.
    loseTheAnswer(stackOf(12, blade, 1, 40));  // the request was lost as well
    loseTheAnswer(stackOf(12, 10331, 1, 40));  // it was carried out
    EXPECT_TRUE(isOpen("NewCombindLayer"));
    tap("Button_combind");
    EXPECT_EQ(tip(), GameApi::GetString(1125)) << "the piece that was chosen is another now";
    EXPECT_TRUE(asked().empty());
}
