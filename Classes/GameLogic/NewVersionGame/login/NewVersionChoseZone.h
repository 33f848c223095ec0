#pragma once
#include <map>

#include "login/LoginStep.h"

struct SERVER_LIST;

// All zones, the recommended and the recent ones. Picking one leads back to the zone entry.
class NewVersionChoseZone : public LoginStep {
  public:
    NewVersionChoseZone();

  private:
    void InitArea();
    void InitAll();
    void InitRecom();
    void InitRecent();
    void InitRow(const char* viewName, const char* itemName, const std::map<int, SERVER_LIST>& zones);
    engine::Ref<engine::Widget> InitServerItem(const SERVER_LIST& zone, const char* name);
    void OnTouchArea(engine::Widget* area);
    void OnTouchServer(engine::Widget* item);
    void OnClose();
};
