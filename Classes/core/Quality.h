#pragma once
#include <algorithm>
#include <string>

#include "engine/base/Geometry.h"

// How items and generals show their quality. Items have qualities 1 to 5, generals 1 to 11.

// The frame around a head or an icon; none for quality 0.
inline std::string QualityFrameImage(int quality) {
    if (quality <= 0) return "";
    return "ui/NewVersionUI/general/quality/npz" + std::to_string(std::min(quality, 11)) + ".png";
}

// Bright: for names on lacquer.
inline engine::Color QualityNameColor(int quality) {
    static constexpr engine::Color colors[] = {{255, 255, 255, 255},
                                               {21, 219, 35, 255},
                                               {36, 212, 233, 255},
                                               {215, 84, 242, 255},
                                               {225, 114, 38, 255}};
    return colors[std::clamp(quality, 1, 5) - 1];
}
