#pragma once
#include <map>
#include <set>
#include <string>

class VEMail;
class VEmailTitle;

// A mail as the mailbox lists it. Types, attachments and states are those of the protocol: EMailType,
// EAttchType, EMailStatus.
struct VEmailTitleData {
    VEmailTitleData() = default;
    VEmailTitleData(const VEmailTitle& title, int status);

    int id = 0;
    int type = 0;
    std::string title;
    std::string sendRoleName;
    int attchType = 0;
    int attchItemId = 0;
    int status = 0;
};

// A mail that was opened. It counts as unread until its attachment is taken.
struct VEMailData {
    VEMailData() = default;
    VEMailData(const VEMail& mail, int status);

    int id = 0;
    int type = 0;
    std::string title;
    int sendRoleId = 0;
    std::string sendRoleName;
    int toRoleId = 0;
    std::string content;
    int attchType = 0;
    int attchItemId = 0;
    int attchCount = 0;
    int status = 0;
    int createTimeSec = 0;
};

// The player's mail. The server sends titles and each mail once; what was read is kept for a week in a file
// of the role.
class GameEmailManager {
  public:
    static GameEmailManager* getInstance();

    int changes() const { return changes_; }  // grows whenever anything here changes

    // ---- By mail id; a later mail has a higher one.
    const std::map<int, VEmailTitleData>& getEmailTitleList() const { return titles_; }
    const std::map<int, VEMailData>& getEmailList() const { return mails_; }
    int unreadMailNum() const;
    // What is already known stays as it is.
    void addTitle(const VEmailTitleData& title);
    void addMail(const VEMailData& mail);
    void setTitleRead(int mailId);
    void setAttachmentTaken(int mailId);
    void deleteOneFromTitleList(int mailId);
    // Of the unread mails only these: the server holds no others. What was read is held here alone.
    void keepUnread(const std::set<int>& mailIds);
    // True when it is gone: a mail that was read goes at once, for others the server is asked. Quiet: without
    // a tip, and without asking.
    bool deleteOneFromEmailList(int mailId, bool quiet);
    void clearAllData();

    // ---- The file
    void saveEmailToFile() const;
    void loadEmailFormFile();
    void loadEmailTitleFromEmailList();

    // ---- Requests to the server
    void sendMailReadReq(int mailId);
    // One after the other: the answer doesn't say which mail it was.
    void sendGetAttachMsg(int mailId);
    void sendDeleteAllReq();

  private:
    std::map<int, VEmailTitleData> titles_;
    std::map<int, VEMailData> mails_;
    mutable int unread_ = 0, countedAt_ = -1;
    int changes_ = 0;
};
