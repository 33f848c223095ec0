/*
 * Turns path data and drawing calls into a flat list of moves, lines, cubic curves and closes. The
 * constructor reads commands through Reader and hands them to the public methods, which add steps
 * and keep the current point up to date; relative commands, reflected handles, quad and arc all
 * start from that point. Quadratic curves and arcs become cubics on the way in, so whoever walks
 * the steps needs just four kinds. Transformations return a changed copy.
 */
#include "Shape.h"

#include <algorithm>
#include <cctype>
#include <cmath>
#include <cstdlib>
#include <numbers>
#include <stdexcept>

namespace {

// Keeps its own copy of the text, because strtod needs a terminated string and a view may have no
// end mark.
class Reader {
  public:
    explicit Reader(std::string_view data) : data_(data) {}

    // Also skips spaces and commas, so it has to run before a command is taken; atCommand does
    // this through it.
    bool atEnd() {
        while (at_ < data_.size() && (std::isspace(byte()) || data_[at_] == ',')) ++at_;
        return at_ == data_.size();
    }
    bool atCommand() { return !atEnd() && std::isalpha(byte()); }
    char command() { return data_[at_++]; }
    double number() {
        if (atEnd()) throw std::runtime_error("path data ends too early: " + data_);
        char* end = nullptr;
        // Takes the longest number it can and stops there, so "10-5" reads as 10 and then -5
        // without a separator.
        const double value = std::strtod(data_.c_str() + at_, &end);
        const size_t next = end - data_.c_str();
        if (next == at_) throw std::runtime_error("no number in path data: " + data_.substr(at_));
        at_ = next;
        return value;
    }

  private:
    unsigned char byte() const { return static_cast<unsigned char>(data_[at_]); }

    std::string data_;
    size_t at_ = 0;
};

}  // namespace

// A command letter stays in force for the numbers that follow it, so "L1 1 2 2" draws two lines.
// Numbers before the first letter throw as an unknown command.
Shape::Shape(std::string_view pathData) {
    Reader in(pathData);
    char command = 0;
    double handleX = 0, handleY = 0;  // last control point, for S and T
    while (!in.atEnd()) {
        if (in.atCommand())
            command = in.command();
        else if (command == 'M' || command == 'm')
            command = command == 'M' ? 'L' : 'l';
        const bool relative = std::islower(static_cast<unsigned char>(command));
        // Fixed before any number is read, so all points of a relative curve count from where it
        // starts.
        const double ox = relative ? x_ : 0, oy = relative ? y_ : 0;
        auto x = [&] { return ox + in.number(); };
        auto y = [&] { return oy + in.number(); };
        bool curved = false;
        switch (std::toupper(static_cast<unsigned char>(command))) {
            case 'M': {
                // Read in separate declarations, since the order in which call arguments are
                // evaluated isn't fixed and x and y could be swapped.
                const double px = x(), py = y();
                move(px, py);
                break;
            }
            case 'L': {
                const double px = x(), py = y();
                line(px, py);
                break;
            }
            case 'H': line(x(), y_); break;
            case 'V': line(x_, y()); break;
            case 'C':
            case 'S': {
                // S mirrors the last control point in the current point: with a handle at (10, 10)
                // and the pen at (10, 0), it begins towards (10, -10). C replaces the mirrored
                // point with its own.
                double x1 = 2 * x_ - handleX, y1 = 2 * y_ - handleY;
                if (command == 'C' || command == 'c') x1 = x(), y1 = y();
                handleX = x(), handleY = y();
                const double px = x(), py = y();
                curve(x1, y1, handleX, handleY, px, py);
                curved = true;
                break;
            }
            case 'Q':
            case 'T': {
                handleX = 2 * x_ - handleX, handleY = 2 * y_ - handleY;
                if (command == 'Q' || command == 'q') handleX = x(), handleY = y();
                const double px = x(), py = y();
                quad(handleX, handleY, px, py);
                curved = true;
                break;
            }
            case 'A': {
                // Radii, angle and flags are never offset, even for a small `a`. The flags are
                // read as plain numbers, so they need a separator between them.
                const double rx = in.number(), ry = in.number(), turn = in.number();
                const bool large = in.number() != 0, clockwise = in.number() != 0;
                const double px = x(), py = y();
                arc(rx, ry, turn, large, clockwise, px, py);
                break;
            }
            case 'Z': close(); break;
            default: throw std::runtime_error("unknown command in path data: " + std::string(pathData));
        }
        // With the handle on the current point, a following S or T mirrors it onto itself and
        // starts without a bend.
        if (!curved) handleX = x_, handleY = y_;
    }
}

// Also remembers the start of the outline, to which close returns.
Shape& Shape::move(double x, double y) {
    steps_.push_back({Op::Move, 0, 0, 0, 0, x, y});
    x_ = startX_ = x;
    y_ = startY_ = y;
    return *this;
}

Shape& Shape::line(double x, double y) {
    steps_.push_back({Op::Line, 0, 0, 0, 0, x, y});
    x_ = x;
    y_ = y;
    return *this;
}

Shape& Shape::curve(double x1, double y1, double x2, double y2, double x, double y) {
    steps_.push_back({Op::Curve, x1, y1, x2, y2, x, y});
    x_ = x;
    y_ = y;
    return *this;
}

Shape& Shape::quad(double x1, double y1, double x, double y) {
    // The same curve raised to a cubic, with both handles two thirds of the way to the control
    // point. From 0 by way of 3 to 6, they lie at 2 and 4.
    return curve(x_ + (x1 - x_) * 2 / 3, y_ + (y1 - y_) * 2 / 3, x + (x1 - x) * 2 / 3, y + (y1 - y) * 2 / 3,
                 x, y);
}

// End points to centre, then quarter turns at most, each as one curve.
Shape& Shape::arc(double rx, double ry, double turn, bool large, bool clockwise, double x, double y) {
    const double angle = turn * std::numbers::pi / 180, cosine = std::cos(angle), sine = std::sin(angle);
    const double dx = (x_ - x) / 2, dy = (y_ - y) / 2;
    // Half the chord, turned into the ellipse's own axes.
    const double px = cosine * dx + sine * dy, py = cosine * dy - sine * dx;
    const double reach = px * px / (rx * rx) + py * py / (ry * ry);
    // Start and end are the same point, so no centre can be found and nothing is added.
    if (reach == 0) return *this;
    // Radii too short to span the chord grow until they just do. With radii of 5 and a chord of
    // 20, reach is 100 / 25 = 4, so both double to 10.
    if (reach > 1) rx *= std::sqrt(reach), ry *= std::sqrt(reach);
    const double spare = std::max(0.0, 1 / std::min(1.0, reach) - 1);
    // Two ellipses pass through both points, and the flags choose between their centres. After
    // growing, spare is 0 and the centre is the middle of the chord.
    const double k = (large == clockwise ? -1 : 1) * std::sqrt(spare);
    const double ux = k * rx * py / ry, uy = -k * ry * px / rx;
    const double cx = cosine * ux - sine * uy + (x_ + x) / 2, cy = sine * ux + cosine * uy + (y_ + y) / 2;
    const double from = std::atan2((py - uy) / ry, (px - ux) / rx),
                 to = std::atan2((-py - uy) / ry, (-px - ux) / rx);
    double sweep = to - from;
    // atan2 gives angles within a half turn, so the difference may run the wrong way round; a full
    // turn corrects it. Growing angles are clockwise because y points down.
    if (clockwise && sweep < 0) sweep += 2 * std::numbers::pi;
    if (!clockwise && sweep > 0) sweep -= 2 * std::numbers::pi;

    // The small allowance keeps a rounding error from adding a piece: a half turn gives two
    // pieces, not three.
    const int pieces = static_cast<int>(std::ceil(std::abs(sweep) / (std::numbers::pi / 2) - 1e-6));
    // The handle length that makes a cubic follow a circle arc, about .552 for a quarter turn.
    const double step = sweep / pieces, handle = 4.0 / 3 * std::tan(step / 4);
    // Takes a point on the unit circle to the stretched, turned and moved ellipse.
    auto place = [&](double ex, double ey) {
        return std::pair(cx + cosine * rx * ex - sine * ry * ey, cy + sine * rx * ex + cosine * ry * ey);
    };
    for (int i = 0; i < pieces; ++i) {
        const double a = from + i * step, b = a + step;
        const auto [x1, y1] = place(std::cos(a) - handle * std::sin(a), std::sin(a) + handle * std::cos(a));
        const auto [x2, y2] = place(std::cos(b) + handle * std::sin(b), std::sin(b) - handle * std::cos(b));
        const auto [ex, ey] = place(std::cos(b), std::sin(b));
        curve(x1, y1, x2, y2, ex, ey);
    }
    return *this;
}

Shape& Shape::close() {
    steps_.push_back({Op::Close});
    // The pen goes back to the start, so a relative command after a close counts from there.
    x_ = startX_;
    y_ = startY_;
    return *this;
}

Shape& Shape::add(const Shape& other) {
    steps_.insert(steps_.end(), other.steps_.begin(), other.steps_.end());
    x_ = other.x_;
    y_ = other.y_;
    return *this;
}

Shape Shape::rotated(double degrees) const {
    const double a = degrees * std::numbers::pi / 180;
    // Positive degrees turn clockwise on screen: 90 takes (1, 0) to (0, 1), which is downwards.
    return changed(std::cos(a), std::sin(a), -std::sin(a), std::cos(a), 0, 0);
}

Shape Shape::changed(double xx, double yx, double xy, double yy, double dx, double dy) const {
    Shape result = *this;
    auto apply = [&](double& x, double& y) {
        // The old x is kept because y needs it after x has been overwritten.
        const double px = x;
        x = xx * px + xy * y + dx;
        y = yx * px + yy * y + dy;
    };
    for (Step& step : result.steps_) {
        apply(step.x1, step.y1);
        apply(step.x2, step.y2);
        apply(step.x, step.y);
    }
    // The pen and the outline's start move along, so more steps can be added to the result.
    apply(result.x_, result.y_);
    apply(result.startX_, result.startY_);
    return result;
}

Shape rect(double x, double y, double width, double height, double radius) {
    // Opposite corners can't overlap: a 10 by 4 rectangle with radius 3 gets 2. A radius of zero
    // or less gives plain corners.
    const double r = std::min({radius, width / 2, height / 2});
    Shape shape;
    if (r <= 0)
        return shape.move(x, y).line(x + width, y).line(x + width, y + height).line(x, y + height).close();
    const double right = x + width, bottom = y + height;
    return shape.move(x + r, y)
        .line(right - r, y)
        .arc(r, r, 0, false, true, right, y + r)
        .line(right, bottom - r)
        .arc(r, r, 0, false, true, right - r, bottom)
        .line(x + r, bottom)
        .arc(r, r, 0, false, true, x, bottom - r)
        .line(x, y + r)
        .arc(r, r, 0, false, true, x + r, y)
        .close();
}

// Two half turns, because an arc that ends where it starts would add nothing.
Shape ellipse(double x, double y, double rx, double ry) {
    return Shape()
        .move(x + rx, y)
        .arc(rx, ry, 0, false, true, x - rx, y)
        .arc(rx, ry, 0, false, true, x + rx, y)
        .close();
}
