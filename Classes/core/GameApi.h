#pragma once
#include <initializer_list>
#include <string>
#include <string_view>

#include "core/CommonAction.h"
#include "engine/base/Format.h"
#include "engine/ui/Keyboard.h"

namespace engine {
class EditBox;
class Widget;
}  // namespace engine
namespace google::protobuf {
class MessageLite;
}

enum GuidePromtType : int;

// The sounds that every screen makes.
enum class Sound { opening, closing, click, prize };

// What screens and handlers of every feature need.
class GameApi {
  public:
    // ---- Requests. Names are those in the table of commands.
    static void SendMsg(const google::protobuf::MessageLite& request);  // by the name of its type
    static void SendMsg(std::string_view request, const google::protobuf::MessageLite* message = nullptr);
    static void SendMsg(int command, const google::protobuf::MessageLite* message = nullptr);
    static bool awaitsReply(std::string_view request);

    // ---- Texts. Empty arguments count for nothing: the next one takes their mark.
    template <class... Arguments>
    static std::string GetString(int textId, const Arguments&... arguments) {
        return fill(wording(textId), {engine::FormatArgument(arguments)...});
    }
    template <class... Arguments>
    static std::string GetString(std::string_view text, const Arguments&... arguments) {
        return fill(text, {engine::FormatArgument(arguments)...});
    }
    // A line in the tip stack: a wording of the text table, or a finished text.
    template <class... Arguments>
    static void SendError(int textId, const Arguments&... arguments) {
        SendError(GetString(textId, arguments...));
    }
    static void SendError(std::string_view text);

    static std::string CheckDirtyWordForString(std::string_view text);  // a star for each forbidden word
    static bool CheckDirtyWordForBool(std::string_view text);
    static std::string GetServerTime();  // "%H:%M:%S" of the game time; any thread

    // ---- Screens
    static void showWinAction(engine::Node* node, int style) { CommonAction::showWinAction(node, style); }
    static void closeWinAction(engine::Node* node, int style, std::function<void(engine::Node*)> done = {}) {
        CommonAction::closeWinAction(node, style, std::move(done));
    }
    static void littleTipAction(engine::Node* node, int style) { CommonAction::littleTipAction(node, style); }
    // A field to type into that covers the picture. Kinds 1 to 10 bring a placeholder and a limit of 30
    // characters.
    static engine::EditBox* SetLoginUI(engine::Widget* picture, engine::KeyboardKind keyboard, int kind);
    // The label and its outline copies "Label_1" to "Label_4".
    static void setShadowLabelText(engine::Widget* label, std::string_view text);
    static void playEffect(Sound sound);  // silent when the player wants it so

    static bool isBattleUnderWay();                    // or the way to it, or back
    static void ReplaceNewBattleScene(bool athletic);  // to the battle that FlightMSG describes

    // ---- The newbie guide
    static bool IsTheNewGuide();  // some step is due
    static bool IsTheNewGuide(const char* key);
    static void TryDoGuide(const char* key, bool inBattle);
    static void removeGuide();  // the step that shows is done
    static bool tryShowGuidePromt(GuidePromtType type);
    static void showGuidePromt(GuidePromtType type);

  private:
    static std::string wording(int textId);
    static std::string fill(std::string_view text, std::initializer_list<engine::FormatArgument> arguments);
};

std::string itostr(int value);
float percentOf(int part, int whole, float ofNothing = 100);  // 0 to 100
std::string oneLine(std::string_view text);  // of what others wrote: line breaks and the like are spaces
std::string replace_all(std::string_view text, std::string_view search, std::string_view replacement);
