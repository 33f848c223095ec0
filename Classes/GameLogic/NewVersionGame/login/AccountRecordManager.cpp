#include "login/AccountRecordManager.h"

#include "core/GameApi.h"
#include "engine/settings/Secrets.h"
#include "engine/settings/Settings.h"
#include "login/PutFirst.h"

using namespace engine;

namespace {
std::string nameKey(size_t slot) { return "UserName_" + itostr(static_cast<int>(slot)); }
std::string passwordKey(size_t slot) { return "UserPassWord_" + itostr(static_cast<int>(slot)); }
}  // namespace

AccountRecordManager* AccountRecordManager::getIndance() {
    static auto records = new AccountRecordManager;  // outlives every static
    return records;
}

AccountRecordManager::AccountRecordManager() {
    for (size_t slot = 0; slot < records_.size(); ++slot) {
        std::string stored = settings::getText(passwordKey(slot));
        // What another device has encrypted is no password. Earlier versions stored it as it is.
        std::string password = decryptSecret(stored).value_or(isEncrypted(stored) ? "" : stored);
        if (!stored.empty() && !isEncrypted(stored)) {
            const std::string encrypted = encryptSecret(stored);
            if (!encrypted.empty()) settings::setText(passwordKey(slot), encrypted);
        }
        records_[slot] = {settings::getText(nameKey(slot)), std::move(password)};
    }
    settings::flush();
}

const AccountRecord* AccountRecordManager::getOneAccountRecord(int slot) const {
    if (slot < 0 || slot >= static_cast<int>(records_.size())) return nullptr;
    const AccountRecord& record = records_[static_cast<size_t>(slot)];
    return record.name.empty() ? nullptr : &record;
}

void AccountRecordManager::addOneAccountRecord(const std::string& name, const std::string& password) {
    putFirst(records_, AccountRecord{name, password}, &AccountRecord::name);
    writeRecordToFile();
}

void AccountRecordManager::removeOneAccountRecord(int slot) {
    if (!getOneAccountRecord(slot)) return;
    std::move(records_.begin() + slot + 1, records_.end(), records_.begin() + slot);
    records_.back() = {};
    writeRecordToFile();
}

void AccountRecordManager::writeRecordToFile() const {
    for (size_t slot = 0; slot < records_.size(); ++slot) {
        settings::setText(nameKey(slot), records_[slot].name);
        settings::setText(passwordKey(slot), encryptSecret(records_[slot].password));
    }
    settings::flush();
}
