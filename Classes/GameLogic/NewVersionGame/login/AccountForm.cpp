#include "login/AccountForm.h"

#include "core/ComLoadingLayer.h"
#include "core/GameApi.h"

using namespace engine;

namespace {
constexpr int platformRequest = -1;  // no command of the game server
}

void AccountForm::ask(std::string_view path, const web::Fields& fields, int notJsonText,
                      std::function<void(const WebReply&)> answered) {
    ComLoadingLayer::ReqNetworking(platformRequest);
    web::ask(path, fields, notJsonText,
             {this,
              [answered = std::move(answered)](const WebReply& reply) {
                  ComLoadingLayer::RespNetworking(platformRequest);
                  answered(reply);
              }},
             {this, [] { ComLoadingLayer::RespNetworking(platformRequest); }});
}

void AccountForm::closed() {
    ComLoadingLayer::RespNetworking(platformRequest);
    LoginStep::closed();
}
