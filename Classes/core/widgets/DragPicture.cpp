/*
 * Makes the picture at the first show() and only moves it at later ones.
 */
#include "core/widgets/DragPicture.h"

#include "engine/ui/ImageView.h"

using namespace engine;

void DragPicture::show(UiLayer* layer, std::string_view picture, Vec2 finger) {
    constexpr int aboveAll = 100;
    // Another picture is ignored until hide() has run. The layer holds the image, image_ just
    // points to it.
    if (!image_) {
        Ref<ImageView> image = ImageView::create(picture);
        image_ = image;
        layer->addChild(image, aboveAll);
    }
    image_->setPosition(layer->toLocal(finger));
}

void DragPicture::hide() {
    if (image_) image_->removeFromParent();
    image_ = nullptr;
}
