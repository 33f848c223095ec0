/*
 * Keeps the data that the guild's screens and reply handlers share, in one instance made on first
 * use. The protobuf messages sit in a private struct, so the header needs only forward
 * declarations. Getters return references into the store, and writing through them changes it for
 * everybody.
 */
#include "guild/GuildManager.h"

#include "core/NewDateAndTimeUtil.h"
#include "data/CLoadXml.h"
#include "msg/kqMGuildDetail.pb.h"
#include "msg/KqMGuildFight.pb.h"
#include "vo/KqVGuild.pb.h"

struct GuildManager::Messages {
    VGuild guild;
    GuildDetail detail;
    std::vector<VArmy> armies;
};

namespace {

// The setting is parsed on each call and nothing is cached, so callers get a fresh value every
// time.
int timeToday(const std::string& setting) {
    const std::string& clock = CLoadXml::GetXml()->GetGlobalVariablesConfigt(setting);
    return static_cast<int>(NewDateAndTimeUtil::parseTime(clock));
}

}  // namespace

GuildManager::GuildManager() : messages_(std::make_unique<Messages>()) {}
// Defined here because unique_ptr can delete Messages only where that type is complete.
GuildManager::~GuildManager() = default;

GuildManager* GuildManager::getGuildManager() {
    static auto store = new GuildManager;  // outlives every static
    return store;
}

int GuildManager::getBattlePrepTime() const { return timeToday("Legion_ready_time"); }
int GuildManager::getBattleStartTime() const { return timeToday("Legion_open_time"); }
int GuildManager::getBattleEndTime() const { return timeToday("Legion_over_time"); }

GuildDetail& GuildManager::getGuildDetail() { return messages_->detail; }
void GuildManager::setGuildDetail(const GuildDetail& detail) { messages_->detail = detail; }
std::vector<VArmy>& GuildManager::getArmyList() { return messages_->armies; }
VGuild& GuildManager::getGuild() { return messages_->guild; }
void GuildManager::setGuild(const VGuild& guild) { messages_->guild = guild; }
