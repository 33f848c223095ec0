#pragma once
#include <string>
#include <string_view>

#include "engine/base/Object.h"

namespace engine {

// A shader program of one's own for Paint::program and Sprite::setProgram. Given is the body of the fragment
// shader, which sets gl_FragColor (premultiplied) from
//     uniform sampler2D picture; varying vec2 position; varying vec4 color; varying float grey;
// Compiled at first use, again after a lost context; one that doesn't compile is logged once and replaced by
// the plain program. Sprites that share one program share drawing calls.
class Program : public Object {
  public:
    explicit Program(std::string_view fragmentBody) : body_(fragmentBody) {}
    static Ref<Program> create(std::string_view fragmentBody) { return make<Program>(fragmentBody); }

    // For the canvas: makes it the current program, with the matrix that maps design units to the surface.
    void use(const float* matrix);

  protected:
    ~Program() override;

  private:
    bool build();

    std::string body_;
    unsigned id_ = 0;
    int matrixLocation_ = -1;
    int generation_ = -1;
    float matrix_[16] = {};
};

}  // namespace engine
