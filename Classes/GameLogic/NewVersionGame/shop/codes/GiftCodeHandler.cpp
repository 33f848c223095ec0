/*
 * Turns the game server's answer to a gift code into a message. Success also closes the entry
 * screen, while the refusals leave it open so that the player can correct the code.
 */
#include "core/GameApi.h"
#include "core/GamePlayer.h"
#include "core/net/MessageCmd.h"
#include "msg/KqMGiftCode.pb.h"
#include "shop/codes/NewConversionLayer.h"

namespace {

// A code that the game server itself has redeemed.
class ExchangeGiftCodeHandler : public HandlerOf<RespExchangeGiftCode> {
    void handle(const RespExchangeGiftCode& reply) override {
        switch (reply.status()) {
            case RespExchangeGiftCode::SUCC:
                GameApi::SendError(872);
                // The message above is shown even if the screen has been closed already.
                if (auto screen = findScreen<NewConversionLayer>()) screen->OnClose();
                return;
            case RespExchangeGiftCode::HAS_BEEN_USED: return GameApi::SendError(869);
            case RespExchangeGiftCode::HAS_EXCHANGED_SAME_BATCH_CDKEY: return GameApi::SendError(870);
            case RespExchangeGiftCode::INPUT_CDKEY_ERROR: return GameApi::SendError(871);
            case RespExchangeGiftCode::UNKNOW_ERROR: return GameApi::SendError(813);
        }
    }
};

}  // namespace

const Handlers<ExchangeGiftCodeHandler> giftCodeHandler;
