/*
 * Shows a ranking of the guild battle, one row for each entry, in the order given. The layout is
 * loaded while list_ is initialised, so the constructor's body can already find its widgets.
 */
#include "guild/battle/NewGuildHurtRankLayer.h"

#include "core/GameApi.h"
#include "core/widgets/Line.h"
#include "engine/ui/Layout.h"
#include "vo/KqVRole.pb.h"

using namespace engine;

namespace {

void fillRank(Widget* row, const BattleGuildRank& rank, bool isFirst) {
    setText(row, "Label_Rank", itostr(rank.rank()));
    setLine(row, "Label_Name", rank.rolename());
    setText(row, "Label_Hurt", itostr(rank.killsoldiernum()));
    setText(row, "LabelAtlas_VIPLV", itostr(rank.viplevel()));
    Widget *badge = widget(row, "ImageView_VIP"), *name = widget(row, "Label_Name");
    if (badge && name) {
        constexpr float gap = 12;
        badge->setVisible(rank.viplevel() != 0);
        // The name moves only beside a visible badge: one that ends at 100 puts it at 112. At VIP
        // level 0 it keeps its place.
        if (badge->isVisible()) name->setPosition(badge->bounds().right() + gap, name->position().y);
    }
    const bool isOwn = rank.roleid() == GamePlayer::GetPlayer()->GetRole()->id();
    // The mark needs both: the player's own entry, and the first row of the list.
    setVisible(row, "ImageView_Own", isOwn && isFirst);
}

}  // namespace

NewGuildHurtRankLayer::NewGuildHurtRankLayer(const Ranks& ranks)
    : GuildPopup("NewGuildHurtRankLayer"),
      list_(load("ui/NewVersionUI/NewGuildBattleLayer_HurtRank.json"), "ScrollView_RankList",
            "ui/NewVersionUI/NewGuildBattleLayer_HurtItem.json") {
    setVisible("Label_NoRanks", ranks.empty());
    list_.show(ranks.size(), [ranks](Widget* row, int number) { fillRank(row, ranks[number], number == 0); });
    onClick("Button_Close", &NewGuildHurtRankLayer::onBtnClose);
    popUp();
}
