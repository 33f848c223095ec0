#include "core/GamePlayer.h"

#include <atomic>
#include <ctime>

#include "core/Screen.h"
#include "core/Town.h"
#include "data/GeneralRows.h"
#include "engine/base/Log.h"
#include "engine/scene/Director.h"
#include "engine/ui/Panel.h"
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

struct GamePlayer::FittedLayer {
    Weak<UiLayer> layer;
    Weak<Panel> before, after;  // none when the area beside the screen stays open
    bool atFoot = false;        // stands on the lower edge of the window, whatever its shape
};

GamePlayer::GamePlayer() : m_messages(std::make_unique<Messages>()) {}
GamePlayer::~GamePlayer() = default;

GamePlayer* GamePlayer::GetPlayer() {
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
void GamePlayer::startClock() { timeAtStart = static_cast<int>(std::time(nullptr)) - secondsOfFrames(); }

void GamePlayer::synchronizeClock(int serverTime) {
    timeAtStart = serverTime - secondsOfFrames();
    m_iEnterGameTime = serverTime;
}

// ---- The role and what it owns

VRole* GamePlayer::GetRole() { return &m_messages->role; }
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
    if (found != m_messages->trainings.end()) return &found->second;
    LOG_INFO("<----- GamePlayer::GetTrainingHall(int iID = %d) return NULL ----->", trainingType);
    return nullptr;
}

void GamePlayer::SetTraining(const VTraining& training) {
    m_messages->trainings[training.trainingtype()] = training;
}

std::map<int, VShopItem>& GamePlayer::GetShopItemSpecialMap() { return m_messages->specialOffers; }
std::map<int, VShopItem>& GamePlayer::GetShopItemHotSaleMap() { return m_messages->hotSaleOffers; }
void GamePlayer::SetShopItemToSpecialMap(const VShopItem& item) {
    m_messages->specialOffers[item.shopid()] = item;
}
void GamePlayer::SetShopItemToHotSaleMap(const VShopItem& item) {
    m_messages->hotSaleOffers[item.shopid()] = item;
}

void GamePlayer::addMessageForAthleticBattle(const RespPushAthleticBattle& battle) {
    constexpr size_t remembered = 50;
    auto& battles = m_messages->arenaBattles;
    if (battles.size() == remembered) battles.erase(battles.begin());
    battles.push_back(battle);
}
const std::vector<RespPushAthleticBattle>& GamePlayer::getVetorForAthleticBattle() const {
    return m_messages->arenaBattles;
}

int GamePlayer::getMentoringHeroIds() {
    if (m_mentoringIds.empty()) return -1;
    int oldest = m_mentoringIds.front();
    m_mentoringIds.pop_front();
    return oldest;
}

// ---- Open screens

namespace {
void letTouch(const char* name, bool on) {
    if (auto covered = findScreen<Covered>(name)) covered->letTouch(on);
}
}  // namespace

void GamePlayer::RegisterGameLayer(const std::string& name, Node* layer, bool mainLayerCanTouch,
                                   bool statusBarCanTouch) {
    m_layers[name] = {mainLayerCanTouch, statusBarCanTouch, layer};
    m_loaded[name] = false;
    if (!GetMainLayerCanTouch() && name != "FinalMainLayer") {
        letTouch("FinalMainLayer", false);
    }
    if (!getStatusCanTouch() && name != "StatusBar") {
        letTouch("StatusBar", false);
    }
}

void GamePlayer::tellScreens(void (Screen::*news)()) {
    std::vector<std::string> names;
    for (const auto& [name, entry] : m_layers) names.push_back(name);
    for (const std::string& name : names) {  // one may close another
        if (auto screen = findScreen<Screen>(name)) (screen->*news)();
    }
}

void GamePlayer::RemoveRegisterLayer(const std::string& name) {
    m_layers.erase(name);
    m_loaded.erase(name);
    giveTouchBack();
}

void GamePlayer::RemoveRegisterLayer(const std::string& name, const Node* layer) {
    if (GetRegisterLayer(name) == layer) RemoveRegisterLayer(name);
}

void GamePlayer::giveTouchBack() {
    if (GetMainLayerCanTouch()) {
        letTouch("FinalMainLayer", true);
    }
    if (getStatusCanTouch()) {
        letTouch("StatusBar", true);
    }
}

Node* GamePlayer::GetRegisterLayer(std::string_view name) const {
    auto found = m_layers.find(name);
    return found == m_layers.end() ? nullptr : found->second.layer;
}

bool GamePlayer::everyScreenLets(bool LAYER_DATA::*touch) const {
    return std::all_of(m_layers.begin(), m_layers.end(), [=](auto& entry) { return entry.second.*touch; });
}
bool GamePlayer::GetMainLayerCanTouch() const { return everyScreenLets(&LAYER_DATA::mainLayerCanTouch); }
bool GamePlayer::getStatusCanTouch() const { return everyScreenLets(&LAYER_DATA::statusBarCanTouch); }

void GamePlayer::setLayerLoaded(const std::string& name, bool loaded) { m_loaded[name] = loaded; }

bool GamePlayer::isFinishLoading(std::string_view name) const {
    auto found = m_loaded.find(name);
    return GetRegisterLayer(name) && found != m_loaded.end() && found->second;
}

// ---- Fitting the design area into the window

void GamePlayer::SetDesignResolutionType(int policy) {
    m_iPolicy = policy;
    m_fMarginX = m_fMarginY = 0;
    Size frame = director::frameSize();
    if (policy == static_cast<int>(director::Policy::fixedWidth)) {
        m_fMarginY = std::max(0.f, (1280 / frame.width * frame.height - 720) / 2);
    } else if (policy == static_cast<int>(director::Policy::fixedHeight)) {
        m_fMarginX = std::max(0.f, (720 / frame.height * frame.width - 1280) / 2);
    }
    for (const FittedLayer& fitted : m_fitted) fit(fitted);
    tellScreens(&Screen::surfaceChanged);
}

void GamePlayer::SetUILayerCenterPoint(UiLayer* layer, bool repositionOnly, bool atFoot) {
    std::erase_if(m_fitted, [=](auto& fitted) { return !fitted.layer || fitted.layer.get() == layer; });
    FittedLayer fitted{layer, {}, {}, atFoot};
    if (!repositionOnly) {
        for (Weak<Panel>* side : {&fitted.before, &fitted.after}) {
            auto panel = Panel::create();
            panel->setTouchEnabled(true);
            layer->addChild(panel);
            *side = panel;
        }
    }
    fit(fitted);
    m_fitted.push_back(fitted);
}

void GamePlayer::fit(const FittedLayer& fitted) const {
    if (!fitted.layer) return;
    Size window = director::windowSize();
    fitted.layer->setSize(window);
    fitted.layer->setPosition(m_fMarginX, fitted.atFoot ? 0 : m_fMarginY);
    if (!fitted.before || !fitted.after) return;
    bool above = m_fMarginY > 0;
    Size side = above ? Size{window.width, m_fMarginY} : Size{m_fMarginX, window.height};
    fitted.before->setSize(side);
    fitted.before->setPosition(-m_fMarginX, -m_fMarginY);
    fitted.after->setSize(side);
    fitted.after->setPosition(above ? Vec2{0, 720} : Vec2{1280, 0});
}
