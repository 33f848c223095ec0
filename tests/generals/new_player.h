#pragma once
#include <memory>

#include "generals/GeneralManager.h"

// The store lives as long as the program, and there is no way back from owning a general.
inline void forgetGenerals() {
    GeneralManager* store = GeneralManager::getInstance();
    std::destroy_at(store);
    std::construct_at(store);
}
