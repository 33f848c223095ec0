#pragma once
#include "engine/ui/EditBox.h"

// One line to type into, without a background of its own, as wide as the area it is given; the end of a
// longer text stays in view. The return key does nothing.
class ChatCursorTextField : public engine::EditBox {
  public:
    static engine::Ref<ChatCursorTextField> textFieldWithPlaceHolder(std::string_view placeholder,
                                                                     std::string_view fontName,
                                                                     float fontSize, engine::Size area);

    // Of a phrase that comes in one go, as from an input method, the start is taken that still fits.
    void setMaximum(int characters) { maximum_ = characters; }
    int getCharCount() const;
    void insertText(std::string_view typed) override;

  protected:
    void prepare(std::string_view placeholder, std::string_view fontName, float fontSize, engine::Size area);
    virtual std::string_view accepted(std::string_view typed) const;
    size_t room() const;  // in characters
    int maximum_ = 0;     // 0: none
};

// The line of the chat. It takes a phrase up to its first line break, and nothing without a maximum.
class ChattingCursorLeftTextField : public ChatCursorTextField {
  public:
    static engine::Ref<ChattingCursorLeftTextField> textFieldWithPlaceHolder(std::string_view placeholder,
                                                                             std::string_view fontName,
                                                                             float fontSize,
                                                                             engine::Size area);

  protected:
    std::string_view accepted(std::string_view typed) const override;
};
