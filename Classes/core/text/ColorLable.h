#pragma once
#include <vector>

#include "engine/text/Text.h"
#include "engine/ui/Widget.h"

namespace engine {
class Label;
}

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
    // Goes on where the text ends, as it was written.
    void addString(std::string_view text, int fontSize, engine::Color color);

    // For all that is there.
    void setFontAnchorPoint(engine::Vec2 anchor);  // also for what is added later
    void setFontName(std::string_view name);
    void setFontSize(int size);  // all in one line

    const std::string& getStringValue() const { return text_; }  // without markup
    int getStringLength() const { return static_cast<int>(text_.size()); }

  private:
    struct Piece {
        engine::Label* label;
        float x;
        size_t line;
    };
    void show(std::string_view text, const engine::TextStyle& style);
    void clear(const engine::TextStyle& style);
    void add(std::string_view text, int fontSize, engine::Color color);
    void place(std::string& piece, int fontSize, engine::Color color);
    void breakLine();
    void arrange();

    std::string text_;
    engine::TextStyle style_;
    engine::Vec2 fontAnchor_{0, 1};
    std::vector<Piece> pieces_;     // each stands on one line
    std::vector<float> widths_{0};  // of the lines
    int halvesPerLine_ = 0, used_ = 0;
};
