#pragma once
#include "core/Screen.h"
#include "enm/Enm.pb.h"

class RespRecruitGeneralMsg;
class VGenInfo;
struct Reward;

// Who came when one general was recruited. A general is revealed on a large card first and waits for a tap;
// souls lie open at once.
class NewCommonRecruitPopLayer : public Screen {
  public:
    static engine::Ref<NewCommonRecruitPopLayer> create() {
        return engine::make<NewCommonRecruitPopLayer>(true);
    }
    // For a general who came another way: shows him at once and can only be closed.
    static engine::Ref<NewCommonRecruitPopLayer> createGuild() {
        return engine::make<NewCommonRecruitPopLayer>(false);
    }
    explicit NewCommonRecruitPopLayer(bool recruiting);

    void ShowGen(const RespRecruitGeneralMsg& reply);
    void ShowGen(const VGenInfo& general);

    engine::Widget* getCloseBtn() const { return widget("Button_Sure"); }

    void OnClose();
    void OnRecruitAgain();

  private:
    void showPrice();
    void showWon(const Reward& reward);
    void reveal(const VGenInfo& general, bool isNew);
    void waitForTap(bool waiting);
    void OnReveal();
    void setButtonsTouchable(bool touchable);

    engine::Widget* result_ = nullptr;  // the small card
    engine::Widget* reveal_ = nullptr;
};
