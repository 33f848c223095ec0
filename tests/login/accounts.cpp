/*
 * Plays through the login screens and the account centre by touch and typing, and compares what is
 * shown, what the account records hold and what reaches the practice server. The records outlive a
 * single test, so the fixture empties them first; openWith fills them and then puts the account
 * screen on. Server faults have to be ordered before the tap whose request is to meet them. After
 * the tap, settle or opens steps the game until the replies are in.
 */
#include "engine/settings/Secrets.h"
#include "engine/ui/EditBox.h"
#include "login/AccountRecordManager.h"
#include "login/ServiceRecordManager.h"
#include "login_stage.h"
#include "LogLines.h"

using namespace engine;

namespace {

using Names = std::vector<std::string>;

// Reads from slot 0 up to the first one without a record, so the length of the list needn't be
// known.
Names remembered(const AccountRecordManager& records) {
    Names names;
    for (int slot = 0; auto record = records.getOneAccountRecord(slot); ++slot) names.push_back(record->name);
    return names;
}

// A device with these accounts, the latest first.
void remember(const Names& names) {
    // The records behind a removed one move up, so slot 0 is cleared four times, once for each
    // record the list can hold. With fewer records the remaining calls find nothing there.
    for (int i = 0; i < 4; ++i) AccountRecordManager::getIndance()->removeOneAccountRecord(0);
    // The latest addition stands first, so the names go in from back to front: for a, b the calls
    // are b, then a.
    for (auto name = names.rbegin(); name != names.rend(); ++name) {
        AccountRecordManager::getIndance()->addOneAccountRecord(*name, "password of " + *name);
    }
}

// Starts each test without remembered accounts and reaches the screens that most account tests
// begin with.
class Accounts : public LoginStage {
  protected:
    Accounts() { remember({}); }
    // The records have to be in place before the layer is added, because it shows the first of
    // them in its fields.
    void openWith(const Names& names) {
        remember(names);
        scene()->AddAcountManagerLayer();
        run(0.3);
    }
    // A guest that is logged in, before the account centre.
    void logInAsGuest() {
        // Without records the form for newcomers appears, and that is where Button_OneKey is. A
        // failed assertion ends only this helper, not the test that called it.
        openWith({});
        tap("Button_OneKey");
        ASSERT_TRUE(opens("FinalLoginEnterLayer"));
        run(0.3);
        guest = GamePlayer::GetPlayer()->m_strAccount;
        tap("Button_GameCenter");
        ASSERT_TRUE(opens("NewGameCenterLayer"));
        run(0.3);
    }
    // Reads the shared manager that the screens use; a newly made AccountRecordManager shows what
    // was stored instead.
    static Names shown() { return remembered(*AccountRecordManager::getIndance()); }

    std::string guest;
};

}  // namespace

// ---- What the device remembers

TEST_F(Accounts, AreRememberedLatestFirst) {
    struct Case {
        Names before;
        std::string used;
        Names after;
    };
    // A known name moves to the front and the others keep their order, so c turns a, b, c, d into
    // c, a, b, d. A new name in a full list pushes out the last one. B next to b shows that upper
    // and lower case are different accounts.
    const Case cases[] = {
        {{"a", "b", "c", "d"}, "c", {"c", "a", "b", "d"}},
        {{"a", "b", "c", "d"}, "a", {"a", "b", "c", "d"}},
        {{"a", "b", "c", "d"}, "e", {"e", "a", "b", "c"}},
        {{"a", "b"}, "B", {"B", "a", "b"}},
    };
    for (const Case& c : cases) {
        remember(c.before);
        AccountRecordManager::getIndance()->addOneAccountRecord(c.used, "new");
        EXPECT_EQ(shown(), c.after) << c.used;
        // A second manager can know only what was stored, so this shows that the change was
        // written at once, together with the new password.
        AccountRecordManager fromDisk;
        EXPECT_EQ(remembered(fromDisk), c.after);
        EXPECT_EQ(fromDisk.getOneAccountRecord(0)->password, "new");
    }
    // The last case has left B, a, b, so slot 1 is a.
    AccountRecordManager::getIndance()->removeOneAccountRecord(1);
    EXPECT_EQ(shown(), (Names{"B", "b"}));
}

TEST_F(Accounts, PasswordsAreStoredEncryptedAlsoThoseOfOlderVersions) {
    // Written past the manager, in plain text, as an older version would have left it. Loading
    // must accept it as the password and replace it with cipher text without waiting for a login.
    settings::setText("UserName_0", "old");
    settings::setText("UserPassWord_0", "plain&simple");
    AccountRecordManager records;
    ASSERT_TRUE(records.getOneAccountRecord(0));
    EXPECT_EQ(records.getOneAccountRecord(0)->password, "plain&simple");
    EXPECT_TRUE(isEncrypted(settings::getText("UserPassWord_0"))) << "also before the next login";
    records.addOneAccountRecord("new", "open sesame");
    // Searches each file under the test's folder. Only the word behind the & or the space is
    // looked for, since escaping of such characters can't change it and hide a match.
    for (auto& file : std::filesystem::recursive_directory_iterator(folder.path)) {
        if (!file.is_regular_file()) continue;
        std::string content = files::readFile(file.path().string()).value_or("");
        EXPECT_EQ(content.find("simple"), content.npos);
        EXPECT_EQ(content.find("sesame"), content.npos);
    }
    // Adding new has moved old to slot 1; its password must still be readable after the
    // encryption.
    EXPECT_EQ(AccountRecordManager().getOneAccountRecord(1)->password, "plain&simple");
    // From another device: its cipher text is no password.
    settings::setText("UserPassWord_0", encryptSecret("open sesame").substr(0, 30));
    // Cipher text that can't be read costs the password but not the record, which is still found
    // in slot 0.
    EXPECT_EQ(AccountRecordManager().getOneAccountRecord(0)->password, "");
}

TEST_F(Accounts, RecentZonesAreKeptInTheirOrder) {
    ServiceRecordManager zones;
    // After the 6 the list is 6, 5, 4, 3, 2, as only five are kept and 1 has dropped out. The
    // second 3 then moves to the front: 3, 6, 5, 4, 2.
    for (int zone : {1, 2, 3, 4, 5, 6, 3}) zones.addOneRecord(zone);
    const ServiceRecordManager fromDisk;
    std::vector<int> kept;
    // Slots -1 and 5 lie just outside the list and must give 0.
    for (int slot = -1; slot <= 5; ++slot) kept.push_back(fromDisk.getOneRecord(slot));
    EXPECT_EQ(kept, (std::vector<int>{0, 3, 6, 5, 4, 2, 0}));
    EXPECT_EQ(fromDisk.getServiceNum(), 5);
}

// ---- The account screen

TEST_F(Accounts, ChoosesAndForgetsRememberedOnes) {
    openWith({"a", "b", "c", "d"});
    EXPECT_EQ(text("EditBox_UserName"), "a");
    tap("Button_AccountList");
    run(0.3);
    // Rows count from 0, so this is c. Choosing it moves it to the front at once, before any
    // login.
    tap("Panel_NameRecord2");
    run(0.3);
    EXPECT_EQ(shown(), (Names{"c", "a", "b", "d"}));
    EXPECT_EQ(text("EditBox_UserName"), "c");
    EXPECT_EQ(text("EditBox_PassWordName"), "password of c");

    tap("Button_AccountList");
    run(0.3);
    // Row 3 is d in the new order c, a, b, d. The double taps here and on Button_Ok must still
    // remove one account only.
    tap("Button_RemoveNameRecord3", 2);
    run(0.3);
    EXPECT_EQ(text("Label_Name"), "d");
    // touch is used because tap insists on a node that can be reached.
    touch(*find("EditBox_UserName"));  // lies under the question
    EXPECT_FALSE(keyboard::field());
    tap("FinalLoginDeleteAccountLayer/Button_Ok", 2);
    run(0.3);
    EXPECT_EQ(shown(), (Names{"c", "a", "b"}));
    EXPECT_FALSE(find("Panel_NameRecord3"));

    tap("Button_AccountList");
    run(0.3);
    // The password on show belongs to c and must not stay behind when the name changes.
    type("EditBox_UserName", "");
    run(0.1);
    EXPECT_EQ(text("EditBox_PassWordName"), "");
}

// An update may bring layouts that lack something, or that nobody can read.
TEST_F(Accounts, LogInThoughTheLayoutIsDamaged) {
    // The first layout can be read but lacks ImageView_UserName, the second breaks off in its
    // first line. Each must be reported exactly once, and the login must work all the same.
    const std::pair<const char*, const char*> damages[] = {
        {R"({"size": [700, 400], "widgets": [["Button_EnterGame", "button", 350, 60, {"size": [200, 60]}]]})",
         "\"ImageView_UserName\""},
        {R"({"size": [700, )", "FinalLoginNewcomerLayer.json:1"},
    };
    for (auto& [content, complaint] : damages) {
        SCOPED_TRACE(content);
        LogLines log;
        // The damaged file needs a search path of its own, and layouts read earlier must be
        // forgotten; otherwise openWith could still build the form from the intact one.
        files::writeFile(folder.path + "ui/NewVersionLogin/FinalLoginNewcomerLayer.json", content);
        files::addSearchPath(folder.path, true);
        layouts::forget();
        openWith({});
        type("EditBox_UserName", "趙雲");
        type("EditBox_PassWordName", "p");
        tap("Button_EnterGame");
        ASSERT_TRUE(opens("FinalLoginEnterLayer"));
        EXPECT_EQ(log.with(complaint), 1);
        // Left in place, this layer would satisfy opens in the next round before anything had
        // happened.
        findScreen<Screen>("FinalLoginEnterLayer")->removeFromParent();
    }
}

TEST_F(Accounts, LogInAfterEveryKindOfFailure) {
    // An HTTP error and a broken connection give the same tip, an unreadable answer another. Of
    // the codes, 802 has words of its own, while 811 and 4 share a general tip.
    const std::pair<const char*, const char*> troubles[] = {
        {"status 404", "網絡不暢，請稍後再試"},
        {"cut", "網絡不暢，請稍後再試"},
        {"rubbish", "登入服務有誤，請稍後再試"},
        {"code 811", "暫時無法辦理"},
        {"code 802", "密碼錯誤"},
        {"code 4", "暫時無法辦理"},
    };
    openWith({});
    // Spaces, &, =, + and # have a meaning in form data, so they arrive unchanged only if they are
    // encoded on the way.
    type("EditBox_UserName", "趙 雲&=#");
    type("EditBox_PassWordName", "p&=+ 密");
    for (auto& [trouble, tip] : troubles) {
        server.order(std::string("on accountLoginAuth.php ") + trouble);
        tap("Button_EnterGame");
        settle();
        EXPECT_EQ(tips(), Names{tip}) << trouble;
        ASSERT_TRUE(isOpen("FinalAcountManagerLayer"));
        // Longer than a tip is shown, so the next round finds only its own.
        run(4);
    }
    EXPECT_EQ(shown(), Names{});
    // Drops the visits of the failed attempts, so the match below can come only from the login
    // that succeeds.
    server.order("visits forget");
    tap("Button_EnterGame");
    ASSERT_TRUE(opens("FinalLoginEnterLayer"));
    EXPECT_NE(server.order("visits accountLoginAuth.php")
                  .find("account=趙 雲&=# channelId=2 gameId=1 password=p&=+ 密"),
              std::string::npos);
    EXPECT_FALSE(isOpen("FinalAcountManagerLayer"));
    EXPECT_EQ(shown(), Names{"趙 雲&=#"});
    EXPECT_EQ(GamePlayer::GetPlayer()->m_strPassword, "p&=+ 密");
    EXPECT_NE(GamePlayer::GetPlayer()->m_currentZone.id, 0);
}

TEST_F(Accounts, AskOnceForTwoTapsAndForgiveALateAnswer) {
    openWith({"a"});
    server.order("on accountLoginAuth.php code 802");  // a second request would succeed
    tap("Button_EnterGame", 2);
    settle();
    EXPECT_TRUE(isOpen("FinalAcountManagerLayer"));

    server.order("on accountLoginAuth.php hold");
    tap("Button_EnterGame");
    // release says ok only once the request has reached the server. comes then returns without
    // another step, so the layer that asked is removed before the game can take in the answer.
    ASSERT_TRUE(comes([&] { return server.tryOrder("release accountLoginAuth.php") == "ok"; }));
    GamePlayer::GetPlayer()->GetRegisterLayer("FinalAcountManagerLayer")->removeFromParent();
    settle();
    EXPECT_FALSE(isOpen("FinalLoginEnterLayer"));
    EXPECT_FALSE(isOpen("ComLoadingLayer"));
}

TEST_F(Accounts, OneTouchMakesAnAccountAndLogsIn) {
    openWith({});
    server.order("on oneKeyRegAuth.php rubbish");
    tap("Button_OneKey");
    settle();
    EXPECT_EQ(tips(), Names{"帳號服務有誤，請稍後再試"});
    run(4);

    // The account is made, but the login that follows at once fails. The new name and password
    // must survive this, or the player couldn't use the account again.
    server.order("on accountLoginAuth.php status 500");
    tap("Button_OneKey");
    settle();
    // The name and password aren't known beforehand, so they are read from the form and then
    // compared with tips and records.
    std::string name = text("EditBox_UserName"), password = text("EditBox_PassWordName");
    EXPECT_EQ(tips(), (Names{"註冊成功", "您的帳號：" + name, "您的密碼：" + password, "註冊成功",
                             "網絡不暢，請稍後再試"}));
    EXPECT_EQ(shown(), Names{name});
    // No longer the form of a newcomer, whose first button would make another.
    EXPECT_TRUE(findScreen<Screen>("FinalAcountManagerLayer")->root()->find("Button_AccountList"));
    tap("Button_EnterGame");
    ASSERT_TRUE(opens("FinalLoginEnterLayer"));
    // Nothing lies over the first popup; it tells itself what the player has not chosen.
    EXPECT_EQ(tips(), Names{});
    EXPECT_EQ(text("Label_NewAccount"), "您的帳號：" + name);
    EXPECT_EQ(text("Label_NewPassword"), "您的密碼：" + password);
}

TEST_F(Accounts, RegisterAndComeBackWithTheNewAccount) {
    openWith({"a"});
    tap("Button_RegistGame", 2);
    ASSERT_TRUE(opens("FinalRegistAcountLayer"));
    run(0.3);
    server.order("visits forget");
    type("EditBox_UserName", "newcomer");
    tap("Button_ConfirmRegist");
    settle();
    EXPECT_EQ(tips(), Names{"請輸入帳號與密碼"});
    // The earlier visits were forgotten, so this shows that the missing password was noticed
    // before anything was sent.
    EXPECT_EQ(server.order("visits"), "none");

    type("EditBox_PassWordName", "word");
    // A refusal leaves the form open with its text, so the second tap needs no new typing.
    server.order("on accountReg.php code 803");
    tap("Button_ConfirmRegist");
    settle();
    EXPECT_TRUE(isOpen("FinalRegistAcountLayer"));
    tap("Button_ConfirmRegist");
    ASSERT_TRUE(opens("FinalAcountManagerLayer"));
    EXPECT_EQ(shown(), (Names{"newcomer", "a"}));
    EXPECT_EQ(text("EditBox_UserName"), "newcomer");
}

// ---- The account centre

TEST_F(Accounts, TheCentreLeadsAGuestToACompleteAccount) {
    logInAsGuest();
    EXPECT_EQ(text("Label_Name"), guest);
    EXPECT_TRUE(find("ImageView_Vistor"));
    EXPECT_FALSE(find("Button_Data") || find("Button_Password"));
    tap("Button_Bind");
    ASSERT_TRUE(opens("NewGameCenterBind"));
    run(0.3);
    tap("Button_Commit");
    EXPECT_EQ(tips().back(), "請輸入帳號與密碼");
    type("EditBox_Account", "劉備");
    type("EditBox_Password", "first");
    // A failed binding must leave the player a guest; tapping again with the same text then
    // succeeds.
    server.order("on bindAccount.php status 500");
    tap("Button_Commit");
    settle();
    EXPECT_EQ(GamePlayer::GetPlayer()->m_strAccount, guest);
    tap("Button_Commit");

    ASSERT_TRUE(opens("NewGameCenterLayer"));
    run(0.3);
    EXPECT_EQ(text("Label_Name"), "劉備");
    EXPECT_EQ(shown(), (Names{"劉備", guest}));
    EXPECT_FALSE(find("Button_Bind") || find("ImageView_Vistor"));
    // With the bind button gone, the two others have to stand at these heights.
    EXPECT_EQ(find("Button_Data")->position().y, 400);
    EXPECT_EQ(find("Button_Password")->position().y, 250);
    tap("Button_Data");
    ASSERT_TRUE(opens("NewGameCenterData"));
    run(0.3);
    // Committed with nothing typed, the form must stay open, since the fields below are filled in
    // on it.
    tap("Button_Commit");  // the platform wants all of it
    settle();
    for (const char* field : {"EditBox_EMail", "EditBox_Mobile", "EditBox_Name", "EditBox_ID"})
        type(field, "1");
    tap("Button_Commit");

    ASSERT_TRUE(opens("NewGameCenterLayer"));
    run(0.3);
    EXPECT_FALSE(find("Button_Data"));
    tap("Button_Password");
    ASSERT_TRUE(opens("NewGameCenterPwd"));
    run(0.3);
    type("EditBox_Old", "first");
    type("EditBox_New", "second");
    type("EditBox_Repeat", "other");
    tap("Button_Commit");
    settle();
    EXPECT_TRUE(isOpen("NewGameCenterPwd"));
    type("EditBox_Repeat", "second");
    tap("Button_Commit");
    ASSERT_TRUE(opens("NewGameCenterLayer"));
    // The running player and the stored record must both change, or the next login would offer the
    // old password.
    EXPECT_EQ(GamePlayer::GetPlayer()->m_strPassword, "second");
    EXPECT_EQ(AccountRecordManager().getOneAccountRecord(0)->password, "second");
    run(0.3);
    tap("Button_Close");
    EXPECT_TRUE(opens("FinalLoginEnterLayer"));
}

TEST_F(Accounts, NothingSecretIsLogged) {
    // The debug level lets the most detailed lines be searched as well.
    LogLines log(log::Level::debug);
    logInAsGuest();
    std::string password = GamePlayer::GetPlayer()->m_strPassword;
    tap("Button_Bind");
    ASSERT_TRUE(opens("NewGameCenterBind"));
    run(0.3);
    type("EditBox_Account", "visible");
    type("EditBox_Password", "hushhush");
    tap("Button_Commit");
    ASSERT_TRUE(opens("NewGameCenterLayer"));
    run(0.3);
    tap("Button_Data");
    ASSERT_TRUE(opens("NewGameCenterData"));
    run(0.3);
    type("EditBox_ID", "A123456789");
    tap("Button_Commit");
    settle();
    // Shows that the log was being recorded; in an empty one the secrets would be missing too.
    EXPECT_GT(log.with("visible"), 0);
    for (const std::string& secret : {password, std::string("hushhush"), std::string("A123456789")}) {
        EXPECT_EQ(log.with(secret), 0) << secret;
    }
}
