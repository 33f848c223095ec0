#pragma once
#include <vector>

#include "engine/anim/Figure.h"
#include "engine/ui/ScrollView.h"

struct NEWMAP_DATA;

// The map of a chapter: its stages as buildings along a road. The layout says where each one stands.
class CampaignMap {
  public:
    // `root` is the map's layout; a tap on a stage that can be fought tells its id.
    CampaignMap(engine::Widget* root, engine::Vec2 position, const NEWMAP_DATA& map,
                engine::Handler<int> chosen);

    void bringIntoView(int stage);
    void select(int stage);  // marks it
    bool isOpen(int stage) const;
    int wonStages() const { return won_; }
    void holdStill();  // can't be scrolled

    void showAttempts(int stage, int left, int perDay);
    void showAttempts(int stage, int left);  // without the badge

  private:
    void build(engine::Widget* placeholder, int stage);
    void showState(engine::Widget* site, int stage);
    engine::Widget* site(int stage) const;

    engine::ScrollView* view_ = nullptr;
    engine::Handler<int> chosen_;
    int first_ = 0, lastReached_ = 0, won_ = 0;
    std::vector<engine::Widget*> sites_;
    engine::Weak<engine::Figure> mark_;
};

// Draws the eye: to the colour and back, again and again.
void blinkBetween(engine::Node* node, engine::Color color = {128, 128, 128});
