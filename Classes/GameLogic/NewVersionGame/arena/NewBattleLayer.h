#pragma once

#include "activity/DailyScreen.h"
#include "arena/ArenaDrawer.h"
#include "msg/KqMAthleticEnterMsg.pb.h"

class RespBuyAthleticCountMsg;

// The arena: up to five opponents to challenge, the player's rank and what it earns, the rest that follows a
// battle. The top of the ladder and the battle log wait at the edges.
class NewBattleLayer : public DailyScreen {
  public:
    static engine::Ref<NewBattleLayer> create() { return engine::make<NewBattleLayer>(); }
    NewBattleLayer();

    // A battle that the player took part in goes into the log, whether the arena is open or not.
    static void recvBattled(const RespPushAthleticBattle& battle);

    // ---- Replies
    void changeTextValue(const RespAthleticEnterMsg& reply);
    void changeGoldAndSuplusTiem(const RespBuyAthleticCountMsg& reply);
    void stopChangTextValue();  // the rest was bought off

    void reconnected() override;

    void challenge(int roleId);  // an opponent that the screen shows; begins with the lineup

  protected:
    void update(float seconds) override;

  private:
    static constexpr size_t slots = 5;
    // The first opponent stands at the right.
    const Match* opponentIn(size_t slot) const;
    std::string frame(size_t slot) const;
    void bindSlot(size_t slot);
    void onFrame(size_t slot, engine::TouchEvent event);
    void onIdentityPush(size_t slot);
    void onIdentiyRelease(size_t slot);
    void showOpponent(size_t slot);
    void showAward();
    void InitRankList();
    void InitInfoList();

    int remainSeconds() const;
    bool isResting() const { return left_ > 0 && remainSeconds() > 0; }
    void showState();
    void onTouchCoolMagic();  // it can't be skipped by touching
    void onGenArrayCalledBack();

    // ---- Buttons
    void onClickRankButton();
    void onClickInfoButton();
    void toggle(ArenaDrawer& drawer);
    void closeDrawers(engine::Vec2 touched);
    void buyBattleTime();
    void onClickPopCoolDown();
    void OnClickShopBtn();
    void onLookGeneralInfo(size_t slot);
    void onClose();

    RespAthleticEnterMsg state_;
    ArenaDrawer ranks_, battles_;
    Match opponent_;   // who is about to be fought
    int left_ = 0;     // challenges
    int readyAt_ = 0;  // when the next one is allowed, on the server's clock
    int shownSecond_ = 0;
    const ArenaDrawer* closedDrawer_ = nullptr;  // by the touch that goes on
};
