/*
 * Lays out a text in design units and draws it with glyphs from the shared cache. layout() breaks
 * the text into lines when first asked and keeps the result; draw() picks a pixel scale and has
 * place() turn the laid-out items into glyphs for it. A new text or style drops both results, a
 * mere change of colour neither. Copies share the layout, which isn't altered once it is stored,
 * but place their own glyphs.
 */
#include "engine/text/Text.h"

#include <algorithm>
#include <cmath>
#include <vector>

#include "engine/base/Utf8.h"
#include "engine/text/Glyphs.h"

namespace engine {

// In design units, so that sizes are the same on every surface.
struct TextBlock::Layout {
    struct Item {
        uint32_t glyph;
        bool wide;   // as high as broad: stands on whole pixels
        float x, y;  // of the pen on the baseline, from the lower left of the area
    };
    std::vector<Item> items;
    Size size;
    float shrunk = 1;  // of all lengths, so that the widest line finds room
    int lines = 1;
};

struct TextBlock::Glyphs {
    struct Placed {
        const glyphs::Glyph* glyph;
        float x, y;  // lower left corner, in pixels from the lower left of the area
    };
    float scale = 0;   // pixels a design unit
    float wanted = 0;  // the scale of the last drawing
    std::vector<Placed> outline, fill;

    Glyphs() = default;
    ~Glyphs() {
        // Each entry stands for one acquire() and is given back here; a copied Glyphs would give
        // it back twice.
        for (auto* layer : {&outline, &fill}) {
            for (const Placed& placed : *layer) glyphs::release(placed.glyph);
        }
    }
};

namespace {

// The CJK blocks start at U+2E80. Curly quotes and the ellipsis lie below it and count as narrow.
bool isWide(char32_t c) { return c >= 0x2E80; }

// These don't begin or end a line.
constexpr std::u32string_view closing = U"，。！？、；：）》」』】〉”’…～％,.!?;:)]}%";
constexpr std::u32string_view opening = U"（《「『【〈“‘([{";

bool mayBreakBetween(char32_t before, char32_t after) {
    if (after == ' ' || closing.find(after) != closing.npos || opening.find(before) != opening.npos)
        return false;
    // "ab cd" can break only before the c, so blanks stay at the end of their line. Chinese
    // characters can be parted anywhere but at the marks above.
    return before == ' ' || isWide(before) || isWide(after);
}

bool isDigit(char32_t c) { return c >= '0' && c <= '9'; }
size_t digitsAhead(std::string_view text) {
    return std::min(text.find_first_not_of("0123456789"), text.size());
}

}  // namespace

const TextBlock::Layout& TextBlock::layout() const {
    if (layout_) return *layout_;
    auto result = std::make_shared<Layout>();
    auto& items = result->items;
    const float size = style_.size, width = style_.width;
    struct Line {
        size_t first;
        float width;
    };
    std::vector<Line> lines;
    // Both are indices into items: the first of this line, and the one that would begin the next
    // line. They are equal while the line has no possible break.
    size_t lineStart = 0, breakAt = 0;
    float pen = 0, inked = 0;  // inked: without blanks at the end
    auto endLine = [&](float lineWidth) {
        lines.push_back({lineStart, lineWidth});
        lineStart = breakAt = items.size();
        pen = inked = 0;
    };

    char32_t before = 0;
    float widthAtBreak = 0;
    for (std::string_view rest = text_; !rest.empty();) {
        char32_t c = utf8::next(rest);
        if (c == '\n') {
            endLine(inked);
            before = 0;
            continue;
        }
        if (c == '\t') c = ' ';
        if (c < ' ' || c == 0x7F) continue;
        // A comma goes before each digit that begins a group of three: in 1234567 the 2 has five
        // digits after it and the 5 has two, and both leave 2. The first digit has no digit before
        // it and gets none.
        if (style_.sums && isDigit(c) && isDigit(before) && digitsAhead(rest) % 3 == 2) {
            const uint32_t comma = face::glyphOf(',');
            items.push_back({comma, false, pen, 0});
            pen += face::advanceOf(comma) * size;
        }
        uint32_t glyph = face::glyphOf(c);
        float advance = face::advanceOf(glyph) * size;
        if (before && mayBreakBetween(before, c)) {
            breakAt = items.size();
            widthAtBreak = inked;
        }
        // Blanks may stand over the edge, and a line keeps at least one character however narrow
        // the area is. The 0.01 absorbs rounding: five characters of 20 still fit into 100.
        if (width > 0 && c != ' ' && items.size() > lineStart && pen + advance > width + 0.01f) {
            if (breakAt > lineStart) {
                // What stands behind the last possible break moves down with this character.
                float moved = breakAt < items.size() ? items[breakAt].x : pen;
                // With advances of 10 and a width of 45, "ab cd" overflows at the d: the first
                // line is 20 wide, c moves from 30 to 0 and d follows at 10.
                lines.push_back({lineStart, widthAtBreak});
                for (size_t i = breakAt; i < items.size(); ++i) items[i].x -= moved;
                lineStart = breakAt;
                pen -= moved;
            } else {
                // Without a possible break the word is cut before this character.
                endLine(inked);
            }
        }
        items.push_back({glyph, isWide(c), pen, 0});
        pen += advance;
        if (c != ' ') inked = pen;
        before = c;
    }
    // This runs for an empty text too, which therefore has one line and its height.
    endLine(inked);

    float lineHeight = style_.lineHeight > 0 ? style_.lineHeight : std::round(size * 1.2f);
    float textHeight = lineHeight * static_cast<float>(lines.size());
    float widest = 0;
    for (const Line& line : lines) widest = std::max(widest, line.width);
    result->lines = static_cast<int>(lines.size());
    result->size = {width > 0 ? width : std::ceil(widest), style_.height > 0 ? style_.height : textHeight};

    // y points up, and top is the upper edge of the first line: a text of 48 centred in 100 begins
    // at 100 - 26 = 74.
    float top = result->size.height;
    if (style_.verticalAlign == VerticalAlign::centre) top -= (result->size.height - textHeight) / 2;
    if (style_.verticalAlign == VerticalAlign::bottom) top = textHeight;
    for (size_t i = 0; i < lines.size(); ++i) {
        size_t end = i + 1 < lines.size() ? lines[i + 1].first : items.size();
        // Blanks at the end are not in the line's width, so they don't push centred or
        // right-aligned text aside.
        float left = 0, free = result->size.width - lines[i].width;
        if (style_.align == Align::centre) left = free / 2;
        if (style_.align == Align::right) left = free;
        // Chinese characters reach from 0.12 below the baseline to 0.88 above: their middle is the line's.
        float baseline = top - lineHeight * (static_cast<float>(i) + 0.5f) - size * 0.38f;
        for (size_t k = lines[i].first; k < end; ++k) {
            items[k].x += left;
            items[k].y = baseline;
        }
    }
    if (style_.widest > 0 && result->size.width > style_.widest) {
        // The items keep their full size and draw() applies the factor: a text 300 wide with 200
        // allowed shrinks to two thirds in both directions.
        result->shrunk = style_.widest / result->size.width;
        result->size = {style_.widest, result->size.height * result->shrunk};
    }
    layout_ = std::move(result);
    return *layout_;
}

Size measure(std::string_view text, const TextStyle& style) { return TextBlock(text, style).size(); }

TextBlock::TextBlock() = default;
TextBlock::TextBlock(std::string_view text, const TextStyle& style) : text_(text), style_(style) {}
TextBlock::TextBlock(const TextBlock& other)
    : text_(other.text_), style_(other.style_), layout_(other.layout_) {}
TextBlock::TextBlock(TextBlock&& other) noexcept = default;
TextBlock::~TextBlock() = default;

TextBlock& TextBlock::operator=(TextBlock other) noexcept {
    text_ = std::move(other.text_);
    style_ = std::move(other.style_);
    layout_ = std::move(other.layout_);
    glyphs_ = std::move(other.glyphs_);
    return *this;
}

bool TextBlock::setText(std::string_view text) {
    if (text == text_) return false;
    text_ = text;
    layout_ = nullptr;
    glyphs_ = nullptr;
    return true;
}

bool TextBlock::setStyle(const TextStyle& style) {
    if (style == style_) return false;
    // Colours need no new layout.
    TextStyle recoloured = style_;
    recoloured.color = style.color;
    recoloured.outlineColor = style.outlineColor;
    if (recoloured != style) {
        layout_ = nullptr;
        glyphs_ = nullptr;
    }
    style_ = style;
    return true;
}

Size TextBlock::size() const { return layout().size; }
int TextBlock::lineCount() const { return layout().lines; }

void TextBlock::draw(Canvas& canvas, const Transform& toOuter, const Paint& paint) const {
    if (text_.empty() || style_.size <= 0) return;
    const float shrunk = layout().shrunk;
    const Transform toWorld = toOuter * Transform{shrunk, 0, 0, shrunk, 0, 0};
    // Glyphs are drawn for the scale at which they show, but not anew in every frame of a growing popup.
    constexpr float largest = 256;  // pixels
    float unit = canvas.pixelsPerUnit();
    float grown = std::max(std::hypot(toWorld.a, toWorld.b), std::hypot(toWorld.c, toWorld.d));
    float wanted = std::min(unit * grown, largest / style_.size);
    if (!glyphs_) glyphs_ = std::make_unique<Glyphs>();
    // A new scale counts only when two drawings in a row want it. Until then the glyphs at hand
    // are stretched.
    bool steady = wanted == glyphs_->wanted && wanted * style_.size >= 4;
    glyphs_->wanted = wanted;
    // The first drawing can't wait for a steady scale and assumes no growth, so a popup that ends
    // at scale 1 keeps these glyphs.
    if (glyphs_->scale == 0) place(std::min(unit, largest / style_.size));
    if (steady && std::abs(wanted / glyphs_->scale - 1) > 0.01f) place(wanted);
    const Glyphs& glyphs = *glyphs_;

    Transform fromPixels = toWorld * Transform{1 / glyphs.scale, 0, 0, 1 / glyphs.scale, 0, 0};
    float pixel = 1 / unit;
    bool sharp = fromPixels.b == 0 && fromPixels.c == 0 && std::abs(fromPixels.a / pixel - 1) < 0.01f &&
                 std::abs(fromPixels.d / pixel - 1) < 0.01f;
    if (sharp) {
        const Rect& area = canvas.visibleArea();
        // The origin moves to a whole pixel: with 2 pixels a unit, 10.3 from the edge of the
        // visible area is 20.6 pixels, which rounds to 21 and gives 10.5.
        fromPixels = {pixel,
                      0,
                      0,
                      pixel,
                      area.x + std::round((fromPixels.tx - area.x) * unit) * pixel,
                      area.y + std::round((fromPixels.ty - area.y) * unit) * pixel};
    }
    // Between pixels the edges need their clear border, or they would be cut.
    float border = sharp ? 0 : 0.5f;
    auto layer = [&](const std::vector<Glyphs::Placed>& placed, Color color, Color tint) {
        auto times = [](uint8_t a, uint8_t b) { return static_cast<uint8_t>((a * b + 127) / 255); };
        Paint own = paint;
        own.tint = {times(color.r, tint.r), times(color.g, tint.g), times(color.b, tint.b),
                    times(color.a, tint.a)};
        for (const auto& [glyph, x, y] : placed) {
            Rect texels = glyph->place->pixels();
            Rect area{x - border, y - border, texels.width + 2 * border, texels.height + 2 * border};
            texels = {texels.x - border, texels.y - border, area.width, area.height};
            canvas.texels(*glyph->place->texture(), texels, area, fromPixels, own);
        }
    };
    // The outline goes first, so that the fill covers its inner part. It takes the tint's alpha,
    // so that both fade together.
    layer(glyphs.outline, style_.outlineColor, {255, 255, 255, paint.tint.a});
    layer(glyphs.fill, style_.color, paint.tint);
}

void TextBlock::place(float scale) const {
    // New ones are asked for before the old ones go, which most of them are.
    auto fresh = std::make_unique<Glyphs>();
    fresh->scale = scale;
    // Carried over, or the next drawing could not see that the scale is steady.
    fresh->wanted = glyphs_->wanted;
    // Whole pixel sizes let texts of nearly the same scale share glyphs: 20 units at scale 1.37
    // are 27.4, so 27 pixels.
    int size = std::max(1, static_cast<int>(std::round(style_.size * scale))) * 64;
    auto growth = [&](float units) { return static_cast<int>(std::round(units * scale * 64)); };
    auto add = [&](std::vector<Glyphs::Placed>& layer, int grown) {
        for (const Layout::Item& item : layout().items) {
            float x = item.x * scale, left = std::floor(item.wide ? x + 0.5f : x + 0.125f);
            // Narrow characters stand on the nearest quarter pixel: 10.3 gives left 10 and quarter
            // 1, while 10.9 gives left 11 and quarter 0.
            int quarter = item.wide ? 0 : static_cast<int>((x + 0.125f - left) * 4);
            const auto* glyph = glyphs::acquire({item.glyph, size, grown, quarter * 16});
            if (!glyph->place) {
                // Only glyphs in a layer are released later, so blanks go back at once.
                glyphs::release(glyph);
                continue;
            }
            float baseline = std::round(item.y * scale);
            layer.push_back({glyph, left + static_cast<float>(glyph->left),
                             baseline + static_cast<float>(glyph->top) - glyph->place->pixels().height});
        }
    };
    // The fill grows by half the bold width, and the outline has to stand out beyond that: outline
    // 2 and bold 3 give 3.5 here and 1.5 for the fill.
    if (style_.outline > 0) add(fresh->outline, growth(style_.outline + style_.bold / 2));
    add(fresh->fill, growth(style_.bold / 2));
    glyphs_ = std::move(fresh);
}

}  // namespace engine
