/*
 * Asks for confirmation before one mail or all of them are deleted, with the layout and the
 * confirm action chosen by the delete type. Deleting one goes through the store's own lists, while
 * deleting all sends a request, and the store is cleared when the server agrees. Cancel and close
 * both dismiss the window without a change.
 */
#include "social/mail/NewEmailDelConfirmLayer.h"

#include <algorithm>

#include "core/GameApi.h"
#include "social/GameEmailManager.h"
#include "vo/KqVEMail.pb.h"

using namespace engine;

NewEmailDelConfirmLayer::NewEmailDelConfirmLayer(DelType delType, int mailId)
    : Screen("NewEmailDelConfirmLayer"), mailId_(mailId) {
    const bool all = delType == allMails;
    load(all ? "ui/NewVersionUI/NewEmailLayer_DeleteAllConfirm.json"
             : "ui/NewVersionUI/NewEmailLayer_DeleteOneConfirm.json");
    onClick("Button_Confirm", all ? &NewEmailDelConfirmLayer::onBtnDelAllConfirm
                                  : &NewEmailDelConfirmLayer::onBtnDelOneConfirm);
    onClick("Button_Cancel", &NewEmailDelConfirmLayer::onBtnCancel);
    onClick("Button_Close", &NewEmailDelConfirmLayer::onBtnCancel);
    // Looks for an unread title with an attachment among the mails to go. If mail 7 is such a one,
    // deleting 7 or all changes the picture, but deleting mail 8 does not.
    const bool wasteful =
        std::ranges::any_of(GameEmailManager::getInstance()->getEmailTitleList(), [&](const auto& entry) {
            const VEmailTitleData& title = entry.second;
            return (all || title.id == mailId) && title.status == EMailStatus_Unread &&
                   title.attchType != EAttchType_None;
        });
    if (wasteful) {
        setPicture("ImageView_Delete", "ui/NewVersionUI/Common/youxiang_shangchudeyoujianzhong_text.png");
    }
    popUp();
}

void NewEmailDelConfirmLayer::onBtnDelOneConfirm() {
    GameApi::playEffect(Sound::click);
    GameEmailManager* mails = GameEmailManager::getInstance();
    // The title is removed only if the first call returns true, so a mail that stays keeps its
    // entry.
    if (mails->deleteOneFromEmailList(mailId_, false)) mails->deleteOneFromTitleList(mailId_);
    close();
}

void NewEmailDelConfirmLayer::onBtnDelAllConfirm() {
    GameApi::playEffect(Sound::click);
    GameEmailManager::getInstance()->sendDeleteAllReq();
    close();
}

void NewEmailDelConfirmLayer::onBtnCancel() { dismiss(); }
