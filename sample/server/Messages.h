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

// Wrong names, values or fields end the call with a std::runtime_error that says which.
std::string fromText(const std::string& message, const std::string& text);
std::string toText(const std::string& message, std::string_view body);
// A reply that says nothing but its status, given as a number or by name.
std::string refusal(const std::string& message, const std::string& status);

}  // namespace server
