/*
 * Sends the requests for putting a piece on a general and for taking one off, and enters the
 * replies into the bag, the generals and the open screens that show a general. A reply to wearing
 * doesn't say from which place the piece came, so each such request leaves a note of place and
 * general, and the reply is matched against these notes. Taking off needs no note, because its
 * reply brings the returned piece along. Both successes end in the same function, which stores
 * first and shows afterwards.
 */
#include <algorithm>
#include <vector>

#include "core/GameApi.h"
#include "core/GamePlayer.h"
#include "core/net/MessageCmd.h"
#include "engine/base/Log.h"
#include "generals/GeneralManager.h"
#include "generals/ShowsGeneral.h"
#include "items/GameBagManager.h"
#include "items/Wearing.h"
#include "msg/KqMItemUnwear.pb.h"
#include "msg/KqMItemWear.pb.h"
#include "msg/KqMShowAllWearItemMsg.pb.h"
#include "vo/KqVRole.pb.h"
#include "vo/KqVSimpleGen.pb.h"

namespace {

// A reply doesn't name the piece, and an error for something else may let a second request out before it
// comes.
struct AskedPiece {
    int bagPosition, generalId;
};
std::vector<AskedPiece> askedPieces;  // the latest last

// Each name serves for sending and for asking whether a reply is still awaited, so both uses have
// to share it.
constexpr const char *wearRequest = "ReqItemWearMsg", *unwearRequest = "ReqItemUnwearMsg";
constexpr int noSuchGeneral = 1025, noSuchPiece = 1023;

// The one that he wears now leaves the bag.
void takeOutOfBag(const VGenInfo& general) {
    GameBagManager* bag = GameBagManager::getIndance();
    // A note fits when it is for the general of the reply, its place still holds a piece, and he
    // now wears an item of that id. With notes for places 3 and 5, holding items 30 and 40, a
    // general who wears 30 but not 40 empties place 3, although 5 was asked later.
    const auto isWorn = [&](const AskedPiece& asked) {
        const VItem* piece = bag->getOneItemToBag(asked.bagPosition, false);
        return piece && asked.generalId == general.genid() &&
               std::ranges::count(general.wearitemlist(), piece->itemid(), &VItem::itemid) > 0;
    };
    const auto worn = std::find_if(askedPieces.rbegin(), askedPieces.rend(), isWorn);
    if (worn == askedPieces.rend()) return;
    bag->setItemNumToBag(worn->bagPosition, 0, false);
    // The base of a reverse iterator points one element further on, so it is moved by one first;
    // otherwise the wrong note would go, or the end of the list would be erased.
    askedPieces.erase(std::next(worn).base());
}

// Item id 0 means that nothing came back, general id 0 that the reply carries no general. The
// store gets the general before the screens do, so whatever they read from it is already new.
void keep(const VGenInfo& general, const VItem& returned) {
    if (returned.itemid() != 0) GameBagManager::getIndance()->addItemToBag(returned, false);
    if (general.genid() == 0) return;
    GeneralManager::getInstance()->SetSimpleGen(GeneralManager::genInforToSimpleGen(general));
    for (const char* name : {"m_pGenDetailLayer", "NewGeneralInfoLayer"}) {
        if (auto screen = findScreen<ShowsGeneral>(name)) screen->generalChanged(general);
    }
}

class WearItemHandler : public HandlerOf<RespItemWearMsg> {
    void handle(const RespItemWearMsg& reply) override {
        LOG_INFO("%d", reply.status());
        switch (reply.status()) {
            case RespItemWearMsg::SUCC:
                // Has to come before the returned piece is stored. Should that piece come back to
                // the very place the new one left, the search would find the old piece there and
                // not recognise the note.
                takeOutOfBag(reply.geninfo());
                keep(reply.geninfo(), reply.item());
                // The new total, not a difference; without it in the reply the coins stay as they
                // are.
                if (reply.has_curcoin()) GamePlayer::GetPlayer()->GetRole()->set_coin(reply.curcoin());
                return;
            case RespItemWearMsg::CONT_WEAR_ERR: return GameApi::SendError(1022);
            case RespItemWearMsg::NOT_EXIST_ERR: return GameApi::SendError(noSuchPiece);
            case RespItemWearMsg::EQUIP_QUALITY_DISABLE: return GameApi::SendError(1024);
            case RespItemWearMsg::UID_ERR: return GameApi::SendError(noSuchGeneral);
            case RespItemWearMsg::PROFESSION_TYPE_ERROR: return GameApi::SendError(1055);
            case RespItemWearMsg::ROLE_LESS_LEVEL_ERR: return;
        }
    }
};

class UnwearItemHandler : public HandlerOf<RespItemUnwearMsg> {
    void handle(const RespItemUnwearMsg& reply) override {
        switch (reply.status()) {
            case RespItemUnwearMsg::SUCC: return keep(reply.geninfo(), reply.item());
            case RespItemUnwearMsg::NOT_EXIST_ERR: return GameApi::SendError(noSuchPiece);
            case RespItemUnwearMsg::BAG_FULL_ERR: return GameApi::SendError(313);
            case RespItemUnwearMsg::UID_ERR: return GameApi::SendError(noSuchGeneral);
        }
    }
};

// Replies that change nothing here.
class ShowAllWearedItemHandler : public HandlerOf<RespShowAllWearItemMsg> {
    void handle(const RespShowAllWearItemMsg&) override {}
};
class Ignored : public MessageBase {
    void ParseMsg(std::string_view) override {}
};
class EquipHolesCmd : public Ignored {};
class EquipGemCmd : public Ignored {};
class EquipUnSetGemCmd : public Ignored {};

}  // namespace

void wearing::ReqItemWear(int bagPosition, int generalId) {
    // Wearing and taking off wait for each other, so a call made while either reply is awaited is
    // dropped without a message.
    if (GameApi::awaitsReply(wearRequest) || GameApi::awaitsReply(unwearRequest)) return;
    // Keeps at most one note for a place. Asking for place 4 first for general 7 and then for
    // general 9 leaves only the note for 9.
    std::erase_if(askedPieces, [=](const AskedPiece& earlier) { return earlier.bagPosition == bagPosition; });
    askedPieces.push_back({bagPosition, generalId});
    ReqItemWearMsg request;
    request.set_bagpos(bagPosition);
    request.set_genid(generalId);
    GameApi::SendMsg(wearRequest, &request);
}

void wearing::ReqItemUnWear(int generalId, int slot) {
    if (GameApi::awaitsReply(wearRequest) || GameApi::awaitsReply(unwearRequest)) return;
    ReqItemUnwearMsg request;
    request.set_genid(generalId);
    // The slot is passed on as the number of an EEqupType, so callers have to use that numbering.
    request.set_equptype(static_cast<EEqupType>(slot));
    GameApi::SendMsg(unwearRequest, &request);
}

const Handlers<WearItemHandler, UnwearItemHandler, ShowAllWearedItemHandler, EquipHolesCmd, EquipGemCmd,
               EquipUnSetGemCmd>
    wearingHandlers;
