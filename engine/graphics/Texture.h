#pragma once
#include <functional>
#include <vector>

#include "engine/base/Geometry.h"
#include "engine/base/Object.h"
#include "engine/graphics/Pixels.h"

namespace engine {

// Pixels on the graphics card, premultiplied. What is written waits until the texture is next drawn with, so
// that pictures can be loaded before there is a surface.
class Texture : public Object {
  public:
    Texture(int width, int height) : width_(width), height_(height) {}

    int width() const { return width_; }
    int height() const { return height_; }
    // Room at the bottom; what is there stays.
    void grow(int height) { height_ = height; }
    void write(int x, int y, Pixels premultiplied);
    // Makes it current. True when something had to be uploaded first.
    bool bind();
    // Binding it would upload nothing: what is drawn with it looks as it did.
    bool isUpToDate() const { return id_ && !isLost() && heightOnCard_ == height_ && waiting_.empty(); }

    // Its pixels went with a lost context; renew() makes it ready to be written again.
    bool isLost() const;
    void renew();

  protected:
    ~Texture() override;

  private:
    struct Waiting {
        int x, y;
        Pixels pixels;
    };
    unsigned create() const;

    int width_, height_;
    int heightOnCard_ = 0;
    unsigned id_ = 0;
    int generation_ = 0;
    std::vector<Waiting> waiting_;
};

// A place for pixels: on a page shared with others, or a whole texture when they are large. The pixels are
// surrounded by a border, so that nothing of a neighbour shows at the edges.
class Place {
  public:
    enum class Border { repeated, clear };

    // `again` gives the same pixels once more, for a new context.
    Place(Pixels premultiplied, Border border, int largestOnPage, std::function<Pixels()> again);
    Place(const Place&) = delete;
    Place& operator=(const Place&) = delete;
    ~Place();

    const Ref<Texture>& texture() const { return texture_; }
    Rect pixels() const;
    // Asks all places for their pixels again whose context was lost.
    static void writeLost();

  private:
    void write(Pixels premultiplied);

    Ref<Texture> texture_;
    std::function<Pixels()> again_;
    Border border_;
    int page_ = -1;
    int x_ = 0, y_ = 0, width_, height_;
};

namespace pages {

// A white spot to fill areas from: on the page that is in use when it is a page, so that the fill needs no
// drawing call of its own.
struct White {
    Texture* texture;
    Vec2 position;
};
White white(const Texture* inUse);

// While a frame is being put together, places given back are not used again: it may still show them.
void holdPlaces(bool hold);

int count();

}  // namespace pages

}  // namespace engine
