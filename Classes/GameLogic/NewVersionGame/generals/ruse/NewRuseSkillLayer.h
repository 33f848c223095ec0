#pragma once
#include "core/Screen.h"
#include "engine/ui/ImageView.h"
#include "generals/RuseSkills.h"

struct RuseSkillNew;

// The role's ruses: all that there are, the six places for battle, and one of them in detail. A ruse is put
// into a place by its button, or by dragging it there.
class NewRuseSkillLayer : public Screen, public RuseSkills {
  public:
    static constexpr int places = 6, topLevel = 25;

    static engine::Ref<NewRuseSkillLayer> create() { return engine::make<NewRuseSkillLayer>(); }
    NewRuseSkillLayer();

    void OnWear();
    void OnUnWear();
    void OnLevelUp();
    void OnClose();

  protected:
    void update(float seconds) override;

  private:
    void buildGrid();
    void updateUI();  // the places
    void updateScrollView();
    void updateRightUI();
    void select(int skillId, bool inGrid);

    // ---- Dragging
    void onSkillClickHandler(engine::Widget* icon, engine::TouchEvent event, int skillId);
    void startDrag(engine::Vec2 place);
    int getDrapToItemId() const;  // the place below the dragged icon, 0 for none

    void addToSkillList(int place);

    int selected_ = 0;
    bool inGrid_ = true;  // where it was selected
    int shownChanges_ = -1;
    engine::ImageView* dragged_ = nullptr;
};

// What a ruse does at a level; a table's text with its two numbers.
std::string ruseEffect(const std::string& text, const RuseSkillNew& ruse, int level);
std::string ruseIcon(const RuseSkillNew& ruse);
