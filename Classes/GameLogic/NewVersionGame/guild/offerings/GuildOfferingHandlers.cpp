// What members give to the guild, and what they get for it: donations, worship, the store.
#include "core/net/MessageCmd.h"
#include "core/Town.h"
#include "guild/GuildManager.h"
#include "guild/offerings/NewGuildDonateLayer.h"
#include "guild/offerings/NewGuildMysteryStoreLayer.h"
#include "guild/offerings/NewGuildSacrificeLayer.h"
#include "msg/kqMGuildDetail.pb.h"
#include "msg/kqMGuildDonate.pb.h"
#include "msg/KqMGuildShop.pb.h"
#include "vo/KqVGuild.pb.h"
#include "vo/KqVRole.pb.h"

namespace {

using namespace guildtexts;

// Numbers of messages for GameApi::SendError, shared by several handlers below. Those used by a
// single handler stand inside it.
constexpr int noGuild = 680, contributionIsShort = 690;

// The object is there even without a guild: a guildid of 0 then tells so, as open() checks. Both
// functions return references, so what the handlers set here is what the screens read.
VGuild& membership() { return *GamePlayer::GetPlayer()->GetGuild(); }
VRole& role() { return *GamePlayer::GetPlayer()->GetRole(); }

// The answer to a shortage of gold, given by the town in place of a message. Outside the town
// nothing happens.
void offerGold() {
    if (auto town = Town::getInstance()) town->OnPrivilegeTip();
}

// The open screen, or a new one over the guild; none when the player has left the guild or the town.
template <class T>
T* open() {
    return membership().guildid() == 0 ? nullptr : Town::open<T>();
}

// ---- Donations

GuildDetail& detail() { return GuildManager::getGuildManager()->getGuildDetail(); }

// Opens the donation screen, or fills the open one again: the screen sends the same request after
// a reconnection.
class OpenGuildDonateCmd : public HandlerOf<RespGuildDonateInfoMsg> {
    void handle(const RespGuildDonateInfoMsg& reply) override {
        using Reply = RespGuildDonateInfoMsg;
        switch (reply.status()) {
            case Reply::OPEN_SUCC: break;
            case Reply::OPEN_FAILED_NOGUILD: return GameApi::SendError(noGuild);
            case Reply::OPEN_FAILED_UNKNOW: return GameApi::SendError(somethingWentWrong);
            case Reply::OPEN_FAILED_LEVEL_LIMIT_NOT_OPEN: return GameApi::SendError(levelTooLow);
        }
        // The screen comes before the values, so a reply that finds no guild or no town changes
        // nothing.
        auto donating = open<NewGuildDonateLayer>();
        if (!donating) return;
        // A field the reply leaves out would read as 0, so each value is taken only if it was
        // sent. The other handlers keep to this too.
        if (reply.has_mycontribute()) membership().set_contribute(reply.mycontribute());
        if (reply.has_guildwealth()) detail().set_wealth(reply.guildwealth());
        if (reply.has_currentgold()) role().set_gold(reply.currentgold());
        // This list is shown in the order it came, unlike the one after a donation, which is
        // turned round.
        donating->showDonations({reply.donatelist().begin(), reply.donatelist().end()});
    }
};

// Its list has the latest donation at the end.
class RoleGuildDonateCmd : public HandlerOf<RespGuildDonateMsg> {
    void handle(const RespGuildDonateMsg& reply) override {
        using Reply = RespGuildDonateMsg;
        constexpr int thanks = 251, goldIsShort = 383;
        switch (reply.status()) {
            case Reply::SUCC: break;
            case Reply::FAILED_NUM_NOT_ENOUGH: return GameApi::SendError(goldIsShort);
            case Reply::FAILED_UNKNOW_ERROR: return GameApi::SendError(somethingWentWrong);
            case Reply::FAILED_LEVEL_LIMIT_NOT_OPEN: return GameApi::SendError(levelTooLow);
        }
        // SendError shows good news as well as failures; here it is the thanks.
        GameApi::SendError(thanks);
        // Stored before the screen is looked for, so the new sums count even if the player has
        // closed it. An open screen reads them by itself ten times a second.
        if (reply.has_mycontribute()) membership().set_contribute(reply.mycontribute());
        if (reply.has_wealth()) detail().set_wealth(reply.wealth());
        if (reply.has_surplusgold()) role().set_gold(reply.surplusgold());
        if (reply.has_exploit()) membership().set_expolit(reply.exploit());
        // findScreen, not open(): a late answer must not bring back a screen the player has
        // closed.
        auto donating = findScreen<NewGuildDonateLayer>();
        // Donations A, B, C arrive with C as the latest and are shown as C, B, A.
        if (donating) donating->showDonations({reply.donatelist().rbegin(), reply.donatelist().rend()});
    }
};

// ---- Worship

class RoleGuildWorshipListRecentCmd : public HandlerOf<RespGuildWorshipListRecentMsg> {
    void handle(const RespGuildWorshipListRecentMsg& reply) override {
        using Reply = RespGuildWorshipListRecentMsg;
        switch (reply.status()) {
            case Reply::SUCC: break;
            case Reply::FAILED_NULL: return GameApi::SendError(noGuild);
            // The level limit passes without a message here, though the other replies name it.
            case Reply::FAILED_LEVEL_LIMIT_NOT_OPEN: return;
        }
        auto worship = open<NewGuildSacrificeLayer>();
        if (!worship) return;
        worship->showWorships(reply.roleguildworship());
        // The buttons are only ever switched off here. A player who hasn't worshipped keeps them
        // as they are.
        if (!reply.isworshiped()) return;
        worship->setSacBtnEnable(false);
        // The answer to the worship may have gone with the line.
        GuildManager::getGuildManager()->m_bGuildWorshipDot = false;
    }
};

// The result of the player's own worship: a refusal ends in a message or the offer of gold, a
// success goes to take().
class RoleGuildWorshipCmd : public HandlerOf<RespRoleGuildWorshipMsg> {
    void handle(const RespRoleGuildWorshipMsg& reply) override {
        using Reply = RespRoleGuildWorshipMsg;
        constexpr int hasWorshipped = 684, needsVip = 1205, lowerVip = 2, higherVip = 8;
        switch (reply.status()) {
            case Reply::SUCC: return take(reply);
            case Reply::FAILED_HAVE_DONE: return GameApi::SendError(hasWorshipped);
            case Reply::FAILED_JUNGONG_NOTENOUGH: return GameApi::SendError(contributionIsShort);
            case Reply::FAILED_UNKNOW_ERROR: return GameApi::SendError(somethingWentWrong);
            case Reply::FAILED_LEVEL_LIMIT_NOT_OPEN: return GameApi::SendError(levelTooLow);
            case Reply::FAILED_GOLD_NOTENOUGH: return offerGold();
            // Both refusals use one message and differ in the level put into it, 2 or 8.
            case Reply::FAILED_VIP_LEVEL_NOT_ENOUGH: return GameApi::SendError(needsVip, lowerVip);
            case Reply::FAILED_VIP_LEVEL_NOT_ENOUGH_SENIOR: return GameApi::SendError(needsVip, higherVip);
        }
    }

    // The message names what was added, while the stored values are the totals from the reply.
    // With 20 energy added to 50, the player reads 20 and 70 is stored; nothing is summed up here.
    static void take(const RespRoleGuildWorshipMsg& reply) {
        constexpr int blessing = 699;
        GameApi::SendError(blessing, reply.addenergy(), reply.addexp());
        if (reply.has_afteraddingenergy()) role().set_energy(reply.afteraddingenergy());
        if (reply.has_afteraddingexp()) role().set_exp(reply.afteraddingexp());
        if (reply.has_level()) role().set_level(reply.level());
        if (reply.has_nextuplevelexp()) role().set_nextuplevelexp(reply.nextuplevelexp());
        if (reply.has_surplusgold()) role().set_gold(reply.surplusgold());
        if (reply.has_surpluscontribute()) membership().set_contribute(reply.surpluscontribute());
        // Cleared before the screen is looked for, as the worship is done whether or not the
        // screen is still open.
        GuildManager::getGuildManager()->m_bGuildWorshipDot = false;
        auto worship = findScreen<NewGuildSacrificeLayer>();
        if (!worship || worship->isClosing()) return;  // it would open again
        worship->setSacBtnEnable(false);
        // The reply goes to RoleGuildWorshipListRecentCmd, which draws the list afresh.
        askForWorships();
    }
};

// ---- The store

NewGuildMysteryStoreLayer* openStore() { return findScreen<NewGuildMysteryStoreLayer>(); }

// Opens or refills the whole store: the price of a redraw, the contribution, the time of the next
// refresh and the offers.
class GuildShopInfoHandler : public HandlerOf<RespGuildShopInfoMsg> {
    void handle(const RespGuildShopInfoMsg& reply) override {
        if (reply.status() == RespGuildShopInfoMsg::OPEN_FAILED_UNKNOW)
            return GameApi::SendError(somethingWentWrong);
        // Any other refusal passes without a message, and the store stays shut.
        if (reply.status() != RespGuildShopInfoMsg::OPEN_SUCC) return;
        auto store = open<NewGuildMysteryStoreLayer>();
        if (!store) return;
        store->setRedrawPrice(reply.freshconsume());
        // -1 tells refreshData to keep the contribution, so a missing field doesn't become 0.
        store->refreshData(reply.has_myjungong() ? reply.myjungong() : -1, reply.nextfreshtime());
        store->refreshShopItems(reply.vguildshopitemlist());
    }
};

// New offers that come with the time. They cost nothing, so the contribution stays as it is.
class AutoRefreshShopHandler : public HandlerOf<RespAutoRefreshGuildShopMsg> {
    void handle(const RespAutoRefreshGuildShopMsg& reply) override {
        using Reply = RespAutoRefreshGuildShopMsg;
        switch (reply.status()) {
            case Reply::AUTO_REFRESH_SUCC: break;
            case Reply::AUTO_REFRESH_FAILED_UNKNOW: return GameApi::SendError(somethingWentWrong);
        }
        // With the store closed the reply can be dropped: the next opening brings the offers and
        // the time again.
        if (!openStore()) return;
        openStore()->refreshShopItems(reply.vguildshopitemlist());
        openStore()->refreshData(-1, reply.nextfreshtime());
    }
};

// New offers the player has paid for. The time of the next free refresh isn't touched.
class ConsumeRefreshHandler : public HandlerOf<RespRefreshGuildShopMsg> {
    void handle(const RespRefreshGuildShopMsg& reply) override {
        using Reply = RespRefreshGuildShopMsg;
        switch (reply.status()) {
            case Reply::REFRESH_SUCC: break;
            case Reply::REFRESH_FAILED_UNKNOW: return GameApi::SendError(somethingWentWrong);
            case Reply::REFRESH_FAILED_JUNGONG_NOTENOUGH: return GameApi::SendError(contributionIsShort);
            case Reply::REFRESH_FAILED_LEVEL_LIMIT: return GameApi::SendError(levelTooLow);
            case Reply::REFRESH_FAILED_GOLD_NOTENOUGH: return offerGold();
        }
        if (auto store = openStore()) store->refreshShopItems(reply.vguildshopitemlist());
        // What was paid counts even if the store has been closed meanwhile. An open store shows
        // the new sum at its next tick.
        if (reply.has_surpluscontribute()) membership().set_contribute(reply.surpluscontribute());
    }
};

// Takes a purchase in the store: first the message and the goods, then what is left of each
// currency, and last the one offer that changed.
class BuyGuildShopItemHandler : public HandlerOf<RespBuyItemMsg> {
    void handle(const RespBuyItemMsg& reply) override {
        using Reply = RespBuyItemMsg;
        constexpr int bought = 511, noOffer = 324, isSold = 691, bagIsFull = 1300;
        switch (reply.status()) {
            case Reply::BUY_SUCC: break;
            case Reply::BUY_FAILED_NOITEM: return GameApi::SendError(noOffer);
            case Reply::BUY_FAILED_AREADY: return GameApi::SendError(isSold);
            case Reply::BUY_FAILED_JUNGONG_NOTENOUGH: return GameApi::SendError(contributionIsShort);
            case Reply::BUY_FAILED_BAGFULL: return GameApi::SendError(bagIsFull);
            case Reply::BUY_FAILED_UNKNOW: return GameApi::SendError(somethingWentWrong);
            case Reply::BUY_FAILED_LEVEL_LIMIT: return GameApi::SendError(levelTooLow);
            case Reply::BUY_FAILED_GOLD_NOTENOUGH: return offerGold();
            // Missing coins lead to another offer of the town than missing gold does.
            case Reply::BUY_FAILED_COIN_NOTENOUGH:
                if (auto town = Town::getInstance()) town->OnTreasureTip();
                return;
        }
        GameApi::SendError(bought);
        takePurchase(reply);
        if (reply.has_surpluscontribute()) membership().set_contribute(reply.surpluscontribute());
        if (reply.has_surpluscoin()) role().set_coin(reply.surpluscoin());
        if (reply.has_surplusgold()) role().set_gold(reply.surplusgold());
        // The other offers stay as they are, so only the cell of the bought one is drawn again.
        if (auto store = openStore()) store->refreshOneShopItem(reply.vguildshopitem());
    }
};

}  // namespace

// The handlers are named nowhere else and can't be seen from outside, so a new one has to be added
// to this list or it is never created.
const Handlers<OpenGuildDonateCmd, RoleGuildDonateCmd, RoleGuildWorshipListRecentCmd, RoleGuildWorshipCmd,
               GuildShopInfoHandler, AutoRefreshShopHandler, ConsumeRefreshHandler, BuyGuildShopItemHandler>
    guildOfferingHandlers;
