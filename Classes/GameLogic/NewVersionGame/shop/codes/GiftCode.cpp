/*
 * Sends a gift code to the web service and tells the player the result. The button is switched off
 * before the request and on again by either callback, whether an answer came or not. The callbacks
 * hold the screen weakly, so they may run after it has gone.
 */
#include "shop/codes/GiftCode.h"

#include "core/GameApi.h"
#include "core/GamePlayer.h"
#include "core/Town.h"
#include "engine/base/Log.h"
#include "login/WebPlatform.h"
#include "vo/KqVRole.pb.h"

using namespace engine;

void letButtonWait(const Weak<Screen>& screen, std::string_view button, bool wait) {
    if (screen && !screen->isClosed()) setUsable(screen->root(), button, !wait);
}

void closeAfterSuccess(const Weak<Screen>& screen) {
    // A screen already on its way out must not be dismissed a second time.
    if (screen && !screen->isClosed() && !screen->isClosing()) screen->dismiss();
}

void exchangeGiftCode(Screen* asking, const std::string& code) {
    constexpr int nothingTyped = 871, notUnderstood = 205;
    constexpr const char* button = "Button_Convert";
    Town* town = Town::getInstance();
    if (code.empty()) return GameApi::SendError(nothingTyped);
    // Leaves before the button is switched off, since no callback would switch it on again.
    if (!town) return;
    GamePlayer* player = GamePlayer::GetPlayer();
    const Weak<Screen> screen(asking);  // another one of this name may be open when the answer comes
    const auto answered = [screen](const WebReply& reply) {
        LOG_DEBUG("NewConversionLayer::OnTouchConvertUrlCallback");
        // Comes before the checks below, so a code without a text also frees the button.
        letButtonWait(screen, button, false);
        // Codes index the texts by their distance from 800: 802 gives 2 and text 1060, while 804
        // and 805 share 1062. 799 and 806 fall outside and show nothing.
        constexpr int redeemed = 800, texts[] = {1058, 1059, 1060, 1061, 1062, 1062};  // for 800 to 805
        const int result = reply.code() - redeemed;
        if (result < 0 || result >= static_cast<int>(std::size(texts))) return;
        GameApi::SendError(texts[result]);
        if (result == 0) closeAfterSuccess(screen);
    };
    letButtonWait(screen, button, true);
    web::askAt(web::giftAddress("/gift/useGiftCode"),
               {{"cdkey", code},
                {"roleName", player->GetRole()->name()},
                {"accountId", itostr(player->m_iAccountId)},
                {"roleId", itostr(player->GetRole()->id())},
                {"gameId", "1"},
                {"zoneId", itostr(player->m_currentZone.id)}},
               notUnderstood, {town, answered}, {town, [screen] { letButtonWait(screen, button, false); }});
}
