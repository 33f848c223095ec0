/*
 * Hands the game replies that refuse a request and checks what the player is told. The replies
 * come through tell without a request before them. Those that go through expect must also leave
 * the role, the generals and the bag untouched. The second test turns to the gem and combining
 * replies and to what they change when they succeed.
 */
#include "data/ShopRows.h"
#include "items_stage.h"
#include "msg/KqMAddBagGird.pb.h"
#include "msg/KqMAdvanced.pb.h"
#include "msg/KqMEquipGemSet.pb.h"
#include "msg/KqMEquipHoles.pb.h"
#include "msg/KqMEquipStrengthen.pb.h"
#include "msg/KqMGenEquipGemUnSetMsg.pb.h"
#include "msg/KqMItemOpenGift.pb.h"
#include "msg/KqMItemSell.pb.h"
#include "msg/KqMItemUseSpecial.pb.h"

using namespace engine;

namespace {

class Refusals : public ItemsStage {
  protected:
    // Says the text for each status from 2 on, 0 for nothing, and changes nothing.
    template <class Reply>
    void expect(const char* request, std::vector<int> texts) {
        // The managers count their changes, so even one that puts the same value back would show.
        // The role is compared by its serialized content instead.
        const int generals = GeneralManager::getInstance()->changes();
        const int bag = GameBagManager::getIndance()->changes();
        const std::string before = role().SerializeAsString();
        for (size_t i = 0; i < texts.size(); ++i) {
            // Puts a known text in place first. If it is still there afterwards, the reply said
            // nothing, and a hint from the round before cannot pass for a new one.
            GameApi::SendError("before");
            // The first text belongs to status 2, so four texts cover the statuses 2 to 5.
            refuse<Reply>(request, static_cast<typename Reply::Status>(i + 2));
            EXPECT_EQ(tip(), texts[i] ? GameApi::GetString(texts[i]) : "before") << request << " " << i + 2;
        }
        EXPECT_EQ(GeneralManager::getInstance()->changes(), generals) << request;
        EXPECT_EQ(GameBagManager::getIndance()->changes(), bag) << request;
        EXPECT_EQ(role().SerializeAsString(), before) << request;
    }
};

}  // namespace

TEST_F(Refusals, SayWhyAndChangeNothing) {
    expect<RespItemSellMsg>("ReqItemSellMsg", {46, 47, 44, 0});
    expect<RespItemSpecialUseMsg>("ReqItemSpecialUseMsg", {42, 43, 44, 45, 1086, 1087, 1088, 1089});
    expect<RespGenEquipStrengthenMsg>("ReqGenEquipStrengthenMsg", {1105, 0, 1103, 1107, 1129, 0, 0, 1337});
    expect<RespEquipSmeltingMsg>("ReqEquipSmeltingMsg", {0, 0, 0, 1126, 0, 0});
    expect<RespItemAdvancedMsg>("ReqItemAdvancedMsg", {1131, 1126, 1132, 1133});
    expect<RespGenEquipGemSetMsg>("ReqGenEquipGemSetMsg", {1113, 1114, 1115, 1116, 1117});
    expect<RespGenEquipGemUnSetMsg>("ReqGenEquipGemUnSetMsg", {1119, 1121, 1120, 1122});
    expect<RespGenEquipHolesMsg>("ReqGenEquipHolesMsg", {1112, 1109});
    // The helper watches only the hint and the data, so a window has to be looked for separately.
    EXPECT_TRUE(isOpen("NewTreasureTipLayer"));  // for those that lack coin
    refuse<RespItemOpenGiftMsg>("ReqItemOpenGiftMsg", RespItemOpenGiftMsg::IS_NOT_GIFT);
    EXPECT_EQ(tip(), "Is Not Gift!");
    refuse<RespAddBagGirdMsg>("ReqAddBagGirdMsg", RespAddBagGirdMsg::BUYGIRD_REACHED_MAX_ADD_BAG_TIMES);
    // The hint contains a number from the row of VIP level 3, so the expected text is built from
    // the same table.
    EXPECT_EQ(tip(), GameApi::GetString(555, CLoadXml::GetXml()->GetVipLevel(3)->data28));
    refuse<RespAddBagGirdMsg>("ReqAddBagGirdMsg", RespAddBagGirdMsg::BUYGIRD_FAILED_MONEY_NOT_ENOUGH);
    EXPECT_TRUE(isOpen("NewPrivilegeTipLayer"));
}

TEST_F(Refusals, OfGemsNeedAStatusToBeSuccess) {
    // A reply with no status set must not bring up 1118, the hint for success.
    tell("ReqGenEquipGemSetMsg", RespGenEquipGemSetMsg());
    EXPECT_NE(tip(), GameApi::GetString(1118));

    RespGenEquipGemSetMsg set;
    set.set_status(RespGenEquipGemSetMsg::SUCC);
    // Position 6 holds three keys. The reply names only a position, and one is taken from the
    // stack there, whatever it is, which leaves 2.
    set.set_gembagpos(6);
    tell("ReqGenEquipGemSetMsg", set);
    EXPECT_EQ(count(6), 2);

    RespGenEquipGemUnSetMsg unset;
    unset.set_status(RespGenEquipGemUnSetMsg::SUCC);
    *unset.mutable_gemitem() = stackOf(9, 40303, 1);
    unset.set_rolecoin(90000);
    tell("ReqGenEquipGemUnSetMsg", unset);
    EXPECT_EQ(count(9), 1);
    EXPECT_EQ(role().coin(), 90000);

    // Unlike the gem replies, this one counts as a success without a status. A stack of 0 clears
    // position 6, which still held two keys.
    RespItemAdvancedMsg made;
    *made.add_itemlist() = stackOf(6, key, 0);
    *made.add_itemlist() = stackOf(10, 40304, 1);
    tell("ReqItemAdvancedMsg", made);
    EXPECT_EQ(count(6), 0);
    EXPECT_EQ(count(10), 1);
}
