/*
 * Draws text by cutting a strip into equal cells and looking up each character's place in it.
 * cut() makes the glyphs from the strip and its characters, and fit() turns the text into indexes
 * into them. The indexes depend on the order of characters_, so cut() ends with fit().
 */
#include "engine/ui/DigitLabel.h"

#include "engine/base/Utf8.h"

namespace engine {

Ref<DigitLabel> DigitLabel::create(std::string_view file, std::string_view characters) {
    auto label = make<DigitLabel>();
    label->setCharacters(characters);
    label->setPicture(file);
    return label;
}

void DigitLabel::setPicture(std::string_view strip) {
    strip_ = strip.empty() ? nullptr : pictures::get(strip);
    cut();
}

void DigitLabel::setCharacters(std::string_view characters) {
    characters_ = utf8::decode(characters);
    cut();
}

void DigitLabel::cut() {
    glyphs_.clear();
    cell_ = {};
    if (strip_ && !characters_.empty()) {
        // A strip 200 wide with ten characters gives cells 20 wide, and the fourth glyph starts at
        // x = 60.
        cell_ = {strip_->size.width / static_cast<float>(characters_.size()), strip_->size.height};
        for (size_t i = 0; i < characters_.size(); ++i)
            glyphs_.push_back(
                pictures::part(strip_, {cell_.width * static_cast<float>(i), 0, cell_.width, cell_.height}));
    }
    fit();
}

void DigitLabel::setText(std::string_view text) {
    if (text == text_) return;
    text_ = text;
    fit();
}

void DigitLabel::fit() {
    shown_.clear();
    for (std::string_view rest = text_; !rest.empty();) {
        // Taking a character also shortens `rest`, which is what ends the loop.
        size_t place = characters_.find(utf8::next(rest));
        shown_.push_back(place == std::u32string::npos ? -1 : static_cast<int>(place));
    }
    // Gaps count too: with the default characters "12:5" becomes 1, 2, -1, 5 and is four cells
    // wide.
    setSize({cell_.width * static_cast<float>(shown_.size()), cell_.height});
}

void DigitLabel::draw(Canvas& canvas, const Transform& toWorld, float opacity) {
    Rect cell{0, 0, cell_.width, cell_.height};
    for (int glyph : shown_) {
        if (glyph >= 0)
            canvas.picture(*glyphs_[static_cast<size_t>(glyph)], cell, toWorld,
                           {.tint = tint(), .opacity = opacity, .grey = !isBright()});
        // Moves on after a gap as well, so that later characters keep their places.
        cell.x += cell_.width;
    }
}

Ref<Widget> DigitLabel::emptyClone() const { return make<DigitLabel>(); }

void DigitLabel::copyLook(const Widget& from) {
    Widget::copyLook(from);
    auto& other = static_cast<const DigitLabel&>(from);
    strip_ = other.strip_;
    glyphs_ = other.glyphs_;
    characters_ = other.characters_;
    text_ = other.text_;
    shown_ = other.shown_;
    cell_ = other.cell_;
}

}  // namespace engine
