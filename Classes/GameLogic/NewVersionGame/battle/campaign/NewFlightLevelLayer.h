#pragma once
#include "core/Screen.h"
#include "engine/ui/ScrollView.h"

struct FLIGHTLEVEL_CONF;
struct NEWMAP_DATA;

// The stages of a chapter as a list, in one difficulty: what they tell and bring, and the chapter's chest.
class NewFlightLevelLayer : public Screen {
  public:
    static engine::Ref<NewFlightLevelLayer> create(int chapterId) {
        return engine::make<NewFlightLevelLayer>(chapterId);
    }
    explicit NewFlightLevelLayer(int chapterId);

    void setIsSendMsg(bool sending) { sending_ = sending; }  // until the server has answered
    void newHelpEnterFlight() const;

  private:
    void showDifficulty(int difficulty);
    void addStage(const FLIGHTLEVEL_CONF& stage);
    void OnItemSelect(int stage);
    void select(int stage);
    void OnBtnGiftBox();
    void OnClose();

    engine::ScrollView* list_ = nullptr;
    int chapter_;
    const NEWMAP_DATA* map_ = nullptr;
    int selected_ = -1, openStages_ = 0;
    bool sending_ = false;
};
