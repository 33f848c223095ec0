/*
 * Collects a frame as clipped polygons in batches and draws it at the end. Between begin() and
 * end(), pictures, slices and fills go through texels() and triangles go directly to
 * State::polygon(), which clips them; State::add() then stores vertices in one shared list and
 * indices in a batch. end() lets prepare() drop hidden polygons, join the indices and compare
 * everything with the last frame, then draw() uploads what differs and issues the calls. Clips
 * form a stack whose first entry, the visible area, has to stay for the whole frame.
 */
#include "engine/graphics/Canvas.h"

#include <array>
#include <cstring>
#include <vector>

#include "engine/graphics/Context.h"
#include "engine/graphics/Gl.h"
#include "engine/graphics/Program.h"
#include "engine/graphics/Texture.h"

namespace engine {
namespace {

struct Vertex {
    Vec2 position, texture;  // in design units; in texels, since a page may grow while a frame is collected
    uint8_t r, g, b, a;      // premultiplied
    // The padding is named so that it is zeroed with the rest: prepare() compares vertices byte by
    // byte, and stray bytes would look like a change.
    uint8_t grey, unused[3];
};
static_assert(sizeof(Vertex) == 24);

constexpr size_t mostVertices = 65536;  // that 16-bit indices reach
constexpr int mostCorners = 24;         // of a polygon after clipping

// Which parts of the picture something covers: 16 × 16 cells.
class Cells {
  public:
    void add(const Cells& other) {
        for (size_t i = 0; i < rows_.size(); ++i) rows_[i] |= other.rows_[i];
    }
    bool touches(const Cells& other) const {
        uint16_t common = 0;
        for (size_t i = 0; i < rows_.size(); ++i) common |= rows_[i] & other.rows_[i];
        // Errs towards touching: two boxes that merely share a cell count as overlapping, which
        // costs a drawing call but never the right order.
        return common != 0;
    }
    // Marks the cells between two corners of a box. With `all` from 0 to 160, a box from 20 to 50
    // gives left 2 and right 5, and the row is (2 << 5) - (1 << 2) = 60, the bits 2 to 5. What
    // reaches beyond `all` counts for the outermost cells.
    void add(const Rect& box, const Rect& all) {
        auto cell = [](float part) { return std::clamp(static_cast<int>(part * 16), 0, 15); };
        int left = cell((box.x - all.x) / all.width), right = cell((box.right() - all.x) / all.width);
        int bottom = cell((box.y - all.y) / all.height), top = cell((box.top() - all.y) / all.height);
        auto row = static_cast<uint16_t>((2 << right) - (1 << left));
        for (int i = bottom; i <= top; ++i) rows_[static_cast<size_t>(i)] |= row;
    }

  private:
    std::array<uint16_t, 16> rows_ = {};
};

// What one drawing call shows.
struct Batch {
    Ref<Texture> texture;
    Ref<Program> program;  // null: the plain one, or the grey one when some of it is grey
    bool grey = false;
    size_t firstVertex = 0;  // the indices count from here
    // Everything drawn into the batch so far, taken together.
    Cells cells;
    std::vector<uint16_t> indices;
};

// A polygon of the frame, where it stands in its batch.
struct Piece {
    // The batch by its place in the list, as the list may move when it grows; firstIndex counts
    // within that batch, not within the joined indices.
    size_t batch, firstIndex, indices;
    // The solid part is where the polygon hides what lies below it; it is empty when it hides
    // nothing.
    Rect box, solid;
    float area;
    bool hidden = false;
};

// A drawing call of the last frame. Addresses are only compared: a new texture at an old address isn't up to
// date, and so counts as a change.
struct Call {
    const Texture* texture;
    const Program* program;
    size_t firstVertex, indices;
    bool operator==(const Call&) const = default;
};

// p is inside when normal · p >= distance.
struct Edge {
    // Not of unit length: cut() needs just the sign of a distance and the ratio of two.
    Vec2 normal;
    float distance;
};

struct Clip {
    Rect box;
    // Counted from the front of State::edges, so a nested clip shares the edges of the clips
    // around it.
    size_t edges;  // how many of the slanted edges hold
};

// The shoelace sum, whose sign tells the direction of the corners; abs() makes it fit mirrored
// polygons too.
float areaOf(std::span<const Vertex> corners) {
    float twice = 0;
    for (size_t i = 0; i < corners.size(); ++i) {
        const Vec2 &a = corners[i].position, &b = corners[(i + 1) % corners.size()].position;
        twice += a.x * b.y - a.y * b.x;
    }
    return std::abs(twice) / 2;
}

Rect boxAround(std::span<const Vertex> corners) {
    Vec2 low = corners[0].position, high = low;
    for (const Vertex& corner : corners.subspan(1)) {
        low = {std::min(low.x, corner.position.x), std::min(low.y, corner.position.y)};
        high = {std::max(high.x, corner.position.x), std::max(high.y, corner.position.y)};
    }
    return {low.x, low.y, high.x - low.x, high.y - low.y};
}

bool covers(const Rect& outer, const Rect& inner) {
    return inner.x >= outer.x && inner.y >= outer.y && inner.right() <= outer.right() &&
           inner.top() <= outer.top();
}

// Cuts a convex polygon at one edge; colours are the same at all corners.
int cut(const Vertex* from, int count, Vertex* to, Vec2 normal, float distance) {
    int kept = 0;
    auto side = [&](const Vertex& v) { return v.position.x * normal.x + v.position.y * normal.y - distance; };
    // A corner can add two points, itself and a crossing, so the loop stops while both still fit.
    // `to` must be another array than `from`.
    for (int i = 0; i < count && kept + 2 <= mostCorners; ++i) {
        const Vertex &a = from[i], &b = from[(i + 1) % count];
        float sideA = side(a), sideB = side(b);
        if (sideA >= 0) to[kept++] = a;
        if ((sideA >= 0) == (sideB >= 0)) continue;
        // The signs differ here, so the divisor isn't 0. With sides 3 and -1, t is 3 / 4: the
        // crossing lies three quarters of the way from a to b.
        float t = sideA / (sideA - sideB);
        Vertex between = a;
        between.position = a.position + (b.position - a.position) * t;
        between.texture = a.texture + (b.texture - a.texture) * t;
        to[kept++] = between;
    }
    return kept;
}

// Vertices with grey 0 keep their colours, so grey and coloured pictures can share a batch. The
// tint is multiplied in afterwards and isn't greyed itself.
constexpr const char* greyBody =
    "void main() {"
    "  vec4 c = texture2D(picture, position);"
    "  gl_FragColor = vec4(mix(c.rgb, vec3(dot(c.rgb, vec3(0.299, 0.587, 0.114))), grey), c.a) * color;"
    "}";

}  // namespace

struct Canvas::State {
    Size frame, lastFrame;
    Rect area{0, 0, 1, 1}, lastArea;
    std::vector<Clip> clips;
    std::vector<Edge> edges;

    // Vertices and batches are used again and only grow. `last` is what lies on the card.
    std::vector<Vertex> vertices, lastVertices;
    std::vector<uint16_t> indices, lastIndices;
    std::vector<Batch> batches;
    std::vector<Piece> pieces;
    std::vector<Call> calls, lastCalls;
    // vertexCount tells how much of `vertices` belongs to this frame; what lies behind is left
    // from earlier ones. firstVertex starts the stretch that 16-bit indices currently count from.
    size_t vertexCount = 0, batchCount = 0, firstVertex = 0;

    Ref<Program> plain =
        Program::create("void main() { gl_FragColor = texture2D(picture, position) * color; }");
    Ref<Program> grey = Program::create(greyBody);
    unsigned buffers[2] = {};
    // The context in which the buffers were made; draw() makes new ones when it differs from the
    // current one.
    int generation = -1;
    int drawCalls = 0, uploads = 0;
    float layers = 0;
    bool sameVertices = false, sameIndices = false;  // as on the card

    void polygon(Texture& texture, std::span<Vertex> corners, const Paint& paint, const Rect& solid = {});
    void add(Texture& texture, std::span<const Vertex> corners, const Rect& box, const Paint& paint,
             const Rect& solid);
    Batch& batch(Texture& texture, const Paint& paint, const Cells& cells);
    template <class T>
    void upload(GLenum target, const std::vector<T>& data, size_t count);
    void findHidden();
    bool prepare();
    void draw();
};

Canvas::Canvas() : state_(std::make_unique<State>()) {}

Canvas::~Canvas() {
    // After a change of context the old names no longer belong to this canvas and could hit
    // someone else's buffers.
    if (state_->generation == context::generation) gl.DeleteBuffers(2, state_->buffers);
}

const Rect& Canvas::visibleArea() const { return state_->area; }
float Canvas::pixelsPerUnit() const { return state_->frame.width / state_->area.width; }
int Canvas::drawCalls() const { return state_->drawCalls; }
int Canvas::uploads() const { return state_->uploads; }
float Canvas::layers() const { return state_->layers; }

void Canvas::begin(Size frame, const Rect& visibleArea) {
    State& s = *state_;
    s.frame = frame;
    s.area = visibleArea;
    // polygon() relies on this first clip being the whole visible area without slanted edges.
    s.clips.assign(1, {visibleArea, 0});
    s.edges.clear();
    s.vertexCount = s.batchCount = s.firstVertex = 0;
    s.pieces.clear();
    s.drawCalls = s.uploads = 0;
    context::frameWidth = static_cast<int>(frame.width);
    context::frameHeight = static_cast<int>(frame.height);
    pages::holdPlaces(true);
}

bool Canvas::end(bool onlyChanges) {
    State& s = *state_;
    // prepare() has to stand first: it must run even when the frame is drawn in any case, because
    // draw() uses the indices and flags that it leaves.
    const bool same = s.prepare() && onlyChanges;
    if (!same) s.draw();
    // Pictures may go before the next frame.
    for (size_t i = 0; i < s.batchCount; ++i) s.batches[i].texture = nullptr, s.batches[i].program = nullptr;
    pages::holdPlaces(false);
    return !same;
}

// ---- Collecting

// An earlier batch will do when nothing drawn since lies in the way.
Batch& Canvas::State::batch(Texture& texture, const Paint& paint, const Cells& cells) {
    // Bounds the search to the last twelve batches, so that a frame with many of them stays cheap
    // to collect.
    constexpr size_t farthest = 12;
    for (size_t i = batchCount; i > 0 && batchCount - i < farthest; --i) {
        Batch& candidate = batches[i - 1];
        // Indices count from the batch's own first vertex, so a batch of an earlier stretch can't
        // reach the new vertices.
        if (candidate.firstVertex != firstVertex) break;
        if (candidate.texture.get() == &texture && candidate.program.get() == paint.program) return candidate;
        // Joining a batch further back would put the polygon below this one, which is fine only
        // where they don't meet. With batches A and B, a new polygon for A joins it if it stays
        // clear of B; otherwise it opens a third batch.
        if (candidate.cells.touches(cells)) break;
    }
    if (batchCount == batches.size()) batches.emplace_back();
    Batch& fresh = batches[batchCount++];
    fresh.texture = &texture;
    fresh.program = paint.program;
    fresh.grey = false;
    fresh.firstVertex = firstVertex;
    fresh.cells = {};
    // Keeps the memory of the last frame's indices for the new ones.
    fresh.indices.clear();
    return fresh;
}

void Canvas::State::add(Texture& texture, std::span<const Vertex> corners, const Rect& box,
                        const Paint& paint, const Rect& solid) {
    size_t count = corners.size();
    // Doubling once is enough, as a polygon has at most mostCorners corners.
    if (vertexCount + count > vertices.size()) vertices.resize(std::max<size_t>(4096, vertices.size() * 2));
    // With firstVertex 0 and 65534 vertices collected, four more would need index 65537. The
    // stretch then starts anew at 65534, and batch() opens a new batch for it.
    if (vertexCount + count - firstVertex > mostVertices) firstVertex = vertexCount;
    Cells cells;
    cells.add(box, area);
    Batch& target = batch(texture, paint, cells);
    target.cells.add(cells);
    // One grey polygon switches the whole batch to the grey program.
    target.grey |= paint.grey;
    pieces.push_back({static_cast<size_t>(&target - batches.data()), target.indices.size(), (count - 2) * 3,
                      box, solid.intersection(box), areaOf(corners)});
    // A fan around the first corner, which needs a convex polygon: four corners give the triangles
    // 0 1 2 and 0 2 3, thus (4 - 2) * 3 = 6 indices.
    auto first = static_cast<uint16_t>(vertexCount - firstVertex);
    for (size_t i = 2; i < count; ++i) {
        target.indices.insert(target.indices.end(), {first, static_cast<uint16_t>(first + i - 1),
                                                     static_cast<uint16_t>(first + i)});
    }
    std::copy(corners.begin(), corners.end(), vertices.begin() + static_cast<ptrdiff_t>(vertexCount));
    vertexCount += count;
}

void Canvas::State::polygon(Texture& texture, std::span<Vertex> corners, const Paint& paint,
                            const Rect& solid) {
    const Clip& clip = clips.back();
    Rect box = boxAround(corners);
    // Polygons wholly outside the clip's box end here, before any cutting. Boxes that only share a
    // border count as outside.
    if (!(box.x < clip.box.right() && clip.box.x < box.right() && box.y < clip.box.top() &&
          clip.box.y < box.top())) {
        return;
    }
    // The surface itself cuts what reaches beyond it.
    if (clips.size() == 1 || (clip.edges == 0 && covers(clip.box, box))) {
        add(texture, corners, box, paint, solid);
        return;
    }
    // Two arrays take turns, because cut() can't write over the polygon it reads.
    Vertex one[mostCorners], other[mostCorners];
    const Vertex* from = corners.data();
    int count = static_cast<int>(corners.size());
    auto cutAt = [&](Vec2 normal, float distance) {
        Vertex* to = from == one ? other : one;
        count = cut(from, count, to, normal, distance);
        from = to;
    };
    cutAt({1, 0}, clip.box.x);
    // An upper bound written as a lower one: x <= right is the same as -x >= -right.
    cutAt({-1, 0}, -clip.box.right());
    cutAt({0, 1}, clip.box.y);
    cutAt({0, -1}, -clip.box.top());
    for (size_t i = 0; i < clip.edges && count > 0; ++i) cutAt(edges[i].normal, edges[i].distance);
    if (count < 3) return;
    std::span<const Vertex> rest(from, static_cast<size_t>(count));
    // A slanted cut may take away corners of the solid part, so it is given up. After upright cuts
    // it holds, since add() limits it to the box of what is left.
    add(texture, rest, boxAround(rest), paint, clip.edges == 0 ? solid : Rect{});
}

namespace {

Vertex colored(const Paint& paint) {
    // Premultiplies the tint: with alpha 128 and opacity 0.5 the factor is about 0.25, so a
    // channel of 255 becomes 64, and so does the vertex's alpha.
    float opacity = std::clamp(paint.opacity, 0.f, 1.f) * static_cast<float>(paint.tint.a) / 255;
    auto part = [&](uint8_t c) { return static_cast<uint8_t>(static_cast<float>(c) * opacity + 0.5f); };
    Vertex vertex = {};
    vertex.r = part(paint.tint.r);
    vertex.g = part(paint.tint.g);
    vertex.b = part(paint.tint.b);
    // Without alpha, premultiplied colours add to what lies below.
    vertex.a = paint.additive ? 0 : part(255);
    vertex.grey = paint.grey ? 255 : 0;
    return vertex;
}

// Tests the colours as well as the alpha, because additive paint has alpha 0 and still shows.
bool isInvisible(const Vertex& vertex) { return (vertex.r | vertex.g | vertex.b | vertex.a) == 0; }

}  // namespace

void Canvas::texels(Texture& texture, const Rect& pixels, const Rect& area, const Transform& toWorld,
                    const Paint& paint, const Rect& solid) {
    Vertex corner = colored(paint);
    if (isInvisible(corner)) return;
    // Texels count downwards and the world upwards, so top(), the larger y, is the lower edge of
    // the picture.
    float left = pixels.x, right = pixels.right(), upper = pixels.y, lower = pixels.top();
    Vertex corners[4] = {corner, corner, corner, corner};
    corners[0].position = toWorld.apply({area.x, area.y});
    corners[0].texture = {left, lower};
    corners[1].position = toWorld.apply({area.right(), area.y});
    corners[1].texture = {right, lower};
    corners[2].position = toWorld.apply({area.right(), area.top()});
    corners[2].texture = {right, upper};
    corners[3].position = toWorld.apply({area.x, area.top()});
    corners[3].texture = {left, upper};
    // A part of the picture, in the world; only where the picture stands upright.
    const Rect part = solid.intersection(pixels);
    Rect hides;
    // Hiding takes full opacity, the built-in programs, whose result is known here, and no turning
    // or slanting. A part with some size also keeps the divisions below from 0, as fill() passes
    // texels of no size.
    if (corner.a == 255 && !paint.program && part.width > 0 && part.height > 0 && toWorld.b == 0 &&
        toWorld.c == 0) {
        const float x = area.width / pixels.width, y = area.height / pixels.height;
        // Scaled from texels to the area and turned upside down. With texels 10 to 30 on an area
        // 40 high, the solid texels 10 to 15 come to lie from 30 to 40, at the top.
        const Vec2 low = toWorld.apply({area.x + (part.x - left) * x, area.y + (lower - part.top()) * y});
        const Vec2 high = toWorld.apply({area.x + (part.right() - left) * x, area.y + (lower - part.y) * y});
        // A mirroring transform swaps low and high, hence the minimum and the absolute sizes.
        hides = {std::min(low.x, high.x), std::min(low.y, high.y), std::abs(high.x - low.x),
                 std::abs(high.y - low.y)};
    }
    state_->polygon(texture, corners, paint, hides);
}

namespace {

// On the texture.
Rect solidOf(const Picture& picture) {
    // A picture's solid part counts from its own corner; texels() needs it on the texture.
    const Rect& solid = picture.solid;
    return {picture.pixels.x + solid.x, picture.pixels.y + solid.y, solid.width, solid.height};
}

}  // namespace

void Canvas::picture(const Picture& picture, const Rect& area, const Transform& toWorld, const Paint& paint) {
    const Rect &whole = picture.pixels, &drawn = picture.drawn;
    if (drawn.width <= 0 || drawn.height <= 0) return;
    const float x = area.width / whole.width, y = area.height / whole.height;
    // Shrinks the area to the part that is drawn. Of 100 texels on 200 units, drawn texels 10 to
    // 40 from above fill the units 120 to 180 from below, and the 20 units above them stay empty.
    const Rect part{area.x + drawn.x * x, area.y + (whole.height - drawn.top()) * y, drawn.width * x,
                    drawn.height * y};
    texels(*picture.texture, {whole.x + drawn.x, whole.y + drawn.y, drawn.width, drawn.height}, part, toWorld,
           paint, solidOf(picture));
}

void Canvas::nineSlice(const Picture& picture, const Rect& insets, const Rect& area, const Transform& toWorld,
                       const Paint& paint) {
    const Rect& whole = picture.pixels;
    // Texels per design unit, so that the corners keep the picture's natural size however large
    // the area is.
    float pixelsPerUnit = picture.size.width > 0 ? whole.width / picture.size.width : 1;
    Rect middle = insets.intersection({0, 0, whole.width, whole.height});
    // Places along one axis, in texels and in the area. Corners shrink when the area has no room for them.
    struct Axis {
        float texel[4], place[4];
        Axis(float texels, float from, float to, float start, float length, float perUnit) {
            float first = from / perUnit, last = (texels - to) / perUnit;
            // Borders of 30 and 30 on a length of 40 are scaled by 40 / 60 to 20 each. The middle
            // is left with no length, and the loop below skips it.
            float fit = first + last > length ? length / (first + last) : 1;
            float texelsAt[4] = {0, from, to, texels};
            float placesAt[4] = {0, first * fit, length - last * fit, length};
            for (int i = 0; i < 4; ++i) texel[i] = texelsAt[i], place[i] = start + placesAt[i];
        }
        // Stretched, the middle ends on the centres of its outer texels, so that corners don't smear into it.
        std::pair<float, float> texels(int part) const {
            float from = texel[part], to = texel[part + 1];
            // Texels 10 to 14 become 10.5 to 13.5. At least one texel is needed, or the two ends
            // would cross.
            bool stretched = part == 1 && to - from >= 1 && place[2] - place[1] > to - from;
            return stretched ? std::pair{from + 0.5f, to - 0.5f} : std::pair{from, to};
        }
    };
    Axis x(whole.width, middle.x, middle.right(), area.x, area.width, pixelsPerUnit);
    // This axis counts from the bottom, so the lower border comes first; the loop turns the texels
    // back with whole.top().
    Axis y(whole.height, whole.height - middle.top(), whole.height - middle.y, area.y, area.height,
           pixelsPerUnit);
    for (int row = 0; row < 3; ++row) {
        for (int column = 0; column < 3; ++column) {
            Rect part{x.place[column], y.place[row], x.place[column + 1] - x.place[column],
                      y.place[row + 1] - y.place[row]};
            if (part.width <= 0 || part.height <= 0) continue;
            auto [left, right] = x.texels(column);
            auto [lower, upper] = y.texels(row);
            Rect pixels{whole.x + left, whole.top() - upper, right - left, upper - lower};
            // The solid part of the whole picture goes along; texels() cuts it to each of the nine
            // parts.
            texels(*picture.texture, pixels, part, toWorld, paint, solidOf(picture));
        }
    }
}

void Canvas::fill(const Rect& area, const Transform& toWorld, Color color, float opacity) {
    const State& s = *state_;
    // Passes on the last batch's texture, as a fill from the same texture can join that batch.
    auto white = pages::white(s.batchCount ? s.batches[s.batchCount - 1].texture.get() : nullptr);
    // All corners sample the same point of white. No solid part is given, so a fill doesn't hide
    // what lies below it.
    texels(*white.texture, {white.position.x, white.position.y, 0, 0}, area, toWorld, {color, opacity});
}

void Canvas::triangles(const Picture& picture, std::span<const Corner> corners, const Transform& toWorld,
                       const Paint& paint) {
    Vertex corner = colored(paint);
    if (isInvisible(corner)) return;
    // One or two corners left over at the end are ignored.
    for (size_t i = 0; i + 3 <= corners.size(); i += 3) {
        Vertex triangle[3] = {corner, corner, corner};
        for (size_t k = 0; k < 3; ++k) {
            const Corner& from = corners[i + k];
            triangle[k].position = toWorld.apply(from.position);
            // Corners give their texture place as a share of the picture, from 0 to 1.
            triangle[k].texture = {picture.pixels.x + from.texture.x * picture.pixels.width,
                                   picture.pixels.y + from.texture.y * picture.pixels.height};
        }
        state_->polygon(*picture.texture, triangle, paint);
    }
}

void Canvas::pushClip(const Rect& area, const Transform& toWorld) {
    State& s = *state_;
    // Starts from a copy of the current clip, so a nested clip can only get smaller.
    Clip clip = s.clips.back();
    Vertex corners[4] = {};
    corners[0].position = toWorld.apply({area.x, area.y});
    corners[1].position = toWorld.apply({area.right(), area.y});
    corners[2].position = toWorld.apply({area.right(), area.top()});
    corners[3].position = toWorld.apply({area.x, area.top()});
    clip.box = clip.box.intersection(boxAround(corners));
    // Quarter turns count too: their sides still run along the axes, and the box alone describes
    // them exactly.
    bool upright = (toWorld.b == 0 && toWorld.c == 0) || (toWorld.a == 0 && toWorld.d == 0);
    // popClip() leaves its edges in the list. They go here, before new ones are added behind those
    // that the current clip still uses.
    s.edges.resize(clip.edges);
    if (!upright) {
        // Mirrored, the corners run the other way round.
        float turn = toWorld.a * toWorld.d - toWorld.b * toWorld.c < 0 ? -1.f : 1.f;
        for (int i = 0; i < 4; ++i) {
            Vec2 a = corners[i].position, along = corners[(i + 1) % 4].position - a;
            // Points to the left of the side, which is inwards when the corners run
            // counterclockwise: for a lower side along (2, 0) it is (0, 2), straight up.
            Vec2 normal{-along.y * turn, along.x * turn};
            s.edges.push_back({normal, normal.x * a.x + normal.y * a.y});
        }
        clip.edges = s.edges.size();
    }
    s.clips.push_back(clip);
}

// Each call undoes one pushClip(). The clip from begin() must remain, since polygon() reads the
// last one without a check.
void Canvas::popClip() { state_->clips.pop_back(); }

// ---- Drawing

template <class T>
void Canvas::State::upload(GLenum target, const std::vector<T>& data, size_t count) {
    // Takes a count because `vertices` may hold more than the frame uses.
    gl.BufferData(target, static_cast<GLsizeiptr>(count * sizeof(T)), data.data(), GL_STREAM_DRAW);
    ++uploads;
}

// What lies wholly below something solid costs nothing.
void Canvas::State::findHidden() {
    std::array<Rect, 8> solid;  // the last large ones
    size_t known = 0;
    float painted = 0;
    const float whole = area.width * area.height;
    // From the last polygon to the first, so that what is already known to be solid lies above the
    // piece at hand.
    for (size_t i = pieces.size(); i-- > 0;) {
        Piece& piece = pieces[i];
        // What reaches beyond the surface needn't be covered.
        const Rect seen = piece.box.intersection(area);
        for (size_t k = 0; k < std::min(known, solid.size()); ++k) piece.hidden |= covers(solid[k], seen);
        // A hidden piece neither adds to the painted area nor hides others, as whatever covers it
        // does that already.
        if (piece.hidden) continue;
        painted += std::min(piece.area, seen.width * seen.height);
        // Only parts above a twentieth of the area are worth testing against. The ninth takes the
        // place of the first, as 8 % 8 is 0.
        if (piece.solid.width * piece.solid.height > whole / 20) solid[known++ % solid.size()] = piece.solid;
    }
    // How often a spot is painted on average: 2 means twice the visible area.
    layers = painted / whole;
    // Backwards, because erasing moves all later indices of the batch while the earlier firstIndex
    // values stay right. The vertices remain in the list, where no index names them.
    for (size_t i = pieces.size(); i-- > 0;) {
        const Piece& piece = pieces[i];
        if (!piece.hidden) continue;
        auto& from = batches[piece.batch].indices;
        const auto start = from.begin() + static_cast<ptrdiff_t>(piece.firstIndex);
        from.erase(start, start + static_cast<ptrdiff_t>(piece.indices));
    }
}

// Whether the surface would look as it does.
bool Canvas::State::prepare() {
    // Before the indices are joined, since it takes some out of the batches.
    findHidden();
    indices.clear();
    calls.clear();
    bool same = generation == context::generation && frame == lastFrame && area == lastArea;
    for (size_t i = 0; i < batchCount; ++i) {
        const Batch& batch = batches[i];
        indices.insert(indices.end(), batch.indices.begin(), batch.indices.end());
        const Program* program = batch.program ? batch.program : batch.grey ? grey : plain;
        calls.push_back({batch.texture, program, batch.firstVertex, batch.indices.size()});
        // The same texture with new content changes the surface too.
        same = same && batch.texture->isUpToDate();
    }
    // The first vertices of the last frame's buffer are all that is compared: what lies behind isn't drawn.
    sameVertices = vertexCount <= lastVertices.size() &&
                   (vertexCount == 0 ||
                    std::memcmp(vertices.data(), lastVertices.data(), vertexCount * sizeof(Vertex)) == 0);
    sameIndices = indices == lastIndices;
    same = same && sameVertices && sameIndices && calls == lastCalls;
    // Calls, frame and area are noted here, vertices and indices in draw() at their upload,
    // because those two stand for what the buffers hold.
    lastCalls.swap(calls);
    lastFrame = frame;
    lastArea = area;
    return same;
}

void Canvas::State::draw() {
    // New buffers are empty, so both get uploaded below even when nothing has changed.
    bool fresh = generation != context::generation;
    if (fresh) {
        generation = context::generation;
        gl.GenBuffers(2, buffers);
    }
    gl.Viewport(0, 0, static_cast<GLsizei>(frame.width), static_cast<GLsizei>(frame.height));
    gl.ClearColor(0, 0, 0, 1);
    gl.Clear(GL_COLOR_BUFFER_BIT);
    gl.Disable(GL_DEPTH_TEST);
    gl.Disable(GL_CULL_FACE);
    gl.Disable(GL_SCISSOR_TEST);
    gl.Enable(GL_BLEND);
    // For premultiplied colours. Alpha 0 leaves what lies below in full, so additive and normal
    // polygons can share a batch.
    gl.BlendFunc(GL_ONE, GL_ONE_MINUS_SRC_ALPHA);
    gl.ActiveTexture(GL_TEXTURE0);
    gl.PixelStorei(GL_UNPACK_ALIGNMENT, 4);
    gl.BindBuffer(GL_ARRAY_BUFFER, buffers[0]);
    gl.BindBuffer(GL_ELEMENT_ARRAY_BUFFER, buffers[1]);

    if (fresh || !sameVertices) {
        upload(GL_ARRAY_BUFFER, vertices, vertexCount);
        lastVertices.assign(vertices.begin(), vertices.begin() + static_cast<ptrdiff_t>(vertexCount));
    }
    if (fresh || !sameIndices) {
        upload(GL_ELEMENT_ARRAY_BUFFER, indices, indices.size());
        lastIndices = indices;
    }

    size_t firstIndex = 0, boundVertex = mostVertices * mostVertices;
    const Texture* boundTexture = nullptr;
    for (size_t i = 0; i < batchCount; ++i) {
        const Batch& batch = batches[i];
        // All its polygons were hidden. With no indices it doesn't move firstIndex either.
        if (batch.indices.empty()) continue;
        if (batch.firstVertex != boundVertex) {
            boundVertex = batch.firstVertex;
            auto attribute = [&](unsigned index, int size, GLenum type, size_t offset) {
                gl.EnableVertexAttribArray(index);
                // The start of the pointers does the work of a base vertex: for firstVertex 65534
                // it lies 65534 * 24 = 1572816 bytes in. Bytes are normalised, so that 255 arrives
                // as 1, and floats are taken as they are.
                gl.VertexAttribPointer(index, size, type, type != GL_FLOAT, sizeof(Vertex),
                                       reinterpret_cast<void*>(boundVertex * sizeof(Vertex) + offset));
            };
            attribute(0, 2, GL_FLOAT, offsetof(Vertex, position));
            attribute(1, 2, GL_FLOAT, offsetof(Vertex, texture));
            attribute(2, 4, GL_UNSIGNED_BYTE, offsetof(Vertex, r));
            attribute(3, 1, GL_UNSIGNED_BYTE, offsetof(Vertex, grey));
        }
        if (batch.texture != boundTexture) {
            uploads += batch.texture->bind();
            boundTexture = batch.texture;
        }
        // Has to choose as prepare() does, or the comparison of calls would miss a change of
        // program.
        Program* program = batch.program ? batch.program : batch.grey ? grey : plain;
        program->use(area, *batch.texture);
        // An offset in bytes into the joined indices. prepare() joined them in this same order of
        // batches, so a running sum finds each one's start.
        gl.DrawElements(GL_TRIANGLES, static_cast<GLsizei>(batch.indices.size()), GL_UNSIGNED_SHORT,
                        reinterpret_cast<void*>(firstIndex * sizeof(uint16_t)));
        firstIndex += batch.indices.size();
        ++drawCalls;
    }
}

}  // namespace engine
