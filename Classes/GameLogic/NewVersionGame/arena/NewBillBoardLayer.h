#pragma once
#include "core/Screen.h"
#include "engine/ui/ScrollView.h"
#include "msg/KqMCharts.pb.h"

// The rankings: levels, arena, generals owned, guilds. The player's own row stays in sight while the list
// scrolls, and stands below it for who is not among the first fifty.
class NewBillBoardLayer : public Screen {
  public:
    static engine::Ref<NewBillBoardLayer> create() { return engine::make<NewBillBoardLayer>(); }
    NewBillBoardLayer();

    ViewChartType chart() const { return shown_.type(); }
    int selectedGuild() const { return selectedGuild_; }  // whose card was asked for
    void OnInitRankView(const RespViewChartMsg& reply);
    void reconnected() override;

  protected:
    void update(float seconds) override;  // adds a row

  private:
    void ask(ViewChartType chart);
    void showTabs();
    void fill(engine::Widget* row, const VChartEntity& entry);
    void addRow(int index);
    void onRow(int id);
    void OnClose();

    // ---- The own row
    bool isAmongFifty() const { return ownIndex_ >= 0 && shown_.mychart().rank() <= lastRank; }
    VChartEntity beyondFifty() const;
    bool standsBelow() const;
    void showOwnRow();
    void followOwnRow();

    static constexpr int lastRank = 50, mostRows = 55;
    RespViewChartMsg shown_;
    ViewChartType asked_ = ViewChartType_Level;
    int selectedGuild_ = 0;
    int next_ = 0;       // row to add
    int ownIndex_ = -1;  // in the list
    engine::ScrollView* list_ = nullptr;
    engine::Rect area_;                         // of the list, when nothing stands below it
    engine::Ref<engine::Widget> row_, ownRow_;  // to copy
    engine::Widget* pinned_ = nullptr;
};
