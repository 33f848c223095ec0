#pragma once
#include "core/Screen.h"
#include "engine/ui/PageView.h"

// A frame for pages of welfare offers: a tab tagged 1000 + n turns to page n. It has no pages of its own.
class NewActiveLayer : public Screen {
  public:
    static engine::Ref<NewActiveLayer> create() { return engine::make<NewActiveLayer>(); }
    static engine::Ref<NewActiveLayer> creatKM();  // on page 1
    NewActiveLayer();

    void selectPageItem(engine::Widget* tab) { select(tab->tag() - 1000); }
    int currentPage() const { return page_; }
    void OnClose();

  private:
    void select(int page);

    engine::PageView* pages_ = nullptr;
    int page_ = 0;
};
