/*
 * Shows one chart at a time and rebuilds the list from each reply. Choosing a tab only sends a
 * request through ask(); tabs, headings and rows change when OnInitRankView() stores the answer in
 * shown_. From then on update() copies one template row a frame until next_ reaches the end. The
 * player's entry can appear both as a row of the list and as pinned_, a widget outside the list
 * that followOwnRow() shows whenever the listed row is out of sight or the player is not among the
 * first fifty.
 */
#include "arena/NewBillBoardLayer.h"

#include <algorithm>

#include "boss/SpiritManager.h"
#include "core/GameApi.h"
#include "core/GamePlayer.h"
#include "core/widgets/Line.h"
#include "engine/scene/Action.h"
#include "engine/ui/Button.h"
#include "generals/GeneralPictures.h"
#include "vo/KqVRole.pb.h"

using namespace engine;

namespace {

// One entry for each tab: its chart, its button, and the words that header() turns into the
// pictures above the middle and right columns.
constexpr struct {
    ViewChartType chart;
    const char *button, *who, *value;
} tabs[] = {{ViewChartType_Level, "Button_Level", "wanjia", "dengji"},
            {ViewChartType_Battle, "Button_Battle", "wanjia", "dengji"},
            {ViewChartType_Generals, "Button_General", "wanjia", "yongyouwujiang"},
            {ViewChartType_Guilds, "Button_Guild", "juntuan", "dengji"}};

// "wanjia" gives "ui/NewVersionUI/Common/new_paihangbang_wanjia_text.png".
std::string header(const char* word) {
    return std::string("ui/NewVersionUI/Common/new_paihangbang_") + word + "_text.png";
}

// The card requests differ only in their type and in the name of the id setter, so the setter is
// passed as a member pointer.
template <class Request>
void askFor(void (Request::*setId)(int), int id) {
    Request request;
    (request.*setId)(id);
    GameApi::SendMsg(request);
}

}  // namespace

NewBillBoardLayer::NewBillBoardLayer()
    : Screen("NewBillBoardLayer"),
      row_(layouts::load("ui/NewVersionUI/NewUIBillBoardLayerItem.json")),
      ownRow_(layouts::load("ui/NewVersionUI/NewUIBillBoardLayerOwnItem.json")) {
    load("ui/NewVersionUI/NewUIBillBoardLayer.json");
    list_ = widget<ScrollView>("ScrollView_BillBoard");
    if (list_) {
        // The place from the layout is kept because OnInitRankView() may shorten the list. Each
        // reply computes from area_, so the shortening doesn't add up from chart to chart.
        area_ = {list_->position().x, list_->position().y, list_->size().width, list_->size().height};
        clip(list_, list_->z());
        list_->onScroll(this, [this](ScrollView*, ScrollEvent) { followOwnRow(); });
    }
    if (!ownRow_ && row_) ownRow_ = row_->clone();  // the own row then looks like the others
    if (ownRow_) {
        // The pinned widget is the template itself, not a copy. addRow() clones it later, in
        // whatever state it is then.
        pinned_ = ownRow_;
        pinned_->setVisible(false);
        root()->addChild(pinned_, 3);
    }
    for (const auto& tab : tabs) {
        onClick(tab.button, [this, chart = tab.chart](Widget*) {
            GameApi::playEffect(Sound::click);
            ask(chart);
        });
    }
    showTabs();
    onClick("Button_Close", &NewBillBoardLayer::OnClose);
    popUp();
    startUpdate();

    // A reference, so the assignment below changes the manager's mark. After a duel the arena
    // chart opens once; the next opening starts with the levels again unless the mark has been set
    // anew.
    int& mark = SpiritManager::getSpiritManager()->m_iBillboardReturnState;
    const bool afterDuel = mark == SpiritManager::BILLBOARD_AFTER_DUEL;
    if (afterDuel) mark = SpiritManager::BILLBOARD_SHOWN_AGAIN;
    ask(afterDuel ? ViewChartType_Battle : ViewChartType_Level);
}

void NewBillBoardLayer::OnClose() {
    SpiritManager::getSpiritManager()->m_iBillboardTabMark = SpiritManager::BILLBOARD_CLOSED;
    dismiss();
}

// ---- Charts

void NewBillBoardLayer::ask(ViewChartType chart) {
    // Compares with the chart that has arrived, not with the one asked for. Before the first reply
    // type() would give a default, hence has_type(): without it the first request could be
    // skipped.
    if (shown_.has_type() && chart == shown_.type()) return;
    if (chart != ViewChartType_Level) {
        SpiritManager::getSpiritManager()->m_iBillboardTabMark = SpiritManager::BILLBOARD_TAB_OPENED;
    }
    asked_ = chart;
    ReqViewChartMsg request;
    request.set_type(chart);
    GameApi::SendMsg(request);
}

// Sends again only if the answer to the last request is still out; ask() returns at once when that
// chart is already shown.
void NewBillBoardLayer::reconnected() { ask(asked_); }

// Follows the chart in shown_, so it has to run after a reply has been stored.
void NewBillBoardLayer::showTabs() {
    for (const auto& tab : tabs) {
        const bool chosen = tab.chart == chart();
        if (auto button = widget<Button>(tab.button)) {
            button->setLook(chosen ? Button::Look::normal : Button::Look::pressed);
        }
        if (!chosen) continue;
        setPicture("ImageView_Middle", header(tab.who));
        setPicture("ImageView_Right", header(tab.value));
    }
}

void NewBillBoardLayer::OnInitRankView(const RespViewChartMsg& reply) {
    if (!list_ || !row_ || !ownRow_) return;
    shown_ = reply;
    showTabs();
    constexpr float roomForName = 260;  // a long one is smaller
    setLine(root(), "Label_313", shown_.mychart().name(), roomForName);
    setVisible("Label_Own", !shown_.mychart().name().empty());
    // Cut before the own entry is looked up, so that ownIndex_ can't point at a dropped row. With
    // 60 entries, 5 are deleted from index 55 on.
    if (shown_.vchartentity_size() > mostRows) {
        shown_.mutable_vchartentity()->DeleteSubrange(mostRows, shown_.vchartentity_size() - mostRows);
    }
    while (!list_->children().empty()) list_->children().back()->removeFromParent();
    // Starts update() over for the new chart, even if the previous one was still being filled.
    next_ = 0;
    const auto& entries = shown_.vchartentity();
    const auto own = std::ranges::find(entries, shown_.mychart().id(), &VChartEntity::id);
    // Without has_mychart() the default id would be searched for and might match a stranger's
    // entry.
    const bool listed = shown_.has_mychart() && own != entries.end();
    ownIndex_ = listed ? static_cast<int>(own - entries.begin()) : -1;

    // standsBelow() reads ownIndex_ and shown_, so both must be set by now.
    const float rowHeight = row_->size().height, below = standsBelow() ? rowHeight : 0;
    // The list loses a row's height and moves up by as much: its top edge stays where it was and
    // the space beneath is free for the pinned row.
    list_->setSize({area_.width, area_.height - below});
    list_->setPosition(area_.x, area_.y + below);
    // The full height is reserved at once although the rows come one by one; addRow() measures its
    // positions from it.
    list_->setInnerSize({area_.width, rowHeight * static_cast<float>(entries.size())});
    list_->scrollToTop();
    const bool noGuild = entries.empty() && chart() == ViewChartType_Guilds;
    setVisible("ImageView_NoGuild", noGuild);
    if (Widget* hint = widget("ImageView_NoGuild"); hint && noGuild) hint->run(fadeIn(1));
    showOwnRow();
}

// One a frame: a long list appears without a halt.
void NewBillBoardLayer::update(float) {
    // Nothing happens before the first reply, since shown_ is then empty. It also stays empty when
    // a template is missing, so addRow() can rely on row_ and ownRow_.
    if (next_ < shown_.vchartentity_size()) addRow(next_++);
}

void NewBillBoardLayer::addRow(int index) {
    const VChartEntity& entry = shown_.vchartentity(index);
    const bool own = index == ownIndex_;
    Ref<Widget> row = (own ? ownRow_ : row_)->clone();
    fill(row, entry);
    if (own) engine::setVisible(row, "ImageView_Add", false);  // the one beside the list may have it
    row->setName("Rank_" + itostr(entry.rank()));
    // ownRow_ is the pinned widget and may be hidden while it is copied.
    row->setVisible(true);
    row->setTouchEnabled(!own || chart() != ViewChartType_Battle);  // nobody fights himself
    // The id is captured by value because entry lies in shown_, which the next reply overwrites.
    row->onClick(this, [this, id = entry.id()](Widget*) { onRow(id); });
    // Positions count from the bottom. With an inner height of 4000 and rows of 80, index 0 lies
    // at 3920 and index 1 at 3840.
    row->setPosition(0, list_->innerSize().height - static_cast<float>(index + 1) * row->size().height);
    list_->addChild(row);
}

// Serves the rows of the list and the pinned one. The pinned one is filled again for each chart,
// so every label and visibility is set both ways rather than only switched on.
void NewBillBoardLayer::fill(Widget* row, const VChartEntity& entry) {
    const bool person = chart() != ViewChartType_Guilds;
    // The rank goes into one of two labels and the other is emptied: 3 appears in LabelAtlas_Rank,
    // 4 in LabelAtlas_RankLow.
    const bool best = entry.rank() <= 3;
    const std::string rank = itostr(entry.rank());
    engine::setText(row, "LabelAtlas_Rank", best ? rank : "");
    engine::setText(row, "LabelAtlas_RankLow", best ? "" : rank);
    setLine(row, "Label_PlayerName", entry.name());
    engine::setText(row, "LabelAtlas_Level", itostr(entry.level()));
    engine::setVisible(row, "ImageView_HeroBg", person);
    engine::setVisible(row, "ImageView_VIP", person && entry.viplevel() > 0);
    engine::setText(row, "LabelAtlas_42", itostr(entry.viplevel()));
    engine::setPicture(row, "ImageView_Hero", numberedHead(entry.iconid()));
}

// The chart decides whether the id is a role's or a guild's, and which request fetches the card.
void NewBillBoardLayer::onRow(int id) {
    GameApi::playEffect(Sound::click);
    switch (chart()) {
        case ViewChartType_Level:
        case ViewChartType_Battle:
            return askFor<ReqViewChartPlayerMsg>(&ReqViewChartPlayerMsg::set_roleid, id);
        case ViewChartType_Generals:
            return askFor<ReqViewCollectGeneralPlayerMsg>(&ReqViewCollectGeneralPlayerMsg::set_roleid, id);
        case ViewChartType_Guilds:
            // Kept for the reply's handler, which hands it to the card as the guild to join.
            selectedGuild_ = id;
            return askFor<ReqViewGuildChartGuildMsg>(&ReqViewGuildChartGuildMsg::set_guildid, id);
    }
}

// ---- The own row

// Who is not among the first fifty reads what is known here.
VChartEntity NewBillBoardLayer::beyondFifty() const {
    const VRole& role = *GamePlayer::GetPlayer()->GetRole();
    VChartEntity entry = shown_.mychart();
    entry.set_rank(lastRank);
    // The role learns only at the next login that it has joined another guild.
    if (chart() != ViewChartType_Guilds) {
        entry.set_name(role.name());
        entry.set_viplevel(role.viplevel());
        // A level sent by the server wins over the role's. In the chart of generals the right
        // column isn't the level, so the role's level must not fill it.
        if (!entry.has_level() && chart() != ViewChartType_Generals) entry.set_level(role.level());
    }
    return entry;
}

// Not in an empty chart, nor for who has no guild.
bool NewBillBoardLayer::standsBelow() const {
    // Only the guild chart can leave the name empty here, as the other charts take it from the
    // role.
    return !isAmongFifty() && !shown_.vchartentity().empty() && !beyondFifty().name().empty();
}

void NewBillBoardLayer::showOwnRow() {
    // Being in the list is not enough: up to 55 rows are kept, so a player ranked 52 has a row
    // there and still gets the pinned one, reading 50 with ImageView_Add beside it.
    const bool beyond = !isAmongFifty();
    fill(pinned_, beyond ? beyondFifty() : shown_.mychart());
    engine::setVisible(pinned_, "ImageView_Add", beyond);
    if (beyond) {
        engine::setPicture(pinned_, "ImageView_Hero",
                           headPicture(GamePlayer::GetPlayer()->GetRole()->roleiconid()));
    }
    followOwnRow();
}

void NewBillBoardLayer::followOwnRow() {
    // The scroll listener is set in the constructor before pinned_ is, and either template may
    // have failed to load.
    if (!pinned_ || !row_) return;
    const float height = row_->size().height;
    bool above = false, below = false;
    if (isAmongFifty()) {
        // The lower edge of the own row, measured from the bottom of the visible part. With an
        // inner height of 4000, rows of 80, ownIndex_ 9 and the inner position at -3200 it is 4000
        // - 800 - 3200 = 0: the row just fits at the bottom.
        const float bottom =
            list_->innerSize().height - static_cast<float>(ownIndex_ + 1) * height + list_->innerPosition().y;
        // The pinned row takes over when less than one unit of the listed row is left in view. In
        // a list 800 high with rows of 80 that means a lower edge above 799 or below -79.
        above = bottom > list_->size().height - 1;
        below = bottom < 1 - height;
    } else {
        below = standsBelow();
    }
    pinned_->setVisible(above || below);
    pinned_->setTouchEnabled(above || below);
    // At the top edge of the area if the row has gone out above, otherwise at the bottom.
    pinned_->setPosition(area_.x, above ? area_.y + area_.height - height : area_.y);
}
