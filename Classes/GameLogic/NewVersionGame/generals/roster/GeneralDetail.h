#pragma once
#include <memory>
#include <vector>

#include "core/Screen.h"
#include "generals/roster/SidePage.h"
#include "generals/ShowsGeneral.h"

class VGenInfo;

// One of the player's generals: level, souls, equipment, advance. A second page opens beside it: the two then
// share the scroll.
class GeneralDetail : public Screen, public ShowsGeneral {
  public:
    void generalChanged(const VGenInfo& general) override;
    // `order` is that in which the arrows turn from one general to the next.
    GeneralDetail(std::vector<int> order, int generalId);
    ~GeneralDetail() override;

    int generalId() const { return generalId_; }
    // What only the server knows; opens the page that waits for it.
    void RespShowGeneralInfo(const VGenInfo& general);
    // The general has changed by what the player did.
    void showInfo(const VGenInfo& general);
    void upSkillLvMsg(const VGenInfo& general);  // his skill has risen

    void refusedGeneralInfo();  // the page that waits for it stays closed
    void OnCloseGenDetail();
    void reconnected() override;

  protected:
    void update(float seconds) override;

  private:
    void showGenDetail(int generalId);
    void turn(int step);

    // ---- His own page
    void refresh();
    void updateGenDetailSmritiAndExpPart();
    void updateEquPos();
    void OnInheritance();
    void onLoadingBarInheritance();
    void OnAdvanced();

    // ---- The page beside it
    void OnSoulDetail();
    void OnEquiDetail(int slot);
    void OnTab(SidePage::Kind kind);
    void open(engine::Ref<SidePage> page);
    void dropSide();
    void closeSide();
    void slide(bool aside, float seconds);
    void markOpenPage();

    std::vector<int> order_;
    int generalId_ = 0;
    std::unique_ptr<VGenInfo> info_;
    SidePage* side_ = nullptr;
    SidePage::Kind awaited_ = SidePage::figures;  // opens when the server has told the general
    int slot_ = 0;                                // whose equipment page is open
    engine::Widget* page_ = nullptr;
    float middle_ = 0;  // where the page stands alone
    bool aside_ = false;
    int shownChanges_ = -1;
};
