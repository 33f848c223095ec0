#pragma once
#include <array>
#include <map>
#include <set>
#include <string>
#include <vector>

#include "battle/FlightSkill.h"
#include "engine/anim/Figure.h"

class FlightArmy;
class FlightLogic;
class VGenInfo;
class VMonster;
namespace engine {
class Progress;
class Sprite;
}  // namespace engine

enum _FlightArmy_Type_ { ARMY_GENERAL = 0, ARMY_MONSTER = 1, ARMY_REINFORCEMENT = 2, ARMY_PHANTOM = 3 };

enum FlightArmyAct {
    ACT_NONE = -1,
    ACT_WAITING = 0,
    ACT_RUN = 1,
    ACT_ATTACK = 2,
    ACT_HURT = 3,
    ACT_DYING = 4,
    ACT_SKILL = 5,
    ACT_CHEER = 6,
    ACT_CHEER_OVER = 7,
    ACT_CHEER_RANDOM = 8,
};

// What the tables say of a unit.
struct ArmyRow {
    int unitId = 0;
    int soldierType = 1;  // 1 to 5
    int skillId = 0;
    int interval = 1000;  // from blow to blow, in milliseconds
    int range = 0, speed = 0;
    std::string armature;  // "0" for that of the soldier type

    // One that the tables lack is a plain swordsman.
    static ArmyRow of(int id, _FlightArmy_Type_ kind);
};

// What a unit can do. Skills change it for a while.
struct ArmyStats {
    int attack = 0, defence = 0;
    int soldiers = 0, maxSoldiers = 0;  // its life
    int crit = 0, dodge = 0, hit = 0;
    int rage = 0, maxRage = 0;  // from 100 on it uses its skill
    int attackRange = 0;        // in points
    int attackSpeed = 100;      // percent of the animation's own
    int moveSpeed = 0;          // points a second
    int level = 0;
};

// What a lasting effect has added to a unit's stats.
struct ArmyChange {
    int attack = 0, defence = 0, crit = 0, dodge = 0, hit = 0, rage = 0, attackSpeed = 0, moveSpeed = 0;
};

// By slot: 0 to 4 the player's side, 5 to 9 the other one, 10 a phantom, 11 the reinforcement.
using Armies = std::array<engine::Ref<FlightArmy>, 12>;
constexpr int firstEnemySlot = 5, phantomSlot = 10, rescueSlot = 11;

// A general with five soldiers. Its position is that of the general's feet.
class FlightArmy : public engine::Object {
  public:
    static constexpr int squad = 5;

    FlightArmy(FlightLogic* battle, int id, engine::Vec2 position, int slot, _FlightArmy_Type_ kind,
               float percent);

    // ---- Making units. Those of a whole battle:
    static Armies PvPFlight(FlightLogic* battle, const std::map<int, VGenInfo>& generals);
    static Armies PvEFlight(FlightLogic* battle, const std::map<int, VGenInfo>& generals,
                            const std::map<int, VMonster>& monsters);
    static Armies GuildBossFlight(FlightLogic* battle, const std::map<int, VMonster>& monsters);
    static engine::Ref<FlightArmy> RescueArmyFlight(FlightLogic* battle, int reinforcementId, int slot);
    static engine::Ref<FlightArmy> addHuanYing(int soldiers);  // none without a battle
    void genInforToFlightArmy(const VGenInfo& general);
    void genMosterToFlightArmy(const VMonster& monster);
    void ReinforcementToFlightArmy(int id);
    void genHuanYingToFlightArmy(int soldiers);

    // ---- What it is
    int slot() const { return slot_; }
    bool isOwnSide() const { return slot_ < firstEnemySlot; }
    bool isFriend() const { return isOwnSide() || kind_ == ARMY_REINFORCEMENT; }
    _FlightArmy_Type_ kind() const { return kind_; }
    int unitId() const { return unitId_; }
    int skillId() const { return skill.skillId(); }
    int soldierType() const { return soldierType_; }
    int startSoldiers() const { return startSoldiers_; }
    FlightArmyAct act() const { return act_; }
    bool isAlive() const { return stats.soldiers > 0; }
    bool isStanding() const { return isAlive() && act_ != ACT_DYING; }
    bool isMale() const;
    // Has a figure of its own, not that of its soldier type.
    bool hasOwnArt() const { return ownArt_; }

    ArmyStats stats;
    FlightSkill skill;
    int shield = 0;          // soaks up lasting damage
    int attackRaise = 0;     // part of the attack that its own losses have given it
    bool skillMark = false;  // no debuff can be laid on it

    // ---- Moving and fighting
    void setArmyAct(FlightArmyAct act);
    engine::Vec2 place() const { return place_; }                 // where it fights
    engine::Vec2 getArmyCp() const { return main_->position(); }  // where it is seen
    void stepAside(engine::Vec2 way);                             // so that it can be seen
    float getArmyAistance(const FlightArmy* other) const;
    bool isArmyCanAttrack(const FlightArmy* target) const;
    void moveArmyCp(engine::Vec2 offset);
    void moveToArmy(const FlightArmy* target, float seconds);
    void attrackToArmy(const FlightArmy* target);
    FlightArmy* target() const;
    void setTarget(const FlightArmy* target) { targetSlot_ = target ? target->slot() : -1; }
    void hurt(int soldiers);  // never below 0
    void updatePace();        // after a change of the attack speed
    void arrive();            // in the middle of a battle, from behind its place
    void HitDown();
    void reel(float degrees, float after = 0);  // under a blow
    // A blow: returns what it takes, and takes it. crit and miss become 0 or 1.
    int _attack(FlightArmy* target, int& crit, int& miss);
    void armyRevive(float percent);
    void armyDealAct();          // soldiers fall with the losses, at last the general
    void progressBloorAction();  // shows the life that is left
    void pauseAnimations();
    void resumeAnimations();
    void removeFigures();

    // ---- Lasting effects: at most one buff and one debuff from every caster's slot, by their ids
    bool hasBuff(int id) const;
    bool hasDeBuff(int id) const;
    bool isShielded() const;                        // blows take nothing
    bool isHeld() const;                            // stands still, whatever happens
    bool isSilenced() const;                        // can't use its skill
    void addSkillBuff(int casterSlot, int unitId);  // on those that its skill has struck
    void setSkillBuff(int casterSlot, int id) { buffs_[static_cast<size_t>(casterSlot)] = id; }
    void setSkillDeBuff(int casterSlot, int id) { debuffs_[static_cast<size_t>(casterSlot)] = id; }
    void deleteSkillBuff(int casterSlot) { setSkillBuff(casterSlot, 0); }
    void deleteSkillDeBuff(int casterSlot) { setSkillDeBuff(casterSlot, 0); }
    static bool hasMissDebuff(const std::string& list, int id);
    bool hasRuseSkillBuffType(int type) const { return ruseBuffTypes_.contains(type); }
    const std::set<int>& getBuffTypeMap() const { return ruseBuffTypes_; }
    void setBuffType(int type) { ruseBuffTypes_.insert(type); }
    void deleteBuff(int type) { ruseBuffTypes_.erase(type); }
    void sortBuffBoxItem();  // the icons, in one row
    engine::Node* buffIcons() const { return buffIcons_; }

    // Its figures, the general first. The fallen lie among them.
    engine::Figure* mainFigure() const { return main_; }
    engine::Figure* soldierFigure(int index) const { return soldiers_[static_cast<size_t>(index)]; }
    int fallenSoldiers() const { return fallen_; }

  private:
    void buildFigures(const ArmyRow& row, engine::Vec2 position, float percent);
    void buildPhantom(float percent);
    void addOverhead(float height, float percent);
    void turnOverhead();
    void lean(float degrees);
    void begin();

    float pace() const;
    void placeFigures();
    void playAct(engine::Figure* figure, int latestStart);
    void face(float generalScale, float soldierScale);
    void letFall(int soldier);
    void letRise(int soldier);
    void die();

    void onFrameEvent(engine::Figure* figure, const std::string& bone, const std::string& event);
    void movementEventFunc(engine::Figure* figure, engine::MovementEvent event, const std::string& movement);
    void soldierMovementEventFunc(engine::Figure* figure, engine::MovementEvent event,
                                  const std::string& movement);
    void strike();
    void startSkill();
    void strikeWithSkill();
    void shoot(const FlightArmy* target);
    bool isSkillWanted() const;
    void playAttackSound() const;

    FlightLogic* battle_;  // owns it
    int slot_;
    _FlightArmy_Type_ kind_;
    int unitId_ = 0, soldierType_ = 1;
    int startSoldiers_ = 0;
    std::string extraText_;
    bool ownArt_ = true, reviving_ = false;
    FlightArmyAct act_ = ACT_NONE;
    int targetSlot_ = -1, attackedSlot_ = -1;
    int fallen_ = 0;    // the first soldier that stands; 6 once the general has fallen
    float facing_ = 1;  // the general's last horizontal scale
    engine::Vec2 place_;
    engine::Vec2 aside_{};  // how far from its place it is seen

    engine::Ref<engine::Figure> main_;
    std::array<engine::Ref<engine::Figure>, squad> soldiers_;
    std::array<engine::Vec2, squad> soldierPlaces_{};  // seen from the general
    engine::Progress* bar_ = nullptr;
    engine::Sprite* barBackground_ = nullptr;
    engine::Node* buffIcons_ = nullptr;
    engine::Node* overhead_ = nullptr;  // life and icons: never mirrored

    std::array<int, std::tuple_size_v<Armies>> buffs_{}, debuffs_{};  // effect ids, by the caster's slot
    std::set<int> ruseBuffTypes_;
    std::vector<int> skillTargets_;  // slots
};

// From low up to, but not including, high.
int random(int low, int high);
void playBattleSound(const char* file);  // when the player wants to hear any
