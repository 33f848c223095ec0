#pragma once
#include "core/Screen.h"

// Covers the screen while a request waits for its reply: touches are swallowed at once, and after half a
// second it shows why. It waits for one command; requests sent meanwhile do not change that.
class ComLoadingLayer : public Screen {
  public:
    static void ReqNetworking(int command);
    // 0: the connection is lost.
    static void RespNetworking(int command);
    static int awaited();  // what it waits for, 0 when it doesn't show

    explicit ComLoadingLayer(int command);
    ~ComLoadingLayer() override;

  private:
    void init();
    void netWorking();
    void netLongTime();
    void unNetWorking();

    int command_;
};
