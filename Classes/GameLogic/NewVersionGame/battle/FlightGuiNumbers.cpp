// The numbers that rise over units.
#include <algorithm>
#include <cmath>
#include <string>

#include "engine/anim/Figure.h"
#include "engine/graphics/Sprite.h"
#include "engine/scene/Action.h"
#include "engine/scene/Director.h"
#include "FlightArmy.h"
#include "FlightGui.h"

using namespace engine;

namespace {

struct NumberStyle {
    const char *digits, *sign;
    float width, height;  // of a digit in the strip
};
constexpr NumberStyle loss{"ui/NewVersionUI/Common/new_zhandou_diaoxue_shuzi_text.png",
                           "ui/NewVersionUI/Common/new_zhandou_diaoxue_shuzi_jian.png", 25, 35};
constexpr NumberStyle skillLoss{"ui/NewVersionUI/Common/new_zhandou_baoji_shuzi.png",
                                "ui/NewVersionUI/Common/new_zhandou_baoji_jian.png", 30, 40};
constexpr NumberStyle gain{"ui/NewVersionUI/Common/new_zhandou_jiaxue_shuzi_text.png",
                           "ui/NewVersionUI/Common/new_zhandou_jiaxue_shuzi_jia.png", 25, 35};

// Returns how wide it is. Every second digit stands higher.
float addGlyphs(Node* number, const NumberStyle& style, const std::string& digits) {
    const float advance = style.height;
    number->addChild(Sprite::create(style.sign));
    for (size_t i = 0; i < digits.size(); ++i) {
        auto glyph = Sprite::create(style.digits);
        glyph->setPart({static_cast<float>(digits[i] - '0') * style.width, 0, style.width, style.height});
        glyph->setPosition(static_cast<float>(i + 1) * advance, i % 2 == 1 ? std::floor(advance / 4) : 0);
        number->addChild(glyph);
    }
    return static_cast<float>(digits.size() + 1) * advance;
}

constexpr int belowTheFace = -1;  // the clock and the ruses stay readable

}  // namespace

void FlightGui::playHarmNum(FlightArmy* unit, int value, int crit, int miss, bool heal, bool skillStyle) {
    auto number = Node::create();
    float width = 0;
    if (miss != 0) {
        number->addChild(Sprite::create("ui/NewVersionUI/FlightScene/Common/new_zhandou_miss_text.png"));
    } else {
        const NumberStyle& style = heal ? gain : skillStyle ? skillLoss : loss;
        width = addGlyphs(number, style, std::to_string(std::max(value, 0)));
        if (crit == 1) number->setScale(1.4f);
    }
    const Vec2 place = placeOf(unit);
    // Behind it, where its lane is free; the enemy and the neighbours stay in view.
    constexpr float beside = 62;
    const float side = width * number->scaleX();
    number->setPosition(unit->isFriend() ? place.x - beside - side : place.x + beside + 20, place.y + 8);
    // The one before makes room. More than two don't fit into the lane.
    constexpr int before = 100;
    number->setTag(unit->slot() + 1);
    for (const auto& other : ui()->children()) {
        if (other->tag() == number->tag() + before) {
            other->run(sequence({fadeOut(0.1f), removeSelf()}));
        } else if (other->tag() == number->tag()) {
            other->run(moveBy(0.1f, {0, 40 * number->scaleY()}));
            other->setTag(number->tag() + before);
        }
    }
    number->run(moveBy(0.2f, {0, 20}));
    number->run(sequence({delay(0.4f), fadeOut(0.4f), delay(0.2f), removeSelf()}));
    ui()->addChild(number, belowTheFace);
}
