/*
 * Small value types for points, sizes, rectangles, colours and affine transforms, all in floats
 * but the colours. The y axis points up, so a rectangle's x and y are its left and bottom edges.
 * Transforms chain by multiplication, and inverse() leads a point back, for instance to test it
 * against a rectangle.
 */
#pragma once
#include <algorithm>
#include <cstdint>

namespace engine {

struct Vec2 {
    float x = 0, y = 0;
    friend Vec2 operator+(Vec2 a, Vec2 b) { return {a.x + b.x, a.y + b.y}; }
    friend Vec2 operator-(Vec2 a, Vec2 b) { return {a.x - b.x, a.y - b.y}; }
    friend Vec2 operator*(Vec2 a, float factor) { return {a.x * factor, a.y * factor}; }
    friend bool operator==(Vec2, Vec2) = default;
};

struct Size {
    float width = 0, height = 0;
    friend bool operator==(Size, Size) = default;
};

struct Rect {
    float x = 0, y = 0, width = 0, height = 0;
    float right() const { return x + width; }
    float top() const { return y + height; }
    // Left and bottom edges are inside, right and top ones are not, so a point on the border of
    // two neighbours belongs to one of them.
    bool contains(Vec2 p) const { return p.x >= x && p.y >= y && p.x < right() && p.y < top(); }
    bool intersects(const Rect& other) const {
        // Strict comparisons: rectangles that only touch don't intersect.
        return x < other.right() && other.x < right() && y < other.top() && other.y < top();
    }
    Rect intersection(const Rect& other) const {
        float left = std::max(x, other.x), bottom = std::max(y, other.y);
        // Without the clamp, rectangles apart would give a negative size: 0 to 10 against 20 to 25
        // has its left at 20 and a width of 10 - 20, which becomes 0.
        return {left, bottom, std::max(0.f, std::min(right(), other.right()) - left),
                std::max(0.f, std::min(top(), other.top()) - bottom)};
    }
    friend bool operator==(const Rect&, const Rect&) = default;
};

struct Color {
    uint8_t r = 255, g = 255, b = 255, a = 255;
    friend bool operator==(Color, Color) = default;
};

// x' = a x + c y + tx, y' = b x + d y + ty
struct Transform {
    float a = 1, b = 0, c = 0, d = 1, tx = 0, ty = 0;
    Vec2 apply(Vec2 p) const { return {a * p.x + c * p.y + tx, b * p.x + d * p.y + ty}; }
    // First `inner`, then this.
    Transform operator*(const Transform& inner) const {
        // The inner shift passes through the outer scale: scale 2 times a shift of 3 has tx = 6.
        return {a * inner.a + c * inner.b,        b * inner.a + d * inner.b,
                a * inner.c + c * inner.d,        b * inner.c + d * inner.d,
                a * inner.tx + c * inner.ty + tx, b * inner.tx + d * inner.ty + ty};
    }
    // A transform that flattens everything (scale 0) has no inverse: everything maps to far away, so that
    // no point lies inside.
    Transform inverse() const {
        float determinant = a * d - b * c;
        if (determinant == 0) return {0, 0, 0, 0, -1e9f, -1e9f};
        float f = 1 / determinant;
        // Scale 2 with tx = 6 has determinant 4 and gives scale 0.5 with tx = -3, so 10 goes back
        // to 2.
        return {d * f, -b * f, -c * f, a * f, (c * ty - d * tx) * f, (b * tx - a * ty) * f};
    }
    friend bool operator==(const Transform&, const Transform&) = default;
};

}  // namespace engine
