#pragma once
#include "core/Screen.h"
#include "engine/ui/PageView.h"

// Pages of offers in "Panel_Welfare", turned by finger or by tabs: the one tagged 1000 + n turns to page n.
class WelfarePages : public Screen {
  public:
    void selectPageItem(engine::Widget* tab);
    int currentPage() const { return page_; }

  protected:
    static constexpr int firstTab = 1000;

    WelfarePages(std::string name, std::string_view layout);
    void addPage(engine::Ref<engine::Node> page);
    void select(int page);
    virtual void pageChanged() {}

  private:
    void turned(int page);

    engine::PageView* pages_ = nullptr;
    int page_ = 0;
};
