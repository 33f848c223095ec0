#pragma once
#include "core/Screen.h"

namespace engine {
class Scene;
}

// Carries all steps from the start to the town or to the making of a role. Each step is a LoginStep, which
// has the scene open the next one and goes.
class FianalLoginScene : public Screen {
  public:
    static engine::Ref<engine::Scene> scene();
    static FianalLoginScene* getInstance();  // the open one, or none

    FianalLoginScene();

    // For who can't go on after his first battle: back to the zone entry, which gets a new login code.
    static void comeBack();
    static bool hasOwnAccounts();  // whether players log in with accounts of the platform

    void checkUpdate();
    // Tells the player that a request of the road is under way.
    void ShowLoading(bool shown);
    // The line to the zone stands: asks the game server for the role. Without an answer that leads on, the
    // zone entry comes back.
    void EnterGame();

    void AddClickLayer();
    void AddEnterLayer();
    void AddServerListLayer();
    void AddAcountManagerLayer();
    void AddRegistAcountLayer();
    void AddGameCenterLayer();
    void AddGameCenterBind();
    void AddGameCenterData();
    void AddGameCenterPwd();
    void AddNameLayer();
    void AddInitGeneralLayer();
    void AddCenterInletLayer();  // beside the scene, once
    void ShowCutScene();         // the role is made

    // The platform made an account at one touch; the player has not chosen its name and password.
    bool oneKeyAccount = false;
    bool accountIsNews = false;  // messages tell him of it

    // What the channel's login check gave. Every authorisation of a zone starts from it, also after an
    // earlier one has put the account of the game in its place.
    struct ChannelLogin {
        int unitizationId = 0;
        std::string loginCode;
    };
    ChannelLogin channelLogin;

  protected:
    void entered() override;
    void update(float seconds) override;

  private:
    template <class Step>
    void add(const char* operation);

    bool entering_ = false;
};
