#pragma once
#include <string>

#include "core/Screen.h"
#include "core/widgets/DragPicture.h"
#include "generals/ShowsGeneral.h"
#include "msg/KqMShowGeneralInfo.pb.h"

namespace engine {
class ScrollView;
}

// One general and the equipment in the bag: a piece is dragged onto him to wear it and back to the bag to
// take it off.
class NewGeneralInfoLayer : public Screen, public ShowsGeneral {
  public:
    void generalChanged(const VGenInfo& general) override;
    static engine::Ref<NewGeneralInfoLayer> create(const VGenInfo& general) {
        return engine::make<NewGeneralInfoLayer>(general);
    }
    explicit NewGeneralInfoLayer(const VGenInfo& general);

    void ShowGen(const VGenInfo& general);  // also after what he wears has changed
    int getGenId() const { return general_.genid(); }
    const VItem* getGenVItem(EEqupType type) const;
    void updateVItem(EEqupType type, const VItem* piece);  // what he wears there has changed

  private:
    void showFigures();
    void showQuality();
    void showWorn();
    void InitList();
    void OnClose();

    // What is dragged comes from the bag, or else from a slot.
    struct Drag {
        std::string icon;  // empty: nothing is held
        int bagPosition = 0, slot = 0;
    };
    void onTouch(engine::Widget* piece, engine::TouchEvent event, const Drag& source);
    void hold(engine::Widget* piece, const Drag& source);
    void OnMoveItem(const engine::Widget* piece);
    void OnCanceItem(engine::Vec2 place);  // let go elsewhere
    void OnReleaseItem();                  // let go where it lay
    void endDrag();
    bool isOverSlots(engine::Vec2 place) const;
    bool isOverList(engine::Vec2 place) const;

    VGenInfo general_;
    engine::ScrollView* list_ = nullptr;
    Drag drag_;
    DragPicture dragged_;  // from the first move on
};
