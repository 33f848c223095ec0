/*
 * Greys sprites and image views, either one node or, through a recursive walk from parent to
 * children, a whole tree.
 */
#include "core/BYGraySprite.h"

#include "engine/graphics/Sprite.h"
#include "engine/ui/ImageView.h"

void BYGraySprite::setGray(engine::Node* picture) {
    if (auto sprite = dynamic_cast<engine::Sprite*>(picture)) sprite->setGrey(true);
    if (auto image = dynamic_cast<engine::ImageView*>(picture)) image->setGrey(true);
}

void BYGraySprite::visit(engine::Node* tree) {
    // A hidden node ends the descent, so its children keep their colours.
    if (!tree || !tree->isVisible()) return;
    setGray(tree);
    for (const auto& child : tree->children()) visit(child.get());
}
