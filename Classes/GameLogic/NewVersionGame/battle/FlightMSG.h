#pragma once
#include <google/protobuf/repeated_ptr_field.h>

#include <map>
#include <memory>

class VFightMsg;
class VGeneralPos;
class VGenInfo;
class VMonster;

// What a battle is fought for. It decides how units are made, what the outcome counts and who is told of it.
enum BattleMode {
    BATTLE_HURDLE = 1,
    BATTLE_ARENA = 2,
    BATTLE_FOUR_BEASTS = 3,
    BATTLE_WORLD_BOSS = 4,
    BATTLE_KONGMING = 5,
    BATTLE_GUILD = 6,
    BATTLE_HURDLE_VARIANT = 7,
    BATTLE_OPENING = 8,  // the scripted first battle
    BATTLE_DUEL = 9,     // with a player of the rankings
    BATTLE_TOWER = 10,
};

// The hand-over between the features that start battles and the battle. A feature notes what it fights for
// when it asks the server, sets the mode and both armies when the server agrees, and shows the battle scene.
// The armies stay until the next ones are set.
//
// Slots: 0 to 4 are the own places 1 to 5, 5 to 9 those of the other side.
class FlightMSG {
  public:
    template <class Message>
    using List = google::protobuf::RepeatedPtrField<Message>;

    static FlightMSG* getFlightMSGIndance();
    FlightMSG();
    ~FlightMSG();

    void setFlightUnit(const List<VGenInfo>& own, const List<VMonster>& enemy,
                       const List<VGeneralPos>& ownPos, const List<VGeneralPos>& enemyPos);
    void setFlightUnit(const List<VGenInfo>& own, const List<VGenInfo>& enemy,
                       const List<VGeneralPos>& ownPos, const List<VGeneralPos>& enemyPos);
    // Both sides of the first battle, for the general that was chosen at the role's creation.
    void setGuildBossFlightUnit();

    // Keeps the outcome and reports it to the feature's server request.
    void CheckFlightResult(const VFightMsg& result);

    const std::map<int, VGenInfo>& generals() const;  // by slot
    const std::map<int, VMonster>& monsters() const;
    const VFightMsg& lastResult() const;

    int battleMode = 0;
    int hurdleId = 0;         // campaign
    int arenaOpponentId = 0;  // a role
    int fourBeastId = 0;
    int guildStageId = 0;

  private:
    struct Armies;
    std::unique_ptr<Armies> armies_;
};

// The place of a general, counted from 0; 0 when the list does not have it.
int getGenPos(const google::protobuf::RepeatedPtrField<VGeneralPos>& list, int genId);
