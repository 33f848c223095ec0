// The ways to pay.
#include "core/GameApi.h"
#include "core/GamePlayer.h"
#include "core/ShellServices.h"
#include "core/Town.h"
#include "data/CLoadXml.h"
#include "data/ShopRows.h"
#include "engine/base/Log.h"
#include "login/WebPlatform.h"
#include "shop/vip/NewGameVIP.h"
#include "shop/vip/NewGameVIPLoading.h"
#include "vo/KqVGuild.pb.h"
#include "vo/KqVRole.pb.h"

using namespace engine;

namespace {

// Channels with an order form of their own.
enum { channelWithRole = 9, channelWithTime = 10 };

// Shown when an answer has neither an order number nor a message of its own to explain why.
constexpr int notUnderstood = 203;

// Builds the text handed to the payment. Most channels take the bare order number; two want more,
// joined by &. For channelWithRole, order 77 of a role with 500 gold, VIP 3 and level 40 begins
// 77&500&3&40, followed by guild, name, icon and zone. The order of the parts is fixed by their
// places alone.
std::string payload(const std::string& order, const WebReply& reply) {
    GamePlayer* player = GamePlayer::GetPlayer();
    const VRole& role = *player->GetRole();
    switch (player->m_iSdkChannel) {
        case channelWithRole:
            return order + "&" + itostr(role.gold()) + "&" + itostr(role.viplevel()) + "&" +
                   itostr(role.level()) + "&" + player->GetGuild()->guildname() + "&" + role.name() + "&" +
                   itostr(role.roleiconid()) + "&" + player->m_currentZone.name;
        case channelWithTime: return order + "&" + reply.text("summitTime");
        default: return order;
    }
}

}  // namespace

void NewGameVIP::RequestOrderCalledBack(int offerId, NewGameVIPLoading* waiting, const WebReply& reply) {
    LOG_DEBUG("NewGameVIP::RequestOrderCalledBack");
    constexpr int ordered = 800;
    const std::string order = reply.text("orderNum");
    // An order counts when both the code and the number are there. The platform's own message is
    // used just for a wrong code: code 800 without a number gives the general message instead.
    if (reply.code() != ordered || order.empty()) {
        // The cover has to go before the error is shown, because on this path no timer is set to
        // close it.
        waiting->close();
        if (reply.code() != ordered && !reply.msg().empty()) return GameApi::SendError(reply.msg());
        return GameApi::SendError(notUnderstood);
    }
    GamePlayer::GetPlayer()->m_strOrderNumber = order;
    // The phone takes a moment to open its payment. A tap meanwhile would order, and open, another one.
    waiting->after("opening", 3, [waiting] { waiting->close(); });
    gotoPay(offerId, payload(order, reply));
}

void NewGameVIP::RequestOrder(int offerId) {
    LOG_DEBUG("NewGameVIP::RequestOrder");
    Town* town = Town::getInstance();
    const Recharge_Type* offer = CLoadXml::GetXml()->GetRechargeType(offerId);
    // Without a town there is nothing to hang the cover on, and without a row no price, so no
    // order is made.
    if (!town || !offer) return;
    GamePlayer* player = GamePlayer::GetPlayer();
    web::Fields fields{{"channelId", itostr(player->m_iSdkChannel)},
                       {"gameId", "1"},
                       {"zoneId", itostr(player->m_currentZone.id)},
                       {"unitizationId", itostr(player->m_iAccountId)},
                       {"roleId", itostr(player->GetRole()->id())},
                       {"roleName", player->GetRole()->name()},
                       {"productId", itostr(offerId)}};
    std::string address;
    // This channel has an address of its own and is not sent an amount; the others get the price
    // from data3 as well.
    if (player->m_iSdkChannel == channelWithTime) {
        address = web::payAddress("/Ombrel_platform/pay/channel/TessaPay/TessaPayAddOrder.php");
    } else {
        address = web::platformAddress("/Ombrel_platform/pay/channel/addOrder.php");
        fields.emplace_back("amount", itostr(offer->data3));
    }
    auto waiting = NewGameVIPLoading::create();
    town->addChild(waiting, Town::featureZ);
    // The callbacks hold a plain pointer, as the town owns the cover once it is added. The first
    // passes the answer on together with the offer's id; the second just takes the cover away.
    NewGameVIPLoading* popup = waiting;
    web::askAt(address, fields, notUnderstood,
               {popup, [=](const WebReply& reply) { RequestOrderCalledBack(offerId, popup, reply); }},
               {popup, [=] { popup->close(); }});
}

void NewGameVIP::OnYINLIAN(Widget* amount) {
    GameApi::playEffect(Sound::click);
    const GamePlayer* player = GamePlayer::GetPlayer();
    const VRole& role = *GamePlayer::GetPlayer()->GetRole();
    // Here the money comes from the tag of the tapped button and no order is requested first. The
    // link is complete before OnCloseChongZhi runs, since that removes the choice and may take the
    // button with it.
    const std::string url = web::link(web::platformAddress("/Ombrel_platform/pay/unionPay/unionPay.php"),
                                      {{"channelId", itostr(player->m_iChannelId)},
                                       {"roleId", itostr(role.id())},
                                       {"gameId", "1"},
                                       {"serverId", itostr(player->m_currentZone.id)},
                                       {"accountId", itostr(player->m_iAccountId)},
                                       {"money", itostr(amount->tag())},
                                       {"roleName", role.name()},
                                       {"payType", "2"}});
    LOG_INFO("pay Url = %s", url.c_str());
    OnCloseChongZhi();
    gotoPay(url);
}

void NewGameVIP::OnZHIFUBO() {
    constexpr int notOffered = 1020;
    GameApi::playEffect(Sound::click);
    // This way to pay just answers with a message and closes the choice; no order is made.
    GameApi::SendError(notOffered);
    OnCloseChongZhi();
}
