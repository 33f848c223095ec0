#pragma once
#include <memory>
#include <string>

#include "login/LoginStep.h"

class ResourceUpdate;
namespace engine {
struct HttpReply;
}

// Asks the resource server for newer resources, offers and fetches them, and gives way to the tap to start.
class NewCheckUpdateLayer : public LoginStep {
  public:
    NewCheckUpdateLayer();
    ~NewCheckUpdateLayer() override;

    void checkUpdate();
    void enter();  // goes on with the resources that are there

  protected:
    void update(float seconds) override;  // shows how far the update is

  private:
    void showChecking();
    void getServerVersion(const engine::HttpReply& reply);
    void offer();
    void showUpdateTips();
    void update(engine::Widget* sender);  // the player wants it
    void showProgress();

    std::string folder_, serverVersion_;
    double archiveBytes_ = 0;
    std::unique_ptr<ResourceUpdate> update_;
};
