#pragma once
#include <google/protobuf/repeated_field.h>

#include <vector>

#include "core/Screen.h"
#include "core/text/PackedText.h"
#include "shop/ShopFamily.h"

class VGuildShopItem;

// What the screens of the refreshable shops share: up to six offers, the tip that sells one, prices that turn
// red when the money is short, and the redraws. A shop's constructor loads its layout and adds its slots:
//
//     NewMarketLayer::NewMarketLayer() : RefreshableShop("NewMarketLayer", REFRESH_MARKET) {
//         load("ui/NewVersionUI/NewMarket_1.json");
//         addNumberedSlots();
//         onClick("Button_Refresh", &NewMarketLayer::onBtnRefresh);
//
// It looks for "ImageView_TimePoint" (when the next redraw comes).
class RefreshableShop : public Screen, public PackedText {
  public:
    // Fills the slots from the first; what is more than they hold is left out.
    void refreshShopItems(const google::protobuf::RepeatedPtrField<VGuildShopItem>& offers);
    void refreshShopItem(const VGuildShopItem& offer, int slot);  // 0 is the first
    void refreshOneShopItem(const VGuildShopItem& offer);         // has been bought

    void onBtnRefresh();  // asks whether to pay for a redraw
    void setRedrawPrice(int price);

  protected:
    RefreshableShop(std::string registeredName, RefreshType shop);

    // The widgets of one offer; what a layout has not stays none.
    struct Slot {
        engine::Widget* cell = nullptr;  // a tap on it opens the tip that sells
        engine::Widget* room = nullptr;  // holds the picture; a tap on it tells what the thing is
        engine::Widget* picture = nullptr;
        engine::Widget* frame = nullptr;
        engine::Widget* name = nullptr;
        engine::Widget* count = nullptr;
        engine::Widget* price = nullptr;
        engine::Widget* money = nullptr;  // its picture, as high as "ImageView_735"
        engine::Widget* soldOut = nullptr;
    };
    void addSlot(const Slot& slot);
    // "ImageView_Item1" to "ImageView_Item6" and what belongs to them.
    void addNumberedSlots();
    // Six copies of a layout on "ImageView_24", three in a line: "Offer_1" to "Offer_6".
    void addShelf(std::string_view layout);

    void showNextRefresh(int time);
    // What the role has of a kind of money. Shops with money of their own know better.
    virtual int balance(int money) const;

  private:
    struct Shelf : Slot {
        int offerId = 0;
        ShopGoods goods;
        bool tooDear = false;
    };
    void onImgClickItem(int slot);  // opens the tip that sells
    void colourPrices();
    void askForRedraw();
    bool redrawsBetween(int then, int now) const;

    const RefreshType shop_;
    std::vector<Shelf> slots_;
    size_t tapped_ = 0;
    int lastSecond_ = 0;
    int redrawPrice_ = 50;
};
