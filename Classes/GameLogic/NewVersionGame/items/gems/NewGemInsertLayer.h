#pragma once

#include "core/Screen.h"
#include "core/widgets/DragPicture.h"
#include "enm/Enm.pb.h"

namespace engine {
class ScrollView;
}
class VItem;

// The gems of one piece that a general wears: drilled holes take gems that are dragged from the bag, and give
// them back for coin.
class NewGemInsertLayer : public Screen {
  public:
    // None for a slot in which he wears nothing.
    static engine::Ref<NewGemInsertLayer> create(EEqupType slot, int generalId);
    NewGemInsertLayer(EEqupType slot, int generalId);

  protected:
    void update(float seconds) override;
    void closed() override;

  private:
    const VItem* piece() const;
    void initView();
    void initGemsView(const VItem& piece);
    void initBagView();

    void onBagGem(engine::Widget* cell, engine::TouchEvent event);
    void onHole(int hole, engine::Widget* place, engine::TouchEvent event);
    void drag(const engine::Widget* from, int gemItemId, const char* target);
    bool endDrag(engine::Widget* from, const char* target);  // true: dropped there
    void askToRemove(int hole);
    void OnClose();

    const EEqupType slot_;
    const int generalId_;
    engine::ScrollView* gems_ = nullptr;
    DragPicture dragged_;
    int shownChanges_ = -1;
};
