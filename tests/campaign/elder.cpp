/*
 * Checks the lessons that an elder gives to generals whom he meets on the campaign map. The helper
 * meet announces the generals and opens the map afresh, and answer then gives the server's reply
 * to one of three requests: to thank him, to thank him with wine, or to buy that wine first. A
 * lesson moves on to the next general in the list, so the number and order of the replies decide
 * when the layer closes and whether somebody is still waiting.
 */
#include "battle/FinalCampaignLayer.h"
#include "campaign_stage.h"
#include "core/GameApi.h"
#include "data/ActivityRows.h"
#include "generals/GeneralManager.h"
#include "items/GameBagManager.h"
#include "msg/KqMRandomEvent.pb.h"
#include "vo/KqVSimpleGen.pb.h"

using namespace engine;

namespace {

// The item number of the wine and the place in the bag where the test puts it.
constexpr int wine = 50011, wineStack = 800;

class ElderTest : public TownStage {
  protected:
    ElderTest() { enter(); }
    // Generals meet him; the campaign map shows it.
    void meet(std::initializer_list<int> generals) {
        RespPushRandomEventMsg event;
        for (int id : generals) event.add_eventgeneral()->set_generalid(id);
        MessageCmd::GetCmd()->HandleManager(470, encode(event));
        // A map that is already open goes first, so that the new one is built with this event
        // known.
        if (openMap()) openMap()->removeFromParent();
        winUpTo(1103);
        FinalCampaignLayer::OnStage(1102);
        run(0.1);
        tell("ReqOpenEpicMsg", attemptsLeft(10, 5));
        run(0.3);
        asked();
    }
    template <class Reply>
    void answer(const char* request, int status, int general = 1) {
        Reply message;
        // The three replies each have a Status of their own, so the status comes in as a plain
        // number and is cast here.
        message.set_status(static_cast<typename Reply::Status>(status));
        message.mutable_simplegen()->set_genid(general);
        message.mutable_simplegen()->set_level(21);
        // Asks at compile time whether this reply has such a field and drops the branch if not, so
        // one template serves all three messages.
        if constexpr (requires { message.set_wineid(wine); }) {
            message.set_wineid(wine);
            message.set_surpluswines(0);
        }
        if constexpr (requires { message.set_surplusmoney(55); }) message.set_surplusmoney(55);
        tell(request, message);
        run(0.3);
    }
    static int levelOf(int general) { return GeneralManager::getInstance()->GetSimpleGen(general)->level(); }
    static std::string learnt(const char* name, int lessons) {
        // The text names what was gained: the value in row 20 of the table, times the number of
        // lessons. Wine counts for two.
        return GameApi::GetString(762, name, lessons * CLoadXml::GetXml()->GetMentoring(20)->data2);
    }
};

}  // namespace

TEST_F(ElderTest, TeachesOneGeneralAfterAnother) {
    meet({1, 2, 3});
    tap("Button_One");
    tap("Button_One");
    ASSERT_TRUE(isAsked("ReqThanksElderMsg"));
    answer<RespThanksElderMsg>("ReqThanksElderMsg", 1, 1);
    EXPECT_EQ(tip(), learnt("劉備", 1));
    EXPECT_EQ(levelOf(1), 21);

    // There is no wine, and then there is.
    tap("Button_Two");
    ASSERT_TRUE(isAsked("ReqThanksForWineMsg"));
    answer<RespThanksForWineMsg>("ReqThanksForWineMsg", 3);
    // Declining to buy keeps the elder there, and the same general can still be taught.
    tap("Button_Cancel");
    EXPECT_TRUE(isOpen("NewMentoringLayer"));
    VItem stack;
    stack.set_itemid(wine);
    stack.set_pos(wineStack);
    stack.set_num(1);
    GameBagManager* bag = GameBagManager::getIndance();
    // Empties the stacks that are there, so that the bag holds exactly one wine afterwards. The
    // loop goes over a copy because changing a number may change the bag's own map.
    for (const auto& [position, item] : std::map(bag->getItemToBag(false))) {
        if (item.itemid() == wine) bag->setItemNumToBag(position, 0, false);
    }
    bag->addItemToBag(stack, true);
    answer<RespThanksForWineMsg>("ReqThanksForWineMsg", 1, 2);
    EXPECT_EQ(tip(), learnt("關羽", 2));
    // The reply says that 0 are left, and the bag has to follow it.
    EXPECT_EQ(bag->getItemTotalNumById(wine), 0);

    answer<RespThanksForWineMsg>("ReqThanksForWineMsg", 3);
    tap("Button_Determine");
    ASSERT_TRUE(isAsked("ReqThanksBuyWineMsg"));
    // The third of three generals, so this lesson also closes the layer and clears the state.
    answer<RespThanksBuyWineMsg>("ReqThanksBuyWineMsg", 1, 3);
    EXPECT_EQ(player->GetRole()->gold(), 55);
    EXPECT_FALSE(isOpen("NewMentoringLayer"));
    EXPECT_FALSE(player->getMentoringState());
}

TEST_F(ElderTest, Refuses) {
    // The first three are used up by the three replies below, one each, which leaves 1, 2 and 3.
    meet({4, 5, 6, 1, 2, 3});
    // These had their lesson already; the answer was lost with the line.
    answer<RespThanksElderMsg>("ReqThanksElderMsg", 4);
    answer<RespThanksForWineMsg>("ReqThanksForWineMsg", 5);
    answer<RespThanksBuyWineMsg>("ReqThanksBuyWineMsg", 5);
    EXPECT_TRUE(isOpen("NewMentoringLayer"));
    answer<RespThanksElderMsg>("ReqThanksElderMsg", 3);
    EXPECT_EQ(tip(), GameApi::GetString(593));
    answer<RespThanksElderMsg>("ReqThanksElderMsg", 2);  // gone: the next one
    EXPECT_EQ(tip(), GameApi::GetString(924));
    EXPECT_TRUE(isOpen("NewMentoringLayer"));
    answer<RespThanksBuyWineMsg>("ReqThanksBuyWineMsg", 3);
    EXPECT_TRUE(isOpen("NewPrivilegeTipLayer"));
    player->GetRegisterLayer("NewPrivilegeTipLayer")->removeFromParent();
    // This closes the layer although a general is left, so the state has to stay set.
    answer<RespThanksForWineMsg>("ReqThanksForWineMsg", 2);
    EXPECT_FALSE(isOpen("NewMentoringLayer"));
    EXPECT_TRUE(player->getMentoringState()) << "the third one waits for the next visit";

    // Nobody waits for these any more.
    const int gold = player->GetRole()->gold(), level = levelOf(1);
    // These replies tell of success with level 21 and 55 gold, yet with the layer gone neither may
    // reach the role.
    answer<RespThanksElderMsg>("ReqThanksElderMsg", 1);
    answer<RespThanksForWineMsg>("ReqThanksForWineMsg", 3);
    answer<RespThanksBuyWineMsg>("ReqThanksBuyWineMsg", 1);
    EXPECT_EQ(player->GetRole()->gold(), gold);
    EXPECT_EQ(levelOf(1), level);
    EXPECT_FALSE(isOpen("NewMentoringLayer"));

    meet({99});  // somebody whom the role doesn't have
    EXPECT_FALSE(isOpen("NewMentoringLayer"));
    // No lesson was given that would have cleared the state, so it is done by hand.
    player->setMentoringState(false);
}
