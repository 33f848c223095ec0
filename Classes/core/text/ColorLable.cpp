#include "core/text/ColorLable.h"

#include <algorithm>

#include "core/GamePlayer.h"
#include "core/text/AnalyzeText.h"
#include "engine/base/Utf8.h"
#include "engine/ui/Label.h"

using namespace engine;

namespace {

// Cuts segments into pieces that each stand on one line.
class Lines {
  public:
    explicit Lines(const TextStyle& style) : style_(style) {
        const int width = static_cast<int>(style.width), fontSize = static_cast<int>(style.size);
        if (width > 0 && fontSize > 0) halvesPerLine_ = std::max(2, width / fontSize * 2);
    }

    void add(const AnalyzeTextStruct& segment) {
        color_ = segment.plain ? style_.color : Color{segment.r, segment.g, segment.b, 255};
        std::string piece;
        for (const std::string& character : utf8::split(segment.str)) {
            if (character == "\n") {
                place(piece);
                breakLine();
                continue;
            }
            int halves = character.size() == 1 ? 1 : 2;
            if (halvesPerLine_ && used_ > 0 && used_ + halves > halvesPerLine_) {
                place(piece);
                breakLine();
            }
            piece += character;
            used_ += halves;
        }
        place(piece);
    }

    void addTo(Widget& parent) const {
        const float width = std::ranges::max(widths_);
        const Size size{width, static_cast<float>(widths_.size()) * style_.lineHeight};
        parent.setSize(size);
        for (const auto& [label, x, line] : labels_) {
            const float shift = style_.align == Align::centre ? (width - widths_[line]) / 2 : 0;
            label->setPosition(x + shift, size.height - static_cast<float>(line) * style_.lineHeight);
            parent.addChild(label);
        }
    }

  private:
    struct Piece {
        Ref<Label> label;
        float x;
        size_t line;
    };

    void place(std::string& piece) {
        if (piece.empty()) return;
        auto label = Label::create(piece, style_.size, color_);
        label->setAnchor({0, 1});
        labels_.push_back({label, widths_.back(), widths_.size() - 1});
        widths_.back() += label->size().width;
        piece.clear();
    }
    void breakLine() {
        used_ = 0;
        widths_.push_back(0);
    }

    TextStyle style_;
    std::vector<Piece> labels_;
    std::vector<float> widths_{0};  // of the lines
    int halvesPerLine_ = 0, used_ = 0;
    Color color_;
};

}  // namespace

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
    text_ = text;
    removeAllChildren();
    Lines lines(style);
    for (const AnalyzeTextStruct& segment : GamePlayer::analyzeText(text)) lines.add(segment);
    lines.addTo(*this);
}

void ColorLable::setText(std::string_view text) {
    text_ = text;
    removeAllChildren();
    auto label = Label::create(text);
    label->setAnchor({0, 0.5f});
    addChild(label);
}

void ColorLable::replace(Widget* place, std::string_view text, int width, int fontSize) {
    auto label = dynamic_cast<Label*>(place);
    if (!label || !label->parent()) return;
    auto shown = dynamic_cast<ColorLable*>(label->parent()->child("ColorLable"));
    if (!shown || shown->position() != label->position()) {
        auto created = make<ColorLable>();
        created->setName("ColorLable");
        created->setAnchor(label->anchor());
        created->setPosition(label->position());
        label->parent()->addChild(created, label->z());
        label->setVisible(false);
        shown = created;
    }
    TextStyle style = label->style();
    if (width > 0) style.width = static_cast<float>(width);
    if (fontSize > 0) style.size = static_cast<float>(fontSize);
    if (style.lineHeight == 0) style.lineHeight = style.size * 1.3f;
    shown->show(text, style);
}
