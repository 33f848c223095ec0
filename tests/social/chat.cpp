/*
 * Tests the chat drawer of the town: incoming lines, unread count, sending, the guild's channel
 * and the speaker's card. Lines enter through the handler of message 169 and land in the
 * ChatMsgManager, from which the rows are shown; replies to the drawer's own requests are told by
 * hand. The store is shared by the whole program, so the fixture empties it before the town is
 * entered. Opening the drawer asks for the guild's state, and open() answers according to the flag
 * guild. The last test takes pictures instead.
 */
#include "engine/ui/Keyboard.h"
#include "engine/ui/ScrollView.h"
#include "msg/KqMChatSend.pb.h"
#include "msg/KqMGuildChat.pb.h"
#include "msg/KqMPushChat.pb.h"
#include "msg/KqMRole.pb.h"
#include "social/ChatMsgManager.h"
#include "town/look_stage.h"
#include "vo/KqVGuild.pb.h"

using namespace engine;

namespace {

class Chat : public TownStage {
  protected:
    Chat() {
        // Has to come before enter(), or the town would start with the lines of an earlier test.
        store->getChatMsg().clear();
        store->getSociatyMsg().clear();
        enter();
    }
    static PushChatMsg line(const std::string& text, int speaker = 101) {
        PushChatMsg push;
        push.set_fromroleid(speaker);
        push.set_fromrolename("趙子龍");
        push.set_content(text);
        push.set_createtimesec(GamePlayer::GameTime());
        return push;
    }
    static void hear(const PushChatMsg& push) { MessageCmd::GetCmd()->HandleManager(169, encode(push)); }
    // The tap asks for the guild's state, and the answer is given at once so that no request is
    // left waiting. Half a second lets the drawer slide in.
    void open() {
        tap("Button_Bound_Show");
        EXPECT_TRUE(isAsked("ReqGuildChatMsg"));
        tell("ReqGuildChatMsg", guildReply());
        run(0.5);
    }
    static RespGuildChatMsg guildReply() {
        RespGuildChatMsg answer;
        answer.set_status(guild ? RespGuildChatMsg::GUILD_CHAT_INFO_SUCC : RespGuildChatMsg::ERROR_UNKNOW);
        // The name contains a format sign, which must show up unchanged and not be taken for a
        // placeholder.
        answer.set_guuildname("虎賁%s");
        return answer;
    }
    // Of the rows that show, the newest first.
    static std::vector<Widget*> rows(const char* list) {
        std::vector<Widget*> shown;
        for (const auto& row : find(list)->children()) {
            if (row->isVisible()) shown.push_back(dynamic_cast<Widget*>(row.get()));
        }
        return shown;
    }

    ChatMsgManager* store = ChatMsgManager::getChatMsgManager();
    // Static because guildReply() is, and therefore kept from one test to the next: a test that
    // depends on it sets it first.
    static inline bool guild = false;
};

class ChatLook : public HubLook {};

}  // namespace

TEST_F(Chat, LinesArriveAndAreCountedUntilTheyAreRead) {
    EXPECT_FALSE(find("Panel_Message_Count")->isVisible());
    for (int i = 1; i <= 22; ++i) hear(line("第" + std::to_string(i) + "句"));
    EXPECT_EQ(store->getChatMsg().size(), 20u);
    EXPECT_EQ(store->getChatMsg().front().content(), "第3句");
    EXPECT_TRUE(store->getSociatyMsg().empty());
    EXPECT_EQ(textOf("LabelAtlas_Message_Count"), "22");
    EXPECT_EQ(textOf("Label_Last_Text"), "第22句");

    open();
    EXPECT_FALSE(find("Panel_Message_Count")->isVisible());
    EXPECT_FALSE(player->GetMainLayerCanTouch());
    ASSERT_EQ(rows("ScrollView_World").size(), 20u);
    // The rows run opposite to the store: its front is the oldest line, while row 0 is the newest.
    EXPECT_EQ(text(rows("ScrollView_World")[0], "Label_Show_Text"), "第22句");
    // A player's text full of format signs has to appear letter by letter.
    hear(line("%s%n %d"));
    EXPECT_EQ(text(rows("ScrollView_World")[0], "Label_Show_Text"), "%s%n %d");

    touch::began(0, {1270, 600});  // beside the drawer
    touch::ended(0, {1270, 600});
    run(0.5);
    EXPECT_TRUE(player->GetMainLayerCanTouch());
    EXPECT_FALSE(find("Panel_ChatWt")->isVisible());
    // Opening has reset the count, so it begins again at 1 and doesn't go on from 22.
    hear(line("又一句"));
    EXPECT_EQ(textOf("LabelAtlas_Message_Count"), "1");
}

TEST_F(Chat, RowsTellTheAgeOfALine) {
    // The borders between the units. Less than a minute, and even a time in the future, counts as
    // one minute; 3599 / 60 gives 59 minutes. Hours go up to 24, so days start at 25 hours: 90000
    // / 86400 is 1, and 49 hours make 2.
    const struct {
        int seconds;
        const char* age;
    } ages[] = {{-50, "1分鐘前"},
                {59, "1分鐘前"},
                {3599, "59分鐘前"},
                {3600, "1小時前"},
                {24 * 3600 + 59, "24小時前"},
                {25 * 3600, "1天前"},
                {49 * 3600, "2天前"}};
    open();
    for (auto [seconds, age] : ages) {
        PushChatMsg push = line("糧草已備");
        push.set_createtimesec(GamePlayer::GameTime() - seconds);
        hear(push);
        EXPECT_EQ(text(rows("ScrollView_World")[0], "Label_Time_Text"), age) << seconds;
    }
}

TEST_F(Chat, SendingWaitsForItsAnswer) {
    const struct {
        RespChatSendMsg::Status status;
        const char* tip;
    } answers[] = {{RespChatSendMsg::FAILED_FORBIDDEN, "您已被禁言"},
                   {RespChatSendMsg::FAILED_TOO_FAST, "說話太快，請稍候"},
                   {RespChatSendMsg::SUCC, ""}};
    open();
    tap("ImageView_EditBox_Bg");
    // Typed once for the whole loop: a refused text must stay in the field for the next try. The
    // success comes last, as it empties the field.
    keyboard::insert("會師");
    Widget* button = find("Button_Sure_Input");
    for (auto [status, expected] : answers) {
        run(4);  // earlier tips have gone
        tap("Button_Sure_Input");
        const auto request = sent<ReqChatSendMsg>();
        EXPECT_EQ(request.content(), "會師");
        EXPECT_EQ(request.chattype(), ChatType_World);
        // Locked until the answer is there, so the same text can't go out twice.
        EXPECT_FALSE(button->isTouchEnabled());
        RespChatSendMsg answer;
        answer.set_status(status);
        tell("ReqChatSendMsg", answer);
        EXPECT_TRUE(button->isTouchEnabled());
        EXPECT_EQ(tip(), expected);
    }
    tap("Button_Sure_Input");
    EXPECT_TRUE(sent<ReqChatSendMsg>().content().empty());
    // Ends every open request with a server error, in a loop because more than one may be waiting.
    while (MessageUtil::getInstance()->awaitedReplies()) {
        MessageUtil::getInstance()->answered(MSG_DATA::serverError);
    }
    run(0.1);
    EXPECT_TRUE(button->isTouchEnabled()) << "an error is an answer too";
}

TEST_F(Chat, TheGuildHasAChannelOfItsOwn) {
    // Spoken by the player's own role, first to the world and then to the guild, to compare how
    // both lists treat it.
    PushChatMsg own = line("會師", player->GetRole()->id());
    hear(own);
    player->GetGuild()->set_guildid(7);
    own.set_chattype(ChatType_Guild);
    own.set_guildposition(1);
    hear(own);
    guild = false;
    open();
    // The player's own line takes no touch among the world's lines, but further down the one in
    // the guild's list does.
    EXPECT_FALSE(rows("ScrollView_World")[0]->isTouchEnabled());
    // The refused reply has left the drawer without a guild. The tap stays on the world's page and
    // asks once more, as the player may have joined since.
    tap("Button_JunDui");
    EXPECT_EQ(tip(), "尚未加入軍團");
    EXPECT_TRUE(isAsked("ReqGuildChatMsg"));
    EXPECT_FALSE(find("Panel_Jun_Dui")->isEnabled());

    guild = true;
    tell("ReqGuildChatMsg", guildReply());
    tap("Button_JunDui");
    EXPECT_EQ(textOf("Label_Group_Name"), "虎賁%s");
    EXPECT_FALSE(find("ImageView_World")->isEnabled());
    // One line and not two: what was said to the world must not turn up here.
    ASSERT_EQ(rows("ScrollView_JunDui").size(), 1u);
    EXPECT_TRUE(rows("ScrollView_JunDui")[0]->isTouchEnabled());
    EXPECT_TRUE(rows("ScrollView_JunDui")[0]->find("ImageView_Personality")->isVisible());

    guild = false;  // dismissed meanwhile
    player->GetGuild()->set_guildid(0);
    // The guild's page is open when this refusal comes, so the drawer has to go back to the world
    // by itself.
    tell("ReqGuildChatMsg", guildReply());
    EXPECT_TRUE(find("ImageView_World")->isEnabled());
    run(4);
    tap("Button_JunDui");
    EXPECT_EQ(tip(), "尚未加入軍團");
    EXPECT_TRUE(store->getSociatyMsg().empty()) << "the next guild has lines of its own";
}

// Whatever a server lets through, and on any shape of screen.
TEST_F(Chat, StandsLongNamesAndLineBreaks) {
    PushChatMsg push = line("糧草\n已備");
    std::string name;
    // Three bytes each in UTF-8, about 99000 in all, for a label that may be at most 200 wide.
    for (int i = 0; i < 33000; ++i) name += "長";
    push.set_fromrolename("趙\n" + name);
    hear(push);
    EXPECT_EQ(textOf("Label_Last_Text"), "糧草 已備");
    // Seven bytes: three for the first character, one for the space that replaces the line break,
    // three for the next.
    EXPECT_EQ(textOf("Label_Last_Name").substr(0, 7), "趙 長");
    EXPECT_LE(find("Label_Last_Name")->size().width, 200);

    open();
    // The surface changes under an open drawer, from a wide shape to 16:9, and the drawer has to
    // keep to the left edge in both.
    for (const float width : {1600.f, 1280.f}) {
        Application::surfaceChanged(static_cast<int>(width), 720);
        run(0.1);
        EXPECT_LT(find("Panel_ChatWt")->worldBounds().x, 20) << width;
    }
}

TEST_F(Chat, ASpeakerHasACard) {
    hear(line("糧草已備", 105));
    open();
    // Touches near the row's corner, so the row as a whole has to react and not just one of its
    // labels.
    const Rect row = rows("ScrollView_World")[0]->worldBounds();
    touch::began(0, {row.x + 30, row.y + 20});
    touch::ended(0, {row.x + 30, row.y + 20});
    const auto request = sent<ReqRoleInfoMsg>();
    EXPECT_EQ(request.roleid(), 105);
    RespRoleInfoMsg card;
    card.mutable_role()->set_name("趙子龍");
    tell("ReqRoleInfoMsg", card);
    EXPECT_TRUE(isOpen("NewPlayerInfoPopLayer"));
    // A second answer while a card is open must neither replace nor rewrite it.
    card.mutable_role()->set_name("another");
    tell("ReqRoleInfoMsg", card);
    EXPECT_EQ(text(player->GetRegisterLayer("NewPlayerInfoPopLayer"), "Label_Player_Name"), "趙子龍");
}

TEST_F(Chat, WithoutTheTownAnswersAreHarmless) {
    open();
    // The town goes while the drawer is open. Each of these answers would touch widgets that are
    // gone if its handler didn't look for them first.
    FinalMainLayer::getInstance()->removeFromParent();
    RespChatSendMsg refused;
    refused.set_status(RespChatSendMsg::FAILED_FORBIDDEN);
    tell("ReqChatSendMsg", refused);
    tell("ReqGuildChatMsg", guildReply());
    tell("ReqRoleInfoMsg", RespRoleInfoMsg());
    hear(line("無人聽見"));
    // Without a town even the line just heard isn't stored.
    EXPECT_TRUE(store->getChatMsg().empty());
}

TEST_F(ChatLook, OfBothChannels) {
    // The level also sets the age, 60 seconds for each: level 12 gives twelve minutes. Any rank
    // other than 0 sends the line to the guild's channel.
    const auto say = [](const char* who, const char* what, int vip, int rank = 0) {
        PushChatMsg line;
        line.set_fromroleid(101);
        line.set_fromrolename(who);
        line.set_fromroleviplevel(vip);
        line.set_content(what);
        line.set_createtimesec(GamePlayer::GameTime() - 60 * vip);
        line.set_chattype(rank ? ChatType_Guild : ChatType_World);
        line.set_guildposition(rank);
        MessageCmd::GetCmd()->HandleManager(169, encode(line));
    };
    say("西涼鐵騎大將軍", "虎牢關的箭樓射不到城門，弩兵白白站在那裡。有沒有人知道該怎麼打？求教！", 12);
    say("江東小霸王", "有人一起打虎牢關嗎？", 0);
    say("趙子龍", "糧草已備，速來會師", 3);
    // An overlong name among short ones, so the picture shows how a row copes with it.
    say("臥龍崗上人與清風明月為伴不問世事只愛讀書飲酒彈琴觀星者", "剛招到一員大將！", 15);
    say("西涼鐵騎大將軍", "虎牢關的箭樓射不到城門，弩兵白白站在那裡", 9);
    say("趙子龍", "今晚攻城", 3, 1);
    say("大喬", "遵命", 0, 3);
    run(0.2);
    shoot("chat-closed");
    tap("Button_Bound_Show");
    RespGuildChatMsg guild;
    guild.set_guuildname("虎賁營");
    guild.set_guildcountnum(12);
    guild.set_guildmaxnum(50);
    tell("ReqGuildChatMsg", guild);
    run(0.5);
    shoot("chat");
    tap("Button_JunDui");
    ComLoadingLayer::RespNetworking(0);
    run(0.5);
    shoot("chat-guild");
    // The pictures are only worth something if nothing was logged while they were taken.
    EXPECT_EQ(log.lines, std::vector<std::string>{});
}
