/*
 * Shows a text in several colours as a row of Label children, broken into lines. show clears the
 * old pieces, adds each segment that GamePlayer::analyzeText returns and then calls arrange. Where
 * a line breaks is decided by counting half characters, while positions come from the measured
 * widths of the labels. add only collects pieces, so arrange has to follow before size and
 * positions are right.
 */
#include "core/text/ColorLable.h"

#include <algorithm>

#include "core/GamePlayer.h"
#include "core/text/AnalyzeText.h"
#include "engine/base/Utf8.h"
#include "engine/ui/Label.h"

using namespace engine;

Ref<ColorLable> ColorLable::create(std::string_view text, int width, int fontSize) {
    auto label = make<ColorLable>();
    label->setStringValue(text, width, fontSize);
    return label;
}

ColorLable::ColorLable() { setAnchor({0, 1}); }

void ColorLable::setStringValue(std::string_view text, int width, int fontSize) {
    const float size = static_cast<float>(fontSize);
    show(text, {.size = size, .width = static_cast<float>(width), .lineHeight = size});
}

void ColorLable::show(std::string_view text, const TextStyle& style) {
    clear(style);
    const int fontSize = static_cast<int>(style.size);
    for (const AnalyzeTextStruct& segment : GamePlayer::analyzeText(text)) {
        add(segment.str, fontSize, segment.plain ? style.color : Color{segment.r, segment.g, segment.b, 255});
    }
    arrange();
}

void ColorLable::setText(std::string_view text) {
    clear({.size = 20, .lineHeight = 20});
    // Must come after clear, which resets the anchor. The text is added as it is, without a look
    // for markup, and with no width it breaks only at line breaks.
    setFontAnchorPoint({0, 0.5f});
    addString(text, static_cast<int>(style_.size), style_.color);
}

void ColorLable::addString(std::string_view text, int fontSize, Color color) {
    add(text, fontSize, color);
    arrange();
}

// ---- Pieces

void ColorLable::clear(const TextStyle& style) {
    removeAllChildren();
    text_.clear();
    pieces_.clear();
    // There is always at least one line: place uses widths_.back() and arrange takes the maximum,
    // and neither may meet an empty list.
    widths_ = {0};
    used_ = 0;
    style_ = style;
    const int width = static_cast<int>(style.width), fontSize = static_cast<int>(style.size);
    // The division is in whole numbers and comes first: width 205 at size 20 gives 10 full
    // characters, so 20 halves. At least 2, to leave room for a wide character; 0 means that lines
    // aren't limited.
    halvesPerLine_ = width > 0 && fontSize > 0 ? std::max(2, width / fontSize * 2) : 0;
    fontAnchor_ = {0, 1};
}

void ColorLable::add(std::string_view text, int fontSize, Color color) {
    text_ += text;
    std::string piece;
    for (const std::string& character : utf8::split(text)) {
        // A character of one byte, so ASCII, counts as half as wide as the others.
        const int halves = character.size() == 1 ? 1 : 2;
        const bool isBreak = character == "\n";
        // The check for used_ keeps a line from being broken while it is still empty.
        if (isBreak || (halvesPerLine_ && used_ > 0 && used_ + halves > halvesPerLine_)) {
            // What was gathered belongs to the old line, so it is placed before breakLine opens
            // the next one.
            place(piece, fontSize, color);
            breakLine();
        }
        if (isBreak) continue;
        piece += character;
        used_ += halves;
    }
    place(piece, fontSize, color);
}

void ColorLable::place(std::string& piece, int fontSize, Color color) {
    if (piece.empty()) return;
    auto label = Label::create(piece, static_cast<float>(fontSize), color);
    label->setAnchor(fontAnchor_);
    addChild(label);
    // The width so far is where this label begins, so it is stored before the label's own width is
    // added.
    pieces_.push_back({label, widths_.back(), widths_.size() - 1});
    widths_.back() += label->size().width;
    piece.clear();
}

void ColorLable::breakLine() {
    used_ = 0;
    widths_.push_back(0);
}

void ColorLable::arrange() {
    const float width = std::ranges::max(widths_);
    const Size size{width, static_cast<float>(widths_.size()) * style_.lineHeight};
    setSize(size);
    for (const auto& [label, x, line] : pieces_) {
        // In a block 200 wide a line of 120 is moved by 40. Other alignments stay at the left.
        const float shift = style_.align == Align::centre ? (width - widths_[line]) / 2 : 0;
        label->setPosition(x + shift, size.height - static_cast<float>(line) * style_.lineHeight);
    }
}

// ---- Type

void ColorLable::setFontAnchorPoint(Vec2 anchor) {
    // Kept for pieces added later, besides being set on those already there.
    fontAnchor_ = anchor;
    for (const Piece& piece : pieces_) piece.label->setAnchor(anchor);
}

void ColorLable::setFontName(std::string_view name) {
    for (const Piece& piece : pieces_) piece.label->setFont(name);
}

void ColorLable::setFontSize(int size) {
    style_.lineHeight = static_cast<float>(size);
    widths_ = {0};
    for (Piece& piece : pieces_) {
        piece.label->setFontSize(static_cast<float>(size));
        piece.x = widths_.back();
        piece.line = 0;
        widths_.back() += piece.label->size().width;
    }
    arrange();
}

void ColorLable::replace(Widget* place, std::string_view text, int width, int fontSize) {
    auto label = dynamic_cast<Label*>(place);
    if (!label || !label->parent()) return;
    auto shown = dynamic_cast<ColorLable*>(label->parent()->child("ColorLable"));
    // A ColorLable from an earlier call is used again only if it stands where the label does; one
    // elsewhere under the same parent belongs to another label.
    if (!shown || shown->position() != label->position()) {
        auto created = make<ColorLable>();
        created->setName("ColorLable");
        created->setAnchor(label->anchor());
        created->setPosition(label->position());
        label->parent()->addChild(created, label->z());
        // Hidden but not removed: later calls still take position and style from it.
        label->setVisible(false);
        shown = created;
    }
    TextStyle style = label->style();
    // A width or size of 0 or less keeps the label's own.
    if (width > 0) style.width = static_cast<float>(width);
    if (fontSize > 0) style.size = static_cast<float>(fontSize);
    // arrange needs a line height, or all lines would lie on top of each other. Size 20 gives 26.
    if (style.lineHeight == 0) style.lineHeight = style.size * 1.3f;
    shown->show(text, style);
}
