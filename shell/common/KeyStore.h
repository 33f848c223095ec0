#pragma once
#include <string>

// The key that the game encrypts secrets with: a file in `folder` that only this device's user can read, made
// at first use and made anew when it was cut short. False when there is none; then nothing secret is kept.
bool readKey(const std::string& folder, unsigned char (&key)[32]);
