// How units are made: from messages, from tables, and their figures.
#include "battle/ArmyRageManager.h"
#include "battle/FlightArmy.h"
#include "battle/FlightLogic.h"
#include "battle/FlightManager.h"
#include "battle/FlightMSG.h"
#include "battle/FlightXmlConfig.h"
#include "core/GameApi.h"
#include "core/GamePlayer.h"
#include "data/BattleRows.h"
#include "data/CLoadXml.h"
#include "data/GeneralRows.h"
#include "engine/base/Log.h"
#include "engine/graphics/Progress.h"
#include "vo/KqVGenInfo.pb.h"
#include "vo/KqVMonster.pb.h"

using namespace engine;

namespace {

// Places are given for the left side. For the enemy they are subtracted from this width.
constexpr float fieldWidth = 1280;
constexpr float standInScale = 1.3f;  // of a soldier's figure that stands for a general
// Figures of both sides share one layer of the battle. The other layer is used inside the overhead
// node, to keep the icons above the life bar.
constexpr int figureLayer = 100, iconLayer = 300;

// A row of places for each side, so that they may stand differently.
struct Formation {
    // Starts out as zeros, so without a row in the table the units stand at the origin and nothing
    // is read from an empty pointer.
    FlightXmlConfig::Points points{};
    Formation() {
        if (auto row = FlightXmlConfig::getFlihtConfigIndance()->getGenPointData()) points = *row;
    }
    // An enemy slot is reduced to its number within its own side, so both sides read the same
    // places. buildFigures does the mirroring.
    Vec2 placeOf(int slot) const { return points[static_cast<size_t>(slot % firstEnemySlot)]; }
};

// Own pieces are red, the others ink on pale wood; figures without such pictures stay as they are.
void dress(Figure* figure) {
    // Without the replacement pictures the figure keeps the ones it has.
    if (!pictures::exists("body-other")) return;
    figure->setBonePicture("body", "body-other");
    figure->setBonePicture("face", "face-other");
}

void addShadow(Figure* figure, const char* movement, int tag) {
    auto shadow = Figure::create("shadow");
    shadow->setTag(tag);
    shadow->play(movement, Loop::forever);
    // As a child it walks, turns and disappears with the figure. The negative layer draws it
    // behind.
    figure->addChild(shadow, -1);
}

}  // namespace

// Brings three differently laid out tables into one form. The values are matched by position, so
// their order has to follow the fields of ArmyRow, and the same field sits in a different column
// from table to table. Kinds other than generals and reinforcements are looked up among the
// bosses.
ArmyRow ArmyRow::of(int id, _FlightArmy_Type_ kind) {
    if (kind == ARMY_GENERAL) {
        if (auto row = CLoadXml::GetXml()->GetGenIDConfig(id)) {
            return {row->data1, row->data4, row->data8, row->data15, row->data16, row->data17, row->data18};
        }
    } else if (kind == ARMY_REINFORCEMENT) {
        if (auto row = FlightXmlConfig::getFlihtConfigIndance()->getReinforcementData(id)) {
            return {row->data1, row->data4, row->data8, row->data17, row->data18, row->data19, row->data20};
        }
    } else if (auto row = FlightManager::getFlightManagerIndance()->getOneBossData(id)) {
        return {row->data1, row->data4, row->data8, row->data18, row->data19, row->data20, row->data21};
    }
    LOG_ERROR("No unit %d of kind %d", id, kind);
    // An unknown id still gives a usable unit, so the battle goes on after the log entry. The
    // armature "0" makes it a soldier's figure, and the interval left at zero leads to an attack
    // speed of 100 in the constructor.
    return {.unitId = id, .soldierType = 3, .range = 130, .speed = 150, .armature = "0"};
}

// ---- Armies

Armies FlightArmy::PvPFlight(FlightLogic* battle, const std::map<int, VGenInfo>& generals) {
    Armies armies;
    const Formation own, enemy;
    for (const auto& [slot, general] : generals) {
        if (general.soldiernum() <= 0) continue;
        auto army = make<FlightArmy>(battle, general.genid(),
                                     (slot < firstEnemySlot ? own : enemy).placeOf(slot), slot, ARMY_GENERAL,
                                     percentOf(general.soldiernum(), general.soldiernumtotal(), 0));
        army->genInforToFlightArmy(general);
        armies[static_cast<size_t>(slot)] = army;
    }
    return armies;
}

Armies FlightArmy::PvEFlight(FlightLogic* battle, const std::map<int, VGenInfo>& generals,
                             const std::map<int, VMonster>& monsters) {
    Armies armies;
    const Formation own, enemy;
    for (const auto& [slot, general] : generals) {
        // Each map supplies one side only: generals in enemy slots are ignored here, and monsters
        // in own slots below.
        if (slot >= firstEnemySlot) continue;
        auto army = make<FlightArmy>(battle, general.genid(), own.placeOf(slot), slot, ARMY_GENERAL, 100.f);
        army->genInforToFlightArmy(general);
        armies[static_cast<size_t>(slot)] = army;
    }
    for (const auto& [slot, monster] : monsters) {
        if (slot < firstEnemySlot || monster.soldiernum() <= 0) continue;
        auto army = make<FlightArmy>(battle, monster.id(), enemy.placeOf(slot), slot, ARMY_MONSTER,
                                     percentOf(monster.soldiernum(), monster.soldiertotalnum(), 0));
        army->genMosterToFlightArmy(monster);
        armies[static_cast<size_t>(slot)] = army;
    }
    return armies;
}

// Takes both sides from the monsters. Nobody is left out, and all start with a full bar.
Armies FlightArmy::GuildBossFlight(FlightLogic* battle, const std::map<int, VMonster>& monsters) {
    Armies armies;
    const Formation own, enemy;
    for (const auto& [slot, monster] : monsters) {
        auto army =
            make<FlightArmy>(battle, monster.id(), (slot < firstEnemySlot ? own : enemy).placeOf(slot), slot,
                             ARMY_MONSTER, 100.f);
        army->genMosterToFlightArmy(monster);
        armies[static_cast<size_t>(slot)] = army;
    }
    return armies;
}

Ref<FlightArmy> FlightArmy::RescueArmyFlight(FlightLogic* battle, int reinforcementId, int slot) {
    LOG_DEBUG("FlightArmy::RescueArmyFlight");
    // Given for the left side. In an enemy slot buildFigures turns x 250 into 1030. The unit is
    // only returned here, not entered among the armies.
    auto army = make<FlightArmy>(battle, reinforcementId, Vec2{250, 360}, slot, ARMY_REINFORCEMENT, 100.f);
    army->ReinforcementToFlightArmy(reinforcementId);
    return army;
}

// Needs a running battle and returns null without one. Id and place are passed as blanks, because
// buildPhantom sets its own place and no table is read.
Ref<FlightArmy> FlightArmy::addHuanYing(int soldiers) {
    auto battle = runningBattle();
    if (!battle) return nullptr;
    auto army = make<FlightArmy>(battle, 0, Vec2{}, phantomSlot, ARMY_PHANTOM, 100.f);
    army->genHuanYingToFlightArmy(soldiers);
    return army;
}

// ---- Stats

void FlightArmy::genInforToFlightArmy(const VGenInfo& general) {
    stats.attack = general.attack();
    stats.defence = general.defend();
    stats.soldiers = general.soldiernum();
    stats.maxSoldiers = general.soldiernumtotal();
    stats.crit = general.crit();
    stats.dodge = general.miss();
    stats.hit = general.hit();
    // The level of a general in battle is that of his first skill, or 0 if he has none. Crit
    // chances and skill values are reckoned from it.
    stats.level = general.skilllist().empty() ? 0 : general.skilllist(0).skilllevel();
    const GEN_ID_CONFIG* row = CLoadXml::GetXml()->GetGenIDConfig(general.genid());
    const bool keepsRage = FlightMSG::getFlightMSGIndance()->battleMode == BATTLE_TOWER;
    // In the tower the rage comes with the message, so it can carry over from an earlier fight.
    // Elsewhere the general starts with the value of his table, or with 0 if he has no row.
    stats.rage = keepsRage ? general.rage() : row ? row->data21 : 0;
    unitId_ = general.genid();
    begin();
}

void FlightArmy::genMosterToFlightArmy(const VMonster& monster) {
    stats.attack = monster.attack();
    stats.defence = monster.defend();
    stats.soldiers = monster.soldiernum();
    stats.maxSoldiers = monster.soldiertotalnum();
    stats.crit = monster.crit();
    stats.dodge = monster.miss();
    stats.hit = monster.hit();
    stats.level = monster.level();
    // Replaces the id set by the constructor with the one in data5, and skills are looked up by
    // that from here on. The figure isn't affected, as its armature was loaded during
    // construction. Without a row the first id stays.
    if (const Monster* row = FlightManager::getFlightManagerIndance()->getOneBossData(monster.id())) {
        unitId_ = row->data5;
        extraText_ = row->data22;
    }
    begin();
}

void FlightArmy::ReinforcementToFlightArmy(int id) {
    const ReinforcementData* row = FlightXmlConfig::getFlihtConfigIndance()->getReinforcementData(id);
    // For an unknown id the stats stay as the constructor left them, and begin isn't called.
    if (!row) return;
    stats.attack = row->data10;
    stats.defence = row->data11;
    stats.soldiers = stats.maxSoldiers = row->data12;
    stats.crit = row->data13;
    stats.dodge = row->data14;
    stats.hit = row->data15;
    stats.level = row->data9;
    begin();
}

void FlightArmy::genHuanYingToFlightArmy(int soldiers) {
    stats.attack = stats.defence = stats.crit = stats.hit = 100;
    stats.soldiers = stats.maxSoldiers = soldiers;
    // Id 0 stands for no skill: isSkillWanted and startSkill turn down anything that isn't above
    // zero.
    skill.setSkillId(0);
    begin();
}

// Remembers the strength the unit entered with. Each of the methods above calls it last, since
// stats.soldiers must be set by then.
void FlightArmy::begin() { startSoldiers_ = stats.soldiers; }

// ---- Figures

FlightArmy::FlightArmy(FlightLogic* battle, int id, Vec2 position, int slot, _FlightArmy_Type_ kind,
                       float percent)
    : battle_(battle), slot_(slot), kind_(kind) {
    // A phantom has no row, no soldier type and no squad, so it leaves before any of that is read.
    if (kind == ARMY_PHANTOM) {
        buildPhantom(percent);
        return;
    }

    const ArmyRow row = ArmyRow::of(std::abs(id), kind);
    // So the interval from blow to blow comes out right for the length of the type's animation.
    constexpr int framesOfType[] = {32, 30, 25, 27, 35};
    // Both framesOfType and weaponOf are indexed by this type without a check of their own, so a
    // wrong value in a table has to be caught here.
    soldierType_ = std::clamp(row.soldierType, 1, 5);
    const int frames = framesOfType[soldierType_ - 1];
    // In percent of the normal pace. The 32 frames of type 1 last 1333 ms at 24 frames a second.
    // For an interval of 2000 the result is 3200000 / 48000 = 66, cut to a whole number. Without
    // an interval the animation runs at 100.
    stats.attackSpeed = row.interval > 0 ? frames * 1000 * 100 / (row.interval * 24) : 100;
    stats.attackRange = row.range;
    stats.moveSpeed = row.speed;
    stats.maxRage = ArmyRageManager::getArmyRageManager()->getArmyRage(soldierType_).data4;
    unitId_ = row.unitId;
    skill.setSkillId(row.skillId);
    buildFigures(row, position, percent);
}

void FlightArmy::buildFigures(const ArmyRow& row, Vec2 position, float percent) {
    // Loads what the figures are made of, so it comes before the first of them is created.
    battle_->armature().loadArmature(row.unitId, kind_);
    const bool isGun = soldierType_ == 5;
    const std::string soldier = "soldier" + std::to_string(soldierType_);
    const float side = isFriend() ? 1.f : -1.f;
    // Mirrors the place at the middle of the field: 200 becomes 1080. It comes before place_ is
    // set, so that holds the real position on the field.
    if (!isFriend()) position.x = fieldWidth - position.x;
    place_ = position;

    // An armature of "0" means the general has no figure of his own. He then gets that of his
    // soldiers, enlarged so that he stands out among them.
    ownArt_ = row.armature != "0";
    main_ = Figure::create(ownArt_ ? row.armature : soldier);
    main_->setTag(slot_ + 1000);
    main_->setPosition(position);
    battle_->addChild(main_, figureLayer);
    if (ownArt_) {
        addShadow(main_, isGun ? "gen_pao" : "gen", isGun ? 2002 : 2000);
    } else {
        addShadow(main_, isGun ? "soldier_pao" : "soldier", isGun ? 2003 : 2001);
    }
    if (!isFriend()) dress(main_);
    addOverhead(ownArt_ ? 108 : 74, percent);  // soldiers are smaller
    // The sign gives the direction and the amount the size. An enemy with a soldier's figure gets
    // -1.3, which makes a scale of -1.3 by 1.3: mirrored, but not upside down.
    facing_ = side * (ownArt_ ? 1 : standInScale);
    main_->setScale(facing_, std::abs(facing_));
    // Has to follow setScale, because it takes the reciprocal of the figure's scale. For -1.3 by
    // 1.3 the two cancel out, and the bar is seen unmirrored in its own size.
    turnOverhead();
    main_->play("Attrack", Loop::forever);
    // These two callbacks drive the unit: the end of a round chooses the next act, and the frames
    // in between deal the blows.
    main_->onMovement({this, &FlightArmy::movementEventFunc});
    main_->onFrame({this, &FlightArmy::onFrameEvent});

    if (auto places = FlightXmlConfig::getFlihtConfigIndance()->getSoildPointData()) soldierPlaces_ = *places;
    for (size_t i = 0; i < squad; ++i) {
        auto figure = soldiers_[i] = Figure::create(soldier);
        // The offset is mirrored in the member itself, not in a copy, so later uses of
        // soldierPlaces_ already have the right side and must not turn it again.
        soldierPlaces_[i].x *= side;
        figure->setPosition(position + soldierPlaces_[i]);
        figure->setScale(side, 1);
        // Soldiers are children of the battle, not of their general. They don't take on his scale,
        // and removeFigures has to remove them one by one.
        battle_->addChild(figure, figureLayer);
        addShadow(figure, isGun ? "soldier_pao" : "soldier", isGun ? 2003 : 2001);
        if (!isFriend()) dress(figure);
        figure->play("Waiting", Loop::forever);
        figure->onMovement({this, &FlightArmy::soldierMovementEventFunc});
    }
}

// Stands at a fixed place on the right and faces left. It makes no soldiers, so soldiers_ stays
// empty and other methods have to allow for that, as shoot and removeFigures do.
void FlightArmy::buildPhantom(float percent) {
    main_ = Figure::create("RuseSkill_5");
    main_->setTag(4000);
    place_ = {1080, 360};
    main_->setPosition(place_);
    main_->setScale(-1, 1);
    battle_->addChild(main_, figureLayer);
    addOverhead(200, percent);
    turnOverhead();
    main_->play("Animation1", Loop::forever);
    // Uses the same callbacks as the other units, so the phantom goes through the same choice of
    // act and the same blows.
    main_->onMovement({this, &FlightArmy::movementEventFunc});
    main_->onFrame({this, &FlightArmy::onFrameEvent});
}

// Hangs the life bar and the effect icons on one node above the figure. They follow it as its
// children, and turnOverhead needs to correct only this one node. It should be called again
// whenever the figure's scale changes.
void FlightArmy::addOverhead(float height, float percent) {
    auto overhead = Node::create();
    overhead_ = overhead;
    main_->addChild(overhead, figureLayer);

    auto background = Sprite::create("ui/NewVersionUI/FlightScene/Common/new_zhandou_xuetiao_bg.png");
    barBackground_ = background;
    background->setPosition(0, height);
    overhead->addChild(background);

    // Added after its background at the same place, so that it is drawn over it. The picture
    // depends on the side.
    auto bar = Progress::create(isFriend() ? "ui/NewVersionUI/FlightScene/Common/new_zhandou_xuetiao1_bg.png"
                                           : "ui/NewVersionUI/FlightScene/Common/new_zhandou_xuetiao2_bg.png",
                                Progress::Kind::fromLeft);
    bar_ = bar;
    bar->setPosition(0, height);
    bar->setPercent(percent);
    overhead->addChild(bar);

    auto icons = Node::create();
    buffIcons_ = icons;
    // At its shoulder: above the life is the neighbour's face.
    icons->setPosition((isFriend() ? -0.68f : 0.68f) * height, height * 0.85f);
    icons->setScale(0.85f);
    overhead->addChild(icons, iconLayer);
}

// Neither mirrored nor enlarged with its figure.
void FlightArmy::turnOverhead() { overhead_->setScale(1 / main_->scaleX(), 1 / main_->scaleY()); }

void FlightArmy::removeFigures() {
    // Takes the shadow, the life bar and the icons along, as they are its children. The soldiers
    // are not, and for a phantom their entries are null.
    main_->removeFromParent();
    for (const auto& figure : soldiers_) {
        if (figure) figure->removeFromParent();
    }
}
