#pragma once
#include <limits>
#include <string>
#include <string_view>
#include <vector>

#include "engine/scene/Node.h"

namespace engine {

class Figure;
class Picture;
class Skeleton;
struct Movement;

enum class MovementEvent { started, completed, loopCompleted };
enum class Loop { asFile, once, forever };

// The animation files that figures can be made from, see docs/animations.md. Registrations are counted; what
// a file holds lives on as long as a figure uses it, and stays ready for the next add until forget().
namespace animations {

bool add(std::string_view dataFile);
void remove(std::string_view dataFile);
void forget();  // drops what is neither registered nor used by a figure

}  // namespace animations

// A skeletal animation: bones with pictures on them, moved by the movement that it plays. Its position is
// where its feet stand. A name that no registered file holds, or a movement that the file lacks, draws
// nothing, is logged once, and still starts and completes as if it were a second long.
//
// Events come in the order of time, each once a round, however far a step reaches. Their handlers may do
// anything: after they have played another movement or jumped, nothing more is told of the old one, and the
// new one begins to move with the next step.
class Figure : public Node {
  public:
    using MovementHandler = Handler<Figure*, MovementEvent, const std::string& /* movement */>;
    using FrameHandler = Handler<Figure*, const std::string& /* bone */, const std::string& /* event */>;

    explicit Figure(std::string_view name);
    static Ref<Figure> create(std::string_view name) { return make<Figure>(name); }

    // Starts it from its beginning, also when it is the one that plays. The handler hears of the start
    // inside the call.
    void play(std::string_view movement, Loop loop = Loop::asFile);
    void play(int index, Loop loop = Loop::asFile);
    // Clamped to the movement. Frame events that lie before are left out in this round.
    void jumpTo(int frame);
    void setSpeed(float factor);  // 1 is the file's own; 0 and less stand still
    float speed() const { return speed_; }
    // The animation alone; timers, actions and children go on.
    void pause();
    void resume();
    bool isPaused() const { return paused_; }

    // One handler each; another takes its place, an empty one takes it away.
    void onMovement(MovementHandler handler) { movementHandler_ = std::move(handler); }
    void onFrame(FrameHandler handler) { frameHandler_ = std::move(handler); }

    // Shows another picture on the bone, or none for "".
    void setBonePicture(std::string_view bone, std::string_view picture);

    const std::string& animation() const;  // the name that it was created by
    const std::string& movement() const;   // what plays now or played last, "" before the first
    std::vector<std::string> movements() const;
    float duration() const;  // of one round at speed 1, in seconds

  protected:
    ~Figure() override;
    void update(float seconds) override;
    void draw(Canvas& canvas, const Transform& toWorld, float opacity) override;

  private:
    struct Replacement {
        int bone;
        Ref<Picture> picture;
    };
    void play(const Movement& movement, Loop loop);
    void changeTo(double frame);
    void setPace();
    void findNextMark();
    void advance(double seconds);
    void passMark();

    Ref<Skeleton> skeleton_;
    const Movement* movement_ = nullptr;
    double frame_ = 0;                                           // where the movement stands
    double nextMark_ = std::numeric_limits<double>::infinity();  // the frame at which something is to be told
    double pace_ = 0;                                            // frames a second, 0 while it stands still
    size_t nextEvent_ = 0;
    unsigned changes_ = 0;  // plays and jumps, for calls that find themselves overtaken
    float speed_ = 1;
    bool looping_ = false, finished_ = true, paused_ = false;
    MovementHandler movementHandler_;
    FrameHandler frameHandler_;
    std::vector<Replacement> replacements_;
};

}  // namespace engine
