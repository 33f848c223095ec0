#pragma once
#include <google/protobuf/repeated_ptr_field.h>

#include <vector>

#include "core/widgets/LongList.h"
#include "guild/GuildPopup.h"
#include "msg/kqMGuildMemberShowList.pb.h"

// The house of the player's guild: what it is worth, who belongs to it, and the ways to all that a guild
// does.
class NewGuildEntryInfoLayer : public GuildPopup {
  public:
    static engine::Ref<NewGuildEntryInfoLayer> create() { return engine::make<NewGuildEntryInfoLayer>(); }
    NewGuildEntryInfoLayer();

    void showMembers(const google::protobuf::RepeatedPtrField<GuildMemberShow>& members);
    int getMemberNum() const { return static_cast<int>(members_.size()); }
    static std::string decideTimeInteval(long seconds);  // since a member was last online

    void reconnected() override;

    void onBtnDonate();
    void onBtnLevelUp();
    void onBtnSacrifice();
    void onBtnMysteryStore();
    void onBtnGuildOperate();
    void onSvNotice();
    void onBtnGuildBattle();
    void onBtnExit();

  protected:
    void closed() override;

  private:
    void refresh();
    void showWealth(int level, int wealth);
    void addToMemberList(engine::Widget* row, const GuildMemberShow& member);
    void onMemberItem(int roleId);

    LongList list_;
    std::vector<GuildMemberShow> members_;
};

// Asks for all members; the open house shows them.
void askForGuildMembers();
