#pragma once
#include <string>
#include <vector>

#include "FlightArmy.h"

// The animation files that the running battle has registered.
class FlightArmature {
  public:
    static FlightArmature* getFlightArmatureIndance();
    static void release();  // all of them; figures that still live keep what they show

    void loadArmature(const std::string& path);
    void loadArmature(int id, _FlightArmy_Type_ kind);  // all that the unit needs
    void loadRuseSkills();                              // those that the player can use, and their cut-in
    bool isExitArmatureRes(const std::string& path) const;

  private:
    FlightArmature() = default;
    ~FlightArmature();

    std::vector<std::string> paths_;
};
