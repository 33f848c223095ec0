/*
 * Brings up popups of the town, feeds them made-up messages and table rows, and takes named
 * pictures of them. The pattern repeats: call the hub or tap a button, let some time run, shoot,
 * and close the layer where another is to follow. Entries of the hub that take no argument go
 * through open(). At its end each test requires that log holds no lines.
 */
#include <functional>

#include "core/GameApi.h"
#include "data/ActivityRows.h"
#include "data/TableFolder.h"
#include "engine/ui/Keyboard.h"
#include "look_stage.h"
#include "main/boxes/NewBoxInfoPopLayer.h"
#include "main/NewPlayerInfoPopLayer.h"
#include "msg/KqMBulletin.pb.h"
#include "msg/KqMCityBox.pb.h"
#include "msg/KqMRole.pb.h"
#include "vo/KqVGuild.pb.h"

using namespace engine;

namespace {

class PopupLook : public HubLook {
  protected:
    void open(void (FinalMainLayer::*entry)(), const char* name) {
        std::invoke(entry, hub);  // the compiler's checks misread (hub->*entry)()
        run(0.5);
        shoot(name);
    }
};

}  // namespace

TEST_F(PopupLook, OfTheBoxes) {
    RespOpenUIMsg round;
    round.set_boxnum(37);
    round.set_counttime(13);
    round.set_keynum(1);
    round.set_surplusresettime(3);
    hub->OnBoxLayer(round);
    run(0.6);
    shoot("boxes");
    tap("Button_Reset");
    run(0.5);
    shoot("boxes-reset");
    close("NewBoxLayer_ResetTips");
    open(&FinalMainLayer::OnBoxNeedKey, "boxes-keys");
    close("NewBoxNeedKeyLayer");

    RespRecieveBosMsg prize;
    // One fewer than the 37 boxes of the round above, while the count goes up from 13 to 14.
    prize.set_surplusbox(36);
    prize.set_counttime(14);
    prize.set_rewardexcelid(15);
    prize.set_surplusgold(1240);
    VItem& item = *prize.add_vitem();
    item.set_itemid(50020);
    item.set_num(1);
    prize.add_gensoul()->set_genid(48);
    tell("ReqRecieveBoxMsg", prize);
    run(1.25);
    shoot("boxes-prize");
    // The second picture is taken 1.25 + 2.5 = 3.75 after the reply.
    run(2.5);
    shoot("boxes-after");
    close("NewBoxLayer");

    open(&FinalMainLayer::OnBoxAppear, "boxes-appear0");
    run(3);
    shoot("boxes-appear");
    close("NewBoxAppearLayer");
    auto info = NewBoxInfoPopLayer::create();
    hub->addChild(info, 2);
    // The first row's key is enough here, but the table must have a row: begin() of an empty one
    // can't be dereferenced.
    info->changePopLayerInfo(CLoadXml::GetXml()->GetActiveReward().begin()->first);
    run(0.5);
    shoot("boxes-info");
    EXPECT_EQ(log.lines, std::vector<std::string>{});
}

TEST_F(PopupLook, OfTheRole) {
    player->m_currentZone.name = "虎牢關";
    open(&FinalMainLayer::OnRoleInfo, "role");
    close("NewRoleLayer");
    open(&FinalMainLayer::OnChangeHead, "role-head");
    close("NewChangeHeadLayer");
    open(&FinalMainLayer::OnChangeName, "role-name");
    close("NewChangeNameLayer");
    // Needs the new name as its argument, so open() can't call it.
    hub->OnChangeNameAsk("常山趙子龍");
    run(0.5);
    shoot("role-ask");
    close("NewChangeNameAskLayer");

    auto card = NewPlayerInfoPopLayer::create();
    RespRoleInfoMsg other;
    other.mutable_role()->set_name("江東小霸王");
    other.mutable_role()->set_level(37);
    // This is the player's own rank, not that of the role on the card.
    player->GetGuild()->set_permission(EGuildPermission_Chief);
    card->changeValueInPopLayer(other);
    hub->addChild(card, 2);
    run(0.5);
    shoot("player");
    EXPECT_EQ(log.lines, std::vector<std::string>{});
}

TEST_F(PopupLook, OfSettingsAndNews) {
    RespBulletinMsg news;
    news.set_bulletinid(1201);
    news.add_arglist("江東小霸王");
    news.add_arglist("諸葛亮");
    MessageCmd::GetCmd()->HandleManager(190, encode(news));
    run(6);
    shoot("news");
    open(&FinalMainLayer::OnSetting, "settings");
    player->m_bIsAppTest = true;  // reads the notices from the pack
    tap("Button_Notice");
    // Put back right after the tap, before time runs on.
    player->m_bIsAppTest = false;
    run(0.2);
    shoot("notices");
    tap("Button_Closed");
    tap("Button_Response");
    run(0.2);
    shoot("feedback0");
    tap("ImageView_Input_Bg");
    keyboard::insert("虎牢關的箭樓射不到城門，弩兵白白站在那裡。");
    run(0.2);
    shoot("feedback");
    EXPECT_EQ(log.lines, std::vector<std::string>{});
}
