/*
 * Turns JSON text into a tree of Value, each with its line in the source, and quotes single texts
 * for JSON. parseJson() lets RapidJSON's reader walk the text and call Builder for every value,
 * key and bracket. Builder keeps a stack of the lists and tables still open; a finished value goes
 * into the innermost one, or becomes the root when none is open. On an error the half-built tree
 * is dropped and one line is logged.
 */
#include "engine/base/Json.h"

#include <rapidjson/encodedstream.h>
#include <rapidjson/error/en.h>
#include <rapidjson/memorystream.h>
#include <rapidjson/reader.h>
#include <rapidjson/stringbuffer.h>
#include <rapidjson/writer.h>

#include <algorithm>
#include <optional>

#include "engine/base/Log.h"

namespace engine {
namespace {

using Stream = rapidjson::EncodedInputStream<rapidjson::UTF8<>, rapidjson::MemoryStream>;

// Takes the reader's events and builds the tree, innermost open list or table last.
class Builder {
  public:
    // Both are only referred to, so the text and the stream must outlive the builder.
    Builder(std::string_view text, const Stream& stream) : text_(text), stream_(stream) {}

    bool Null() { return add(Value()); }
    bool Bool(bool value) { return add(Value(value)); }
    bool Int(int value) { return add(Value(static_cast<long long>(value))); }
    bool Uint(unsigned value) { return add(Value(static_cast<long long>(value))); }
    bool Int64(int64_t value) { return add(Value(static_cast<long long>(value))); }
    bool Uint64(uint64_t value) {
        // Whole numbers above the signed range become doubles and may lose their last digits.
        bool fits = value <= INT64_MAX;
        return add(fits ? Value(static_cast<long long>(value)) : Value(static_cast<double>(value)));
    }
    bool Double(double value) { return add(Value(value)); }
    // The reader calls this only when told to pass numbers as text, which parseJson() doesn't do.
    bool RawNumber(const char*, rapidjson::SizeType, bool) { return false; }
    bool String(const char* text, rapidjson::SizeType length, bool) {
        return add(Value(std::string(text, length)));
    }
    bool StartObject() { return open(Value::emptyTable()); }
    bool StartArray() { return open(Value::emptyList()); }
    bool Key(const char* text, rapidjson::SizeType length, bool) {
        // The key waits here for its value. Each open table has its own, so the keys of an inner
        // table can't overwrite it.
        open_.back().nextKey.assign(text, length);
        return true;
    }
    bool EndObject(rapidjson::SizeType) { return close(); }
    bool EndArray(rapidjson::SizeType) { return close(); }

    int lineAt(size_t position) {
        position = std::min(position, text_.size());
        if (position > counted_) {
            line_ += static_cast<int>(std::count(text_.begin() + static_cast<ptrdiff_t>(counted_),
                                                 text_.begin() + static_cast<ptrdiff_t>(position), '\n'));
            counted_ = position;
        }
        return line_;
    }
    bool tooDeep() const { return open_.size() > deepest; }
    Value take() { return std::move(root_); }

  private:
    struct Open {
        Value value;
        std::string nextKey;
    };
    static constexpr size_t deepest = 200;

    bool add(Value value) {
        // Lists and tables already carry the line of their opening bracket from open(); without
        // this test they would get that of the closing one.
        if (value.line() == 0) value.setLine(lineAt(stream_.Tell()));
        if (open_.empty()) {
            root_ = std::move(value);
        } else {
            open_.back().value.add(std::move(open_.back().nextKey), std::move(value));
        }
        return true;
    }
    bool open(Value value) {
        value.setLine(lineAt(stream_.Tell()));
        open_.push_back({std::move(value), {}});
        // The 201st level is pushed before it is refused. It stays on the stack, which is how
        // parseJson() can tell this error from the others.
        return !tooDeep();
    }
    bool close() {
        // Moved out before pop_back() destroys the entry; add() then sees the enclosing list or
        // table on top. For {"a":[1]} the list goes into the table under "a", then the table
        // becomes the root.
        Value value = std::move(open_.back().value);
        open_.pop_back();
        return add(std::move(value));
    }

    std::string_view text_;
    const Stream& stream_;
    std::vector<Open> open_;
    Value root_;
    size_t counted_ = 0;
    int line_ = 1;
};

}  // namespace

Value parseJson(std::string_view text, std::string_view source) {
    rapidjson::MemoryStream memory(text.data(), text.size());
    Stream stream(memory);
    Builder builder(text, stream);
    rapidjson::Reader reader;
    // The iterative parser keeps its own stack, so nested text doesn't use up the call stack.
    auto result = reader.Parse<rapidjson::kParseIterativeFlag>(stream, builder);
    if (!result.IsError()) return builder.take();
    // RapidJSON would only report that the handler stopped the parse, so the real reason is put in
    // its place.
    const char* reason = builder.tooDeep() ? "Nested too deep." : rapidjson::GetParseError_En(result.Code());
    LOG_WARNING("%s:%d: %s", std::string(source).c_str(), builder.lineAt(result.Offset()), reason);
    return {};
}

std::string quotedJson(std::string_view text) {
    rapidjson::StringBuffer buffer;
    rapidjson::Writer writer(buffer);
    // The length is passed along, so a zero character inside the text doesn't end it.
    writer.String(text.data(), static_cast<rapidjson::SizeType>(text.size()));
    return std::string(buffer.GetString(), buffer.GetSize());
}

}  // namespace engine
