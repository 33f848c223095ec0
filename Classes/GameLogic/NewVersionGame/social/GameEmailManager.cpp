/*
 * Keeps mail titles and whole mails by id, and saves the mails to a file for each role. Titles
 * aren't saved; after loadEmailFormFile they can be made from the mails with
 * loadEmailTitleFromEmailList. Changes raise a counter, on which the cached number of unread mails
 * depends. Deleting, reading and taking attachments also have requests to the server, and the
 * methods that change the records can then be called with the outcome.
 */
#include "social/GameEmailManager.h"

#include <algorithm>

#include "core/GameApi.h"
#include "core/GamePlayer.h"
#include "core/net/MessageUtil.h"
#include "engine/base/Log.h"
#include "engine/files/Files.h"
#include "msg/KqMMailAttachGet.pb.h"
#include "msg/KqMMailDelete.pb.h"
#include "msg/KqMMailRead.pb.h"
#include "social/MailFile.h"
#include "vo/KqVEMail.pb.h"
#include "vo/KqVRole.pb.h"

namespace {

// 604800 seconds, the age at which a mail is no longer loaded from the file.
constexpr long keptSeconds = 7 * 24 * 3600;
constexpr int deletedText = 423;

// Ids of the requests, which go without the table of commands.
enum MailCommand { READ = 152, TAKE_ATTACHMENT = 153, DELETE_ONE = 154, DELETE_ALL = 155 };

// The role id is part of the name, so two roles on one device don't share mails: role 12 has
// "EmailFile12.xml". The role must therefore be known before loading or saving.
std::string filePath() {
    int roleId = GamePlayer::GetPlayer()->GetRole()->id();
    return engine::files::writablePath() + "EmailFile" + itostr(roleId) + ".xml";
}

template <class Request>
void send(MailCommand command, int mailId) {
    Request request;
    request.set_mailid(mailId);
    GameApi::SendMsg(command, &request);
}

}  // namespace

// The status comes from the caller, not from the message.
VEmailTitleData::VEmailTitleData(const VEmailTitle& mail, int mailStatus)
    : id(mail.id()),
      type(mail.type()),
      title(mail.title()),
      sendRoleName(mail.sendrolename()),
      attchType(mail.attchtype()),
      attchItemId(mail.attchitemid()),
      status(mailStatus) {}

VEMailData::VEMailData(const VEMail& mail, int mailStatus)
    : id(mail.id()),
      type(mail.type()),
      title(mail.title()),
      sendRoleId(mail.sendroleid()),
      sendRoleName(mail.sendrolename()),
      toRoleId(mail.toroleid()),
      content(mail.content()),
      attchType(mail.attchtype()),
      attchItemId(mail.attchitemid()),
      attchCount(mail.attchcount()),
      status(mailStatus),
      createTimeSec(mail.createtimesec()) {}

GameEmailManager* GameEmailManager::getInstance() {
    static auto store = new GameEmailManager;  // outlives every static
    return store;
}

int GameEmailManager::unreadMailNum() const {
    // Counts again only after a change, so whatever alters titles_ must raise changes_, or the old
    // number stays on show.
    if (countedAt_ != changes_) {  // the main screen asks in every frame
        countedAt_ = changes_;
        unread_ = static_cast<int>(std::ranges::count_if(
            titles_, [](const auto& entry) { return entry.second.status == EMailStatus_Unread; }));
    }
    return unread_;
}

void GameEmailManager::addTitle(const VEmailTitleData& title) {
    // A title whose id is known stays as it is, so one already read doesn't become unread when it
    // arrives again.
    if (titles_.emplace(title.id, title).second) ++changes_;
}

void GameEmailManager::addMail(const VEMailData& mail) {
    if (mails_.emplace(mail.id, mail).second) ++changes_;
}

void GameEmailManager::setTitleRead(int mailId) {
    auto title = titles_.find(mailId);
    if (title == titles_.end() || title->second.status == EMailStatus_Read) return;
    title->second.status = EMailStatus_Read;
    ++changes_;
}

// Marks the title and the mail as read too, and deleteOneFromEmailList removes only mails that are
// read. Either record may be missing.
void GameEmailManager::setAttachmentTaken(int mailId) {
    auto take = [=](auto& records) {
        auto record = records.find(mailId);
        if (record == records.end()) return;
        record->second.attchType = EAttchType_None;
        record->second.status = EMailStatus_Read;
    };
    take(titles_);
    take(mails_);
    ++changes_;
}

void GameEmailManager::deleteOneFromTitleList(int mailId) {
    if (titles_.erase(mailId)) ++changes_;
}

// Drops unread records whose ids aren't in the set; read ones stay. With 3 and 4 unread and only 4
// in the set, 3 goes.
void GameEmailManager::keepUnread(const std::set<int>& mailIds) {
    const auto isGone = [&](const auto& entry) {
        return entry.second.status == EMailStatus_Unread && !mailIds.contains(entry.first);
    };
    // The sum makes both calls run; with "||" the mails would be skipped once a title had been
    // erased.
    if (std::erase_if(titles_, isGone) + std::erase_if(mails_, isGone) > 0) ++changes_;
}

// True means that the mail was read and is gone from here and from the file. An unread or unknown
// mail stays, and the server is asked to delete it, unless the call is quiet or such a request
// already waits. The title isn't touched in either case.
bool GameEmailManager::deleteOneFromEmailList(int mailId, bool quiet) {
    auto mail = mails_.find(mailId);
    if (mail != mails_.end() && mail->second.status == EMailStatus_Read) {
        mails_.erase(mail);
        ++changes_;
        if (!quiet) GameApi::SendError(deletedText);
        saveEmailToFile();
        return true;
    }
    if (!quiet && !MessageUtil::getInstance()->awaits(DELETE_ONE)) {
        send<ReqMailDeleteMsg>(DELETE_ONE, mailId);
    }
    return false;
}

void GameEmailManager::clearAllData() {
    titles_.clear();
    mails_.clear();
    ++changes_;
    // Saves at once, or the old mails would return with the next load.
    saveEmailToFile();
}

// ---- The file

void GameEmailManager::saveEmailToFile() const {
    const std::string path = filePath();
    LOG_INFO("path:%s", path.c_str());
    std::string text = writeMails(mails_);
    // Screens save after every step, and a write that waits for the disk is felt.
    if (engine::files::readFile(path) == text) return;
    if (!engine::files::writeFile(path, text)) return;
    LOG_INFO("haha, be at ease, the email data have been saved to the path: %s", path.c_str());
}

void GameEmailManager::loadEmailFormFile() {
    const std::string path = filePath();
    auto text = engine::files::readFile(path);
    if (!text) return;
    for (VEMailData& mail : readMails(*text, path)) {
        long age = static_cast<long>(GamePlayer::GameTime()) - mail.createTimeSec;
        // A mail eight days old, 691200 seconds, is left out. One with an id already in memory
        // replaces the record there, unlike in addMail.
        if (age < keptSeconds) mails_[mail.id] = std::move(mail);
    }
    ++changes_;
    // Writes the file again without the mails that were too old.
    saveEmailToFile();
}

// Titles made here count as read and name no attachment. addTitle leaves known ids alone, so an
// unread title that is already there stays unread.
void GameEmailManager::loadEmailTitleFromEmailList() {
    for (const auto& [id, mail] : mails_) {
        VEmailTitleData title;
        title.id = id;
        title.type = mail.type;
        title.title = mail.title;
        title.sendRoleName = mail.sendRoleName;
        title.status = EMailStatus_Read;
        addTitle(title);
    }
}

// ---- Requests to the server

void GameEmailManager::sendMailReadReq(int mailId) { send<ReqMailReadMsg>(READ, mailId); }

void GameEmailManager::sendDeleteAllReq() { GameApi::SendMsg(DELETE_ALL); }

void GameEmailManager::sendGetAttachMsg(int mailId) {
    // One request at a time; a further tap while the answer is awaited sends nothing.
    if (MessageUtil::getInstance()->awaits(TAKE_ATTACHMENT)) return;
    send<ReqMailAttachGetMsg>(TAKE_ATTACHMENT, mailId);
}
