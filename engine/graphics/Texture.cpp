#include "engine/graphics/Texture.h"

#include "engine/graphics/Context.h"
#include "engine/graphics/Gl.h"

namespace engine {

int context::generation = 0;
int context::frameWidth = 0;
int context::frameHeight = 0;

Texture::~Texture() {
    if (id_ && !isLost()) gl.DeleteTextures(1, &id_);
}

bool Texture::isLost() const { return id_ && generation_ != context::generation; }

void Texture::renew() {
    id_ = 0;
    waiting_.clear();
}

void Texture::write(int x, int y, Pixels premultiplied) {
    waiting_.push_back({x, y, std::move(premultiplied)});
}

bool Texture::bind() {
    if (isLost()) id_ = 0;
    if (id_ && waiting_.empty()) {
        gl.BindTexture(GL_TEXTURE_2D, id_);
        return false;
    }
    auto upload = [](const Pixels& pixels, int x, int y) {
        gl.TexSubImage2D(GL_TEXTURE_2D, 0, x, y, pixels.width, pixels.height, GL_RGBA, GL_UNSIGNED_BYTE,
                         pixels.rgba.data());
    };
    if (!id_) {
        generation_ = context::generation;
        gl.GenTextures(1, &id_);
        gl.BindTexture(GL_TEXTURE_2D, id_);
        gl.TexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, GL_LINEAR);
        gl.TexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MAG_FILTER, GL_LINEAR);
        gl.TexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_S, GL_CLAMP_TO_EDGE);
        gl.TexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_T, GL_CLAMP_TO_EDGE);
        bool whole = waiting_.size() == 1 && waiting_[0].pixels.width == width_ &&
                     waiting_[0].pixels.height == height_;
        gl.TexImage2D(GL_TEXTURE_2D, 0, GL_RGBA, width_, height_, 0, GL_RGBA, GL_UNSIGNED_BYTE,
                      whole ? waiting_[0].pixels.rgba.data() : nullptr);
        if (whole) waiting_.clear();
    } else {
        gl.BindTexture(GL_TEXTURE_2D, id_);
    }
    for (const Waiting& part : waiting_) upload(part.pixels, part.x, part.y);
    // Loading may have left room for hundreds.
    waiting_ = {};
    return true;
}

}  // namespace engine
