/*
 * Lets one general thank the elder: each of two buttons sends a request that carries his id, and
 * the handlers for the replies call back into the popup. When wine is lacking they open an offer
 * to buy it, whose button sends a third request. On success they have the popup announce the
 * experience before they remove it.
 */
#include "generals/NewMentoringLayer.h"

#include "core/GameApi.h"
#include "data/ActivityRows.h"
#include "data/CLoadXml.h"
#include "data/GeneralRows.h"
#include "generals/GeneralManager.h"
#include "generals/roster/GeneralFigures.h"
#include "msg/KqMRandomEvent.pb.h"
#include "vo/KqVSimpleGen.pb.h"

using namespace engine;

Ref<NewMentoringLayer> NewMentoringLayer::create(int genId) {
    // The constructor reads the general's quality without a check, so a general who is not there
    // must be turned away here.
    if (!GeneralManager::getInstance()->GetSimpleGen(genId)) return {};
    return make<NewMentoringLayer>(genId);
}

NewMentoringLayer::NewMentoringLayer(int genId) : Screen("NewMentoringLayer", Covers::all), general_(genId) {
    load("ui/NewVersionUI/NewMentoringLayer.json");
    onClick("Button_One", [this](Widget*) { send("ReqThanksElderMsg"); });
    onClick("Button_Two", [this](Widget*) { send("ReqThanksForWineMsg"); });
    const VSimpleGen* general = GeneralManager::getInstance()->GetSimpleGen(genId);
    if (const GEN_ID_CONFIG* row = CLoadXml::GetXml()->GetGenIDConfig(genId)) {
        showName(root(), *row, general->quality());
    }
    GameApi::setShadowLabelText(widget("Label_Number"), itostr(lesson()));
    popUp();
}

void NewMentoringLayer::addView() {
    Widget* offer = load("ui/NewVersionUI/NewMentoringPopBox.json", Margins::covered, 5);
    Node* layer = offer->parent();
    if (Widget* cancel = engine::widget(offer, "Button_Cancel")) {
        // Removes the parent that load() gave the offer, so only the offer goes and the popup
        // beneath stays.
        cancel->onClick(this, [layer](Widget*) { layer->removeFromParent(); });
    }
    if (Widget* buy = engine::widget(offer, "Button_Determine")) {
        buy->onClick(this, [this](Widget*) { send("ReqThanksBuyWineMsg"); });
    }
}

// With a lesson of 500 and lessons at 2, the message names 1000.
void NewMentoringLayer::getBox(int lessons) const {
    constexpr int hasLearnt = 762;
    const GEN_ID_CONFIG* general = CLoadXml::GetXml()->GetGenIDConfig(general_);
    GameApi::SendError(hasLearnt, general ? general->data2 : "", lessons * lesson());
}

// Read afresh from the general's present level, so the result changes once the manager holds him
// at a new level.
int NewMentoringLayer::lesson() const {
    const VSimpleGen* general = GeneralManager::getInstance()->GetSimpleGen(general_);
    const MENTORING_DATE* row = general ? CLoadXml::GetXml()->GetMentoring(general->level()) : nullptr;
    return row ? row->data2 : 0;
}

void NewMentoringLayer::send(const char* name) const {
    // The three requests are one and the same but for their names.
    ReqThanksElderMsg request;
    request.set_genid(general_);
    GameApi::SendMsg(name, &request);
}
