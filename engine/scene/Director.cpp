/*
 * Runs the game frame by frame. A call to frame decides by the clock whether a step is due, works
 * out how much time the world may feel, steps it and then draws it. The free functions of the
 * namespace forward to one Director object, which holds the sizes, the time flags and up to three
 * scenes. A new scene waits as incoming_, becomes scene_ at the next step, and the one it replaces
 * lives on as outgoing_ while a fade runs. Of the shared state, only the clock total and the queue
 * are protected for use from other threads.
 */
#include "engine/scene/Director.h"

#include <atomic>
#include <chrono>
#include <memory>
#include <mutex>
#include <vector>

#include "engine/anim/Figure.h"
#include "engine/audio/Audio.h"
#include "engine/base/Log.h"
#include "engine/graphics/Canvas.h"
#include "engine/graphics/Picture.h"
#include "engine/net/Http.h"
#include "engine/scene/Scene.h"
#include "engine/scene/Timeline.h"
#include "engine/touch/Touch.h"

namespace engine {

namespace {

constexpr float ordinaryStep = 1 / 30.f;
// Seconds that a display may be off the game's own beat and set it anew.
constexpr double slack = 0.004;
// More than this was not a slow frame but something that blocked, and must not jump over animations.
constexpr double longestStep = 0.1;

}  // namespace

class Director {
  public:
    static Director& get() {
        static Director& instance = *new Director;  // outlives every static
        return instance;
    }

    Size frameSize{1280, 720}, designSize{1280, 720};
    director::Policy policy = director::Policy::fixedWidth;

    bool paused = false, stopped = false, interrupted = false;
    float timeScale = 1;
    double lastClock = 0, nextFrame = 0;
    // Atomic because other threads may read it. The separate read and write in step are enough, as
    // the main thread does the adding.
    std::atomic<double> now = 0;
    std::unique_ptr<Canvas> canvas;
    bool redraw = true;

    std::mutex queueMutex;
    std::vector<std::function<void()>> queue;

    // The policy keeps one design side and derives the other from the frame's shape. A design of
    // 1280x720 on a frame of 2400x1080 gives 1280x576 with fixedWidth and 1600x720 with
    // fixedHeight.
    Size windowSize() const {
        if (policy == director::Policy::fixedWidth)
            return {designSize.width, designSize.width * frameSize.height / frameSize.width};
        return {designSize.height * frameSize.width / frameSize.height, designSize.height};
    }

    void sizeChanged() {
        for (Scene* scene : {scene_.get(), incoming_.get(), outgoing_.get()}) {
            if (scene) scene->setSize(windowSize());
        }
    }

    // Thirty times a second, however often the display asks.
    bool isFrameDue(double clock) {
        // A display at 60 Hz asks about 17 ms early, is refused, and is accepted at its next
        // refresh even if that comes 1 ms early.
        const double late = clock - nextFrame;
        if (late < -slack) return false;
        // With nextFrame at 1.000, a call at 1.010 keeps the beat and the next frame is due at
        // 1.033, so lateness does not add up. Within the slack, or a whole step late, the beat
        // starts again from this call.
        const bool keepsBeat = late > slack && late < double{ordinaryStep};
        nextFrame = (keepsBeat ? nextFrame : clock) + double{ordinaryStep};
        return true;
    }

    Scene* runningScene() const { return incoming_ ? incoming_.get() : scene_.get(); }

    void replaceScene(Ref<Scene> scene, float fadeSeconds) {
        if (!scene || scene->isClosed() || scene == outgoing_) {
            LOG_ERROR("Can't run a scene that is %s", scene ? "over" : "missing");
            return;
        }
        startLoop();
        if (scene == runningScene()) return;
        // The current scene is asked for again while another waits: clearing incoming_ is enough,
        // and the waiting one is closed below.
        if (scene == scene_) scene = nullptr;  // back from one that has not begun
        incomingFade_ = fadeSeconds;
        // The exchange comes before the closing, so hooks that run in it already see the new
        // state.
        close(std::exchange(incoming_, std::move(scene)));
    }

    void startLoop() {
        // Time spent stopped must not reach the animations: the flag makes the next frame count as
        // one ordinary step at most.
        interrupted |= stopped;
        stopped = false;
    }

    void step(float seconds, double clockSeconds) {
        if (stepping_) {
            LOG_ERROR("A step inside a step");
            return;
        }
        stepping_ = true;
        // Counts real time before anything can stop the step, so it also moves while the loop is
        // stopped or paused.
        now = now + clockSeconds;
        Timeline::beginFrame();
        audio::beginFrame();
        // The order matters: an ending fade is finished before a waiting scene enters, and queued
        // code then finds the new scene in place.
        advanceFade(seconds);
        enterIncoming();
        runQueue();
        // Asked again after the queue, because queued code may have stopped the loop.
        if (!stopped) {
            http::deliver();
            Timeline::deliver();
        }
        if (!stopped && !paused && seconds > 0 && timeScale > 0) Timeline::tick(seconds * timeScale);
        stepping_ = false;
    }

    bool draw(bool onlyChanges) {
        if (!canvas) canvas = std::make_unique<Canvas>();
        Size window = windowSize();
        canvas->begin(frameSize, {0, 0, window.width, window.height});
        // fade_ is above zero whenever outgoing_ is set. The old scene is drawn whole and the new
        // one over it with growing opacity: 0.1 s into a fade of 0.4 s it has a quarter.
        float progress = outgoing_ ? faded_ / fade_ : 1;
        if (outgoing_) outgoing_->visit(*canvas, {}, 1);
        if (scene_) scene_->visit(*canvas, {}, progress);
        // With onlyChanges false the exchange is not reached, so a pending redraw survives a full
        // draw.
        return canvas->end(onlyChanges && !std::exchange(redraw, false));
    }

    void reset() {
        for (Ref<Scene>* place : {&incoming_, &outgoing_, &scene_}) close(std::exchange(*place, nullptr));
        Timeline::reset();
        touch::reset();
        http::stop();
        {
            // Declared before the lock and so destroyed after it: what the dropped functions own
            // may post again without a deadlock.
            std::vector<std::function<void()>> dropped;
            std::lock_guard lock(queueMutex);
            dropped.swap(queue);
        }
        canvas.reset();
        pictures::stopPreparing();
        director::forgetCaches();
        frameSize = designSize = {1280, 720};
        policy = director::Policy::fixedWidth;
        paused = stopped = interrupted = false;
        timeScale = 1;
        lastClock = nextFrame = now = 0;
    }

  private:
    static void close(Ref<Scene> scene) {
        if (!scene) return;
        scene->leaveTree();
        scene->closeTree();
    }

    void advanceFade(float seconds) {
        if (!outgoing_ || stopped) return;
        faded_ += seconds;
        if (faded_ >= fade_) finishFade();
    }

    void finishFade() {
        if (!outgoing_) return;
        // Holds the scene while the hooks of the closing one run.
        Ref<Scene> scene = scene_;
        close(std::exchange(outgoing_, nullptr));
        scene->showTree();
    }

    void enterIncoming() {
        if (!incoming_) return;
        // Ends a fade that still runs, so that outgoing_ is free for the scene about to be
        // replaced.
        finishFade();
        if (!incoming_) return;  // taken back by a hook
        Ref<Scene> next = std::exchange(incoming_, nullptr);
        Ref<Scene> last = std::exchange(scene_, next);
        // Copied because a hook in enterTree may ask for another scene and overwrite
        // incomingFade_.
        float fadeSeconds = incomingFade_;
        next->enterTree();
        if (last && fadeSeconds > 0) {
            outgoing_ = last;
            fade_ = fadeSeconds;
            faded_ = 0;
            return;
        }
        // Without a fade the order is: the new scene enters, the old one closes, the new one is
        // shown.
        close(std::move(last));
        next->showTree();
    }

    void runQueue() {
        {
            std::lock_guard lock(queueMutex);
            if (queue.empty()) return;
            // Swapped out so that the code runs without the lock. What it posts itself waits for
            // the next frame.
            due_.swap(queue);
        }
        for (auto& code : due_) code();
        due_.clear();
    }

    Ref<Scene> scene_, incoming_, outgoing_;
    float incomingFade_ = 0, fade_ = 0, faded_ = 0;
    std::vector<std::function<void()>> due_;
    bool stepping_ = false;
};

namespace director {

namespace {

Director& self() { return Director::get(); }

}  // namespace

// ---- Sizes

void setFrameSize(int width, int height) {
    // Zero must not be stored either, since windowSize and fromFrame divide by these sides.
    if (width <= 0 || height <= 0) return;  // a minimised window
    redraw();
    self().frameSize = {static_cast<float>(width), static_cast<float>(height)};
    self().sizeChanged();
}

Size frameSize() { return self().frameSize; }

void setDesignResolution(float width, float height, Policy policy) {
    self().designSize = {width, height};
    self().policy = policy;
    self().sizeChanged();
}

Size designSize() { return self().designSize; }
Size windowSize() { return self().windowSize(); }

Rect visibleArea() {
    Size window = windowSize();
    return {0, 0, window.width, window.height};
}

Vec2 visibleCentre() {
    Size window = windowSize();
    return {window.width / 2, window.height / 2};
}

Vec2 fromFrame(float x, float y) {
    Size window = windowSize(), frame = frameSize();
    // On a 2400x1080 frame with a window of 1280x576, pixel (1200, 270) becomes (640, 432).
    return {x * window.width / frame.width, window.height - y * window.height / frame.height};
}

// ---- Scenes

void replaceScene(Ref<Scene> scene, float fadeSeconds) { self().replaceScene(std::move(scene), fadeSeconds); }
Scene* runningScene() { return self().runningScene(); }

// ---- Time

void step(float seconds) { self().step(seconds, seconds); }

bool frame() {
    return frame(std::chrono::duration<double>(std::chrono::steady_clock::now().time_since_epoch()).count());
}

bool frame(double clock) {
    // A wanted redraw gets its frame before the beat is due, with just the time that has passed.
    if (!self().isFrameDue(clock) && !self().redraw) return false;
    double last = std::exchange(self().lastClock, clock);
    double passed = last > 0 ? std::max(0.0, clock - last) : ordinaryStep;
    bool interrupted = std::exchange(self().interrupted, false) || passed > longestStep;
    auto seconds = static_cast<float>(passed);
    // After a block of 0.5 s the animations move on by 1/30 s, while now() gains the full 0.5 s.
    self().step(interrupted ? std::min(seconds, ordinaryStep) : seconds, passed);
    return self().draw(true);
}

void redraw() { self().redraw = true; }
void draw() {
    self().draw(false);
    redraw();  // nobody knows whether this picture was shown
}
double now() { return self().now; }
void pause() { self().paused = true; }
void resume() { self().paused = false; }
bool isPaused() { return self().paused; }
void stopLoop() { self().stopped = true; }
void startLoop() { self().startLoop(); }
bool isLoopStopped() { return self().stopped; }
void setTimeScale(float factor) { self().timeScale = factor; }
float timeScale() { return self().timeScale; }

const Canvas* canvas() { return self().canvas.get(); }

void forgetCaches() {
    animations::forget();
    pictures::forget();
    audio::forgetEffects();
}

void runOnMainThread(std::function<void()> code) {
    std::lock_guard lock(self().queueMutex);
    self().queue.push_back(std::move(code));
}

void reset() { self().reset(); }

}  // namespace director

}  // namespace engine
