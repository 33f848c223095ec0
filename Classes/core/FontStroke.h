/*
 * Outlines text through one shared object without state, created on first use; a null widget or
 * one that isn't a Label is left alone.
 */
#pragma once
#include "engine/ui/Label.h"

using FontSizeType = int;  // width of an outline in design units

class FontStroke {
  public:
    static FontStroke* getInstance() {
        static FontStroke instance;
        return &instance;
    }
    void setUILabelStroke(engine::Widget* label, FontSizeType width, engine::Color color) const {
        if (auto text = dynamic_cast<engine::Label*>(label))
            text->setOutline(static_cast<float>(width), color);
    }
};
