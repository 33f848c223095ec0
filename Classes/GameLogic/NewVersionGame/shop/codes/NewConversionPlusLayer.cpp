/*
 * Offers two independent entries, one for gift codes and one for promotion codes. Gift codes go
 * through the shared exchangeGiftCode; promotion codes are sent from here to another address and
 * answered in promotionAnswered. Each has its own button, so waiting for one answer doesn't block
 * the other.
 */
#include "shop/codes/NewConversionPlusLayer.h"

#include "core/GameApi.h"
#include "core/GamePlayer.h"
#include "core/Town.h"
#include "engine/base/Log.h"
#include "engine/ui/EditBox.h"
#include "login/WebPlatform.h"
#include "shop/codes/GiftCode.h"
#include "vo/KqVRole.pb.h"

using namespace engine;

namespace {

// Used both to connect the tap and to switch the button off and on, so the two can't drift apart.
constexpr const char* submit = "Button_Submit";

void promotionAnswered(const Weak<Screen>& screen, const WebReply& reply) {
    constexpr int redeemed = 200;
    LOG_DEBUG("NewConversionPlusLayer::OnTouchInviteUrlCallback");
    letButtonWait(screen, submit, false);
    // The wording comes from the service itself and is shown for success and refusal alike.
    GameApi::SendError(reply.msg());
    // Success is judged by the "status" number in the answer; with anything but 200 the screen
    // stays open for another try.
    if (reply.number("status") != redeemed) return;
    closeAfterSuccess(screen);
    // Recorded even if the screen has gone, as the code is used up for the account. It is set
    // before the town is told, so that whatever runs there can already see it.
    GamePlayer::GetPlayer()->m_bUsePromocode = true;
    if (auto town = Town::getInstance()) town->OnConversion();
}

}  // namespace

NewConversionPlusLayer::NewConversionPlusLayer() : Screen("NewConversionPlusLayer") {
    load("ui/NewVersionUI/NewConversionLayer_2.json");
    giftCode_ = addField("ImageView_InputBg_Convert", KeyboardKind::text, 5);
    promotionCode_ = addField("ImageView_InputBg_Invite", KeyboardKind::text, 10);
    onClick("Button_Close", &NewConversionPlusLayer::OnClose);
    onClick("Button_Convert", &NewConversionPlusLayer::OnTouchConvert);
    onClick(submit, &NewConversionPlusLayer::OnTouchInvite);
    popUp();
}

void NewConversionPlusLayer::OnTouchConvert() {
    GameApi::playEffect(Sound::click);
    exchangeGiftCode(this, giftCode_->text());
}

void NewConversionPlusLayer::OnTouchInvite() {
    LOG_DEBUG("NewConversionPlusLayer::OnTouchInvite");
    constexpr int nothingTyped = 866, notUnderstood = 205;
    Town* town = Town::getInstance();
    // An empty field is reported even without a town; without a town nothing is sent and the
    // button stays usable.
    if (promotionCode_->text().empty()) return GameApi::SendError(nothingTyped);
    if (!town) return;
    GamePlayer* player = GamePlayer::GetPlayer();
    // The answer may come after the screen has closed, so the callbacks must not hold a plain
    // pointer to it.
    const Weak<Screen> screen(this);
    letButtonWait(screen, submit, true);
    web::askAt(web::platformAddress("/Ombrel_platform/Quisk/usePromocode.php"),
               {{"uid", itostr(player->m_iAccountId)},
                {"promocode", promotionCode_->text()},
                {"zoneId", itostr(player->m_currentZone.id)},
                {"roleId", itostr(player->GetRole()->id())},
                {"channelId", itostr(player->m_iChannelId)}},
               notUnderstood, {town, [screen](const WebReply& reply) { promotionAnswered(screen, reply); }},
               {town, [screen] { letButtonWait(screen, submit, false); }});
}

void NewConversionPlusLayer::OnClose() { dismiss(); }
