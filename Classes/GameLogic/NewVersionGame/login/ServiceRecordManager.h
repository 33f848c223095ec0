#pragma once
#include <array>

// The zones that were entered on this device, the latest first, by their ids; 0 is an empty slot.
class ServiceRecordManager {
  public:
    static ServiceRecordManager* getIndance();
    ServiceRecordManager();

    int getOneRecord(int slot) const;  // 0 for a slot that there isn't
    int getServiceNum() const;         // slots that are taken
    void addOneRecord(int zoneId);
    void writeRecordToFile() const;

  private:
    std::array<int, 5> zones_;
};
