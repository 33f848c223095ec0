// Mail. One without anything attached is listed until it was read, one with something until that was taken.
#include <set>

#include "engine/base/Utf8.h"
#include "Feature.h"
#include "Mailing.h"
#include "msg/KqMEnterGameCmd.pb.h"
#include "msg/KqMMailAttachGet.pb.h"
#include "msg/KqMMailAttachGetAll.pb.h"
#include "msg/KqMMailDelete.pb.h"
#include "msg/KqMMailRead.pb.h"
#include "msg/KqMPushMail.pb.h"
#include "msg/KqMReLogin.pb.h"
#include "msg/KqMSendEMail.pb.h"
#include "People.h"

namespace {

// Keeps each player's mails in a Box and answers the requests to read, empty, delete and write
// them. Mails are made in deliver(), which the welcome mails, server::mailItem and the mail order
// go through; the latter two then announce the title to the client. Entering and returning list
// the titles, while the text comes with the answer to a read. Taking an attachment erases its
// mail, whereas reading a mail without one marks its id, and the lists then skip it.
constexpr size_t longestTitle = 20, longestContent = 300;

// The map is sorted by id and thus by arrival. lastId is not lowered when mails go, so a late
// request for a deleted one can't hit another mail.
struct Box {
    std::map<int, VEMail> mails;
    std::set<int> read;  // can be asked for again: the answer may have been lost with the line
    int lastId = 0;
};

// For coin and gold the count is the sum and the item is 0. The reference stays good while other
// mails come and go, since a std::map doesn't move its elements, and ends when this mail is
// erased.
VEMail& deliver(Box& box, const std::string& title, const std::string& content, EAttchType type, int item,
                int count) {
    // Raised before use, so the first id is 1 and 0 can mean that nothing was ever delivered.
    VEMail& mail = box.mails[++box.lastId];
    mail.set_id(box.lastId);
    mail.set_type(EMailType_System);
    mail.set_sendrolename("系統");
    mail.set_title(title);
    mail.set_content(content);
    mail.set_attchtype(type);
    mail.set_attchitemid(item);
    mail.set_attchcount(count);
    mail.set_createtimesec(static_cast<int>(server::now()));
    return mail;
}

Box& box(Player& player) {
    Box& state = player.part<Box>();
    // Tests lastId and not whether the box is empty, or a player who had deleted everything would
    // get the welcome gifts again.
    if (state.lastId == 0) {
        deliver(state, "歡迎主公", "亂世之中，得主公仗義而起，幸甚。薄禮一份，聊表寸心。", EAttchType_Coin, 0,
                2000);
        deliver(state, "新手錦盒", "內有丹藥與銀票，可於行囊中開啟。", EAttchType_Item, 60001, 1);
        deliver(state, "用兵之道", "列陣時，盾兵居前，弩兵謀士居後，方為穩妥。", EAttchType_None, 0, 0);
        // The zone must have a person 113, as the pointer is used at once.
        const VRole& writer = *server::person(113);
        VEMail& letter = deliver(state, "亥時三刻，虎牢關會師",
                                 "糧草已備，弩兵多帶。\n\n先鋒由我擔當，主公坐鎮中軍。若見狼煙，便是信號：左"
                                 "翼先進，右翼隨後，謀士居高處觀陣。\n\n此戰若勝，關東可定；若敗，退守汜水，"
                                 "再圖後計。\n\n萬事小心，盼復。",
                                 EAttchType_None, 0, 0);
        // deliver() makes every mail one of the system, so the sender is put in afterwards,
        // through the reference.
        letter.set_type(EMailType_Personal);
        letter.set_sendroleid(writer.id());
        letter.set_sendrolename(writer.name());
        deliver(state, "四方父老聞主公舉義，託人捎來一份心意", "特贈丹藥，以壯軍威。", EAttchType_Item, 30001,
                5);
    }
    return state;
}

// The text, the count and the time are left out; they come when the mail is read.
VEmailTitle titleOf(const VEMail& mail) {
    VEmailTitle title;
    title.set_id(mail.id());
    title.set_type(mail.type());
    title.set_title(mail.title());
    title.set_attchtype(mail.attchtype());
    title.set_sendrolename(mail.sendrolename());
    title.set_attchitemid(mail.attchitemid());
    return title;
}

void read(Player& player, const ReqMailReadMsg& request, RespMailReadMsg& reply) {
    Box& state = box(player);
    auto mail = state.mails.find(request.mailid());
    if (mail == state.mails.end()) return reply.set_status(RespMailReadMsg::FAILED_NULL);
    *reply.mutable_mail() = mail->second;
    if (mail->second.attchtype() == EAttchType_None) state.read.insert(mail->first);
}

// False when the bag has no room.
bool unpack(Player& player, const VEMail& mail, server::Stacks& stacks) {
    // Coin and gold need no room and are added straight away. A mail without an attachment would
    // give true as well, so callers sort those out first.
    if (mail.attchtype() == EAttchType_Coin) player.role.set_coin(player.role.coin() + mail.attchcount());
    if (mail.attchtype() == EAttchType_Gold) player.role.set_gold(player.role.gold() + mail.attchcount());
    if (mail.attchtype() != EAttchType_Item) return true;
    // Checked before anything is added, so after a refusal the mail is still whole and can be
    // taken later.
    if (!player.hasRoom()) return false;
    for (const VItem& stack : player.addItem(mail.attchitemid(), mail.attchcount())) *stacks.Add() = stack;
    return true;
}

void take(Player& player, const ReqMailAttachGetMsg& request, RespMailAttachGetMsg& reply) {
    auto& mails = box(player).mails;
    auto mail = mails.find(request.mailid());
    // A mail that was taken is erased, so asking twice ends here, with the same answer as for a
    // mail that had nothing attached.
    if (mail == mails.end() || mail->second.attchtype() == EAttchType_None) {
        return reply.set_status(RespMailAttachGetMsg::FAILED_HAS_ALREADY_GET);
    }
    if (!unpack(player, mail->second, *reply.mutable_vitem())) {
        return reply.set_status(RespMailAttachGetMsg::FAILED_BAG_FULL);
    }
    // Copied before the erase below, which ends the mail that the iterator points to.
    reply.set_atttype(mail->second.attchtype());
    reply.set_lastgold(player.role.gold());
    reply.set_lastcoin(player.role.coin());
    mails.erase(mail);
}

void takeAll(Player& player, const ReqMailAttachGetAllMsg&, RespMailAttachGetAllMsg& reply) {
    bool full = false;
    // The test itself hands the things over, and a mail is erased just when that worked. It
    // doesn't stop at a full bag, because coin or gold in later mails can still be taken.
    std::erase_if(box(player).mails, [&](const auto& entry) {
        const VEMail& mail = entry.second;
        if (mail.attchtype() == EAttchType_None) return false;
        if (!unpack(player, mail, *reply.mutable_vitem())) {
            full = true;
            return false;
        }
        reply.add_mailid(mail.id());
        return true;
    });
    reply.set_curcoin(player.role.coin());
    reply.set_curgold(player.role.gold());
    // One mail taken is enough for success. With a full bag, a coin mail and an item mail give
    // SUCC and one id; the item mail stays.
    reply.set_status(reply.mailid_size() > 0 ? RespMailAttachGetAllMsg::SUCC
                     : full                  ? RespMailAttachGetAllMsg::FAILED_BAG_NOT_ENOUGH
                                             : RespMailAttachGetAllMsg::FAILED_NONE_CAN_GET);
}

void remove(Player& player, const ReqMailDeleteMsg& request, RespMailDeleteMsg&) {
    // An unknown id changes nothing. Anything still attached goes with the mail.
    box(player).mails.erase(request.mailid());
}

void removeAll(Player& player, const ReqMailDeleteAllMsg&, RespMailDeleteAllMsg&) {
    // lastId stays as it is, so the welcome mails don't come back.
    box(player).mails.clear();
}

void write(Player&, const ReqSendEMailMsg& request, RespSendEMailMsg& reply) {
    using Reply = RespSendEMailMsg;
    if (!server::person(request.toroleid())) return reply.set_status(Reply::FAILED_RECEIVED_ID_NULL);
    if (request.title().empty()) return reply.set_status(Reply::FAILED_TITLE_NULL);
    if (request.content().empty()) return reply.set_status(Reply::FAILED_CONTENT_NULL);
    // Counted in characters and not in bytes: a title of 20 Chinese characters takes about 60
    // bytes in UTF-8 and still passes.
    if (engine::utf8::length(request.title()) > longestTitle)
        return reply.set_status(Reply::FAILED_TITLE_TOO_LOOG);
    if (engine::utf8::length(request.content()) > longestContent) {
        return reply.set_status(Reply::FAILED_CONTENT_TOO_LOOG);
    }
}

const Answers answers{read, take, takeAll, remove, removeAll, write};

// A template because the messages for entering and returning both have this list but are unrelated
// types.
template <class Message>
void addTitles(Player& player, Message& message) {
    const Box& state = box(player);
    for (const auto& [id, mail] : state.mails) {
        if (!state.read.contains(id)) *message.add_mailtitlelist() = titleOf(mail);
    }
}
const Entering entering{[](Player& player, RespEnterGameMsg& reply) { addTitles(player, reply); }};
const Returning returning{[](Player& player, RefreshData& data) { addTitles(player, data); }};

void announce(const VEMail& mail) {
    RespPushMailMsg message;
    *message.mutable_mail() = titleOf(mail);
    server::push(message);
}

const Order mail{"mail", "none|coin|gold|ITEM COUNT TITLE [TEXT]: one comes, with something attached",
                 [](std::istream& in) -> std::string {
                     std::string what = server::word(in);
                     int count = server::number(in);
                     EAttchType type = what == "none"   ? EAttchType_None
                                       : what == "coin" ? EAttchType_Coin
                                       : what == "gold" ? EAttchType_Gold
                                                        : EAttchType_Item;
                     // Any other word is taken for an item number. One without digits becomes 0
                     // and has to pass the row check below like the rest.
                     int item = type == EAttchType_Item ? std::atoi(what.c_str()) : 0;
                     if (type == EAttchType_Item && !server::itemRow(item))
                         throw std::runtime_error("no item " + what);
                     // Read in a statement of its own: the order in which arguments are evaluated
                     // isn't fixed, and the title must leave the stream before the rest does.
                     std::string title = server::word(in);
                     announce(deliver(box(server::player()), title, server::rest(in), type, item, count));
                     return "ok";
                 }};

}  // namespace

// For other features, such as when a prize finds no room in the bag. It goes to the current
// player, server::player(), and not to one that the caller names.
void server::mailItem(const std::string& title, const std::string& text, int itemId, int count) {
    announce(deliver(box(player()), title, text, EAttchType_Item, itemId, count));
}
