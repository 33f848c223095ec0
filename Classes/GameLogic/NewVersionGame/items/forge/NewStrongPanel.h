#pragma once
#include "core/Screen.h"
#include "enm/Enm.pb.h"

class VItem;

// A small forge for one piece that a general wears: a level with each tap.
class NewStrongPanel : public Screen {
  public:
    // None when the general wears nothing in that slot.
    static engine::Ref<NewStrongPanel> create(EEqupType equpType, int genId);
    NewStrongPanel(EEqupType equpType, int genId);

    void OnStrong();
    void RespStrong();  // the stores have the stronger piece

  protected:
    void update(float seconds) override;
    void closed() override;

  private:
    const VItem* piece() const;
    void initHoles(const VItem& piece);
    void initView(const VItem& piece);

    EEqupType slot_;
    int generalId_;
    std::string highestLevelText_;
    int shownValue_ = 0;
    int shownGenerals_ = -1, shownCoin_ = -1;
};
