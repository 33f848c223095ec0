#pragma once
#include <array>

#include "core/Screen.h"

// Where a ruse stands: its level, and the experience collected in it.
struct RuseProgress {
    int level = 0, exp = 0;
    friend bool operator==(const RuseProgress&, const RuseProgress&) = default;
};
RuseProgress withExp(RuseProgress now, int gained);  // never past the top level

// Raises a ruse with the souls of up to four generals.
class NewRuseSkillLevelUpLayer : public Screen {
  public:
    static engine::Ref<NewRuseSkillLevelUpLayer> create(int skillId) {
        return engine::make<NewRuseSkillLevelUpLayer>(skillId);
    }
    explicit NewRuseSkillLevelUpLayer(int skillId);
    void learned();   // the server has taken what was offered
    void updateUI();  // with the souls that are there now; none is offered

    void OnLevelUp();
    void OnClose();

  protected:
    void shown() override;
    void update(float seconds) override;

  private:
    struct Offer {
        int general = 0, souls = 0;
    };

    void oneItemHandler(int generalId);  // offers one soul
    void takeBack(size_t slot);
    int offered(int generalId) const;
    RuseProgress now() const;
    RuseProgress projected() const;

    void buildSouls();
    void showSouls(int generalId);
    void showOffer(size_t slot);
    void updataUILevelUpUI();  // what the offered souls would bring

    int skillId_;
    int shownChanges_ = -1;
    std::array<Offer, 4> offers_;
};
