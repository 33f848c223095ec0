#pragma once
#include "core/tips/TipLayer.h"

// Head, name and story of somebody: a general whose souls the role collects, or an enemy.
class PersonTipLayer : public TipLayer {
  public:
    void setMidPos() { setMidPosition(); }

  protected:
    explicit PersonTipLayer(std::string registeredName);
    void show(int head, const std::string& namePicture, int soldierType, int number,
              const std::string& description);
};
