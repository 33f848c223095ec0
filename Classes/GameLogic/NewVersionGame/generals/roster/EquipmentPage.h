#pragma once
#include "generals/roster/SidePage.h"

class VItem;

// What the general wears in one slot, and what in the bag he could wear there. Without either: the stages
// that give such a piece.
class EquipmentPage : public SidePage {
  public:
    EquipmentPage(int generalId, int slot);
    void refresh() override;

  private:
    void updateWearEquiDetail(const VItem* piece);
    void showCandidates(const std::vector<VItem>& pieces);
    void showSources();
    void OnWeraEqui(int bagPosition);
    void OnUnWeraEqui();
    void OnStrengthen();

    int generalId_, slot_;
};
