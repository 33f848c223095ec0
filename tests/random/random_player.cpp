// Plays the game at random against a practice server and looks for what must never happen: a crash, a hang,
// a screen without a way on, goods that the server knows nothing of. Usage: random_player SEED SECONDS
// [REQUEST...], of game time. The same seed plays the same game, as far as the machine's threads allow. With
// odd seeds one thing after another goes wrong. With every fourth seed nothing does, so that one launch
// lasts; it draws too, and tells its memory every ten minutes. Requests that are named go without an answer
// for good, and nothing else goes wrong.
#include <execinfo.h>
#include <fcntl.h>
#include <signal.h>
#include <sys/resource.h>
#include <sys/wait.h>
#include <unistd.h>

#include <cstdio>
#include <cstdlib>
#include <fstream>
#include <map>

#include "Launch.h"
#include "TestFolder.h"

namespace {

constexpr const char* traceFile = "/trace";
int trace = -1;

void writeTrace(int signal) {
    rlimit limit{};  // the disk may just be full
    getrlimit(RLIMIT_FSIZE, &limit);
    limit.rlim_cur = limit.rlim_max;
    setrlimit(RLIMIT_FSIZE, &limit);
    void* frames[60];
    backtrace_symbols_fd(frames, backtrace(frames, 60), trace);
    ::signal(signal, SIG_DFL);
    raise(signal);
}

// In a process of its own, as every launch of the game.
int launch(const Launch::Rules& rules, PracticeServer& server, Diary& diary, int log) {
    std::fflush(stdout);
    const pid_t game = fork();
    if (game == 0) {
        dup2(log, STDERR_FILENO);
        signal(SIGXFSZ, SIG_IGN);
        trace = open((rules.folder + traceFile).c_str(), O_WRONLY | O_CREAT | O_TRUNC | O_CLOEXEC, 0600);
        for (int fault : {SIGSEGV, SIGABRT, SIGBUS, SIGFPE, SIGILL, SIGALRM}) signal(fault, writeTrace);
        Launch(rules, server, diary).play();
        _exit(0);
    }
    int status = 0;
    waitpid(game, &status, 0);
    return status;
}

void printTrace(const std::string& folder, const char* program) {
    std::ifstream lines(folder + traceFile);
    std::string places;
    for (std::string line; std::getline(lines, line);) {
        const size_t start = line.find("(+0x"), end = line.find(')');
        if (start != line.npos && end != line.npos) places += " " + line.substr(start + 2, end - start - 2);
    }
    if (places.empty()) return;
    std::fflush(stdout);
    if (std::system((std::string("addr2line -Cfpse ") + program + places + " | grep -v '^?? '").c_str()) !=
        0) {
        std::puts("(no addr2line)");
    }
}

// What the game complained of, each line once; what a sanitizer says, as it stands.
void printLog(const std::string& file) {
    std::ifstream lines(file);
    std::map<std::string, int> counts;
    bool report = false;
    for (std::string line; std::getline(lines, line);) {
        report |= line.find("Sanitizer:") != line.npos || line.find("runtime error:") != line.npos;
        report ? void(std::puts(line.c_str())) : void(++counts[line.substr(0, 200)]);
    }
    for (const auto& [line, count] : counts) std::printf("%5d x %s\n", count, line.c_str());
}

// Where the player has been, and for how many of his actions.
void printScreens(const Diary& diary) {
    for (const Diary::Seen& seen : diary.screens) {
        if (seen.actions) std::printf("%s %d  ", seen.name, seen.actions);
    }
    std::puts("");
}

}  // namespace

int main(int count, char** arguments) {
    if (count < 3) {
        std::fprintf(stderr, "usage: %s SEED SECONDS [REQUEST...]\n", arguments[0]);
        return 2;
    }
    const unsigned seed = static_cast<unsigned>(std::atol(arguments[1]));
    const double seconds = std::atof(arguments[2]);
    const std::vector<std::string> silent(arguments + 3, arguments + count);
    const bool calm = silent.empty() && seed % 4 == 0, storm = silent.empty() && seed % 2 == 1;
    TestFolder folder;
    PracticeServer server;
    engine::files::createFolder(folder.path + "player");
    const std::string logFile = folder.path + "log";
    // Through a pipe, so that it is still written when the disk is full for the game.
    FILE* log = popen(("cat >" + logFile).c_str(), "we");
    if (!log) return 2;
    Diary& diary = Diary::make();
    int launches = 0, status = 0;
    while (status == 0 && diary.seconds < seconds) {
        status = launch(
            {seed * 1000 + launches, seconds, launches == 0, calm, storm, folder.path + "player", silent},
            server, diary, fileno(log));
        ++launches;
    }
    pclose(log);
    std::printf("%.0f seconds, %u actions, %d launches, %d times compared\n", diary.seconds, diary.count,
                launches, diary.compared);
    printScreens(diary);
    printLog(logFile);
    if (status == 0) return 0;
    std::printf("\nFAILED with seed %u. The last actions:\n", seed);
    diary.print();
    if (WIFSIGNALED(status)) {
        const int signal = WTERMSIG(status);
        std::printf("\n%s\n", signal == SIGALRM ? "the game hung" : strsignal(signal));
        printTrace(folder.path + "player", arguments[0]);
    } else {
        std::printf("\n%s\n", diary.fault);
    }
    return 1;
}
