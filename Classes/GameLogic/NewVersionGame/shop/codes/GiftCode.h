#pragma once
#include <string>
#include <string_view>

#include "core/Screen.h"

// Redeems a gift code at its service. The button of the screen waits for the answer, which the player hears
// of even when the screen is gone; a success closes it.
void exchangeGiftCode(Screen* screen, const std::string& code);

// Off while a request of the screen is under way. Nothing happens when the screen has closed.
void letButtonWait(const engine::Weak<Screen>& screen, std::string_view button, bool wait);
void closeAfterSuccess(const engine::Weak<Screen>& screen);
