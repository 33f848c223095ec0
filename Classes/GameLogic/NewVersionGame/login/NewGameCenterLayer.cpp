#include "login/NewGameCenterLayer.h"

#include "core/GameApi.h"
#include "core/GamePlayer.h"
#include "core/widgets/Line.h"
#include "login/FianalLoginScene.h"

using namespace engine;

NewGameCenterLayer::NewGameCenterLayer() : LoginStep("NewGameCenterLayer") {
    load("ui/NewVersionLogin/NewGameCenterLayer.json", Margins::covered, 2);
    constexpr float nameRoom = 340;
    setShadowLine(widget("Label_Name"), GamePlayer::GetPlayer()->m_strAccount, nameRoom);
    onClick("Button_Close", &NewGameCenterLayer::OnClose);
    open("Button_Bind", &FianalLoginScene::AddGameCenterBind);
    open("Button_Data", &FianalLoginScene::AddGameCenterData);
    open("Button_Password", &FianalLoginScene::AddGameCenterPwd);
    layOutFor(GamePlayer::GetPlayer()->m_iIdentity);
    popUp();
}

void NewGameCenterLayer::layOutFor(int identity) {
    Widget *bind = widget("Button_Bind"), *data = widget("Button_Data"),
           *password = widget("Button_Password");
    if (!bind || !data || !password || identity < 0 || identity > 2) return;
    enum { guest, bound, complete };
    setVisible("ImageView_Vistor", identity == guest);
    bind->setEnabled(identity == guest);
    data->setEnabled(identity == bound);
    password->setEnabled(identity != guest);
    // One button alone stands in the middle.
    Vec2 middle = data->position() + Vec2{0, 50};
    if (identity == guest) bind->setPosition(middle);
    if (identity == complete) password->setPosition(middle);
    if (identity == bound) {
        data->setPosition(data->position().x, 400);
        password->setPosition(password->position().x, 250);
    }
}

void NewGameCenterLayer::open(const char* button, Next form) {
    onClick(button, [this, form](Widget*) {
        GameApi::playEffect(Sound::click);
        goOn(form);
    });
}

void NewGameCenterLayer::OnClose() {
    GameApi::playEffect(Sound::closing);
    goOn(&FianalLoginScene::AddEnterLayer);
}
