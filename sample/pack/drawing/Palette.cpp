/*
 * Reduces a picture to a palette by median cut, and gives up when the loss would show. withPalette
 * gathers pixels into shades by a coarse key, choose splits the shades into boxes and averages
 * each box into a colour, and then each shade is matched to its nearest colour. The error is
 * summed on the way, so the indices are written only for a picture that passes. The same key links
 * a pixel to its shade and later to its index.
 */
#include "Palette.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <unordered_map>

namespace {

constexpr size_t mostColours = 256;
constexpr double visibleError = 2.5;  // of 255, on average over what isn't clear

using Channels = std::array<float, 4>;

// Pixels that are nearly alike.
struct Shade {
    Channels sum{};
    float count = 0;
    Channels mean() const { return {sum[0] / count, sum[1] / count, sum[2] / count, sum[3] / count}; }
};

// Colours count as much as they can be seen.
float distance(const Channels& a, const Channels& b) {
    // Colour differences shrink with the more opaque of the two alphas, while the alpha difference
    // counts in full. At alpha 51 the factor is .2, so a red difference of 10 adds 4 instead of
    // 100.
    const float seen = std::max(a[3], b[3]) / 255;
    float sum = (a[3] - b[3]) * (a[3] - b[3]);
    for (size_t i = 0; i < 3; ++i) sum += (a[i] - b[i]) * (a[i] - b[i]) * seen * seen;
    return sum;
}

uint32_t keyOf(const uint8_t* pixel) {
    if (pixel[3] == 0) return 0;
    // Six bits a channel, so values 0 to 3 fall together. The 1 keeps nearly clear black, whose
    // bits are all 0, apart from the key of fully clear pixels.
    return (pixel[0] >> 2 << 18 | pixel[1] >> 2 << 12 | pixel[2] >> 2 << 6 | pixel[3] >> 2) + 1u;
}

// A run of the shade list, `to` excluded. The boxes together cover the list without overlap.
struct Box {
    size_t from, to;
    size_t axis = 0;
    float spread = 0;
};

// Which axis of these shades differs most, weighted by how much of the picture they are.
void measure(Box& box, const std::vector<Shade>& shades) {
    Channels low{255, 255, 255, 255}, high{};
    float count = 0;
    for (size_t i = box.from; i < box.to; ++i) {
        const Channels mean = shades[i].mean();
        for (size_t c = 0; c < 4; ++c)
            low[c] = std::min(low[c], mean[c]), high[c] = std::max(high[c], mean[c]);
        count += shades[i].count;
    }
    for (size_t c = 0; c < 4; ++c) {
        if (high[c] - low[c] > high[box.axis] - low[box.axis]) box.axis = c;
    }
    // A box with a single shade can't be split, and a spread of 0 keeps it from being picked.
    box.spread = box.to - box.from < 2 ? 0 : (high[box.axis] - low[box.axis]) * std::sqrt(count);
}

// Takes the shades by value because splitting reorders them.
std::vector<Channels> choose(std::vector<Shade> shades) {
    std::vector<Box> boxes{{0, shades.size()}};
    measure(boxes[0], shades);
    while (boxes.size() < mostColours) {
        auto widest = std::ranges::max_element(boxes, {}, &Box::spread);
        if (widest->spread <= 0) break;
        Box lower = *widest;
        const size_t axis = lower.axis;
        const auto start = shades.begin();
        // Only this box's run is sorted, so the ranges of the other boxes stay valid.
        std::sort(start + std::ptrdiff_t(lower.from), start + std::ptrdiff_t(lower.to),
                  [axis](const Shade& a, const Shade& b) { return a.mean()[axis] < b.mean()[axis]; });
        float half = 0, sum = 0;
        for (size_t i = lower.from; i < lower.to; ++i) half += shades[i].count / 2;
        // Walks to the shade where half the pixels are reached, and leaves at least one shade for
        // the upper box. Counts 1, 1, 1, 5 have a half of 4: the walk stops at the third shade,
        // giving boxes of three and one.
        size_t middle = lower.from;
        while (middle + 2 < lower.to && sum + shades[middle].count < half) sum += shades[middle++].count;
        Box upper{middle + 1, lower.to};
        lower.to = middle + 1;
        lower.axis = 0;
        measure(lower, shades);
        measure(upper, shades);
        *widest = lower;
        // The push may move the boxes and leave `widest` dangling, so the lower half is stored
        // before it.
        boxes.push_back(upper);
    }
    std::vector<Channels> colours;
    for (const Box& box : boxes) {
        Shade all;
        for (size_t i = box.from; i < box.to; ++i) {
            for (size_t c = 0; c < 4; ++c) all.sum[c] += shades[i].sum[c];
            all.count += shades[i].count;
        }
        colours.push_back(all.mean());
    }
    return colours;
}

}  // namespace

std::optional<Indexed> withPalette(const Canvas::Pixels& pixels) {
    const size_t count = size_t(pixels.width) * size_t(pixels.height);
    std::unordered_map<uint32_t, Shade> byKey;
    for (size_t i = 0; i < count; ++i) {
        const uint8_t* pixel = &pixels.rgba[i * 4];
        Shade& shade = byKey[keyOf(pixel)];
        // Clear pixels add nothing, whatever colour hides in them, so their mean is 0 throughout.
        for (size_t c = 0; c < 4; ++c) shade.sum[c] += pixel[3] ? pixel[c] : 0;
        ++shade.count;
    }
    std::vector<Shade> shades;
    for (const auto& [key, shade] : byKey) shades.push_back(shade);
    // The order of a hash table is no reason for another file.
    std::ranges::sort(shades, {}, &Shade::sum);
    const std::vector<Channels> colours = choose(shades);

    Indexed result;
    for (const Channels& colour : colours) {
        auto part = [&](size_t c) { return uint8_t(std::lround(colour[c])); };
        result.palette.push_back({part(0), part(1), part(2), part(3)});
    }
    // Starting at 1 keeps the division below defined for a picture that is clear everywhere.
    double error = 0, seen = 1;
    std::unordered_map<uint32_t, uint8_t> nearest;
    for (const auto& [key, shade] : byKey) {
        const Channels mean = shade.mean();
        const auto best = std::ranges::min_element(
            colours, {}, [&](const Channels& colour) { return distance(colour, mean); });
        // Fits a byte because choose returns at most 256 colours.
        nearest[key] = uint8_t(best - colours.begin());
        if (mean[3] <= 0) continue;
        // Measured from the mean of a shade and weighted by its pixels; differences inside a shade
        // aren't counted.
        error += double(std::sqrt(distance(*best, mean)) * shade.count);
        seen += double(shade.count);
    }
    if (error / seen > visibleError) return {};
    result.indices.reserve(count);
    for (size_t i = 0; i < count; ++i) result.indices.push_back(nearest[keyOf(&pixels.rgba[i * 4])]);
    return result;
}
