#pragma once
#include <string_view>

#include "engine/touch/Touch.h"

namespace engine {
class ImageView;
}

// The picture of an item that follows the finger above everything else of a screen.
class DragPicture {
  public:
    void show(engine::UiLayer* layer, std::string_view picture, engine::Vec2 finger);
    void hide();
    bool isShown() const { return image_; }

  private:
    engine::ImageView* image_ = nullptr;
};
