#pragma once
#include <map>
#include <memory>
#include <vector>

class VGenInfo;
class VGenSoul;
class VGeneralPos;
class VSimpleGen;
class VTraining;

// The role's generals, the positions of its formation and the souls it holds, as the server last told them.
class GeneralManager {
  public:
    static GeneralManager* getInstance();
    GeneralManager();
    ~GeneralManager();

    int changes() const { return changes_; }  // grows whenever anything here changes

    // ---- Owned generals, by id. What was handed out stays where it is and shows later changes.
    const std::map<int, VSimpleGen>& GetSimpleGenMap() const;
    int GetSimpleGenMapSize() const;
    const VSimpleGen* GetSimpleGen(int generalId) const;
    void SetSimpleGen(const VSimpleGen& general);  // one without an id is none
    static VSimpleGen genInforToSimpleGen(const VGenInfo& info);
    // Only a training that the general already has.
    void updateSimpleGenTraining(int generalId, const VTraining& training);

    // ---- Formation
    const std::map<int, VGeneralPos>& GetGenPosMap() const;
    int GetGenPosMapSize() const;
    int GetGenPosMapExistSize() const;  // positions that are taken
    const VGeneralPos* GetGenPos(int position) const;
    void SetGenPos(const VGeneralPos& position);
    void getRecruitGenOnPos(std::map<int, VSimpleGen>& generals) const;  // those on positions 1 to 5

    // ---- Souls, by general
    const std::map<int, VGenSoul>& GetGenSoulMap() const;
    int GetGenSoulMapSize() const;
    const VGenSoul* GetGenSoul(int generalId) const;
    int soulCount(int generalId) const;
    void SetGenSoul(const VGenSoul& soul);    // its number is the new total
    void SetGenSoulEx(const VGenSoul& soul);  // its number is what was gained
    // Souls that raise an owned general to the next grade; 0 when nothing does.
    int soulsToNextGrade(int generalId) const;
    // To recruit the general, or to raise it when it is owned.
    bool isSoulEnough(int generalId) const;

    // ---- Lists
    std::map<int, const VSimpleGen*> GetSimpleGenSort(int filter) const;  // a FilterGenType
    // By level, grade and id, the highest first.
    std::vector<int> getGenIdsByCamp(int camp, int minLevel) const;
    bool comesBefore(int generalId, int otherId) const;

    // Some general can be recruited, raised or given equipment from the bag. Meant to be asked every frame.
    bool shouldGenTipShow() const;

  private:
    bool hasReasonForTip() const;
    bool couldWearMore(const VSimpleGen& general, int generalType) const;

    struct Records;
    std::unique_ptr<Records> records_;
    int changes_ = 0;
    mutable int tipDecidedAt_ = -1;
    mutable bool tip_ = false;
};

bool CompareGetGenById(int generalId, int otherId);
// The order in which lists show the player's generals: like that by id, but by rank before the id.
bool CompareGetGen(const VSimpleGen* general, const VSimpleGen* other);
