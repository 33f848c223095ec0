#pragma once
#include "engine/ui/Widget.h"

// A text in several colours (see AnalyzeTextStruct), wrapped at a width. Its position is that of the upper
// left corner. Plain words are white, for lacquer.
class ColorLable : public engine::Widget {
  public:
    static engine::Ref<ColorLable> create(std::string_view text = {}, int width = 0, int fontSize = 20);
    // Hides a label that only marks the place, and stands there, at its anchor. Plain words have its colour.
    static ColorLable* replace(engine::Widget* label, std::string_view text, int width, int fontSize);
    ColorLable();

    // A line holds width / fontSize Chinese characters, or twice as many narrow ones; width 0 doesn't wrap.
    void setStringValue(std::string_view text, int width, int fontSize);
    const std::string& getStringValue() const { return text_; }

  private:
    std::string text_;
    engine::Color plain_{255, 255, 255, 255};
};
