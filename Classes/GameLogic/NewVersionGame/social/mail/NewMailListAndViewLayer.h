#pragma once
#include "core/Screen.h"
#include "core/widgets/RowList.h"

struct VEMailData;
struct VEmailTitleData;

// The mailbox: all mails, the newest first, and beside them the one that was opened, with what is attached.
class NewMailListAndViewLayer : public Screen {
  public:
    static engine::Ref<NewMailListAndViewLayer> create() { return engine::make<NewMailListAndViewLayer>(); }
    NewMailListAndViewLayer();

    void onEmailItem(engine::Widget* row);
    void onAttachImg(engine::Widget* attached);
    void onBtnGetAttach();
    void onBtnGetAll();
    void onBtnReply();
    void onBtnDelOne(int mailId);
    void onBtnDelAll();
    void onSvMailTitleList();
    void reconnected() override { askForMail(); }

  protected:
    void update(float seconds) override;

  private:
    void showEmailTitleList();
    void fillRow(engine::Widget* row, const VEmailTitleData& title);
    void markSelected();
    void askForMail();
    void showMail();
    void showEmailCont(const VEMailData& mail);
    void showAttachment(const VEMailData& mail);
    void clearMailView();

    RowList list_;
    // Kept, since a search would pass all rows.
    engine::Widget *upShadow_ = nullptr, *downShadow_ = nullptr;
    int selected_ = -1;  // mail id
    int shown_ = -1;     // changes of the store
};
