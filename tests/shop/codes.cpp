/*
 * Plays a player with a gift or promotion code: the code is typed into its box, a button is
 * tapped, and then the tip and the layer left open are checked. The answers come from `services`,
 * which can be ordered beforehand to fail, to cut the line or to hold an answer back, so such an
 * order has to stand before the tap. The tests also look at what the service received and at what
 * the log gives away.
 */
#include "core/GameApi.h"
#include "engine/base/Log.h"
#include "engine/ui/EditBox.h"
#include "LogLines.h"
#include "msg/KqMGiftCode.pb.h"
#include "shop/codes/NewConversionPlusLayer.h"
#include "web_stage.h"

using namespace engine;

namespace {

class Codes : public WebStage {
  protected:
    void type(const char* field, const char* code) {
        // The cast gives null both for a missing field and for one of another type. A failed
        // ASSERT leaves only this helper, not the test that called it.
        auto box = dynamic_cast<EditBox*>(find(field));
        ASSERT_TRUE(box);
        box->setText(code);
    }
    static void open() {
        FinalMainLayer::getInstance()->OnConversion();
        run(0.4);
    }
    void convert(const char* code) {
        type("EditBox_InputBg", code);
        // The second tap falls before `settle` lets the answer in, so what the tests expect must
        // hold for an impatient player too.
        tap("Button_Convert");
        tap("Button_Convert");
        settle();
    }
};

}  // namespace

TEST_F(Codes, SayWhatBecameOfThem) {
    LogLines log(log::Level::debug);
    open();
    convert("");
    EXPECT_EQ(tip(), GameApi::GetString(871));
    // An unescaped ampersand would end the parameter after "NO SUCH", so the visit must show the
    // code whole.
    convert("NO SUCH&CODE");
    EXPECT_EQ(tip(), GameApi::GetString(1059));
    EXPECT_NE(services.order("visits useGiftCode").find("cdkey=NO SUCH&CODE"), std::string::npos);
    // After each of these troubles the layer stays open, ready for another try.
    for (auto [trouble, text] :
         {std::pair("code 802", 1060), {"code 805", 1062}, {"cut", 200}, {"rubbish", 205}}) {
        services.order("on useGiftCode " + std::string(trouble));
        convert("GIFT1");
        EXPECT_EQ(tip(), GameApi::GetString(text)) << trouble;
        EXPECT_TRUE(isOpen("NewConversionLayer"));
    }
    convert("GIFT3");
    EXPECT_EQ(tip(), GameApi::GetString(1058));
    EXPECT_FALSE(isOpen("NewConversionLayer"));
    // Proves that the log does speak of the service; otherwise finding no code in it would mean
    // nothing.
    EXPECT_GT(log.with("useGiftCode"), 0);
    EXPECT_EQ(log.with("GIFT"), 0) << "whoever reads it could use it";

    // Closed too early: the player still hears of it.
    open();
    services.order("on useGiftCode hold");
    type("EditBox_InputBg", "GIFT2");
    tap("Button_Convert");
    tap("Button_Close");
    run(4);
    ASSERT_FALSE(isOpen("NewConversionLayer"));
    open();
    release();
    EXPECT_EQ(tip(), GameApi::GetString(1058));
    EXPECT_TRUE(isOpen("NewConversionLayer")) << "this one has a code of its own to wait for";
}

TEST_F(Codes, APromotionLeadsToTheGifts) {
    FinalMainLayer::getInstance()->addChild(NewConversionPlusLayer::create(), 2);
    run(0.4);
    for (auto [code, text] :
         {std::pair("", GameApi::GetString(866)), {"ENEMY", "邀請碼有誤"}, {"FRIEND7", "邀請碼已生效"}}) {
        type("EditBox_InputBg_Invite", code);
        tap("Button_Submit");
        settle();
        EXPECT_EQ(tip(), text);
    }
    EXPECT_FALSE(isOpen("NewConversionPlusLayer"));
    EXPECT_TRUE(isOpen("NewConversionLayer"));
    EXPECT_TRUE(player->m_bUsePromocode);
    // The flag belongs to the player and not to a layer, so closing layers doesn't clear it.
    player->m_bUsePromocode = false;

    // The game server may answer instead.
    tell("ReqExchangeGiftCode", RespExchangeGiftCode());
    run(0.3);
    EXPECT_EQ(tip(), GameApi::GetString(872));
    EXPECT_FALSE(isOpen("NewConversionLayer"));
}
