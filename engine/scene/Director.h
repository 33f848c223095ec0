#pragma once
#include <functional>

#include "engine/base/Geometry.h"
#include "engine/base/Object.h"

namespace engine {

class Canvas;
class Scene;

// The frame loop, the scene that runs, and the size of everything.
namespace director {

// ---- Sizes. Four different answers on a frame that is not 16:9.
enum class Policy { fixedHeight = 3, fixedWidth = 4 };
void setFrameSize(int width, int height);  // the surface, in pixels
Size frameSize();
void setDesignResolution(float width, float height, Policy policy);
Size designSize();
Size windowSize();  // the surface in design units
Rect visibleArea();
Vec2 visibleCentre();
Vec2 fromFrame(float x, float y);  // pixels, y down, to design units

// ---- Scenes. A replacement takes effect at the next frame; the running scene is the incoming one from
// the moment of the call, and the old one takes no more touches. While a fade runs, both live; replacing
// again finishes it first. A stopped loop starts again.
void replaceScene(Ref<Scene> scene, float fadeSeconds = 0);
Scene* runningScene();

// ---- Time.
void step(float seconds);  // a whole frame without drawing; 0 delivers what has arrived, no time passes
// Steps by the real clock, then draws. A shell calls it at every refresh of its display, whatever its rate;
// 30 times a second there is a frame. False when the surface can stay as it is: then nothing was drawn, and
// it must not be swapped.
bool frame();
bool frame(double clock);  // the same by the caller's clock, in seconds
void redraw();             // the surface lost what was on it: the next frame draws whatever happens
void draw();               // clears and draws into the current surface, whatever the state of time
// Seconds since the start. Moves only with the steps, also while the game is paused, stopped or slowed down;
// may be asked from any thread.
double now();
void pause();  // no timers, actions or skeletal animations; messages, drawing and touches go on
void resume();
bool isPaused();
void stopLoop();  // the application is in the background: no time for anything
void startLoop();
bool isLoopStopped();
void setTimeScale(float factor);
float timeScale();

const Canvas* canvas();  // what the last frame was drawn with; null before the first

// Pictures, animations and sounds that nobody uses; what living nodes show stays.
void forgetCaches();

// Runs at the next frame on the main thread; callable from any thread.
void runOnMainThread(std::function<void()> code);

// Drops scenes, timers, touches and caches, as at process start (shells at their end, tests between cases).
void reset();

}  // namespace director

}  // namespace engine
