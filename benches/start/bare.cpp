// The least that shows a picture: the window library, one shader, one textured quad.
#include <GLES2/gl2.h>
#include <SDL.h>

#include <utility>
#include <vector>

// Does everything in one line of steps and returns 1 if no window or context can be had;
// benchStart aborts on any result but 0.
int main() {
    // Renders without a display, so the measure needs no desktop.
    SDL_SetHint(SDL_HINT_VIDEODRIVER, "offscreen");
    if (SDL_Init(SDL_INIT_VIDEO) != 0) return 1;
    // Context attributes count only for windows made after them, so they come before
    // SDL_CreateWindow.
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_PROFILE_MASK, SDL_GL_CONTEXT_PROFILE_ES);
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_MAJOR_VERSION, 2);
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_MINOR_VERSION, 0);
    SDL_Window* window = SDL_CreateWindow("", 0, 0, 1280, 720, SDL_WINDOW_OPENGL);
    if (!window || !SDL_GL_CreateContext(window)) return 1;

    const GLuint program = glCreateProgram();
    // The vertex shader hands the corner's place on as its texture place, which saves a second
    // attribute. The explicit pair gives the braced entry after it its type.
    for (auto [kind, source] : {std::pair{GL_VERTEX_SHADER,
                                          "attribute vec2 place; varying vec2 at;"
                                          "void main() { gl_Position = vec4(place, 0.0, 1.0); at = place; }"},
                                {GL_FRAGMENT_SHADER,
                                 "precision mediump float; varying vec2 at; uniform sampler2D picture;"
                                 "void main() { gl_FragColor = texture2D(picture, at); }"}}) {
        const GLuint shader = glCreateShader(static_cast<GLenum>(kind));
        glShaderSource(shader, 1, &source, nullptr);
        glCompileShader(shader);
        glAttachShader(program, shader);
    }
    glLinkProgram(program);
    glUseProgram(program);

    GLuint texture = 0, buffer = 0;
    glGenTextures(1, &texture);
    glBindTexture(GL_TEXTURE_2D, texture);
    // All bytes are equal, so it makes no difference which part of the texture the quad shows,
    // even though its texture places run from -0.2 to 0.2.
    const std::vector<unsigned char> pixels(256 * 256 * 4, 200);
    glTexImage2D(GL_TEXTURE_2D, 0, GL_RGBA, 256, 256, 0, GL_RGBA, GL_UNSIGNED_BYTE, pixels.data());
    // There are no mipmaps, which the default filter would need; without this the quad would be
    // black.
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, GL_LINEAR);
    // Lower left, lower right, upper left, upper right: the order in which a strip of four corners
    // makes two triangles. The screen spans -1 to 1, so the quad covers 256 by 144 pixels.
    constexpr float corners[] = {-0.2f, -0.2f, 0.2f, -0.2f, -0.2f, 0.2f, 0.2f, 0.2f};
    glGenBuffers(1, &buffer);
    glBindBuffer(GL_ARRAY_BUFFER, buffer);
    glBufferData(GL_ARRAY_BUFFER, sizeof corners, corners, GL_STATIC_DRAW);
    // GL chose the location while linking, so it can be asked for only after that.
    const auto place = static_cast<GLuint>(glGetAttribLocation(program, "place"));
    glVertexAttribPointer(place, 2, GL_FLOAT, GL_FALSE, 0, nullptr);
    glEnableVertexAttribArray(place);
    glEnable(GL_BLEND);
    glBlendFunc(GL_ONE, GL_ONE_MINUS_SRC_ALPHA);
    glClearColor(0, 0, 0, 1);
    glClear(GL_COLOR_BUFFER_BIT);
    glDrawArrays(GL_TRIANGLE_STRIP, 0, 4);
    // Waits until the picture is really drawn, so the process doesn't end with commands still
    // queued.
    glFinish();
    // Skips destructors and exit handlers: the measured time stops at the picture and holds no
    // cleaning up.
    _Exit(0);
}
