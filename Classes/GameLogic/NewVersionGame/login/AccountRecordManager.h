#pragma once
#include <array>
#include <string>

struct AccountRecord {
    std::string name, password;
};

// The accounts of the web platform that were used on this device, the latest first. Passwords are stored
// encrypted.
class AccountRecordManager {
  public:
    static AccountRecordManager* getIndance();
    AccountRecordManager();

    const AccountRecord* getOneAccountRecord(int slot) const;  // none for an empty slot
    void addOneAccountRecord(const std::string& name, const std::string& password);
    void removeOneAccountRecord(int slot);  // later ones move up
    void writeRecordToFile() const;

  private:
    std::array<AccountRecord, 4> records_;
};
