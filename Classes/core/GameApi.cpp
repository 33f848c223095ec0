/*
 * Gathers helpers that screens share: sending requests, wording texts, filtering words and
 * dressing up widgets. A request passes from message to type name, from there to a command number
 * through the command table, and then as encoded bytes to MessageUtil. Texts are looked up by id
 * and filled with their arguments before they reach a label or the tip stack. The functions keep
 * no state of their own and lean on the tables of CLoadXml and on GamePlayer.
 */
#include "core/GameApi.h"

#include <google/protobuf/message_lite.h>

#include <algorithm>

#include "core/CommonTipLayer.h"
#include "core/GamePlayer.h"
#include "core/net/MessageUtil.h"
#include "core/NewDateAndTimeUtil.h"
#include "core/Quality.h"
#include "data/CLoadXml.h"
#include "data/TextRows.h"
#include "engine/audio/Audio.h"
#include "engine/base/Log.h"
#include "engine/ui/EditBox.h"
#include "ProtocolMsg/Codec.h"
#include "vo/KqVRole.pb.h"

using namespace engine;

// ---- Requests

void GameApi::SendMsg(const google::protobuf::MessageLite& request) {
    SendMsg(request.GetTypeName(), &request);
}

void GameApi::SendMsg(std::string_view request, const google::protobuf::MessageLite* message) {
    // The table translates names into numbers, so a request without a row is logged and not sent.
    const MSG_CMD* row = CLoadXml::GetXml()->GetMsgCmdByReq(std::string(request));
    if (!row) {
        LOG_ERROR("cmd table50.xml error. no %s", std::string(request).c_str());
        return;
    }
    SendMsg(row->data1, message);
}

void GameApi::SendMsg(int command, const google::protobuf::MessageLite* message) {
    // Without a message the command still goes out, with an empty body.
    std::string body = message ? encode(*message) : "";
    MessageUtil::getInstance()->send(static_cast<short>(command), body);
    // Spares the table lookup when the line wouldn't be written.
    if (!log::enabled(log::Level::info)) return;
    const MSG_CMD* row = CLoadXml::GetXml()->GetMsgCmdById(command);
    LOG_INFO("<<SEND CMDID=%d, roleID=%d, cmdName=%s, reqName=%s", command,
             GamePlayer::GetPlayer()->GetRole()->id(), row ? row->data2.c_str() : "",
             row ? row->data4.c_str() : "");
}

bool GameApi::awaitsReply(std::string_view request) {
    const MSG_CMD* row = CLoadXml::GetXml()->GetMsgCmdByReq(std::string(request));
    // A name that the table doesn't know gives false, as nothing can have been sent under it.
    return row && MessageUtil::getInstance()->awaits(row->data1);
}

// ---- Texts

std::string GameApi::wording(int textId) {
    const TEXT_DATA* row = CLoadXml::GetXml()->GetTextData(textId);
    // A missing row yields an empty text, which SendError then drops, so the player sees no blank
    // line.
    if (!row) LOG_WARNING("There is no text %d", textId);
    return row ? row->data3 : "";
}

std::string GameApi::fill(std::string_view text, std::initializer_list<FormatArgument> arguments) {
    std::vector<FormatArgument> given;
    // Dropping empty texts moves the later arguments up: from ("", "Anna") only "Anna" is left,
    // and it fills the first mark.
    std::copy_if(arguments.begin(), arguments.end(), std::back_inserter(given),
                 [](const FormatArgument& argument) { return !argument.isEmptyText(); });
    // With nothing to insert the text skips format() and keeps its marks as they are.
    return given.empty() ? std::string(text) : format(text, given.data(), given.size());
}

void GameApi::SendError(std::string_view text) {
    if (text.empty()) return;
    auto tips = findScreen<CommonTipLayer>();
    // A tip layer left in another scene wouldn't be seen, so a new one is made in the running
    // scene.
    tips && tips->standsInRunningScene() ? tips->AddTextString(text) : CommonTipLayer::create(text);
}

std::string GameApi::CheckDirtyWordForString(std::string_view text) {
    std::string masked(text);
    // Words are numbered from 1 without gaps; the first number without a row ends the loop.
    for (int number = 1; const DIRTY_WORD* word = CLoadXml::GetXml()->GetDirtyWord(number); ++number) {
        // Each pass works on the result of the one before, and a whole word becomes a single star,
        // whatever its length.
        masked = replace_all(masked, word->data2, "*");
    }
    return masked;
}

bool GameApi::CheckDirtyWordForBool(std::string_view text) {
    for (int number = 1; const DIRTY_WORD* word = CLoadXml::GetXml()->GetDirtyWord(number); ++number) {
        // An empty word would be found in every text and forbid them all.
        if (!word->data2.empty() && text.find(word->data2) != text.npos) return true;
    }
    return false;
}

std::string GameApi::GetServerTime() { return NewDateAndTimeUtil::formatTime(GamePlayer::GameTime()); }

std::string itostr(int value) { return std::to_string(value); }

float percentOf(int part, int whole, float ofNothing) {
    // Keeps the division from a zero or negative whole; the caller chooses what that case shows.
    if (whole <= 0) return ofNothing;
    // 30 of 120 gives 25, while 150 of 100 is cut to 100 and a negative part to 0.
    return std::clamp(100.f * static_cast<float>(part) / static_cast<float>(whole), 0.f, 100.f);
}

std::string oneLine(std::string_view text) {
    std::string line(text);
    std::ranges::replace_if(
        line, [](unsigned char c) { return c < ' ' || c == 0x7F; }, ' ');
    return line;
}

std::string replace_all(std::string_view text, std::string_view search, std::string_view replacement) {
    std::string result;
    size_t from = 0;
    // An empty search text would match at every position without moving on, so the text is
    // returned unchanged.
    if (!search.empty()) {
        // The search goes on behind the match and never looks into replacements: "aaa" with "aa"
        // replaced by "*" becomes "*a".
        for (size_t found; (found = text.find(search, from)) != text.npos; from = found + search.size()) {
            result.append(text, from, found - from).append(replacement);
        }
    }
    return result.append(text, from);
}

// ---- Screens

EditBox* GameApi::SetLoginUI(Widget* picture, KeyboardKind keyboard, int kind) {
    // Ordered by kind, which counts from 1: kind 3 takes entry 2, text 766.
    static constexpr int placeholders[] = {701, 702, 766, 703, 868, 1071, 1072, 1073, 1074, 867};
    auto box = EditBox::create(picture->size(), "ui/NewVersionLogin/Common/beijing01.png");
    box->setBorders({12, 12, 12, 12});
    box->setKind(keyboard);
    TextStyle style = box->textStyle();
    style.font = "微软雅黑";
    style.size = 30;
    style.color = inkColor;
    box->setTextStyle(style);
    box->setPlaceholderColor(placeholderColor);
    // Other kinds are valid too and keep the box's own placeholder and limit.
    if (kind >= 1 && kind <= 10) {
        box->setPlaceholder(wording(placeholders[kind - 1]));
        box->setLimit(30);
    }
    // "ImageView_Name" gives "EditBox_Name", so the box can be told from its picture by name.
    box->setName(replace_all(picture->name(), "ImageView_", "EditBox_"));
    // On the picture, so that it opens, moves and fades with it.
    box->setPosition(picture->size().width / 2, picture->size().height / 2);
    picture->addChild(box);
    return box;
}

void GameApi::setShadowLabelText(Widget* label, std::string_view text) {
    if (auto own = dynamic_cast<HasText*>(label)) own->setText(text);
    for (const char* copy : {"Label_1", "Label_2", "Label_3", "Label_4"}) {
        // Copies that don't exist are skipped, and a null label makes the whole call do nothing.
        if (auto other = label ? dynamic_cast<HasText*>(label->child(copy)) : nullptr) other->setText(text);
    }
}

void GameApi::playEffect(Sound sound) {
    // Indexed by the value of Sound, so the order must follow that enum.
    static constexpr const char* sounds[] = {"sounds/OpenSound.mp3", "sounds/CloseSound.mp3",
                                             "sounds/MouseClick.mp3", "sounds/rewardsound.mp3"};
    if (GamePlayer::GetPlayer()->m_bSoundOn) audio::playEffect(sounds[static_cast<int>(sound)]);
}
