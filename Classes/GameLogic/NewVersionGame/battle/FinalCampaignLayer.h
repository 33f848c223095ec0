#pragma once
#include <memory>
#include <vector>

#include "battle/campaign/CampaignMap.h"
#include "battle/campaign/StageCard.h"
#include "core/Screen.h"

class RespOpenEpicMsg;

// What the campaign remembers across a battle, while its screen is gone.
struct FinalCampaignLayerData {
    static FinalCampaignLayerData* getInstance();

    int chapter = 0, difficulty = 0, stage = 0;
    bool isFirstClear = false;    // the battle is for the end of the chapter, not yet won
    bool returnsToStage = false;  // the next screen opens where the last one was
};

// The campaign: a chapter's map, and what the player can do about the chosen stage. Chapters go by the build
// ids of their maps (1001 …), difficulties are 1 normal and 2 legend.
class FinalCampaignLayer : public Screen {
  public:
    // ---- Ways in; a text says why when the player can't go there yet
    static void EnterLatestWar(int difficulty);  // the newest chapter
    static void OnStage(int chapter, int difficulty);
    static void OnStage(int hurdleId);

    FinalCampaignLayer(int chapter, int difficulty, int stage);

    // ---- What replies tell (CampaignActions.cpp)
    void setSweepDataEpic(const RespOpenEpicMsg& reply);
    void setSweepData(int sweepTickets, int attemptsLeft);
    void refreshSweepShow();  // asks for the attempts that are left
    void addBuyEpicTip();
    void setBuyEpicSuccess();
    void vipLimitTip();
    void addBagTip();
    void addYuanBaoSweepTip();
    void reconnected() override { refreshSweepShow(); }

    // ---- Prompts that nothing on the map leads to
    void addNextChapterTip();
    void addLegendLockedTip();
    void addSweepTicketTip();

  protected:
    void shown() override;

  private:
    enum Payment : int { withTickets = 1, withGold = 2 };

    // ---- The chapter
    void showChapter(int chapter, int difficulty, int stage = 0);
    void initScrollView();
    void showNavigation();
    void OnNormal();
    void OnLegend();
    std::string wayToLegend() const;
    void turnPage(int chapters);
    void onSwipe(engine::Widget* area, engine::TouchEvent event);
    void showChapterEnd();
    void OnContinue();
    void delayCreateMento();
    void CallClose();

    // ---- The chosen stage (CampaignActions.cpp)
    void bindActions();
    void onSelect(int stage);
    void setItemShow();
    void showActions();
    void setEnergyShow();
    int& attempts(int stage);
    void showWayToFight(bool open, bool exhausted);
    void OnAttack();
    void OnGenArrayCalledBack();
    void OnSweep(bool many);
    void requestSweep(bool despiteFullBag, Payment payment);
    void OnBuy();

    std::unique_ptr<CampaignMap> sites_;
    engine::Node* mapLayer_ = nullptr;
    engine::Weak<engine::Node> chapterEnd_;
    StageCard card_;

    const NEWMAP_DATA* map_ = nullptr;
    int chapter_ = 0, difficulty_ = 0;
    int selected_ = 0;           // 0: no stage can be fought
    std::vector<int> attempts_;  // that are left, by stage
    int attemptsLeft_ = 0, sweepTickets_ = 0;
    int buyTarget_ = 0;
    bool sweepsMany_ = false;
    Payment payment_ = withTickets;
};
