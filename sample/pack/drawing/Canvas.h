#pragma once

#include "Colour.h"
#include "Noise.h"
#include "Shape.h"

#include <filesystem>
#include <initializer_list>
#include <memory>
#include <vector>

typedef struct _cairo cairo_t;

// What fills a shape: one colour, or a run of colours measured by the shape's own box (0 to 1).
class Paint {
  public:
    struct Stop {
        double offset;
        Colour colour;
    };
    enum class Kind { Plain, Linear, Radial };

    Paint(Colour colour) : stops{{0, colour}} {}
    Paint(unsigned hex) : Paint(Colour(hex)) {}

    Kind kind = Kind::Plain;
    std::vector<Stop> stops;
    double x = 0, y = 1, radius = 0;  // Linear: where to, from 0, 0. Radial: centre.
};
Paint down(std::initializer_list<Colour> colours);
Paint across(std::initializer_list<Colour> colours);
Paint glow(std::initializer_list<Paint::Stop> stops, double x = .5, double y = .5, double radius = .5);

// A picture being drawn: at twice its size, halved when it is finished.
class Canvas {
  public:
    Canvas(double width, double height);
    static Canvas load(const std::filesystem::path& png);

    double width() const { return width_; }
    double height() const { return height_; }

    void fill(const Shape& shape, const Paint& paint, double opacity = 1);
    void stroke(const Shape& shape, double width, const Paint& paint, double opacity = 1,
                std::initializer_list<double> dashes = {});
    // The shape, washed out by `blur`.
    void blurred(const Shape& shape, double blur, Colour colour, double opacity);
    // `shift` moves the texture, so that neighbours differ.
    void texture(const Shape& shape, const Texture& texture, double shift = 0);
    // Like cut with a knife or pressed with ink: corners round off by `softness`, edges breathe by `noise`.
    void carve(const Shape& shape, double thicken, Colour colour, double softness, double noise);

    // What is drawn until the result dies is moved, scaled and turned, or faded as a whole.
    class Scope {
      public:
        explicit Scope(cairo_t* context, double groupOpacity = -1)
            : context_(context), opacity_(groupOpacity) {}
        Scope(const Scope&) = delete;
        Scope& operator=(const Scope&) = delete;
        ~Scope();

      private:
        cairo_t* context_;
        double opacity_;
    };
    [[nodiscard]] Scope at(double x, double y, double scale = 1, double degrees = 0);
    [[nodiscard]] Scope through(double xx, double yx, double xy, double yy, double x, double y);
    [[nodiscard]] Scope faded(double opacity);
    [[nodiscard]] Scope clipped(const Shape& shape);

    // Another finished or unfinished canvas, its upper left corner at x, y.
    void draw(const Canvas& other, double x, double y, double scale = 1);

    // Pixels of the halved picture: red, green, blue, alpha, not premultiplied.
    struct Pixels {
        int width, height;
        std::vector<unsigned char> rgba;
    };
    Pixels pixels() const;

  private:
    struct Free {
        void operator()(cairo_t* context) const;
        void operator()(cairo_surface_t* surface) const;
    };
    void trace(const Shape& shape);
    void setSource(const Paint& paint, double opacity);
    template <class Change>
    void throughMask(const Shape& shape, double thicken, double margin, Colour colour, Change change);

    double width_, height_;
    std::unique_ptr<cairo_surface_t, Free> surface_;
    std::unique_ptr<cairo_t, Free> context_;
};

void savePng(const Canvas::Pixels& pixels, const std::filesystem::path& file);
// For pictures without holes: a tenth of the time to load.
void saveJpeg(const Canvas::Pixels& pixels, const std::filesystem::path& file);
