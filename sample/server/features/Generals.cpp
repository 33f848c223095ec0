// A general in full, as the generals screen asks for it.
#include "Feature.h"
#include "msg/KqMShowGeneralInfo.pb.h"

namespace {

void show(Player& player, const ReqShowGeneralInfoMsg& request, RespShowGeneralInfoMsg& reply) {
    auto general = player.generals.find(request.genid());
    if (general == player.generals.end())
        return reply.set_status(RespShowGeneralInfoMsg::GENERAL_NOT_EXIST_ERR);
    *reply.mutable_general() = general->second;
}

const Answers answers{show};

}  // namespace
