#include "Messages.h"

#include <google/protobuf/descriptor.pb.h>
#include <google/protobuf/dynamic_message.h>
#include <google/protobuf/io/tokenizer.h>
#include <google/protobuf/text_format.h>

#include <fstream>
#include <memory>
#include <sstream>
#include <stdexcept>
#include <vector>

namespace server {
namespace {

using namespace google::protobuf;

// Read at the first use: features ask for their commands before main() starts.
const std::vector<Command>& commands() {
    static const std::vector<Command> all = [] {
        std::vector<Command> read;
        std::ifstream file(COMMANDS_FILE);
        std::string line, handler;
        while (std::getline(file, line)) {
            std::istringstream columns(line);
            Command command;
            if (columns >> command.id >> handler >> command.request >> command.reply) read.push_back(command);
        }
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
        for (const FileDescriptorProto& file : files.file()) made->BuildFile(file);
        return made;
    }();
    return *pool;
}

std::unique_ptr<Message> make(const std::string& name) {
    static auto factory = new DynamicMessageFactory;
    const Descriptor* type = schema().FindMessageTypeByName(name);
    if (!type) throw std::runtime_error("no message " + name);
    return std::unique_ptr<Message>(factory->GetPrototype(type)->New());
}

struct FirstFault : io::ErrorCollector {
    std::string text;
    void AddError(int, int, const std::string& fault) override {
        if (text.empty()) text = fault;
    }
};

}  // namespace

const Command* commandOf(int id) {
    for (const Command& command : commands()) {
        if (command.id == id) return &command;
    }
    return nullptr;
}

const Command* commandOf(std::string_view message) {
    for (const Command& command : commands()) {
        if (message != "-" && (command.request == message || command.reply == message)) return &command;
    }
    return nullptr;
}

std::string fromText(const std::string& name, const std::string& text) {
    auto message = make(name);
    FirstFault fault;
    TextFormat::Parser parser;
    parser.RecordErrorsTo(&fault);
    if (!parser.ParseFromString(text, message.get())) throw std::runtime_error(fault.text);
    return message->SerializeAsString();
}

std::string toText(const std::string& name, std::string_view body) {
    auto message = make(name);
    if (!message->ParseFromArray(body.data(), static_cast<int>(body.size()))) return "damaged";
    TextFormat::Printer printer;
    printer.SetSingleLineMode(true);
    printer.SetUseUtf8StringEscaping(true);
    std::string text;
    printer.PrintToString(*message, &text);
    if (!text.empty()) text.pop_back();  // a blank
    return text;
}

std::string refusal(const std::string& message, const std::string& status) {
    return fromText(message, "status: " + status);
}

}  // namespace server
