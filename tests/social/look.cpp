/*
 * Walks through the friends and mail screens and takes a picture of each state. The fixture fills
 * the account with long names, mixed levels and gifts of different ages, so that crowded and empty
 * cases stand side by side. Each step goes through see(), which taps, lets the screen settle and
 * shoots. A picture builds on the state left by the step before, so the steps can't be reordered
 * freely. Each test ends by checking that nothing was logged on the way.
 */
#include "town/look_stage.h"

#include "LogLines.h"
#include "msg/KqMFriendGiveGrain.pb.h"
#include "msg/KqMOneKeyMakeFriend.pb.h"
#include "social/FriendManager.h"
#include "social/GameEmailManager.h"
#include "vo/KqVApplyFriend.pb.h"
#include "vo/KqVEMail.pb.h"
#include "vo/KqVGrain.pb.h"

using namespace engine;

namespace {

class SocialLook : public Look {
  protected:
    SocialLook() {
        FriendManager* friends = FriendManager::getFriendManager();
        // These stores are shared by the whole process, so what an earlier test left would show up
        // in the pictures.
        friends->clearFriends();
        friends->clearApplyList();
        GameEmailManager::getInstance()->clearAllData();
        reply.clear_friendlist();
        // The first has a name as long as the game lets him have.
        const char* names[] = {"臥龍崗上人與清風明月為伴不問世事只愛讀書飲酒彈琴觀星者",
                               "西涼鐵騎大將軍",
                               "虎牢關前一聲吼",
                               "酒館老掌櫃",
                               "赤壁借東風",
                               "白帝城守夜人"};
        for (int i = 0; i < 6; ++i) {
            VRole& role = *reply.add_friendlist();
            role.set_id(101 + i);
            role.set_name(names[i]);
            // Levels fall from 120 to 75 in steps of 9, which mixes three digits with two.
            role.set_level(120 - 9 * i);
            // Gives 0, 3, 6, 0, 12, 15, so rows without the rank stand between rows with one or
            // two digits.
            role.set_viplevel(i % 3 == 0 ? 0 : 3 * i);
            // One friend is offline, one has had his energy and one has no guild, so these marks
            // appear on different rows.
            role.set_isonline(i != 3);
            role.set_isgavefriend(i == 1);
            role.set_guildname(i == 0 ? "" : "虎賁營天下無雙鐵甲連環馬步水三軍大都督府");
            VApplyFriend& request = *reply.add_applyfriendlist();
            request.set_sendroleid(201 + i);
            // The names run backwards, so the longest one falls to the last applicant.
            request.set_name(names[5 - i]);
            request.set_level(7 * i + 1);
            request.set_viplevel(i == 2 ? 12 : 0);
        }
        enter();
        tellGifts(names);
    }
    void tellGifts(const char* const* names) {
        RespOpenGaveGrainMsg gifts;
        gifts.set_surreceivetimes(6);
        for (int i = 0; i < 5; ++i) {
            VGrain& gift = *gifts.add_grainlist();
            gift.set_rolefriednid(101 + i);
            gift.set_rolefriendname(names[i]);
            // The ages are 37800, 21600, 9000, 0 and -5400 seconds. For the first gift that is 25
            // * 1800 - 7200, ten and a half hours; the last lies in the future.
            gift.set_gavetime(GamePlayer::GameTime() - (5 - i) * (5 - i) * 1800 + 7200);
            gift.set_viplevel(i == 1 ? 11 : 0);
        }
        tell("ReqOpenGaveGrainMsg", gifts);
    }
    // Without a button it shoots what is already there. The wait is lifted first, since no server
    // replies here and it would otherwise stand in the picture. Half a second lets movements end.
    void see(const char* button, const char* name) {
        if (button) tap(button);
        ComLoadingLayer::RespNetworking(0);
        run(0.5);
        shoot(name);
    }
    // Members are built before the constructor's body runs, so it is already there when the game
    // is entered.
    LogLines log;
};

}  // namespace

TEST_F(SocialLook, OfFriends) {
    FinalMainLayer::getInstance()->OnFriend();
    see(nullptr, "friends");
    see("Button_AddFriend", "friends-add");
    see("Button_AskInfo", "friends-requests");
    see("applyid205", "friends-request");
    see("Button_GetRations", "friends-gifts");
    RespOneKeyMakeFriendInfo suggestions;
    for (int i = 0; i < 5; ++i) {
        VSimpleRole& role = *suggestions.add_vsimplerole();
        role.set_id(301 + i);
        role.set_name("荊襄讀書客");
        role.set_level(8 + i);
        role.set_viplevel(i);
    }
    // The suggestions are delivered without having been asked for, and that alone opens their
    // page.
    tell("ReqOneKeyMakeFriendInfo", suggestions);
    see(nullptr, "friends-suggestions");
    see("roleid103", "friends-card");
    see("Button_DelFriend", "friends-delete");
    EXPECT_EQ(log.lines, std::vector<std::string>{});
}

TEST_F(SocialLook, OfMail) {
    GameEmailManager* store = GameEmailManager::getInstance();
    // Stores a mail twice, as a title for the list and as a full text. With the text in place,
    // opening a mail needs no answer from the server.
    const auto add = [&](int id, EMailType type, const char* sender, const char* title, const char* text,
                         EAttchType attached, int item, int count, bool unread) {
        VEMail mail;
        mail.set_id(id);
        mail.set_type(type);
        mail.set_sendroleid(101);
        mail.set_sendrolename(sender);
        mail.set_title(title);
        mail.set_content(text);
        mail.set_attchtype(attached);
        mail.set_attchitemid(item);
        mail.set_attchcount(count);
        VEmailTitle listed;
        listed.set_id(id);
        listed.set_type(type);
        listed.set_sendrolename(sender);
        listed.set_title(title);
        listed.set_attchtype(attached);
        listed.set_attchitemid(item);
        const int status = unread ? EMailStatus_Unread : EMailStatus_Read;
        store->addTitle({listed, status});
        store->addMail({mail, status});
    };
    add(6, EMailType_System, "系統", "歡迎主公", "亂世之中，得主公仗義而起，幸甚。", EAttchType_None, 0, 0,
        false);
    add(4, EMailType_Personal, "臥龍崗上人與清風明月為伴不問世事只愛讀書",
        "今晚攻城，各路兵馬亥時前到齊，切莫遲到",
        "今晚亥時，虎牢關前會師。糧草已備，弩兵多帶，切莫遲到。\n若見狼煙，便是信號。", EAttchType_None, 0, 0,
        false);
    add(3, EMailType_System, "系統", "新手錦盒", "內有丹藥與銀票，可於行囊中開啟。", EAttchType_Item, 60001,
        1, true);
    add(2, EMailType_Personal, "西涼鐵騎大將軍", "回覆：糧草先行，兵馬後至", "好。", EAttchType_None, 0, 0,
        true);
    add(5, EMailType_Personal, "白帝城守夜人", "演武場獎賞",
        "主公連勝十場，四方震動。\n特贈銀兩，以資糧餉。望主公再接再厲，早日一統天下。\n演武場每晚亥時結算，名"
        "次越高，獎賞越豐。",
        EAttchType_Coin, 0, 1234567890, true);
    FinalMainLayer::getInstance()->OnMail();
    see(nullptr, "mail");
    // The amount in this mail has ten digits, to show whether a large number fits beside its icon.
    see("mailItem_5", "mail-coin");
    see("mailItem_3", "mail-item");
    see("mailItem_4", "mail-friend");
    see("Button_Reply", "mail-reply");
    see("Button_MailBox", "mail-back");
    see("mailItem_6", "mail-system");
    see("Button_DeleteAll", "mail-delete");
    tap("Button_Cancel");
    // Uses the picture name from before the question, as cancelling has to leave the screen as it
    // was.
    see(nullptr, "mail-system");
    // Empties the store under the open window, which has to follow by itself.
    store->clearAllData();
    see(nullptr, "mail-empty");
    EXPECT_EQ(log.lines, std::vector<std::string>{});
}
