#pragma once
#include <string>
#include <vector>

#include "battle/FlightArmy.h"

// The animation files that a battle has registered, for as long as it lasts. Figures that live on keep what
// they show.
class FlightArmature {
  public:
    FlightArmature() = default;
    FlightArmature(const FlightArmature&) = delete;
    FlightArmature& operator=(const FlightArmature&) = delete;
    ~FlightArmature();

    void loadArmature(const std::string& path);
    void loadArmature(int id, _FlightArmy_Type_ kind);  // all that the unit needs
    void loadRuseSkills();                              // those that the player can use, and their cut-in
    bool isExitArmatureRes(const std::string& path) const;

  private:
    std::vector<std::string> paths_;
};
