// The course of a battle, from the march-in to the outcome.
#include "battle/FlightLogic.h"

#include <cmath>

#include "battle/FlightMSG.h"
#include "battle/FlightScene.h"
#include "core/GamePlayer.h"
#include "engine/base/Log.h"
#include "engine/scene/Director.h"
#include "generals/RuseSkills.h"
#include "vo/KqVRoleSkill.pb.h"

using namespace engine;

namespace {

constexpr float stepSeconds = 1 / 60.f;
constexpr int timeLimit = 90;
constexpr float ownLine = 300, enemyLine = 980;  // where the march-in ends
constexpr int lowestFigure = 100;

int mode() { return FlightMSG::getFlightMSGIndance()->battleMode; }

}  // namespace

FlightLogic::FlightLogic() : Screen("FlightLogic") {}

void FlightLogic::entered() {
    Screen::entered();
    armature_.loadRuseSkills();
    const FlightMSG* setup = FlightMSG::getFlightMSGIndance();
    switch (mode()) {
        case BATTLE_ARENA:
        case BATTLE_DUEL:
        case BATTLE_TOWER: armies_ = FlightArmy::PvPFlight(this, setup->generals()); break;
        case BATTLE_OPENING: armies_ = FlightArmy::GuildBossFlight(this, setup->monsters()); break;
        default: armies_ = FlightArmy::PvEFlight(this, setup->generals(), setup->monsters());
    }
    // The armies have to be in place by now, since this sets every unit running.
    armyAppearan();
    startUpdate();
}

void FlightLogic::closed() {
    LOG_DEBUG("FlightLogic leaves");
    armies_ = {};
    // The list holds bare pointers to figures of the units released above, so it has to be emptied
    // with them.
    figures_.clear();
    Screen::closed();
}

// ---- Faces

BattleHud* FlightLogic::hud() { return findScreen<BattleHud>("FlightGui"); }
BattleDialogue* FlightLogic::dialogue() { return findScreen<BattleDialogue>("Flight_GuildBoss"); }

void FlightLogic::showNumber(FlightArmy* army, int value, int crit, int miss, bool heal, bool skillStyle) {
    if (BattleHud* numbers = hud()) numbers->playHarmNum(army, value, crit, miss, heal, skillStyle);
}

bool FlightLogic::isFlightDialogue() const {
    LOG_DEBUG("FlightLogic::isFlightDialogue");
    const BattleDialogue* talk = dialogue();
    return talk && talk->isSayDialogue();
}

void FlightLogic::goOnTalking() {
    // A line that is still open must not be skipped: the last one is the way out.
    BattleDialogue* talk = dialogue();
    if (talk && !talk->isSayDialogue()) talk->playSayIndex();
}

// ---- Frame by frame

void FlightLogic::update(float) {
    // No frames come while the application is in the background. A phone call must not lose a battle.
    const int now = GamePlayer::GameTime();
    // Gaps of up to a second are normal and add nothing. If the last frame came at 100 and this
    // one at 130, 29 seconds are given back. During a pause nothing is added here, because
    // startClock counts that time itself.
    if (state_ == FLIGHT_FIGHTING && pausedAt_ == 0) pausedFor_ += std::max(now - lastFrame_ - 1, 0);
    lastFrame_ = now;

    const BattleHud* face = hud();
    skillShowing_ = face && face->isSkillShowing();
    switch (state_) {
        case FLIGHT_MARCH_IN: marchIn(); break;
        // An open talk keeps the state here from frame to frame. started_ is set all the same, as
        // the march-in is over.
        case FLIGHT_READY:
            if (!isFlightDialogue()) armyFlight();
            started_ = true;
            break;
        case FLIGHT_FIGHTING: fight(); break;
        default: break;
    }
    if (state_ != FLIGHT_OVER) {
        makeRoom();
        updateZOrder();
    }
    // Arrows already in the air go on flying after the end.
    if (state_ == FLIGHT_FIGHTING || state_ == FLIGHT_OVER) {
        arrows_.updateFly(stepSeconds);
    }
}

void FlightLogic::marchIn() {
    const float pace = std::nextafter(3.f, 4.f);
    for (const auto& army : armies_) {
        if (!army || army->kind() == ARMY_PHANTOM) continue;
        const float x = army->place().x;
        // The first unit beyond its line ends the march for both armies at once, and those after
        // it in the list don't move in this frame. A unit exactly on its line takes one more step.
        if (army->isOwnSide() ? x > ownLine : x < enemyLine) return armyReady();
        army->moveArmyCp({army->isOwnSide() ? pace : -pace, 0});
    }
}

void FlightLogic::fight() {
    for (const auto& army : armies_) {
        if (!army || army->kind() == ARMY_PHANTOM) continue;
        if (army->isHeld()) {
            army->setArmyAct(ACT_WAITING);
            continue;
        }
        // The order of the checks gives each effect its meaning. A trapped unit can't walk but
        // still strikes whoever is within reach; a frightened one still walks up to its enemy but
        // doesn't strike.
        const FlightArmy* enemy = searchTarget(army);
        if (!enemy) {
            // No target means that the battle is decided, except for a confused unit, which just
            // waits. Leaving at once also keeps the time limit below from ending the same battle a
            // second time.
            if (!army->hasDeBuff(DEBUFF_CONFUSED)) return armyFlightEnd();
            army->setArmyAct(ACT_WAITING);
        } else if (!army->isArmyCanAttrack(enemy)) {
            if (army->hasDeBuff(DEBUFF_TRAPPED)) {
                army->setArmyAct(ACT_WAITING);
            } else {
                army->moveToArmy(enemy, stepSeconds);
            }
        } else if (army->hasDeBuff(DEBUFF_AFRAID)) {
            army->setArmyAct(ACT_WAITING);
        } else {
            // Reached only by a unit that is free to strike with its enemy in reach, so its skill
            // doesn't advance here while it walks or waits.
            army->skill.update(stepSeconds);
            army->attrackToArmy(enemy);
            // From now on the seals of the ruses answer to a tap.
            fightBegun_ = true;
        }
    }
    if (isTimeOver()) flightTimeEnd();
}

void FlightLogic::makeRoom() {
    // Many meet in one place. Everybody is shown in a lane of his own, with room behind him for what happens
    // to him, and the two sides as far apart as their squads reach: the armies stand in line along the river.
    constexpr float lane = 97, reach = 336, pace = 2.5f, top = 520, foot = 130;
    constexpr Vec2 farthest{130, 230};
    for (const auto& army : armies_) {
        if (!army || army->kind() == ARMY_PHANTOM || !army->isStanding()) continue;
        // aside is how far the unit is shown from the place it really has in the battle.
        const Vec2 place = army->getArmyCp(), aside = place - army->place();
        // A weak pull back to the real place: 100 aside gives a step of 1 a frame. The pushes
        // below work against it.
        Vec2 way = aside * -0.01f;
        for (const auto& other : armies_) {
            if (!other || other == army || other->kind() == ARMY_PHANTOM || !other->isStanding()) continue;
            const Vec2 gap = place - other->getArmyCp();
            const float apart = std::abs(gap.x), above = std::abs(gap.y);
            if (above >= lane) continue;
            if (army->isFriend() != other->isFriend()) {
                // Opponents in one lane push each other along x, harder the closer they are: 136
                // apart gives (336 - 136) / 40 = 5, which is later cut to the pace of 2.5.
                if (apart < reach) way.x += (gap.x > 0 ? 1.f : -1.f) * (reach - apart) / 40;
            } else {
                // At equal height the slot decides, so that of two units one goes up and the other
                // down. Otherwise both would be pushed the same way and stay together.
                const bool isAbove = gap.y != 0 ? gap.y > 0 : army->slot() < other->slot();
                way.y += (isAbove ? 1.f : -1.f) * (lane - above) / 8;
            }
        }
        const auto limited = [=](float step, float now, float most) {
            // The step is first cut to the pace, then to what is left of the allowed distance. At
            // 129 aside with a limit of 130, a step of 2.5 becomes 1.
            return std::clamp(std::clamp(step, -pace, pace), -most - now, most - now);
        };
        way = Vec2{limited(way.x, aside.x, farthest.x), limited(way.y, aside.y, farthest.y)};
        // The height stays between 130 and 520. A unit already outside isn't pulled in with a
        // jump: the bound widens to where it is, so at 560 it can come down but not climb higher.
        way.y = std::clamp(place.y + way.y, std::min(foot, place.y), std::max(top, place.y)) - place.y;
        // Tiny steps are dropped, so units whose pushes nearly balance stand still.
        if (std::abs(way.x) > 0.05f || std::abs(way.y) > 0.05f) army->stepAside(way);
    }
}

void FlightLogic::updateZOrder() {
    if (GamePlayer::GetPlayer()->GetRegisterLayer("FlightSkillLayer")) return;
    // The list is rebuilt only when empty. Whoever changes which figures stand has to clear it, as
    // setArmy and forgetOrder do, or the old figures stay in the order.
    if (figures_.empty()) {
        for (const auto& army : armies_) {
            if (!army || army->kind() == ARMY_PHANTOM) continue;
            if (army->act() != ACT_DYING) figures_.push_back(army->mainFigure());
            // The fallen soldiers have the lowest indices: with two fallen, the list takes
            // soldiers from index 2 on.
            for (int i = army->fallenSoldiers(); i < FlightArmy::squad; ++i) {
                figures_.push_back(army->soldierFigure(i));
            }
        }
    }
    // Who stands lower is nearer. The order of the frame before is nearly right, so each moves but a few
    // places.
    for (size_t i = 1; i < figures_.size(); ++i) {
        Figure* figure = figures_[i];
        const float y = figure->Node::position().y;
        size_t place = i;
        for (; place > 0 && figures_[place - 1]->Node::position().y < y; --place) {
            figures_[place] = figures_[place - 1];
        }
        figures_[place] = figure;
    }
    int z = lowestFigure;
    for (Figure* figure : figures_) {
        if (figure->z() != z) figure->setZ(z);
        ++z;
    }
}

// ---- States

void FlightLogic::armyAppearan() {
    state_ = FLIGHT_MARCH_IN;
    for (const auto& army : armies_) {
        if (army) army->setArmyAct(ACT_RUN);
    }
}

void FlightLogic::armyReady() {
    state_ = FLIGHT_READY;
    // Other battles go straight on: the next update finds no talk and starts the fight. In the
    // first battle the dialogue opened below holds it back.
    if (mode() != BATTLE_OPENING) return;
    for (const auto& army : armies_) {
        if (army) army->setArmyAct(ACT_CHEER);
    }
    if (auto scene = findScreen<FlightScene>()) scene->addGuildBossDialogue();
}

void FlightLogic::armyFlight() {
    state_ = FLIGHT_FIGHTING;
    for (const auto& army : armies_) {
        if (army) army->setArmyAct(ACT_RUN);
    }
    // The clock starts here, so neither the march-in nor the talk costs time. A startTime_ of 0
    // stands for a fight that has not begun.
    startTime_ = lastFrame_ = GamePlayer::GameTime();
}

bool FlightLogic::isTimeOver() const {
    // With a start at 1000 and 10 seconds of pause, the sum at 1100 is -90 and the fight goes on;
    // at 1101 it is -91 and the time is over.
    return startTime_ != 0 && pausedAt_ == 0 && startTime_ + pausedFor_ - GamePlayer::GameTime() < -timeLimit;
}

int FlightLogic::timeLeft() const {
    // With a start at 1000 and 10 seconds of pause, 60 seconds are left at 1040.
    return startTime_ == 0 ? timeLimit : startTime_ + pausedFor_ - GamePlayer::GameTime() + timeLimit;
}

// ---- Pause

void FlightLogic::puaseFlight() {
    stopClock();
    director::pause();
    GamePlayer::GetPlayer()->m_bBattlePaused = true;
}

void FlightLogic::resumeFlight() {
    director::resume();
    GamePlayer::GetPlayer()->m_bBattlePaused = false;
    // Outside the fight there is no running clock to give the time back to. pausedAt_ is still
    // cleared below, as isTimeOver stays false while it is set.
    if (state_ == FLIGHT_FIGHTING) startClock();
    pausedAt_ = 0;
}

void FlightLogic::stopClock() { pausedAt_ = GamePlayer::GameTime(); }
// Needs a stopClock before it: with pausedAt_ at 0, the whole reading of the clock would be added
// as a pause. Renewing lastFrame_ keeps update from counting the same gap again.
void FlightLogic::startClock() {
    lastFrame_ = GamePlayer::GameTime();
    pausedFor_ += lastFrame_ - std::exchange(pausedAt_, 0);
}

void FlightLogic::puaseOtherArmyAni() {
    for (const auto& army : armies_) {
        if (army) army->pauseAnimations();
    }
}

void FlightLogic::resumeOtherArmyAni() {
    for (const auto& army : armies_) {
        if (army) army->resumeAnimations();
    }
}

// ---- End

void FlightLogic::halt(FlightArmyAct act) {
    state_ = FLIGHT_OVER;
    for (const auto& army : armies_) {
        if (army && army->isAlive()) army->setArmyAct(act);
    }
}

// The units wait for 1.5 seconds before the survivors cheer, but the result goes out at once. It
// is kept in result_ so that ResendResult can hand it over again. The first battle has no result;
// its talk goes on after the cheer instead.
void FlightLogic::armyFlightEnd() {
    halt(ACT_WAITING);
    after("end", 1.5f, [this] { armyFlightEndCallBack(); });
    if (mode() == BATTLE_OPENING) return;
    result_ = doCountFMsg();
    FlightMSG::getFlightMSGIndance()->CheckFlightResult(result_);
}

void FlightLogic::armyFlightEndCallBack() {
    halt(ACT_CHEER);
    if (mode() == BATTLE_OPENING) goOnTalking();
}

void FlightLogic::flightTimeEnd() {
    // The first battle ends like any other: only its talk leads out of it.
    if (mode() == BATTLE_OPENING) return armyFlightEnd();
    loseWith(ACT_WAITING);
}

void FlightLogic::flightInterrupt() {
    if (state_ != FLIGHT_OVER) loseWith(ACT_CHEER);  // else the result is on its way
}

void FlightLogic::loseWith(FlightArmyAct act) {
    halt(act);
    result_ = doCountFMsg();
    // doCountFMsg sees a win as soon as one of the player's generals lives, even with enemies
    // standing. So victory and stars are overruled here, while the counted losses remain.
    result_.set_win(false);
    result_.set_fightstar(0);
    FlightMSG::getFlightMSGIndance()->CheckFlightResult(result_);
}

void FlightLogic::exitFlight() {
    halt(ACT_WAITING);
    result_ = doCountFMsg();
    result_.set_win(false);
    // Unlike loseWith, this doesn't pass the result to CheckFlightResult.
    stopUpdate();
}

void FlightLogic::ResendResult() {
    // An open result screen means that the server has answered.
    if (state_ != FLIGHT_OVER || GamePlayer::GetPlayer()->GetRegisterLayer("FlightEnd")) return;
    if (mode() == BATTLE_OPENING) return goOnTalking();
    isResent_ = true;
    FlightMSG::getFlightMSGIndance()->CheckFlightResult(result_);
}

VFightMsg FlightLogic::doCountFMsg() const {
    VFightMsg result;
    const bool isTower = mode() == BATTLE_TOWER;
    // A unit that started with 600 of 1000 soldiers and has 450 left has lost 150 in these modes,
    // counted from the start, but 550 in the others, counted from the maximum.
    const bool lossesFromStart = isTower || mode() == BATTLE_GUILD || mode() == BATTLE_WORLD_BOSS;
    const int generals = getSelfGenCount();
    int deaths = 0;
    bool win = false;
    for (const auto& army : armies_) {
        // Phantom and reinforcement appear in neither list, and the fall of the reinforcement
        // isn't counted as a death.
        if (!army || army->kind() == ARMY_PHANTOM || army->kind() == ARMY_REINFORCEMENT) continue;
        const int soldiers = army->stats.soldiers;
        if (army->isOwnSide()) {
            if (isTower) {
                VPosInfo* info = result.add_myinfo();
                info->set_pos(static_cast<EGeneralBattlePos>(army->slot() + 1));
                info->set_genid(army->unitId());
                info->set_losesoldiernum(army->startSoldiers() - soldiers);
                info->set_cursoldiernum(soldiers);
                info->set_currage(army->stats.rage);
            }
            if (soldiers < 1) {
                ++deaths;
            } else if (deaths < generals) {
                win = true;
            }
            continue;
        }
        VPosInfo* info = result.add_enemyinfo();
        // Positions count from 1 on each side: slot 0 of the player's side becomes 1 above, and
        // slot 5 becomes 1 here.
        info->set_pos(static_cast<EGeneralBattlePos>(army->slot() - 4));
        info->set_genid(army->unitId());
        info->set_losesoldiernum((lossesFromStart ? army->startSoldiers() : army->stats.maxSoldiers) -
                                 soldiers);
        info->set_cursoldiernum(soldiers);
    }
    // Also when only the reinforcement is left.
    const FlightArmy* rescue = getArmyByPosId(rescueSlot);
    // The loop leaves the reinforcement out, so a battle that it alone survives would count as
    // lost without this.
    if (rescue && rescue->isStanding() && getOneLineArmy(false).empty()) win = true;
    result.set_win(win);
    result.set_selfgendeaths(deaths);
    // A win with up to one death earns 3 stars, with two or three deaths 2, with more 1. A defeat
    // earns none.
    result.set_fightstar(!win ? 0 : deaths < 2 ? 3 : deaths < 4 ? 2 : 1);
    return result;
}

// ---- Units

FlightArmy* FlightLogic::getArmyByPosId(int slot) const {
    // A slot out of range and an empty slot both give null, so callers need a single check.
    return slot >= 0 && slot < static_cast<int>(armies_.size()) ? armies_[static_cast<size_t>(slot)].get()
                                                                : nullptr;
}

std::vector<FlightArmy*> FlightLogic::getOneLineArmy(bool ownSide) const {
    std::vector<FlightArmy*> line;
    for (const auto& army : armies_) {
        if (army && army->slot() < phantomSlot && army->isOwnSide() == ownSide && army->isStanding()) {
            line.push_back(army.get());
        }
    }
    return line;
}

int FlightLogic::getSelfGenCount() const {
    return static_cast<int>(
        std::ranges::count_if(armies_, [](auto& army) { return army && army->isOwnSide(); }));
}

bool FlightLogic::hasGenDead() const {
    return std::ranges::any_of(armies_,
                               [](auto& army) { return army && army->isOwnSide() && !army->isAlive(); });
}

void FlightLogic::setArmy(Ref<FlightArmy> army) {
    auto& place = armies_[static_cast<size_t>(army->slot())];
    // The figures of the unit that goes have to be removed while it still exists. figures_ is
    // cleared afterwards because it may point to them.
    if (place) place->removeFigures();
    place = std::move(army);
    figures_.clear();
}

void FlightLogic::deleteArmy(int slot) {
    // Nothing is freed: the unit stays in its slot with no soldiers. An empty slot is passed over.
    if (FlightArmy* army = getArmyByPosId(slot)) army->stats.soldiers = 0;
}

void FlightLogic::showRescueArmy() {
    if (!std::exchange(rescueDue_, false)) return;  // its effect plays on every unit, and calls only one army
    auto army = FlightArmy::RescueArmyFlight(
        this, RuseSkills::getRuseSkillInfoById(reinforcementRuse).skilllv(), rescueSlot);
    army->arrive();
    // The army is handed over here and can't be used below, so arrive comes first.
    setArmy(std::move(army));
    const float stay = getRuseSkillTime(reinforcementRuse);
    if (stay <= 0) return;  // until it falls
    after("rescue", stay, [this] { deleteArmyForRescue(); });
}

void FlightLogic::deleteArmyForHuanYing() { deleteArmy(phantomSlot); }

void FlightLogic::deleteArmyForRescue() {
    if (!isOver()) deleteArmy(rescueSlot);  // who has won stays to cheer
}
