#pragma once
#include "core/Screen.h"

class RespRecruitSoulMsg;
class RespUpAcvanceLvMsg;
class VGenInfo;

// A general before and after he has risen in quality or in rank.
class NewGeneralSmritiLayerEx : public Screen {
  public:
    static engine::Ref<NewGeneralSmritiLayerEx> create() { return engine::make<NewGeneralSmritiLayerEx>(); }
    NewGeneralSmritiLayerEx();

    void ShowGen(const RespRecruitSoulMsg& reply);
    void ShowGenAdvance(const RespUpAcvanceLvMsg& reply);
    void OnClose();

  private:
    void show(const VGenInfo& before, const VGenInfo& after, int celebration);
};
