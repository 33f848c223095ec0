// Settings, feedback, news, and the cards of other players.
#include "boss/SpiritManager.h"
#include "core/GameApi.h"
#include "core/text/CursorTextField.h"
#include "engine/scene/Scene.h"
#include "engine/settings/Settings.h"
#include "guild/GuildManager.h"
#include "main/NewPlayerInfoPopLayer.h"
#include "main/NewVersionBroadCastLayer.h"
#include "msg/kqMBugFeedback.pb.h"
#include "msg/KqMBulletin.pb.h"
#include "msg/KqMPushRedDotStatus.pb.h"
#include "msg/KqMRole.pb.h"
#include "social/FriendManager.h"
#include "town_stage.h"
#include "vo/KqVGuild.pb.h"

using namespace engine;

namespace {

// Starts in the town with music and sound switched on. The switches are set before entering,
// because a test may leave one off, as ALetterToTheMakers does with the music. The asked() at the
// end throws away the requests made on entering, so that a test sees just its own.
class TownLife : public TownStage {
  protected:
    TownLife() {
        settings::setBool("MusicSwitch", true);
        settings::setBool("SoundSwitch", true);
        hub = enter();
        asked();
    }
    void press(const char* button) {
        tap(button);
        run(0.3);
    }
    FinalMainLayer* hub;
};

}  // namespace

TEST_F(TownLife, SwitchesHoldAtOnceAndForNextTime) {
    hub->OnSetting();
    run(0.3);
    audio::playMusic("sounds/GameBgMusic.mp3");
    // The buttons are named for the state they show: pressing On switches off, and pressing Off
    // switches on again.
    press("Button_Music_On");
    EXPECT_EQ(audio::musicName(), "");
    press("Button_Music_Off");
    // The track that was stopped comes back without another call of playMusic.
    EXPECT_EQ(audio::musicName(), "sounds/GameBgMusic.mp3");
    EXPECT_TRUE(settings::getBool("MusicSwitch"));

    press("Button_SoundEffect_On");
    EXPECT_FALSE(settings::getBool("SoundSwitch"));
    tap("Button_Close");
    EXPECT_TRUE(audio::effectsStarted().empty());
    run(0.3);
    hub->OnSetting();
    run(0.3);
    // A newly opened screen takes its state from the saved switch, so On can't be pressed while
    // the sound is off.
    EXPECT_FALSE(find("Button_SoundEffect_On")->isEnabled());
    press("Button_SoundEffect_Off");
    tap("Button_Close");
    // The same tap on Button_Close was silent above, with the sound off. Now it starts exactly one
    // effect.
    EXPECT_EQ(audio::effectsStarted(), std::vector<std::string>{"sounds/CloseSound.mp3"});
}

TEST_F(TownLife, ALetterToTheMakers) {
    hub->OnSetting();
    run(0.3);
    press("Button_Response");
    auto content = dynamic_cast<CursorTextField*>(find("TextField_Input_Bg"));
    auto contact = dynamic_cast<CursorTextField*>(find("TextField_Input_Bg2"));
    // A contact alone is not a letter, so the first press must send nothing.
    contact->setText("12345");
    press("Button_Send");
    EXPECT_TRUE(asked().empty()) << "nothing is written yet";
    content->setText("箭樓太矮");
    press("Button_Send");
    const auto request = sent<ReqBugFeedbackMsg>();
    // Both fields travel in one string, the contact in front of the content.
    EXPECT_EQ(request.bufinfo(), "12345箭樓太矮");

    RespBugFeedbackMsg answer;
    answer.set_status(RespBugFeedbackMsg::UNKNOW_ERROR);
    tell("ReqBugFeedbackMsg", answer);
    EXPECT_EQ(tip(), GameApi::GetString(73));
    // A failed sending keeps the text, so the player needn't write it again. Success empties both
    // fields, which the joined string below checks at once.
    EXPECT_EQ(content->getText(), "箭樓太矮");
    answer.set_status(RespBugFeedbackMsg::SUCC);
    tell("ReqBugFeedbackMsg", answer);
    EXPECT_EQ(tip(), GameApi::GetString(1029));
    EXPECT_EQ(content->getText() + contact->getText(), "");

    tap("Button_Music_On");
    EXPECT_TRUE(settings::getBool("MusicSwitch")) << "the settings have stepped aside";
    // The settings have a Button_Close too, so this one is looked up inside the feedback layer and
    // touched by its position, 30 in from the corner of its bounds.
    const Rect close = player->GetRegisterLayer("NewFeedBackLayer")->find("Button_Close")->worldBounds();
    touch::began(0, {close.x + 30, close.y + 30});
    touch::ended(0, {close.x + 30, close.y + 30});
    EXPECT_FALSE(isOpen("NewFeedBackLayer"));
    tell("ReqBugFeedbackMsg", answer);  // late
    // The same button did nothing while the feedback was open. That it works now shows that the
    // settings are back.
    press("Button_Music_On");
    EXPECT_FALSE(settings::getBool("MusicSwitch"));
}

TEST_F(TownLife, NewsRunOneAtATime) {
    auto marquee = findScreen<NewVersionBroadCastLayer>();
    ASSERT_TRUE(marquee);
    const auto push = [](int id, std::vector<std::string> names) {
        RespBulletinMsg news;
        news.set_bulletinid(id);
        for (const std::string& name : names) news.add_arglist(name);
        MessageCmd::GetCmd()->HandleManager(190, encode(news));
    };
    constexpr int recruited = 1201;
    push(999999, {"%n%s"});
    EXPECT_TRUE(marquee->isReady()) << "there is no such wording";
    // Names may contain format signs and line breaks. The signs must come out as written, not be
    // read as a format, and the break must become a space.
    push(recruited, {"%s%n", "關\n羽"});
    run(5);
    const std::string first = textOf("Label_TipContent");
    EXPECT_NE(first.find("%s%n"), first.npos);
    EXPECT_NE(first.find("關 羽"), first.npos) << "one line";
    push(recruited, {"張飛", "馬超"});
    EXPECT_EQ(textOf("Label_TipContent"), first) << "lost: another one runs";
    // At 5 + 10.5 = 15.5 after its push the line is still running. Another 0.6, at 16.1, and the
    // next push is taken.
    run(10.5);
    EXPECT_FALSE(marquee->isReady());
    run(0.6);
    push(recruited, {"張飛", "馬超"});
    EXPECT_NE(textOf("Label_TipContent"), first);
}

TEST_F(TownLife, ThePushOfRedDotsRaisesThem) {
    const struct {
        RespPushRedDotStatus::Status status;
        MainUI slot;
    } dots[] = {{RespPushRedDotStatus::HAS_TODAY_ATTENDENCE, MAIN_UI_SIGN_IN},
                {RespPushRedDotStatus::HAS_ACTIVE_REWARD, MAIN_UI_ACTIVE},
                {RespPushRedDotStatus::HAS_ACHIEVEMENT_REWARD, MAIN_UI_ACHIEVEMENT},
                {RespPushRedDotStatus::HAS_TASK_REWARD, MAIN_UI_TASK},
                {RespPushRedDotStatus::HAS_MONTH_CARD, MAIN_UI_PAY},
                {RespPushRedDotStatus::HAS_NEWEST_ACTIVITY_REWARD, MAIN_UI_ACTIVITY},
                {RespPushRedDotStatus::HAS_GUILD_INVITE, MAIN_UI_GUILD}};
    auto markers = MainLayerAniManager::getMainLayerAniManager();
    RespPushRedDotStatus push;
    for (const auto& dot : dots) {
        // Lowered first, so that a marker found raised later was raised by the push. All seven
        // statuses go out in a single message.
        markers->setMainTipShow(dot.slot, false);
        push.add_status(dot.status);
    }
    MessageCmd::GetCmd()->HandleManager(1301, encode(push));
    run(1.1);
    for (const auto& dot : dots) {
        EXPECT_TRUE(markers->isMainTipShown(dot.slot)) << dot.status;
        markers->setMainTipShow(dot.slot, false);
    }
    // Lowered by hand, since the destructor of TownStage only closes the connection and resets the
    // director.
    GuildManager::getGuildManager()->m_bGuildInviteDot = false;
    SpiritManager::getSpiritManager()->setActivityReward(false);
}

// Inviting takes a Chief or Warlord as the player and another role without a guild. Befriending is
// refused for a friend and for the player's own name: the first card bears it, though its id is
// 900 and the player's is 7.
TEST_F(TownLife, CardsOfferWhatIsPossible) {
    const struct {
        const char *name, *guild;
        bool isFriend;
        EGuildPermission rank;
        bool mayBefriend, mayInvite;
    } cards[] = {{"漢中王", "", false, EGuildPermission_Chief, false, true},
                 {"孫策", "", true, EGuildPermission_Warlord, false, true},
                 {"孫策", "江東", false, EGuildPermission_Chief, true, false},
                 {"孫策", "", false, EGuildPermission_Member, true, false},
                 {"孫策", "", false, EGuildPermission_None, true, false}};
    for (const auto& card : cards) {
        player->GetGuild()->set_permission(card.rank);
        RespRoleInfoMsg other;
        other.mutable_role()->set_id(900);
        other.mutable_role()->set_name(card.name);
        other.set_guildname(card.guild);
        other.set_ismyfriend(card.isFriend);
        auto popup = NewPlayerInfoPopLayer::create();
        popup->changeValueInPopLayer(other);
        hub->addChild(popup, 2);
        run(0.3);
        EXPECT_EQ(find("Button_Add_Friend")->isTouchEnabled(), card.mayBefriend);
        EXPECT_EQ(find("ImageView_Yellow")->isVisible(), card.isFriend);
        EXPECT_EQ(find("Button_Group_Invite")->isTouchEnabled(), card.mayInvite);
        // Drops earlier requests, so that the counts below cover one tap each.
        asked();
        if (card.mayInvite) {
            tap("Button_Group_Invite");
            EXPECT_TRUE(isAsked("ReqGuildInviteRoleMsg"));
            // No answer is given in this test, so the waiting for it is ended by hand before the
            // next tap.
            ComLoadingLayer::RespNetworking(0);
        }
        if (card.mayBefriend) {
            tap("Button_Add_Friend");
            EXPECT_EQ(asked().size(), 1u);
            ComLoadingLayer::RespNetworking(0);
            VRole friendNow = other.role();
            // The role becomes a friend while the card still offers the button. The second tap
            // must notice this, ask nothing and disable the button.
            FriendManager::getFriendManager()->addToFriendList(friendNow);
            tap("Button_Add_Friend");
            EXPECT_TRUE(asked().empty());
            EXPECT_FALSE(find("Button_Add_Friend")->isTouchEnabled());
            // The cards share the id 900, so a friend left in the list would spoil the next card.
            FriendManager::getFriendManager()->clearFriends();
        }
        popup->removeFromParent();
    }
    // The rank set in the loop belongs to the shared player and would outlast the test.
    player->GetGuild()->Clear();
}
