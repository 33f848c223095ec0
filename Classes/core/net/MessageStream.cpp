#include "core/net/MessageStream.h"

#include <cstdint>
#include <cstring>

namespace {

uint32_t bigEndian(const char* bytes, int count) {
    uint32_t value = 0;
    for (int i = 0; i < count; ++i) value = value << 8 | static_cast<uint8_t>(bytes[i]);
    return value;
}

}  // namespace

bool MessageStream::ParseStream(size_t received, std::vector<MSG_DATA>& frames) {
    held_ += received;
    size_t done = 0;
    while (held_ - done >= 4) {
        const char* frame = buffer_.get() + done;
        size_t length = bigEndian(frame, 4);
        if (length < 4 || length > capacity - 4) return false;
        if (held_ - done < length + 4) break;
        auto command = static_cast<int16_t>(bigEndian(frame + 6, 2));
        frames.push_back({command, std::string(frame + headerSize, length - 4)});
        done += length + 4;
    }
    held_ -= done;
    if (done > 0) std::memmove(buffer_.get(), buffer_.get() + done, held_);
    return true;
}

std::string MessageStream::frame(int command, const std::string& body) {
    size_t length = body.size() + 4;
    std::string frame;
    frame.reserve(length + 4);
    for (int shift = 24; shift >= 0; shift -= 8) frame += static_cast<char>(length >> shift);
    frame.append(2, '\0');
    frame += static_cast<char>(command >> 8);
    frame += static_cast<char>(command);
    return frame += body;
}
