#pragma once
#include "engine/text/Text.h"
#include "engine/ui/Widget.h"

// A text in several colours (see AnalyzeTextStruct), wrapped at a width. Its position is that of the upper
// left corner. Plain words are white, for lacquer.
class ColorLable : public engine::Widget {
  public:
    static engine::Ref<ColorLable> create(std::string_view text = {}, int width = 0, int fontSize = 20);
    // Takes the place of a layout's label, in its type and as wide unless told otherwise, and hides it; plain
    // words have its colour. Shown again, it changes its text.
    static void replace(engine::Widget* label, std::string_view text, int width = 0, int fontSize = 0);
    ColorLable();

    // A line holds width / fontSize Chinese characters, or twice as many narrow ones; width 0 doesn't wrap.
    void setStringValue(std::string_view text, int width, int fontSize = 20);
    void setText(std::string_view text);  // one line as it was written, nothing in it is markup
    const std::string& getStringValue() const { return text_; }

  private:
    void show(std::string_view text, const engine::TextStyle& style);

    std::string text_;
};
