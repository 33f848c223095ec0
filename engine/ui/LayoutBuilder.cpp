#include "engine/ui/CheckBox.h"
#include "engine/ui/DigitLabel.h"
#include "engine/ui/EditBox.h"
#include "engine/ui/ImageView.h"
#include "engine/ui/Label.h"
#include "engine/ui/LayoutPiece.h"
#include "engine/ui/LoadingBar.h"
#include "engine/ui/PageView.h"
#include "engine/ui/Panel.h"

namespace engine {

namespace {

Ref<Widget> create(WidgetKind kind) {
    switch (kind) {
        case WidgetKind::panel: return make<Panel>();
        case WidgetKind::button: return make<Button>();
        case WidgetKind::image: return make<ImageView>();
        case WidgetKind::label: return make<Label>();
        case WidgetKind::digits: return make<DigitLabel>();
        case WidgetKind::bar: return make<LoadingBar>();
        case WidgetKind::scroll: return make<ScrollView>();
        case WidgetKind::page: return make<PageView>();
        case WidgetKind::edit: return make<EditBox>();
        case WidgetKind::check: return make<CheckBox>();
    }
    return nullptr;
}

void write(Widget& widget, const LayoutPiece& piece, const TextStyle& style) {
    switch (piece.kind) {
        case WidgetKind::label: static_cast<Label&>(widget).setStyle(style); break;
        case WidgetKind::edit: static_cast<EditBox&>(widget).setTextStyle(style); break;
        case WidgetKind::button:
        case WidgetKind::check: static_cast<Button&>(widget).setTextStyle(style); break;
        default: break;
    }
    if (!piece.text.empty()) dynamic_cast<HasText&>(widget).setText(piece.text);
}

void setSize(Widget& widget, WidgetKind kind, Size size) {
    switch (kind) {
        case WidgetKind::image: static_cast<ImageView&>(widget).setFixedSize(size); break;
        case WidgetKind::bar: static_cast<LoadingBar&>(widget).setFixedSize(size); break;
        case WidgetKind::button:
        case WidgetKind::check: static_cast<Button&>(widget).setFixedSize(size); break;
        default: widget.setSize(size);
    }
}

}  // namespace

Ref<Widget> buildLayout(const LayoutPiece& piece, Size parent) {
    Ref<Widget> widget = create(piece.kind);
    widget->setName(piece.name);
    widget->setTag(piece.tag);
    Size size{piece.width.of(parent.width), piece.height.of(parent.height)};
    for (auto& setting : piece.settings) setting.apply(*widget, setting.argument);
    if (piece.kind == WidgetKind::label && piece.sized) {
        // The area of a text is a matter of its style.
        TextStyle style = piece.textStyle;
        style.width = size.width;
        style.height = size.height;
        write(*widget, piece, style);
    } else {
        write(*widget, piece, piece.textStyle);
        if (piece.sized) setSize(*widget, piece.kind, size);
    }
    widget->setPosition(piece.x.of(parent.width), piece.y.of(parent.height));

    Size inside = widget->size();
    if (piece.kind == WidgetKind::scroll) inside = static_cast<ScrollView&>(*widget).innerSize();
    for (auto& child : piece.children) widget->addChild(buildLayout(child, inside), child.z);
    return widget;
}

}  // namespace engine
