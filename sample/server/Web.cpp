/*
 * Answers web requests from registered pages and spoils the answers as Troubles orders. The
 * library calls handle first for a new request, which makes its Visit, and then again for arrive,
 * which runs the page and replies or suspends the connection. A suspended visit comes back through
 * resume, which marks it ready, so that handle then replies without running the page twice. Visits
 * live until finish deletes them. All of it runs inside MHD_run, called from the server's own
 * loop, so the shared lists need no locks.
 */
#include "Web.h"

#include <microhttpd.h>

#include <algorithm>
#include <cstdio>
#include <cstdlib>
#include <cstring>
#include <regex>
#include <stdexcept>
#include <utility>
#include <vector>

#include "Clock.h"
#include "Feature.h"
#include "Loop.h"
#include "Troubles.h"

namespace server {
namespace {

std::map<std::string, Page::Body>& pages() {
    // Made at the first call, so that Page objects of other files can register while the program
    // starts.
    static std::map<std::string, Page::Body> all;
    return all;
}

MHD_Daemon* daemon = nullptr;
std::vector<std::string> visits;
std::vector<struct Visit*> silenced;

// Without a slash rfind gives npos, and adding 1 makes it 0, so the whole text is returned.
std::string lastPart(const std::string& path) { return path.substr(path.rfind('/') + 1); }

// One request on its way through; the library calls for it several times.
struct Visit {
    MHD_Connection* connection = nullptr;
    std::string name, body;
    int status = 200;
    std::string action;
    bool ready = false;
    size_t stopAt = std::string::npos;  // the body halts there
};

void resume(Visit* visit) {
    // Set before the connection goes on, since handle looks at it to choose between reply and
    // arrive.
    visit->ready = true;
    MHD_resume_connection(visit->connection);
    // Lets the library take up the resumed connection now and not at its next event.
    MHD_run(daemon);
}

// Gives the library the next piece of the body, up to where it has to halt. With a body of 10
// bytes and a halt at 5, the first call copies 5 and the next finds nothing left before the halt.
ssize_t part(void* context, uint64_t position, char* buffer, size_t room) {
    auto visit = static_cast<Visit*>(context);
    size_t end = std::min(visit->body.size(), visit->stopAt);
    size_t count = std::min(room, end - position);
    if (count > 0) {
        std::memcpy(buffer, visit->body.data() + position, count);
        return static_cast<ssize_t>(count);
    }
    // Ends the connection although the full length was promised, so the game sees a broken answer.
    if (visit->action == "cut") return MHD_CONTENT_READER_END_WITH_ERROR;
    // The halt is lifted first, so that the calls after the release send the rest.
    visit->stopAt = std::string::npos;
    MHD_suspend_connection(visit->connection);
    hold(visit->name, [visit] { resume(visit); });
    // 0 means nothing for now; the suspended connection keeps the library from asking again at
    // once.
    return 0;
}

MHD_Result reply(Visit* visit) {
    bool inParts = visit->action == "cut" || visit->action == "half";
    if (inParts) visit->stopAt = visit->body.size() / 2;
    MHD_Response* response =
        inParts
            ? MHD_create_response_from_callback(visit->body.size(), 65536, part, visit, nullptr)
            : MHD_create_response_from_buffer(visit->body.size(), visit->body.data(), MHD_RESPMEM_MUST_COPY);
    MHD_Result result = MHD_queue_response(visit->connection, static_cast<unsigned>(visit->status), response);
    // Gives up only this function's hold on the response; the queue keeps its own until it is
    // sent.
    MHD_destroy_response(response);
    return result;
}

// Some values are of another kind or size than they should be.
std::string absurd(const std::string& json) {
    // Finds a colon followed by a quoted text or a whole number. Lists, objects, true and null
    // don't match and stay as they are.
    static const std::regex value(R"(:\s*("[^"]*"|-?\d+))");
    static const char* const others[] = {"-1",   "99999999999", "\"\"", "\"x|,;/\"",
                                         "null", "[]",          "{}",   "1e300"};
    std::string changed;
    auto end = json.begin();
    for (std::sregex_iterator found(json.begin(), json.end(), value), none; found != none; ++found) {
        // About one value in five is changed, so the answer stays mostly readable.
        if (chance()() % 5 != 0) continue;
        // Adds the untouched text since the last change, then the new value. The colon is written
        // again because it was part of the match.
        changed.append(end, json.begin() + found->position()).append(":").append(others[chance()() % 8]);
        end = json.begin() + found->position() + found->length();
    }
    return changed.append(end, json.end());
}

void apply(Visit& visit, const Trouble& trouble) {
    visit.action = trouble.action;
    if (visit.action == "status")
        visit.status = trouble.value == "any" ? 503 : std::atoi(trouble.value.c_str());
    if (visit.action == "absurd") visit.body = absurd(visit.body);
    if (visit.action == "rubbish") visit.body = "<html>\x01 503";
    if (visit.action == "code") {
        visit.body =
            "{\"code\":" + std::to_string(std::atoi(trouble.value.c_str())) + ",\"msg\":\"暫時無法辦理\"}";
    }
}

MHD_Result arrive(Visit* visit, const char* url) {
    visit->name = lastPart(url);
    Query query;
    MHD_get_connection_values(
        visit->connection, MHD_GET_ARGUMENT_KIND,
        [](void* context, MHD_ValueKind, const char* key, const char* value) {
            (*static_cast<Query*>(context))[key] = value ? value : "";
            // Goes on to the next argument; MHD_NO would end the walk.
            return MHD_YES;
        },
        &query);
    std::string line = visit->name;
    for (const auto& [key, value] : query) line += " " + key + "=" + value;
    visits.push_back(line);

    std::optional<Trouble> trouble = troubleFor(visit->name);
    auto page = pages().find(url);
    // For these two the page isn't run at all, so a refused request changes nothing on the server.
    bool refused = trouble && (trouble->action == "status" || trouble->action == "code");
    if (page == pages().end()) {
        visit->status = 404;
    } else if (!refused) {
        // An exception must not pass through the C library that called this, so it becomes a
        // status of 500.
        try {
            visit->body = page->second(query);
        } catch (const std::exception& fault) {
            std::fprintf(stderr, "practice_server: %s: %s\n", url, fault.what());
            visit->status = 500;
        }
    }
    // After the page has run, since "absurd" works on the finished body and "rubbish" and "code"
    // replace it.
    if (trouble) apply(*visit, *trouble);

    if (visit->action == "late" || visit->action == "hold" || visit->action == "silence") {
        // Suspended before anyone gets the means to resume it. The page has already run, so only
        // the answer is late, not its effect.
        MHD_suspend_connection(visit->connection);
        auto go = [visit] { resume(visit); };
        if (visit->action == "late") after(std::atof(trouble->value.c_str()), go);
        if (visit->action == "hold") hold(visit->name, go);
        // No one resumes these until endSilence does.
        if (visit->action == "silence") silenced.push_back(visit);
        return MHD_YES;
    }
    visit->ready = true;
    return reply(visit);
}

MHD_Result handle(void*, MHD_Connection* connection, const char* url, const char* method, const char*,
                  const char*, size_t* size, void** context) {
    auto visit = static_cast<Visit*>(*context);
    // The first call brings only the headers, and the library doesn't expect an answer yet. The
    // Visit put into the context marks the later calls of the same request.
    if (!visit) {
        if (std::strcmp(method, "GET") != 0 && std::strcmp(method, "HEAD") != 0) return MHD_NO;
        *context = new Visit{connection};
        return MHD_YES;
    }
    *size = 0;
    return visit->ready ? reply(visit) : arrive(visit, url);
}

void finish(void*, MHD_Connection*, void** context, MHD_RequestTerminationCode) {
    // Taken off the list before it is deleted, or endSilence would resume a visit that is gone.
    std::erase(silenced, static_cast<Visit*>(*context));
    delete static_cast<Visit*>(*context);
    *context = nullptr;
}

const Order webOrder{"visits",
                     "[NAME|forget]: the last web request, or the last of that name, with its arguments; or "
                     "forgets them",
                     [](std::istream& in) -> std::string {
                         std::string what = rest(in);
                         if (what == "forget") {
                             visits.clear();
                             return "ok";
                         }
                         // Searched from the end, so the latest request is found first.
                         auto visit =
                             std::find_if(visits.rbegin(), visits.rend(), [&](const std::string& line) {
                                 // The space after the name keeps "role" from matching "roles"; a
                                 // request without arguments has to be equal.
                                 return what.empty() || line.starts_with(what + " ") || line == what;
                             });
                         return visit == visits.rend() ? "none" : *visit;
                     }};

}  // namespace

Page::Page(const std::string& path, Body body) { pages()[path] = std::move(body); }

bool hasPage(const std::string& name) {
    return std::ranges::any_of(pages(), [&](const auto& page) { return lastPart(page.first) == name; });
}

void endSilence() {
    // The list is emptied before the loop, since resume runs the library, and finish may erase
    // from the list meanwhile.
    for (Visit* visit : std::exchange(silenced, {})) {
        // The waiting request isn't answered in full: it gets half a body and then the end of the
        // connection.
        visit->action = "cut";
        resume(visit);
    }
}

int openWeb(int port) {
    int listener = listenOn(port);
    // No thread is asked for, so the library works only when MHD_run is called. Without the flag
    // for suspending, late and held answers would not be possible.
    daemon = MHD_start_daemon(MHD_USE_EPOLL | MHD_ALLOW_SUSPEND_RESUME, 0, nullptr, nullptr, handle, nullptr,
                              MHD_OPTION_LISTEN_SOCKET, listener, MHD_OPTION_NOTIFY_COMPLETED, finish,
                              nullptr, MHD_OPTION_END);
    if (!daemon) throw std::runtime_error("the web server does not start");
    int events = MHD_get_daemon_info(daemon, MHD_DAEMON_INFO_EPOLL_FD)->epoll_fd;
    // The library's epoll descriptor stands for all its connections, so the loop has to watch only
    // this one.
    watch(events, [] { MHD_run(daemon); });
    alsoRun(
        [] {
            MHD_UNSIGNED_LONG_LONG wait = 0;
            // Waits at most a second for the library's own deadlines; -1 says that it has none.
            return MHD_get_timeout(daemon, &wait) == MHD_YES ? static_cast<int>(std::min(wait, 1000ULL)) : -1;
        },
        [] { MHD_run(daemon); });
    return portOf(listener);
}

}  // namespace server
