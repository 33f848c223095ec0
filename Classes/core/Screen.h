#pragma once
#include <string>
#include <string_view>
#include <vector>

#include "engine/scene/Node.h"
#include "engine/touch/Touch.h"
#include "engine/ui/Keyboard.h"
#include "engine/ui/Layout.h"

namespace engine {
class EditBox;
}

// What every screen and popup shares. A screen's constructor loads its layout, looks its widgets up and
// binds its buttons:
//
//     NewRoleLayer::NewRoleLayer() : Screen("NewRoleLayer") {
//         load("ui/NewVersionUI/NewRoleLayer.json");
//         onClick("Button_Close", &NewRoleLayer::dismiss);
//         popUp();
//     }
//
// It is registered under its name from then until it closes, and unregisters only itself.
class Screen : public engine::Node {
  public:
    // What takes no touches while the screen is open. Messages stay where they are for who covers it briefly.
    enum class Covers { nothing, town, townBriefly, statusBar, all };

    // Shrinks away in 0.2 s and is removed; a second call does nothing. For onClick as it stands.
    void close();
    void dismiss();  // the same with a sound, as close buttons do
    bool isClosing() const { return closing_; }
    // False for what a scene that is fading out takes along.
    bool standsInRunningScene() const;

    // The line was lost and is back. Replies that were under way will never come: a screen asks again for
    // what it shows, and gives buttons back that waited for one.
    virtual void reconnected() {}
    // The surface has another shape. Layouts have moved to their new place already.
    virtual void surfaceChanged() {}

    // Of the first layout that was loaded.
    engine::UiLayer* ui() const { return ui_; }
    engine::Widget* root() const { return root_; }

  protected:
    explicit Screen(std::string registeredName, Covers covers = Covers::town);

    enum class Margins { covered, open, foot };  // covered: touches beside the design area go nowhere
    // A tree of widgets in a UI layer of its own; a layout that is smaller than the screen (a popup) stands
    // in its middle. A file that is missing gives an empty panel and an error line; a popup then closes at
    // a touch anywhere.
    engine::Widget* load(std::string_view layout, Margins margins = Margins::covered, int z = 1);
    // The same without a layout, for what is built by code.
    engine::UiLayer* addLayer(Margins margins, int z = 1);
    // The data file of skeletal animations that the screen shows, ready until it closes.
    void useAnimations(std::string dataFile);
    // Opens as a popup: the layout's root grows out of its middle over a backdrop that takes all touches.
    // What fills the whole screen appears in its place.
    enum class Outside { holds, closes };  // what a touch beside the layout does
    void popUp(Outside touched = Outside::holds);

    // Whoever opened this screen over that one may have hidden it.
    static void showAgain(const std::string& screen);

    // Changes to a widget by name; one that is missing costs a log line.
    void setText(std::string_view name, std::string_view text) { engine::setText(root_, name, text); }
    void setPicture(std::string_view name, std::string_view file) { engine::setPicture(root_, name, file); }
    void setPercent(std::string_view name, float percent) { engine::setPercent(root_, name, percent); }
    using engine::Node::setVisible;
    void setVisible(std::string_view name, bool visible) { engine::setVisible(root_, name, visible); }
    using engine::Node::setEnabled;
    void setEnabled(std::string_view name, bool enabled) { engine::setEnabled(root_, name, enabled); }

    // The widget of that name; none, with a log line, when it is missing.
    engine::Widget* widget(std::string_view name) const { return engine::widget(root_, name); }
    template <class T>
    T* widget(std::string_view name) const {
        return dynamic_cast<T*>(widget(name));
    }
    // To type into, on the picture of that name. Without it the field stands in the middle of the layout, so
    // that the player can still go on. Kinds are those of GameApi::SetLoginUI.
    engine::EditBox* addField(std::string_view picture, engine::KeyboardKind keyboard, int kind);
    template <class T, class Code>
    void onClick(std::string_view name, Code (T::*method)()) {
        if (engine::Widget* button = widget(name)) button->onClick(static_cast<T*>(this), method);
    }
    template <class T, class Code>
    void onClick(std::string_view name, Code (T::*method)(engine::Widget*)) {
        if (engine::Widget* button = widget(name)) button->onClick(static_cast<T*>(this), method);
    }
    template <class Code>
    requires std::invocable<Code, engine::Widget*>
    void onClick(std::string_view name, Code code) {
        if (engine::Widget* button = widget(name)) button->onClick(this, code);
    }

    void closed() override;  // unregisters; overrides call it last

  private:
    bool fillsScreen() const;

    std::string registeredName_;
    std::vector<std::string> animations_;
    engine::UiLayer* ui_ = nullptr;
    engine::Widget* root_ = nullptr;
    engine::Node* backdrop_ = nullptr;
    bool isLost_ = false;  // without its layout
    int misplacedFields_ = 0;
    bool closing_ = false;
};
