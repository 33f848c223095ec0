#pragma once
#include <string>
#include <string_view>

// The table of commands, and messages in the text form of their schema: `status: SUCC role { level: 3 }`.
namespace server {

struct Command {
    int id = 0;
    std::string request, reply;  // names of messages, or "-"
};

const Command* commandOf(int id);
const Command* commandOf(std::string_view message);  // of a request, a reply or a push
const Command& anyReply();                           // or push

// Wrong names, values or fields end the call with a std::runtime_error that says which.
std::string fromText(const std::string& message, const std::string& text);
std::string toText(const std::string& message, std::string_view body);
// A reply that says nothing but its status, given as a number, by name, or as "any".
std::string refusal(const std::string& message, const std::string& status);
// Some fields have values that no sound server sends; the more, the higher `share` (of 1).
std::string absurd(const std::string& message, std::string_view body, double share);

}  // namespace server
