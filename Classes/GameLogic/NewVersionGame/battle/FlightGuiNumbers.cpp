// The numbers that rise over units.
#include <algorithm>
#include <cmath>
#include <string>

#include "battle/FlightArmy.h"
#include "battle/FlightGui.h"
#include "battle/FlightLogic.h"
#include "core/GamePlayer.h"
#include "engine/anim/Figure.h"
#include "engine/graphics/Sprite.h"
#include "engine/scene/Action.h"
#include "engine/scene/Director.h"

using namespace engine;

namespace {

struct NumberStyle {
    const char *digits, *sign;
    float width, height;  // of a digit in the strip
    float scale;          // what happens all the time is smaller
};
constexpr NumberStyle loss{"ui/NewVersionUI/Common/new_zhandou_diaoxue_shuzi_text.png",
                           "ui/NewVersionUI/Common/new_zhandou_diaoxue_shuzi_jian.png", 25, 35, 0.8f};
constexpr NumberStyle skillLoss{"ui/NewVersionUI/Common/new_zhandou_baoji_shuzi.png",
                                "ui/NewVersionUI/Common/new_zhandou_baoji_jian.png", 30, 40, 0.9f};
constexpr NumberStyle gain{"ui/NewVersionUI/Common/new_zhandou_jiaxue_shuzi_text.png",
                           "ui/NewVersionUI/Common/new_zhandou_jiaxue_shuzi_jia.png", 25, 35, 1};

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

class RisingNumber : public Node {
  public:
    Rect area;  // that it fills once it has come to rest
    bool gaveWay = false;
};

// What stands in its area gives way upwards. More than two don't fit into the lane.
void makeRoom(const Node* layer, const RisingNumber* fresh) {
    const auto numbers = layer->children();
    for (const auto& child : numbers) {
        auto other = dynamic_cast<RisingNumber*>(child.get());
        if (!other || other == fresh || !other->area.intersects(fresh->area)) continue;
        if (other->gaveWay) {
            other->area = {};
            other->run(sequence({fadeOut(0.1f), removeSelf()}));
            continue;
        }
        const float up = fresh->area.top() - other->area.y;
        other->gaveWay = true;
        other->area.y += up;
        other->setPosition(other->position() + Vec2{0, up});  // at once: both can be read from the start
        makeRoom(layer, other);
    }
}

constexpr int belowTheFace = -1;  // the clock and the ruses stay readable

}  // namespace

float FlightGui::farthestBack(const FlightArmy* unit) const {
    constexpr float above = 55, below = 100;  // with the bar over its head
    constexpr float farthest = 150;           // beyond that nobody sees whose number it is
    const Vec2 place = placeOf(unit);
    float back = place.x;
    for (const auto& other : runningBattle()->armies()) {
        if (!other || !other->isStanding() || other->isFriend() != unit->isFriend()) continue;
        const Vec2 there = placeOf(other);
        if (there.y > place.y + above || there.y < place.y - below) continue;
        if (std::abs(there.x - place.x) > farthest) continue;
        back = unit->isFriend() ? std::min(back, there.x) : std::max(back, there.x);
    }
    return back;
}

void FlightGui::playHarmNum(FlightArmy* unit, int value, int crit, int miss, bool heal, bool skillStyle) {
    auto number = make<RisingNumber>();
    float width = 0, scale = loss.scale;
    if (miss != 0) {
        number->addChild(Sprite::create("ui/NewVersionUI/FlightScene/Common/new_zhandou_miss_text.png"));
    } else {
        const NumberStyle& style = heal ? gain : skillStyle ? skillLoss : loss;
        width = addGlyphs(number, style, std::to_string(std::max(value, 0)));
        scale = crit == 1 ? style.scale * 1.4f : style.scale;
    }
    const Vec2 place = placeOf(unit);
    // Behind it and whoever stands in the way; the enemy and the neighbours stay in view.
    constexpr float beside = 62;
    const float back = farthestBack(unit);
    const float left = unit->isFriend() ? back - beside - width * scale : back + beside + 20;
    constexpr float edge = 20;
    number->setPosition(std::max(edge, std::min(left, 1280 - width * scale)), place.y + 8);
    constexpr float height = 44;
    number->area = {number->position().x, number->position().y, width * scale, height * scale};
    makeRoom(ui(), number);
    number->setScale(scale * 1.3f);
    number->run(scaleTo(0.12f, scale));
    number->run(moveBy(0.2f, {0, 20}));
    number->run(sequence({delay(0.4f), fadeOut(0.4f), delay(0.2f), removeSelf()}));
    ui()->addChild(number, belowTheFace);
}
