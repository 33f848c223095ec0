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
    Lines(int width, int fontSize, Color plain)
        : halvesPerLine_(width > 0 && fontSize > 0 ? std::max(2, width / fontSize * 2) : 0),
          size_(static_cast<float>(fontSize)),
          plain_(plain) {}

    void add(const AnalyzeTextStruct& segment) {
        color_ = {segment.r, segment.g, segment.b, 255};
        if (color_ == Color{}) color_ = plain_;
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
        Size size{width_, static_cast<float>(lines_) * size_};
        parent.setSize(size);
        for (const auto& [label, position] : labels_) {
            label->setPosition(position.x, size.height - position.y);
            parent.addChild(label);
        }
    }

  private:
    void place(std::string& piece) {
        if (piece.empty()) return;
        auto label = Label::create(piece, size_, color_);
        label->setAnchor({0, 1});
        labels_.push_back({label, {x_, static_cast<float>(lines_ - 1) * size_}});
        x_ += label->size().width;
        width_ = std::max(width_, x_);
        piece.clear();
    }
    void breakLine() {
        x_ = 0;
        used_ = 0;
        ++lines_;
    }

    std::vector<std::pair<Ref<Label>, Vec2>> labels_;  // y from the top down
    int halvesPerLine_, used_ = 0, lines_ = 1;
    float size_, x_ = 0, width_ = 0;
    Color plain_, color_;
};

}  // namespace

Ref<ColorLable> ColorLable::create(std::string_view text, int width, int fontSize) {
    auto label = make<ColorLable>();
    label->setStringValue(text, width, fontSize);
    return label;
}

ColorLable* ColorLable::replace(Widget* label, std::string_view text, int width, int fontSize) {
    if (!label || !label->parent()) return nullptr;
    auto words = make<ColorLable>();
    if (auto plain = dynamic_cast<Label*>(label)) words->plain_ = plain->style().color;
    words->setStringValue(text, width, fontSize);
    words->setName("ColorLable");
    words->setAnchor(label->anchor());
    words->setPosition(label->position());
    label->setVisible(false);
    label->parent()->addChild(words, label->z());
    return words;
}

ColorLable::ColorLable() { setAnchor({0, 1}); }

void ColorLable::setStringValue(std::string_view text, int width, int fontSize) {
    text_ = text;
    removeAllChildren();
    Lines lines(width, fontSize, plain_);
    for (const AnalyzeTextStruct& segment : GamePlayer::analyzeText(text)) lines.add(segment);
    lines.addTo(*this);
}
