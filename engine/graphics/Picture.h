#pragma once
#include <string>
#include <string_view>
#include <vector>

#include "engine/base/Geometry.h"
#include "engine/base/Object.h"

namespace engine {

class Texture;  // pixels on the graphics card; small pictures share one

// A picture file, or a part of one, somewhere on a texture. Shared: pictures::get gives the same one for
// the same name while anybody uses it.
class Picture : public Object {
  public:
    Ref<Texture> texture;
    Rect pixels;           // within the texture
    Size size;             // in design units, what a sprite takes as its own
    Rect solid;            // within the picture, from its upper left: here nothing shines through
    Rect drawn;            // likewise: beside this part all is clear
    bool missing = false;  // the visible placeholder
};

namespace pictures {

// Loads at first use. A missing or damaged file gives a placeholder and one log line. Names are resource
// names ("Common/head1.png") or names from a registered sprite list ("walk_01.png"), lists first.
Ref<Picture> get(std::string_view name);
// Loads what is not loaded yet, on all processors at once: decoding is most of what a new screen costs.
void load(const std::vector<std::string_view>& names);
// Decodes them in the background, while the player reads; their first load then costs nothing.
void prepare(const std::vector<std::string_view>& names);
void stopPreparing();
long decodedPixels();  // that somebody waited for, since the start

bool exists(std::string_view name);                         // asked without a log line
Ref<Picture> part(const Ref<Picture>& whole, Rect pixels);  // from the upper left corner, as editors count
Ref<Picture> fromPixels(int width, int height, const void* rgba);
// The whole sheet of a sprite list (docs/animations.md); counted, undone by removeList.
bool addList(std::string_view listFile);
void removeList(std::string_view listFile);
// A sprite of one certain list, for names that several lists have; null when it has none of that name.
Ref<Picture> fromList(std::string_view listFile, std::string_view name);
// Forgets what nobody uses; what living nodes show stays valid.
void forget();
void contextLost();  // the next frame loads everything into the new context

}  // namespace pictures

}  // namespace engine
