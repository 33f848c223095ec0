#pragma once
#include <cstddef>
#include <memory>
#include <string>
#include <vector>

// A message that arrived.
struct MSG_DATA {
    static constexpr int serverError = 8001;

    int command = 0;
    std::string body;
};

// Cuts what one connection receives into frames: four bytes length of the rest, two unused, two command id,
// body; high bytes first.
class MessageStream {
  public:
    static constexpr size_t capacity = 102400;  // the largest frame
    static constexpr size_t headerSize = 8;

    // Where the next bytes go; never empty.
    char* free() { return buffer_.get() + held_; }
    size_t freeSize() const { return capacity - held_; }

    // Appends the frames that `received` more bytes complete. False when the length of a frame can't be
    // right.
    bool ParseStream(size_t received, std::vector<MSG_DATA>& frames);

    static std::string frame(int command, const std::string& body);

  private:
    std::unique_ptr<char[]> buffer_ = std::make_unique<char[]>(capacity);
    size_t held_ = 0;
};
