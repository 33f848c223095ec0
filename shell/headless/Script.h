#pragma once
#include <functional>
#include <istream>
#include <string>

#include "common/Window.h"

// Plays the game by commands, one a line; docs/shells.md lists them.
class Script {
  public:
    Script(Window& window, int controlPort, const bool& ended);
    ~Script();

    // False at the first command that fails, after a line that says which and why.
    bool run(std::istream& lines, const std::string& name);

  private:
    // What went wrong, or "".
    std::string command(const std::string& name, std::istream& rest);
    std::string tap(const std::string& name);
    std::string press(const std::string& name);
    std::string waitFor(const std::string& name, double seconds, bool there);
    std::string drag(float x, float y, float toX, float toY, double seconds);
    std::string server(const std::string& line);
    std::string order(const std::string& line);  // as `server`, but the server may not know the time
    void frame();
    void tellTime();  // the practice server's clock goes with the game's
    void step(double seconds);
    // Game time passes for at most `seconds`; before, replies that are under way get two real ones to arrive.
    bool comes(double seconds, const std::function<bool()>& what);

    Window& window_;
    int controlPort_, control_ = -1;
    const bool& ended_;
    double rate_ = 30;
    double untold_ = 0;  // seconds of game time that the practice server has not heard of
    bool quit_ = false;
    float pressX_ = 0, pressY_ = 0;
};
