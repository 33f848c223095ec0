#pragma once

// A screen that has asked the server for another name or head of the role.
class RoleChangeScreen {
  public:
    virtual ~RoleChangeScreen() = default;
    virtual void RespChange() = 0;  // the server has made the change
};
