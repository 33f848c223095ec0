/*
 * Shows one page for each VIP level with its gift pack, and lets the player leaf through them and
 * buy. The constructor makes the pages and notes them by level in pageOf_, which showPacks and
 * SetGiftHaveBuy later use to find the right button. A purchase runs from OnBuyGift, which
 * remembers the level, to the server and back through SetCurGiftHaveBuy. Levels count from 1 and
 * pages from 0, so the page of level 3 is number 2.
 */
#include "shop/vip/VipPages.h"

#include <algorithm>

#include "core/GameApi.h"
#include "core/GamePlayer.h"
#include "core/Screen.h"
#include "data/CLoadXml.h"
#include "data/ShopRows.h"
#include "engine/anim/Figure.h"
#include "engine/scene/Action.h"
#include "engine/ui/Layout.h"
#include "items/BoxReveal.h"
#include "items/HeldTip.h"
#include "vo/KqVRole.pb.h"

using namespace engine;

namespace {

std::vector<int> numbers(const std::string& text) {
    std::vector<int> found;
    CLoadXml::intParseUnderlineInt(text, found);
    // Brings the list to exactly three numbers, so that callers can read index 2 even if the text
    // holds fewer; what is missing becomes 0.
    found.resize(3);
    return found;
}

// What is in a level's gift pack.
class GiftBox : public Screen {
  public:
    explicit GiftBox(int package) : Screen("NewGameVIP_Privileg_Pop") {
        load("ui/NewVersionUI/NewGameVIP_Privileg_Pop.json");
        onClick("Button_Close", [this](Widget*) { dismiss(); });
        if (const VIP_Package* row = CLoadXml::GetXml()->GetPackageVip(package)) fill(*row);
        popUp();
    }

  private:
    void fill(const VIP_Package& row) {
        auto list = widget<ScrollView>("ScrollView_Container");
        if (!list) return;
        // Souls come first, then the items, in the order of their tables.
        std::vector<Reward> gifts = Reward::list(Reward::souls, row.data3);
        for (const Reward& item : Reward::list(Reward::item, row.data2)) gifts.push_back(item);
        for (const Reward& gift : gifts) {
            Ref<Widget> cell = prizeCell(gift);
            if (!cell) continue;
            showTipWhenTapped(this, cell, gift);
            list->addChild(cell);
        }
        // In the middle, however many there are.
        const float width = 132.f * static_cast<float>(list->children().size());
        list->setSize({width, list->size().height});
        list->setPosition((root()->size().width - width) / 2, list->position().y);
        list->layOut(static_cast<int>(list->children().size()));
    }
};

}  // namespace

VipPages::VipPages(Widget* panel, const RespShowRechargeInfoMsg& state) : panel_(panel) {
    for (const char* name : {"Button_Left", "Button_Right"}) {
        Widget* arrow = widget(panel, name);
        if (!arrow) continue;
        arrow->run(repeatForever(sequence({tintTo(0.5f, {128, 128, 128}), tintTo(0.5f, {255, 255, 255})})));
        arrow->onClick(
            this, name == std::string_view("Button_Left") ? &VipPages::OnClickLeft : &VipPages::OnClickRight);
    }
    Widget* room = widget(panel, "Panel_Level");
    if (!room) return;
    auto pages = PageView::create(room->size());
    pages_ = pages;
    pages->setTouchEnabled(true);
    pages->onPage(this, [this](PageView*, int) { ProgressTwoDirButton(); });
    room->addChild(pages);
    clip(pages, 3);
    // Rows count from 0, so the last level is one less than their number; levels caps it, as there
    // is room for no more in pageOf_ and the dots.
    const int last = std::min(CLoadXml::GetXml()->GetVipLevelSize() - 1, levels);
    for (int level = 1; level <= last; ++level) {
        if (Ref<Widget> page = makePage(level)) pages->addChild(page);
    }
    // Needs the finished pages, because it sets the buttons through pageOf_.
    showPacks(state);
    pages->scrollToPage(GamePlayer::GetPlayer()->GetRole()->viplevel() - 1, 0);
    // The arrows and dots are set at once, without waiting for the first turn of a page.
    ProgressTwoDirButton();
}

// ---- Pages

Ref<Widget> VipPages::makePage(int level) {
    const VIP_Level* row = CLoadXml::GetXml()->GetVipLevel(level);
    Ref<Widget> page = row ? layouts::load("ui/NewVersionUI/NewGameVIP_Privilege_Cell.json") : nullptr;
    if (!page) return {};
    pageOf_[level] = page;
    const std::string digit = "ui/NewVersionUI/Common/vip_num_" + itostr(level) + ".png";
    setPicture(page, "ImageView_Num_Left", digit);
    setPicture(page, "ImageView_Num_Right", digit);
    setPicture(page, "ImageView_Text", "ui/NewVersionUI/Common/viptips_" + itostr(level) + ".png");

    const std::vector<int> gift = numbers(row->data7);  // package, a number, price
    setText(page, "Label_YuanBao", itostr(gift[2]));
    if (Widget* box = widget(page, "ImageView_Pop_Gift")) {
        auto rays = Figure::create("NewAnimationDailyRoutes");
        rays->setPosition(box->position());
        rays->setScale(1.2f);
        // The animation takes itself off the page when it has played to its end.
        rays->onMovement({this, [](Figure* figure, MovementEvent event, const std::string&) {
                              if (event == MovementEvent::completed) figure->removeFromParent();
                          }});
        rays->play("AnimationDong");
        box->parent()->addChild(rays);
        // The number of the package is copied into the callback, since gift is gone when makePage
        // returns.
        box->onClick(this, [package = gift[0]](Widget* touched) {
            GameApi::playEffect(Sound::opening);
            // The box is hung on the whole screen and not on the page, so the page view does not
            // clip it. If the screen is not registered, nothing opens.
            Node* screen = GamePlayer::GetPlayer()->GetRegisterLayer("NewGameVIP");
            if (screen && touched) screen->addChild(make<GiftBox>(package), 4);
        });
    }
    if (Widget* buy = widget(page, "Button_Buy")) {
        // The level is also the item id that OnBuyGift sends.
        buy->setTag(level);
        buy->onClick(this, &VipPages::OnBuyGift);
    }
    return page;
}

void VipPages::OnClickLeft() {
    GameApi::playEffect(Sound::click);
    pages_->scrollToPage(pages_->page() - 1);
    ProgressTwoDirButton();
}

void VipPages::OnClickRight() {
    GameApi::playEffect(Sound::click);
    pages_->scrollToPage(pages_->page() + 1);
    ProgressTwoDirButton();
}

void VipPages::ProgressTwoDirButton() {
    // With 12 pages, page 0 hides the left arrow and page 11 the right one. The dots count from 1,
    // so page 2 lights the third.
    const int page = pages_->page();
    engine::setVisible(panel_, "Button_Left", page > 0);
    engine::setVisible(panel_, "Button_Right", page + 1 < pages_->pageCount());
    for (int dot = 1; dot <= levels; ++dot) {
        setPicture(panel_, "ImageView_" + itostr(dot),
                   dot == page + 1 ? "ui/NewVersionUI/Common/New_Page1.png"
                                   : "ui/NewVersionUI/Common/New_Page2.png");
    }
}

// ---- Gift packs

void VipPages::OnBuyGift(Widget* button) {
    // One purchase at a time: giftLevel_ holds a single level, and a second tap before the reply
    // would make SetCurGiftHaveBuy mark the wrong pack.
    if (GameApi::awaitsReply("ReqBuyVipSpreeItemMsg")) return;
    GameApi::playEffect(Sound::click);
    giftLevel_ = button->tag();
    ReqBuyVipSpreeItemMsg request;
    request.set_itemid(giftLevel_);
    GameApi::SendMsg(request);
}

void VipPages::showPacks(const RespShowRechargeInfoMsg& state) {
    const int reached = GamePlayer::GetPlayer()->GetRole()->viplevel();
    for (int level = 1; level <= levels; ++level) {
        if (pageOf_[level]) setUsable(pageOf_[level], "Button_Buy", level <= reached);
    }
    // Bought packs come last, so that they have the final word over the buttons that the loop
    // above has just set by level.
    for (int level : state.vipspreeitemid()) SetGiftHaveBuy(level);
}

void VipPages::SetCurGiftHaveBuy() { SetGiftHaveBuy(giftLevel_); }

void VipPages::SetGiftHaveBuy(int level) {
    // Levels outside the pages, or whose page could not be loaded, are passed over.
    if (level < 1 || level > levels || !pageOf_[level]) return;
    engine::setVisible(pageOf_[level], "ImageView_Have_Buy", true);
    engine::setEnabled(pageOf_[level], "Button_Buy", false);
}
