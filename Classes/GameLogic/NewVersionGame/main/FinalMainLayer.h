#pragma once
#include <memory>
#include <string>

#include "core/Screen.h"
#include "GameLogic/NewVersionGame/main/CopiedLabel.h"

class FoldingButtons;
class NewTownLayer;
class RespAthleticEnterMsg;
class RespBuyEnerygInfo;
class RespEnterExquisiteTowerMsg;
class RespOpenContinueLoginUIMsg;
class RespOpenUIMsg;
class RespRecruitShowMsg;
class RespShowRechargeInfoMsg;
class RespTreasureBowlRemainMsg;
class StatusBar;

// The screen that a player lives on, and the door to every feature: the town, the role's header, the buttons
// and the status bar. Screens of features open as its children.
class FinalMainLayer : public Screen {
  public:
    static constexpr int featureZ = 2;

    FinalMainLayer();
    ~FinalMainLayer() override;
    static engine::Ref<FinalMainLayer> create() { return engine::make<FinalMainLayer>(); }
    static FinalMainLayer* getInstance();  // the open one, or none

    engine::UiLayer* GetMainUILayer() const { return ui(); }
    StatusBar* statusBar() const { return statusBar_; }
    NewTownLayer* town() const { return town_; }

    // Leaves the town's buildings untouchable for 2 seconds.
    void addChild(engine::Ref<engine::Node> child, int z = 0) override;

    // ---- The role's header. What changes in the role shows by itself, the picture and the name on call.
    void UpdateHeadAndName();
    void setRoleName(std::string_view name);
    void RefreshMailFocus();
    void RefreshFriendApplyFocus();
    void popUpVipLevelBox(int beforeLevel, int afterLevel);

    // ---- Ways into the features (FeatureEntries.cpp). Those that ask the server first come in pairs: the
    // reply's handler calls the second one.
    void OnRuseSkillLayerOpen();
    void callOpenRuseSkillLayerMsg();
    void OnPay();
    void OnPayFinish(const RespShowRechargeInfoMsg& reply);
    void OnMail();
    void OnSignIn();
    void onBtnTask();
    void OnStrong();
    void OnStrongMission();
    void OnActive();
    void OnGeneral();
    void OnTrainingHall();
    void OnTrainingHallMission();
    void OnBackpack();
    void OnAchievement();
    void OnConversion();
    void OnActivity();
    void OnRoleInfo();
    void OnChangeHead();
    void OnChangeName();
    void OnChangeNameAsk(const std::string& name);
    void OnSetting();
    void OnTreasure();
    void RespOnTreasure(const RespTreasureBowlRemainMsg& reply);
    void OnFriend();
    void OnRecruit();
    void RespRecruitShow(const RespRecruitShowMsg& reply);
    void OnGuild();
    void AddEnargyError();
    void OnBuyEnargy();
    void RespInfo(const RespBuyEnerygInfo& reply);
    void OnMarket();
    void OnBillBoard();
    void OnLucky();
    void OnAthletic();
    void addBattleLayer(const RespAthleticEnterMsg& reply);
    void OnKoming();
    void OnAltar();
    void OnTreasureTip();
    void OnPrivilegeTip();
    void OnBox();
    void OnBoxLayer(const RespOpenUIMsg& reply);
    void OnBoxNeedKey();
    void OnTower();
    void OnTowerFinish(const RespEnterExquisiteTowerMsg& reply);
    void OnTowerLayer(const RespEnterExquisiteTowerMsg& reply);
    void OnTowerLayerAfterWin(const RespEnterExquisiteTowerMsg& reply);
    void OnLoginReward();
    void OnMentoring();
    void OnMilitary();
    void OnSpirit();
    void OnStone();
    void OnBoxAppear();

    // ---- The popups that follow entering the game: the activity centre, then the rewards for daily logins.
    void ReqContinuousLogin();
    void ResqContinuousLogin(const RespOpenContinueLoginUIMsg& reply);

  protected:
    void update(float seconds) override;
    void closed() override;

  private:
    void bindButtons();
    void startPopups();
    void endPopups();
    void UpdateAllData();
    void UpdateRefreshGuide();
    void VIPFocus();

    struct Shown;  // what the header shows, so that a frame without changes costs nothing
    std::unique_ptr<Shown> shown_;
    std::unique_ptr<FoldingButtons> folding_;
    CopiedLabel name_, level_;
    NewTownLayer* town_ = nullptr;
    StatusBar* statusBar_ = nullptr;

    struct GuideState {
        int index = -1, level = -1;
        bool operator==(const GuideState&) const = default;
    } guideState_;
    bool isStepDue_ = false;
    bool guideLeads_ = false;
};
