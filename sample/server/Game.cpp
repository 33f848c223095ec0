/*
 * Speaks with the game over TCP and can make that go wrong on purpose. read cuts the incoming
 * bytes into frames; receive names the request, asks which trouble is set for it, gets the reply
 * from answer and decides how it leaves. Messages pushed while a request runs wait and follow its
 * reply in the same block; at other times they go straight to the latest connection. The orders
 * near the end let a script push messages, spoil or cut the line and look up what the game has
 * asked.
 */
#include "Game.h"

#include <netinet/in.h>
#include <netinet/tcp.h>
#include <sys/socket.h>
#include <unistd.h>

#include <algorithm>
#include <cstdio>
#include <memory>
#include <stdexcept>
#include <vector>

#include "Feature.h"
#include "Loop.h"
#include "Messages.h"
#include "Troubles.h"

namespace server {
namespace {

constexpr int heartBeat = 1, serverError = 8001;
// The largest frame is counted with its length field. The header is 4 bytes of length, 2 of zero
// and 2 of command id.
constexpr size_t largestFrame = 102400, headerSize = 8;

struct Line {
    int socket;
    std::string arrived;
    bool open = true;
};

struct Request {
    std::string name, body;
};

int port = 0;
// Stays set after the line has closed, so whoever sends has to look at `open` as well.
std::shared_ptr<Line> current;    // the latest one: pushes go there
std::vector<std::string> pushes;  // frames that wait for the end of the running request
bool answering = false;
bool makesNoSense = false;      // the answer and what comes with it
size_t pieceSize = 0;           // frames leave in pieces of that many bytes; 0: whole
std::vector<Request> requests;  // since the script asked to forget them

unsigned bigEndian(std::string_view bytes) {
    unsigned value = 0;
    // Without the cast a byte from 0x80 up could count as negative and fill the upper bits with
    // ones. The bytes 1 and 2 give 258.
    for (char byte : bytes) value = value << 8 | static_cast<unsigned char>(byte);
    return value;
}

std::string frame(int command, const std::string& body) {
    // The length counts what comes after itself: two zero bytes, two of command id and the body. A
    // body of 10 gives a length of 14 and a frame of 18 bytes.
    size_t length = body.size() + 4;
    if (length + 4 > largestFrame) throw std::runtime_error("a message is too long for a frame");
    std::string bytes;
    for (int shift = 24; shift >= 0; shift -= 8) bytes += static_cast<char>(length >> shift);
    bytes += {'\0', '\0', static_cast<char>(command >> 8), static_cast<char>(command)};
    return bytes + body;
}

void close(Line& line) {
    // A line can be closed while a delayed reply still holds it. Closing it twice could hit a
    // newer connection that has been given the same number.
    if (!line.open) return;
    line.open = false;
    unwatch(line.socket);
    ::close(line.socket);
}

void send(const std::shared_ptr<Line>& line, const std::string& bytes) {
    size_t step = pieceSize ? pieceSize : std::max<size_t>(bytes.size(), 1);
    // `open` is asked again for each piece, since a piece that fails closes the line. Ten bytes in
    // pieces of 3 leave as 3, 3, 3 and 1.
    for (size_t at = 0; line && line->open && at < bytes.size(); at += step) {
        if (!sendAll(line->socket, bytes.substr(at, step))) close(*line);
    }
}

std::string someAbsurd(const std::string& message, const std::string& body) {
    // The share is drawn from chance(), so a fixed seed repeats it along with the values.
    return absurd(message, body, chance()() % 2 ? 0.1 : 0.01);
}

std::string damaged(std::string body) {
    // A field that is longer than all that follows.
    return std::string("\x0a\x7f\x01", 3) + body.substr(0, body.size() / 2);
}

struct Answer {
    int command;
    std::string body;
};

// An order for any request may name a status that this reply does not have.
Answer refused(const Command& command, const std::string& status) {
    try {
        return {command.id, refusal(command.reply, status)};
    } catch (const std::runtime_error&) {
        return {serverError, ""};
    }
}

Answer answer(int id, const Command* command, const std::string& body,
              const std::optional<Trouble>& trouble) {
    // The order of these checks counts: a heartbeat is answered whatever the trouble, and a
    // refusal or a forced status comes before the handler is called, so the player's state stays
    // as it was.
    if (id == heartBeat) return {id, ""};
    if (!command || (trouble && trouble->action == "refuse")) return {serverError, ""};
    if (trouble && trouble->action == "status") return refused(*command, trouble->value);
    const Answers::Raw* handler = Answers::find(command->request);
    std::optional<std::string> reply;
    if (handler) reply = (*handler)(player(), body);
    // No reply means that no feature answers this request, or that its body could not be decoded.
    if (!reply) return {serverError, ""};
    return {id, makesNoSense ? someAbsurd(command->reply, *reply) : *reply};
}

void receive(const std::shared_ptr<Line>& line, int id, const std::string& body) {
    const Command* command = commandOf(id);
    // A "-" stands in the table where a command has no request. Coming from the game, such an id
    // is treated like an unknown one and goes by its number.
    if (command && command->request == "-") command = nullptr;
    std::string name = id == heartBeat ? "heartbeat" : command ? command->request : std::to_string(id);
    // Noted before the answer is made, so refused and failed requests are listed too. Heartbeats
    // are left out, as they would crowd the list.
    if (id != heartBeat) requests.push_back({name, body});

    std::optional<Trouble> trouble = troubleFor(name);
    Answer reply{serverError, ""};
    std::string bytes;
    // From here on, pushes by the handler are collected instead of sent, so that they can't
    // overtake the reply.
    answering = true;
    makesNoSense = trouble && trouble->action == "absurd";
    try {
        reply = answer(id, command, body, trouble);
        // Inside the try as well, because a reply that is too long for a frame throws here.
        bytes = frame(reply.command, reply.body);
    } catch (const std::exception& fault) {
        // One feature's fault, say an order that gave absurd goods, must not end the play.
        std::fprintf(stderr, "practice_server: %s: %s\n", name.c_str(), fault.what());
        reply = {serverError, ""};
        bytes = frame(reply.command, reply.body);
        // What the failed handler had already pushed is dropped, and the game gets the error
        // alone.
        pushes.clear();
    }
    // Reset before anything leaves, so that a push made from now on goes out at once.
    answering = makesNoSense = false;
    // In one piece: a script that has the reply has what came with it.
    for (const std::string& push : std::exchange(pushes, {})) bytes += push;
    // Holds copies, because a late or held reply is sent after this function has returned. If the
    // line has closed by then, send does nothing.
    auto deliver = [line, bytes] { send(line, bytes); };
    // "refuse", "status" and "absurd" have already shaped the reply and are delivered like any
    // other. "late" takes its value as seconds. "half" sends half of the block and then closes, so
    // the game is left with a broken frame. "rubbish" sends the spoilt reply without the pushes
    // that belonged to it.
    const std::string action = trouble ? trouble->action : "";
    if (action == "late") {
        server::after(std::atof(trouble->value.c_str()), deliver);
    } else if (action == "hold") {
        hold(name, deliver);
    } else if (action == "cut") {
        close(*line);
    } else if (action == "half") {
        send(line, bytes.substr(0, bytes.size() / 2));
        close(*line);
    } else if (action == "rubbish") {
        send(line, frame(reply.command, damaged(reply.body)));
    } else if (action != "silence") {
        deliver();
    }
}

void read(const std::shared_ptr<Line>& line) {
    char part[65536];
    ssize_t count = recv(line->socket, part, sizeof part, 0);
    if (count <= 0) return close(*line);
    line->arrived.append(part, static_cast<size_t>(count));
    // One read can bring several frames or a part of one; an unfinished frame stays in `arrived`
    // for the next read. The line is checked in each round because receive may have closed it.
    while (line->open && line->arrived.size() >= headerSize) {
        size_t length = bigEndian(std::string_view(line->arrived).substr(0, 4));
        // A length below 4 would make `length - 4` wrap around to a huge number. One that is too
        // large is turned away at once, before its bytes are gathered.
        if (length < 4 || length + 4 > largestFrame) return close(*line);
        if (line->arrived.size() < length + 4) return;
        int command = static_cast<int>(bigEndian(std::string_view(line->arrived).substr(6, 2)));
        // With a length of 14, the body is the 10 bytes from the eighth on, and 18 bytes are then
        // taken off the front.
        std::string body = line->arrived.substr(headerSize, length - 4);
        line->arrived.erase(0, length + 4);
        receive(line, command, body);
    }
}

void pushFrame(const std::string& bytes) {
    // Collected frames go back on the line that asked, behind the reply; the others go to the
    // latest line, which may be a different one.
    if (answering) {
        pushes.push_back(bytes);
    } else {
        send(current, bytes);
    }
}

void needLine() {
    if (!current || !current->open) throw std::runtime_error("no game is connected");
}

std::string bytesOf(const std::string& digits) {
    std::string bytes;
    // Two digits make a byte, and a single one left at the end is ignored: "0a1" gives one byte. A
    // pair that doesn't begin as a number makes std::stoi throw, which the control port reports as
    // an error.
    for (size_t at = 0; at + 1 < digits.size(); at += 2) {
        bytes += static_cast<char>(std::stoi(digits.substr(at, 2), nullptr, 16));
    }
    return bytes;
}

// ---- Orders

const Order pushOrder{
    "push", "MESSAGE [FIELDS]: sends it unasked, as in push RespBulletinMsg bulletinId: EBulletinId_1101",
    [](std::istream& in) -> std::string {
        std::string name = word(in);
        const Command* command = commandOf(name);
        if (!command) throw std::runtime_error("no command carries " + name);
        std::string body = fromText(name, rest(in));
        needLine();
        pushFrame(frame(command->id, body));
        return "ok";
    }};
const Order nonsenseOrder{"nonsense", "any message, unasked, with values that make no sense",
                          [](std::istream&) -> std::string {
                              const Command& command = anyReply();
                              needLine();
                              pushFrame(frame(command.id, absurd(command.reply, "", 0.5)));
                              return command.reply;
                          }};
const Order absurdOrder{"absurd", "what is sent next unasked has some values that make no sense",
                        [](std::istream&) -> std::string {
                            // Holds until the next push() outside a request; a request that comes
                            // first sets the flag anew. The orders `push` and `nonsense` build
                            // their frames themselves and neither heed nor clear it.
                            makesNoSense = true;
                            return "ok";
                        }};
const Order errorOrder{"error", "the server error, unasked", [](std::istream&) -> std::string {
                           needLine();
                           pushFrame(frame(serverError, ""));
                           return "ok";
                       }};
const Order bytesOrder{"bytes", "HEX: sends these bytes as they are", [](std::istream& in) -> std::string {
                           needLine();
                           // Goes past frame() and its checks, so the bytes needn't form a frame,
                           // but `pieces` still applies to them.
                           send(current, bytesOf(word(in)));
                           return "ok";
                       }};
const Order piecesOrder{"pieces", "N: frames leave in pieces of N bytes; 0: whole",
                        [](std::istream& in) -> std::string {
                            // A negative number counts as 0, because as a size_t it would become a
                            // huge one.
                            pieceSize = static_cast<size_t>(std::max(number(in), 0));
                            return "ok";
                        }};
const Order cutOrder{"cut", "ends the line to the game", [](std::istream&) -> std::string {
                         needLine();
                         close(*current);
                         return "ok";
                     }};
const Order requestsOrder{"requests",
                          "[forget]: the names of the requests that came, oldest first; or forgets them",
                          [](std::istream& in) -> std::string {
                              if (rest(in) == "forget") {
                                  requests.clear();
                                  return "ok";
                              }
                              std::string names;
                              for (const Request& each : requests)
                                  names += (names.empty() ? "" : " ") + each.name;
                              return names.empty() ? "none" : names;
                          }};
const Order lastOrder{"last", "REQUEST: the fields of the last one of that name",
                      [](std::istream& in) -> std::string {
                          std::string name = word(in);
                          // Searched from the back, so that the latest of several requests with
                          // this name is found.
                          auto found = std::find_if(requests.rbegin(), requests.rend(),
                                                    [&](const Request& each) { return each.name == name; });
                          if (found == requests.rend()) throw std::runtime_error("it did not come");
                          std::string text = toText(name, found->body);
                          return text.empty() ? "no fields" : text;
                      }};

}  // namespace

void push(const google::protobuf::MessageLite& message) {
    const Command* command = commandOf(message.GetTypeName());
    if (!command) throw std::logic_error("no command carries " + message.GetTypeName());
    const std::string body = encode(message);
    pushFrame(frame(command->id, makesNoSense ? someAbsurd(command->reply, body) : body));
    // Within a request the flag stays, so that each of its pushes is affected, and receive clears
    // it at the end.
    if (!answering) makesNoSense = false;
}

int openGame(int wanted) {
    int listener = listenOn(wanted);
    watch(listener, [listener] {
        int socket = accept4(listener, nullptr, nullptr, SOCK_CLOEXEC);
        if (socket < 0) return;
        timeval patience{5, 0};  // a game that takes nothing must not stop the others
        setsockopt(socket, SOL_SOCKET, SO_SNDTIMEO, &patience, sizeof patience);
        const int on = 1;  // a second answer doesn't wait until the first has been acknowledged
        setsockopt(socket, IPPROTO_TCP, TCP_NODELAY, &on, sizeof on);
        auto line = std::make_shared<Line>(Line{socket, ""});
        // The newest connection takes over the pushes; an older one is still read and gets its
        // replies on its own line.
        current = line;
        // The watching function shares the Line and so keeps it alive while the socket is watched.
        watch(socket, [line] { read(line); });
    });
    return port = portOf(listener);
}

int gamePort() { return port; }

}  // namespace server
