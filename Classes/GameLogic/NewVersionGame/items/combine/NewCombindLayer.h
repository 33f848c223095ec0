#pragma once
#include "core/Screen.h"
#include "items/combine/Recipe.h"

class VItem;

// Makes a better item out of lesser ones: a piece at its highest level and materials, or several gems or
// tools of a kind. Recipe and piece are chosen in pickers. The tab of the tools is not offered yet.
class NewCombindLayer : public Screen {
  public:
    static engine::Ref<NewCombindLayer> create() { return engine::make<NewCombindLayer>(); }
    NewCombindLayer();

    void updateCombindUI(CombindType tab);
    void OnAddCombindTarget();
    void OnAddEquip();
    void OnReleaseCombindBtn();
    void OnClose();

    // ---- The stores have the result
    void RespCombindGemTool() { addResultPanel(0); }
    void RespCombindEquip() { addResultPanel(sentLevel_); }

  protected:
    void update(float seconds) override;

  private:
    void initView();
    void addResultPanel(int level);
    void showKeyItem(const VItem* piece);
    void showMaterials();
    void changeAmount(int by);
    void chooseRecipe(int key);
    void choosePiece(int bagPosition);
    const VItem* piece() const;
    int64_t price() const;
    void combinePiece(const VItem& piece);
    void combineGems();

    CombindType tab_ = combindEquip, requestTab_ = combindEquip;
    std::optional<Recipe> recipe_;
    int piecePosition_ = -1;
    int amount_ = 0;       // of combinations
    int countBefore_ = 0;  // of the result, when it was asked for
    int sentLevel_ = 0;
    bool onlyUsable_ = false;  // what the recipe picker lists
    int shownBag_ = -1;
};
