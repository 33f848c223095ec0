/*
 * Declares the town screen, which turns touches on the buildings of a scrolling map into calls of
 * the feature methods. A building is known by its index, which the private methods that bind it
 * and take its touches receive. The pointers to widgets and nodes kept here are raw, so they hold
 * good for as long as the loaded layout keeps those objects.
 */
#pragma once
#include <array>
#include <string_view>
#include <vector>

#include "core/Screen.h"

namespace engine {
class Button;
class ImageView;
class ScrollView;
}  // namespace engine

// The town behind the buttons: a map to scroll, with the buildings that lead to features.
class NewTownLayer : public Screen {
  public:
    NewTownLayer();
    static engine::Ref<NewTownLayer> create() { return engine::make<NewTownLayer>(); }

    void setAllButtonEnable(bool enable);
    void pauseButtons(float seconds);
    engine::Widget* getWidgetByShortName(std::string_view name) const;

    // What a tap on the buildings does.
    void onRankList();
    void onStone();
    void onRecruit();
    void onGuild();
    void onMarket();
    void onCampaign();
    void onArena();
    void onKoming();
    void onAltar();
    void onLucky();
    void onSpring();
    void OnTower();
    void onBox();
    void OnStrong();  // no building leads to the forge

  protected:
    void update(float seconds) override;

  private:
    // The parts of one building; each pointer is null until it is bound, so a missing part can be
    // told from a bound one.
    struct Building {
        engine::Widget* panel = nullptr;
        engine::Widget* outline = nullptr;
        engine::Button* title = nullptr;
        engine::Button* picture = nullptr;
    };
    void bindBuilding(size_t index);
    void onTouch(size_t index, engine::TouchEvent event);
    void setHighlighted(const Building& building, bool highlighted);
    void SetAllFrameToNormal();
    void surfaceChanged() override;
    void drift(engine::ImageView* cloud, engine::Vec2 start);
    void followGuide();
    void restWhileCovered();
    engine::Vec2 middle() const;

    // Valid indices are 0 to 12: one fewer than the fourteen feature methods above, because
    // OnStrong has no building.
    std::array<Building, 13> buildings_;
    engine::ScrollView* near_ = nullptr;
    engine::ScrollView* far_ = nullptr;
    std::vector<engine::Node*> moving_;
    bool resting_ = false;
    int guideIndex_ = -1, level_ = -1;
    bool guideHoldsMap_ = false;
};
