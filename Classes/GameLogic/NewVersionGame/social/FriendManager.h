#pragma once
#include <map>
#include <memory>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

class VApplyFriend;
class VGrain;
class VRole;
class VSimpleRole;

// The player's friends, those who want to be, and the energy that friends have sent. Sends what the screens
// of these ask of the server; the replies change the store.
class FriendManager {
  public:
    static FriendManager* getFriendManager();
    FriendManager();
    ~FriendManager();

    int changes() const { return changes_; }  // grows whenever anything here changes

    // ---- Friends. The list has the server's order.
    const std::vector<VRole>& getFriendOrderedList() const;
    const std::map<int, VRole>& getFriendFindList() const;
    void addToFriendList(const VRole& role);
    void deleteOneFromFriendList(int roleId);
    void clearFriends();  // before a new list
    // All are forgotten until the server has sent them anew.
    void askForAllFriends();
    bool isListUnderWay() const { return listUnderWay_; }
    void setGaveFriend(int roleId);  // energy, today
    void updateMaxFriendNum();
    int getMaxFriendNum();

    // ---- Requests by role id, the oldest first; one role may have several.
    const std::vector<std::pair<int, VApplyFriend>>& getApplyList() const;
    void addToApplyList(const VApplyFriend& request);
    void deleteOneFromApplyList(int roleId);
    void keepAccepted();  // the last one accepted waits again: a list of friends is full
    void clearApplyList();

    // ---- Roles that the server suggests
    const std::vector<VSimpleRole>& getOneKeyApplyList() const;
    void setOneKeyApplyList(std::vector<VSimpleRole> roles);

    // ---- Energy that waits to be taken, the oldest first
    const std::vector<VGrain>& getStrengthList() const;
    void addToStrengthList(const VGrain& gift);
    void delOneFromStrengthList(std::string_view key);  // "<role id>x<time of the gift>"
    void clearStengthList();
    // How many gifts may still be taken today: as counted here, and as the server last said.
    int getstrengthTime() const { return giftsLeft_; }
    void setstrengthTime(int gifts);
    int getLeftRecvTime() const { return giftsLeftAtServer_; }
    void setLeftRecvTime(int gifts);

    // ---- Requests to the server
    void sendFriendReqByName(const std::string& name);
    void sendFriendReqAgree(int roleId);
    void sendFriendReqRefuse(int roleId);
    // One after the other: the answer doesn't say which friend it was.
    void sendDelFriendReq(int roleId);
    void sendFriendViewReq();
    void sendGiveStrengthReq(int roleId);
    // "<role id>_<time of the gift>". One after the other: the answer doesn't say which gift it was.
    void sendGetStrengthFromOneReq(const std::string& key);
    void sendGetAllStrengthReq();
    void sendViewStrengthReq();

  private:
    struct Lists;
    std::unique_ptr<Lists> lists_;
    int changes_ = 0;
    int maxFriends_ = 0;
    int giftsLeft_ = 0, giftsLeftAtServer_ = 0;
    bool listUnderWay_ = false;
};
