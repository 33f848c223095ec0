/*
 * Checks the generated message classes against two independent readings of the same schema. One
 * test builds each message dynamically from the descriptors that protoc prints, fills every field,
 * and expects the generated class to read and write exactly the same bytes. The other passes short
 * texts through protoc in both directions. Both look the classes up by name in a map made from the
 * EVERY_MESSAGE list.
 */
#include "EveryMessage.h"

#include <google/protobuf/descriptor.pb.h>
#include <google/protobuf/dynamic_message.h>
#include <gtest/gtest.h>

#include <map>
#include <memory>
#include <regex>

#include "Protoc.h"
#include "ProtocolMsg/Codec.h"

namespace pb = google::protobuf;

namespace {

// Gives every field a value of its own that takes all the bytes its type can need.
class Filler {
  public:
    // Calls set, which calls fill again for message fields, down to the innermost. There is no
    // limit on the depth, so the schema must not have a message that contains itself. Repeated
    // fields get three entries, enough to show a wrong order.
    void fill(pb::Message& message) {
        for (int i = 0; i < message.GetDescriptor()->field_count(); ++i) {
            const pb::FieldDescriptor* field = message.GetDescriptor()->field(i);
            for (int n = field->is_repeated() ? 3 : 1; n > 0; --n) set(message, field);
        }
    }

  private:
    void set(pb::Message& message, const pb::FieldDescriptor* field) {
        const pb::Reflection& to = *message.GetReflection();
        const bool more = field->is_repeated();
        // Counts on through all messages filled by one Filler, so neighbouring fields differ and a
        // mix-up of two of them shows in the bytes.
        ++count_;
        switch (field->cpp_type()) {
            case pb::FieldDescriptor::CPPTYPE_INT32: {
                // Every third value is negative, since a negative int32 takes ten bytes on the
                // wire: count 3 gives -3, count 4 gives 40028.
                const int32_t value = count_ % 3 == 0 ? -count_ : count_ * 10'007;
                more ? to.AddInt32(&message, field, value) : to.SetInt32(&message, field, value);
                break;
            }
            case pb::FieldDescriptor::CPPTYPE_INT64:
                // Even count 1 goes past 32 bits. Reflection refuses SetInt64 and SetBool on a
                // repeated field, so a schema with repeated ones would need the Add calls here.
                to.SetInt64(&message, field, count_ * 5'000'000'001);
                break;
            case pb::FieldDescriptor::CPPTYPE_BOOL: to.SetBool(&message, field, true); break;
            case pb::FieldDescriptor::CPPTYPE_STRING: {
                const std::string value = "三国 " + std::to_string(count_);
                more ? to.AddString(&message, field, value) : to.SetString(&message, field, value);
                break;
            }
            case pb::FieldDescriptor::CPPTYPE_ENUM: {
                const pb::EnumDescriptor& values = *field->enum_type();
                // Chosen by its place in the enumeration, not by its number, so it is a declared
                // value even where the numbers have gaps: count 7 with three values takes the one
                // at index 1.
                const pb::EnumValueDescriptor* value = values.value(count_ % values.value_count());
                more ? to.AddEnum(&message, field, value) : to.SetEnum(&message, field, value);
                break;
            }
            case pb::FieldDescriptor::CPPTYPE_MESSAGE:
                fill(more ? *to.AddMessage(&message, field) : *to.MutableMessage(&message, field));
                break;
            // FAIL() returns from the function it stands in, which works because set returns
            // nothing.
            default: FAIL() << field->full_name() << " has a type that the protocol doesn't use";
        }
    }

    int count_ = 0;
};

using Classes = std::map<std::string, std::unique_ptr<pb::MessageLite> (*)()>;

Classes everyClass() {
    Classes classes;
// Each lambda captures nothing and so converts to the plain function pointer that the map holds.
// The key is the name as written in the list, and must match the schema's name.
#define ENTRY(name) \
    classes[#name] = []() -> std::unique_ptr<pb::MessageLite> { return std::make_unique<name>(); };
    EVERY_MESSAGE(ENTRY)
#undef ENTRY
    return classes;
}

}  // namespace

// The schema as the library itself reads it, against the classes that the build generates from it.
TEST(EveryMessage, KeepsAllItsFields) {
    const Classes classes = everyClass();
    pb::FileDescriptorSet schema;
    // protoc puts imported files ahead of those that import them. BuildFile below relies on that,
    // since it finds dependencies only among the files already in the pool.
    ASSERT_TRUE(schema.ParseFromString(protoc("--include_imports -o /dev/stdout")));
    pb::DescriptorPool pool;
    // Messages made by the factory need it and the pool while they live. Declared in this order,
    // the factory goes before the pool, and the messages in the loop go before both.
    pb::DynamicMessageFactory factory;
    Filler filler;
    size_t seen = 0;
    for (const pb::FileDescriptorProto& source : schema.file()) {
        const pb::FileDescriptor* file = pool.BuildFile(source);
        ASSERT_TRUE(file);
        for (int i = 0; i < file->message_type_count(); ++i, ++seen) {
            const pb::Descriptor* type = file->message_type(i);
            SCOPED_TRACE(type->name());
            ASSERT_TRUE(classes.contains(type->name()));
            const std::unique_ptr<pb::Message> reference(factory.GetPrototype(type)->New());
            filler.fill(*reference);
            const std::string bytes = reference->SerializeAsString();
            const std::unique_ptr<pb::MessageLite> message = classes.at(type->name())();
            EXPECT_EQ(message->GetTypeName(), type->name());
            EXPECT_TRUE(decode(*message, bytes));
            // Equal bytes mean that the class also writes its fields in the same order and form,
            // not just that it could read them.
            EXPECT_EQ(encode(*message), bytes);
        }
    }
    // Every type of the schema was found in the map, so equal counts mean that the list names
    // nothing the schema lacks. Only top-level types are counted.
    EXPECT_EQ(seen, classes.size());
}

// A second opinion: the library's command-line tool writes the body, and reads what the generated class makes
// of it.
TEST(EveryMessage, AgreesWithTheCommandLineTool) {
    const struct {
        const char* name;
        const char* text;
    } cases[] = {
        {"RespDoGuideMsg", "status: FAILED_HAVE_DONE"},
        {"RespEnterGameMsg",
         "role { name: \"Zhao Yun\" } serverTime: 5000000000 activeRewardIds: 1 activeRewardIds: -1"},
        {"RespPushRandomEventMsg", "eventGeneral { generalId: 7 } eventGeneral { }"},
        {"ReqFinalHurdleBattleNewMsg",
         "hurdleId: 1001 vFightMsg { win: false enemyInfo { pos: EGeneralBattlePos_2 } }"},
        {"ReqRecruitGeneralMsg", "recruitType: RecruitType_GoldTenTimes"},
        {"RespItemSellMsg", "status: NOT_ENOUGH total: 300"},
        {"RespPushMailMsg", "mail { title: \"Hi\" attchType: EAttchType_Item }"},
        {"RespStoneRewardShowMsg", "stoneGetList { roleName: \"A\" } remainFreeCount: 0"},
        {"RespAthleticEnterMsg", "matchList { rank: 3 } rewardTime: \"21:00\" battleReportList { }"},
        {"RespGuildShopInfoMsg", "status: OPEN_SUCC vGuildShopItemList { isSelled: true }"},
        {"RespShowTaskMsg", "task { status: CAN_GET_STATUS } status: SUCC"},
        {"RespEnterExquisiteTowerMsg", "towerFloorList { vSimpleGenList { genId: 101 } } openedBoxList: 4"},
        {"RespKomingEnterMsg", "pianoStatus: CONT_PAINO curBattleId: -1"},
    };
    const Classes classes = everyClass();
    for (const auto& [name, text] : cases) {
        SCOPED_TRACE(name);
        const std::unique_ptr<pb::MessageLite> message = classes.at(name)();
        EXPECT_TRUE(decode(*message, protoc(std::string("--encode=") + name, text)));
        std::string read = protoc(std::string("--decode=") + name, encode(*message));
        // The tool prints a field per line with indentation. Each run of white space becomes one
        // space, so the last line break leaves the space that is added to the expected text:
        // "status: NOT_ENOUGH total: 300 ".
        read = std::regex_replace(read, std::regex("\\s+"), " ");
        EXPECT_EQ(read, text + std::string(" "));
    }
}
