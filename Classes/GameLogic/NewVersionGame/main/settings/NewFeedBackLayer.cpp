/*
 * Builds two text fields over frames of the layout and sends what they hold as one message. A
 * frame that is missing leaves its field null, which the other methods check. Sending neither
 * closes the screen nor clears the text; clearTextField does the latter, and onClose lets the
 * settings show again.
 */
#include "main/settings/NewFeedBackLayer.h"

#include "core/GameApi.h"
#include "core/GamePlayer.h"
#include "core/text/CursorTextField.h"
#include "main/settings/NewSettingLayer.h"
#include "msg/kqMBugFeedback.pb.h"

using namespace engine;

NewFeedBackLayer::NewFeedBackLayer() : Screen("NewFeedBackLayer") {
    load("ui/NewVersionUI/NewFeedBackBoardLayer_1.json", Margins::open);
    content_ = addField("ImageView_Input_Bg", 637, 200);
    contact_ = addField("ImageView_Input_Bg2", 825, 45);
    onClick("Button_Close", &NewFeedBackLayer::onClose);
    onClick("Button_Send", &NewFeedBackLayer::onSend);
}

CursorTextField* NewFeedBackLayer::addField(const char* background, int placeholderText, int maximum) {
    Widget* frame = widget(background);
    if (!frame) return nullptr;
    // The field is 50 narrower than its frame: 550 in a frame of 600.
    const Size box{frame->size().width - 50, frame->size().height};
    auto field = CursorTextField::initCursorTextField(GameApi::GetString(placeholderText), "Arial", 21, box,
                                                      true, maximum);
    field->countCharacters();
    field->setName(replace_all(background, "ImageView_", "TextField_"));
    field->setPosition(frame->size().width / 2, frame->size().height / 2);
    frame->addChild(field);
    return field;
}

void NewFeedBackLayer::clearTextField() {
    for (CursorTextField* field : {content_, contact_}) {
        if (field) field->clearText();
    }
}

void NewFeedBackLayer::onSend() {
    // The contact may stay empty, the message itself may not.
    if (!content_ || content_->getText().empty()) return;
    ReqBugFeedbackMsg request;
    // Both texts travel in one field, the contact first, with no separator.
    request.set_bufinfo((contact_ ? contact_->getText() : "") + content_->getText());
    GameApi::SendMsg(request);
}

void NewFeedBackLayer::onClose() {
    if (auto settings = findScreen<NewSettingLayer>()) settings->stepAside(false);
    removeFromParent();
}
