#include "GameLogic/NewVersionGame/main/boxes/NewBoxAppearLayer.h"

#include "core/GameApi.h"
#include "engine/scene/Action.h"
#include "engine/scene/Director.h"
#include "GameLogic/NewVersionGame/main/boxes/NewBoxLayer.h"

using namespace engine;

NewBoxAppearLayer::NewBoxAppearLayer() : Screen("NewBoxAppearLayer", {.mainStaysTouchable = false}) {
    load("ui/NewVersionUI/NewBoxAppearLayer.json");
    BindAni();
}

void NewBoxAppearLayer::initBox(int count) {
    setText("Label_Num", itostr(count) + "/" + itostr(NewBoxLayer::boxes));
}

void NewBoxAppearLayer::BindAni() {
    constexpr float start = 0.2f, backgroundGrows = 0.3f, move = 0.5f, fade = 0.2f, turn = 0.5f;
    float at = start;
    if (Widget* background = widget("ImageView_Bg")) {
        background->setScale(0);
        background->run(sequence({delay(at), scaleTo(backgroundGrows, 1)}));
    }
    at += backgroundGrows;
    const auto comeFrom = [&](const char* name, Vec2 outside) {
        Widget* picture = widget(name);
        if (!picture) return;
        const Vec2 place = picture->position();
        picture->setPosition(place + outside);
        picture->run(sequence({delay(at), engine::moveTo(move, place)}));
        at += move;
    };
    comeFrom("ImageView_Girl", {-director::windowSize().width, 0});
    comeFrom("ImageView_Box", {0, director::windowSize().height});
    if (Widget* light = widget("ImageView_Light")) {
        light->setOpacity(0);
        light->run(sequence({delay(at), fadeTo(0, 255)}));
        light->run(repeatForever(rotateBy(turn, 20)));
    }
    for (const char* name :
         {"ImageView_23", "ImageView_24", "ImageView_25", "ImageView_26", "Label_Num", "ImageView_Splash"}) {
        if (Widget* part = widget(name)) {
            part->setOpacity(0);
            part->run(sequence({delay(at), fadeIn(fade)}));
        }
        at += fade;
    }
    after("ready", at, [this] {
        if (Widget* splash = widget("ImageView_Splash")) {
            splash->run(repeatForever(sequence({fadeOut(0.5f), fadeIn(0.5f)})));
        }
        root()->setTouchEnabled(true);
        root()->onClick(this, &NewBoxAppearLayer::close);
    });
}
