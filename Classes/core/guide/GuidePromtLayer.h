#pragma once
#include "core/Screen.h"

// What each prompt explains.
enum GuidePromtType : int {
    GUIDE_PROMT_RUSES,
    GUIDE_PROMT_STRENGTHEN,
    GUIDE_PROMT_SMELT,
    GUIDE_PROMT_MARKET,
    GUIDE_PROMT_CAMPAIGN,
};

// Explains a feature when the player first comes to it. A touch anywhere closes it.
class GuidePromtLayer : public Screen {
  public:
    static bool tryCreate(GuidePromtType type);  // once for each type; the device remembers
    static void create(GuidePromtType type);

    explicit GuidePromtLayer(GuidePromtType type);
};
