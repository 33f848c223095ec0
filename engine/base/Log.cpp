/*
 * Formats one event into a line and writes it to stderr and to the sink, if one is set. The level
 * is an atomic, so enabled() needs no lock; the mutex guards the sink and keeps lines from
 * different threads apart.
 */
#include "engine/base/Log.h"

#include <atomic>
#include <cstdio>
#include <mutex>
#include <string>

namespace engine::log {
namespace {

std::atomic<Level> lowest{Level::warning};
std::mutex mutex;
Sink sink = nullptr;
void* sinkContext = nullptr;

}  // namespace

void setLevel(Level level) { lowest.store(level, std::memory_order_relaxed); }

bool enabled(Level level) { return level >= lowest.load(std::memory_order_relaxed); }

void setSink(Sink function, void* context) {
    std::lock_guard lock(mutex);
    sink = function;
    sinkContext = context;
}

void write(Level level, const char* format, ...) {
    char buffer[1024];
    va_list arguments;
    va_start(arguments, format);
    va_list again;
    // The first vsnprintf() uses up its argument list, so a second pass needs a copy.
    va_copy(again, arguments);
    int length = std::vsnprintf(buffer, sizeof buffer, format, arguments);
    va_end(arguments);
    std::string text;
    if (length >= static_cast<int>(sizeof buffer)) {
        // A length of 1500 needs 1501 bytes for the closing zero, which is then taken off.
        text.resize(static_cast<size_t>(length) + 1);
        std::vsnprintf(text.data(), text.size(), format, again);
        text.pop_back();
    } else if (length > 0) {
        text.assign(buffer, static_cast<size_t>(length));
    }
    va_end(again);

    // One event stays one line, whatever the server or a file put into its arguments.
    for (char& letter : text) {
        if (static_cast<unsigned char>(letter) < ' ') letter = ' ';
    }
    static constexpr const char* names[] = {"debug", "info", "warning", "error", ""};
    std::lock_guard lock(mutex);
    std::fprintf(stderr, "%s: %s\n", names[static_cast<int>(level)], text.c_str());
    // Called with the lock held, so a sink must neither log nor call setSink().
    if (sink) sink(level, text, sinkContext);
}

}  // namespace engine::log
