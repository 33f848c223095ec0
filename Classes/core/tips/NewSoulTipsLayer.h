/*
 * Declares the tips about a person on a common base, whose constructor and show() are protected,
 * so that a tip is made only as one of the derived types.
 */
#pragma once
#include "core/tips/TipLayer.h"

struct Monster;

// Head, name and story of somebody: a general whose souls the role collects, or an enemy.
class PersonTipLayer : public TipLayer {
  public:
    void setMidPos() { setMidPosition(); }

  protected:
    explicit PersonTipLayer(std::string registeredName);
    void show(int head, const std::string& namePicture, int soldierType, int number,
              const std::string& description);
};

// The number that it shows is the count of souls; an unknown general leaves the layout unfilled.
class NewSoulTipsLayer : public PersonTipLayer {
  public:
    static engine::Ref<NewSoulTipsLayer> create(int generalId, int souls) {
        return engine::make<NewSoulTipsLayer>(generalId, souls);
    }
    NewSoulTipsLayer(int generalId, int souls);
};

// Takes null as well, and then shows no data.
class NewMonsterTipsLayer : public PersonTipLayer {
  public:
    static engine::Ref<NewMonsterTipsLayer> create(const Monster* monster) {
        return engine::make<NewMonsterTipsLayer>(monster);
    }
    explicit NewMonsterTipsLayer(const Monster* monster);
};
