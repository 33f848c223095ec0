/*
 * Plays one launch of the game as a random player against a practice server, and ends the process
 * when something that must hold no longer does. The constructor starts the game; play equips the
 * player, finds the way into the town, and then alternates between act and the checks. Time moves
 * through frame, which steps the game, passes the time on to the server and waits for answers.
 * quiet_ forbids trouble, troubled_ says that mend has something to undo, and calm_ that both ends
 * should own the same, without which compare does nothing.
 */
#include "Launch.h"

#include <cxxabi.h>
#include <sys/resource.h>
#include <unistd.h>

#include <array>
#include <cstring>
#include <filesystem>
#include <fstream>
#include <iterator>
#include <numeric>
#include <ranges>
#include <set>
#include <sstream>

#include "core/GamePlayer.h"
#include "core/Screen.h"
#include "core/start/Game.h"
#include "data/CampaignRows.h"
#include "data/CLoadXml.h"
#include "data/GeneralRows.h"
#include "data/ItemRows.h"
#include "engine/base/Random.h"
#include "engine/graphics/Gl.h"
#include "engine/graphics/Offscreen.h"
#include "engine/graphics/Picture.h"
#include "engine/platform/Inspect.h"
#include "engine/scene/Director.h"
#include "engine/scene/Scene.h"
#include "engine/ui/Keyboard.h"
#include "generals/GeneralManager.h"
#include "items/GameBagManager.h"
#include "login/AccountRecordManager.h"
#include "Owned.h"

using namespace engine;

namespace {

constexpr double frameSeconds = 1 / 30.;

// Keeps what follows the last colon of the demangled type name. Without a colon rfind gives npos,
// and npos + 1 wraps to 0, so the whole name stays.
std::string nameOf(const Node& node) {
    int status = 0;
    char* name = abi::__cxa_demangle(typeid(node).name(), nullptr, nullptr, &status);
    std::string text = name ? name : "";
    std::free(name);
    return text.substr(text.rfind(':') + 1);
}

// From units of the design area, y up, to the pixels that a shell and its scripts speak of.
Vec2 toPixels(Vec2 place) {
    // With a window of 1280 x 720 and a frame of 640 x 360, the place (320, 540) becomes (160,
    // 90): both are halved, and y is counted from the top.
    const Size window = director::windowSize(), frame = director::frameSize();
    return {place.x * frame.width / window.width, (window.height - place.y) * frame.height / window.height};
}

std::string at(Vec2 place) {
    return std::to_string(static_cast<int>(place.x)) + " " + std::to_string(static_cast<int>(place.y));
}

bool isWayOut(const std::string& name) {
    return name.find("Close") != name.npos || name.find("Back") != name.npos ||
           name.find("Return") != name.npos;
}

// Visits a node before its children. A hidden or disabled node takes its whole subtree out, and
// the name handed down is that of the nearest Screen at or above the node.
template <class Visit>
void eachShown(Node& node, const std::string& screen, const Visit& visit) {
    if (!node.isVisible() || !node.isEnabled()) return;
    const std::string inside = dynamic_cast<Screen*>(&node) ? nameOf(node) : screen;
    visit(node, inside);
    for (const auto& child : node.children()) eachShown(*child, inside, visit);
}

}  // namespace

Launch::Launch(const Rules& rules, PracticeServer& server, Diary& diary)
    : rules_(rules), server_(server), diary_(diary), random_(rules.seed) {
    for (const char* service : {"web", "resources", "pay", "gift"}) {
        gameSetOption(service, ("http://127.0.0.1:" + std::to_string(server.web)).c_str());
    }
    GameStart start{};
    start.resources = PACK_DIR;
    start.writable = rules_.folder.c_str();
    start.logLevel = 2;
    start.platform.context = this;
    // Answers within the call itself, so the login never waits for a platform.
    start.platform.login = [](void*) { gameLoginResult("", 4, 0); };
    // The callbacks are plain function pointers and can't capture, so the Launch comes back to
    // them as the context set above.
    start.platform.pay = [](void* self, int kind, const char* number) {
        const std::string line = "pay " + std::to_string(kind) + " " + number;
        gamePayResult(static_cast<Launch*>(self)->order(line) == "ok");
    };
    start.platform.keyStoreKey = [](void*, unsigned char* key) {
        std::memset(key, 7, 32);
        return 1;
    };
    // Merely marks the end. The loops in play, reachTheTown, reconnect and step look at the mark
    // and stop by themselves.
    start.platform.endApplication = [](void* self) { static_cast<Launch*>(self)->ended_ = true; };
    diary_.note("# a launch");
    // Has to come before gameStart, so that the game meets the damaged files while it starts.
    if (rules.storm) damageFiles();
    if (rules.calm || (rules.storm && happens(30))) surface_ = std::make_unique<OffscreenSurface>(1600, 768);
    if (!gameStart(&start, 1280, 720)) fail("the game does not start");
    // The engine's generator and random_ both begin from the seed of the launch.
    seedRandom(rules_.seed);
}

void Launch::play() {
    order("heal");  // of what the last launch left
    order("release");
    if (rules_.first) giveGoods();
    if (!rules_.first && happens(50)) refill();
    if (rules_.storm && (rules_.first || happens(40))) {
        if (rules_.first) order("archive entry news/today.txt 今日無事");
        // The remainder plus one stays within 1 to 1000: seed 4321 gives 1.0.9#322.
        order("version 1.0.9#" + std::to_string(rules_.seed % 1000 + 1));
    }
    // Decided before the way into the town, because makeTrouble is already called there and asks
    // quiet_.
    quiet_ = rules_.calm || !rules_.silent.empty() || (!rules_.storm && happens(40));
    if (!reachTheTown()) return;
    // Silenced only now, so that these requests can't hold up the login. What they leave
    // unanswered may set the two ends apart, so calm_ falls and compare stays out of it.
    for (const std::string& request : rules_.silent) order("on " + request + " silence always");
    calm_ &= rules_.silent.empty();
    step(3);
    compare();
    // diary_.seconds runs on through all launches, so until is a point on that common clock and
    // not the length of this launch.
    for (int actions = 1; diary_.seconds < rules_.until; ++actions) {
        if (ended_) return mend();
        act();
        checkWayOn();
        // A checkpoint every 50 actions, or 200 in a storm. mend stops the causes of trouble, but
        // only reconnect can restore calm_. After absurd messages a new line is not relied on, and
        // the launch ends.
        if (rules_.silent.empty() && actions % (rules_.storm ? 200 : 50) == 0) {
            mend();
            // Stores may be behind the server after lost answers; the next login must bring all in order.
            if (!calm_ && (isAbsurd_ || !reconnect())) return;
            step(2);
        }
        if (actions % 10 == 0) compare();
        // A quiet launch is over after 400 actions, unless the rules ask for calm; then it goes on
        // until the time is up.
        if (quiet_ && !rules_.calm && actions == 400) return;
    }
}

// ---- The player

void Launch::giveGoods() {
    // The tables must be loaded first, since anyOf below draws its stages, items and generals from
    // them.
    CLoadXml::GetXml()->LoadTablesXml();
    order("chance " + std::to_string(rules_.seed % 100000));
    // Any second of one week: 7 * 86400 = 604800 possible starts, so the weekday and the hour vary
    // too.
    order("clock " + std::to_string(1766620800 + upTo(7 * 86400)));
    if (happens(15)) return;  // somebody new, with his first battle before him
    order("role");
    order("level " + std::to_string(1 + upTo(100)));
    order("vip " + std::to_string(upTo(16)));
    order("coin " + std::to_string(upTo(2000000000)));
    order("gold " + std::to_string(upTo(5000000)));
    order("points " + std::to_string(upTo(1000000)));
    if (happens(80)) order("guide -1");
    if (happens(60)) order("guild " + std::to_string(1 + upTo(10)) + " 5000000");
    if (happens(70)) order("won " + std::to_string(anyOf(CLoadXml::GetXml()->GetFlightLevelData())));
    // Draws count times with repeats, so the same id may be given more than once.
    auto some = [&](const auto& rows, int count, const auto& give) {
        for (; count > 0; --count) give(anyOf(rows));
    };
    constexpr int equipment = 1;
    const auto& items = GameBagManager::getIndance()->getVItemData();
    auto isEquipment = [&](int id) { return items.at(id).itemType == equipment; };
    some(items, 40, [&](int id) {
        order("item " + std::to_string(id) + " " + std::to_string(1 + upTo(isEquipment(id) ? 3 : 200)));
    });
    some(CLoadXml::GetXml()->GetGenIDConfigData(), 12, [&](int id) {
        const std::string general = std::to_string(id);
        order("general " + general + " " + std::to_string(1 + upTo(100)));
        // Twelve draws from all items, of which only equipment is put on, so a general usually
        // wears fewer than twelve pieces.
        some(items, 12, [&](int item) {
            if (isEquipment(item)) order("wears " + general + " " + std::to_string(item));
        });
    });
    some(CLoadXml::GetXml()->GetGenIDConfigData(), 20,
         [&](int id) { order("souls " + std::to_string(id) + " " + std::to_string(1 + upTo(300))); });
}

// So that he can go on, and sees more of the game as he rises.
void Launch::refill() {
    if (happens(50)) order("level " + std::to_string(50 + upTo(50)));
    order("energy " + std::to_string(upTo(500)));
    order("coin " + std::to_string(upTo(2000000000)));
    order("gold " + std::to_string(upTo(5000000)));
    if (happens(50)) order("won " + std::to_string(anyOf(CLoadXml::GetXml()->GetFlightLevelData())));
}

bool Launch::isInTown() const {
    // Both are asked, the registered layer and the kind of scene, so that one without the other
    // doesn't count as the town.
    return GamePlayer::GetPlayer()->GetRegisterLayer("FinalMainLayer") &&
           GamePlayer::GetPlayer()->m_iSceneKind == SceneKind::town;
}

// Knows the way, but strays from it now and then, and things may go wrong.
bool Launch::reachTheTown() {
    // The limits count from here. For 120 seconds he may stray and, in a storm, meet more trouble;
    // after that each round mends and goes straight on; after 900 the way counts as lost. Time
    // running out, 600 seconds past until, ends the launch without a fault.
    const double start = diary_.seconds;
    if (happens(30)) makeTrouble();
    while (!isInTown()) {
        if (rules_.storm && diary_.seconds < start + 120 && happens(15)) makeTrouble();
        if (ended_ || diary_.seconds > rules_.until + 600) {
            mend();
            return false;
        }
        if (diary_.seconds > start + 120) mend();
        if (diary_.seconds > start + 900) fail("there is no way into the town");
        step(0.5 + upTo(10) * 0.1);
        if (diary_.seconds < start + 120 && happens(15)) {
            act();
            continue;
        }
        // Each tap returns false when its widget isn't there or can't be touched, so a chain
        // presses the first one that can be. Dialogs come first, since they may cover the rest.
        if (tap("Button_Reconnect") || tap("NewOfflineErrorLayer/Button_Ok") || tap("Panel_ClickScreen"))
            continue;
        // What he typed once may not be the password of that account.
        const bool isKnown = AccountRecordManager::getIndance()->getOneAccountRecord(0) && !happens(10);
        if (tap(isKnown ? "FinalAcountManagerLayer/Button_EnterGame" : "Button_OneKey")) continue;
        if (tap("Button_ClickEnterGame")) continue;
        const Node* name = inspect::find("EditBox_UserName");
        if (!name || inspect::text(*name).empty() || happens(20)) tap("Button_Random");
        if (inspect::find("Button_Sure")) tap("ImageView_Center");
        if (tap("Button_Okay") || tap("Button_Sure") || tap("GameCutScene")) continue;
        // Nothing known could be pressed, so a random touch has to move things on.
        tapSomething();
    }
    return true;
}

// A new line must bring in order what lost answers have left behind.
bool Launch::reconnect() {
    if (!isInTown()) return false;
    order("cut");
    // tap is the test and the action at once: the loop ends when the dialog has appeared and been
    // pressed. The server's cut is noticed only after some game time, hence a step of one second
    // per round.
    for (int seconds = 0; !tap("NewOfflineErrorLayer/Button_Ok"); ++seconds) {
        if (ended_ || seconds > 60 || tap("NewKickoffErrorLayer/Button_Cancel")) return false;
        step(1);
    }
    step(5);
    // A popup that was still opening may have moved away from under the finger.
    const bool isOffline = GamePlayer::GetPlayer()->GetRegisterLayer("NewOfflineErrorLayer");
    // This is where calm_ can become true again. It needs the town, no offline dialog and no open
    // request, for an answer still on its way could change what the game owns.
    return calm_ = isInTown() && !isOffline && gameOpenRequests() == 0;
}

// Presses the middle of a named widget. Press and release each get a frame of their own, so the
// game sees them in separate steps.
bool Launch::tap(const char* name) {
    GameWidget widget{};
    if (!gameFind(name, &widget) || !widget.touchable) return false;
    diary_.note(std::string("tap ") + name);
    const float x = widget.x + widget.width / 2, y = widget.y + widget.height / 2;
    gameTouch(0, GAME_TOUCH_BEGAN, x, y);
    frame();
    gameTouch(0, GAME_TOUCH_ENDED, x, y);
    frame();
    return true;
}

void Launch::act() {
    if (rules_.storm && happens(40)) makeTrouble();
    if (rules_.storm && happens(5)) bringNews();
    // Of 100 values 82 tap, 8 drag, 3 leave the game, 3 make trouble, 2 bring news and 2 wait.
    const int choice = upTo(100);
    const bool isFighting = GamePlayer::GetPlayer()->GetRegisterLayer("FlightLogic");
    // A battle is often just watched. After 900 seconds of it he waits far less and touches more,
    // which may bring it to an end.
    if (isFighting && happens(diary_.seconds > battleSince_ + 900 ? 5 : 50)) {
        step(60);  // some battles are decided
    } else if (choice < 82) {
        tapSomething();
    } else if (choice < 90) {
        dragSomething();
    } else if (choice < 93) {
        leaveAndComeBack();
    } else if (choice < 96) {
        makeTrouble();
    } else if (choice < 98) {
        bringNews();
    } else {
        step(5 + upTo(60));
    }
    // Tried after every action; it does nothing unless a text field is open.
    typeSomething();
    if (happens(60)) step(0.1 * (1 + upTo(15)));
    if (surface_) {
        gameDraw();
        gl.Finish();  // as a shell that shows the frame; without it the driver piles them up
    }
}

std::vector<Launch::Target> Launch::targets() const {
    std::vector<Target> found;
    if (!director::runningScene()) return found;
    eachShown(*director::runningScene(), "", [&](Node& node, const std::string& screen) {
        auto widget = dynamic_cast<Widget*>(&node);
        if (!widget || !widget->isTouchEnabled() || !inspect::isTouchable(node)) return;
        const Rect area = inspect::shownArea(node);
        const std::string parent = node.parent() ? node.parent()->name() + "/" : "";
        // The key has no position, so the rows of a list whose widgets share their names share one
        // count, and a long list doesn't look like many new things.
        found.push_back({node.name(),
                         screen + "/" + parent + node.name(),
                         {area.x + area.width / 2, area.y + area.height / 2}});
    });
    return found;
}

// What was tapped less often comes first, so that he gets around; once he knows a screen he leaves it.
void Launch::tapSomething() {
    const std::vector<Target> all = targets();
    // Now and then, or when nothing can be touched, any place of the window will do, even one
    // without a widget.
    if (all.empty() || happens(4)) {
        const Size window = director::windowSize();
        return touchAt({random_() % 1000 / 1000.f * window.width, random_() % 1000 / 1000.f * window.height},
                       "");
    }
    std::vector<double> weights;
    for (const Target& target : all) {
        const double taps = 1. + diary_.taps(target.key);
        // Untouched weighs 1, tapped once 1/4, twice 1/9. A way out stays at 0.2, so it falls
        // behind new things but overtakes what was tapped twice.
        weights.push_back(isWayOut(target.name) ? 0.2 : 1 / (taps * taps));
    }
    // With weights 1, 0.25 and 0.2 and a draw of 0.8, left starts at 1.16; taking off 1 leaves
    // 0.16, taking off 0.25 goes below zero, and the second target is chosen. The test for chosen
    // + 1 keeps the index valid when rounding leaves a rest.
    double left = random_() % 100000 / 100000. * std::accumulate(weights.begin(), weights.end(), 0.);
    size_t chosen = 0;
    while (chosen + 1 < all.size() && (left -= weights[chosen]) > 0) ++chosen;
    ++diary_.taps(all[chosen].key);
    touchAt(all[chosen].place, all[chosen].key);
}

void Launch::touchAt(Vec2 place, const std::string& name) {
    const Vec2 pixels = toPixels(place);
    diary_.note("tapat " + at(pixels) + "   " + name);
    gameTouch(0, GAME_TOUCH_BEGAN, pixels.x, pixels.y);
    frame();
    if (happens(5)) step(1);  // held
    // A cancelled touch is what a system sends when it takes the finger away from the game; the
    // widget must let go without acting.
    gameTouch(0, happens(2) ? GAME_TOUCH_CANCELLED : GAME_TOUCH_ENDED, pixels.x, pixels.y);
    frame();
}

void Launch::dragSomething() {
    const std::vector<Target> all = targets();
    if (all.empty()) return;
    const Vec2 from = toPixels(all[static_cast<size_t>(upTo(static_cast<int>(all.size())))].place);
    // Either to another target, or by -300 to 299 pixels across and -200 to 199 down, which may
    // lead out of the frame.
    const Vec2 to = happens(50) ? toPixels(all[static_cast<size_t>(upTo(static_cast<int>(all.size())))].place)
                                : Vec2{from.x + static_cast<float>(upTo(600) - 300),
                                       from.y + static_cast<float>(upTo(400) - 200)};
    diary_.note("drag " + at(from) + " " + at(to) + " 0.3");
    gameTouch(0, GAME_TOUCH_BEGAN, from.x, from.y);
    // Ten moves from 0.1 to 1.0. The sum of floats may end slightly above 1, so the bound lies
    // halfway to the next step and the last move isn't lost.
    for (float part = 0.1f; part < 1.05f; part += 0.1f) {
        frame();
        gameTouch(0, GAME_TOUCH_MOVED, from.x + (to.x - from.x) * part, from.y + (to.y - from.y) * part);
    }
    frame();
    gameTouch(0, GAME_TOUCH_ENDED, to.x, to.y);
    frame();
}

void Launch::typeSomething() {
    // Nothing at all, a number beyond 32 bits, signs that markup or printf would take as their
    // own, mere spaces, and a text longer than a name.
    static const std::array<std::string, 9> words{"",
                                                  "7",
                                                  "0",
                                                  "99999999999",
                                                  "臥龍崗上散淡的人",
                                                  "a{b/}{|255,0,0|x",
                                                  "#name#%s%d%n",
                                                  "   ",
                                                  "天下大勢分久必合合久必分周末七國分爭并入於秦及秦滅之後楚漢"
                                                  "分爭又并入於漢漢朝自高祖斬白蛇而起義一統天下"};
    if (!keyboard::field()) return;
    const std::string& text = words[static_cast<size_t>(upTo(words.size()))];
    diary_.note("type " + text);
    gameText(text.c_str());
    for (int deleted = upTo(4); deleted > 0; --deleted) gameKey(GAME_KEY_DELETE);
    frame();
    // Sometimes neither key comes, and the field stays open for the next action.
    if (happens(70)) gameKey(happens(50) ? GAME_KEY_RETURN : GAME_KEY_BACK);
    frame();
}

void Launch::leaveAndComeBack() {
    if (surface_ && happens(30)) {
        diary_.note("# a new surface");
        // Emptied first, because make_unique would otherwise build the new surface while the old
        // one still exists.
        surface_ = nullptr;
        surface_ = std::make_unique<OffscreenSurface>(1600, 768);
        gameSurfaceLost();
        gameSurfaceCreated();
    }
    if (happens(30)) {
        static constexpr std::array<std::pair<int, int>, 4> shapes{
            {{1280, 720}, {1024, 768}, {1600, 720}, {800, 480}}};
        const auto [width, height] = shapes[static_cast<size_t>(upTo(shapes.size()))];
        diary_.note("size " + std::to_string(width) + " " + std::to_string(height));
        gameSurfaceChanged(width, height);
        // A new size is an event of its own; the game isn't paused for it.
        return frame();
    }
    diary_.note("background");
    if (happens(30)) gamePause();  // once more than needed, as systems do
    gamePause();
    if (happens(50)) frame();
    if (happens(20)) makeTrouble();
    // upTo(2) is 0 or 1, so often no time passes at all; otherwise up to about an hour, and rarely
    // more than two days, so that days change while the game is away.
    order("pass " + std::to_string(upTo(2) * upTo(happens(10) ? 200'000 : 4000)));
    diary_.note("foreground");
    gameResume();
    frame();
}

// What comes unasked.
void Launch::bringNews() {
    if (!isInTown()) return;
    const std::string stage = std::to_string(anyOf(CLoadXml::GetXml()->GetFlightLevelData()));
    const std::string item = std::to_string(anyOf(GameBagManager::getIndance()->getVItemData()));
    // The battle stands twice in the list and so comes twice as often as any other news.
    const std::array<std::string, 7> news{
        "battle " + stage, "battle " + stage,   "energy 300",  "mail " + item + " 5 禮",
        "mail gold 77 禮", "chat 101 天下大勢", "recharge 300"};
    if (rules_.storm && happens(50)) {
        // An absurd message may leave the stores wrong for good: compare is switched off, and the
        // next checkpoint ends the launch.
        calm_ = false;
        isAbsurd_ = true;
        order("absurd");
    }
    order(news[static_cast<size_t>(upTo(news.size()))]);
}

// ---- The line to the server

void Launch::makeTrouble() {
    if (quiet_) return;
    static const std::array<std::string, 18> troubles{
        "on * refuse",   "on * silence",    "on * rubbish", "on * hold",   "on * cut", "on * half",
        "on * absurd",   "on * absurd",     "on * absurd",  "on * late 3", "cut",      "on * late 30",
        "on * late 0.5", "on * status any", "nonsense",     "nonsense",    "error",    "kick"};
    calm_ = false;
    // Without this mark mend would return at once and the trouble would stay on for good.
    troubled_ = true;
    if (happens(10)) return spoilStorage(true);
    std::string line = troubles[static_cast<size_t>(upTo(troubles.size()))];
    if (rules_.storm && happens(70)) line = happens(50) ? "nonsense" : "on * absurd";
    // Asked before " always" is added, since the line would no longer end in "absurd" afterwards.
    isAbsurd_ |= line == "nonsense" || line.ends_with("absurd");
    if (line.starts_with("on") && happens(10)) line += " always";
    order(line);
}

// What the last launch has kept.
void Launch::damageFiles() {
    namespace fs = std::filesystem;
    for (const fs::directory_entry& entry : fs::recursive_directory_iterator(rules_.folder)) {
        if (!entry.is_regular_file() || !happens(15)) continue;
        diary_.note("# damaged: " + entry.path().filename().string());
        // Opened for reading and writing, because a stream opened for writing alone would empty
        // the file.
        std::fstream file(entry.path(), std::ios::in | std::ios::out | std::ios::binary);
        // The place may be the very end, in which case the file grows instead of being
        // overwritten.
        file.seekp(upTo(static_cast<int>(entry.file_size()) + 1));
        file << "\x01}<0";
        // Closed before the cut, or bytes still in the buffer could be written after it and
        // lengthen the file again.
        file.close();
        if (happens(50)) fs::resize_file(entry.path(), entry.file_size() / 2);
    }
}

// The disk is full: what the game wants to keep can't be written.
void Launch::spoilStorage(bool full) {
    if (full) diary_.note("# the disk is full");
    rlimit limit{};
    getrlimit(RLIMIT_FSIZE, &limit);
    // Only the soft limit changes, so the process can raise it again itself. At 0 no file can
    // grow; such a write also raises SIGXFSZ, which ends a process that neither ignores nor
    // handles it.
    limit.rlim_cur = full ? 0 : limit.rlim_max;
    setrlimit(RLIMIT_FSIZE, &limit);
}

void Launch::mend() {
    // Makes repeated calls cheap, as the checks call this again and again while something is
    // stuck.
    if (!troubled_) return;
    troubled_ = false;
    spoilStorage(false);
    order("heal");
    order("release");
}

std::string Launch::order(const std::string& text) {
    // Time is passed on several times a second and would push everything else out of the diary's
    // sixty lines.
    if (!text.starts_with("pass")) diary_.note("server " + text);
    std::string answer = server_.tryOrder(text);
    // Only a lost server is a fault here. Any other answer, even an error, goes back to the
    // caller.
    if (answer.empty() || answer == "error the server has gone") fail("the practice server has ended");
    return answer;
}

// ---- Time

void Launch::step(double seconds) {
    if (seconds >= 0.5) diary_.note("step " + std::to_string(seconds).substr(0, 5));
    // Runs whole frames, so 0.5 seconds are about 15 of them, and stops early when the game has
    // ended.
    for (; seconds > 0 && !ended_; seconds -= frameSeconds) frame();
}

void Launch::frame() {
    // Each frame sets the alarm anew, so it goes off only when 20 real seconds pass without
    // another frame.
    alarm(20);  // the game hangs
    gameStep(frameSeconds);
    diary_.seconds += frameSeconds;
    untold_ += frameSeconds;
    age_ += frameSeconds;
    const GamePlayer* player = GamePlayer::GetPlayer();
    const bool isTownAlone = player->GetRegisterLayer("FinalMainLayer") && player->GetMainLayerCanTouch();
    if (age_ >= nextMemory_ && isTownAlone) tellMemory();
    // Time is saved up and told about every third or fourth frame, which spares the server an
    // order per frame. exchange hands over the sum and starts again from 0.
    if (untold_ >= 0.1) {
        order("pass " + std::to_string(std::exchange(untold_, 0)));
    }
    deliver();
}

// With and without the pictures that are kept for their next use; in the town, since each screen has its own
// need.
void Launch::tellMemory() {
    auto megabytes = [] {
        size_t pages = 0;
        std::ifstream("/proc/self/statm") >> pages >> pages;
        // The second number of statm, read over the first, counts the resident pages: 51200 pages
        // of 4096 bytes shift down to 200 MB.
        return pages * static_cast<size_t>(getpagesize()) >> 20;
    };
    // Measured before the caches go; the second figure is taken in the call to printf, after the
    // driver has finished.
    const size_t all = megabytes();
    director::forgetCaches();
    gl.Finish();  // the driver gives textures back only now
    std::printf("%.0f minutes: %zu MB, %zu without caches\n", age_ / 60, all, megabytes());
    std::fflush(stdout);
    nextMemory_ = age_ + 600;
}

void Launch::deliver() {
    // lost_ is how many open requests are no longer waited for. It sinks as they are closed, so
    // that a new request is noticed again.
    if (gameOpenRequests() <= lost_) {
        lost_ = gameOpenRequests();
        return;
    }
    order("pass 0");  // when it answers, all that came before is answered too
    // Waits at most about 20 milliseconds of real time, while gameStep(0) takes in answers without
    // moving the game's clock. What is still open then counts as lost: with lost_ at 1, three open
    // and one answered, lost_ becomes 2, and the next frame doesn't wait for them.
    for (int looks = 0; gameOpenRequests() > lost_ && looks < 100; ++looks) {
        usleep(200);
        gameStep(0);
    }
    lost_ = gameOpenRequests();
}

// ---- What must hold

void Launch::checkWayOn() {
    std::string screens;
    eachShown(*director::runningScene(), "", [&](Node& node, const std::string&) {
        if (!dynamic_cast<Screen*>(&node)) return;
        const std::string name = nameOf(node);
        screens += name + " ";
        diary_.see(name.c_str());
    });
    // Counts the actions in a row after which the same screens were open; any change starts again
    // from 0.
    sameScreens_ = screens == screens_ ? sameScreens_ + 1 : 0;
    screens_ = screens;
    const bool isBattle = GamePlayer::GetPlayer()->m_iSceneKind == SceneKind::battle;
    // Moves along while there is no battle, so the difference to now is the length of the current
    // one.
    if (!isBattle) battleSince_ = diary_.seconds;
    // Half an hour of game time first brings a mend, in case trouble is what holds the battle up;
    // only a full hour is a fault.
    if (diary_.seconds > battleSince_ + 1800) mend();
    if (diary_.seconds > battleSince_ + 3600) fail("the battle never ends: " + screens);
    // The same order for screens: mended once at 200, given up beyond 500.
    if (sameScreens_ == 200 && !isBattle) mend();
    if (sameScreens_ > 500 && !isBattle) fail("whatever is touched, nothing else opens: " + screens);

    if (!targets().empty()) {
        // -1 means that something can be touched. The first moment without a target is kept and
        // mended, and 300 seconds of game time are left for it to pass.
        untouchableSince_ = -1;
    } else if (untouchableSince_ < 0) {
        untouchableSince_ = diary_.seconds;
        mend();
    } else if (diary_.seconds > untouchableSince_ + 300) {
        fail("nothing can be touched any more: " + screens);
    }
}

void Launch::compare() {
    // With answers missing or still under way a difference would prove nothing.
    if (!calm_ || !isInTown() || gameOpenRequests() > 0) return;
    ++diary_.compared;
    // As sets of words, the two answers may list their goods in any order.
    auto words = [](const std::string& text) {
        std::istringstream in(text);
        return std::set<std::string>(std::istream_iterator<std::string>(in), {});
    };
    std::string missingThere, missingHere;
    // What the server sends unasked may take a moment on a busy machine.
    for (int tries = 0; tries < 5; ++tries) {
        const auto here = words(ownedHere()), there = words(order("player all"));
        if (here == there) return;
        missingThere = missingHere = "";
        // If the game has "a b" and the server "b c", the fault says that the game has a and the
        // server has c; what both own is left out.
        for (const std::string& word : here) missingThere += there.contains(word) ? "" : " " + word;
        for (const std::string& word : there) missingHere += here.contains(word) ? "" : " " + word;
        // Real time for the server's message to arrive, then game time for the game to take it in.
        usleep(50'000);
        step(0.5);
    }
    fail("the game has" + missingThere + "\nthe server has" + missingHere);
}

// Doesn't return, and callers count on that.
void Launch::fail(const std::string& fault) {
    // With the limit still at 0 the picture below couldn't be written.
    spoilStorage(false);
    // The diary lies in shared memory, so the text outlives this process; what exceeds its 3000
    // bytes is cut.
    std::snprintf(diary_.fault, sizeof diary_.fault, "%s", fault.c_str());
    const std::string picture = "random-" + std::to_string(getppid()) + ".png";
    // A launch without a surface has never drawn, so the picture gets one of its own, and the game
    // is told to set up its graphics there.
    OffscreenSurface surface(1600, 768);
    if (director::runningScene() && surface.isReady()) {
        gameSurfaceCreated();
        if (gameSaveFrame(picture.c_str())) diary_.note("# what shows: " + picture);
    }
    // Ends at once, without destructors or exit handlers, which could stumble over a game in a
    // broken state.
    _exit(1);
}
