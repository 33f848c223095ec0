#pragma once

// Wordings of the text table with which many features refuse.
namespace refusals {

constexpr int tryAgain = 73, somethingWentWrong = 593, levelTooLow = 644, systemError = 1000;
constexpr int opensAtLevel = 1031;  // with the level

}  // namespace refusals
