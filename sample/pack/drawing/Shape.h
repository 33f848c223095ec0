#pragma once

#include <string_view>
#include <vector>

// An outline made of lines and curves, in picture units, y down.
class Shape {
  public:
    enum class Op { Move, Line, Curve, Close };
    struct Step {
        Op op;
        double x1 = 0, y1 = 0, x2 = 0, y2 = 0, x = 0, y = 0;
    };

    Shape() = default;
    // Path data as SVG writes it: M L H V C S Q T A Z, capitals absolute, small letters relative.
    explicit Shape(std::string_view pathData);

    Shape& move(double x, double y);
    Shape& line(double x, double y);
    Shape& curve(double x1, double y1, double x2, double y2, double x, double y);
    Shape& quad(double x1, double y1, double x, double y);
    Shape& arc(double rx, double ry, double turn, bool large, bool clockwise, double x, double y);
    Shape& close();
    Shape& add(const Shape& other);

    Shape moved(double dx, double dy) const { return changed(1, 0, 0, 1, dx, dy); }
    Shape scaled(double sx, double sy) const { return changed(sx, 0, 0, sy, 0, 0); }
    Shape rotated(double degrees) const;

    const std::vector<Step>& steps() const { return steps_; }

  private:
    Shape changed(double xx, double yx, double xy, double yy, double dx, double dy) const;

    std::vector<Step> steps_;
    double x_ = 0, y_ = 0, startX_ = 0, startY_ = 0;
};

Shape rect(double x, double y, double width, double height, double radius = 0);
Shape ellipse(double x, double y, double rx, double ry);
inline Shape circle(double x, double y, double r) { return ellipse(x, y, r, r); }

// Path data put together from text and numbers: path("M", x, y, "h", w, "Z").
template <class... Parts>
Shape path(const Parts&... parts);

#include "Shape.inl"
