#pragma once
#include <array>
#include <map>
#include <vector>

#include "battle/lineup/Fates.h"
#include "core/Screen.h"
#include "engine/ui/ScrollView.h"
#include "enm/Enm.pb.h"
#include "msg/KqMGetFriendHelpGen.pb.h"
#include "vo/KqVGenCombatPower.pb.h"
#include "vo/KqVGenPos.pb.h"

class RespGetTotalCombatPowerMsg;
class RespShowGeneralPosMsg;

// The lineup before every battle: up to five generals on their places, one of them perhaps lent by a friend.
// Who offers a battle adds it as its child; `accepted` is called when the server has saved the lineup, and
// asks for the battle.
class NewGeneralsArray : public Screen {
  public:
    static engine::Ref<NewGeneralsArray> create(ShowGenPosType battle, engine::Handler<> accepted) {
        return engine::make<NewGeneralsArray>(battle, std::move(accepted));
    }
    NewGeneralsArray(ShowGenPosType battle, engine::Handler<> accepted);

    void attackOK();  // saves the lineup, also one with empty places
    static void playAttackSound();

    // ---- Replies
    void genPosInforMsgCalledBack(const RespShowGeneralPosMsg& reply);
    void FriendHelpforMsgCalledBack(const RespGetFriendHelpGenMsg& reply);
    void RespTotalPower(const RespGetTotalCombatPowerMsg& reply);
    void sendFlightMSG() { accepted_(); }
    void reconnected() override;

  private:
    enum Tab { noTab, ownTab, friendTab, fateTab };
    struct Place {
        int general = 0;  // 0: empty
        bool lent = false;
    };

    void askForSaved() const;
    void letStart(bool possible);

    // ---- Buttons
    void labelChange(Tab tab);
    void OnSortGen(size_t filter);
    void OnItemSelect(engine::Widget* item, engine::TouchEvent event);
    void OnRemoveSelect(size_t place);
    void OnAttrack();
    void OnClose();

    // ---- The list (lineup/LineupList.cpp)
    void filterGenList(int filter);
    void fill(std::vector<int> generals);
    void loadGenerList();
    void loadGenLuckList(int attribute);
    void addFate(const Fate& fate, int number);
    engine::Ref<engine::Widget> item(int general, const char* layout);
    void mark(int general, bool chosen);

    // ---- The lineup
    bool isTower() const { return battle_ == ShowGenPosType_Tower; }
    bool isPlaced(int general) const;
    void refreshSelectList();
    std::vector<VGeneralPos> positions() const;
    const VSimpleGen* find(int general, bool lent) const;
    const VGenCombatPower& powerOf(int general, bool lent) const;

    ShowGenPosType battle_;
    engine::Handler<> accepted_;
    std::array<Place, 5> lineup_;

    engine::ScrollView* list_ = nullptr;
    engine::Size listSize_;
    std::vector<engine::Widget*> items_;  // of the list, also those in groups
    std::vector<int> waiting_;            // generals that the list shows one after another
    size_t next_ = 0;
    Tab tab_ = noTab;

    std::vector<int> own_;        // in the order of the server
    std::vector<int> ofCountry_;  // those of the country that was chosen last
    std::map<int, VGenCombatPower> powers_;
    std::map<int, FriendGenInfo> lent_;  // by general
    bool lentArrived_ = false;
    bool totalAsked_ = false, changedSince_ = false;
};
