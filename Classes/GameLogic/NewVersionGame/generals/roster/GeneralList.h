#pragma once
#include <optional>
#include <vector>

#include "data/CLoadXml.h"
#include "engine/ui/ScrollView.h"

// The list of the generals screen: first those that the player has, then those that he may still win. Cells
// are built when they first come into view.
class GeneralList {
  public:
    // `chosen` gets the id of the general that was touched.
    GeneralList(engine::Widget* root, engine::Handler<int> chosen);

    void show(FilterGenType filter);  // from the top
    void refresh();                   // every frame: the stores may have changed, or the list has moved
    const std::vector<int>& owned() const { return owned_; }

  private:
    struct Entry {
        int generalId = 0;
        bool owned = false;
        engine::Vec2 place;
        engine::Widget* cell = nullptr;
    };
    void addSvList();
    void loadSvList(const std::vector<int>& others);
    void showInView();
    engine::Widget* addCell(const Entry& entry);

    engine::ScrollView* view_;
    engine::Widget* mark_;
    engine::Widget* root_;
    engine::Ref<engine::Widget> ownedModel_, otherModel_;
    engine::Handler<int> chosen_;
    FilterGenType filter_ = FILTER_ALL;
    std::vector<int> owned_;  // in the order of the list
    std::vector<Entry> entries_;
    int shownChanges_ = -1;
    std::optional<engine::Vec2> shownPosition_;
};
