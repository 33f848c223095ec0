/*
 * Tests the pub from the tap on its building to the general or souls that end up in the store. The
 * fixture opens the pub with a chosen state, builds replies for one or ten recruits and reads back
 * which kind was asked for. A test taps, checks the request, answers with tell, and then looks
 * both at the popups and at the stores behind them. Refusals, the newbie guide and replies that
 * come after the pub has closed go the same way.
 */
#include "core/GameApi.h"
#include "core/guide/NewGuideManager.h"
#include "core/Quality.h"
#include "core/TownMarks.h"
#include "engine/ui/Panel.h"
#include "generals/GeneralManager.h"
#include "generals/NewCommonRecruitPopLayer.h"
#include "generals/recruit/NewVersionRecruitLayer.h"
#include "msg/kqMRecruitGeneralCmd.pb.h"
#include "town/town_stage.h"

using namespace engine;

namespace {

using Reply = RespRecruitGeneralMsg;
constexpr int newcomer = 4, owned = 2, unknown = 9999;

class Recruit : public TownStage {
  protected:
    // As the server tells it when the building is tapped. Seconds until something is free.
    void open(int freeLeft, int coinWait, int goldWait, bool first = false) {
        // Enters the town only once, so a test can open the pub several times in a row.
        if (!FinalMainLayer::getInstance()) enter();
        FinalMainLayer::getInstance()->OnRecruit();
        // A failed ASSERT leaves only this helper; the calling test goes on.
        ASSERT_TRUE(isAsked("ReqRecruitShowMsg"));
        RespRecruitShowMsg state;
        state.set_lowmax(5);
        state.set_lowcur(freeLeft);
        // The state carries points in game time. A wait of 0 or less gives a moment that has
        // already come, so no countdown is due.
        state.set_lowremaintime(GamePlayer::GameTime() + coinWait);
        state.set_highremaintime(GamePlayer::GameTime() + goldWait);
        state.set_highfirst(first);
        tell("ReqRecruitShowMsg", state);
        run(0.3);
    }
    void closePub() {
        tap("Button_Close");
        run(0.3);
        ASSERT_FALSE(isOpen("NewVersionRecruitLayer"));
    }
    // The kind that was asked for, 0 when nothing was.
    int askedFor() {
        ReqRecruitGeneralMsg request;
        // isAsked comes first, so lastBody is decoded only after a recruit request; a body that
        // can't be decoded gives 0 as well.
        return isAsked("ReqRecruitGeneralMsg") && decode(request, lastBody) ? request.recruittype() : 0;
    }
    // Builds one result for either message, as the single reply and each of the ten name their
    // fields alike. The last argument has two meanings: for a new general it is his level,
    // otherwise the souls that are added. So owned with 5 brings 5 souls and a new total of 45.
    template <class Result>
    static Result brings(typename Result::RecruitGetType type, int general, int souls = 0) {
        Result result;
        result.set_recruitgettype(type);
        // Plain souls come without a general, while a repeated general brings both himself and
        // souls.
        if (type != Result::RECRUIT_SOUL) {
            result.mutable_gen()->set_genid(general);
            result.mutable_gen()->set_quality(8);
            result.mutable_gen()->set_attack(405);
        }
        if (type == Result::RECRUIT_GEN) {
            result.mutable_simplegen()->set_genid(general);
            result.mutable_simplegen()->set_level(souls);
            return result;
        }
        for (VGenSoul* soul : {result.mutable_vgensoul(), result.mutable_vaddgensoul()})
            soul->set_genid(general);
        // The first is the new total, which the store keeps; the second is what was won, which the
        // popup shows.
        result.mutable_vgensoul()->set_num(40 + souls);
        result.mutable_vaddgensoul()->set_num(souls);
        return result;
    }
    static Reply one(Reply::RecruitGetType type, int general, int souls = 0) {
        auto result = brings<Reply>(type, general, souls);
        result.set_gold(77);
        result.set_curcoin(88);
        // Says gold whichever button was tapped, so these replies never touch the count of free
        // turns for coins.
        result.set_recruittype(RecruitType_Gold);
        result.set_cooldownendtimesec(GamePlayer::GameTime() + 100);
        return result;
    }
    // Looks at the widget's own flag, not at its parents', and needs a widget of that name to
    // exist.
    static bool shows(const char* name) { return find(name)->isVisible(); }
    static bool live(const char* button) { return find(button)->isTouchEnabled(); }
    static GeneralManager& generals() { return *GeneralManager::getInstance(); }
};

}  // namespace

TEST_F(Recruit, ThePubSaysWhatIsFree) {
    // Each row names the one label that should show on either side and its text, with nullptr
    // where the text isn't compared. The countdown doesn't roll over into days: 3661 seconds read
    // 01:01:01 and 360000 read 100:00:00.
    const struct {
        int freeLeft, coinWait, goldWait;
        const char *left, *leftText, *middle, *middleText;
    } states[] = {{3, 0, 0, "Label_TodayFreeLeft", "3/5", "Label_TodayFreeMiddle", nullptr},
                  {3, -90, -1, "Label_TodayFreeLeft", "3/5", "Label_TodayFreeMiddle", nullptr},
                  {0, 0, 3661, "Label_UseNone", nullptr, "Label_CountTimeMiddle", "01:01:01"},
                  {2, 360000, 59, "Label_CountTimeLeft", "100:00:00", "Label_CountTimeMiddle", "00:00:59"}};
    for (const auto& state : states) {
        SCOPED_TRACE(state.coinWait);
        open(state.freeLeft, state.coinWait, state.goldWait);
        for (const char* name : {"Label_TodayFreeLeft", "Label_UseNone", "Label_CountTimeLeft"})
            EXPECT_EQ(shows(name), std::string(name) == state.left) << name;
        for (const char* name : {"Label_TodayFreeMiddle", "Label_CountTimeMiddle"})
            EXPECT_EQ(shows(name), std::string(name) == state.middle) << name;
        // Free means turns left and no wait. The third row has no wait but no turns, the last has
        // 2 turns but must wait, and both show the price.
        const bool free = std::string(state.left) == "Label_TodayFreeLeft";
        EXPECT_EQ(shows("ImageView_651"), !free) << "the price";
        EXPECT_EQ(shows("ImageView_Left"), free);
        if (state.leftText) {
            EXPECT_EQ(textOf(free ? "Label_Time_Left" : state.left), state.leftText);
        }
        if (state.middleText) {
            EXPECT_EQ(textOf(state.middle), state.middleText);
        }
        closePub();
    }
    open(0, 0, 0);
    const int price = strtoi(textOf("LabelAtlas_Left"));
    // Having exactly the price is enough; one coin less changes the colour. The pub stays open
    // meanwhile, so the label has to follow the purse.
    for (auto [coin, color] : {std::pair(price, priceColor), {price - 1, shortColor}}) {
        player->GetRole()->set_coin(coin);
        run(0.1);
        EXPECT_EQ(find("LabelAtlas_Left")->tint(), color) << coin;
    }
}

TEST_F(Recruit, WhoCameIsShownAndKept) {
    open(5, 0, 0, true);
    for (auto [button, kind] : {std::pair("Button_RecruitLeft", 1), {"Button_RecruitMiddle", 3}}) {
        tap(button);
        // From the tap until the popup is closed with Button_Sure the pub takes no other recruit.
        EXPECT_FALSE(live("Button_RecruitTen"));
        EXPECT_EQ(askedFor(), kind);
        tell("ReqRecruitGeneralMsg", one(Reply::RECRUIT_SOUL, owned, 5));
        // 40 held before and 5 added; the popup further down shows only the 5.
        EXPECT_EQ(generals().soulCount(owned), 45);
        EXPECT_EQ(player->GetRole()->gold(), 77);
        EXPECT_EQ(player->GetRole()->coin(), 88);
        run(1);
        EXPECT_EQ(textOf("Label_Number"), "5");
        tap("Button_One");
        EXPECT_EQ(askedFor(), kind) << "again the same";
        EXPECT_FALSE(isOpen("NewCommonRecruitPopLayer"));

        // A general waits for a tap, also one who turns into souls.
        const bool isNew = kind == 1;
        tell("ReqRecruitGeneralMsg",
             isNew ? one(Reply::RECRUIT_GEN, newcomer, 31) : one(Reply::RECRUIT_GEN_REPEATED, owned, 30));
        // Holds in both rounds: the first stores level 31 and the second, about another general,
        // must leave it alone.
        EXPECT_EQ(generals().GetSimpleGen(newcomer)->level(), 31);
        run(1);
        EXPECT_EQ(textOf("Label_1"), "405");
        EXPECT_EQ(textOf("Label_Add1"), "+0");
        // Button_Sure wakes only after the general has been tapped away and what was won is on
        // show.
        EXPECT_FALSE(live("Button_Sure"));
        tap("Panel_TouchMove");
        run(1.1);
        EXPECT_EQ(textOf("Label_Won"), isNew ? "獲得武將趙雲" : "獲得關羽將魂 ×30");
        EXPECT_EQ(shows("ImageView_855"), !isNew) << "why there are only souls";
        EXPECT_EQ(shows("Label_Number"), !isNew);
        tap("Button_Sure");
        run(0.3);
        EXPECT_TRUE(live("Button_RecruitTen"));
    }
    EXPECT_EQ(TownMarks::getInstance()->lowRecruitFreeCount, 5) << "recruits for gold leave them";
    closePub();
}

TEST_F(Recruit, TenComeOneAfterAnother) {
    open(5, 0, 0);
    tap("Button_RecruitTen");
    EXPECT_TRUE(isAsked("ReqRecruitGeneralTenTimesMsg"));
    RespRecruitGeneralTenTimesMsg ten;
    ten.set_curgold(12);
    *ten.add_recruitgeneral() = brings<RecruitGeneral>(RecruitGeneral::RECRUIT_GEN, newcomer, 32);
    *ten.add_recruitgeneral() = brings<RecruitGeneral>(RecruitGeneral::RECRUIT_GEN_REPEATED, owned, 30);
    for (int id = 11; id <= 18; ++id) {
        *ten.add_recruitgeneral() = brings<RecruitGeneral>(RecruitGeneral::RECRUIT_SOUL, id, id);
    }
    tell("ReqRecruitGeneralTenTimesMsg", ten);
    // All is kept before any of it is shown.
    EXPECT_EQ(generals().GetSimpleGen(newcomer)->level(), 32);
    // The totals come from the replies: 40 + 30 here and 40 + 18 for the last one.
    EXPECT_EQ(generals().soulCount(owned), 70);
    EXPECT_EQ(generals().soulCount(18), 58);
    EXPECT_EQ(player->GetRole()->gold(), 12);

    Node* show = player->GetRegisterLayer("NewTenLotteryTipLayer");
    const auto cards = [&] {
        int count = 0;
        // The cards carry consecutive tags, so the first tag without a node ends the loop; cards
        // not yet turned up are there but hidden.
        for (int tag = 1569; Node* card = show->findTag(tag); ++tag) count += card->isVisible();
        return count;
    };
    run(0.5);
    // Each of the two generals takes two taps. The first leaves the number of cards as it was, the
    // second lays his card down at once, which the next round's first check sees without any time
    // passing.
    for (int general = 0; general < 2; ++general) {
        EXPECT_EQ(cards(), general);
        tap("Panel_TouchMove");
        run(1.1);
        EXPECT_EQ(cards(), general);
        tap("Panel_TouchMove");
    }
    EXPECT_FALSE(live("Button_Ten"));
    // The eight soul results follow by themselves, and only then can the next ten be asked for.
    run(3);
    EXPECT_EQ(cards(), 10);
    tap("Button_Ten");
    EXPECT_TRUE(isAsked("ReqRecruitGeneralTenTimesMsg"));

    tell("ReqRecruitGeneralTenTimesMsg", RespRecruitGeneralTenTimesMsg());
    // An unset number reads as 0 in protobuf, so copying the field blindly would empty the purse.
    EXPECT_EQ(player->GetRole()->gold(), 12) << "the reply doesn't tell it";
    run(1);
    tap("Button_Sure");
    run(0.3);
    EXPECT_TRUE(live("Button_RecruitTen"));
    closePub();
}

TEST_F(Recruit, RefusalsCostNothing) {
    open(5, 0, 0);
    const int gold = player->GetRole()->gold();
    const auto refuse = [&](Reply::Status status) {
        tap("Button_RecruitMiddle");
        ASSERT_EQ(askedFor(), 3);
        // The refusal carries all that a success would, with gold 77 and a level of 33 that no
        // other reply uses. Only the status tells the game to keep none of it.
        Reply refusal = one(Reply::RECRUIT_GEN, newcomer, 33);
        refusal.set_status(status);
        tell("ReqRecruitGeneralMsg", refusal);
        EXPECT_EQ(player->GetRole()->gold(), gold);
        EXPECT_NE(generals().GetSimpleGen(newcomer)->level(), 33);
        EXPECT_FALSE(isOpen("NewCommonRecruitPopLayer"));
        run(0.3);
    };
    refuse(Reply::RECRUIT_FAILED_GOLD_NOT_ENOUGH);
    ASSERT_TRUE(isOpen("NewPrivilegeTipLayer"));
    // The offer has to go before the next round can tap the pub's button again.
    tap("Button_Cancel");
    run(0.3);
    refuse(Reply::RECRUIT_FAILED_COIN_NOT_ENOUGH);
    ASSERT_TRUE(isOpen("NewTreasureTipLayer"));
    tap("Button_Cancel");
    run(0.3);

    // A button within a panel of its kind.
    auto panel = Panel::create();
    panel->setTag(RecruitType_Coin);
    auto inner = Panel::create();
    panel->addChild(inner);
    // The inner panel has no tag of its own, so the kind must be found on its parent.
    dynamic_cast<NewVersionRecruitLayer*>(player->GetRegisterLayer("NewVersionRecruitLayer"))
        ->OnRecruit(inner);
    EXPECT_EQ(askedFor(), RecruitType_Coin);
    // Answers the request just made, so that the pub can be used again for the next refusal.
    Reply failed;
    failed.set_status(Reply::RECRUIT_ERROR);
    tell("ReqRecruitGeneralMsg", failed);
    run(0.1);

    // The guide waited for a result that never came; it does not hold the player back.
    auto guide = NewGuideManager::getNewGuideManager();
    // Puts the guide on the step that waits for a recruited general. After the refusal and the
    // closing of the pub it should be back at the step that opens the building.
    guide->setNewbieGuideIndex(guide->getGuildIdForKey("Get_generals1"));
    refuse(Reply::RECRUIT_ERROR);
    EXPECT_EQ(tip(), GameApi::GetString(1000));
    EXPECT_TRUE(live("Button_RecruitMiddle")) << "may be tried again";
    closePub();
    ComLoadingLayer::RespNetworking(0);
    run(4.5);
    EXPECT_EQ(guide->getNewbieGuideIndex(), guide->getGuildIdForKey("Open_generals1"));
    // The guide is shared between tests, so its step is reset here.
    guide->setNewbieGuideIndex(-1);
    ComLoadingLayer::RespNetworking(0);
}

// After a lost line: the general has come, only the answer has not.
TEST_F(Recruit, TheGuideGoesPastTurnsThatWouldCost) {
    enter();
    auto guide = NewGuideManager::getNewGuideManager();
    struct Case {
        int freeLeft, goldWait;
        const char* next;
    };
    // With a free turn for coins the guide stays where it is; with only the gold one free it goes
    // on to that; with neither it goes straight to closing the pub.
    for (auto [freeLeft, goldWait, next] :
         {Case{5, 0, "General_recruitment"}, {0, 0, "Senior_Recruitment"}, {0, 60, "Close_recruit"}}) {
        // Set before the pub opens, since the step is skipped when the pub's state arrives.
        guide->setNewbieGuideIndex(guide->getGuildIdForKey("General_recruitment"));
        open(freeLeft, 0, goldWait);
        EXPECT_EQ(guide->getNewbieGuideIndex(), guide->getGuildIdForKey(next));
        player->GetRegisterLayer("NewVersionRecruitLayer")->removeFromParent();
    }
    guide->setNewbieGuideIndex(-1);
}

TEST_F(Recruit, RepliesAfterThePubHasClosed) {
    open(5, 0, 0);
    player->GetRegisterLayer("NewVersionRecruitLayer")->removeFromParent();
    tell("ReqRecruitGeneralMsg", one(Reply::RECRUIT_SOUL, owned, 9));
    // 40 + 9 reach the store though no screen is left to show them.
    EXPECT_EQ(generals().soulCount(owned), 49);
    EXPECT_EQ(player->GetRole()->coin(), 88);
    RespRecruitGeneralTenTimesMsg ten;
    for (int id = 11; id <= 20; ++id)
        *ten.add_recruitgeneral() = brings<RecruitGeneral>(RecruitGeneral::RECRUIT_SOUL, id, 1);
    tell("ReqRecruitGeneralTenTimesMsg", ten);
    EXPECT_EQ(generals().soulCount(20), 41);
    // Gives a popup time to appear; without it the next check would pass too early to mean
    // anything.
    run(1);
    EXPECT_FALSE(isOpen("NewCommonRecruitPopLayer") || isOpen("NewTenLotteryTipLayer"));
}

// Whoever brings a general may show him the same way; a general that the tables don't know does no harm.
TEST_F(Recruit, AGeneralFromElsewhere) {
    enter();
    // The unknown id goes through the same checks as the known one, so the popup has to cope
    // without a table row for it.
    for (int id : {newcomer, unknown}) {
        auto popup = NewCommonRecruitPopLayer::createGuild();
        FinalMainLayer::getInstance()->addChild(popup, 2);
        VGenInfo general;
        general.set_genid(id);
        popup->ShowGen(general);
        run(0.3);
        // There was no request that could be repeated, so Button_One is hidden and Button_Sure
        // stands alone in the middle.
        EXPECT_FALSE(shows("Button_One"));
        EXPECT_NEAR(middleOf("Button_Sure").x, 640, 1);
        EXPECT_GT(find("Button_Sure")->worldBounds().y, 64) << "above the status bar";
        tap("Button_Sure");
        run(0.3);
        EXPECT_FALSE(isOpen("NewCommonRecruitPopLayer"));
    }
}
