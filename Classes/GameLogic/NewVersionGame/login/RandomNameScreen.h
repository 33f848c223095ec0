#pragma once
#include <string>

// A screen with a name to type, for which the server proposes one.
class RandomNameScreen {
  public:
    virtual ~RandomNameScreen() = default;
    virtual void RespGetRandomName(const std::string& name) = 0;
};
