/*
 * Looks up commands in a table and converts messages between text and wire form without generated
 * classes: make() builds an empty message from the schema by its name, and reflection fills or
 * changes it. Table and schema are each read once, at first use, and kept for the rest of the run.
 * The absurd values are drawn from chance(), so the same seed and the same calls give the same
 * ones. Faults in names, values or files mostly come out as std::runtime_error.
 */
#include "Messages.h"

#include <google/protobuf/descriptor.pb.h>
#include <google/protobuf/dynamic_message.h>
#include <google/protobuf/io/tokenizer.h>
#include <google/protobuf/text_format.h>

#include <array>
#include <climits>
#include <fstream>
#include <memory>
#include <sstream>
#include <stdexcept>
#include <vector>

#include "Feature.h"

namespace server {
namespace {

using namespace google::protobuf;

// Read at the first use: features ask for their commands before main() starts.
const std::vector<Command>& commands() {
    // The vector does not change after this, so the pointers that commandOf() gives out stay good.
    static const std::vector<Command> all = [] {
        std::vector<Command> read;
        std::ifstream file(COMMANDS_FILE);
        std::string line, handler;
        while (std::getline(file, line)) {
            std::istringstream columns(line);
            Command command;
            // A line with fewer than four columns, or without a number in front, is passed over.
            // The second column is read only to get to the third.
            if (columns >> command.id >> handler >> command.request >> command.reply) read.push_back(command);
        }
        // oneOf() divides by the size of the list, so an empty table must not get through.
        if (read.empty()) throw std::runtime_error("no commands in " COMMANDS_FILE);
        return read;
    }();
    return all;
}

const DescriptorPool& schema() {
    static const DescriptorPool* pool = [] {
        FileDescriptorSet files;
        std::ifstream in(SCHEMA_FILE, std::ios::binary);
        auto made = new DescriptorPool;
        if (!files.ParseFromIstream(&in)) throw std::runtime_error("no schema in " SCHEMA_FILE);
        // BuildFile() needs the imports of a file in the pool already, so the set must list them
        // before the files that use them.
        for (const FileDescriptorProto& file : files.file()) made->BuildFile(file);
        return made;
    }();
    return *pool;
}

std::unique_ptr<Message> make(const std::string& name) {
    // Never deleted, like the pool: messages made here depend on both for as long as they live.
    static auto factory = new DynamicMessageFactory;
    const Descriptor* type = schema().FindMessageTypeByName(name);
    if (!type) throw std::runtime_error("no message " + name);
    return std::unique_ptr<Message>(factory->GetPrototype(type)->New());
}

// Keeps the first error and drops its line and column; fromText() passes the text on in its
// exception.
struct FirstFault : io::ErrorCollector {
    std::string text;
    void AddError(int, int, const std::string& fault) override {
        if (text.empty()) text = fault;
    }
};

template <class Values>
const auto& oneOf(const Values& values) {
    return values[chance()() % std::size(values)];
}

// A repeated field gets one more of them.
void setAbsurd(Message& message, const FieldDescriptor& field) {
    static constexpr std::array<int64_t, 10> numbers{0,   1,      -1,      2,       5,
                                                     100, 100000, INT_MAX, INT_MIN, LLONG_MAX};
    static const std::array<std::string, 6> texts{
        "", "0", "-5_99999999999,,_", "{|255,0,0|%s/}#name#\n{", "九九九_九", std::string(3000, 'W')};
    const Reflection& reflection = *message.GetReflection();
    // Takes the setter for a single field and the adder for a repeated one, and calls the one that
    // fits, since reflection does not allow either on the other kind of field.
    auto set = [&](auto one, auto more, const auto& value) {
        field.is_repeated() ? (reflection.*more)(&message, &field, value)
                            : (reflection.*one)(&message, &field, value);
    };
    switch (field.cpp_type()) {
        case FieldDescriptor::CPPTYPE_INT32:
            // The cast keeps the low 32 bits, so LLONG_MAX arrives as -1.
            return set(&Reflection::SetInt32, &Reflection::AddInt32, static_cast<int32_t>(oneOf(numbers)));
        case FieldDescriptor::CPPTYPE_INT64:
            return set(&Reflection::SetInt64, &Reflection::AddInt64, oneOf(numbers));
        case FieldDescriptor::CPPTYPE_BOOL:
            return set(&Reflection::SetBool, &Reflection::AddBool, chance()() % 2 == 0);
        case FieldDescriptor::CPPTYPE_STRING:
            return set(&Reflection::SetString, &Reflection::AddString, oneOf(texts));
        case FieldDescriptor::CPPTYPE_ENUM: {
            // Draws a position in the list of declared values, not a number, so gaps in the
            // numbering do no harm and the result is a value the schema knows.
            const int kind =
                static_cast<int>(chance()() % static_cast<unsigned>(field.enum_type()->value_count()));
            return set(&Reflection::SetEnum, &Reflection::AddEnum, field.enum_type()->value(kind));
        }
        case FieldDescriptor::CPPTYPE_MESSAGE:
            // The new message is empty but present; spoil() goes down into it afterwards.
            field.is_repeated() ? reflection.AddMessage(&message, &field)
                                : reflection.MutableMessage(&message, &field);
            return;
        // Field types without a case above, such as float or uint32, end here.
        default: throw std::runtime_error("no absurd value for " + field.full_name());
    }
}

// Goes through the declared fields, set or not, and then down into the messages among them, with
// the same share at each depth.
void spoil(Message& message, double share) {
    const Reflection& reflection = *message.GetReflection();
    // With a share of 0.05 the draws 0 to 49 of 1000 pass, which is 5 percent; 0 lets none pass
    // and 1 lets all.
    auto happens = [&] { return chance()() % 1000 < 1000 * share; };
    for (int at = 0; at < message.GetDescriptor()->field_count(); ++at) {
        const FieldDescriptor& field = *message.GetDescriptor()->field(at);
        // Clearing needs a second draw, so it comes a third as often: a share of 0.3 clears about
        // one field in ten. The next line draws anew and may fill the cleared field again.
        if (happens() && chance()() % 3 == 0) reflection.ClearField(&message, &field);
        if (happens()) setAbsurd(message, field);
        if (field.cpp_type() != FieldDescriptor::CPPTYPE_MESSAGE) continue;
        if (!field.is_repeated()) {
            // Asked first because MutableMessage() would create a message that is not there.
            if (reflection.HasField(message, &field))
                spoil(*reflection.MutableMessage(&message, &field), share);
            continue;
        }
        // The size is taken after setAbsurd(), so an element just added is spoiled as well.
        for (int i = 0; i < reflection.FieldSize(message, &field); ++i) {
            spoil(*reflection.MutableRepeatedMessage(&message, &field, i), share);
        }
    }
}

}  // namespace

const Command* commandOf(int id) {
    for (const Command& command : commands()) {
        if (command.id == id) return &command;
    }
    return nullptr;
}

const Command* commandOf(std::string_view message) {
    for (const Command& command : commands()) {
        // "-" stands in the table for no message, so a search for it must not hit the first
        // command that lacks one. With several hits the first line of the table wins.
        if (message != "-" && (command.request == message || command.reply == message)) return &command;
    }
    return nullptr;
}

// Draws until a command has a reply; the table must hold at least one, or the loop does not end.
const Command& anyReply() {
    const Command* command;
    do {
        command = &oneOf(commands());
    } while (command->reply == "-");
    return *command;
}

// The parser also fails when a required field is missing, so the text must name them all.
std::string fromText(const std::string& name, const std::string& text) {
    auto message = make(name);
    FirstFault fault;
    TextFormat::Parser parser;
    parser.RecordErrorsTo(&fault);
    if (!parser.ParseFromString(text, message.get())) throw std::runtime_error(fault.text);
    return message->SerializeAsString();
}

// A body that can't be parsed gives the word "damaged"; only an unknown message name throws.
std::string toText(const std::string& name, std::string_view body) {
    auto message = make(name);
    if (!message->ParseFromArray(body.data(), static_cast<int>(body.size()))) return "damaged";
    TextFormat::Printer printer;
    printer.SetSingleLineMode(true);
    printer.SetUseUtf8StringEscaping(true);
    std::string text;
    printer.PrintToString(*message, &text);
    // A message with nothing set prints as empty text, from which nothing may be taken.
    if (!text.empty()) text.pop_back();  // a blank
    return text;
}

std::string refusal(const std::string& message, const std::string& status) {
    // A status of 3 becomes the text "status: 3" and goes through the parser, which refuses values
    // that the field can't take.
    if (status != "any") return fromText(message, "status: " + status);
    auto reply = make(message);
    const FieldDescriptor* field = reply->GetDescriptor()->FindFieldByName("status");
    if (!field) throw std::runtime_error(message + " has no status");
    setAbsurd(*reply, *field);
    return reply->SerializeAsString();
}

std::string absurd(const std::string& name, std::string_view body, double share) {
    auto message = make(name);
    // The partial form accepts a body without its required fields, and what was read before a
    // fault is kept and spoiled.
    message->ParsePartialFromArray(body.data(), static_cast<int>(body.size()));
    spoil(*message, share);
    return message->SerializePartialAsString();  // what is required may be missing
}

}  // namespace server
