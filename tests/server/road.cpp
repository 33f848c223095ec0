// From the version of the resources into the game, as a new player walks it.
#include "engine/base/Json.h"
#include "msg/KqMEnterGameCmd.pb.h"
#include "msg/KqMReLogin.pb.h"
#include "msg/KqMSelectInitGeneral.pb.h"
#include "msg/KqMSelectRoleName.pb.h"
#include "ServerTest.h"

namespace {

// Walks both ways into the game: accounts and grants come as JSON from the addresses read by
// `get`, while roles and entry go through `ask`. The account id and login code of a grant tie the
// two together.
class Road : public ServerTest {
  protected:
    engine::Value json(const std::string& address) { return engine::parseJson(get(address), address); }

    // A zone lets the account in.
    ReqEnterGameMsg authorise(const std::string& account, const std::string& password) {
        engine::Value grant = json("/Ombrel_platform/auth/Pelmo/auth.php?account=" + account +
                                   "&password=" + password + "&zoneId=1&versionId=1.0.9&gameId=1");
        // The grant names the port where the player should go on, which has to be the game server
        // that these tests talk to.
        EXPECT_EQ(grant["serverPort"].integer(), server.game);
        ReqEnterGameMsg enter;
        enter.set_accountid(grant["accountId"].integer());
        enter.set_logincode(grant["loginCode"].text());
        // Nothing has been sent yet: the caller gets the message and may spoil it first, as the
        // test with the guessed code does.
        return enter;
    }
    // Id and code are copied from the entry request, so the role is made for the account that
    // holds the grant.
    ReqSelectInitGeneralMsg roleFor(const ReqEnterGameMsg& enter, const std::string& name, int generalId) {
        ReqSelectInitGeneralMsg role;
        role.set_accountid(enter.accountid());
        role.set_logincode(enter.logincode());
        role.set_name(name);
        role.set_generalid(generalId);
        return role;
    }
};

TEST_F(Road, NewPlayerMakesARoleAndEntersWithIt) {
    EXPECT_EQ(get("/resource/Halvik/SERVERA/version"), "1.0.9");
    engine::Value account = json("/Ombrel_platform/auth/Pelmo/oneKeyRegAuth.php?channelId=2&osType=2&imei=");
    // The server invents name and password, so without this success there is nothing to go on
    // with.
    ASSERT_EQ(account["code"].integer(), 800);
    std::string name = account["name"].text(), password = account["pwd"].text();
    engine::Value login = json("/Ombrel_platform/auth/Pelmo/accountLoginAuth.php?account=" + name +
                               "&password=" + password + "&channelId=2&gameId=1&version=1.0.9");
    EXPECT_EQ(login["code"].integer(), 805);
    EXPECT_GT(login["zones"].size(), 0u);

    // This one login code serves five requests: the refused entry, three tries at a role and the
    // entry that succeeds.
    ReqEnterGameMsg enter = authorise(name, password);
    EXPECT_EQ(ask<RespEnterGameMsg>(enter).status(), RespEnterGameMsg::FAILED_HAS_NOT_ROLE);
    // General 7 isn't among those offered at the start. The refusal must leave no role and no
    // taken name behind, since the next request succeeds with the same name and general 2.
    EXPECT_EQ(ask<RespSelectInitGeneralMsg>(roleFor(enter, "新主公", 7)).status(),
              RespSelectInitGeneralMsg::FAILED_GENERAL_ID_NOT_IN_INIT);
    EXPECT_EQ(ask<RespSelectInitGeneralMsg>(roleFor(enter, "新主公", 2)).status(),
              RespSelectInitGeneralMsg::SUCC);
    // A fresh name is used here, so that only the existing role can be the reason for the refusal.
    EXPECT_EQ(ask<RespSelectInitGeneralMsg>(roleFor(enter, "再來", 2)).status(),
              RespSelectInitGeneralMsg::FAILED_ROLE_EXIST);

    auto entered = ask<RespEnterGameMsg>(enter);
    ASSERT_EQ(entered.status(), RespEnterGameMsg::SUCC);
    EXPECT_EQ(entered.role().name(), "新主公");
    EXPECT_GT(entered.role().nextuplevelexp(), 0);
    // The size is asserted because the lines below read the first entry.
    ASSERT_EQ(entered.simplegenlist_size(), 1);
    EXPECT_EQ(entered.simplegenlist(0).genid(), 2);
    EXPECT_GT(entered.simplegenlist(0).totalsoldiernum(), 0);
    EXPECT_EQ(entered.genposlist(0).genid(), 2);

    // The line breaks; each code serves once.
    ReqReLoginMsg back;
    back.set_accountid(enter.accountid());
    back.set_relogincode(entered.relogincode());
    connect();
    auto again = ask<RespReLoginMsg>(back);
    EXPECT_EQ(again.status(), RespReLoginMsg::SUCC);
    EXPECT_EQ(again.refreshdata().curcoin(), entered.role().coin());
    // The same message succeeded a moment ago; its code is now spent.
    EXPECT_EQ(ask<RespReLoginMsg>(back).status(), RespReLoginMsg::RE_LOGIN_ERR);
}

TEST_F(Road, WrongPasswordsAndCodesStayOutside) {
    get("/Ombrel_platform/auth/Pelmo/accountReg.php?account=a&password=right&channelId=2&osType=2&imei=");
    EXPECT_EQ(
        json("/Ombrel_platform/auth/Pelmo/accountLoginAuth.php?account=a&password=wrong")["code"].integer(),
        811);
    // The password is right this time, but the address names version 1.0.8, where `authorise`
    // sends 1.0.9. The answer is the same 811 as for a wrong password.
    EXPECT_EQ(json("/Ombrel_platform/auth/Pelmo/auth.php?account=a&password=right&versionId=1.0.8")["code"]
                  .integer(),
              811);
    // The grant is genuine, so the account id is valid and only the code is wrong.
    ReqEnterGameMsg enter = authorise("a", "right");
    enter.set_logincode("guessed");
    EXPECT_EQ(ask<RespEnterGameMsg>(enter).status(), RespEnterGameMsg::FAILED_LOGIN_CODE_ERROR);
}

TEST_F(Road, NamesAreJudged) {
    using Reply = RespSelectRoleNameMsg;
    // One name for each verdict: two characters pass, nine are too many, a space inside is a bad
    // character, and the third name has to be taken already.
    const std::pair<const char*, Reply::Status> cases[]{
        {"張三", Reply::SUCC},
        {"", Reply::FAILED_NAME_NULL},
        {"臥龍崗上人", Reply::FAILED_NAME_EXIST},
        {"張 三", Reply::FAILED_NAME_BAD_CHAR},
        {"一二三四五六七八九", Reply::FAILED_NAME_LENGTH_ERROR},
    };
    for (auto& [name, expected] : cases) {
        ReqSelectRoleNameMsg request;
        request.set_name(name);
        EXPECT_EQ(ask<Reply>(request).status(), expected) << name;
    }
}

}  // namespace
