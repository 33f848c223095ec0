/*
 * Offers three kinds of worship and lists who worshipped lately. A button sends its kind, and the
 * handler of the reply switches the buttons off and calls askForWorships. The answer to that comes
 * back through showWorships, where each record is filled from the data table and set in one row.
 */
#include "guild/offerings/NewGuildSacrificeLayer.h"

#include "core/GameApi.h"
#include "core/widgets/Line.h"
#include "core/widgets/RowList.h"
#include "data/ActivityRows.h"
#include "data/CLoadXml.h"
#include "engine/base/Log.h"
#include "engine/ui/Layout.h"

using namespace engine;

namespace {

constexpr int kinds = 3;

// Each kind has a label with a colour of its own inside "Label_Class"; one of them shows.
void showKind(Widget* row, int kind) {
    // Kind 2 takes text 687 and "Label_5". A kind outside 1 to 3 gets an empty name, and all the
    // coloured labels are hidden.
    constexpr int firstKind = 686, firstLabel = 4;
    const std::string name =
        kind >= 1 && kind <= kinds ? GameApi::GetString(firstKind + kind - 1) : std::string();
    setText(row, "Label_Class", name);
    for (int each = 1; each <= kinds; ++each) {
        const std::string label = "Label_" + itostr(firstLabel + each - 1);
        setVisible(row, label, each == kind);
        if (each == kind) setText(row, label, name);
    }
}

// "NAME has made KIND: N points".
void fillRecord(Widget* row, const RoleGuildWorship& worship) {
    const int kind = worship.recentlv();
    const auto& kindsOfWorship = CLoadXml::GetXml()->GetSacTable();
    // A kind the table doesn't know leaves the points empty and the rest of the row intact.
    const auto worth = kindsOfWorship.find(kind);
    setLine(row, "Label_Name", worship.name());
    showKind(row, kind);
    // The label's own text is the pattern for the points, so it is read before it is overwritten,
    // and the row must still hold the layout's text.
    setText(row, "Label_Point",
            worth == kindsOfWorship.end()
                ? ""
                : GameApi::GetString(text(row, "Label_Point"), itostr(worth->second.data6)));
    // Comes last, once the texts that share the row are final.
    setInRow(row, {"Label_Name", "Label_Use", "Label_Class", "Label_Point"});
}

}  // namespace

NewGuildSacrificeLayer::NewGuildSacrificeLayer()
    : GuildPopup("NewGuildSacrificeLayer", "NewGuildEntryInfoLayer"),
      list_(load("ui/NewVersionUI/NewGuildLayer_Sacrifice.json"), "ScrollView_Sacrifice",
            "ui/NewVersionUI/NewGuildLayer_Sacrifice_Record.json") {
    for (int kind = 1; kind <= kinds; ++kind) {
        // The kind is captured by value, so each button keeps its own number after the loop.
        onClick("Button_Sacrifice" + itostr(kind), [this, kind](Widget*) { onBtnSac(kind); });
    }
    onClick("Button_close", &NewGuildSacrificeLayer::onBtnClose);
    popUp();
}

void NewGuildSacrificeLayer::onBtnSac(int kind) {
    GameApi::playEffect(Sound::click);
    LOG_DEBUG("%d", kind);
    ReqRoleGuildWorshipMsg request;
    request.set_worshiplv(kind);
    GameApi::SendMsg(request);
}

void NewGuildSacrificeLayer::showWorships(
    const google::protobuf::RepeatedPtrField<RoleGuildWorship>& worships) {
    setVisible("Label_NoWorships", worships.empty());
    // The records are copied into the function, since the reply they belong to may be gone when a
    // row is filled.
    list_.show(worships.size(), [worships](Widget* row, int number) { fillRecord(row, worships[number]); });
}

void NewGuildSacrificeLayer::setSacBtnEnable(bool enabled) {
    // All kinds go on or off together, as one worship uses up the chance for each of them.
    for (int kind = 1; kind <= kinds; ++kind) setUsable(root(), "Button_Sacrifice" + itostr(kind), enabled);
}

void NewGuildSacrificeLayer::reconnected() { askForWorships(); }

// Asks for the latest 10 records. The reply opens the worship screen if it isn't there, so call
// this only while it is open or wanted.
void askForWorships() {
    ReqGuildWorshipListRecentMsg request;
    request.set_count(10);
    GameApi::SendMsg(request);
}
