// What units do: act, walk, fall.
#include "battle/FlightArmy.h"

#include <cmath>

#include "battle/FlightLogic.h"
#include "core/GameApi.h"
#include "core/GamePlayer.h"
#include "engine/audio/Audio.h"
#include "engine/base/Log.h"
#include "engine/base/Random.h"
#include "engine/graphics/Progress.h"
#include "engine/scene/Action.h"

using namespace engine;

namespace {

// Indexed by FlightArmyAct, so the order must follow the enum: ACT_RUN (1) is "Run", ACT_SKILL (5)
// is "SkillAttrack". ACT_NONE is -1 and has no entry.
constexpr const char* movements[] = {"Waiting",      "Run",          "Attrack",    "BeAttrack", "Deal",
                                     "SkillAttrack", "Cheer_Before", "Cheer_Over", "Cheer_Rand"};
constexpr float genericScale = 1.3f;
constexpr int lowestPace = 10;  // percent: who is slowed down still moves
constexpr float lastPace = 4;   // who has lost all falls at the end of the round, which then comes soon

constexpr float toppling = 0.5f;  // until the piece hits the board
constexpr int underfoot = 99;     // below all who stand

// Lies for a while, then fades away.
void layDown(Figure* figure) {
    // Drops the pace of the last act, so that the fall keeps time with toppling. The two sequences
    // run side by side: at 0.5 seconds the piece sinks below the others, after 5 it fades for one
    // second and is hidden.
    figure->setSpeed(1);
    figure->play("Deal", Loop::once);
    figure->run(sequence({delay(toppling), call([](Node* fallen) { fallen->setZ(underfoot); })}));
    figure->run(sequence({delay(5), fadeOut(1), hide()}));
}

Node* shadowOf(const Figure* figure) {
    // The shadow may carry any of these tags; callers must expect null.
    for (int tag : {2000, 2001, 2002, 2003}) {
        if (Node* shadow = figure->childWithTag(tag)) return shadow;
    }
    return nullptr;
}

}  // namespace

// random(1, 5) gives 1 to 4. An empty range returns low without drawing a number.
int random(int low, int high) { return high > low ? randomOn(low, high - 1) : low; }

void playBattleSound(const char* file) {
    if (GamePlayer::GetPlayer()->m_bSoundOn) audio::playEffect(file);
}

// ---- Acts

void FlightArmy::setArmyAct(FlightArmyAct act) {
    // Only die() makes a unit dying, and it sets act_ itself.
    if (act == ACT_DYING || kind_ == ARMY_PHANTOM) return;
    // The dead take a new act only during armyRevive. For the living a repeated act is ignored, so
    // its animation does not start over.
    if (act_ == ACT_DYING ? !reviving_ : act_ == act) return;
    act_ = act;
    LOG_DEBUG("================%d====================", act);
    // Nobody moves in step.
    playAct(main_, 4);
    // The skill belongs to the general; the soldiers go on with what they were doing.
    if (act == ACT_SKILL) return;
    // Soldiers fall in the order of their index, so those from fallen_ on are standing. At 5 or 6
    // the loop does nothing.
    for (size_t i = static_cast<size_t>(fallen_); i < squad; ++i) playAct(soldiers_[i], 9);
}

void FlightArmy::playAct(Figure* figure, int latestStart) {
    // Lost units rush through their act, attackers follow their attack speed, everyone else plays
    // at normal speed. The start frame is drawn from 1 to latestStart.
    figure->setSpeed(!isAlive() ? lastPace : act_ == ACT_ATTACK ? pace() : 1);
    figure->play(movements[act_], Loop::forever);
    figure->jumpTo(random(1, latestStart + 1));
}

// 150 percent gives 1.5; 5 percent is lifted to 0.1.
float FlightArmy::pace() const { return static_cast<float>(std::max(stats.attackSpeed, lowestPace)) / 100; }

void FlightArmy::updatePace() {
    if (act_ != ACT_ATTACK || !isAlive()) return;  // the next act sets it
    main_->setSpeed(pace());
    for (size_t i = static_cast<size_t>(fallen_); i < squad; ++i) soldiers_[i]->setSpeed(pace());
}

void FlightArmy::pauseAnimations() {
    if (kind_ == ARMY_PHANTOM) return;
    main_->pause();
    for (const auto& figure : soldiers_) figure->pause();
}

void FlightArmy::resumeAnimations() {
    if (kind_ == ARMY_PHANTOM) return;
    main_->resume();
    for (const auto& figure : soldiers_) figure->resume();
}

// ---- Places

float FlightArmy::getArmyAistance(const FlightArmy* other) const {
    // Measured between the places where units fight. Stepping aside to be seen changes no range.
    const double x = place_.x - other->place_.x, y = place_.y - other->place_.y;
    return static_cast<float>(std::sqrt(x * x + y * y));
}

bool FlightArmy::isArmyCanAttrack(const FlightArmy* target) const {
    return target->isAlive() && getArmyAistance(target) <= static_cast<float>(stats.attackRange);
}

void FlightArmy::moveArmyCp(Vec2 offset) {
    if (act_ == ACT_SKILL || battle_->isSkillShowing()) return;
    place_ = place_ + offset;
    placeFigures();
}

void FlightArmy::stepAside(Vec2 way) {
    // Steps add up, so one is undone by the opposite step.
    aside_ = aside_ + way;
    placeFigures();
}

void FlightArmy::arrive() {
    stepAside({isFriend() ? -120.f : 120.f, 0});
    main_->run(fadeIn(0.4f));
    for (const auto& figure : soldiers_) figure->run(fadeIn(0.4f));
}

void FlightArmy::placeFigures() {
    if (act_ == ACT_DYING) return;  // the dead follow their enemies, but their pieces lie where they fell
    const Vec2 seen = place_ + aside_;
    main_->setPosition(seen);
    if (kind_ == ARMY_PHANTOM) return;
    for (size_t i = static_cast<size_t>(fallen_); i < squad; ++i)
        soldiers_[i]->setPosition(seen + soldierPlaces_[i]);
}

void FlightArmy::moveToArmy(const FlightArmy* target, float seconds) {
    // moveArmyCp makes the same test, but here it also keeps the unit from turning or starting to
    // run on the spot.
    if (act_ == ACT_SKILL || battle_->isSkillShowing()) return;
    // The step is split along the line to the target, and the signs point it there. With 100
    // points a second, 0.1 seconds and a target 30 to the left and 40 lower, the unit moves by -6
    // and -8.
    const double step = static_cast<double>(seconds * static_cast<float>(stats.moveSpeed));
    const Vec2 way = place_ - target->place_;
    const double angle = std::atan2(way.y, way.x);
    const float x = way.x > 0 ? -1.f : 1.f, y = way.y > 0 ? -1.f : 1.f;
    face(ownArt_ ? x : genericScale * x, x);
    facing_ = genericScale * x;
    if (act_ != ACT_RUN) setArmyAct(ACT_RUN);
    moveArmyCp({x * static_cast<float>(std::abs(step * std::cos(angle))),
                y * static_cast<float>(std::abs(step * std::sin(angle)))});
}

void FlightArmy::attrackToArmy(const FlightArmy* target) {
    // Comes before the returns, so the target changes even while a skill is running.
    setTarget(target);
    if (act_ == ACT_DYING || act_ == ACT_SKILL) return;
    if (act_ == ACT_ATTACK && attackedSlot_ == target->slot()) return;
    attackedSlot_ = target->slot();

    const float direction = place_.x > target->place_.x ? -1.f : 1.f;
    float scale = genericScale * direction;
    const bool looksAway = main_->scaleX() == target->main_->scaleX();
    // An enemy that outranges its target and has the same scale is set against the target's scale,
    // wherever it stands: if both are at 1.3, it gets -1.3. Units with their own art go by
    // position after all.
    if (!isFriend() && looksAway && stats.attackRange > target->stats.attackRange)
        scale = -target->main_->scaleX();
    if (ownArt_) scale = direction;
    // A 0 leaves the soldiers as they are, for when the general keeps its last scale.
    face(scale, facing_ == scale ? 0 : direction);
    facing_ = scale;
    setArmyAct(ACT_ATTACK);
}

void FlightArmy::face(float generalScale, float soldierScale) {
    if (act_ == ACT_DYING) return;
    if (main_->scaleX() != generalScale) {
        main_->setScale(generalScale, main_->scaleY());
        // Life and icons must not be mirrored along with the general.
        turnOverhead();
    }
    if (soldierScale == 0 || kind_ == ARMY_PHANTOM) return;
    for (size_t i = static_cast<size_t>(fallen_); i < squad; ++i) {
        if (soldiers_[i]->scaleX() != soldierScale)
            soldiers_[i]->setScale(soldierScale, soldiers_[i]->scaleY());
    }
}

FlightArmy* FlightArmy::target() const { return battle_->getArmyByPosId(targetSlot_); }

void FlightArmy::HitDown() {
    if (act_ == ACT_DYING) return;  // lies already
    constexpr float way = 250, edge = 1111;
    setArmyAct(ACT_WAITING);
    // Must come before the two resets, or a sway or fade still running would overwrite them.
    main_->stopActions();
    lean(0);                 // it may just have reeled
    main_->setOpacity(255);  // or arrived
    // From 861 on the push would reach the edge, so the unit stays where it is.
    if (place_.x + way >= edge) return;
    main_->run(custom(0.1f, [this, moved = 0.f](Node&, float progress) mutable {
        const float now = way * progress;
        // Adds only what is new since the last frame: 100 at progress 0.4, then 150 more by the
        // end. Other moves made meanwhile are kept.
        place_.x += now - std::exchange(moved, now);
        placeFigures();
    }));
}

void FlightArmy::reel(float degrees, float after) {
    const float back = isFriend() ? -degrees : degrees;
    auto sway = custom(0.36f, [this, back](Node&, float progress) {
        // Thrown back at once; then it sways until it stands.
        constexpr float farthest = 0.12f;
        const float rest = (progress - farthest) / (1 - farthest);
        // Up to 0.12 the angle grows to its full size, then it swings with shrinking width. At
        // progress 0.56 rest is 0.5 and the unit leans about 35 percent to the other side; at 1 it
        // is upright.
        lean(back * (rest < 0 ? progress / farthest : (1 - rest) * std::cos(rest * 4.7f)));
    });
    main_->run(sequence({delay(after), std::move(sway)}));
}

// Its life stays level.
void FlightArmy::lean(float degrees) {
    main_->setRotation(degrees);
    // Turns against the general. A mirrored general reverses the sense of rotation, hence the
    // sign.
    overhead_->setRotation(main_->scaleX() < 0 ? degrees : -degrees);
}

// ---- Falling

void FlightArmy::hurt(int soldiers) { stats.soldiers = std::max(stats.soldiers - soldiers, 0); }

void FlightArmy::armyDealAct() {
    // Above squad the end has been dealt with already, and must not run twice.
    if (act_ == ACT_DYING || fallen_ > squad) return;
    const long long lost = stats.maxSoldiers - stats.soldiers;
    // Life counts in sixths, one for each soldier and the last for the general. With 700 of 1200
    // left, 500 * 6 / 1200 gives 2 fallen. The clamp holds it at 5 when all is lost; a healed unit
    // gets a smaller number and soldiers rise again.
    const int nowFallen =
        stats.maxSoldiers > 0
            ? static_cast<int>(std::clamp<long long>(lost * 6 / stats.maxSoldiers, 0, squad))
            : 0;
    if (kind_ != ARMY_PHANTOM) {
        // Both loops compare with the old fallen_, so it may change only after them.
        for (int i = fallen_; i < nowFallen; ++i) letFall(i);
        for (int i = nowFallen; i < fallen_; ++i) letRise(i);
    }
    if (nowFallen > fallen_) {
        const bool isLow = randomOn(1, 2) == 1;  // drawn also when nobody hears it: battles must repeat
        playBattleSound(isLow ? "sounds/GethitSound.mp3" : "sounds/GethitSound-2.mp3");
    }
    if (nowFallen != fallen_) battle_->forgetOrder();
    fallen_ = nowFallen;
    if (isAlive()) return;
    // A phantom has no soldiers and no fall: it fades, and 6 marks it as done.
    if (kind_ == ARMY_PHANTOM) {
        main_->run(sequence({delay(1), fadeOut(0.5f), hide()}));
        fallen_ = squad + 1;
        return;
    }
    die();
}

void FlightArmy::letFall(int soldier) {
    Figure* figure = soldierFigure(soldier);
    layDown(figure);
    if (Node* shadow = shadowOf(figure)) shadow->setVisible(false);
}

void FlightArmy::letRise(int soldier) {
    Figure* figure = soldierFigure(soldier);
    // Otherwise the fading and hiding begun by layDown would go on and take the risen soldier
    // away.
    figure->stopActions();
    // placeFigures has passed over the fallen, so the soldier must be brought back to the
    // general's side and direction.
    figure->setPosition(main_->position() + soldierPlaces_[static_cast<size_t>(soldier)]);
    figure->setScale(main_->scaleX() < 0 ? -1 : 1, 1);
    figure->setVisible(true);
    figure->run(fadeIn(0.3f));
    if (Node* shadow = shadowOf(figure)) shadow->setVisible(true);
    playAct(figure, 9);
}

void FlightArmy::die() {
    // Set directly, since setArmyAct refuses this act. From here on placeFigures and face leave
    // the pieces alone.
    act_ = ACT_DYING;
    battle_->forgetOrder();
    layDown(main_);
    main_->run(sequence({delay(toppling), call([](Node*) { playBattleSound("sounds/SealSound.mp3"); })}));
    if (Node* effect = main_->childWithTag(1002)) {
        effect->removeFromParent();
        battle_->deleteArmyBuff(2);
    }
    buffIcons_->setVisible(false);
    if (Node* shadow = shadowOf(main_)) {
        if (ownArt_) {
            shadow->run(sequence({delay(1), fadeOut(1), hide()}));
        } else {
            shadow->setVisible(false);
        }
    }
    fallen_ = squad + 1;
}

void FlightArmy::armyRevive(float percent) {
    // Lets setArmyAct leave ACT_DYING further down.
    reviving_ = true;
    // place_ may have moved on while the figure lay still; the fight resumes where the figure is
    // seen.
    place_ = main_->position() - aside_;
    const int gained = static_cast<int>(static_cast<float>(stats.maxSoldiers) * (percent / 100));
    stats.soldiers += gained;
    // A total above the maximum ends one below it: 800 of 1000 plus 50 percent is 1300 and becomes
    // 999. The number shown is still the 500 gained.
    if (stats.soldiers > stats.maxSoldiers) stats.soldiers = stats.maxSoldiers - 1;
    FlightLogic::showNumber(this, gained, 0, 0, true, false);
    main_->stopActions();
    lean(0);  // it may just have reeled
    main_->setVisible(true);
    main_->setOpacity(255);
    buffIcons_->setVisible(true);
    if (Node* shadow = shadowOf(main_)) {
        shadow->stopActions();
        shadow->setVisible(true);
        shadow->run(fadeIn(1));
    }
    // Must be 0 before setArmyAct, so that the act reaches all five soldiers. letRise then plays
    // whatever act_ holds, which is why the run is set before it.
    fallen_ = 0;
    setArmyAct(ACT_RUN);
    for (int i = 0; i < squad && kind_ != ARMY_PHANTOM; ++i) letRise(i);
    battle_->forgetOrder();
    progressBloorAction();
    reviving_ = false;
}

void FlightArmy::progressBloorAction() {
    if (!isAlive() && act_ != ACT_DYING) main_->setSpeed(lastPace);
    const float percent = percentOf(stats.soldiers, stats.maxSoldiers, 0);
    for (Node* part : {static_cast<Node*>(bar_), static_cast<Node*>(barBackground_)}) {
        // Ends the fade of an earlier blow, so that the bar is fully visible for a second after
        // the latest one.
        part->stopActions();
        part->setOpacity(255);
        part->run(sequence({delay(1), fadeOut(0.2f)}));
    }
    // Has to follow the loop, whose stopActions would cancel it.
    bar_->run(progressTo(0.5f, percent));
}
