/*
 * Shows invitations and guilds as one scrolling list. A reply fills two vectors, which are sorted
 * alike; refreshView then counts the rows, titles included, and the list calls fillRow to turn a
 * row number back into a title, an invitation or a guild. Applying sends a request directly,
 * whereas joining by invitation first opens a dialog. Both vectors must be in place before
 * refreshView runs, since the row count and the mapping depend on them.
 */
#include "guild/joining/NewViewGuildLayer.h"

#include <algorithm>
#include <tuple>

#include "core/GameApi.h"
#include "core/widgets/Line.h"
#include "engine/base/Log.h"
#include "engine/ui/Layout.h"
#include "guild/GuildInvitation.h"
#include "guild/GuildManager.h"
#include "msg/kqMGuildApply.pb.h"

using namespace engine;

namespace {

constexpr const char* titleLayout = "ui/NewVersionUI/NewVersionGuildLayer_GuildListTitle.json";

// The highest level first, then the greatest wealth.
void sortGuilds(std::vector<GuildShow>& guilds) {
    for (const GuildShow& guild : guilds) {
        LOG_DEBUG("GuildName:%s, Wealth:%d", guild.guildname().c_str(), guild.wealth());
    }
    // Tuples compare level first and wealth only on a tie: (3, 500), (5, 10), (3, 900) become (5,
    // 10), (3, 900), (3, 500). Guilds equal in both may come in any order.
    std::ranges::sort(guilds, std::greater{},
                      [](const GuildShow& guild) { return std::tuple(guild.guildlevel(), guild.wealth()); });
}

void makeTitle(Widget* row, bool invitations) {
    // Without this, filling the same row again would stack one title on another.
    row->removeAllChildren();
    Ref<Widget> title = layouts::load(titleLayout);
    if (!title) return;
    setVisible(title, "ImageView_Invite", invitations);
    setVisible(title, "ImageView_Other", !invitations);
    row->addChild(title);
}

}  // namespace

// The list is built from what load returns, so the layout is loaded in the initializer, before
// onClick looks for the button. Rows appear only with respGuildList.
NewViewGuildLayer::NewViewGuildLayer()
    : GuildPopup("NewViewGuildLayer"),
      list_(load("ui/NewVersionUI/NewVersionGuildLayer_GuildList.json"), "ScrollView_GuildList",
            "ui/NewVersionUI/NewVersionGuildLayer_GuildItem.json", "ImageView_SlideBlock") {
    onClick("Button_Close", &NewViewGuildLayer::onBtnClose);
    popUp();
}

void NewViewGuildLayer::respGuildList(const RespGuildShowListMsg& reply) {
    // Copies are kept because rows are filled from them later; assign also drops the guilds of an
    // earlier reply.
    guilds_.assign(reply.guildshowlist().begin(), reply.guildshowlist().end());
    invitations_.assign(reply.inviteguildlist().begin(), reply.inviteguildlist().end());
    sortGuilds(guilds_);
    sortGuilds(invitations_);
    refreshView();
}

void NewViewGuildLayer::removeOneAndRefresh(int guildId) {
    const auto invitation = std::ranges::find(invitations_, guildId, &GuildShow::guildid);
    // An unknown id removes nothing. When the last invitation goes, both titles vanish with it.
    if (invitation != invitations_.end()) invitations_.erase(invitation);
    refreshView();
}

// With invitations, each group has a title.
void NewViewGuildLayer::refreshView() {
    GuildManager::getGuildManager()->m_bGuildInviteDot = !invitations_.empty();
    int rows = static_cast<int>(guilds_.size());
    // Two invitations and three guilds make 3 + 2 + 2 = 7 rows; without guilds the second title is
    // left out, which gives 3.
    if (!invitations_.empty()) rows += static_cast<int>(invitations_.size()) + (guilds_.empty() ? 1 : 2);
    setVisible("Label_NoGuilds", rows == 0);
    list_.show(rows, [this](Widget* row, int number) { fillRow(row, number); });
}

void NewViewGuildLayer::fillRow(Widget* row, int number) {
    // With two invitations and three guilds, row 0 is a title, rows 1 and 2 are invitations, row 3
    // is the second title and rows 4 to 6 are guilds. Row 4 is counted down to 3, 1 and then 0,
    // the first guild. This must match the count in refreshView.
    size_t place = static_cast<size_t>(number);
    if (!invitations_.empty()) {
        if (place == 0) return makeTitle(row, true);
        --place;
        if (place < invitations_.size()) return addToGuildList(row, invitations_[place], true);
        place -= invitations_.size();
        if (place == 0) return makeTitle(row, false);
        --place;
    }
    addToGuildList(row, guilds_[place], false);
}

void NewViewGuildLayer::addToGuildList(Widget* row, const GuildShow& guild, bool invitation) {
    row->setName((invitation ? "invitation" : "guild") + itostr(guild.guildid()));
    setLine(row, "Label_GuildName", guild.guildname());
    setLine(row, "Label_ChiefName", guild.chairmanname());
    engine::setText(row, "Label_GuildLevel", itostr(guild.guildlevel()));
    engine::setText(row, "Label_MemberNum",
                    itostr(guild.curmembercount()) + " / " + itostr(guild.membercountmax()));
    engine::setText(row, "LabelAtlas_VIPLevel", itostr(guild.charimanviplevel()));
    engine::setVisible(row, "ImageView_VIP", guild.charimanviplevel() != 0);

    // A guild closed to applications still accepts those it invited, so its status counts only
    // outside the invitations.
    const bool isClosed = !invitation && guild.status() == GuildShow::CANNOT_APPLY;
    engine::setEnabled(row, "Button_Join", invitation);
    engine::setEnabled(row, "Button_Apply", !invitation && !isClosed);
    engine::setVisible(row, "ImageView_Refuse", isClosed);
    if (Widget* join = engine::widget(row, "Button_Join")) {
        // The guild is captured by value, since the vectors may be refilled or shortened before
        // the click.
        join->onClick(this, [this, guild](Widget*) { onBtnJoin(guild); });
    }
    if (Widget* apply = engine::widget(row, "Button_Apply")) {
        apply->onClick(this, [this, id = guild.guildid()](Widget*) { onBtnApply(id); });
    }
}

void NewViewGuildLayer::onBtnApply(int guildId) {
    LOG_DEBUG("---------click guild id:%d", guildId);
    ReqGuildApplyMsg request;
    request.set_guildid(guildId);
    GameApi::SendMsg(request);
}

void NewViewGuildLayer::onBtnJoin(const GuildShow& invitation) {
    addChild(NewInviteMsg::create(invitation.guildinvitename(), invitation.guildname(), invitation.guildid()),
             1);
}
