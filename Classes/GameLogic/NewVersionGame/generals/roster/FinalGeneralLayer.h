#pragma once
#include <memory>

#include "core/Screen.h"
#include "generals/roster/GeneralList.h"

class RespRecruitSoulMsg;
class RespUpAcvanceLvMsg;

// The generals screen: all generals by camp. A tap opens one of the player's own, recruits one whose souls
// are complete, or tells where the missing souls come from.
class FinalGeneralLayer : public Screen {
  public:
    static engine::Ref<FinalGeneralLayer> create() { return engine::make<FinalGeneralLayer>(); }
    FinalGeneralLayer();

    void OnFilterGen(FilterGenType filter);
    void OnItemSelect(int generalId);
    void OnClose();

    // What the server has granted; the stores have it already.
    void RespShowGeneralRecruit(const RespRecruitSoulMsg& reply);
    void RespShowGeneralSmriti(const RespRecruitSoulMsg& reply);
    void AdvancedSuccess(const RespUpAcvanceLvMsg& reply);

  protected:
    void update(float seconds) override;
    void closed() override;

  private:
    std::unique_ptr<GeneralList> list_;
    engine::Weak<engine::Node> page_;  // of one general, in place of the list
};
