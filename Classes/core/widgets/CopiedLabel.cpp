/*
 * Finds the five copies of a label once and then passes each change on to all of them, so that
 * text and outline stay alike.
 */
#include "core/widgets/CopiedLabel.h"

#include "engine/ui/Label.h"

using namespace engine;

CopiedLabel::CopiedLabel(Node* root, std::string_view name) {
    for (size_t i = 0; i < labels_.size(); ++i) {
        // Null for a copy that is missing or no label; the setters skip it.
        labels_[i] = dynamic_cast<Label*>(widget(root, std::string(name) + std::to_string(i)));
    }
}

void CopiedLabel::setText(std::string_view text) const {
    for (Label* label : labels_) {
        if (label) label->setText(text);
    }
}

void CopiedLabel::setFontSize(float size) const {
    for (Label* label : labels_) {
        if (label) label->setFontSize(size);
    }
}

void CopiedLabel::setEnabled(bool enabled) const {
    for (Label* label : labels_) {
        if (label) label->setEnabled(enabled);
    }
}
