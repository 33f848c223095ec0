/*
 * Drags equipment between the bag list and a general's slots, and taps pieces to open their tip.
 * The fixture fills the bag, builds a general who wears one blade, opens the layer over the town
 * and drops the requests made on the way. The tests then play the finger with touch calls, read
 * the request that went out, and play the server with tell. Bag, layer and general must agree
 * after that.
 */
#include "generals/dressing/NewGeneralInfoLayer.h"

#include "items/GameBagManager.h"
#include "msg/KqMItemUnwear.pb.h"
#include "msg/KqMItemWear.pb.h"
#include "ProtocolMsg/Codec.h"
#include "town/look_stage.h"

using namespace engine;

namespace {

constexpr int guan = 2, blade = 10131, betterBlade = 10231, armour = 10332;

VItem piece(int position, int itemId) {
    VItem stack;
    stack.set_pos(position);
    stack.set_itemid(itemId);
    stack.set_num(1);
    return stack;
}

class Dressing : public Look {
  protected:
    Dressing() {
        FinalMainLayer* hub = enter();
        bag->removeAllItemToBag();
        // With 20 open positions the piece at 21 is out of reach, so the list has only cells 1 and
        // 2, for positions 3 and 7.
        bag->setOpenBagPosNum(20);
        for (const VItem& stack : {piece(3, betterBlade), piece(7, armour), piece(21, armour)}) {
            bag->addItemToBag(stack, false);
        }
        general.set_genid(guan);
        general.set_level(42);
        general.set_quality(6);
        general.set_exp(12000);
        general.set_nextlevelneedexp(73080);
        general.set_attack(2380);
        general.set_defend(1675);
        general.set_soldiernum(37250);
        *general.add_wearitemlist() = piece(0, blade);
        hub->addChild(NewGeneralInfoLayer::create(general), 2);
        run(0.5);
        // Takes away the requests sent while opening, so later checks see only what the test
        // itself caused.
        asked();
    }
    // Leaves the finger down, so a test can look at the screen in mid-drag; the caller has to send
    // touch::ended.
    static void drag(Vec2 from, Vec2 to) {
        touch::began(0, from);
        touch::moved(0, from + Vec2{0, 20});
        touch::moved(0, to);
    }
    static Vec2 inBag(const char* cell) {
        const Rect area = find(cell)->worldBounds();
        return {area.x + area.width / 2, area.y + area.height / 2};
    }
    GameBagManager* bag = GameBagManager::getIndance();
    VGenInfo general;
};

}  // namespace

TEST_F(Dressing, PiecesAreDraggedOntoTheGeneralAndBack) {
    EXPECT_FALSE(find("NewGeneralInfoItem_3")) << "its cell isn't open";
    const Vec2 first = inBag("NewGeneralInfoItem_1"), list = middleOf("ScrollView_List");
    const Vec2 slot = middleOf("ImageView_Focus_Pos_4"), worn = middleOf("ImageView_Pos_1");

    drag(first, slot);
    EXPECT_TRUE(find("ImageView_Focus_Pos_1")->isVisible()) << "every slot takes it";
    shoot("dressing-dragged");
    touch::ended(0, slot);
    EXPECT_FALSE(find("ImageView_Focus_Pos_1")->isVisible());
    const auto request = sent<ReqItemWearMsg>();
    // The request names the bag position, not the cell: the piece in cell 1 lies at position 3.
    EXPECT_EQ(request.bagpos(), 3);
    EXPECT_EQ(request.genid(), guan);

    RespItemWearMsg dressed;
    *dressed.mutable_geninfo() = general;
    *dressed.mutable_geninfo()->mutable_wearitemlist(0) = piece(0, betterBlade);
    *dressed.mutable_item() = piece(4, blade);
    tell("ReqItemWearMsg", dressed);
    // The reply only mentions position 4, where the old blade went; emptying position 3 is left to
    // the game.
    EXPECT_FALSE(bag->getOneItemToBag(3, false));
    auto screen = dynamic_cast<NewGeneralInfoLayer*>(player->GetRegisterLayer("NewGeneralInfoLayer"));
    EXPECT_EQ(screen->getGenVItem(EEqupType(1))->itemid(), betterBlade);
    VItem sharper = piece(0, betterBlade);
    sharper.mutable_equipment()->set_stronglevel(9);
    screen->updateVItem(EEqupType(1), &sharper);
    screen->updateVItem(EEqupType(2), &sharper);  // nothing is worn there
    EXPECT_EQ(screen->getGenVItem(EEqupType(1))->equipment().stronglevel(), 9);
    EXPECT_FALSE(screen->getGenVItem(EEqupType(2)));
    run(0.5);

    // A piece let go 100 above its slot stays on and asks nothing; only a drop on the list asks to
    // take it off.
    for (auto [to, comesOff] : {std::pair(Vec2{worn.x, worn.y + 100}, false), {list, true}}) {
        drag(worn, to);
        touch::ended(0, to);
        EXPECT_EQ(isAsked("ReqItemUnwearMsg"), comesOff);
    }
}

TEST_F(Dressing, ATapTellsWhatAPieceIs) {
    shoot("dressing");
    for (const Vec2 place : {middleOf("ImageView_Pos_1"), inBag("NewGeneralInfoItem_2")}) {
        touch::began(0, place);
        touch::ended(0, place);
        ASSERT_TRUE(isOpen("NewEquipTipLayer"));
        run(0.2);
        // Removed by hand, so that the second round's isOpen can't be satisfied by the first
        // round's tip.
        player->GetRegisterLayer("NewEquipTipLayer")->removeFromParent();
    }
    EXPECT_EQ(asked(), std::vector<std::string>{});
}
