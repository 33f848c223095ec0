/*
 * Keeps a texture on the graphics card in step with its size and the pixels written to it. write()
 * and grow() only note what is to come; bind() creates or enlarges the texture, then uploads what
 * waits. A texture made under an earlier context generation counts as lost, and the next bind()
 * starts afresh.
 */
#include "engine/graphics/Texture.h"

#include "engine/graphics/Context.h"
#include "engine/graphics/Gl.h"

namespace engine {

int context::generation = 0;
int context::frameWidth = 0;
int context::frameHeight = 0;

Texture::~Texture() {
    // After a loss the number may belong to another texture of the new context, so nothing is
    // deleted.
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

// The new texture stays bound, and both the copy and the uploads in bind() rely on that.
unsigned Texture::create() const {
    unsigned id = 0;
    gl.GenTextures(1, &id);
    gl.BindTexture(GL_TEXTURE_2D, id);
    gl.TexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, GL_LINEAR);
    gl.TexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MAG_FILTER, GL_LINEAR);
    gl.TexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_S, GL_CLAMP_TO_EDGE);
    gl.TexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_T, GL_CLAMP_TO_EDGE);
    gl.TexImage2D(GL_TEXTURE_2D, 0, GL_RGBA, width_, height_, 0, GL_RGBA, GL_UNSIGNED_BYTE, nullptr);
    return id;
}

bool Texture::bind() {
    if (isLost()) id_ = 0;
    if (!id_) {
        generation_ = context::generation;
        id_ = create();
    } else if (heightOnCard_ < height_) {
        unsigned old = std::exchange(id_, create());
        GLint surface = 0;
        // Binding the reader replaces the surface in use, so that one is noted here and put back
        // after the copy.
        gl.GetIntegerv(GL_FRAMEBUFFER_BINDING, &surface);
        unsigned reader = 0;
        gl.GenFramebuffers(1, &reader);
        gl.BindFramebuffer(GL_FRAMEBUFFER, reader);
        gl.FramebufferTexture2D(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_TEXTURE_2D, old, 0);
        gl.CopyTexSubImage2D(GL_TEXTURE_2D, 0, 0, 0, 0, 0, width_, heightOnCard_);
        gl.BindFramebuffer(GL_FRAMEBUFFER, static_cast<unsigned>(surface));
        gl.DeleteFramebuffers(1, &reader);
        gl.DeleteTextures(1, &old);
    } else {
        gl.BindTexture(GL_TEXTURE_2D, id_);
        if (waiting_.empty()) return false;
    }
    heightOnCard_ = height_;
    for (const auto& [x, y, pixels] : waiting_) {
        gl.TexSubImage2D(GL_TEXTURE_2D, 0, x, y, pixels.width, pixels.height, GL_RGBA, GL_UNSIGNED_BYTE,
                         pixels.rgba.data());
    }
    // Loading may have left room for hundreds.
    waiting_ = {};
    return true;
}

}  // namespace engine
