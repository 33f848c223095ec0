#pragma once
#include <string_view>

#include "engine/scene/Node.h"
#include "engine/ui/Layout.h"

class VGenInfo;

// A page beside a general's own: his figures, his life, his skill, his equipment, where his souls come from.
class SidePage : public engine::Node {
  public:
    enum Kind { souls, life, figures, equipment, skill };

    Kind kind() const { return kind_; }
    engine::Widget* root() const { return root_; }
    engine::Widget* movable() const { return engine::widget(root_, "Panel_MoveLayer"); }

    // The server has told the general anew.
    virtual void showInfo(const VGenInfo& general) { (void)general; }
    // The bag or the generals have changed.
    virtual void refresh() {}

  protected:
    SidePage(Kind kind, std::string_view layout) : kind_(kind), root_(nullptr) {
        setAnchor({0, 0});
        if (engine::Ref<engine::Widget> root = engine::layouts::load(layout)) {
            root_ = root;
            addChild(root);
        }
    }

  private:
    Kind kind_;
    engine::Widget* root_;
};
