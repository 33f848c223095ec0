#pragma once

#include <string>
#include <vector>

// Sound as it leaves an instrument: samples between -1 and 1.
constexpr int sampleRate = 32000;

// Instruments: qin (deep string), pipa (bright string), flute, bell, gong, drum, wood, and noises: swing,
// hiss, blast. `seconds` is how long the player holds the note; strings and metal ring on by themselves.
std::vector<float> playNote(const std::string& instrument, double frequency, double seconds, unsigned seed);

// "A4" is 440. Also plain numbers.
double frequencyOf(const std::string& note);
