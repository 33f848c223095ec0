// What players do to their role: name, head, guide steps, feedback to the makers.
#include "Feature.h"
#include "msg/kqMBugFeedback.pb.h"
#include "msg/KqMModify.pb.h"
#include "msg/KqMNewbieGuide.pb.h"
#include "Names.h"

namespace {

// Handlers for requests about the role: three change the player's state, each after a check of its
// own, and the fourth only looks at the text it gets.
constexpr int renameGold = 100;

void rename(Player& player, const ReqModifyRoleNameMsg& request, RespModifyRoleNameMsg& reply) {
    reply.set_status(static_cast<RespModifyRoleNameMsg::Status>(server::checkName(request.rolename())));
    // Gold is taken only once the name has passed the check, and the name changes only once the
    // gold is paid.
    if (reply.status() == RespModifyRoleNameMsg::SUCC) {
        if (player.payGold(renameGold)) {
            player.role.set_name(request.rolename());
        } else {
            reply.set_status(RespModifyRoleNameMsg::FAILED_NAME_GOLD_NOT_ENOUGH);
        }
    }
    reply.set_rolename(player.role.name());
    reply.set_surplusgold(player.role.gold());
}

// The head has to be one of the generals the player owns; a good request leaves the status at the
// default of the message.
void changeHead(Player& player, const ReqModifyRoleIconMsg& request, RespModifyRoleIconMsg& reply) {
    if (!player.generals.contains(request.generalid())) {
        return reply.set_status(RespModifyRoleIconMsg::FAILED_GENERAL_NULL);
    }
    player.role.set_roleiconid(request.generalid());
}

void advanceGuide(Player& player, const ReqDoGuideMsg& request, RespDoGuideMsg& reply) {
    // Going back is refused, but the same step may come again: with guideIndex at 5, step 4 fails
    // while 5 and 9 are taken.
    if (request.guideid() < player.guideIndex) return reply.set_status(RespDoGuideMsg::FAILED_HAVE_DONE);
    player.guideIndex = request.guideid();
}

void hearFeedback(Player&, const ReqBugFeedbackMsg& request, RespBugFeedbackMsg& reply) {
    if (request.bufinfo().empty()) reply.set_status(RespBugFeedbackMsg::UNKNOW_ERROR);
}

const Answers answers{rename, changeHead, advanceGuide, hearFeedback};

}  // namespace
