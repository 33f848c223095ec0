#pragma once
#include <string>
#include <string_view>

#include "core/Screen.h"

// Redeems a gift code at its service. The button of the open screen waits for the answer, which the player
// hears of even when the screen is gone; a success closes it.
void exchangeGiftCode(std::string_view screen, const std::string& code);

// Off while a request of the screen is under way. Nothing happens when the screen has closed.
void letButtonWait(std::string_view screen, std::string_view button, bool wait);
