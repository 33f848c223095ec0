/*
 * Popup for editing the guild notice: the constructor places the input field, and onBtnModify
 * reads it and sends the text.
 */
#pragma once
#include "core/text/CursorTextField.h"
#include "guild/GuildPopup.h"

// The chief writes what all members read.
class NewModifyGuildNoticeLayer : public GuildPopup {
  public:
    static engine::Ref<NewModifyGuildNoticeLayer> create() {
        return engine::make<NewModifyGuildNoticeLayer>();
    }
    NewModifyGuildNoticeLayer();
    void onBtnModify();

  private:
    CursorTextField* field_ = nullptr;
};
