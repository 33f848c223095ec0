#pragma once
#include <optional>
#include <vector>

namespace engine {

// Places rectangles on a page: in rows of like height, each with free spans. Given back, a row is as good as
// new once it is empty.
class Shelves {
  public:
    struct Place {
        int x, y;
    };
    Shelves(int width, int height);
    std::optional<Place> take(int width, int height);
    void giveBack(Place place, int width);
    void addRoom(int height);  // below

  private:
    struct Span {
        int x, width;
    };
    struct Shelf {
        int y, height;
        std::vector<Span> free;
    };
    bool isEmpty(const Shelf& shelf) const;

    int width_;
    std::vector<Shelf> shelves_;  // from top to bottom, without gaps
};

}  // namespace engine
