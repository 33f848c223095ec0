/*
 * Collects log lines in a vector by way of a sink that is in place as long as the object lives.
 * The destructor takes the sink away and sets the level to warning, whatever it was before.
 */
#pragma once
#include <string>
#include <string_view>
#include <vector>

#include "engine/base/Log.h"

// The lines that are logged while it lives, from this level up.
class LogLines {
  public:
    explicit LogLines(engine::log::Level least = engine::log::Level::warning) {
        engine::log::setLevel(least);
        // The sink gets this object's address, so the object must stay where it is; hence no
        // copies.
        engine::log::setSink([](engine::log::Level, std::string_view line,
                                void* self) { static_cast<LogLines*>(self)->lines.emplace_back(line); },
                             this);
    }
    ~LogLines() {
        engine::log::setSink(nullptr, nullptr);
        engine::log::setLevel(engine::log::Level::warning);
    }
    LogLines(const LogLines&) = delete;
    LogLines& operator=(const LogLines&) = delete;

    int with(std::string_view text) const {  // how many hold it
        int count = 0;
        for (const std::string& line : lines) count += line.find(text) != line.npos;
        return count;
    }

    std::vector<std::string> lines;
};
