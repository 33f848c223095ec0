#pragma once
#include <GLES2/gl2.h>

namespace engine {

// Every call of the engine goes through this table, so that calls can be counted and the driver left out.
struct Gl {
// clang-format off
#define ENGINE_GL_FUNCTIONS(X) \
    X(ActiveTexture) X(AttachShader) X(BindAttribLocation) X(BindBuffer) X(BindFramebuffer) X(BindTexture) \
    X(BlendFunc) X(BufferData) X(Clear) X(ClearColor) X(CompileShader) X(CopyTexSubImage2D) \
    X(CreateProgram) X(CreateShader) X(DeleteBuffers) X(DeleteFramebuffers) X(DeleteProgram) \
    X(DeleteShader) X(DeleteTextures) X(Disable) X(DrawElements) X(Enable) X(EnableVertexAttribArray) \
    X(Finish) X(FramebufferTexture2D) X(GenBuffers) X(GenFramebuffers) X(GenTextures) X(GetIntegerv) \
    X(GetProgramInfoLog) X(GetProgramiv) X(GetShaderInfoLog) X(GetShaderiv) X(GetUniformLocation) \
    X(LinkProgram) X(PixelStorei) X(ReadPixels) X(ShaderSource) X(TexImage2D) X(TexParameteri) \
    X(TexSubImage2D) X(Uniform2f) X(Uniform4f) X(UseProgram) X(VertexAttribPointer) X(Viewport)
// clang-format on
#define ENGINE_GL_MEMBER(name) decltype(&::gl##name) name = &::gl##name;
    ENGINE_GL_FUNCTIONS(ENGINE_GL_MEMBER)
#undef ENGINE_GL_MEMBER
    // Functions that do nothing, to measure without the driver. A fresh table holds the library's own.
    static Gl silent();
};

extern Gl gl;

}  // namespace engine
