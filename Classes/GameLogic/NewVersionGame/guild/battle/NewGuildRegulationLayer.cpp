/*
 * Builds the page of rules from table rows, one wrapped label for each row and an empty panel
 * between sections. The page is laid out once at the end, and a scroll mark is then tied to it.
 */
#include "guild/battle/NewGuildRegulationLayer.h"

#include "core/Quality.h"
#include "core/widgets/ScrollMark.h"
#include "data/CLoadXml.h"
#include "data/TownRows.h"
#include "engine/ui/Label.h"
#include "engine/ui/Panel.h"
#include "engine/ui/ScrollView.h"

using namespace engine;

namespace {

Ref<Label> makeLine(const GuildBattleRegulation& row, float width) {
    enum { title = 1, text, largeText };
    TextStyle style{.size = 24, .color = inkColor, .width = width, .lineHeight = 36};
    // Kind 1 becomes vermilion, bold and 28 high, kind 2 ink at 24, and anything else ink at 28.
    if (row.data3 == title) style.color = vermilionColor;
    if (row.data3 != text) style.size = 28;
    if (row.data3 == title) style.bold = 0.8f;
    auto line = Label::create(row.data4);
    line->setStyle(style);
    return line;
}

}  // namespace

NewGuildRegulationLayer::NewGuildRegulationLayer()
    : GuildPopup("NewGuildRegulationLayer", "NewGuildBattleEntryLayer") {
    load("ui/NewVersionUI/NewGuildBattleLayer_Regulation.json");
    onClick("Button_Close", &NewGuildRegulationLayer::onBtnClose);
    initRegulation();
    popUp();
}

void NewGuildRegulationLayer::initRegulation() {
    constexpr float lineGap = 8, sectionGap = 20;
    auto page = widget<ScrollView>("ScrollView_Regulation");
    if (!page) return;
    int section = 0;
    for (const auto& [order, row] : CLoadXml::GetXml()->getGuildBattleRegulation()) {
        // A gap goes in where the section number changes: rows of sections 1, 1, 2 give line,
        // line, gap, line. The 0 means that no row has come yet, so the page does not open with a
        // gap.
        if (section != 0 && row.data2 != section) page->addChild(Panel::create({1, sectionGap}));
        section = row.data2;
        page->addChild(makeLine(row, page->size().width));
    }
    page->layOut(1, {0, lineGap});
    followScrolling(page, widget("ImageView_524_Copy0"));
}
