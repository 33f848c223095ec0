/*
 * Tests the screen that drills holes into a worn weapon, sets gems by dragging them from the bag
 * and takes them out again for coin. The fixture fills the bag, enters the town, opens the screen
 * on the smith's blade and forgets the requests made so far. The tests then change the piece
 * through setGems or through a reply, and look at which requests a tap or a drag brings about.
 */
#include "items/gems/NewGemInsertLayer.h"
#include "items_stage.h"
#include "msg/KqMEquipGemSet.pb.h"
#include "msg/KqMEquipHoles.pb.h"
#include "msg/KqMGenEquipGemUnSetMsg.pb.h"
#include "town/look_stage.h"

using namespace engine;

namespace {

constexpr int amber = 40101, fineAmber = 40103;
constexpr EEqupType weapon = EEqupType(1);

class Gems : public Look {
  protected:
    Gems() {
        // The stacks must be in the reply before enter hands it out. The finer gems lie in front
        // of the plain ones, so the order of the bag cannot pass for the order on screen.
        ownGoods(reply);
        *reply.add_bagitemlist() = stackOf(8, fineAmber, 2);
        *reply.add_bagitemlist() = stackOf(9, amber, 3);
        *reply.add_bagitemlist() = stackOf(11, amber, 5);
        FinalMainLayer* hub = enter();
        setGems(0, 0);
        hub->addChild(NewGemInsertLayer::create(weapon, smith), 2);
        run(0.5);
        asked();
    }
    // Nothing compares the two numbers, so the caller must not ask for more gems than holes.
    static VItem piece(int holes, int gems) {
        VItem worn = stackOf(0, blade, 1, 12);
        worn.mutable_equipment()->set_hole(holes);
        for (; gems > 0; --gems) {
            VGem& gem = *worn.mutable_equipment()->add_gemlist();
            gem.set_itemid(fineAmber);
            gem.set_type(EGemType_1);
            gem.set_level(3);
            gem.set_gemaddname("神力");
            // The label has to repeat this number and the name as they are, not work out its own.
            gem.set_gemvalue(777);
        }
        return worn;
    }
    // Changes a copy of the general and stores it. It replaces his first worn piece, so he must be
    // wearing one.
    static void setGems(int holes, int gems) {
        VSimpleGen general = *GeneralManager::getInstance()->GetSimpleGen(smith);
        *general.mutable_wearitemlist(0) = piece(holes, gems);
        GeneralManager::getInstance()->SetSimpleGen(general);
        run(0.1);
    }
    // Leaves the finger down on the target, so the caller decides how it ends: touch::ended drops
    // the gem, touch::cancelled gives it up. The first step goes 40 towards the side of the
    // target, to the left if that is where it lies, before the jump to its middle.
    static void drag(const char* from, const char* to) {
        const Vec2 start = middleOf(from), end = middleOf(to);
        const float aside = end.x < start.x ? -40.f : 40.f;
        touch::began(0, start);
        touch::moved(0, start + Vec2{aside, 4});
        touch::moved(0, end);
    }
};

}  // namespace

TEST_F(Gems, HolesAreDrilledAndTakeGemsFromTheBag) {
    shoot("gems-closed");
    drag("cell_item0", "ImageView_left");
    touch::ended(0, middleOf("ImageView_left"));
    EXPECT_FALSE(isAsked("ReqGenEquipGemSetMsg")) << "no hole yet";

    tap("ImageView_holeLeft");
    ASSERT_TRUE(isAsked("ReqGenEquipHolesMsg"));
    tap("ImageView_holeLeft");
    EXPECT_FALSE(isAsked("ReqGenEquipHolesMsg")) << "the first is under way";
    // The reply brings the drilled piece and the gold but no general, and the hole still has to
    // turn up on the smith's blade.
    RespGenEquipHolesMsg drilled;
    drilled.set_status(RespGenEquipHolesMsg::SUCC);
    drilled.set_rolegold(70);
    *drilled.mutable_genitem() = piece(1, 0);
    tell("ReqGenEquipHolesMsg", drilled);
    run(0.3);
    EXPECT_EQ(GeneralManager::getInstance()->GetSimpleGen(smith)->wearitemlist(0).equipment().hole(), 1);
    // The price of a hole that has been drilled goes away, and the one still to be drilled keeps
    // its price.
    EXPECT_FALSE(find("Panel_price1")->isVisible());
    EXPECT_TRUE(find("Panel_price2")->isVisible());

    drag("cell_item0", "ImageView_left");
    touch::cancelled(0);
    EXPECT_FALSE(isAsked("ReqGenEquipGemSetMsg")) << "a call came in, nothing was dropped";
    drag("cell_item0", "ImageView_left");
    shoot("gems-dragged");
    touch::ended(0, middleOf("ImageView_left"));
    // The plain gem lies in positions 9 and 11 and the finer one in 8, so the first cell stands
    // for 11.
    const auto request = sent<ReqGenEquipGemSetMsg>();
    EXPECT_EQ(request.gembagpos(), 11) << "the plainest comes first, and the latest of them";
}

TEST_F(Gems, TheGeneralsShowAgainWhenItCloses) {
    FinalMainLayer::getInstance()->OnGeneral();
    Node* generals = player->GetRegisterLayer("FinalGeneralLayer");
    ASSERT_TRUE(generals);
    // Hidden by hand, so that only the closing of the gem screen can bring it back.
    generals->setVisible(false);
    player->GetRegisterLayer("NewGemInsertLayer")->removeFromParent();
    EXPECT_TRUE(generals->isVisible());
}

TEST_F(Gems, GemsComeOutForCoin) {
    // Two holes and one gem: the left hole is filled and the right one is empty.
    setGems(2, 1);
    EXPECT_EQ(textOf("Label_GemAttrackAdd1"), "神力+777") << "as the server says";
    tap("ImageView_holeRight");
    EXPECT_EQ(asked(), std::vector<std::string>{}) << "drilled and empty";
    // Cancel has to come first, as the gem must still be in its hole for the second drag.
    for (const char* answer : {"Button_cancel", "Button_confirm"}) {
        drag("ImageView_holeLeft", "ImageView_right");
        touch::ended(0, middleOf("ImageView_right"));
        ASSERT_TRUE(isOpen("NewMyTipLayer"));
        run(0.4);
        shoot("gems-question");
        tap(answer);
        run(0.4);
        EXPECT_EQ(isAsked("ReqGenEquipGemUnSetMsg"), answer == std::string("Button_confirm"));
    }
    ReqGenEquipGemUnSetMsg request;
    // The loop looked only at the name of the request, so its content is decoded here.
    ASSERT_TRUE(decode(request, lastBody));
    EXPECT_EQ(request.gemitemid(), fineAmber);
}
