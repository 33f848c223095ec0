#pragma once
#include "core/widgets/RowList.h"
#include "social/friends/FriendPage.h"

// The energy that friends have sent, the newest first, to be taken one by one or all at once.
class NewGetStrengthLayer : public FriendPage {
  public:
    static engine::Ref<NewGetStrengthLayer> create() { return engine::make<NewGetStrengthLayer>(); }
    NewGetStrengthLayer();
    void onBtnGetStength(const std::string& key);
    void onBtnGetAll();
    void addOneAndRefresh();  // one more has come: the oldest make room for it
    void delAllAndRefresh();

  protected:
    void update(float seconds) override;

  private:
    void showStrengthList();

    RowList list_;
    int shown_ = -1;  // changes of the store
};
