#pragma once

class VGenInfo;

// A screen that shows a general: the server has changed what he wears.
class ShowsGeneral {
  public:
    virtual void generalChanged(const VGenInfo& general) = 0;

  protected:
    ~ShowsGeneral() = default;
};
