/*
 * Plays an entrance in which each part waits for those before it, then lets a tap close the
 * screen. BindAni starts all the actions at once and gives each a delay taken from one running
 * time. A timer at the end of that time turns on the touch, so a tap during the entrance does not
 * close it.
 */
#include "main/boxes/NewBoxAppearLayer.h"

#include "core/GameApi.h"
#include "core/GamePlayer.h"
#include "engine/scene/Action.h"
#include "engine/scene/Director.h"
#include "main/boxes/NewBoxLayer.h"

using namespace engine;

NewBoxAppearLayer::NewBoxAppearLayer() : Screen("NewBoxAppearLayer") {
    load("ui/NewVersionUI/NewBoxAppearLayer.json");
    BindAni();
}

void NewBoxAppearLayer::initBox(int count) {
    setText("Label_Num", itostr(count) + "/" + itostr(NewBoxLayer::boxes));
}

void NewBoxAppearLayer::BindAni() {
    constexpr float start = 0.2f, backgroundGrows = 0.3f, move = 0.5f, fade = 0.2f, turn = 0.5f;
    // With all pictures present: the background grows from 0.2 to 0.5, the girl comes until 1.0,
    // the box until 1.5, and six parts of 0.2 each end at 2.7.
    float at = start;
    if (Widget* background = widget("ImageView_Bg")) {
        background->setScale(0);
        background->run(sequence({delay(at), scaleTo(backgroundGrows, 1)}));
    }
    at += backgroundGrows;
    // From just beside the window, so that each is seen for the whole of its way.
    const auto comeIn = [&](const char* name, bool fromAbove) {
        Widget* picture = widget(name);
        if (!picture) return;
        const GamePlayer* player = GamePlayer::GetPlayer();
        const Vec2 place = picture->position();
        const float half = picture->worldBounds().width / 2;
        picture->setPosition(
            fromAbove ? Vec2{place.x, director::designSize().height + player->verticalMargin() + half}
                      : Vec2{-player->horizontalMargin() - half, place.y});
        picture->run(sequence({delay(at), engine::moveTo(move, place)}));
        // Not reached when the picture is missing, so what follows starts half a second earlier.
        at += move;
    };
    comeIn("ImageView_Girl", false);
    comeIn("ImageView_Box", true);
    if (Widget* light = widget("ImageView_Light")) {
        light->setOpacity(0);
        // A fade of no length: the light appears at once when its delay is over. The turning below
        // runs from the start, unseen until then.
        light->run(sequence({delay(at), fadeTo(0, 255)}));
        light->run(repeatForever(rotateBy(turn, 20)));
    }
    for (const char* name :
         {"ImageView_23", "ImageView_24", "ImageView_25", "ImageView_26", "Label_Num", "ImageView_Splash"}) {
        if (Widget* part = widget(name)) {
            part->setOpacity(0);
            part->run(sequence({delay(at), fadeIn(fade)}));
        }
        // Outside the check, so a missing part leaves a gap and the others keep their times.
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
