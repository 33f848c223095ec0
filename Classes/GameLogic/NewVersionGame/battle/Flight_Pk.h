#pragma once
#include "battle/FlightArmy.h"
#include "core/Screen.h"

// Both armies face each other before they fight; a tap lets them loose. Registered as "Flight_Pk".
class Flight_Pk : public Screen {
  public:
    static engine::Ref<Flight_Pk> create(const Armies& armies) { return engine::make<Flight_Pk>(armies); }
    explicit Flight_Pk(const Armies& armies);

  private:
    enum Stage { APPEARING, WAITING, LEAVING };

    void showArmy(int place, const FlightArmy* army, std::initializer_list<const char*> bones);
    void OnStartFlight();

    engine::Figure* show_ = nullptr;
    Stage stage_ = APPEARING;
};
