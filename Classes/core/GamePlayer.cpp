/*
 * Holds the player's data in one process-wide object and keeps its clock. The setters copy
 * protocol values into Messages, and most getters hand out pointers or references into it, so a
 * change made through one is seen by every other holder. Game time is an offset plus the seconds
 * of the frames, and synchronizing replaces just the offset. The fight log and the mentoring queue
 * both give up their oldest entry first.
 */
#include "core/GamePlayer.h"

#include <atomic>
#include <ctime>

#include "core/FittedLayer.h"
#include "engine/base/Log.h"
#include "engine/scene/Director.h"
#include "msg/KqMAthleticBattleMsg.pb.h"
#include "msg/KqMSelectInitGeneral.pb.h"
#include "vo/KqVCoinPointActive.pb.h"
#include "vo/KqVGuild.pb.h"
#include "vo/KqVKingStonePoint.pb.h"
#include "vo/KqVLoginReward.pb.h"
#include "vo/KqVOpen.pb.h"
#include "vo/KqVResourcePoint.pb.h"
#include "vo/KqVRole.pb.h"
#include "vo/KqVShopItem.pb.h"
#include "vo/KqVTraining.pb.h"

using namespace engine;

// Its full definition stands here, so the header needs only forward declarations of the protocol
// types.
struct GamePlayer::Messages {
    VRole role;
    VGuild guild;
    VOpen open;
    VLoginReward loginReward;
    ReqSelectInitGeneralMsg pendingInitGeneral;
    VResourcePoint resourcePoint;
    VKingStonePoint kingStonePoint;
    std::map<int, VCoinPointActive> coinPointActives;
    std::map<int, VTraining> trainings;
    std::map<int, VShopItem> specialOffers, hotSaleOffers;
    std::vector<RespPushAthleticBattle> arenaBattles;
};

GamePlayer::GamePlayer() : m_messages(std::make_unique<Messages>()) {}
// Defined where Messages is complete, which unique_ptr needs in order to delete it.
GamePlayer::~GamePlayer() = default;

GamePlayer* GamePlayer::GetPlayer() {
    // Allocated and never deleted, so destructors of other statics may still use it at exit.
    static auto player = new GamePlayer;  // outlives every static
    return player;
}

// ---- Time

namespace {
// Game time goes with the frames, so that what is stepped is repeatable; this is what it was at their start.
std::atomic<int> timeAtStart = static_cast<int>(std::time(nullptr));
int secondsOfFrames() { return static_cast<int>(director::now()); }
}  // namespace

int GamePlayer::GameTime() { return timeAtStart + secondsOfFrames(); }
// Taking off the seconds already run keeps GameTime() at the device's time now: at 1000 with 40
// seconds run the offset is 960, and five seconds later the result is 1005.
void GamePlayer::startClock() { timeAtStart = static_cast<int>(std::time(nullptr)) - secondsOfFrames(); }

void GamePlayer::synchronizeClock(int serverTime) {
    timeAtStart = serverTime - secondsOfFrames();
    m_iEnterGameTime = serverTime;
}

// ---- The role and what it owns

VRole* GamePlayer::GetRole() { return &m_messages->role; }
// Assigns into the existing object, so pointers from GetRole() stay valid and show the new values.
void GamePlayer::SetRole(const VRole& role) { m_messages->role = role; }
VGuild* GamePlayer::GetGuild() { return &m_messages->guild; }
void GamePlayer::SetGuild(const VGuild& guild) { m_messages->guild = guild; }
VOpen* GamePlayer::GetOpen() { return &m_messages->open; }
VLoginReward* GamePlayer::getLoginReward() { return &m_messages->loginReward; }
VResourcePoint* GamePlayer::getResourcePoint() { return &m_messages->resourcePoint; }
VKingStonePoint* GamePlayer::getKingStonePoint() { return &m_messages->kingStonePoint; }
std::map<int, VCoinPointActive>& GamePlayer::getCoinPointActive() { return m_messages->coinPointActives; }
ReqSelectInitGeneralMsg* GamePlayer::pendingInitGeneral() { return &m_messages->pendingInitGeneral; }

VTraining* GamePlayer::GetTrainingHall(int trainingType) {
    auto found = m_messages->trainings.find(trainingType);
    // Points into the map, whose entries stay in place when others are added.
    if (found != m_messages->trainings.end()) return &found->second;
    LOG_INFO("<----- GamePlayer::GetTrainingHall(int iID = %d) return NULL ----->", trainingType);
    return nullptr;
}

void GamePlayer::SetTraining(const VTraining& training) {
    // Replaces an earlier training of the same type, in the same entry.
    m_messages->trainings[training.trainingtype()] = training;
}

std::map<int, VShopItem>& GamePlayer::GetShopItemSpecialMap() { return m_messages->specialOffers; }
std::map<int, VShopItem>& GamePlayer::GetShopItemHotSaleMap() { return m_messages->hotSaleOffers; }
void GamePlayer::SetShopItemToSpecialMap(const VShopItem& item) {
    // Keyed by shop id, so an offer sent again updates its entry; the two offer maps are
    // independent.
    m_messages->specialOffers[item.shopid()] = item;
}
void GamePlayer::SetShopItemToHotSaleMap(const VShopItem& item) {
    m_messages->hotSaleOffers[item.shopid()] = item;
}

void GamePlayer::addMessageForAthleticBattle(const RespPushAthleticBattle& battle) {
    constexpr size_t remembered = 50;
    auto& battles = m_messages->arenaBattles;
    // The 51st battle pushes out the first. This may move the elements, so callers shouldn't keep
    // pointers into the list.
    if (battles.size() == remembered) battles.erase(battles.begin());
    battles.push_back(battle);
}
const std::vector<RespPushAthleticBattle>& GamePlayer::getVetorForAthleticBattle() const {
    return m_messages->arenaBattles;
}

int GamePlayer::getMentoringHeroIds() {
    // -1 marks the empty queue, as front() on an empty deque is undefined. Each successful call
    // removes what it returns, so reading twice gives two generals.
    if (m_mentoringIds.empty()) return -1;
    int oldest = m_mentoringIds.front();
    m_mentoringIds.pop_front();
    return oldest;
}
