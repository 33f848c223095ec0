#pragma once

// A battle whose end the server may not have heard of; it is registered as "FlightLogic".
class PendingBattle {
  public:
    virtual ~PendingBattle() = default;
    virtual void ResendResult() = 0;
};
