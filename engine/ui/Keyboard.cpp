#include "engine/ui/Keyboard.h"

#include <utility>

namespace engine {

namespace {

KeyboardField* current = nullptr;
std::function<void(KeyboardField*)> shell;

void change(KeyboardField* field) {
    KeyboardField* before = std::exchange(current, field);
    if (before) before->detached();
    if (field && current == field) field->attached();
    // The calls may have moved the keyboard on; the shell then heard of that already.
    if (current == field && shell) shell(field);
}

}  // namespace

void KeyboardField::forget() {
    if (current != this) return;
    current = nullptr;
    if (shell) shell(nullptr);
}

namespace keyboard {

bool open(KeyboardField* field) {
    if (current == field) return true;
    if (!field) return close();
    if ((current && !current->mayDetach()) || !field->mayAttach()) return false;
    change(field);
    return current == field;
}

bool close() {
    if (!current) return true;
    if (!current->mayDetach()) return false;
    change(nullptr);
    return true;
}

KeyboardField* field() { return current; }

void insert(std::string_view text) {
    if (current && !text.empty()) current->insertText(text);
}

void deleteCharacter() {
    if (current) current->deleteCharacter();
}

void setShell(std::function<void(KeyboardField*)> changed) { shell = std::move(changed); }

}  // namespace keyboard

}  // namespace engine
