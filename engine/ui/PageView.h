#pragma once
#include "engine/ui/ScrollView.h"

namespace engine {

// Pages of the view's own size, side by side, turned by finger or by code.
class PageView : public ScrollView {
  public:
    PageView();
    static Ref<PageView> create(Size size = {});

    void addChild(Ref<Node> page, int z = 0) override;
    void setSize(Size size) override;
    int pageCount() const { return static_cast<int>(children().size()); }
    // The page that was turned to, from the call on.
    int page() const;
    void scrollToPage(int page, float seconds = 0.2f);  // a page that doesn't exist: nothing happens

    // Once for each turn, when the page has arrived, never inside a call.
    void onPage(Handler<PageView*, int> handler) { turned_ = std::move(handler); }
    template <class T, class Code>
    void onPage(T* owner, Code code) {
        onPage(Handler<PageView*, int>(owner, code));
    }

  protected:
    void released(Vec2 speed) override;
    void arrived() override;
    Ref<Widget> emptyClone() const override;

  private:
    void placePages();

    Handler<PageView*, int> turned_;
    int page_ = 0;
    bool report_ = false;
};

}  // namespace engine
