#pragma once
#include <string>
#include <string_view>

// What several kinds of widgets can do, for code that knows a widget only by its name.
namespace engine {

class HasText {
  public:
    virtual void setText(std::string_view text) = 0;
    virtual const std::string& text() const = 0;

  protected:
    ~HasText() = default;
};

class HasPicture {
  public:
    virtual void setPicture(std::string_view file) = 0;

  protected:
    ~HasPicture() = default;
};

}  // namespace engine
