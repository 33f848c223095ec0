#pragma once
#include <map>
#include <string>

#include "core/Screen.h"

class RespBuyEnerygInfo;

// Sells energy for gold.
class NewEnargyErrorLayer : public Screen {
  public:
    static engine::Ref<NewEnargyErrorLayer> create() { return engine::make<NewEnargyErrorLayer>(); }
    NewEnargyErrorLayer();
    void RespInfo(const RespBuyEnerygInfo& reply);
    void OnOk();
    void OnClose();
    void reconnected() override;

  private:
    bool isConfirmed_ = false;
    std::map<std::string, std::string> wordings_;  // of the labels with a number in them
};
