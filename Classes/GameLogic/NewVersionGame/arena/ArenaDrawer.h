#pragma once
#include "engine/ui/ScrollView.h"

// A scroll at the edge of the arena screen: its slip stays in sight and pulls it in.
class ArenaDrawer {
  public:
    enum Edge { left, right };
    ArenaDrawer(engine::Widget* panel, Edge edge, std::string_view list, std::string_view row);

    void setOpen(bool open);
    void toggle() { setOpen(!open_); }
    bool isOpen() const { return open_; }
    bool covers(engine::Vec2 position) const;
    void follow();  // every frame: the edge moves when the window changes its shape

    // Rows below each other, filled by `fill(row, item)`; those of before go.
    template <class Items, class Fill>
    void show(const Items& items, Fill fill) {
        if (!list_ || !model_) return;
        while (!list_->children().empty()) list_->children().back()->removeFromParent();
        for (const auto& item : items) {
            engine::Ref<engine::Widget> row = model_->clone();
            fill(row.get(), item);
            list_->addChild(row);
        }
        list_->layOut();
        list_->scrollToTop();
    }

  private:
    engine::Vec2 place() const;

    engine::Widget* panel_;
    const Edge edge_;
    engine::ScrollView* list_;
    engine::Ref<engine::Widget> model_;
    bool open_ = false;
    float margin_ = 0;
};
