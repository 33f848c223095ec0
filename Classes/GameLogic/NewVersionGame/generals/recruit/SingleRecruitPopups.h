#pragma once
#include "core/Screen.h"

class VGenInfo;
class VGenSoul;

// Small popups for one general, without a way to recruit again. They differ in what stands beside his
// picture.
class SingleRecruitPopup : public Screen {
  protected:
    explicit SingleRecruitPopup(const std::string& name);
    void showGeneral(int generalId);
};

// A new general, with his figures.
class NewRecruitDialogLayer : public SingleRecruitPopup {
  public:
    static engine::Ref<NewRecruitDialogLayer> create() { return engine::make<NewRecruitDialogLayer>(); }
    NewRecruitDialogLayer() : SingleRecruitPopup("NewRecruitDialogLayer") {}
    void ShowGen(const VGenInfo& general);
};

// A general who was there already, and the souls that came in his place.
class NewRecruitGenRepeatLayer : public SingleRecruitPopup {
  public:
    static engine::Ref<NewRecruitGenRepeatLayer> create() { return engine::make<NewRecruitGenRepeatLayer>(); }
    NewRecruitGenRepeatLayer() : SingleRecruitPopup("NewRecruitGenRepeatLayer") {}
    void ShowGen(const VGenSoul& souls);  // all that are held now
};

// Souls of a general.
class NewRecruitSoulLayer : public SingleRecruitPopup {
  public:
    static engine::Ref<NewRecruitSoulLayer> create() { return engine::make<NewRecruitSoulLayer>(); }
    NewRecruitSoulLayer() : SingleRecruitPopup("NewRecruitSoulLayer") {}
    void ShowGen(const VGenSoul& souls);
};
