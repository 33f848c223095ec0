/*
 * Builds a shader program around a given fragment body and makes it current for drawing. Building
 * waits until use is called and is repeated when the context generation has changed, because
 * program numbers and uniform locations don't outlive their context. The area and texture size
 * last sent are remembered, so uniforms are set again only when they differ or the program is new.
 */
#include "engine/graphics/Program.h"

#include "engine/base/Log.h"
#include "engine/graphics/Context.h"
#include "engine/graphics/Gl.h"
#include "engine/graphics/Texture.h"

namespace engine {
namespace {

// Texture coordinates on large pages need more than medium precision.
constexpr const char* precision =
    "#ifdef GL_FRAGMENT_PRECISION_HIGH\nprecision highp float;\n#else\nprecision mediump float;\n#endif\n";

// Texture corners arrive in texels and are scaled to 0 … 1 by texel: with a texture 256 wide, 64
// becomes 0.25.
constexpr const char* vertexSource =
    "attribute vec2 vertexPosition; attribute vec2 vertexTexture; attribute vec4 vertexColor;"
    "attribute float vertexGrey; uniform vec4 view; uniform vec2 texel;"
    "varying vec2 position; varying vec4 color; varying float grey;"
    "void main() {"
    "  position = vertexTexture * texel; color = vertexColor; grey = vertexGrey;"
    "  gl_Position = vec4(vertexPosition * view.xy + view.zw, 0.0, 1.0);"
    "}";

constexpr const char* declarations =
    "uniform sampler2D picture; varying vec2 position; varying vec4 color; varying float grey;\n";

constexpr const char* plainBody = "void main() { gl_FragColor = texture2D(picture, position) * color; }";

// Returns 0 after logging the reason, and then leaves no shader object behind.
unsigned compile(GLenum kind, const std::string& source) {
    unsigned shader = gl.CreateShader(kind);
    const char* text = source.c_str();
    gl.ShaderSource(shader, 1, &text, nullptr);
    gl.CompileShader(shader);
    GLint done = GL_FALSE;
    gl.GetShaderiv(shader, GL_COMPILE_STATUS, &done);
    if (done) return shader;
    char reason[512] = "";
    gl.GetShaderInfoLog(shader, sizeof reason, nullptr, reason);
    LOG_ERROR("A shader doesn't compile: %s", reason);
    gl.DeleteShader(shader);
    return 0;
}

}  // namespace

Program::~Program() {
    // After a lost context the same number may belong to another program, so only the context that
    // made it may delete it.
    if (id_ && generation_ == context::generation) gl.DeleteProgram(id_);
}

unsigned Program::build(const std::string& body) {
    unsigned vertex = compile(GL_VERTEX_SHADER, precision + std::string(vertexSource));
    // The precision statement goes first: floats in a fragment shader have no default precision in
    // OpenGL ES, and the declarations already use them.
    unsigned fragment = compile(GL_FRAGMENT_SHADER, std::string(precision) + declarations + body);
    unsigned program = 0;
    if (vertex && fragment) {
        program = gl.CreateProgram();
        gl.AttachShader(program, vertex);
        gl.AttachShader(program, fragment);
        const char* attributes[] = {"vertexPosition", "vertexTexture", "vertexColor", "vertexGrey"};
        // Bindings take effect at linking, so they come before it. They give every program the
        // same attribute numbers, 0 to 3.
        for (unsigned i = 0; i < 4; ++i) gl.BindAttribLocation(program, i, attributes[i]);
        gl.LinkProgram(program);
        GLint done = GL_FALSE;
        gl.GetProgramiv(program, GL_LINK_STATUS, &done);
        if (!done) {
            char reason[512] = "";
            gl.GetProgramInfoLog(program, sizeof reason, nullptr, reason);
            LOG_ERROR("A shader program doesn't link: %s", reason);
            gl.DeleteProgram(program);
            program = 0;
        }
    }
    // The program keeps what it needs.
    if (vertex) gl.DeleteShader(vertex);
    if (fragment) gl.DeleteShader(fragment);
    return program;
}

void Program::use(const Rect& visibleArea, const Texture& texture) {
    bool fresh = generation_ != context::generation;
    if (fresh) {
        // Noted before building, so that a body that fails isn't compiled and logged again at each
        // use in this context.
        generation_ = context::generation;
        id_ = build(body_);
        if (!id_) id_ = build(plainBody);
        viewLocation_ = gl.GetUniformLocation(id_, "view");
        texelLocation_ = gl.GetUniformLocation(id_, "texel");
    }
    gl.UseProgram(id_);
    // A new program starts with its uniforms at zero, so they are sent even if the remembered
    // values match.
    if (fresh || visibleArea != visibleArea_) {
        visibleArea_ = visibleArea;
        float x = 2 / visibleArea.width, y = 2 / visibleArea.height;
        // Maps the area to -1 … 1. With x = 10 and width = 200 the factor is 0.01 and the offset
        // -1.1, so 10 lands on -1 and 210 on 1.
        gl.Uniform4f(viewLocation_, x, y, -1 - visibleArea.x * x, -1 - visibleArea.y * y);
    }
    Size size{static_cast<float>(texture.width()), static_cast<float>(texture.height())};
    if (fresh || size != textureSize_) {
        textureSize_ = size;
        gl.Uniform2f(texelLocation_, 1 / size.width, 1 / size.height);
    }
}

}  // namespace engine
