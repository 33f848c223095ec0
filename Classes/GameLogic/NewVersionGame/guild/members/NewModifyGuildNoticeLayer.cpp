/*
 * Lets the player edit the guild's notice. The constructor puts a text field with the current
 * notice into the layout's frame, and onBtnModify stores the new text locally, sends it and closes
 * without waiting for an answer.
 */
#include "guild/members/NewModifyGuildNoticeLayer.h"

#include "guild/GuildManager.h"
#include "msg/kqMGuildChangeNotice.pb.h"
#include "msg/kqMGuildDetail.pb.h"

using namespace engine;

NewModifyGuildNoticeLayer::NewModifyGuildNoticeLayer() : GuildPopup("NewModifyGuildNoticeLayer") {
    constexpr int placeholder = 586, mostBytes = 135;
    constexpr float margin = 16;
    load("ui/NewVersionUI/NewVersionGuildLayer_ModifyNotice.json");
    if (Widget* hollow = widget("ImageView_ModifyBg")) {
        const Size size = hollow->size();
        // The margin counts on both sides: a frame of 400 by 200 gives a field of 368 by 168,
        // centred below.
        auto field = CursorTextField::initCursorTextField(GameApi::GetString(placeholder), "Arial", 28,
                                                          {size.width - 2 * margin, size.height - 2 * margin},
                                                          true, mostBytes);
        field->setName("TextField_Notice");
        field->setPosition(size.width / 2, size.height / 2);
        field->setText(GuildManager::getGuildManager()->getGuildDetail().notice());
        field_ = field;
        hollow->addChild(field);
    }
    onClick("Button_Modify", &NewModifyGuildNoticeLayer::onBtnModify);
    onClick("Button_Close", &NewModifyGuildNoticeLayer::onBtnClose);
    popUp();
}

void NewModifyGuildNoticeLayer::onBtnModify() {
    // It shows as one paragraph.
    const std::string notice = field_ ? replace_all(field_->getText(), "\n", "") : "";
    // The local copy changes first, so the popup shows the new text when it is opened again.
    GuildManager::getGuildManager()->setGuildNotice(notice);
    ReqGuildChangeNoticeMsg request;
    request.set_content(notice);
    GameApi::SendMsg(request);
    close();
}
