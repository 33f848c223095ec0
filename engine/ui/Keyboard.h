#pragma once
#include <functional>
#include <string_view>

#include "engine/base/Geometry.h"

namespace engine {

enum class KeyboardKind { text, password, number };

// Something that is typed into: an edit box, or a field that a screen draws itself.
class KeyboardField {
  public:
    KeyboardField(const KeyboardField&) = delete;
    KeyboardField& operator=(const KeyboardField&) = delete;

    // Either can be refused; then nothing changes.
    virtual bool mayAttach() { return true; }
    virtual bool mayDetach() { return true; }
    virtual void attached() {}
    virtual void detached() {}

    virtual void insertText(std::string_view text) = 0;  // the return key sends "\n"
    virtual void deleteCharacter() = 0;                  // the one before the cursor

    virtual KeyboardKind keyboardKind() const { return KeyboardKind::text; }
    virtual Rect keyboardArea() const { return {}; }  // where it stands, for the shell's input method

  protected:
    KeyboardField() = default;
    ~KeyboardField() { forget(); }
    void forget();  // gives the keyboard back without asking or telling the field
};

// One field at a time has the keyboard.
namespace keyboard {

// The field that had it is asked first. False when either refuses.
bool open(KeyboardField* field);
bool close();
KeyboardField* field();

// From the shell. Without a field they do nothing.
void insert(std::string_view text);
void deleteCharacter();

// How the shell shows and hides its keyboard; called with the new field, or null.
void setShell(std::function<void(KeyboardField*)> changed);

}  // namespace keyboard

}  // namespace engine
