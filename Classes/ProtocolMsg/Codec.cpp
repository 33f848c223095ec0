/*
 * Turns protobuf messages into bytes and back with the partial calls, so a missing required field
 * fails neither direction.
 */
#include "ProtocolMsg/Codec.h"

#include <google/protobuf/message_lite.h>

#include <climits>

#include "engine/base/Log.h"

bool decode(google::protobuf::MessageLite& message, std::string_view bytes) {
    // The parser takes an int length; a larger size would change its value in the cast, so it
    // counts as damaged.
    if (bytes.size() <= INT_MAX &&
        message.ParsePartialFromArray(bytes.data(), static_cast<int>(bytes.size()))) {
        if (!message.IsInitialized()) {
            LOG_WARNING("%s: required fields are missing", message.GetTypeName().c_str());
        }
        return true;
    }
    // A failed parse can leave the fields read before the damage.
    message.Clear();
    LOG_WARNING("%s: damaged body of %zu bytes dropped", message.GetTypeName().c_str(), bytes.size());
    return false;
}

std::string encode(const google::protobuf::MessageLite& message) {
    return message.SerializePartialAsString();
}
