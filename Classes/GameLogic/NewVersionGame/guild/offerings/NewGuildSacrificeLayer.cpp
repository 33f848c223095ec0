#include "GameLogic/NewVersionGame/guild/offerings/NewGuildSacrificeLayer.h"

#include "core/widgets/RowList.h"
#include "data/ActivityRows.h"
#include "data/CLoadXml.h"
#include "engine/ui/Layout.h"

using namespace engine;

namespace {

constexpr int kinds = 3;

// "NAME has made KIND: N points", in labels one after the other.
void fillRecord(Widget* row, const RoleGuildWorship& worship) {
    constexpr int firstKind = 686;
    const int kind = worship.recentlv();
    const auto& kindsOfWorship = CLoadXml::GetXml()->GetSacTable();
    const auto worth = kindsOfWorship.find(kind);
    setText(row, "Label_Name", worship.name());
    setText(row, "Label_Class", kind >= 1 && kind <= kinds ? GameApi::GetString(firstKind + kind - 1) : "");
    setText(row, "Label_Point",
            worth == kindsOfWorship.end()
                ? ""
                : GameApi::GetString(text(row, "Label_Point"), itostr(worth->second.data6)));
    const Widget* before = nullptr;
    for (const char* name : {"Label_Name", "Label_Use", "Label_Class", "Label_Point"}) {
        Widget* label = widget(row, name);
        if (before && label) label->setPosition(before->position() + Vec2{before->size().width, 0});
        before = label;
    }
}

}  // namespace

NewGuildSacrificeLayer::NewGuildSacrificeLayer()
    : GuildPopup("NewGuildSacrificeLayer", "NewGuildEntryInfoLayer"),
      list_(load("ui/NewVersionUI/NewGuildLayer_Sacrifice.json"), "ScrollView_Sacrifice",
            "ui/NewVersionUI/NewGuildLayer_Sacrifice_Record.json") {
    for (int kind = 1; kind <= kinds; ++kind) {
        onClick("Button_Sacrifice" + itostr(kind), [kind](Widget*) {
            GameApi::playEffect(Sound::click);
            ReqRoleGuildWorshipMsg request;
            request.set_worshiplv(kind);
            GameApi::SendMsg("ReqRoleGuildWorshipMsg", &request);
        });
    }
    onClick("Button_close", &NewGuildSacrificeLayer::onBtnClose);
    popUp();
}

void NewGuildSacrificeLayer::showWorships(
    const google::protobuf::RepeatedPtrField<RoleGuildWorship>& worships) {
    setVisible("Label_NoWorships", worships.empty());
    list_.show(worships.size(), [worships](Widget* row, int number) { fillRecord(row, worships[number]); });
}

void NewGuildSacrificeLayer::endWorship() {
    for (int kind = 1; kind <= kinds; ++kind) setUsable(root(), "Button_Sacrifice" + itostr(kind), false);
}
