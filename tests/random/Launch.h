#pragma once
#include <iterator>
#include <memory>
#include <random>
#include <string>
#include <vector>

#include "Diary.h"
#include "engine/graphics/Offscreen.h"
#include "engine/scene/Node.h"
#include "PracticeServer.h"

// One launch of the game in the hands of somebody who tries everything.
class Launch {
  public:
    struct Rules {
        unsigned seed;
        double until;  // of the diary's seconds
        bool first;    // the player still gets his goods
        bool calm;     // nothing goes wrong, and the game is drawn
        bool storm;    // one trouble after another
        std::string folder;
        std::vector<std::string> silent;  // requests that are never answered; nothing else goes wrong
    };
    Launch(const Rules& rules, PracticeServer& server, Diary& diary);

    // Returns when the time is over, or when the game shall be launched anew.
    void play();

  private:
    struct Target {
        std::string name, key;
        engine::Vec2 place;
    };

    void giveGoods();
    void refill();
    bool reachTheTown();
    bool reconnect();
    void act();
    void tapSomething();
    void touchAt(engine::Vec2 place, const std::string& name);
    void dragSomething();
    void typeSomething();
    void leaveAndComeBack();
    void bringNews();
    void makeTrouble();
    void spoilStorage(bool full);
    void damageFiles();
    void mend();

    // ---- What must hold
    void checkWayOn();
    void compare();
    [[noreturn]] void fail(const std::string& fault);

    void step(double seconds);
    void frame();
    void tellMemory();
    void deliver();  // what is on its way arrives; no time passes
    std::string order(const std::string& text);
    std::vector<Target> targets() const;
    bool isInTown() const;
    bool tap(const char* name);
    template <class Rows>
    int anyOf(const Rows& rows) {
        return rows.empty() ? 0 : std::next(rows.begin(), upTo(static_cast<int>(rows.size())))->first;
    }
    int upTo(int count) { return static_cast<int>(random_() % static_cast<unsigned>(count)); }
    bool happens(int percent) { return upTo(100) < percent; }

    Rules rules_;
    PracticeServer& server_;
    Diary& diary_;
    std::mt19937 random_;
    bool ended_ = false;
    bool quiet_ = false;     // no trouble in this launch, so that he sees more
    bool calm_ = true;       // nothing has gone wrong since the login
    bool isAbsurd_ = false;  // it holds what the server never had
    bool troubled_ = false;
    int lost_ = 0;  // requests that no answer is expected for
    double untold_ = 0;
    std::unique_ptr<engine::OffscreenSurface> surface_;
    double age_ = 0, nextMemory_ = 600;
    std::string screens_;
    int sameScreens_ = 0;
    double untouchableSince_ = -1, battleSince_ = diary_.seconds;
};
