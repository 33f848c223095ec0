#pragma once
#include "core/Screen.h"
#include "vo/KqVShopItem.pb.h"

// Sells an offer of the item shop in the quantity that the player chooses.
class NewPropPopLayer : public Screen {
  public:
    static engine::Ref<NewPropPopLayer> create(const VShopItem& offer) {
        return engine::make<NewPropPopLayer>(offer);
    }
    explicit NewPropPopLayer(const VShopItem& offer);

    void onSubOne();
    void onSubToOne();  // ten less
    void onAddOne();
    void onAddToNintyNine();  // ten more
    void onClickBuy();
    void OnClose() { close(); }

  private:
    void setQuantity(int quantity);

    const VShopItem offer_;
    int quantity_ = 1, limit_ = 1;
};
