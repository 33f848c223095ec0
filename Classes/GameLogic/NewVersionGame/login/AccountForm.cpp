#include "GameLogic/NewVersionGame/login/AccountForm.h"

#include "core/GameApi.h"
#include "GameLogic/NewVersionGame/login/FianalLoginScene.h"

using namespace engine;

EditBox* AccountForm::addField(std::string_view picture, KeyboardKind keyboard, int kind) {
    return GameApi::SetLoginUI(widget(picture), keyboard, kind);
}

void AccountForm::ask(std::string_view path, const web::Fields& fields, int notJsonText,
                      std::function<void(const WebReply&)> answered) {
    wait(true);
    web::ask(path, fields, notJsonText,
             {this,
              [this, answered = std::move(answered)](const WebReply& reply) {
                  wait(false);
                  answered(reply);
              }},
             {this, [this] { wait(false); }});
}

void AccountForm::wait(bool waiting) {
    ui()->setTouchOn(!waiting);
    if (auto scene = FianalLoginScene::getInstance()) scene->ShowLoading(waiting);
}
