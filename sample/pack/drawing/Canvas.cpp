/*
 * Draws vector shapes with cairo on an image of twice the asked size and averages it down to plain
 * RGBA bytes at the end. A shape first becomes the context's current path; the colour or gradient
 * is set after that, because a gradient is measured by the path's box. Soft and carved shapes take
 * a detour: their coverage goes into a float field, is changed there and comes back as a mask for
 * one colour. The cairo context is shared state, so a Scope saves it on creation and restores it
 * on destruction, and nested scopes must end in reverse order.
 */
#include "Canvas.h"

#include <cairo.h>

#include <algorithm>
#include <cmath>
#include <cstring>
#include <stdexcept>

namespace {

// Device pixels per canvas unit along each axis. pixels() has the same 2 written into its loops,
// so the two must change together.
constexpr double oversampling = 2;

// Three passes of a running mean come close to a Gaussian.
void blurRows(std::vector<float>& field, int width, int height, double deviation) {
    // Three means over 2r + 1 samples have a variance of ((2r + 1)² - 1) / 4; solved for r this is
    // the formula. A deviation of 2 gives (4.12 - 1) / 2 = 1.56, so radius 2. Below about .87 the
    // radius rounds to 0 and the field stays sharp.
    const int radius = static_cast<int>(std::lround((std::sqrt(4 * deviation * deviation + 1) - 1) / 2));
    if (radius < 1) return;
    std::vector<float> row(width);
    for (int y = 0; y < height; ++y) {
        float* line = &field[size_t(y) * width];
        for (int pass = 0; pass < 3; ++pass) {
            // The mean is written back into line, so it must be taken from a copy; the sum still
            // has to subtract old values that are already overwritten.
            std::copy(line, line + width, row.begin());
            double sum = 0;
            // Holds the samples right of the window's centre for x = 0, less the last one, which
            // the loop adds on its first turn.
            for (int x = 0; x < std::min(radius, width); ++x) sum += row[x];
            for (int x = 0; x < width; ++x) {
                if (x + radius < width) sum += row[x + radius];
                if (x - radius - 1 >= 0) sum -= row[x - radius - 1];
                // The divisor stays the same at the ends, so what lies outside the row counts as 0
                // and coverage fades out there.
                line[x] = static_cast<float>(sum / (2 * radius + 1));
            }
        }
    }
}

// Turns columns into rows, so that blurRows can serve both directions. Afterwards a row is height
// long, and callers must swap the two sizes.
void transpose(std::vector<float>& field, int width, int height) {
    std::vector<float> turned(field.size());
    for (int y = 0; y < height; ++y)
        for (int x = 0; x < width; ++x) turned[size_t(x) * height + y] = field[size_t(y) * width + x];
    field.swap(turned);
}

void blur(std::vector<float>& field, int width, int height, double deviation) {
    blurRows(field, width, height, deviation);
    transpose(field, width, height);
    blurRows(field, height, width, deviation);
    transpose(field, height, width);
}

}  // namespace

// Spreads the colours evenly from top to bottom: three of them get the offsets 0, .5 and 1. It
// takes at least two, since the offsets divide by one less than their number. The direction is
// Paint's default end point, 0, 1.
Paint down(std::initializer_list<Colour> colours) {
    Paint paint(*colours.begin());
    paint.kind = Paint::Kind::Linear;
    paint.stops.clear();
    for (const Colour& colour : colours)
        paint.stops.push_back({double(paint.stops.size()) / double(colours.size() - 1), colour});
    return paint;
}

Paint across(std::initializer_list<Colour> colours) {
    Paint paint = down(colours);
    paint.x = 1, paint.y = 0;
    return paint;
}

// Needs at least one stop, because the first one's colour builds the Paint before the whole list
// replaces it.
Paint glow(std::initializer_list<Paint::Stop> stops, double x, double y, double radius) {
    Paint paint(stops.begin()->colour);
    paint.kind = Paint::Kind::Radial;
    paint.stops = stops;
    paint.x = x, paint.y = y, paint.radius = radius;
    return paint;
}

void Canvas::Free::operator()(cairo_t* context) const { cairo_destroy(context); }
void Canvas::Free::operator()(cairo_surface_t* surface) const { cairo_surface_destroy(surface); }

// Sizes are rounded up to whole units: a width of 100.2 becomes 101, and the surface 202 pixels
// wide.
Canvas::Canvas(double width, double height)
    : width_(std::ceil(width)),
      height_(std::ceil(height)),
      surface_(cairo_image_surface_create(CAIRO_FORMAT_ARGB32, int(width_ * oversampling),
                                          int(height_ * oversampling))),
      context_(cairo_create(surface_.get())) {
    // From here on callers draw in canvas units; code that sets the identity matrix works in
    // device pixels instead.
    cairo_scale(context_.get(), oversampling, oversampling);
    cairo_set_line_cap(context_.get(), CAIRO_LINE_CAP_ROUND);
    cairo_set_line_join(context_.get(), CAIRO_LINE_JOIN_ROUND);
    cairo_set_tolerance(context_.get(), .05);
}

Canvas Canvas::load(const std::filesystem::path& png) {
    std::unique_ptr<cairo_surface_t, Free> picture(cairo_image_surface_create_from_png(png.c_str()));
    // cairo hands back a surface in an error state rather than null, so the status tells whether
    // reading worked.
    if (cairo_surface_status(picture.get()) != CAIRO_STATUS_SUCCESS)
        throw std::runtime_error("cannot read " + png.string());
    Canvas canvas(cairo_image_surface_get_width(picture.get()),
                  cairo_image_surface_get_height(picture.get()));
    cairo_set_source_surface(canvas.context_.get(), picture.get(), 0, 0);
    cairo_paint(canvas.context_.get());
    return canvas;
}

// Replaces the current path. cairo transforms points as they are added, so the matrix in force now
// decides where the shape lies.
void Canvas::trace(const Shape& shape) {
    cairo_t* c = context_.get();
    cairo_new_path(c);
    for (const Shape::Step& s : shape.steps()) switch (s.op) {
            case Shape::Op::Move: cairo_move_to(c, s.x, s.y); break;
            case Shape::Op::Line: cairo_line_to(c, s.x, s.y); break;
            case Shape::Op::Curve: cairo_curve_to(c, s.x1, s.y1, s.x2, s.y2, s.x, s.y); break;
            case Shape::Op::Close: cairo_close_path(c); break;
        }
}

// Must follow trace(), as gradients read the extents of the current path.
void Canvas::setSource(const Paint& paint, double opacity) {
    cairo_t* c = context_.get();
    if (paint.kind == Paint::Kind::Plain) {
        const Colour& colour = paint.stops.front().colour;
        cairo_set_source_rgba(c, colour.r, colour.g, colour.b, colour.a * opacity);
        return;
    }
    double left, top, right, bottom;
    cairo_path_extents(c, &left, &top, &right, &bottom);
    cairo_pattern_t* pattern =
        paint.kind == Paint::Kind::Linear
            ? cairo_pattern_create_linear(0, 0, paint.x, paint.y)
            : cairo_pattern_create_radial(paint.x, paint.y, 0, paint.x, paint.y, paint.radius);
    for (const Paint::Stop& stop : paint.stops)
        cairo_pattern_add_color_stop_rgba(pattern, stop.offset, stop.colour.r, stop.colour.g, stop.colour.b,
                                          stop.colour.a * opacity);
    // A pattern matrix leads from the canvas to the pattern, here from the path's box to 0..1.
    // With a box from 10 to 110, x = 60 becomes (60 - 10) / 100 = .5. The lower bound of 1e-3
    // keeps the matrix invertible for a level or upright line, whose box has no height or width.
    cairo_matrix_t toBox;
    cairo_matrix_init_scale(&toBox, 1 / std::max(right - left, 1e-3), 1 / std::max(bottom - top, 1e-3));
    cairo_matrix_translate(&toBox, -left, -top);
    cairo_pattern_set_matrix(pattern, &toBox);
    cairo_set_source(c, pattern);
    // The context holds a reference of its own, so this gives up just the local one.
    cairo_pattern_destroy(pattern);
}

void Canvas::fill(const Shape& shape, const Paint& paint, double opacity) {
    trace(shape);
    setSource(paint, opacity);
    cairo_fill(context_.get());
}

void Canvas::stroke(const Shape& shape, double width, const Paint& paint, double opacity,
                    std::initializer_list<double> dashes) {
    trace(shape);
    setSource(paint, opacity);
    cairo_set_line_width(context_.get(), width);
    // Set on each call, because dashes stay in the context; an empty list means a solid line.
    cairo_set_dash(context_.get(), dashes.begin(), int(dashes.size()), 0);
    cairo_stroke(context_.get());
}

// Draws the shape's coverage into a field of its own, lets `change` work on it (in device pixels) and lays
// the colour through it.
template <class Change>
void Canvas::throughMask(const Shape& shape, double thicken, double margin, Colour colour, Change change) {
    cairo_t* c = context_.get();
    cairo_matrix_t matrix;
    cairo_get_matrix(c, &matrix);
    // Device pixels per unit, taken from the length of the transformed x axis: 2 outside any
    // scope, 3 inside at() with scale 1.5. One number serves both axes, so it fits even scaling.
    const double scale = std::hypot(matrix.xx, matrix.yx);

    trace(shape);
    cairo_save(c);
    // Under the identity matrix the extents come out in device pixels. The path itself outlives
    // save and restore.
    cairo_identity_matrix(c);
    double left, top, right, bottom;
    cairo_path_extents(c, &left, &top, &right, &bottom);
    cairo_restore(c);
    // Space for the change to spread, half the thickening stroke and 2 pixels for rounding. With
    // margin 3.6, thicken 3 and scale 2 that is 5.1 * 2 + 2 = 12.2 pixels on each side.
    const double room = (margin + thicken / 2) * scale + 2;
    const int x0 = int(std::floor(left - room)), y0 = int(std::floor(top - room));
    const int width = int(std::ceil(right + room)) - x0, height = int(std::ceil(bottom + room)) - y0;

    std::unique_ptr<cairo_surface_t, Free> mask(cairo_image_surface_create(CAIRO_FORMAT_A8, width, height));
    std::unique_ptr<cairo_t, Free> drawing(cairo_create(mask.get()));
    cairo_path_t* outline = cairo_copy_path(c);
    // Points pass through the canvas matrix first and are then shifted, so the mask's pixel 0, 0
    // is device pixel x0, y0.
    cairo_translate(drawing.get(), -x0, -y0);
    cairo_transform(drawing.get(), &matrix);
    cairo_append_path(drawing.get(), outline);
    cairo_path_destroy(outline);
    cairo_set_line_join(drawing.get(), CAIRO_LINE_JOIN_ROUND);
    cairo_set_line_width(drawing.get(), thicken);
    cairo_fill_preserve(drawing.get());
    if (thicken > 0) cairo_stroke(drawing.get());
    cairo_surface_flush(mask.get());

    // Rows of the surface may be padded, so its bytes are found by stride, while the field is
    // packed without gaps.
    const int stride = cairo_image_surface_get_stride(mask.get());
    unsigned char* data = cairo_image_surface_get_data(mask.get());
    std::vector<float> field(size_t(width) * height);
    for (int y = 0; y < height; ++y)
        for (int x = 0; x < width; ++x) field[size_t(y) * width + x] = data[y * stride + x] / 255.f;
    change(field, width, height, scale);
    for (int y = 0; y < height; ++y)
        for (int x = 0; x < width; ++x)
            data[y * stride + x] = static_cast<unsigned char>(
                std::lround(std::clamp(field[size_t(y) * width + x], 0.f, 1.f) * 255));
    cairo_surface_mark_dirty(mask.get());

    cairo_save(c);
    // The mask is already in device pixels; without the identity matrix it would be scaled a
    // second time.
    cairo_identity_matrix(c);
    cairo_set_source_rgba(c, colour.r, colour.g, colour.b, colour.a);
    cairo_mask_surface(c, mask.get(), x0, y0);
    cairo_restore(c);
}

void Canvas::blurred(const Shape& shape, double deviation, Colour colour, double opacity) {
    // Three passes reach about three deviations outwards, which is the margin asked for.
    throughMask(shape, 0, deviation * 3, colour.fade(opacity),
                [&](std::vector<float>& field, int width, int height, double scale) {
                    blur(field, width, height, deviation * scale);
                });
}

void Canvas::carve(const Shape& shape, double thicken, Colour colour, double softness, double roughness) {
    throughMask(shape, thicken, softness * 3, colour,
                [&](std::vector<float>& field, int width, int height, double scale) {
                    blur(field, width, height, softness * scale);
                    constexpr int period = 4096;
                    for (int y = 0; y < height; ++y)
                        for (int x = 0; x < width; ++x) {
                            float& value = field[size_t(y) * width + x];
                            // Far from the edge the value is settled at once, which also spares
                            // the noise call there.
                            if (value < .2f || value > .8f) {
                                value = value < .2f ? 0 : 1;
                                continue;
                            }
                            // Dividing by the scale keeps the grain of the noise the same in
                            // canvas units, whatever the scale.
                            const double n = noise(x / scale * .12, y / scale * .12, 2, 4, period, period);
                            // Makes the soft edge steep again around .5. With n = .5, a value of
                            // .42 becomes .02 and .58 becomes .98; other n push the edge in or
                            // out. Results beyond 0..1 are clamped by throughMask.
                            value = float(6 * (value + roughness * (n - .5)) - 2.5);
                        }
                });
}

void Canvas::texture(const Shape& shape, const Texture& texture, double shift) {
    const TextureTile& tile = textureTile(texture);
    cairo_t* c = context_.get();
    cairo_save(c);
    trace(shape);
    cairo_clip(c);
    cairo_pattern_t* pattern = cairo_pattern_create_for_surface(tile.surface);
    cairo_pattern_set_extend(pattern, CAIRO_EXTEND_REPEAT);
    cairo_matrix_t matrix;
    cairo_matrix_init_scale(&matrix, 1 / tile.pixelX, 1 / tile.pixelY);
    // The shift is added in canvas units before dividing by the tile's pixel size: shift 1 moves
    // the lookup by 61 and 37 units.
    cairo_matrix_translate(&matrix, shift * 61, shift * 37);
    cairo_pattern_set_matrix(pattern, &matrix);
    cairo_set_source_rgb(c, texture.colour.r, texture.colour.g, texture.colour.b);
    cairo_mask(c, pattern);
    cairo_pattern_destroy(pattern);
    cairo_restore(c);
}

Canvas::Scope::~Scope() {
    // A negative opacity means that no group was opened. 0 does count as a group, which must still
    // be popped before the restore.
    if (opacity_ >= 0) {
        cairo_pop_group_to_source(context_);
        cairo_paint_with_alpha(context_, opacity_);
    }
    cairo_restore(context_);
}

// Points are scaled first, then turned, then moved, so x and y are not affected by scale or
// degrees.
Canvas::Scope Canvas::at(double x, double y, double scale, double degrees) {
    cairo_save(context_.get());
    cairo_translate(context_.get(), x, y);
    cairo_rotate(context_.get(), degrees * 3.14159265358979 / 180);
    cairo_scale(context_.get(), scale, scale);
    return Scope(context_.get());
}

Canvas::Scope Canvas::through(double xx, double yx, double xy, double yy, double x, double y) {
    cairo_save(context_.get());
    const cairo_matrix_t matrix{xx, yx, xy, yy, x, y};
    cairo_transform(context_.get(), &matrix);
    return Scope(context_.get());
}

// Drawing goes to a group that is laid down once with the opacity, so overlapping parts don't show
// through each other.
Canvas::Scope Canvas::faded(double opacity) {
    cairo_save(context_.get());
    cairo_push_group(context_.get());
    return Scope(context_.get(), opacity);
}

Canvas::Scope Canvas::clipped(const Shape& shape) {
    cairo_save(context_.get());
    trace(shape);
    cairo_clip(context_.get());
    return Scope(context_.get());
}

void Canvas::draw(const Canvas& other, double x, double y, double scale) {
    // The other surface has two pixels per unit, so scale 1 needs a factor of .5 to bring 200
    // pixels back to 100 units.
    const auto place = at(x, y, scale / oversampling);
    cairo_set_source_surface(context_.get(), other.surface_.get(), 0, 0);
    cairo_paint(context_.get());
}

Canvas::Pixels Canvas::pixels() const {
    cairo_surface_flush(surface_.get());
    const int stride = cairo_image_surface_get_stride(surface_.get());
    const unsigned char* data = cairo_image_surface_get_data(surface_.get());
    Pixels result{int(width_), int(height_),
                  std::vector<unsigned char>(size_t(width_) * size_t(height_) * 4)};
    unsigned char* out = result.rgba.data();
    for (int y = 0; y < result.height; ++y)
        for (int x = 0; x < result.width; ++x, out += 4) {
            // Sums four premultiplied pixels per channel, in the order blue, green, red, alpha
            // from the lowest byte up. Dividing by the summed alpha undoes the premultiplying: two
            // opaque red pixels beside two empty ones give 510 * 255 / 510 = 255 for red and (510
            // + 2) / 4 = 128 for alpha. Without any alpha the colour is set to 0, which avoids
            // dividing by 0.
            int sum[4] = {};
            for (int dy = 0; dy < 2; ++dy)
                for (int dx = 0; dx < 2; ++dx) {
                    unsigned pixel;
                    std::memcpy(&pixel, data + (y * 2 + dy) * stride + (x * 2 + dx) * 4, 4);
                    for (int k = 0; k < 4; ++k) sum[k] += int(pixel >> (8 * k) & 255);
                }
            const int alpha = sum[3];
            for (int k = 0; k < 3; ++k)
                out[2 - k] =
                    static_cast<unsigned char>(alpha ? std::min(255, (sum[k] * 255 + alpha / 2) / alpha) : 0);
            out[3] = static_cast<unsigned char>((alpha + 2) / 4);
        }
    return result;
}
