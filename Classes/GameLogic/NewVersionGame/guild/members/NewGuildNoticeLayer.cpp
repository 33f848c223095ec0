#include "GameLogic/NewVersionGame/guild/members/NewGuildNoticeLayer.h"

#include "GameLogic/NewVersionGame/guild/members/NewGuildAppointLayer.h"
#include "GameLogic/NewVersionGame/shop/ShopFamily.h"
#include "vo/KqVGuild.pb.h"

using namespace engine;

namespace {

void closeScreen(const char* screen) {
    if (Node* open = GamePlayer::GetPlayer()->GetRegisterLayer(screen)) open->removeFromParent();
}

}  // namespace

bool askToLeaveGuild() {
    constexpr int chiefStays = 245;
    if (GamePlayer::GetPlayer()->GetGuild()->permission() == EGuildPermission_Chief) {
        GameApi::SendError(chiefStays);
        return false;
    }
    if (Node* house = GamePlayer::GetPlayer()->GetRegisterLayer("NewGuildEntryInfoLayer")) {
        house->addChild(NewGuildNoticeLayer::create("ui/NewVersionUI/Common/exitNotice.png", GUILD_EXIT), 1);
    }
    return true;
}

Ref<NewGuildNoticeLayer> NewGuildNoticeLayer::create(const char* picture, NoticeType type) {
    auto question = make<NewGuildNoticeLayer>(type, 0);
    question->setPicture("ImageView_Notice", picture);
    return question;
}

Ref<NewGuildNoticeLayer> NewGuildNoticeLayer::create(int id, const std::string& text, NoticeType type) {
    auto question = make<NewGuildNoticeLayer>(type, id);
    question->setText("Label_NoticeWords", text);
    return question;
}

NewGuildNoticeLayer::NewGuildNoticeLayer(NoticeType type, int id)
    : GuildPopup("NewGuildNoticeLayer", type == GUILD_TRANSFER ? "NewGuildAppointLayer" : nullptr),
      type_(type),
      id_(id) {
    load("ui/NewVersionUI/NewVersionGuildLayer_GuildTransfer.json");
    onClick("Button_Confirm", &NewGuildNoticeLayer::onBtnConfirm);
    onClick("Button_Cancel", &GuildPopup::onBtnClose);
    onClick("Button_Close", &NewGuildNoticeLayer::onBtnClose);
    popUp();
}

void NewGuildNoticeLayer::onBtnConfirm() {
    GameApi::playEffect(Sound::click);
    switch (type_) {
        case GUILD_TRANSFER:
            appointGuildMember(id_, EGuildPermission_Chief);
            closeScreen("NewGuildAppointLayer");
            return removeFromParent();
        case DONATE_BUY:
            shopFamily(REFRESH_GUILD_STORE).buy(id_);
            return close();
        case Market_Buy:
            shopFamily(REFRESH_MARKET).buy(id_);
            return close();
        case GUILD_EXIT:
            GameApi::SendMsg("ReqGuildExitMsg");
            return close();
        case GUILD_DISMISS:  // stays until the guild has ended
            return GameApi::SendMsg("ReqDissolutionGuild");
    }
}

// Back to the guild, past the choice of a rank.
void NewGuildNoticeLayer::onBtnClose() {
    if (type_ == GUILD_TRANSFER) {
        closeScreen("NewGuildAppointLayer");
        closeScreen("NewViewMemberInfoLayer");
    }
    GuildPopup::onBtnClose();
}
