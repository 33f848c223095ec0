/*
 * Tests how MessageStream splits a stream of bytes into frames. cut() feeds it in pieces of a
 * given size and collects what comes out, while header() forges the length of a frame. One test
 * demands the same frames for every piece size, the other that an impossible length stops the
 * stream but keeps the frames before it.
 */
#include <gtest/gtest.h>

#include <cstring>

#include "core/net/MessageStream.h"

namespace {

// What comes out when the bytes arrive in pieces of this size.
std::vector<MSG_DATA> cut(const std::string& bytes, size_t piece, bool& good) {
    MessageStream stream;
    std::vector<MSG_DATA> frames;
    good = true;
    for (size_t from = 0; good && from < bytes.size();) {
        // A piece never exceeds the room left in the stream, whatever size was asked for.
        size_t size = std::min({piece, bytes.size() - from, stream.freeSize()});
        std::memcpy(stream.free(), bytes.data() + from, size);
        good = stream.ParseStream(size, frames);
        from += size;
    }
    return frames;
}

std::string header(uint32_t length, int command = 7) {
    std::string frame = MessageStream::frame(command, "");
    // The length is written with its highest byte first, so 3 becomes 0, 0, 0, 3.
    for (int i = 0; i < 4; ++i) frame[i] = static_cast<char>(length >> (24 - 8 * i));
    return frame;
}

}  // namespace

TEST(Frames, AreTheSameHoweverTheyArrive) {
    const std::pair<int, std::string> sent[] = {
        {1, ""}, {8001, "x"}, {-2, std::string(300, 'b')}, {2401, ""}, {470, std::string("\0\0\0\4", 4)}};
    std::string bytes;
    for (auto& [command, body] : sent) bytes += MessageStream::frame(command, body);
    // The length counts the four bytes of the command but not its own: an empty body gives 4.
    EXPECT_EQ(bytes.substr(0, 8), std::string("\0\0\0\4\0\0\0\1", 8));

    for (size_t piece = 1; piece <= bytes.size(); ++piece) {
        bool good;
        std::vector<MSG_DATA> frames = cut(bytes, piece, good);
        ASSERT_TRUE(good);
        ASSERT_EQ(frames.size(), std::size(sent)) << "in pieces of " << piece;
        for (size_t i = 0; i < frames.size(); ++i) {
            EXPECT_EQ(frames[i].command, sent[i].first);
            EXPECT_EQ(frames[i].body, sent[i].second);
        }
    }
}

TEST(Frames, OfImpossibleLengthEndTheStream) {
    const size_t largest = MessageStream::capacity - MessageStream::headerSize;
    bool good;
    std::string full = MessageStream::frame(3, std::string(largest, 'z'));
    for (size_t piece : {size_t{1000}, full.size()}) {
        EXPECT_EQ(cut(full + full, piece, good).size(), 2u);
        EXPECT_TRUE(good);
    }
    // 0 and 3 can't even hold the command. The largest body makes a length of largest + 4, so
    // largest + 5 is the first one too long.
    for (uint32_t length : {0u, 3u, static_cast<uint32_t>(largest + 5), 0x7FFFFFFFu, 0xFFFFFFFFu}) {
        EXPECT_EQ(cut(MessageStream::frame(2, "before") + header(length), 5, good).size(), 1u);
        EXPECT_FALSE(good) << length;
    }
}
