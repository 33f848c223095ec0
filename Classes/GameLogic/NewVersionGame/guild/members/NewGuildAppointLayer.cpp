/*
 * Lets the user pick one of three ranks for a member and confirm it. A choice only changes the
 * ticks and buttons until it is confirmed; then a lower rank is requested at once, while handing
 * over the guild first raises a question on the house.
 */
#include "guild/members/NewGuildAppointLayer.h"

#include "core/GameApi.h"
#include "core/text/AnalyzeText.h"
#include "core/widgets/Line.h"
#include "core/widgets/RowList.h"
#include "guild/members/NewGuildNoticeLayer.h"
#include "msg/kqMGuildMemberAppoint.pb.h"

using namespace engine;

namespace {

// Indexed by rank - 1, so the order must follow EGuildPermission from Chief to Member.
constexpr const char* buttons[] = {"Button_Chief", "Button_Warlord", "Button_Member"};

}  // namespace

void appointGuildMember(int roleId, int rank) {
    ReqGuildMemberAppointMsg request;
    request.set_targetroleid(roleId);
    request.set_guildpermission(static_cast<EGuildPermission>(rank));
    GameApi::SendMsg(request);
}

NewGuildAppointLayer::NewGuildAppointLayer(int roleId, std::string name)
    : GuildPopup("NewGuildAppointLayer", "NewViewMemberInfoLayer"),
      roleId_(roleId),
      roleName_(std::move(name)) {
    load("ui/NewVersionUI/NewVersionGuildLayer_Appoint.json");
    // The parameter has been moved from by now, so the text must come from the field.
    setLine(root(), "Label_RoleName", roleName_);
    for (int rank = EGuildPermission_Chief; rank <= EGuildPermission_Member; ++rank) {
        setVisible("ImageView_Check" + itostr(rank), false);
        // The rank is captured by value, since the loop variable moves on. Button and check box
        // share this action.
        const auto chosen = [this, rank](Widget*) { choose(rank); };
        onClick(buttons[rank - 1], chosen);
        onClick("ImageView_CheckBg" + itostr(rank), chosen);
    }
    onClick("Button_Confirm", &NewGuildAppointLayer::onBtnConfirm);
    onClick("Button_Close", &NewGuildAppointLayer::onBtnClose);
    popUp();
}

// Keeps a single tick: choose(2) shows ImageView_Check2, hides the others and disables buttons[1]
// alone.
void NewGuildAppointLayer::choose(int rank) {
    chosen_ = rank;
    for (int each = EGuildPermission_Chief; each <= EGuildPermission_Member; ++each) {
        setVisible("ImageView_Check" + itostr(each), each == rank);
        setUsable(root(), buttons[each - 1], each != rank);
    }
}

void NewGuildAppointLayer::onBtnConfirm() {
    constexpr int handOver = 674;
    // Zero means that nothing was chosen, so the popup closes without a request.
    if (chosen_ == 0) return close();
    if (chosen_ != EGuildPermission_Chief) return appointGuildMember(roleId_, chosen_);
    if (Node* house = GamePlayer::GetPlayer()->GetRegisterLayer("NewGuildEntryInfoLayer")) {
        // No request is sent here for a new chief; the question receives the member's id and the
        // kind of action.
        house->addChild(NewGuildNoticeLayer::create(roleId_, markedText(handOver, roleName_), GUILD_TRANSFER),
                        1);
    }
}
