/*
 * Plays the friends screen against a scripted server. The fixture fills the reply for entering the
 * game, opens the screen and empties the record of requests. A test then taps widgets by name,
 * reads what was sent through asked() or sent(), and feeds replies with answer() or unasked news
 * with push(). Results are read from the widgets and from the friends store behind them. Reading
 * the record also empties it, so the order of those calls matters. Where a reply isn't spelled
 * out, noMoreAnswers() ends the wait before the next step.
 */
#include "data/TextRows.h"
#include "engine/ui/Keyboard.h"
#include "msg/KqMFriendAdd.pb.h"
#include "msg/KqMFriendAgree.pb.h"
#include "msg/KqMFriendDel.pb.h"
#include "msg/KqMFriendGiveGrain.pb.h"
#include "msg/KqMFriendRefuse.pb.h"
#include "msg/KqMFriendView.pb.h"
#include "msg/KqMOneKeyMakeFriend.pb.h"
#include "msg/KqMPushFriendApply.pb.h"
#include "msg/KqMPushFriendDel.pb.h"
#include "msg/KqMPushFriendPassOrRefuse.pb.h"
#include "msg/KqMPushGaveMeGrain.pb.h"
#include "social/friends/NewFriendApplyListLayer.h"
#include "social/friends/NewFriendLayer.h"
#include "social/friends/NewGetStrengthLayer.h"
#include "social_stage.h"
#include "vo/KqVGuild.pb.h"

using namespace engine;

namespace {

constexpr const char* list = "ScrollView_FriendList";

// Friends are 101 to 103 and applicants 201 to 203. Tests rely on these ids, since widgets are
// named after them, as in roleid102 or applyid202.
class Friends : public SocialStage {
  protected:
    Friends() {
        for (auto [id, name] : {std::pair{101, "趙子龍"}, {102, "大喬"}, {103, "馬孟起"}}) {
            *reply.add_friendlist() = friendRole(id, name);
            VApplyFriend& request = *reply.add_applyfriendlist();
            // Applicant 201 shares the name of friend 101, so a row can be told apart by its id
            // but not by its name.
            request.set_sendroleid(id + 100);
            request.set_name(name);
        }
        // Opening the screen sends requests of its own. They are settled first and then dropped
        // from the record, or the first asked() in a test would report them too.
        enter()->OnFriend();
        run(0.3);
        noMoreAnswers();
        asked();
    }
    // The time is counted back from the game clock, so a negative number of seconds puts the gift
    // in the future.
    static VGrain gift(int id, int seconds) {
        VGrain gift;
        gift.set_rolefriednid(id);
        gift.set_gavetime(GamePlayer::GameTime() - seconds);
        return gift;
    }
    // All gifts come from friend 101 and keep the order of the arguments, so tests list the oldest
    // first. Six more may be taken.
    static RespOpenGaveGrainMsg gifts(std::initializer_list<int> ages) {
        RespOpenGaveGrainMsg message;
        message.set_surreceivetimes(6);
        for (int age : ages) *message.add_grainlist() = gift(101, age);
        return message;
    }
    void openGifts(std::initializer_list<int> ages) {
        tap("Button_GetRations");
        answer("ReqOpenGaveGrainMsg", gifts(ages));
        noMoreAnswers();
        asked();
    }
};

// Turns a bare number into the status of the given message, so that tables can hold numbers. The
// same number means different things in different messages: 3 is a full friend list for one and a
// spent daily allowance for another.
template <class Message>
Message with(int status) {
    Message message;
    message.set_status(static_cast<typename Message::Status>(status));
    return message;
}

}  // namespace

TEST_F(Friends, ARequestIsAcceptedOrRefused) {
    EXPECT_EQ(textOf("Label_ApplyNum"), "3");
    tap("Button_AskInfo");
    // The latest in the reply stands on top: 201, 202, 203 are shown in reverse.
    EXPECT_EQ(rows("ScrollView_ApplyInfoList"), (Names{"applyid203", "applyid202", "applyid201"}));
    tap("Button_Agree");
    EXPECT_EQ(asked(), Names{}) << "nobody is chosen";

    tap("applyid202");
    tap("Button_Agree");
    // Accepting also asks for the friend list in the same step, because the new friend has to come
    // from the server.
    EXPECT_EQ(asked(), (Names{"ReqFriendAgreeMsg", "ReqFriendViewMsg"}));
    answer("ReqFriendAgreeMsg", with<RespFriendAgreeMsg>(RespFriendAgreeMsg::YOUR_COUNT_LIMIT_ERR));
    noMoreAnswers();
    EXPECT_EQ(rows("ScrollView_ApplyInfoList").size(), 3u) << "waits until there is room";
    tap("applyid202");
    tap("Button_Agree");
    noMoreAnswers();
    EXPECT_EQ(rows("ScrollView_ApplyInfoList"), (Names{"applyid203", "applyid201"}));
    // With 202 gone nobody is chosen, and the button is locked until a row is tapped.
    EXPECT_FALSE(find("Button_Agree")->isTouchEnabled());

    // The same player has asked twice.
    RespPushFriendApplyMsg again;
    again.mutable_applyfriend()->set_sendroleid(203);
    push(136, again);
    // 203 and 201 were left, and the second request from 203 is counted beside its first, which
    // makes 3. Refusing 203 below takes both of them out at once and leaves 201.
    EXPECT_EQ(textOf("Label_ApplyNum"), "3");
    tap("applyid203");
    tap("Button_Refuse");
    EXPECT_EQ(sent<ReqFriendRefuseMsg>().appleyroleid(), 203);
    noMoreAnswers();
    EXPECT_EQ(rows("ScrollView_ApplyInfoList"), Names{"applyid201"});
}

TEST_F(Friends, ANewFriendBringsANewList) {
    RespPushFriendPassOrRefuseMsg accepted;
    // The name holds a format sign on purpose. The tip has to show it unchanged, so a name must
    // not be used as a format itself.
    accepted.mutable_friendroleinfo()->set_name("%s呂布");
    push(139, accepted);
    EXPECT_EQ(tip(), "%s呂布已成為您的好友");
    EXPECT_TRUE(isAsked("ReqFriendViewMsg"));
    // The store is emptied at once, while the rows stay until the new list arrives. A row tapped
    // in between, as 101 is below, finds no friend behind it and must open no card.
    EXPECT_TRUE(friends->getFriendFindList().empty());
    EXPECT_EQ(rows(list).size(), 3u) << "until the answer is there";
    noMoreAnswers();
    tap("roleid101");
    EXPECT_FALSE(isOpen("NewFriendInfoViewLayer"));

    RespFriendViewMsg view;
    for (int id : {104, 101}) *view.add_rolelist() = friendRole(id, "呂布");
    answer("ReqFriendViewMsg", view);
    EXPECT_EQ(rows(list), (Names{"roleid104", "roleid101"}));
    // The same push also brings refusals. Those change no friendship, so nothing is asked and both
    // rows stay.
    accepted.set_status(RespPushFriendPassOrRefuseMsg::FIALD_REFUSE);
    push(139, accepted);
    EXPECT_EQ(asked(), Names{});
    EXPECT_EQ(rows(list).size(), 2u);
}

TEST_F(Friends, AFriendshipEnds) {
    tap("roleid102");
    ASSERT_TRUE(isOpen("NewFriendInfoViewLayer"));
    // The fixture gives the friends no guild, and the card says so instead of staying blank.
    EXPECT_EQ(textOf("Label_Guild"), "尚未入團");
    tap("Button_DelFriend");
    run(0.3);
    tap("Button_Confirm");
    EXPECT_EQ(sent<ReqFriendDelMsg>().friendroleid(), 102);
    run(0.3);
    EXPECT_FALSE(isOpen("NewFriendInfoViewLayer"));
    EXPECT_FALSE(isOpen("NewDelFriendConfirmLayer"));
    EXPECT_EQ(rows(list).size(), 3u) << "until the server has agreed";
    // This answer holds nothing but a status. That 102 is the one to remove has to be remembered
    // from the request.
    answer("ReqFriendDelMsg", with<RespFriendDelMsg>(1));
    EXPECT_EQ(rows(list), (Names{"roleid101", "roleid103"}));
    noMoreAnswers();

    tap("roleid103");
    RespPushFriendDelMsg left;
    // The card of 103 is open. Its state is checked before each push, so the second and third
    // rounds prove that losing friend 101 and hearing of the stranger 77 left it open. The last
    // push, about 103 itself, closes it.
    for (int id : {101, 77, 103}) {
        EXPECT_TRUE(isOpen("NewFriendInfoViewLayer")) << "it is about another";
        left.set_friendroleid(id);
        push(140, left);
    }
    EXPECT_FALSE(isOpen("NewFriendInfoViewLayer"));
    EXPECT_EQ(rows(list), Names{});
    EXPECT_TRUE(find("Label_NoFriends")->isVisible());
}

TEST_F(Friends, OfficersInviteWhoHasNoGuild) {
    VGuild guild;
    // The invitation needs two things: a rank that may invite, and a friend without a guild, which
    // 102 is.
    guild.set_permission(EGuildPermission_Chief);
    player->SetGuild(guild);
    tap("roleid102");
    tap("Button_Invite");
    EXPECT_EQ(asked(), Names{"ReqGuildInviteRoleMsg"});
    noMoreAnswers();
    // An empty guild takes the rank away again. The friend is tapped once more so that the card is
    // filled for the new state.
    player->SetGuild({});
    tap("roleid102");
    EXPECT_FALSE(find("Button_Invite")->isTouchEnabled());
}

TEST_F(Friends, AreAskedByNameOrId) {
    const struct {
        // No request means that the input is turned down before anything is sent, and then a tip
        // is due. An accepted input expects an empty tip.
        const char *name, *id, *request, *tip = "";
    } cases[] = {{"呂布", "12", "ReqFriendAddByNameMsg"},
                 {"", "12", "ReqFriendAddByIdMsg"},
                 {"", "", nullptr, "請輸入名號或編號"},
                 {"", "x12", nullptr, "沒有這名玩家"},
                 {"", "9999999999", nullptr, "沒有這名玩家"}};
    // A name wins over an id when both are filled in. An id must be a number that fits: 9999999999
    // is beyond 32 bits and is treated like an unknown player, not cut down to some other id.
    tap("Button_AddFriend");
    for (const auto& entry : cases) {
        setText(director::runningScene(), "TextField_InputName", entry.name);
        setText(director::runningScene(), "TextField_InputId", entry.id);
        // The last two cases expect the same tip. Without time in between, the one left from the
        // first could pass for the second.
        run(4);
        tap("Button_Confirm");
        EXPECT_EQ(asked(), entry.request ? Names{entry.request} : Names{}) << entry.id;
        EXPECT_EQ(tip(), entry.tip) << entry.id;
        // The field is cleared once a request is out, but refused input stays so that it can be
        // corrected.
        EXPECT_EQ(textOf("TextField_InputId"), entry.request ? "" : entry.id);
        noMoreAnswers();
    }
}

// ---- Energy

TEST_F(Friends, GiveEnergyOnceADay) {
    tap("Button_GiveStrength");
    // Several rows have a button of this name, and the one found belongs to the first friend.
    EXPECT_EQ(sent<ReqGiveGrainMsg>().friendid(), 101);
    noMoreAnswers();
    RespPushGaveMeGrain gave;
    *gave.mutable_friendgave() = gift(103, 0);
    // News from 103 arrives after 101 has had his energy. The button must stay locked through
    // whatever the news changes on the screen.
    push(146, gave);
    EXPECT_FALSE(find("Button_GiveStrength")->isTouchEnabled()) << "whatever changes meanwhile";
}

TEST_F(Friends, EnergyIsTakenOnce) {
    openGifts({5000, 400, 20});
    EXPECT_EQ(textOf("Label_GiveNum"), "3");
    const int before = friends->getstrengthTime();
    // The store keeps the oldest first: index 2 is 20 seconds old, index 1 is 400.
    const VGrain newest = friends->getStrengthList()[2], middle = friends->getStrengthList()[1];
    // A gift is named by its sender and its time. All three come from 101, so the sender alone
    // wouldn't tell them apart.
    const auto key = [](const VGrain& of, const char* between) {
        return std::to_string(of.rolefriednid()) + between + std::to_string(of.gavetime());
    };
    tap("Button_GetStrength");
    // The first button on the page belongs to the newest gift, so the page runs against the order
    // of the store.
    EXPECT_EQ(sent<ReqReceiveGrainMsg>().friend_(), key(newest, "_"));
    // Lifts the wait without giving the answer, so that a second gift can be tried while the first
    // is still open.
    ComLoadingLayer::RespNetworking(0);
    run(0.1);
    friends->sendGetStrengthFromOneReq(key(middle, "_"));
    EXPECT_EQ(asked(), Names{}) << "one after the other";

    // The answer comes when the page is closed.
    tap("Button_GetRations");
    EXPECT_FALSE(isOpen("NewGetStrengthLayer"));
    RespReceiveGrainMsg took;
    took.set_energyvar(51);
    took.set_surreceivetimes(5);
    // The answer doesn't name the gift. The newest has to go because it was the one asked for,
    // even though the page is closed by now.
    answer("ReqReceiveGrainMsg", took);
    ASSERT_EQ(friends->getStrengthList().size(), 2u);
    EXPECT_EQ(friends->getStrengthList()[1].gavetime(), middle.gavetime());
    EXPECT_EQ(friends->getLeftRecvTime(), 5);
    EXPECT_EQ(friends->getstrengthTime(), before - 1);
    EXPECT_EQ(player->GetRole()->energy(), 51);

    RespReceiveAllGrainMsg all;
    all.set_energyvar(60);
    all.set_addenergy(9);
    *all.add_grainlist() = middle;
    // Here the answer names what was taken. The middle gift goes and the oldest stays, as it isn't
    // listed.
    answer("ReqReceiveAllGrainMsg", all);
    EXPECT_EQ(tip(), "獲得體力9");
    EXPECT_EQ(friends->getStrengthList().size(), 1u);
    EXPECT_EQ(friends->getLeftRecvTime(), 5) << "the answer doesn't speak of it";
    EXPECT_EQ(friends->getstrengthTime(), before - 1);
    // A zero that is set differs from a field left out: above, 5 was kept, while now nothing more
    // may be taken.
    all.set_surreceivetimes(0);
    answer("ReqReceiveAllGrainMsg", all);
    EXPECT_EQ(friends->getstrengthTime(), 0);
    EXPECT_FALSE(find("ImageView_GiveBg")->isVisible()) << "none may be taken any more";
}

TEST_F(Friends, TenGiftsAreListed) {
    openGifts({12, 11, 10, 9, 8, 7, 6, 5, 4, 3});
    // Remembers the second oldest, which must move to the front when an eleventh gift pushes the
    // oldest out.
    const int second = friends->getStrengthList()[1].gavetime();
    RespPushGaveMeGrain gave;
    *gave.mutable_friendgave() = gift(102, 0);
    push(146, gave);
    ASSERT_EQ(friends->getStrengthList().size(), 10u);
    EXPECT_EQ(friends->getStrengthList().back().rolefriednid(), 102);
    EXPECT_EQ(friends->getStrengthList().front().gavetime(), second);
    EXPECT_EQ(rows("ScrollView_StrengthList").size(), 10u);

    tap("Button_GetRations");
    // The very same gift comes again and is stored again, 10 + 1 = 11. The limit of ten is applied
    // while the page is open.
    push(146, gave);
    EXPECT_EQ(friends->getStrengthList().size(), 11u) << "nobody is looking";
    tap("Button_GetRations");
    findScreen<NewGetStrengthLayer>()->delAllAndRefresh();
    run(0.2);
    EXPECT_TRUE(find("Label_Empty")->isVisible());
}

TEST_F(Friends, GiftsTellTheirAge) {
    // Each pair stands on both sides of a step, and parts are cut off, not rounded: 3599 seconds
    // are 59 minutes, 86399 are 23 hours. A gift from the future counts as just given.
    const struct {
        int seconds;
        const char* age;
    } ages[] = {{-9, "剛剛"},      {59, "剛剛"},        {60, "1分鐘前"}, {3599, "59分鐘前"},
                {3600, "1小時前"}, {86399, "23小時前"}, {86400, "1天前"}};
    tap("Button_GetRations");
    for (auto [seconds, age] : ages) {
        // The page is already open, so each answer replaces the single gift of the one before.
        answer("ReqOpenGaveGrainMsg", gifts({seconds}));
        EXPECT_EQ(textOf("Label_GivedTime"), age) << seconds;
    }
    answer("ReqOpenGaveGrainMsg", gifts({}));
    EXPECT_FALSE(find("Button_GetAll")->isTouchEnabled());
}

// ---- Pages and answers

TEST_F(Friends, OnePageAtATime) {
    // The three pages share one place, and opening the next closes the last.
    for (const char* button : {"Button_AddFriend", "Button_AskInfo", "Button_GetRations"})
        tap(button), noMoreAnswers();
    EXPECT_FALSE(isOpen("NewAddFriendLayer"));
    EXPECT_FALSE(isOpen("NewFriendApplyListLayer"));
    EXPECT_TRUE(isOpen("NewGetStrengthLayer"));

    RespOneKeyMakeFriendInfo suggested;
    answer("ReqOneKeyMakeFriendInfo", suggested);
    // An empty list of suggestions opens no page, so the gifts stay open until one with players
    // arrives.
    EXPECT_EQ(tip(), "暫無推薦的玩家");
    for (int id : {301, 302}) suggested.add_vsimplerole()->set_id(id);
    answer("ReqOneKeyMakeFriendInfo", suggested);
    EXPECT_FALSE(isOpen("NewGetStrengthLayer"));
    asked();
    Node* page = player->GetRegisterLayer("NewOneKeyApplyLayer");
    ASSERT_TRUE(page);
    const Rect button = page->find("Button_OneKeyAsk")->worldBounds();
    // Touches the button 9 in from its corner, so it must react where it is drawn.
    touch::began(0, {button.x + 9, button.y + 9});
    touch::ended(0, {button.x + 9, button.y + 9});
    const auto request = sent<ReqOneKeyFriendAdd>();
    EXPECT_EQ(Names({std::to_string(request.roleid(0)), std::to_string(request.roleid(1))}),
              (Names{"301", "302"}));
    noMoreAnswers();
    tap("Button_OneKeyAsk");
    EXPECT_FALSE(isOpen("NewOneKeyApplyLayer"));
}

TEST_F(Friends, TheScreenCanBeOpenedAnew) {
    // The screen is hidden here, not closed. It has to come back into sight with the requests
    // open, and with a single request for the list.
    player->GetRegisterLayer("NewFriendLayer")->setVisible(false);
    NewFriendApplyListLayer::refreshApplyAndFriendList();
    EXPECT_EQ(std::ranges::count(asked(), "ReqFriendViewMsg"), 1);
    EXPECT_TRUE(player->GetRegisterLayer("NewFriendLayer")->isVisible());
    EXPECT_TRUE(isOpen("NewFriendApplyListLayer"));

    auto screen = findScreen<NewFriendLayer>();
    screen->initNameInput();
    screen->nameInput()->setText("呂布");
    screen->onBtnAddFriendConfirm();
    EXPECT_EQ(sent<ReqFriendAddByNameMsg>().name(), "呂布");
    EXPECT_FALSE(isOpen("NewFriendApplyListLayer"));
    const float x = screen->ui()->position().x;
    // The whole screen moves left by a quarter of its width.
    screen->doAction();
    run(0.2);
    EXPECT_EQ(screen->ui()->position().x, x - screen->ui()->size().width / 4);
}

// What was under way when the line was lost never comes.
TEST_F(Friends, AreAskedForAgainOnANewLine) {
    friends->askForAllFriends();
    // Clears the record but leaves the request unanswered. What is counted below was therefore
    // sent after the reconnect, and one means that the open request wasn't doubled.
    asked();
    player->tellReconnected();
    const Names again = asked();
    EXPECT_EQ(std::ranges::count(again, "ReqFriendViewMsg"), 1);
    EXPECT_EQ(std::ranges::count(again, "ReqOpenGaveGrainMsg"), 1);
}

// With the screen open, and after it has closed.
TEST_F(Friends, RefusalsChangeNothingButSayWhy) {
    const struct {
        const char* request;
        // Kept as bytes, because the damaged answer in the last row couldn't be held as a message.
        std::string body;
        const char* text;
    } answers[] = {
        {"ReqFriendAddByIdMsg", encode(with<RespFriendAddByIdMsg>(8)), "不能加自己為好友"},
        {"ReqFriendAddByNameMsg", encode(with<RespFriendAddByNameMsg>(2)), "您的好友已滿"},
        {"ReqFriendAddByNameMsg", encode(with<RespFriendAddByNameMsg>(9)), "對方已向您送出請求，請先回覆"},
        {"ReqFriendAgreeMsg", encode(with<RespFriendAgreeMsg>(6)), "您的好友已滿"},
        {"ReqFriendRefuseMsg", encode(with<RespFriendRefuseMsg>(3)), "對方已撤回請求"},
        {"ReqFriendDelMsg", encode(with<RespFriendDelMsg>(2)), "斷交未成"},
        {"ReqGiveGrainMsg", encode(with<RespGiveGrainMsg>(3)), "今日已贈送過體力"},
        {"ReqReceiveGrainMsg", encode(with<RespReceiveGrainMsg>(3)), "今日領取次數已用完"},
        {"ReqReceiveAllGrainMsg", encode(with<RespReceiveAllGrainMsg>(2)), "沒有可領取的體力"},
        {"ReqOneKeyMakeFriendInfo", encode(with<RespOneKeyMakeFriendInfo>(2)), "您的好友已滿"},
        {"ReqOneKeyFriendAdd", encode(with<RespOneKeyFriendAdd>(3)), "您的好友已滿"},
        {"ReqFriendDelMsg", "\x0a\x7f\x01", "伺服器出了差錯（132）"},  // damaged
    };
    openGifts({5, 6});
    // The second round runs with the screen closed, where a handler must still give the tip
    // without a widget to update.
    for (bool open : {true, false}) {
        if (!open) {
            tap("Button_Close");
            run(0.5);
            ASSERT_FALSE(isOpen("NewFriendLayer"));
        }
        for (const auto& [request, body, text] : answers) {
            run(4);
            // The refusals carry no energy. Copying the field regardless would overwrite the
            // player's value with the default.
            const int energy = player->GetRole()->energy();
            // Finds the handler through the command that belongs to the request and hands it the
            // raw bytes.
            MessageCmd::GetCmd()->HandleManager(CLoadXml::GetXml()->GetMsgCmdByReq(request)->data1, body);
            EXPECT_EQ(tip(), text) << request;
            EXPECT_EQ(player->GetRole()->energy(), energy) << request;
            noMoreAnswers();
        }
        EXPECT_EQ(friends->getFriendOrderedList().size(), 3u);
        EXPECT_EQ(friends->getApplyList().size(), 3u);
        EXPECT_EQ(friends->getStrengthList().size(), 2u);
    }
    // Suggestions that arrive after the screen has closed must not open their page.
    RespOneKeyMakeFriendInfo late;
    late.add_vsimplerole()->set_id(301);
    answer("ReqOneKeyMakeFriendInfo", late);
    EXPECT_FALSE(isOpen("NewOneKeyApplyLayer"));
}
