#pragma once
#include "engine/ui/Button.h"

namespace engine {

// A button that stays on or off: each tap changes it. While it is on, another picture takes the normal one's
// place.
class CheckBox : public Button {
  public:
    static Ref<CheckBox> create(std::string_view off = {}, std::string_view on = {});

    void setCheckedPicture(std::string_view file) { checkedSkin_.load(file); }
    void setChecked(bool checked) { checked_ = checked; }  // tells nobody
    bool isChecked() const { return checked_; }

    void onChange(Handler<CheckBox*, bool> handler) { change_ = std::move(handler); }
    template <class T, class Code>
    void onChange(T* owner, Code code) {
        onChange(Handler<CheckBox*, bool>(owner, code));
    }

    void touchChanged(TouchEvent event, const Touch& touch) override;

  protected:
    const Skin& normalSkin() const override {
        return checked_ && checkedSkin_ ? checkedSkin_ : Button::normalSkin();
    }
    Ref<Widget> emptyClone() const override;
    void copyLook(const Widget& from) override;

  private:
    Handler<CheckBox*, bool> change_;
    Skin checkedSkin_;
    bool checked_ = false;
};

}  // namespace engine
