#pragma once
#include <algorithm>
#include <string>

#include "engine/base/Geometry.h"

// How items and generals show their quality. Items have qualities 1 to 5, generals 1 to 11.

// Numbers on lacquer: what falls short, what suffices, a price.
inline constexpr engine::Color shortColor{0xF0, 0x8A, 0x70}, enoughColor{0x9B, 0xCB, 0xAE},
    priceColor{0xF2, 0xCF, 0x7A};
// On paper: writing, what stands out or falls short, and what an empty field asks for.
inline constexpr engine::Color inkColor{0x2A, 0x20, 0x1A}, vermilionColor{0xB2, 0x3A, 0x2B},
    placeholderColor{0x7A, 0x64, 0x46};

// The frame around a head or an icon; none for quality 0.
inline constexpr const char* QualityFrameImages[] = {
    "",
    "ui/NewVersionUI/general/quality/npz1.png",
    "ui/NewVersionUI/general/quality/npz2.png",
    "ui/NewVersionUI/general/quality/npz3.png",
    "ui/NewVersionUI/general/quality/npz4.png",
    "ui/NewVersionUI/general/quality/npz5.png",
    "ui/NewVersionUI/general/quality/npz6.png",
    "ui/NewVersionUI/general/quality/npz7.png",
    "ui/NewVersionUI/general/quality/npz8.png",
    "ui/NewVersionUI/general/quality/npz9.png",
    "ui/NewVersionUI/general/quality/npz10.png",
    "ui/NewVersionUI/general/quality/npz11.png",
};
inline std::string QualityFrameImage(int quality) { return QualityFrameImages[std::clamp(quality, 0, 11)]; }

// Light: for names on lacquer.
inline constexpr engine::Color QualityNameColors[] = {
    {0xF3, 0xE3, 0xBE}, {0x9F, 0xCF, 0x96}, {0x8F, 0xC3, 0xE6}, {0xD3, 0xA6, 0xE6}, {0xF2, 0xA8, 0x5E}};
inline engine::Color QualityNameColor(int quality) {
    return QualityNameColors[std::clamp(quality, 1, 5) - 1];
}

// Dark: for names on paper.
inline constexpr engine::Color QualityColors[] = {{0x62, 0x5A, 0x4B}, {0x3A, 0x5C, 0x3A}, {0x2F, 0x5A, 0x78},
                                                  {0x62, 0x42, 0x73}, {0x97, 0x59, 0x22}, {0x86, 0x2C, 0x20},
                                                  {0x2F, 0x56, 0x3C}, {0x21, 0x45, 0x66}, {0x4F, 0x30, 0x5F},
                                                  {0x7E, 0x44, 0x15}, {0x6B, 0x17, 0x14}};
inline engine::Color QualityInkColor(int quality) { return QualityColors[std::clamp(quality, 1, 11) - 1]; }
