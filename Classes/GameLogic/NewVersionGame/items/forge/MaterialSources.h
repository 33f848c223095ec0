#pragma once
#include "core/Screen.h"
#include "data/Column.h"

// How much of a material there is, and the stages that give it, each with the way there.
class MaterialSources : public Screen {
  public:
    explicit MaterialSources(const ItemCount& need);

  protected:
    void update(float seconds) override;

  private:
    void showCount();

    ItemCount need_;
    int shownChanges_ = -1;
};
