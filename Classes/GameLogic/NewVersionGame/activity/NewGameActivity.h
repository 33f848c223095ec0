#pragma once

// The activity centre.
class NewGameActivity {
  public:
    // Whether that time, on the server's clock, lies in one of today's two feasts, at which energy is given
    // away.
    static bool isInPhysicPowerTakeTime(int time);
};
