// From the open line into the town: entering, making a role, coming back after a lost line.
#include <utility>

#include "Codes.h"
#include "data/GeneralRows.h"
#include "Feature.h"
#include "msg/KqMEnterGameCmd.pb.h"
#include "msg/KqMGetRandomName.pb.h"
#include "msg/KqMLoginCmd.pb.h"
#include "msg/KqMReLogin.pb.h"
#include "msg/KqMSelectInitGeneral.pb.h"
#include "msg/KqMSelectRoleName.pb.h"
#include "Names.h"

namespace {

// Takes a player from login to a running game. The login code admits him to makeRole and
// enterGame; enterGame hands out a relogin code, and with that comeBack lets him in again after a
// lost line. Entering sends the role with its generals, souls, bag and formation, coming back only
// a handful of figures, and in both cases other features add their share through Entering::all and
// Returning::all. The orders at the end set up or end such states by hand.
void enterGame(Player& player, const ReqEnterGameMsg& request, RespEnterGameMsg& reply) {
    if (player.accountId != request.accountid() || player.loginCode != request.logincode()) {
        return reply.set_status(RespEnterGameMsg::FAILED_LOGIN_CODE_ERROR);
    }
    // The account and the code are right here; what is missing is the role, which makeRole creates
    // under the same login code.
    if (!player.hasRole()) return reply.set_status(RespEnterGameMsg::FAILED_HAS_NOT_ROLE);
    // Replaces the code of an earlier entering, which comeBack then no longer accepts.
    player.reLoginCode = server::newCode();
    reply.set_laverecoverenergytime(player.secondsToNextEnergy());
    *reply.mutable_role() = player.role;
    for (const auto& [id, general] : player.generals) *reply.add_simplegenlist() = Player::simple(general);
    // std::exchange hands the waiting souls to the loop and leaves the member empty, so entering
    // again does not add them a second time. The loop must stand before the next one, or the reply
    // would lack them.
    for (const auto& [id, count] : std::exchange(player.laterSouls, {})) player.addSouls(id, count);
    for (const auto& [id, count] : player.souls) *reply.add_vgensoullist() = player.soulsOf(id);
    for (const VGeneralPos& place : player.formation()) *reply.add_genposlist() = place;
    for (const auto& [position, item] : player.bag) *reply.add_bagitemlist() = item;
    reply.mutable_open()->set_openbagposnum(player.bagSize);
    reply.mutable_open()->set_maxbagposnum(Player::largestBag);
    reply.mutable_open()->set_openbattlegeneralnum(player.openPlaces);
    reply.set_servertime(static_cast<int64_t>(server::now()));
    reply.set_newbieguideindex(player.guideIndex);
    reply.set_relogincode(player.reLoginCode);
    // Stands last, when the common part is filled; the friends and the bought energy are added
    // here.
    Entering::all(player, reply);
}

void comeBack(Player& player, const ReqReLoginMsg& request, RespReLoginMsg& reply) {
    // The code is empty until the player has entered once; without the test for that, a request
    // with an empty code would match it.
    if (!player.hasRole() || player.accountId != request.accountid() || player.reLoginCode.empty() ||
        player.reLoginCode != request.relogincode()) {
        return reply.set_status(RespReLoginMsg::RE_LOGIN_ERR);
    }
    // A relogin code works once: the new one goes out in this reply, and the old one is refused
    // from here on.
    player.reLoginCode = server::newCode();
    // Has to precede the reading of role.energy() below, so that the reply shows the refreshed
    // amount.
    player.refreshEnergy();
    reply.set_servertime(static_cast<int64_t>(server::now()));
    reply.set_relogincode(player.reLoginCode);
    reply.set_newbieguideindex(player.guideIndex);
    const VRole& role = player.role;
    RefreshData& data = *reply.mutable_refreshdata();
    data.set_rolelevel(role.level());
    data.set_curexp(role.exp());
    data.set_viplevel(role.viplevel());
    data.set_curcoin(role.coin());
    data.set_curgold(role.gold());
    data.set_curexpolit(role.exploit());
    data.set_curenergy(role.energy());
    data.set_maxenergy(role.maxenergy());
    Returning::all(player, data);
}

void proposeName(Player&, const ReqGetRandomNameMsg&, RespGetRandomNameMsg& reply) {
    reply.set_randname(server::randomName());
}

void checkName(Player&, const ReqSelectRoleNameMsg& request, RespSelectRoleNameMsg& reply) {
    // The number is cast as it is, so the results of server::checkName have to agree with the
    // values of this Status. refusal takes 1 as the good one.
    reply.set_status(static_cast<RespSelectRoleNameMsg::Status>(server::checkName(request.name())));
}

bool isFirstGeneral(int id) {
    for (const char* name : {"first_generral_id_1", "first_generral_id_2", "first_generral_id_3"}) {
        if (id == server::setting(name)) return true;
    }
    return false;
}

// The first check that fails decides the answer. The codes come first, so a wrong login learns
// nothing about the role or the name, and a general missing from the tables is told apart from one
// who is merely no choice for a beginner.
RespSelectInitGeneralMsg::Status refusal(const Player& player, const ReqSelectInitGeneralMsg& request) {
    if (player.accountId != request.accountid() || player.loginCode != request.logincode()) {
        return RespSelectInitGeneralMsg::FAILED_LOGIN_CODE_ERROR;
    }
    if (player.hasRole()) return RespSelectInitGeneralMsg::FAILED_ROLE_EXIST;
    // Checked again even if the game has asked through checkName before, because nothing remembers
    // that answer.
    if (server::checkName(request.name()) != 1) return RespSelectInitGeneralMsg::FAILED_ROLE_NAME_ERROR;
    if (!server::tables().GetGenIDConfig(request.generalid())) {
        return RespSelectInitGeneralMsg::FAILED_GENERAL_ID_NOT_EXIST;
    }
    if (!isFirstGeneral(request.generalid())) return RespSelectInitGeneralMsg::FAILED_GENERAL_ID_NOT_IN_INIT;
    return RespSelectInitGeneralMsg::SUCC;
}

void makeRole(Player& player, const ReqSelectInitGeneralMsg& request, RespSelectInitGeneralMsg& reply) {
    reply.set_status(refusal(player, request));
    // The status just set decides, so a role is made only if all checks passed. The reply does not
    // carry the role; enterGame sends it.
    if (reply.status() == RespSelectInitGeneralMsg::SUCC)
        player.makeRole(request.name(), request.generalid());
}

const Answers answers{enterGame, comeBack, proposeName, checkName, makeRole};

const Order kickOff{"kick", "the login has ended elsewhere", [](std::istream&) -> std::string {
                        // Only tells the game. The player and his codes stay as they are.
                        server::push(RespPushReloginMsg());
                        return "ok";
                    }};
const Order role{
    "role", "[NAME]: a role is there, without the road to it", [](std::istream& in) -> std::string {
        std::string name = server::rest(in);
        Player& player = server::player();
        // An existing role is not overwritten; the forget order has to clear it first.
        if (player.hasRole()) throw std::runtime_error("there is one");
        player.makeRole(name.empty() ? server::randomName() : name, server::setting("first_generral_id_1"));
        return "ok";
    }};
const Order forget{"forget", "the role and all it has are gone", [](std::istream&) -> std::string {
                       server::forgetPlayer();
                       return "ok";
                   }};

}  // namespace
