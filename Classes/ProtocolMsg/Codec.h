#pragma once
#include <string>
#include <string_view>

namespace google::protobuf {
class MessageLite;
}

// The one way to read a body that arrived. Damaged bytes leave the message empty and give false, so that they
// never pass for a success; a body that only lacks fields, even all of them, is fine.
[[nodiscard]] bool decode(google::protobuf::MessageLite& message, std::string_view bytes);

std::string encode(const google::protobuf::MessageLite& message);
