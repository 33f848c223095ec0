/*
 * Asks the player to confirm a guild step or a purchase, then carries it out. The two create
 * functions fill the same popup, one with a picture, the other with text and an id, and both store
 * a type. Confirm switches on that type and sends a request, buys, or appoints. Leaving the guild
 * starts in askToLeaveGuild, which turns a chief away before a question is made.
 */
#include "guild/members/NewGuildNoticeLayer.h"

#include "core/text/ColorLable.h"
#include "engine/base/Log.h"
#include "guild/members/NewGuildAppointLayer.h"
#include "shop/ShopFamily.h"
#include "vo/KqVGuild.pb.h"

using namespace engine;

namespace {

void closeScreen(const char* screen) {
    if (Node* open = GamePlayer::GetPlayer()->GetRegisterLayer(screen)) open->removeFromParent();
}

}  // namespace

bool askToLeaveGuild() {
    constexpr int chiefStays = 245;
    LOG_DEBUG("ExitGuild");
    if (GamePlayer::GetPlayer()->GetGuild()->permission() == EGuildPermission_Chief) {
        LOG_DEBUG("appoint new chief");
        GameApi::SendError(chiefStays);
        return false;
    }
    if (Node* house = GamePlayer::GetPlayer()->GetRegisterLayer("NewGuildEntryInfoLayer")) {
        house->addChild(NewGuildNoticeLayer::create("ui/NewVersionUI/Common/exitNotice.png", GUILD_EXIT), 1);
    }
    return true;
}

// For questions that need no id: it is set to 0, so the type should be one whose branch in
// onBtnConfirm doesn't read id_, such as GUILD_EXIT or GUILD_DISMISS.
Ref<NewGuildNoticeLayer> NewGuildNoticeLayer::create(const char* picture, NoticeType type) {
    auto question = make<NewGuildNoticeLayer>(type, 0);
    question->setPicture("ImageView_Notice", picture);
    return question;
}

Ref<NewGuildNoticeLayer> NewGuildNoticeLayer::create(int id, const std::string& text, NoticeType type) {
    auto question = make<NewGuildNoticeLayer>(type, id);
    question->setNoticeText(text);
    return question;
}

void NewGuildNoticeLayer::setNoticeText(const std::string& text) {
    constexpr int width = 580, fontSize = 35;
    ColorLable::replace(widget("Label_NoticeWords"), text, width, fontSize);
}

NewGuildNoticeLayer::NewGuildNoticeLayer(NoticeType type, int id)
    : GuildPopup("NewGuildNoticeLayer", type == GUILD_TRANSFER ? "NewGuildAppointLayer" : nullptr),
      type_(type),
      id_(id) {
    load("ui/NewVersionUI/NewVersionGuildLayer_GuildTransfer.json");
    onClick("Button_Confirm", &NewGuildNoticeLayer::onBtnConfirm);
    onClick("Button_Cancel", &NewGuildNoticeLayer::onBtnCancel);
    onClick("Button_Close", &NewGuildNoticeLayer::onBtnClose);
    popUp();
}

void NewGuildNoticeLayer::onBtnConfirm() {
    GameApi::playEffect(Sound::click);
    // The type is read at the tap, so a setNoticeType after create still decides what is
    // confirmed.
    switch (type_) {
        case GUILD_TRANSFER:
            LOG_DEBUG("GUILD_TRANSFER");
            appointGuildMember(id_, EGuildPermission_Chief);
            // The choice of a rank has been made, so its screen goes together with the question.
            closeScreen("NewGuildAppointLayer");
            return removeFromParent();
        case DONATE_BUY:
            LOG_DEBUG("DONATE_BUY");
            LOG_DEBUG("Click itemId:%d", id_);
            shopFamily(REFRESH_GUILD_STORE).buy(id_);
            return close();
        case Market_Buy:
            LOG_DEBUG("Market_Buy");
            LOG_DEBUG("Click itemId:%d", id_);
            shopFamily(REFRESH_MARKET).buy(id_);
            return close();
        case GUILD_EXIT:
            LOG_DEBUG("GUILD_EXIT");
            GameApi::SendMsg("ReqGuildExitMsg");
            return close();
        case GUILD_DISMISS:  // stays until the guild has ended
            return GameApi::SendMsg("ReqDissolutionGuild");
    }
}

// Back to the guild, past the choice of a rank.
void NewGuildNoticeLayer::onBtnClose() {
    // A transfer was reached through the member's card and the choice of a rank, so both go as
    // well. Cancel skips this step and leaves them open.
    if (type_ == GUILD_TRANSFER) {
        closeScreen("NewGuildAppointLayer");
        closeScreen("NewViewMemberInfoLayer");
    }
    GuildPopup::onBtnClose();
}
