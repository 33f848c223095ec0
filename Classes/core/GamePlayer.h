#pragma once
#include <deque>
#include <map>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/scene/Node.h"
#include "engine/touch/Touch.h"

class Screen;
class ReqSelectInitGeneralMsg;
class RespEnterGameMsg;
class RespPushAthleticBattle;
class RespReLoginMsg;
class VCoinPointActive;
class VGuild;
class VKingStonePoint;
class VLoginReward;
class VOpen;
class VResourcePoint;
class VRole;
class VShopItem;
class VTraining;
struct AnalyzeTextStruct;

// An open screen. The registry neither owns it nor keeps it alive.
struct LAYER_DATA {
    bool mainLayerCanTouch = true;
    bool statusBarCanTouch = true;
    engine::Node* layer = nullptr;
};

// A zone of the login's lists.
struct SERVER_LIST {
    int id = 0;
    std::string name;
    std::string serverIp;  // dotted IPv4
    int serverPort = 0;
    int weight = 0;
    int type = 0;    // 2: new
    int status = 0;  // 1 normal, 2 full, 3 maintenance
    std::string areaName;
};

// Where the main screen stands. Up to popupsDone the popups follow each other that greet who enters.
enum class MainState {
    popupsToCome = 1,
    activityOpen = 2,
    loginRewardsAsked = 4,
    popupsDone = 5,
    inBattle = 6,
    backFromBattle = 7
};

// What the loading scene leads from.
enum class SceneKind { town, battle, login, cutScene };

// The client's copy of the player's own state that no store of a feature owns, and the registry of open
// screens. One instance, from the launch to the end of the process.
class GamePlayer {
  public:
    static GamePlayer* GetPlayer();

    // ---- The role and what it owns. The pointers stay valid; callers write single fields in place.
    VRole* GetRole();
    void SetRole(const VRole& role);
    VGuild* GetGuild();
    void SetGuild(const VGuild& guild);
    VOpen* GetOpen();
    VLoginReward* getLoginReward();
    VTraining* GetTrainingHall(int trainingType);  // none, with a log line, when there is no such training
    void SetTraining(const VTraining& training);
    std::map<int, VShopItem>& GetShopItemSpecialMap();
    std::map<int, VShopItem>& GetShopItemHotSaleMap();
    void SetShopItemToSpecialMap(const VShopItem& item);
    void SetShopItemToHotSaleMap(const VShopItem& item);
    VResourcePoint* getResourcePoint();
    VKingStonePoint* getKingStonePoint();
    std::map<int, VCoinPointActive>& getCoinPointActive();  // by their place in the list
    ReqSelectInitGeneralMsg* pendingInitGeneral();  // the role-creation request while it is being built

    // ---- Time on the server's clock, in seconds. Any thread.
    static int GameTime();
    static void startClock();  // at the launch: the device's, until the server has told its own
    int GetEnterGameTime() const { return m_iEnterGameTime; }
    void synchronizeClock(int serverTime);
    void TimeSynchronization(const RespReLoginMsg& reply);

    // ---- Entering the game.
    void ReqEnterGame();
    void RespEnterGame(const RespEnterGameMsg& reply);
    // For who is in the game already, because replies were lost with the line: the whole state once more,
    // without a new town. The server may refuse it; then the bag at least comes again.
    void ReqStateAgain();
    bool isInGame() const { return m_bInGame; }  // any further state is one that was asked for again
    void refresh(const RespEnterGameMsg& reply);
    void SetLoginCode(std::string code) { m_strLoginCode = std::move(code); }
    std::string GetLoginCode() const { return m_strLoginCode; }
    void SetReLoginCode(std::string code) { m_strReLoginCode = std::move(code); }
    std::string GetReLoginCode() const { return m_strReLoginCode; }
    int GetNewbieGuideIndex() const { return m_iNewbieGuideIndex; }
    void SetNewbieGuideIndex(int index) { m_iNewbieGuideIndex = index; }

    // ---- Open screens by name. Screen (core/Screen.h) does this for its subclasses.
    void RegisterGameLayer(const std::string& name, engine::Node* layer, bool mainLayerCanTouch,
                           bool statusBarCanTouch);
    void RemoveRegisterLayer(const std::string& name);
    // Only while the name still stands for this screen: a later one of the same name keeps its entry.
    void RemoveRegisterLayer(const std::string& name, const engine::Node* layer);
    void tellReconnected();  // every open screen
    engine::Node* GetRegisterLayer(std::string_view name) const;
    bool GetMainLayerCanTouch() const;
    bool getStatusCanTouch() const;
    void setLayerLoaded(const std::string& name, bool loaded);
    bool isFinishLoading(std::string_view name) const;

    // ---- Fitting the 1280 x 720 design area into the window.
    // Called at the launch and whenever the surface changes its shape; open screens move to their new place.
    void SetDesignResolutionType(int policy);
    // Centres the screen's widgets; unless repositionOnly, bands beside the design area swallow touches.
    void SetUILayerCenterPoint(engine::UiLayer* layer, bool repositionOnly, bool atFoot = false);
    float horizontalMargin() const { return m_fMarginX; }
    float verticalMargin() const { return m_fMarginY; }

    // ---- Generals waiting for the mentoring popup.
    void setMentoringState(bool due) { m_bMentoring = due; }
    bool getMentoringState() const { return m_bMentoring; }
    void addMentoringHeroIds(int generalId) { m_mentoringIds.push_back(generalId); }
    int getMentoringHeroIds();  // takes the oldest; -1 when there is none
    void clearMentoring() { m_mentoringIds.clear(); }
    bool MentoringEmpty() const { return m_mentoringIds.empty(); }

    // ---- Arena, tower, KongMing help.
    void addMessageForAthleticBattle(const RespPushAthleticBattle& battle);
    const std::vector<RespPushAthleticBattle>& getVetorForAthleticBattle() const;
    void setCurrTowerFloor(int floor) { m_iTowerFloor = floor; }
    int getCurrTowerFloor() const { return m_iTowerFloor; }
    void SetBossBlood(int soldiers) { m_iBossBlood = soldiers; }  // of the world boss at full strength
    int getBossBlood() const { return m_iBossBlood; }
    void SetResult(int result) { m_iResult = result; }
    int getResult() const { return m_iResult; }
    void SetFromBattleScene(bool back) { m_bFromBattleScene = back; }
    bool isFromBattleScene() const { return m_bFromBattleScene; }
    void setSignInPoint(bool signedIn) { m_bSignedIn = signedIn; }  // today
    bool getSignInPoint() const { return m_bSignedIn; }
    void setKongMingDifficult(int difficulty) { m_iKongMingDifficulty = difficulty; }
    int getKongMingDifficult() const { return m_iKongMingDifficulty; }

    // The pieces of a text with tokens and colours, for labels such as ColorLable.
    static std::vector<AnalyzeTextStruct> analyzeText(std::string_view text);
    // Its two steps: tokens first, then colours.
    static std::string analyzeTextForReplace(std::string_view text);
    static std::string findReplaceText(const std::string& token);
    static std::vector<AnalyzeTextStruct> analyzeTextForColor(std::string_view text);

    // ---- State that screens hand to each other.
    MainState m_iMainState = MainState::popupsToCome;
    SceneKind m_iSceneKind = SceneKind::town;
    int m_iScenceId = 0;  // background of the next battle
    bool m_bNewRole = false;
    bool m_bLoginRewardsLeft = false;  // open when a battle began: they come again after it
    int m_iBoughtEnergy = 0, m_iSurplusBuyEnergy = 0;
    int m_iEnergyRecoverLeft = 0;    // seconds to the next energy point
    int m_iEnergyRecoverDue = 0;     // its game time
    int m_iSelectedStageEnergy = 0;  // that the battle or the sweep in the campaign costs, 0 outside
    std::string m_strOrderNumber;
    int m_iSdkChannel = 0, m_iChannelId = 0;
    bool m_bTowerReturn = false;
    bool m_bIsAppTest = false, m_bUsePromocode = false;
    bool m_bSoundOn = false;
    bool m_bBattlePaused = false;  // keeps the frame loop stopped on return to the foreground
    std::string m_strAccount, m_strPassword;
    int m_iIdentity = 0;  // 0 guest, 1 bound, 2 with personal data
    int m_iAccountId = 0;
    std::map<int, SERVER_LIST> m_mapRecommendZones, m_mapAllZones, m_mapRecentZones;
    SERVER_LIST m_currentZone;

  private:
    GamePlayer();
    ~GamePlayer();
    void fillState(const RespEnterGameMsg& reply);
    void giveTouchBack();
    void tellScreens(void (Screen::*news)());
    bool everyScreenLets(bool LAYER_DATA::*touch) const;
    struct FittedLayer;  // a screen's widgets, and what covers the area beside them
    void fit(const FittedLayer& fitted) const;

    struct Messages;  // the protocol values; their headers stay out of this one
    std::unique_ptr<Messages> m_messages;
    std::map<std::string, LAYER_DATA, std::less<>> m_layers;
    std::map<std::string, bool, std::less<>> m_loaded;
    std::vector<FittedLayer> m_fitted;
    std::deque<int> m_mentoringIds;
    std::string m_strLoginCode, m_strReLoginCode;
    int m_iEnterGameTime = 0;  // on the server's clock
    int m_iNewbieGuideIndex = 0;
    int m_iTowerFloor = 0, m_iKongMingDifficulty = 0;
    int m_iPolicy = 0;
    int m_iBossBlood = 0, m_iResult = 0;
    bool m_bFromBattleScene = false, m_bSignedIn = false;
    float m_fMarginX = 0, m_fMarginY = 0;
    bool m_bMentoring = false;
    bool m_bInGame = false;
};

template <class T>
constexpr std::string_view className() {
    std::string_view name = __PRETTY_FUNCTION__;  // "… [with T = NewMarketLayer; …"
    name.remove_prefix(name.find("T = ") + 4);
    name = name.substr(0, name.find_first_of(";]"));
    return name.substr(name.rfind(':') + 1);  // without a namespace
}

// The open screen of that name, if it is one of that class. Nearly all are named after their class.
template <class T>
T* findScreen(std::string_view name = className<T>()) {
    return dynamic_cast<T*>(GamePlayer::GetPlayer()->GetRegisterLayer(name));
}
