/*
 * Takes gold donations in two sizes and lists the recent givers. A tap only sends a request. The
 * handlers of the replies store the new sums with the player and the guild and pass the donations
 * to showDonations, while a timer reads the sums back and shows them.
 */
#include "guild/offerings/NewGuildDonateLayer.h"

#include "core/text/AnalyzeText.h"
#include "core/text/ColorLable.h"
#include "core/widgets/Line.h"
#include "engine/base/Log.h"
#include "engine/ui/Layout.h"
#include "guild/GuildManager.h"
#include "msg/kqMGuildDetail.pb.h"
#include "msg/kqMGuildDonate.pb.h"
#include "vo/KqVGuild.pb.h"
#include "vo/KqVRole.pb.h"

using namespace engine;

// load() runs while list_ is being built, because the list needs the layout in which its scroll
// view lies.
NewGuildDonateLayer::NewGuildDonateLayer()
    : GuildPopup("NewGuildDonateLayer", "NewGuildEntryInfoLayer"),
      list_(load("ui/NewVersionUI/NewVersionGuildLayer_Donate.json"), "ScrollView_RecentDonate",
            "ui/NewVersionUI/NewVersionGuildLayer_RecentDonateItem.json") {
    onClick("Button_Donate10", [this](Widget*) { onBtnDonate(1); });
    onClick("Button_Donate100", [this](Widget*) { onBtnDonate(2); });
    onClick("Button_Close", &NewGuildDonateLayer::onBtnClose);
    refresh();
    // Nobody tells this screen about a change, so it looks for itself every tenth of a second.
    every("numbers", 0.1f, [this] { refresh(); });
    popUp();
}

// Gold also comes from elsewhere: the way to the recharge lies below.
void NewGuildDonateLayer::refresh() {
    GamePlayer* player = GamePlayer::GetPlayer();
    displayData(player->GetGuild()->contribute(), GuildManager::getGuildManager()->getGuildDetail().wealth(),
                player->GetRole()->gold());
}

void NewGuildDonateLayer::onBtnDonate(int size) {
    LOG_DEBUG("Donate10");
    ReqGuildDonateMsg request;
    // The number of the offer, 1 or 2, not a sum of gold.
    request.set_donateid(size);
    GameApi::SendMsg(request);
}

void NewGuildDonateLayer::displayData(int myContribute, int guildWealth, int gold) {
    setText("Label_MyDonate", itostr(myContribute));
    setText("Label_GuildWealth", itostr(guildWealth));
    setText("Label_MyCurGold", itostr(gold));
}

// The reply finds this screen open and fills it again, with all that was missed meanwhile.
void NewGuildDonateLayer::reconnected() { GameApi::SendMsg("ReqGuildDonateInfoMsg"); }

void NewGuildDonateLayer::showDonations(std::vector<VDonate> fromTheTop) {
    constexpr int lineText = 681, fontSize = 24;
    // Names get 12 * 24 = 288 units and are shortened beyond that, so a long one leaves room for
    // the sum.
    constexpr float nameRoom = 12 * fontSize;
    setVisible("Label_NoDonations", fromTheTop.empty());
    // Counted before the move below, which leaves the vector without its donations.
    const int count = static_cast<int>(fromTheTop.size());
    // The function owns the donations, so rows can still be filled after the reply is gone. Rows
    // count from 0.
    list_.show(count, [donations = std::move(fromTheTop)](Widget* row, int number) {
        const VDonate& donation = donations[static_cast<size_t>(number)];
        ColorLable::replace(
            engine::widget(row, "Label_ForPos"),
            markedText(lineText, shortened(oneLine(donation.rolename()), {.size = fontSize}, nameRoom),
                       donation.donatevalue()),
            static_cast<int>(row->size().width), fontSize);
    });
}
