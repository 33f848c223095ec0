#pragma once
#include <string>
#include <string_view>

#include "engine/base/Geometry.h"
#include "engine/base/Object.h"

namespace engine {

class Texture;

// A shader program of one's own for Paint::program and Sprite::setProgram. Given is the body of the fragment
// shader, which sets gl_FragColor (premultiplied) from
//     uniform sampler2D picture; varying vec2 position; varying vec4 color; varying float grey;
// Compiled at first use, again after a lost context; one that doesn't compile is logged once and replaced by
// the plain program. Sprites that share one program share drawing calls.
class Program : public Object {
  public:
    explicit Program(std::string_view fragmentBody) : body_(fragmentBody) {}
    static Ref<Program> create(std::string_view fragmentBody) { return make<Program>(fragmentBody); }

    // For the canvas: makes it the current program, with the design area that fills the surface
    // and the texture whose texels the corners name.
    void use(const Rect& visibleArea, const Texture& texture);

  protected:
    ~Program() override;

  private:
    unsigned build(const std::string& body);

    std::string body_;
    unsigned id_ = 0;
    int viewLocation_ = -1, texelLocation_ = -1;
    int generation_ = -1;
    Rect visibleArea_;
    Size textureSize_;
};

}  // namespace engine
