/*
 * Shows the lines of one channel as rows in a scroll view, cloned from a layout that depends on
 * the channel. Each call of show goes through all the lines, fills a row for each and hides the
 * rows left over. Rows are made when first needed and used again later, so fill has to set both
 * states of whatever differs between lines.
 */
#include "social/ChatList.h"

#include <algorithm>

#include "core/GameApi.h"
#include "core/GamePlayer.h"
#include "core/NewDateAndTimeUtil.h"
#include "core/widgets/Line.h"
#include "engine/base/Utf8.h"
#include "engine/ui/Label.h"
#include "engine/ui/Layout.h"
#include "msg/KqMPushChat.pb.h"
#include "vo/KqVRole.pb.h"

using namespace engine;

namespace {

constexpr float below = 10, gap = 4;
constexpr float roomForName = 380;
constexpr Color plainText{255, 252, 183}, vipText{251, 190, 59};

const char* rankPicture(int guildPosition) {
    switch (guildPosition) {
        case 1: return "ui/NewVersionUI/Common/new_liaotian_juntuanzhang_text.png";
        case 2: return "ui/NewVersionUI/Common/new_liaotian_dunjun_text.png";
        case 3: return "ui/NewVersionUI/Common/new_liaotian_chengyuan_text.png";
        default: return nullptr;
    }
}

}  // namespace

// The cut comes first, so the word check sees just the part that will be shown.
std::string chatText(const PushChatMsg& line) {
    constexpr size_t longest = 200;
    return GameApi::CheckDirtyWordForString(oneLine(utf8::prefix(line.content(), longest)));
}

ChatList::ChatList(ScrollView* view, Channel channel, Handler<Widget*> tapped)
    : view_(view),
      channel_(channel),
      tapped_(std::move(tapped)),
      model_(layouts::load(channel == world ? "ui/NewVersionUI/NewWorldChatLayer.json"
                                            : "ui/NewVersionUI/NewJunDuiLayer.json")) {}

void ChatList::show(const std::vector<PushChatMsg>& lines) {
    if (!view_ || !model_) return;
    // Rows are called by their place from below, as in a list that has room for five.
    constexpr size_t rowsInView = 5;
    // Counted down from the larger of five and the number of lines: with two lines the newest is
    // "_5" and the other "_4", with seven they run from "_7" to "_1".
    const char* name = channel_ == world ? "PrivateChatItem_" : "PrivateSociatyItem_";
    const size_t highest = std::max(lines.size(), rowsInView);
    for (size_t i = 0; i < lines.size(); ++i) {
        fill(row(i), lines[lines.size() - 1 - i]);
        rows_[i]->setName(name + std::to_string(highest - i));
    }
    // Rows beyond the lines are hidden, not removed, before the view is laid out.
    for (size_t i = 0; i < rows_.size(); ++i) rows_[i]->setVisible(i < lines.size());
    view_->layOut();
    view_->scrollToTop();
}

// Adds at most one row, so callers must ask for indexes in rising order without gaps, as show
// does. rows_ holds plain pointers; the view keeps the rows alive.
Widget* ChatList::row(size_t index) {
    if (index == rows_.size()) {
        Ref<Widget> added = model_->clone();
        added->onClick(tapped_);
        rows_.push_back(added);
        view_->addChild(added);
    }
    return rows_[index];
}

void ChatList::fill(Widget* row, const PushChatMsg& line) const {
    const bool vip = line.fromroleviplevel() >= 1;
    setLine(row, "Label_Player_Name", line.fromrolename(), roomForName);
    setText(row, "Label_Time_Text", NewDateAndTimeUtil::formatAge(line.createtimesec()));
    setVisible(row, "ImageView_Personality_Icon", vip);
    setText(row, "Label_Show_Text", chatText(line));

    Widget* head = widget(row, "Panel_Head");
    auto text = dynamic_cast<Label*>(widget(row, "Label_Show_Text"));
    Widget* name = widget(row, "Label_Player_Name");
    Widget* badge = widget(row, "ImageView_Personality_Icon");
    Widget* rank = widget(row, "ImageView_Personality");
    if (!head || !text || !name || !badge || !rank) return;
    text->setColor(vip ? vipText : plainText);
    // The head stands above the text, whose height depends on the line: with a text 40 high it
    // starts at 10 + 40 + 4 = 54, and a head 60 high makes the row 114.
    head->setPosition(0, below + text->size().height + gap);
    row->setSize({row->size().width, head->position().y + head->size().height});

    const float start = badge->position().x;
    // Without the badge the name takes its place; with a badge at 20 that is 30 wide, it starts at
    // 58.
    name->setPosition(vip ? start + badge->size().width + 8 : start, name->position().y);
    const char* picture = channel_ == guild ? rankPicture(line.guildposition()) : nullptr;
    rank->setVisible(picture);
    if (picture) setPicture(row, "ImageView_Personality", picture);
    // Measured from the name, so it must follow the name's move.
    rank->setPosition(name->position().x + name->size().width + 16, rank->position().y);

    row->setTag(line.fromroleid());
    // In the world channel the player's own lines can't be tapped; in the guild channel all can.
    row->setTouchEnabled(channel_ == guild || line.fromroleid() != GamePlayer::GetPlayer()->GetRole()->id());
}
