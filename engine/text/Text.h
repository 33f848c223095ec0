#pragma once
#include <memory>
#include <string>
#include <string_view>

#include "engine/base/Geometry.h"
#include "engine/graphics/Canvas.h"

namespace engine {

enum class Align { left, centre, right };
enum class VerticalAlign { top, centre, bottom };

// All lengths in design units.
struct TextStyle {
    float size = 20;
    Color color;
    float outline = 0;  // how far it stands out around the characters
    Color outlineColor{0, 0, 0, 255};
    float bold = 0;    // width of a stroke in the text's own colour, for headings
    std::string font;  // any name: there is one face for all of them
    Align align = Align::left;
    VerticalAlign verticalAlign = VerticalAlign::top;
    // The area. Width 0: as wide as the longest line, no wrapping; height 0: as high as the text.
    float width = 0, height = 0;
    float lineHeight = 0;  // 0: the face's own
    float widest = 0;      // a wider text becomes smaller as a whole; 0: none is too wide
    bool sums = false;     // large numbers show a comma before each three digits
    friend bool operator==(const TextStyle&, const TextStyle&) = default;
};

// The size that a text block of this text has; draws nothing and needs no surface. Outlines do not count.
Size measure(std::string_view text, const TextStyle& style);

// A laid-out text. Setting what is already there costs a comparison; the size is right at once.
class TextBlock {
  public:
    TextBlock();
    explicit TextBlock(std::string_view text, const TextStyle& style = {});
    TextBlock(const TextBlock& other);
    TextBlock(TextBlock&& other) noexcept;
    TextBlock& operator=(TextBlock other) noexcept;
    ~TextBlock();

    // True when it changed something.
    bool setText(std::string_view text);
    bool setStyle(const TextStyle& style);
    const std::string& text() const { return text_; }
    const TextStyle& style() const { return style_; }
    Size size() const;
    int lineCount() const;

    // The lower left corner of the area lies on the local origin. The tint multiplies the text's colour and
    // leaves the outline's alone.
    void draw(Canvas& canvas, const Transform& toWorld, const Paint& paint = {}) const;

  private:
    struct Layout;
    struct Glyphs;
    const Layout& layout() const;
    void place(float scale) const;

    std::string text_;
    TextStyle style_;
    mutable std::shared_ptr<const Layout> layout_;  // shared with copies
    mutable std::unique_ptr<Glyphs> glyphs_;
};

}  // namespace engine
