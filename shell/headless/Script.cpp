/*
 * Plays the game from a text script, one command a line, and stops at the first that fails. run()
 * reads the lines and command() finds the word in a table; an empty text means success, any other
 * says what went wrong. Game time moves only in steps the script causes, mostly through frame(),
 * which also counts the time that the practice server hasn't heard of yet. order() carries that
 * time and the script's own orders over one connection, opened when first needed. Waiting for
 * widgets goes through comes(), which balances game time against real time.
 */
#include "Script.h"

#include <arpa/inet.h>
#include <sys/socket.h>
#include <unistd.h>

#include <chrono>
#include <cstdio>
#include <functional>
#include <map>
#include <sstream>
#include <utility>

#include "core/start/Game.h"

namespace {

constexpr double openingSeconds = 1;  // a popup may still be growing

// Lets names contain spaces. Blanks before the text are skipped, and a line with nothing left
// gives an empty text.
std::string restOfLine(std::istream& rest) {
    std::string text;
    std::getline(rest >> std::ws, text);
    return text;
}

}  // namespace

// Both references must outlive the script; ended_ is read again at each check, since the game
// changes the flag behind it.
Script::Script(Window& window, int controlPort, const bool& ended)
    : window_(window), controlPort_(controlPort), ended_(ended) {}

Script::~Script() {
    if (control_ >= 0) close(control_);
}

bool Script::run(std::istream& lines, const std::string& name) {
    std::string line;
    // Counts blank lines and comments too, so that the number in a message matches the file.
    for (int number = 1; !quit_ && std::getline(lines, line); ++number) {
        std::istringstream rest(line);
        std::string word;
        if (!(rest >> word) || word[0] == '#') continue;
        std::string wrong = command(word, rest);
        // A command that went well still fails the script when the game ended during it, unless it
        // was quit.
        if (wrong.empty() && ended_ && !quit_) wrong = "the game has ended";
        if (!wrong.empty()) {
            // Brings out the earlier output first, so that the message stands after it when both
            // streams go to one place.
            std::fflush(stdout);
            std::fprintf(stderr, "%s:%d: %s: %s\n", name.c_str(), number, line.c_str(), wrong.c_str());
            return false;
        }
    }
    return true;
}

void Script::frame() {
    gameStep(1 / rate_);
    untold_ += 1 / rate_;
    // Time is told in portions of at least a tenth of a second: at 20 steps a second with every
    // second frame, not with each.
    if (untold_ >= 0.1) tellTime();
}

void Script::tellTime() {
    // The exchange empties the counter while reading it, so no time is told twice. A tenth goes
    // out as "pass 0.100000".
    if (controlPort_ > 0) order("pass " + std::to_string(std::exchange(untold_, 0)));
}

// Less than half a step, such as 0.01 seconds at 30 steps a second, runs no frame at all.
void Script::step(double seconds) {
    double length = 1 / rate_;
    // Half a step of tolerance, so that 1 second at 30 steps a second is 30 steps.
    for (double left = seconds; left > length / 2 && !ended_; left -= length) frame();
}

// Runs the game until `what` holds, for at most about twice `seconds` of game time. The condition
// is asked before ended_, so something that came with the last frame still counts.
bool Script::comes(double seconds, const std::function<bool()>& what) {
    int looks = 4000;  // two seconds, and more on a busy machine, where the answer takes longer too
    bool patient = true;
    for (double waited = 0;; waited += 1 / rate_) {
        // While requests are open, steps of length 0 let answers in without game time passing, so
        // a slow server doesn't use up the wait. `looks` is one supply for the whole call, not for
        // each frame.
        while (!what() && gameOpenRequests() > 0 && looks-- > 0) {
            usleep(500);
            gameStep(0);
        }
        if (what()) return true;
        if (ended_) return false;
        if (waited >= seconds) {
            // What the server sends unasked needs real time, too; then the game gets its time once more.
            if (!std::exchange(patient, false)) return false;
            for (int i = 0; i < 2000 && !what(); ++i) {
                usleep(500);
                gameStep(0);
            }
            waited = 0;
        }
        frame();
    }
}

std::string Script::waitFor(const std::string& name, double seconds, bool there) {
    // Comparing with `there` serves both commands: wait wants the widget found, gone wants it not
    // found.
    if (comes(seconds, [&] { return (gameFind(name.c_str(), nullptr) != 0) == there; })) return "";
    return there ? "it did not appear" : "it is still there";
}

std::string Script::press(const std::string& name) {
    GameWidget widget{};
    // Each look refreshes `widget`, so after success it holds the place from the frame in which
    // the touch became possible.
    auto touchable = [&] { return gameFind(name.c_str(), &widget) && widget.touchable; };
    if (!comes(openingSeconds, touchable)) {
        // Tells the reasons for failure apart: not there, there without a size, or there with
        // something else in the way.
        if (!gameFind(name.c_str(), &widget)) return "no such widget";
        bool seen = widget.width > 0 && widget.height > 0;
        return seen ? "a touch there reaches something else" : "it can't be seen";
    }
    // The middle of the widget, kept in members because the release command lifts the finger at
    // the same point later.
    pressX_ = widget.x + widget.width / 2;
    pressY_ = widget.y + widget.height / 2;
    gameTouch(0, GAME_TOUCH_BEGAN, pressX_, pressY_);
    frame();
    return "";
}

std::string Script::tap(const std::string& name) {
    std::string wrong = press(name);
    if (!wrong.empty()) return wrong;
    // What is still opening has moved on under the finger.
    GameWidget widget{};
    // When the widget is gone or covered after the first frame, the finger lifts where it went
    // down.
    if (gameFind(name.c_str(), &widget) && widget.touchable) {
        pressX_ = widget.x + widget.width / 2;
        pressY_ = widget.y + widget.height / 2;
    }
    gameTouch(0, GAME_TOUCH_ENDED, pressX_, pressY_);
    frame();
    return "";
}

std::string Script::drag(float x, float y, float toX, float toY, double seconds) {
    // Rounded to whole steps and at least one: 0.5 seconds at 30 steps a second make 15, and 0
    // seconds still make one move.
    int steps = std::max(1, static_cast<int>(seconds * rate_ + 0.5));
    gameTouch(0, GAME_TOUCH_BEGAN, x, y);
    for (int i = 1; i <= steps; ++i) {
        // Counting from 1 to `steps` makes the last part exactly 1, so the last move lands on the
        // target.
        float part = static_cast<float>(i) / static_cast<float>(steps);
        frame();
        gameTouch(0, GAME_TOUCH_MOVED, x + (toX - x) * part, y + (toY - y) * part);
    }
    // The finger rests on the target for a frame before it lifts, so the game sees the last move
    // and the end in different frames.
    frame();
    gameTouch(0, GAME_TOUCH_ENDED, toX, toY);
    frame();
    return "";
}

std::string Script::server(const std::string& line) {
    // The server's clock has to catch up first, or the order would take effect at an earlier time
    // than the game's.
    tellTime();
    return order(line);
}

// Sends one line and waits for one line back. The connection stays open for later orders until the
// script is destroyed.
std::string Script::order(const std::string& line) {
    if (control_ < 0) {
        if (controlPort_ <= 0) return "there is no practice server: start with --control PORT";
        control_ = socket(AF_INET, SOCK_STREAM | SOCK_CLOEXEC, 0);
        sockaddr_in address{};
        address.sin_family = AF_INET;
        address.sin_port = htons(static_cast<uint16_t>(controlPort_));
        address.sin_addr.s_addr = htonl(INADDR_LOOPBACK);
        if (connect(control_, reinterpret_cast<sockaddr*>(&address), sizeof address) != 0) {
            close(control_);
            // Back to no connection, so that the next order tries again instead of writing to a
            // closed socket.
            control_ = -1;
            return "the practice server does not answer";
        }
    }
    std::string text = line + "\n";
    if (send(control_, text.data(), text.size(), MSG_NOSIGNAL) != static_cast<ssize_t>(text.size())) {
        return "the practice server has gone";
    }
    std::string answer;
    char letter;
    // Reads single bytes so as to stop exactly at the line's end, with nothing of a later answer
    // swallowed.
    while (recv(control_, &letter, 1, 0) == 1) {
        if (letter == '\n') {
            // An answer starting with "error" becomes the command's failure, "ok" stays silent,
            // and other answers are printed as the command's result.
            if (answer.rfind("error", 0) == 0) return answer;
            if (answer != "ok") std::printf("%s\n", answer.c_str());
            return "";
        }
        answer += letter;
    }
    return "the practice server has gone";
}

std::string Script::command(const std::string& name, std::istream& rest) {
    using Command = std::function<std::string(Script&, std::istream&)>;
    // Built once and shared by all scripts, so the entries capture nothing and get the script as
    // an argument. Being written inside a member function, they may use its private members.
    static const std::map<std::string, Command> commands = {
        {"rate",
         [](Script& s, std::istream& in) -> std::string {
             double rate = 0;
             if (!(in >> rate) || rate < 1 || rate > 1000) return "needs steps a second, 1 to 1000";
             s.rate_ = rate;
             return "";
         }},
        {"step",
         [](Script& s, std::istream& in) -> std::string {
             double seconds = 0;
             if (!(in >> seconds) || seconds < 0) return "needs seconds";
             // step() runs no frame for 0 seconds, so "step 0" gives the game one turn without
             // time passing.
             if (seconds == 0) gameStep(0);
             s.step(seconds);
             return "";
         }},
        {"server", [](Script& s, std::istream& in) { return s.server(restOfLine(in)); }},
        {"tap", [](Script& s, std::istream& in) { return s.tap(restOfLine(in)); }},
        {"press", [](Script& s, std::istream& in) { return s.press(restOfLine(in)); }},
        {"release",
         [](Script& s, std::istream&) -> std::string {
             // Uses the point that the last press or tap left behind.
             gameTouch(0, GAME_TOUCH_ENDED, s.pressX_, s.pressY_);
             s.frame();
             return "";
         }},
        {"tapat",
         [](Script& s, std::istream& in) -> std::string {
             float x, y;
             if (!(in >> x >> y)) return "needs X Y in pixels, y down";
             gameTouch(0, GAME_TOUCH_BEGAN, x, y);
             // A frame between the two touches lets the game see the finger down before it lifts.
             s.frame();
             gameTouch(0, GAME_TOUCH_ENDED, x, y);
             s.frame();
             return "";
         }},
        {"drag",
         [](Script& s, std::istream& in) -> std::string {
             float x, y, toX, toY;
             double seconds;
             if (!(in >> x >> y >> toX >> toY >> seconds)) return "needs X Y X Y SECONDS, in pixels, y down";
             return s.drag(x, y, toX, toY, seconds);
         }},
        {"type",
         [](Script& s, std::istream& in) -> std::string {
             gameText(restOfLine(in).c_str());
             s.frame();
             return "";
         }},
        {"wait",
         [](Script& s, std::istream& in) -> std::string {
             std::string what;
             // Stays 10 when nothing follows the name. The name is a single word here, as the
             // seconds come after it.
             double seconds = 10;
             if (!(in >> what)) return "needs a name";
             in >> seconds;
             return s.waitFor(what, seconds, true);
         }},
        {"gone",
         [](Script& s, std::istream& in) -> std::string {
             std::string what;
             double seconds = 10;
             if (!(in >> what)) return "needs a name";
             in >> seconds;
             return s.waitFor(what, seconds, false);
         }},
        {"text",
         [](Script&, std::istream& in) -> std::string {
             std::string what = restOfLine(in);
             if (!gameFind(what.c_str(), nullptr)) return "no such widget";
             std::printf("%s\n", gameWidgetText(what.c_str()));
             return "";
         }},
        {"tree",
         [](Script&, std::istream& in) -> std::string {
             std::string what = restOfLine(in);
             if (!what.empty() && !gameFind(what.c_str(), nullptr)) return "no such widget";
             std::fputs(gameTree(what.empty() ? nullptr : what.c_str()), stdout);
             return "";
         }},
        {"shot",
         [](Script&, std::istream& in) -> std::string {
             std::string file = restOfLine(in);
             if (file.empty()) return "needs a file name";
             return gameSaveFrame(file.c_str()) ? "" : "the picture can't be written";
         }},
        {"size",
         [](Script& s, std::istream& in) -> std::string {
             int width, height;
             if (!(in >> width >> height) || width < 16 || height < 16 || width > 8192 || height > 8192) {
                 return "needs WIDTH HEIGHT, 16 to 8192";
             }
             // The surface changes first, then the game hears of it, and a step of length 0 lets
             // it adapt without time passing.
             s.window_.setSize(width, height);
             gameSurfaceChanged(width, height);
             gameStep(0);
             return "";
         }},
        {"background",
         [](Script&, std::istream&) -> std::string {
             gamePause();
             return "";
         }},
        {"foreground",
         [](Script&, std::istream&) -> std::string {
             gameResume();
             return "";
         }},
        {"quit",
         [](Script& s, std::istream&) -> std::string {
             // run() looks at this before it reads the next line and then reports success.
             s.quit_ = true;
             return "";
         }},
    };
    auto found = commands.find(name);
    return found == commands.end() ? "unknown command" : found->second(*this, rest);
}
