/*
 * Tests the strengthening and smelting of worn equipment, from the sum of levels the purse can pay
 * for up to the forge and the small panel for one piece. The tests on screen dress the smith, set
 * the purse, tap a button and check the request. They then tell a reply whose general and coin
 * total take the place of the local ones. Prices of levels are read from the loaded table through
 * costOf.
 */
#include "items/forge/ForgeCosts.h"
#include "items/forge/NewForgeLayer.h"
#include "items/forge/NewStrongPanel.h"
#include "items_stage.h"
#include "msg/KqMAdvanced.pb.h"
#include "msg/KqMEquipStrengthen.pb.h"

using namespace engine;

namespace {

class Forge : public ItemsStage {
  protected:
    // OnStrong alone opens the forge with nothing chosen, so beginWith picks the general and the
    // slot.
    void open(int slot = 1, int general = smith) {
        FinalMainLayer::getInstance()->OnStrong();
        findScreen<NewForgeLayer>()->beginWith(general, slot);
        run(0.5);
    }
    // The price belongs to the level that is reached: from 12 to 14 it is costOf(13) + costOf(14).
    static int costOf(int level) { return CLoadXml::GetXml()->GetEquipStrongMoney(level); }
    // The smith as he is with this in his hand.
    static VGenInfo withPiece(int item, int level, int value) {
        // Built from nothing, so putting him in place also takes off whatever else the smith wore.
        VGenInfo general;
        general.set_genid(smith);
        general.set_level(20);
        general.set_quality(5);
        *general.add_wearitemlist() = stackOf(0, item, 1, level);
        general.mutable_wearitemlist(0)->mutable_equipment()->set_equipmentvalue(value);
        // The hints about a gain repeat this name, as in 攻擊+42.
        general.mutable_wearitemlist(0)->mutable_equipment()->set_typename_("攻擊");
        return general;
    }
    // Changes the general locally, without a request or a reply. The short run gives an open
    // screen time to show him.
    void wear(int item, int level, int value = 84) {
        GeneralManager::getInstance()->SetSimpleGen(
            GeneralManager::genInforToSimpleGen(withPiece(item, level, value)));
        run(0.1);
    }
};

}  // namespace

TEST_F(Forge, StrengthensAsFarAsThePurseReaches) {
    // Exactly enough for levels 13 and 14. With one coin too few for 15 it is still two levels,
    // and a highest level of 13 cuts it to one.
    const int two = costOf(13) + costOf(14);
    const struct {
        int highest, level, coin, levels, cost;
        // False only when the very next level is too dear; cost then holds the price of that level
        // although levels is 0. At or above the highest level both are 0 and this stays true,
        // which tells a finished piece from an empty purse.
        bool payable;
    } cases[] = {{15, 12, two, 2, two, true},        {15, 12, two + costOf(15) - 1, 2, two, true},
                 {13, 12, two, 1, costOf(13), true}, {15, 12, costOf(13) - 1, 0, costOf(13), false},
                 {15, 15, two, 0, 0, true},          {15, 20, two, 0, 0, true}};
    for (const auto& one : cases) {
        const Strengthening all = Strengthening::upTo(one.highest, one.level, one.coin);
        EXPECT_EQ(all.levels, one.levels) << one.coin;
        EXPECT_EQ(all.cost, one.cost) << one.coin;
        EXPECT_EQ(all.payable, one.payable) << one.coin;
    }
}

TEST_F(Forge, AsksForLevelsOnlyWhereSomeAreLeft) {
    open();
    EXPECT_EQ(textOf("Label_currAttack"), "84");
    tap("Button_strongOne");
    auto request = sent<ReqGenEquipStrengthenMsg>();
    EXPECT_EQ(request.genid(), smith);
    EXPECT_EQ(request.equptype(), 1);
    EXPECT_EQ(request.strengthentimes(), 1);
    ComLoadingLayer::RespNetworking(0);
    tap("Button_strongTen");  // the first is still unanswered
    EXPECT_TRUE(asked().empty());

    RespGenEquipStrengthenMsg done;
    *done.mutable_geninfo() = withPiece(blade, 13, 88);
    // Exactly the price of two more levels, so the button for ten shows the whole purse as its
    // cost and asks for 2.
    done.set_rolecoin(costOf(14) + costOf(15));
    tell("ReqGenEquipStrengthenMsg", done);
    run(0.1);
    EXPECT_EQ(textOf("Label_currAttack"), "88");
    EXPECT_EQ(textOf("Label_tenStrongMoney"), itostr(role().coin()));
    tap("Button_strongTen");
    EXPECT_EQ(sent<ReqGenEquipStrengthenMsg>().strengthentimes(), 2);
    // The forge sends nothing while a request is open, so this one must be answered, if only by a
    // refusal. Otherwise the later checks for an empty list would prove nothing.
    refuse<RespGenEquipStrengthenMsg>("ReqGenEquipStrengthenMsg", RespGenEquipStrengthenMsg::UNKNOWN_ERR);

    // Two different limits: at 28 the lance has caught up with the role's own level, while 10131
    // can go no further than 20 although the role is above that.
    const struct { int item, level, text; } ends[] = {{lance, 28, 1103}, {10131, 20, 1334}};
    for (const auto& [item, level, text] : ends) {
        wear(item, level);
        tap("Button_strongOne");
        EXPECT_EQ(tip(), GameApi::GetString(text));
        tap("Button_strongTen");
        EXPECT_EQ(tip(), GameApi::GetString(text));
    }
    wear(lance, 100);
    EXPECT_EQ(textOf("Label_nextAttack"), GameApi::GetString(1333)) << "nothing comes after the highest";
    tap("Button_strongTen");
    EXPECT_TRUE(asked().empty());
    // One coin short of level 2. The forge notices this by itself and opens a window without
    // asking the server.
    role().set_coin(costOf(2) - 1);
    wear(lance, 1);
    tap("Button_strongOne");
    EXPECT_TRUE(isOpen("NewTreasureTipLayer"));
    EXPECT_TRUE(asked().empty());
}

TEST_F(Forge, SmeltsWhenNothingIsShort) {
    open();
    tap("Button_smelt");
    run(0.2);
    Widget* page = find("ImageView_Smelt");
    // The forge has a Button_smelt outside this page too, so the button is looked up within the
    // page and touched at its place instead of by name.
    const auto smelt = [&] {
        run(0.1);
        Widget* button = page->find<Widget>("Button_smelt");
        touch::began(0, {button->worldBounds().x + 50, button->worldBounds().y + 30});
        touch::ended(0, {button->worldBounds().x + 50, button->worldBounds().y + 30});
    };
    EXPECT_EQ(text(page->find("ImageView_needItem0"), "Label_count"), "12/15");
    smelt();
    EXPECT_EQ(tip(), GameApi::GetString(1126));

    // What comes in while the forge is open counts at once.
    GameBagManager::getIndance()->setItemNumToBag(1, 15, true);
    // The bag had none of 20052 at all, so topping up the copper alone would not be enough.
    GameBagManager::getIndance()->addItemToBag(stackOf(3, 20052, 2), false);
    smelt();
    EXPECT_EQ(sent<ReqEquipSmeltingMsg>().equiptype(), 1);

    RespEquipSmeltingMsg done;
    *done.add_vitems() = stackOf(1, copper, 0);
    done.set_curcoin(24640);
    *done.mutable_geninfo() = withPiece(10331, 12, 126);
    tell("ReqEquipSmeltingMsg", done);
    // The value rises from 84 to 126.
    EXPECT_EQ(tip(), "攻擊+42");
    // The stack of 0 empties position 1 of the materials, while the two banknotes in position 1 of
    // the goods stay.
    EXPECT_EQ(count(1, true), 0);
    EXPECT_EQ(count(1), 2);
    EXPECT_EQ(role().coin(), 24640);

    wear(lance, 1);  // nothing better exists
    EXPECT_TRUE(page->find("Label_noRecipe")->isVisible());
    EXPECT_FALSE(page->find("Panel_needs")->isVisible());
}

TEST_F(Forge, TakesAnswersAfterItHasClosed) {
    open();
    tap("Button_strongOne");
    // The layer goes while the request is open, so the coin, the general and the hint must not
    // depend on it when the reply comes.
    GamePlayer::GetPlayer()->GetRegisterLayer("NewForgeLayer")->removeFromParent();
    RespGenEquipStrengthenMsg done;
    *done.mutable_geninfo() = withPiece(blade, 13, 88);
    done.set_rolecoin(27800);
    tell("ReqGenEquipStrengthenMsg", done);
    EXPECT_EQ(role().coin(), 27800);
    EXPECT_EQ(GeneralManager::getInstance()->GetSimpleGen(smith)->wearitemlist(0).equipment().stronglevel(),
              13);
    EXPECT_EQ(tip(), GameApi::GetString(1104));
}

TEST_F(Forge, HasASmallPanelForOnePiece) {
    // The result is empty for a slot without a piece, so a caller has to check it before adding
    // the panel.
    EXPECT_FALSE(NewStrongPanel::create(EEqupType_3, smith));  // nothing worn there
    wear(blade, 12);
    FinalMainLayer::getInstance()->addChild(NewStrongPanel::create(EEqupType_1, smith), 2);
    run(0.5);
    role().set_coin(costOf(13) - 1);
    tap("Button_strong");
    // The panel gives a hint where the forge opens a window.
    EXPECT_EQ(tip(), GameApi::GetString(1127));
    role().set_coin(costOf(13));
    // The value goes from 84 to 90 and then to 96, so each round reports a gain of 6 over the one
    // before.
    for (int level = 13; level < 15; ++level) {
        tap("Button_strong");
        EXPECT_EQ(sent<ReqGenEquipStrengthenMsg>().genid(), smith);
        RespGenEquipStrengthenMsg done;
        *done.mutable_geninfo() = withPiece(blade, level, 84 + 6 * (level - 12));
        // Fills the purse again, as it held just enough for level 13 and the next press has to pay
        // for 14.
        done.set_rolecoin(100000);
        tell("ReqGenEquipStrengthenMsg", done);
        EXPECT_EQ(tip(), "攻擊+6");
        run(0.1);
    }
    wear(blade, 28);  // the role's own level
    tap("Button_strong");
    EXPECT_EQ(tip(), GameApi::GetString(1103));
    // At its highest level the piece turns the button off, whereas at the role's level the button
    // still answers with a hint.
    wear(blade, 40);
    EXPECT_NE(textOf("Label_maxLv").find("40"), std::string::npos);
    EXPECT_FALSE(find("Button_strong")->isTouchEnabled());
}
