#include "GameLogic/NewVersionGame/shop/codes/GiftCode.h"

#include "core/GameApi.h"
#include "core/GamePlayer.h"
#include "core/Town.h"
#include "GameLogic/NewVersionGame/login/WebPlatform.h"
#include "vo/KqVRole.pb.h"

using namespace engine;

void letButtonWait(std::string_view screen, std::string_view button, bool wait) {
    auto open = findScreen<Screen>(screen);
    Widget* found = open ? widget(open->root(), button) : nullptr;
    if (!found) return;
    found->setTouchEnabled(!wait);
    found->setBright(!wait);
}

void exchangeGiftCode(std::string_view screen, const std::string& code) {
    constexpr int nothingTyped = 871, notUnderstood = 205;
    constexpr const char* button = "Button_Convert";
    Town* town = Town::getInstance();
    if (code.empty()) return GameApi::SendError(nothingTyped);
    if (!town) return;
    GamePlayer* player = GamePlayer::GetPlayer();
    const auto answered = [name = std::string(screen)](const WebReply& reply) {
        letButtonWait(name, button, false);
        constexpr int redeemed = 800, texts[] = {1058, 1059, 1060, 1061, 1062, 1062};  // for 800 to 805
        const int result = reply.code() - redeemed;
        if (result < 0 || result >= static_cast<int>(std::size(texts))) return;
        GameApi::SendError(texts[result]);
        if (auto open = findScreen<Screen>(name); open && result == 0) open->close();
    };
    letButtonWait(screen, button, true);
    web::askAt(web::giftAddress("/gift/useGiftCode"),
               {{"cdkey", code},
                {"roleName", player->GetRole()->name()},
                {"accountId", itostr(player->m_iAccountId)},
                {"roleId", itostr(player->GetRole()->id())},
                {"gameId", "1"},
                {"zoneId", itostr(player->m_currentZone.id)}},
               notUnderstood, {town, answered},
               {town, [name = std::string(screen)] { letButtonWait(name, button, false); }});
}
