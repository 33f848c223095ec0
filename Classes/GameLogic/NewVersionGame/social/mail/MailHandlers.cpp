// Mail: what the server answers, and what arrives. Screens watch the store.
#include "core/GameApi.h"
#include "core/GamePlayer.h"
#include "core/net/MessageCmd.h"
#include "core/Refusals.h"
#include "data/ItemRows.h"
#include "engine/base/Log.h"
#include "items/GameBagManager.h"
#include "items/RewardArrival.h"
#include "msg/KqMMailAttachGet.pb.h"
#include "msg/KqMMailAttachGetAll.pb.h"
#include "msg/KqMMailDelete.pb.h"
#include "msg/KqMMailRead.pb.h"
#include "msg/KqMPushMail.pb.h"
#include "msg/KqMSendEMail.pb.h"
#include "social/GameEmailManager.h"
#include "social/mail/NewWriteEmailLayer.h"
#include "vo/KqVRole.pb.h"

namespace {

using namespace refusals;
constexpr int deletedText = 423, notDeletedText = 435;

GameEmailManager* mails() { return GameEmailManager::getInstance(); }
VRole* role() { return GamePlayer::GetPlayer()->GetRole(); }

class MailReadHandler : public HandlerOf<RespMailReadMsg> {
    void handle(const RespMailReadMsg& reply) override {
        constexpr int goneText = 424;
        if (reply.status() != RespMailReadMsg::SUCC) return GameApi::SendError(goneText);
        const VEMail& mail = reply.mail();
        // A mail with an attachment stays unread even after it was opened, and its title is left
        // alone. The delete window relies on this: unread with an attachment is what it warns
        // about.
        if (mail.attchtype() != EAttchType_None) return mails()->addMail({mail, EMailStatus_Unread});
        mails()->addMail({mail, EMailStatus_Read});
        // The status is kept twice, in the mail and in its title, so both are set before the file
        // is saved.
        mails()->setTitleRead(mail.id());
        mails()->saveEmailToFile();
    }
};

// ---- Attachments. A mail goes with what was taken out of it, whether or not the mailbox is still open.

void removeEmptied(int mailId) {
    // Shared by taking and deleting. The title goes whatever deleteOneFromEmailList returns, since
    // the server has already settled the matter.
    mails()->setAttachmentTaken(mailId);
    mails()->deleteOneFromEmailList(mailId, true);
    mails()->deleteOneFromTitleList(mailId);
}

void sayGained(std::string_view what) {
    constexpr int gainedText = 1303;
    GameApi::SendError(gainedText, what);
}

void takeCoin(int total) {
    // The server sends the new total, not the gain, so the difference must be taken before the
    // role is updated. With 500 coins and a total of 800, 300 are shown and 800 stored; in the
    // reverse order the gain would be 0.
    RewardArrival::show({Reward::coin, 0, total - role()->coin()});
    role()->set_coin(total);
}
void takeGold(int total) {
    RewardArrival::show({Reward::gold, 0, total - role()->gold()});
    role()->set_gold(total);
}
void takeItem(const VItem& stack) {
    // The amount shown is what addItemToBag reports as gained, not a number read from the stack.
    const int gained = GameBagManager::getIndance()->addItemToBag(stack, false);
    RewardArrival::show({Reward::item, stack.itemid(), gained});
}

// The mail's id is taken from the request that this reply answers. The mail is removed on success
// and when it had been emptied before; a full bag or another failure leaves it, so the player can
// try again.
class MailAttachGetHandler : public HandlerOf<RespMailAttachGetMsg> {
    void handle(const RespMailAttachGetMsg& reply) override {
        constexpr int takenBefore = 428, bagFull = 427, notTaken = 419;
        switch (reply.status()) {
            case RespMailAttachGetMsg::SUCC:
                gain(reply);
                return removeEmptied(asked<ReqMailAttachGetMsg>().mailid());
            // The mail is cleared away as after a success, but gain is not called, so nothing is
            // credited here.
            case RespMailAttachGetMsg::FAILED_HAS_ALREADY_GET:
                // The answer was lost with the line.
                removeEmptied(asked<ReqMailAttachGetMsg>().mailid());
                return GameApi::SendError(takenBefore);
            case RespMailAttachGetMsg::FAILED_BAG_FULL: return GameApi::SendError(bagFull);
            default: return GameApi::SendError(notTaken);
        }
    }

    static void gain(const RespMailAttachGetMsg& reply) {
        LOG_INFO("-----------email attachType:%d", reply.atttype());
        constexpr int coinText = 722, goldText = 723;
        if (reply.atttype() == EAttchType_Coin) {
            // The total is optional. Without it the balance stays as it is, though the message
            // still appears.
            if (reply.has_lastcoin()) takeCoin(reply.lastcoin());
            sayGained(GameApi::GetString(coinText));
        } else if (reply.atttype() == EAttchType_Gold) {
            if (reply.has_lastgold()) takeGold(reply.lastgold());
            sayGained(GameApi::GetString(goldText));
        } else if (reply.atttype() == EAttchType_Item) {
            for (const VItem& stack : reply.vitem()) {
                takeItem(stack);
                const VItemData* item = GameBagManager::getIndance()->getOneVItemData(stack.itemid());
                // An item without data is already in the bag by now; it just goes unnamed.
                if (item) sayGained(item->name);
            }
        }
    }
};

// One reply may bring coin, gold and items together. Unlike the single case, it lists the emptied
// mails itself, so the request is not needed. One message closes the whole, instead of one for
// each gain. Any failure leaves the store and the mails untouched.
class MailAttachGetAllHandler : public HandlerOf<RespMailAttachGetAllMsg> {
    void handle(const RespMailAttachGetAllMsg& reply) override {
        constexpr int tookAll = 425, nothingAttached = 1304, bagFull = 1305;
        switch (reply.status()) {
            case RespMailAttachGetAllMsg::SUCC:
                if (reply.has_curcoin()) takeCoin(reply.curcoin());
                if (reply.has_curgold()) takeGold(reply.curgold());
                for (const VItem& stack : reply.vitem()) takeItem(stack);
                for (int mailId : reply.mailid()) removeEmptied(mailId);
                return GameApi::SendError(tookAll);
            case RespMailAttachGetAllMsg::FAILED_NONE_CAN_GET: return GameApi::SendError(nothingAttached);
            case RespMailAttachGetAllMsg::FAILED_BAG_NOT_ENOUGH: return GameApi::SendError(bagFull);
            default: return GameApi::SendError(somethingWentWrong);
        }
    }
};

// ---- Deleting. What the server refuses stays.

class MailDeleteHandler : public HandlerOf<RespMailDeleteMsg> {
    void handle(const RespMailDeleteMsg& reply) override {
        // The reply does not supply the id here; it comes from the request. Nothing is removed
        // locally before the server has agreed.
        if (reply.status() == RespMailDeleteMsg::SUCC) removeEmptied(asked<ReqMailDeleteMsg>().mailid());
        GameApi::SendError(reply.status() == RespMailDeleteMsg::SUCC ? deletedText : notDeletedText);
    }
};

class MailDeleteAllHandler : public HandlerOf<RespMailDeleteAllMsg> {
    void handle(const RespMailDeleteAllMsg& reply) override {
        // Clears the store in one go, so no ids are needed.
        if (reply.status() == RespMailDeleteAllMsg::SUCC) mails()->clearAllData();
        GameApi::SendError(reply.status() == RespMailDeleteAllMsg::SUCC ? deletedText : notDeletedText);
    }
};

// ---- Letters

class RoleSendEMail : public HandlerOf<RespSendEMailMsg> {
    void handle(const RespSendEMailMsg& reply) override {
        constexpr int sentText = 429;
        if (reply.status() != RespSendEMailMsg::SUCC) return GameApi::SendError(refusal(reply.status()));
        // The page may have been closed while the letter was on its way. After a refusal this is
        // not reached, so the player keeps the text and can correct it.
        if (auto page = findScreen<NewWriteEmailLayer>()) page->clearTitleAndCont();
        GameApi::SendError(sentText);
    }

    // Picks the text that tells the player what to correct, such as 421 for a missing title. A
    // status without a case of its own gets the general message.
    static int refusal(RespSendEMailMsg::Status status) {
        switch (status) {
            case RespSendEMailMsg::FAILED_TITLE_NULL: return 421;
            case RespSendEMailMsg::FAILED_CONTENT_NULL: return 422;
            case RespSendEMailMsg::FAILED_RECEIVED_ID_NULL: return 592;
            case RespSendEMailMsg::FAILED_TITLE_TOO_LOOG: return 193;
            case RespSendEMailMsg::FAILED_CONTENT_TOO_LOOG: return 194;
            default: return somethingWentWrong;
        }
    }
};

class IHandler151 : public HandlerOf<RespPushMailMsg> {
    void handle(const RespPushMailMsg& push) override {
        LOG_INFO("id = %d", push.mail().id());
        LOG_INFO("type = %d", push.mail().type());
        LOG_INFO("title = %s", push.mail().title().c_str());
        // A pushed mail enters the list of titles as unread; the mail itself is stored when a read
        // reply arrives.
        mails()->addTitle({push.mail(), EMailStatus_Unread});
    }
};

}  // namespace

// The handler classes are in an unnamed namespace and cannot be named from other files, so a new
// one has to be added to this list.
const Handlers<MailReadHandler, MailAttachGetHandler, MailAttachGetAllHandler, MailDeleteHandler,
               MailDeleteAllHandler, RoleSendEMail, IHandler151>
    mailHandlers;
