#pragma once
#include "core/Screen.h"

struct GuideData;

// One step of the guide over the screen it belongs to: all is dark and untouchable but the control that the
// player is to use next.
class SecondGuideLayer_2 : public Screen {
  public:
    // Over the battle or the town; nothing while a step shows, that screen isn't open or the control can't be
    // touched.
    static void TryDoNewGuide(const GuideData& step, bool inBattle);

    explicit SecondGuideLayer_2(const GuideData& step);
    void OnClose();  // the control was used
    void onBtnSkip();

  protected:
    void entered() override;
    void closed() override;

  private:
    void BindData();
    void ConstructionEventPanel(const engine::Widget& ring);
};
