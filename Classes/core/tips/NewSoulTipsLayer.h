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

class NewSoulTipsLayer : public PersonTipLayer {
  public:
    static engine::Ref<NewSoulTipsLayer> create(int generalId) {
        return engine::make<NewSoulTipsLayer>(generalId);
    }
    explicit NewSoulTipsLayer(int generalId);
};

class NewMonsterTipsLayer : public PersonTipLayer {
  public:
    static engine::Ref<NewMonsterTipsLayer> create(int monsterId) {
        return engine::make<NewMonsterTipsLayer>(monsterId);
    }
    explicit NewMonsterTipsLayer(int monsterId);
};
