#pragma once
#include <array>
#include <string_view>

#include "engine/ui/Layout.h"

namespace engine {
class Label;
}

// A text that layouts hold five times, as "Label_Name0" to "Label_Name4": one to read, four for its outline.
class CopiedLabel {
  public:
    CopiedLabel() = default;
    CopiedLabel(engine::Node* root, std::string_view name);

    void setText(std::string_view text) const;
    void setFontSize(float size) const;
    void setEnabled(bool enabled) const;  // leaves alone which copies are hidden
    const std::array<engine::Label*, 5>& labels() const { return labels_; }

  private:
    std::array<engine::Label*, 5> labels_{};
};
