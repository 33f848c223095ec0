// The same surface with the engine's first frame: a scene of one picture and one label.
#include <GLES2/gl2.h>
#include <SDL.h>

#include "engine/files/Files.h"
#include "engine/graphics/Sprite.h"
#include "engine/scene/Director.h"
#include "engine/scene/Scene.h"
#include "engine/ui/Label.h"

using namespace engine;

// Window and context are made with the same calls as in the bare program, so the difference
// between the two times is the engine and its files.
int main() {
    SDL_SetHint(SDL_HINT_VIDEODRIVER, "offscreen");
    if (SDL_Init(SDL_INIT_VIDEO) != 0) return 1;
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_PROFILE_MASK, SDL_GL_CONTEXT_PROFILE_ES);
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_MAJOR_VERSION, 2);
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_MINOR_VERSION, 0);
    SDL_Window* window = SDL_CreateWindow("", 0, 0, 1280, 720, SDL_WINDOW_OPENGL);
    if (!window || !SDL_GL_CreateContext(window)) return 1;
    // Must come before the sprite and the label, whose files are looked up when they are made.
    files::setSearchPaths({PACK_DIR "/"});
    director::setFrameSize(1280, 720);
    // Design and frame have the same size, so the positions below are pixels.
    director::setDesignResolution(1280, 720, director::Policy::fixedWidth);
    auto scene = Scene::create();
    auto sprite = Sprite::create("kit/main.png");
    sprite->setPosition(640, 400);
    scene->addChild(sprite);
    auto label = Label::create("三國", 44);
    label->setPosition(640, 200);
    scene->addChild(label);
    director::replaceScene(scene);
    // A single frame is run, and glFinish then waits for its drawing to end.
    director::frame();
    glFinish();
    // Ends without tearing down the scene, as the bare program does, so neither time includes it.
    _Exit(0);
}
