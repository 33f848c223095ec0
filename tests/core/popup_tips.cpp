/*
 * Opens the small popups, messages and text fields over the town's picture, then checks their
 * wording, their answers and how they share the screen. The fixture writes and loads the rows they
 * read; open() puts a popup into the scene and lets half a second pass, and press() taps its
 * buttons. Requests are compared with what the server should get, and the log has to stay empty
 * unless a test asks for an id that has no row.
 */
#include "battle/NewMonsterTipsLayer.h"
#include "core/ComLoadingLayer.h"
#include "core/GameApi.h"
#include "core/guide/GuidePromtLayer.h"
#include "core/text/ChatCursorTextField.h"
#include "core/text/ColorLable.h"
#include "core/text/CursorTextField.h"
#include "core/tips/NewMyTipLayer.h"
#include "core/tips/NewOtherItemTips.h"
#include "data/ItemRows.h"
#include "engine/ui/Panel.h"
#include "generals/GeneralManager.h"
#include "generals/NewSoulTipsLayer.h"
#include "LogLines.h"
#include "shop/vip/NewPrivilegeTipLayer.h"
#include "shots_stage.h"
#include "stores/requests.h"
#include "vo/KqVGenSoul.pb.h"

using namespace engine;

namespace {

// The number that table 50 gives to ReqShowRechargeInfoMsg, by which the tests recognise the
// request.
constexpr int rechargeInfo = 14;

class Tips : public ShotsStage {
  protected:
    Tips() {
        // Columns are found by position, so each row starts as "0" throughout and only the needed
        // ones are filled. Column 0 is the id: 37 and 900 are what the tests pass to create().
        std::vector<std::string> general(24, "0"), monster(22, "0");
        general[0] = "37", general[3] = "4", general[11] = "集齊80個可招募諸葛亮";
        monster[0] = "900", monster[2] = "5", monster[3] = "3", monster[4] = "7", monster[8] = "35";
        monster[6] = "人中呂布，馬中赤兔。虎牢關前，無人敢當其鋒。";
        monster[16] = "name007.png";
        tables.write(113, row(general));
        tables.write(121, row(monster));
        tables.write(44, row({"1213", "0", "等級"}));
        tables.write(50, row({std::to_string(rechargeInfo), "0", "0", "ReqShowRechargeInfoMsg"}));
        CLoadXml::GetXml()->LoadTablesXml();
    }
    // Taps the middle of the button in world coordinates, so it works wherever the popup has been
    // placed. The button has to exist in the popup's layout.
    static void press(Screen* popup, const char* button) {
        Rect area = popup->root()->find(button)->worldBounds();
        tap({area.x + area.width / 2, area.y + area.height / 2});
    }
    // The plain pointer handed back is good only as long as the scene holds the popup, for the
    // reference passed in ends with this call.
    template <class T>
    T* open(Ref<T> popup) {
        scene->addChild(popup, 2);
        run(0.5);
        return popup;
    }
    static VItemData pill() {
        VItemData item;
        item.name = "還魂丹", item.quality = 3, item.canSell = true, item.price = 860,
        item.icon = "50020.png";
        item.desc = "華佗遺方，以七味山藥煉成。武將服下，得經驗五千。";
        return item;
    }

    // Finds the background of one message, goes up two parents to the node that holds them all,
    // and counts its children. The layer must be registered already, so a message has to be sent
    // before this is called; with no message left it gives 0.
    static size_t messages() {
        Node* line = GamePlayer::GetPlayer()->GetRegisterLayer("CommonTipLayer")->find("ImageView_bg");
        return line ? line->parent()->parent()->children().size() : 0;
    }

    Requests server;
    LogLines log;
};

}  // namespace

TEST_F(Tips, WhatHasNoWordingShowsNoEmptyLine) {
    const auto isSaid = [](int text) {
        GameApi::SendError(text);
        return GamePlayer::GetPlayer()->GetRegisterLayer("CommonTipLayer") != nullptr;
    };
    // The number without wording goes first: isSaid() only looks whether the layer is there, and
    // after 1213 it would be there for both.
    EXPECT_FALSE(isSaid(99));
    EXPECT_TRUE(isSaid(1213));
}

TEST_F(Tips, OfPeopleAndItems) {
    VGenSoul soul;
    soul.set_genid(37);
    soul.set_num(26);
    GeneralManager::getInstance()->SetGenSoul(soul);
    auto general = open(NewSoulTipsLayer::create(37));
    EXPECT_EQ(text(general, "Label_Number"), "26");
    shoot("tip-soul");

    // Placed like any node, while a touch far beside it still closes it.
    general->setPosition(300, 500);
    // The position reaches the picture inside the popup, which is why a touch at (5, 5) can still
    // land on the popup itself and close it.
    EXPECT_EQ(general->root()->find("ImageView_Bg")->position(), (Vec2{300, 500}));
    general->setMidPos();
    EXPECT_EQ(general->position(), (Vec2{640, 360}));
    tap({5, 5});
    run(0.5);
    EXPECT_FALSE(isOpen("NewSoulTipsLayer"));

    auto monster = open(NewMonsterTipsLayer::create(900));
    EXPECT_EQ(text(monster, "Label_DataType") + text(monster, "Label_Number"), "等級35");
    shoot("tip-monster");
    monster->close();
    run(0.5);

    auto item = open(NewOtherItemTips::create(pill()));
    item->setPosition(20, 30);
    EXPECT_EQ(item->position(), (Vec2{20, 30}));
    item->setMidPosition();
    // Centring gives (440, 260) here and not the (640, 360) of the soul tip, so the two popups
    // measure their position from different points of themselves.
    EXPECT_EQ(item->position(), (Vec2{440, 260}));
    shoot("tip-item");
    // The log is checked before the unknown ids are tried, so the two lines counted below can only
    // come from them.
    EXPECT_EQ(log.lines, std::vector<std::string>{});

    NewSoulTipsLayer::create(12345);
    NewMonsterTipsLayer::create(12345);
    EXPECT_EQ(log.lines.size(), 2u);
}

TEST_F(Tips, MessagesMakeWayForWhatOpens) {
    GameApi::SendError("購買成功");
    run(0.7);
    ComLoadingLayer::ReqNetworking(rechargeInfo);
    // The first message is 1.1 seconds old by now and still shown, so when it is gone after the
    // popup opens, that isn't a matter of its age.
    run(0.4);
    EXPECT_EQ(messages(), 1u) << "a request alone opens nothing";
    ComLoadingLayer::RespNetworking(0);
    GameApi::SendError("元寶不足");  // why the question opens
    open(NewPrivilegeTipLayer::create());
    // One of two is left: the older message made way, while the one sent just before the popup
    // stays to be read, then fades within the next 2.5 seconds.
    EXPECT_EQ(messages(), 1u);
    run(2.5);
    EXPECT_EQ(messages(), 0u);
}

TEST_F(Tips, ABurstOfMessagesStaysAFewLines) {
    // No frame passes between the calls, so the limit has to hold while messages are added and
    // can't rely on old ones fading.
    for (int i = 0; i < 1000; ++i) GameApi::SendError("伺服器忙碌");
    EXPECT_LE(messages(), 100u);
    run(4);
    GameApi::SendError("購買成功");
    EXPECT_EQ(messages(), 1u);
}

TEST_F(Tips, APopupDarkensLessOnlyOverAnotherThatStays) {
    const auto darkness = [](Screen* popup) {
        // The dark ground is the child drawn first, and the alpha of its fill is the measure. The
        // cast to a reference throws if that child isn't a Panel.
        return dynamic_cast<Panel&>(*popup->childrenInDrawingOrder().front()).fill()->a;
    };
    auto first = open(NewPrivilegeTipLayer::create());
    const int alone = darkness(first);
    // The first popup is only told to close, with no time passing before the next is added, so it
    // may still be leaving. The new one must be as dark as if it were alone; the third opens over
    // one that stays and is lighter.
    first->close();
    EXPECT_EQ(darkness(open(NewMyTipLayer::createGemUnsetTip({}, "攻擊之玉", 3000))), alone);
    EXPECT_LT(darkness(open(NewPrivilegeTipLayer::create())), alone);
}

TEST_F(Tips, Questions) {
    std::vector<bool> answers;
    auto ask = [&] {
        // The handler is bound to the scene, which outlives the question, and each answer is added
        // to `answers` in the order given.
        Handler<bool> answered(scene.get(), [&](bool confirmed) { answers.push_back(confirmed); });
        return open(NewMyTipLayer::createGemUnsetTip(std::move(answered), "攻擊之玉", 3000));
    };
    auto question = ask();
    shoot("question");
    EXPECT_EQ(text(question, "Label_tipUnset"), "拆下「攻擊之玉」需要 3000 銀兩，\n寶石會回到背包。");
    // Both buttons are pressed without a frame between them, and only the first may count. The
    // `false` in the answers comes from the second question.
    press(question, "Button_confirm");
    press(question, "Button_cancel");
    run(0.5);
    press(ask(), "Button_cancel");
    run(0.5);
    EXPECT_EQ(answers, (std::vector{true, false}));

    auto gold = open(NewPrivilegeTipLayer::create());
    shoot("gold");
    press(gold, "Button_Cancel");
    run(0.5);
    EXPECT_FALSE(isOpen("NewPrivilegeTipLayer"));
    press(open(NewPrivilegeTipLayer::create()), "Button_Sure");
    EXPECT_TRUE(server.got(rechargeInfo, ""));
    run(0.5);
    // The scene stands in for the open recharge screen, since only the registered name matters
    // here. It is taken out again below because the player outlives the test.
    GamePlayer::GetPlayer()->RegisterGameLayer("NewGameVIP", scene, true, true);
    press(open(NewPrivilegeTipLayer::create()), "Button_Sure");
    GamePlayer::GetPlayer()->RemoveRegisterLayer("NewGameVIP");
    EXPECT_TRUE(server.nothingMore()) << "the recharge screen is open already";
}

TEST_F(Tips, OnceForAFeature) {
    for (int type = GUIDE_PROMT_RUSES; type <= GUIDE_PROMT_CAMPAIGN; ++type) {
        GameApi::showGuidePromt(static_cast<GuidePromtType>(type));
        run(0.5);
        shoot("promt" + std::to_string(type));
        // Each prompt is removed before the next is shown, so findScreen() can't return an earlier
        // one.
        findScreen<GuidePromtLayer>()->removeFromParent();
    }
    EXPECT_EQ(log.lines, std::vector<std::string>{});
}

TEST_F(Tips, TextFieldsAndColours) {
    auto board = layouts::load("ui/NewVersionUI/NewTips_Privilege.json");
    board->removeAllChildren();
    // Puts a stretched picture over `area`, given by its lower left corner, and the content 16 in
    // from its left edge. An anchor at the top hangs the content 16 below the upper edge, any
    // other centres it: the body's area is 182 high, so its text starts at 166, while the title's
    // is 62 high and its text sits at 31.
    auto place = [&](const char* picture, Rect area, Ref<Widget> content, Vec2 anchor) {
        auto ground = ImageView::create(picture);
        ground->setFixedSize({area.width, area.height});
        ground->setBorders({12, 12, 12, 12});
        ground->setPosition(area.x + area.width / 2, area.y + area.height / 2);
        content->setAnchor(anchor);
        content->setPosition(16 + anchor.x, anchor.y > 0.5f ? area.height - 16 : area.height / 2);
        board->addChild(ground);
        ground->addChild(content);
    };
    auto title = ChatCursorTextField::textFieldWithPlaceHolder("標題", "Arial", 25, {268, 40});
    auto body = CursorTextField::initCursorTextField("寫點什麼", "Arial", 25, {268, 150}, true, 400);
    auto empty = ChattingCursorLeftTextField::textFieldWithPlaceHolder("說點什麼", "Arial", 25, {248, 40});
    place("kit/hollow.png", {20, 280, 300, 62}, title, {0, 0.5f});
    place("kit/hollow.png", {20, 80, 300, 182}, body, {0, 1});
    place("kit/hollow.png", {340, 280, 280, 62}, empty, {0, 0.5f});
    place("kit/band.png", {340, 80, 280, 182},
          ColorLable::create("軍團公告：{|255,214,90|今晚八點/}攻打{|255,120,90|虎牢關/"
                             "}，請{|120,230,160|各位團員/}準時集合。",
                             248, 25),
          {0, 1});
    board->setAnchor({0.5f, 0.5f});
    board->setPosition(director::visibleCentre());
    scene->addChild(board);
    title->setText("出征前夕");
    // Opening the keyboard makes this the field that the inserted text goes to.
    body->openIME();
    keyboard::insert("兄長：\n糧草已備，三日後可到新野，與諸葛先生會合");
    run(0.1);
    shoot("fields");
    EXPECT_EQ(log.lines, std::vector<std::string>{});
}
