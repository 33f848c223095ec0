#pragma once
#include "core/Screen.h"

// The connection is lost: reconnects and resumes the login, or leaves it at that.
class NewOfflineErrorLayer : public Screen {
  public:
    static void create();  // above whatever shows

    NewOfflineErrorLayer();
    void OnOk();
    void OnClose() { removeFromParent(); }
};
