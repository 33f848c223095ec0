#pragma once
#include <string>
#include <vector>

// A bond between generals that makes the first of them stronger when all of them fight together.
struct Fate {
    int generalId = 0;
    std::string name;
    std::string description;
    std::vector<int> partners;
};

// Those of a general whose partners the role has, too. An attribute from 1 to 6 leaves those that raise it.
std::vector<Fate> genLuckList(int generalId, int attribute = 0);
// Those of several generals; what two of them share is listed once.
std::vector<Fate> genLuckList(std::vector<int> generals, int attribute);
// The names of those that a lineup brings to life: the own generals' in it, with all partners beside them.
std::string getActiveGenLuck(const std::vector<int>& own, const std::vector<int>& lineup);
