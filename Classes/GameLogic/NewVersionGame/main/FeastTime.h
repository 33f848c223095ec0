#pragma once

// Whether that time, on the server's clock, lies in one of today's two feasts, at which energy is given away.
bool isFeastTime(int time);
