#pragma once
#include <string>
#include <vector>

#include "core/Screen.h"
#include "engine/ui/ScrollView.h"
#include "items/Reward.h"
#include "msg/KqMRoleAchievement.pb.h"

struct ACHIEVENMENT;

// The role's achievements, a hanging scroll each. Once the reward of one is taken, the next of its series
// hangs in its place.
class NewVersionAchieveMentLayer : public Screen {
  public:
    // "Title:middle-rest"; without a dash all of it is the title.
    struct Wording {
        std::string title, middle, rest;
    };

    static engine::Ref<NewVersionAchieveMentLayer> create() {
        return engine::make<NewVersionAchieveMentLayer>();
    }
    static Wording wordingOf(const std::string& text);
    static std::string seriesPicture(const ACHIEVENMENT& row);      // its name; none for an unknown series
    static std::vector<Reward> rewardsOf(const ACHIEVENMENT& row);  // the two that are shown
    NewVersionAchieveMentLayer();

    // What the server says; the stores have it already.
    void InitAchievmentMethod(const RespShowAchievementMsg& reply);
    void ReInitAchieveMentTableList(int claimed, const Achievement& next);
    void claimFailed() { claimed_ = 0; }

    void OnButtonGetEvent(engine::Widget* button);
    void OnClose();
    void reconnected() override;

  protected:
    void update(float seconds) override;
    void closed() override;

  private:
    void InitAchieveMentTable();
    void fill(engine::Widget* card, const Achievement& achievement);

    engine::ScrollView* cards_ = nullptr;
    RespShowAchievementMsg list_;
    int built_ = 0;
    int claimed_ = 0;  // asked for; no longer counts as waiting
};
