#pragma once
#include "engine/ui/Button.h"

namespace engine {

// A button that stays on or off: each tap changes it. The mark's picture stands in the middle of the box.
class CheckBox : public Button {
  public:
    static Ref<CheckBox> create(std::string_view box = {}, std::string_view mark = {});

    void setMark(std::string_view file) { mark_.load(file); }
    void setChecked(bool checked) { checked_ = checked; }  // tells nobody
    bool isChecked() const { return checked_; }

    void onChange(Handler<CheckBox*, bool> handler) { change_ = std::move(handler); }
    template <class T, class Code>
    void onChange(T* owner, Code code) {
        onChange(Handler<CheckBox*, bool>(owner, code));
    }

    void touchChanged(TouchEvent event, const Touch& touch) override;

  protected:
    void draw(Canvas& canvas, const Transform& toWorld, float opacity) override;
    Ref<Widget> emptyClone() const override;
    void copyLook(const Widget& from) override;

  private:
    Handler<CheckBox*, bool> change_;
    Skin mark_;
    bool checked_ = false;
};

}  // namespace engine
