#pragma once
#include "generals/roster/SidePage.h"

// Who the general was, and with whom he fights better.
class LifePage : public SidePage {
  public:
    explicit LifePage(int generalId);
};
