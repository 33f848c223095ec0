/*
 * Pops up two cards that compare a general before and after a rise. Both public calls take the old
 * and the new general from their reply and hand them to one common method, which fills the cards,
 * writes the gains and starts the effects; they differ in the number of the celebration that is
 * played. That method can run again on an open screen: signs still in motion are left to finish,
 * and an earlier celebration is replaced.
 */
#include "generals/roster/NewGeneralSmritiLayerEx.h"

#include <algorithm>

#include "core/GameApi.h"
#include "data/CLoadXml.h"
#include "data/GeneralRows.h"
#include "engine/anim/Figure.h"
#include "engine/base/Log.h"
#include "engine/scene/Action.h"
#include "generals/GeneralPictures.h"
#include "generals/recruit/RecruitCards.h"
#include "generals/roster/GeneralFigures.h"
#include "msg/kqMRecruitSoulCmd.pb.h"
#include "msg/KqMUpAdvanceLv.pb.h"
#include "vo/KqVGenInfo.pb.h"

using namespace engine;

namespace {

constexpr const char* celebrationName = "celebration";

void ShowOneGen(const VGenInfo& general, Widget* card) {
    const GEN_ID_CONFIG* config = CLoadXml::GetXml()->GetGenIDConfig(general.genid());
    if (config) showName(card, *config, general.quality());
    setPicture(card, "ImageView_Head", headPicture(general.genid()));
    setText(card, "Label_Quality", itostr(general.quality()));
    setText(card, "LabelAtlas_Level", itostr(general.level()));
    setText(card, "Label_ATK", itostr(general.attack()));
    setText(card, "Label_DEF", itostr(general.defend()));
    setText(card, "Label_SOL", itostr(general.soldiernum()));
    setText(card, "Label_SPD", itostr(general.speed()));
    for (int star = 1; star <= topRank; ++star) {
        // Sets each star either way, so a card used again loses the stars of the general before:
        // rank 3 shows 1 to 3 and hides 4 and 5.
        setVisible(card, "ImageView_jie" + itostr(star), star <= general.generaladvance());
    }
}

// Struck onto the sheet, one after the other.
void strike(Widget* sign, float after) {
    // A second run on top of the first would have both pulling at scale and opacity.
    if (!sign || sign->hasActions()) return;
    sign->setScale(2);
    // Stays unseen at double size through the delay, then fades in while it shrinks to its normal
    // size.
    sign->setOpacity(0);
    sign->run(sequence({delay(after), together({fadeIn(0.08f), easeSineIn(scaleTo(0.14f, 1))})}));
}

}  // namespace

NewGeneralSmritiLayerEx::NewGeneralSmritiLayerEx() : Screen("NewGeneralSmritiLayerEx") {
    // Has to be loaded before the first show, which creates the figure "wjtc" from it.
    useAnimations("Ani/Effect2/AdvanceEffect/wjtc.ExportJson");
    load("ui/NewVersionUI/NewGeneralSmritiLayer_2.json");
    onClick("Button_Close", &NewGeneralSmritiLayerEx::OnClose);
    popUp();
}

void NewGeneralSmritiLayerEx::ShowGen(const RespRecruitSoulMsg& reply) {
    show(reply.voldgen(), reply.vnewgen(), 0);
}

void NewGeneralSmritiLayerEx::ShowGenAdvance(const RespUpAcvanceLvMsg& reply) {
    show(reply.oldvgeninfo(), reply.newvgeninfo(), 1);
}

void NewGeneralSmritiLayerEx::show(const VGenInfo& before, const VGenInfo& after, int celebration) {
    ShowOneGen(before, widget("ImageView_Left"));
    ShowOneGen(after, widget("ImageView_Right"));
    const auto gain = [](int more) { return "(+" + itostr(more) + ")"; };
    setText("Label_Att", gain(after.attack() - before.attack()));
    setText("Label_Def", gain(after.defend() - before.defend()));
    setText("Label_BingLi", gain(after.soldiernum() - before.soldiernum()));

    // The general comes back as who he is now: the piece, what he has reached, what he has gained.
    Widget* risen = widget("ImageView_Right");
    const Widget* head = engine::widget(risen, "ImageView_Head");
    // The head's actions serve as the mark of an earlier showing, so the halo is not set turning
    // twice. The test belongs before arrive, which is handed the same head.
    if (head && !head->hasActions()) turnHalo(engine::widget(risen, "ImageView_Halo"), after.quality());
    arrive(risen, "ImageView_Head", "ImageView_Halo");
    // A higher quality takes the stroke for itself; otherwise it falls on the newest star. The
    // clamp keeps the name within the five stars: rank 0 gives star 1, rank 7 gives star 5.
    const bool higherGrade = after.quality() > before.quality();
    strike(engine::widget(
               risen, higherGrade ? "Panel_Grade"
                                  : "ImageView_jie" + itostr(std::clamp(after.generaladvance(), 1, topRank))),
           0.6f);
    // The gains follow the 0.6 seconds of the grade or star, 0.15 seconds apart.
    for (auto [gained, when] : {std::pair("Label_Att", 0.8f), {"Label_Def", 0.95f}, {"Label_BingLi", 1.1f}}) {
        strike(widget(gained), when);
    }

    Widget* place = widget("ImageView_504");
    if (!place) return;
    // Two titles would otherwise lie on top of each other after a second call.
    if (Node* earlier = place->child(celebrationName)) earlier->removeFromParent();
    auto title = Figure::create("wjtc");
    title->setName(celebrationName);
    title->play(celebration, Loop::once);
    place->addChild(title);
}

void NewGeneralSmritiLayerEx::OnClose() {
    LOG_DEBUG("NewGeneralSmritiLayerEx::OnClose");
    dismiss();
}
