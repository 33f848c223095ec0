/*
 * Fills the page once, on construction: the story of the general, then a row for each fate that
 * has a name, or a label in their place when he has no fates at all.
 */
#include "generals/roster/LifePage.h"

#include "data/CLoadXml.h"
#include "data/GeneralRows.h"
#include "engine/ui/ScrollView.h"

using namespace engine;

LifePage::LifePage(int generalId) : SidePage(life, "ui/NewVersionUI/FinalGeneralIntro3.json") {
    const CLoadXml* tables = CLoadXml::GetXml();
    if (const GEN_ID_CONFIG* general = tables->GetGenIDConfig(generalId)) {
        setText(root(), "Label_GenIntroText2", general->data7);
    }
    const GenLuck* fates = tables->getGenLuckInfoById(generalId);
    engine::setVisible(root(), "Label_noFate", !fates);
    auto list = dynamic_cast<ScrollView*>(widget(root(), "ScrollView_genLuckList"));
    if (!fates || !list) return;
    for (size_t i = 0; i < fates->names.size(); ++i) {
        // A name of "0" or nothing marks an unused place. It is skipped by index, because names
        // and descriptions belong together by position.
        if (fates->names[i] == "0" || fates->names[i].empty()) continue;
        Ref<Widget> row = layouts::load("ui/NewVersionUI/FinalGeneraLuckItem.json");
        if (!row) return;
        setText(row, "Label_infoTxt", fates->names[i]);
        setText(row, "Label_desInfo", fates->descriptions[i]);
        list->addChild(row);
    }
    list->layOut();
}
