#pragma once
#include <memory>
#include <string>
#include <vector>

#include "core/Town.h"
#include "core/widgets/CopiedLabel.h"

class FoldingButtons;
class NewTownLayer;
class RespChatSendMsg;
class RespOpenUIMsg;
class StatusBar;

// The screen that a player lives on, and the door to every feature: the town, the role's header, the buttons
// and the status bar. Screens of features open as its children.
class FinalMainLayer : public Town, public Covered {
  public:
    FinalMainLayer();
    ~FinalMainLayer() override;
    static engine::Ref<FinalMainLayer> create() { return engine::make<FinalMainLayer>(); }
    static FinalMainLayer* getInstance();  // the open one, or none

    engine::UiLayer* GetMainUILayer() const { return ui(); }
    StatusBar* statusBar() const { return statusBar_; }
    NewTownLayer* town() const { return town_; }
    void setStatusBarEnabled(bool shown) override;
    void showPlayer(engine::Node* over, const RespRoleInfoMsg& player) override;
    void letTouch(bool on) override { ui()->setTouchOn(on); }

    // Leaves the town's buildings untouchable for 2 seconds.
    void addChild(engine::Ref<engine::Node> child, int z = 0) override;

    // Sign-in, recharging and mail.
    void MakeLeftTopImgItemDisabled() { setLeftTopTouch(false); }
    void MakeLeftTopImgItemEnabled() { setLeftTopTouch(true); }
    void removeTown();
    // Shows a row of the chat for each line that waited, the newest first.
    void RefreshQueueToChatItemList(const std::vector<RespChatSendMsg>& queue);

    // ---- The role's header. What changes in the role shows by itself, the picture and the name on call.
    void UpdateHeadAndName() override;
    static constexpr int asItIs = -1;  // the font
    void setRoleName(std::string_view name, int fontSize);
    void setRoleLevel(int level, int fontSize);
    void RefreshMailFocus();
    void RefreshFriendApplyFocus();
    void popUpVipLevelBox(int beforeLevel, int afterLevel) override;

    // ---- Ways into the features (FeatureEntries.cpp). Those that ask the server first come in pairs: the
    // reply's handler calls the second one.
    void OnRuseSkillLayerOpen();
    void OnPay();
    void OnMail();
    void OnSignIn();
    void onBtnTask();
    void OnStrong() override;
    void OnStrongMission() override;
    void OnActive() override;
    void OnGeneral() override;
    void OnTrainingHall() override;
    void OnTrainingHallMission() override;
    void OnBackpack();
    void OnAchievement();
    void OnConversion() override;
    void OnActivity();
    void OnRoleInfo();
    void OnChangeHead();
    void OnChangeName();
    void OnChangeNameAsk(const std::string& name);
    void OnSetting();
    void OnTreasure() override;
    void OnFriend() override;
    void OnRecruit() override;
    void OnGuild() override;
    void AddEnargyError();
    void OnBuyEnargy() override;
    void OnMarket() override;
    void OnBillBoard() override;
    void OnLucky();
    void OnAthletic() override;
    void OnKoming() override;
    void OnAltar() override;
    void OnTreasureTip() override;
    void OnPrivilegeTip() override;
    void OnBox();
    void OnBoxLayer(const RespOpenUIMsg& reply);
    void OnBoxNeedKey();
    void OnTower() override;
    void OnLoginReward();
    void OnMentoring();
    void OnMilitary();
    void OnBulletin();
    void OnPanel(engine::Widget* sender);  // by its tag: 1 the treasure bowl, 2 recharging, 4 the friends
    void OnSpirit();
    void OnStone();
    void OnBoxAppear();

    // ---- The popups that follow entering the game: the activity centre, then the rewards for daily logins.
    void ReqContinuousLogin() override;
    void reconnected() override;

  protected:
    void update(float seconds) override;
    void closed() override;

  private:
    void bindButtons();
    void startPopups();
    void ReqOnlineServiceBulletin();
    void endPopups();
    void UpdateAllData();
    void UpdateRefreshGuide(float seconds);
    void VIPFocus();
    void setLeftTopTouch(bool on);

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
    float withoutStep_ = 0;  // seconds in the town although the guide leads
    bool leftTopDisabled_ = false;
    bool rewardsLost_ = false;  // the answer went with the line
};
