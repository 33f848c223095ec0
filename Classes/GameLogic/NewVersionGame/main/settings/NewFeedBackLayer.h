#pragma once
#include "core/Screen.h"

class CursorTextField;

// A letter to the makers, and how to reach the writer.
class NewFeedBackLayer : public Screen {
  public:
    static engine::Ref<NewFeedBackLayer> create() { return engine::make<NewFeedBackLayer>(); }
    NewFeedBackLayer();
    void clearTextField();
    void onSend();
    void onClose();

  private:
    CursorTextField* addField(const char* background, int placeholderText, int maximum);
    CursorTextField* content_ = nullptr;
    CursorTextField* contact_ = nullptr;
};
