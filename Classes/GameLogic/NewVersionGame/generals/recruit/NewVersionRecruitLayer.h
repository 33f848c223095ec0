#pragma once
#include <string>

#include "core/Screen.h"
#include "enm/Enm.pb.h"
#include "generals/Recruiting.h"

class RespRecruitGeneralMsg;
class RespRecruitGeneralTenTimesMsg;
class RespRecruitShowMsg;

// The pub, where generals are recruited: for coin, for gold, or ten at once. What is free, what it costs and
// who comes is for the server to say.
class NewVersionRecruitLayer : public Screen, public Recruiting {
  public:
    static engine::Ref<NewVersionRecruitLayer> create() { return engine::make<NewVersionRecruitLayer>(); }
    NewVersionRecruitLayer();

    void ReqRecruitGeneral(RecruitType kind);
    void ReqRecruitGeneralTen(RecruitType kind);
    void OnRecruit(engine::Widget* button);  // of the kind that the tag around it names
    void OnClose();
    void reconnected() override;

    void RespRecruitShow(const RespRecruitShowMsg& reply);
    // What came is in the stores already.
    void RespRecruitGeneral(const RespRecruitGeneralMsg& reply);
    void RespRecruitGeneralTen(const RespRecruitGeneralTenTimesMsg& reply);

    void onTreasureChangeCoinAndGold(int coin, int gold) override;
    // Off from a request until its result, or the tip about missing money, is closed. Shown every frame.
    void setRecruitTouchable(bool touchable) override;

    RecruitType lastKind() const { return lastKind_; }  // of the last recruit for one
    std::string price(RecruitType kind) const;
    int previousSouls = 0;  // held before the last recruit that brought souls

  protected:
    void update(float seconds) override;

  private:
    void OnRecruitOne(engine::Widget* button);
    void skipPaidSteps();
    void UpdateRecruitData();
    void showLeft(int seconds);
    void showMiddle(int seconds);
    void UpdateBtnCartoon();
    enum class Hint { none, still, pulsing };
    void showHint(Hint hint);

    RecruitType lastKind_ = RecruitType_Coin;
    int freeADay_ = 0;
    std::string freeText_;  // the layout's, with two marks
};
