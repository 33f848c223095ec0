#pragma once
#include <GLES2/gl2.h>

namespace engine {

// Every call of the engine goes through this table, so that calls can be counted and the driver left out.
struct Gl {
#define ENGINE_GL_FUNCTIONS(X)                                                                               \
    X(ActiveTexture)                                                                                         \
    X(AttachShader)                                                                                          \
    X(BindAttribLocation) X(BindBuffer) X(BindTexture) X(BlendFunc) X(BufferData) X(BufferSubData) X(Clear)  \
        X(ClearColor) X(CompileShader) X(CreateProgram) X(CreateShader) X(DeleteBuffers) X(DeleteProgram)    \
            X(DeleteShader) X(DeleteTextures) X(Disable) X(DrawArrays) X(DrawElements) X(Enable)             \
                X(EnableVertexAttribArray) X(Finish) X(GenBuffers) X(GenTextures) X(GetError) X(GetIntegerv) \
                    X(GetProgramInfoLog) X(GetProgramiv) X(GetShaderInfoLog) X(GetShaderiv)                  \
                        X(GetUniformLocation) X(LinkProgram) X(PixelStorei) X(ReadPixels) X(Scissor)         \
                            X(ShaderSource) X(TexImage2D) X(TexParameteri) X(TexSubImage2D) X(Uniform1f)     \
                                X(Uniform1i) X(Uniform4f) X(UniformMatrix4fv) X(UseProgram)                  \
                                    X(VertexAttribPointer) X(Viewport)
#define ENGINE_GL_MEMBER(name) decltype(&::gl##name) name = &::gl##name;
    ENGINE_GL_FUNCTIONS(ENGINE_GL_MEMBER)
#undef ENGINE_GL_MEMBER
    static constexpr Gl linked();  // the library's own functions; what the table holds from the start
    static Gl silent();            // functions that do nothing, to measure without the driver
};

extern Gl gl;

}  // namespace engine
