#pragma once
#include <optional>

#include "core/GameApi.h"
#include "core/GamePlayer.h"
#include "core/Screen.h"
#include "data/GlobalVariablesKeys.h"

class RespRoleInfoMsg;

// The town as the features see it: their screens open over it, and it knows the way to every other feature.
class Town : public Screen {
  public:
    static constexpr int featureZ = 2;
    static Town* getInstance() { return findScreen<Town>("FinalMainLayer"); }  // the open one, or none

    // The caller's screen over the town: the one that is open, or a new one; none when the town is closed.
    template <class T>
    static T* open(std::optional<Sound> ofNew = {}) {
        if (T* screen = findScreen<T>()) return screen;
        Town* town = getInstance();
        if (!town) return nullptr;
        engine::Ref<T> created = engine::make<T>();
        town->addChild(created, featureZ);
        if (ofNew) GameApi::playEffect(*ofNew);
        return created;
    }
    // The player has the level that this setting asks for.
    static bool isReached(SettingName gate);
    static void showReached(engine::Node* door, SettingName gate);  // pale below that level
    static void comeBack();  // from a battle, through the loading scene
    // After what may count for one of the daily routines: their list shows it, if it is open.
    static void refreshRoutines() {
        Town* town = getInstance();
        if (town && GamePlayer::GetPlayer()->GetRegisterLayer("NewRoutines")) town->OnActive();
    }

    // ---- Ways to other features, as if the player had tapped there: level and request count.
    virtual void OnActive() = 0;
    virtual void OnAltar() = 0;
    virtual void OnAthletic() = 0;
    virtual void OnBillBoard() = 0;
    virtual void OnBuyEnargy() = 0;
    virtual void OnConversion() = 0;
    virtual void OnFriend() = 0;
    virtual void OnGeneral() = 0;
    virtual void OnGuild() = 0;
    virtual void OnKoming() = 0;
    virtual void OnMarket() = 0;
    virtual void OnRecruit() = 0;
    virtual void OnStrong() = 0;
    virtual void OnStrongMission() = 0;
    virtual void OnTower() = 0;
    virtual void OnTrainingHall() = 0;
    virtual void OnTrainingHallMission() = 0;
    virtual void OnTreasure() = 0;
    // Money is short: coin, gold.
    virtual void OnTreasureTip() = 0;
    virtual void OnPrivilegeTip() = 0;

    virtual void showPlayer(engine::Node* over, const RespRoleInfoMsg& player) = 0;  // the card of another

    // ---- What changes in the town itself
    virtual void UpdateHeadAndName() = 0;
    virtual void popUpVipLevelBox(int beforeLevel, int afterLevel) = 0;
    virtual void setStatusBarEnabled(bool shown) = 0;
    virtual void ReqContinuousLogin() = 0;  // the activity centre is closed: the next popup after entering

  protected:
    using Screen::Screen;
};

// The town's controls and its status bar: off while a screen that covers them is open.
class Covered {
  public:
    virtual void letTouch(bool on) = 0;

  protected:
    ~Covered() = default;
};
