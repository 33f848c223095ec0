/*
 * Runs the friends screen: a list of friends, two count badges and a space for one page at a time.
 * update polls FriendManager's change count and redraws badges and rows when it has moved, so the
 * buttons mostly send requests or change the store and leave the drawing to update. Pages are
 * swapped through updateChildNode, which finds the present one by pageTag. The selected role id
 * ties the marked row to the friend's card and outlives that card when another page replaces it.
 */
#include "social/friends/NewFriendLayer.h"

#include "core/GamePlayer.h"
#include "core/TownMarks.h"
#include "core/widgets/Line.h"
#include "engine/base/Log.h"
#include "engine/scene/Action.h"
#include "engine/ui/Button.h"
#include "social/FriendManager.h"
#include "social/friends/NewAddFriendLayer.h"
#include "social/friends/NewFriendApplyListLayer.h"
#include "social/friends/NewFriendInfoViewLayer.h"
#include "social/friends/NewGetStrengthLayer.h"
#include "social/friends/NewOneKeyApplyLayer.h"
#include "vo/KqVApplyFriend.pb.h"
#include "vo/KqVGrain.pb.h"
#include "vo/KqVRole.pb.h"

using namespace engine;

namespace {

constexpr int pageTag = 1, longestName = 14;
constexpr int gone = 100, away = 130;  // opacity

// Each page by the button that opens it.
constexpr struct {
    const char* button;
    // Compared with the name of the open page, so it has to equal the name that page gives to
    // FriendPage. Otherwise its tab would never look open.
    const char* page;
} tabs[] = {{"Button_AddFriend", "NewAddFriendLayer"},
            {"Button_AskInfo", "NewFriendApplyListLayer"},
            {"Button_OneKeyAsk", "NewOneKeyApplyLayer"},
            {"Button_GetRations", "NewGetStrengthLayer"}};

}  // namespace

// The layout is loaded while list_ is being initialised, because the list needs its scroll view
// from it. The onClick calls in the body rely on that layout as well.
NewFriendLayer::NewFriendLayer()
    : Screen("NewFriendLayer", Covers::all),
      list_(dynamic_cast<ScrollView*>(
                engine::widget(load("ui/NewVersionUI/NewFriendLayer_1.json"), "ScrollView_FriendList")),
            "ui/NewVersionUI/NewFriendLayer_FriendItem.json") {
    onClick("Button_AddFriend", &NewFriendLayer::onBtnAddFriend);
    onClick("Button_AskInfo", &NewFriendLayer::onBtnFriendApplyInfo);
    onClick("Button_OneKeyAsk", &NewFriendLayer::onBtnOneKeyAsk);
    onClick("Button_GetRations", &NewFriendLayer::onBtnGetRations);
    onClick("Button_Close", &NewFriendLayer::onBtnClose);
    FriendManager::getFriendManager()->sendViewStrengthReq();
    popUp();
    update(0);
    startUpdate();
}

void NewFriendLayer::closed() {
    TownMarks::getInstance()->setMainTipAniPlay(MAIN_UI_FRIEND, true);
    Screen::closed();
}

void NewFriendLayer::reconnected() {
    FriendManager* friends = FriendManager::getFriendManager();
    // An answer still awaited when the line broke may never come. Without a new request the list
    // could stay under way, and update would go on holding back the rows.
    if (friends->isListUnderWay()) friends->sendFriendViewReq();
    friends->sendViewStrengthReq();
}

void NewFriendLayer::update(float) {
    // Runs before the count is compared, since opening or closing a page need not change the
    // store.
    showTabs();
    FriendManager* friends = FriendManager::getFriendManager();
    if (friends->changes() == shown_) return;
    refreshBadge("ImageView_ApplyNumBg", "Label_ApplyNum", friends->getApplyList().size());
    // With no receipts left the badge counts as empty: three waiting gifts and getLeftRecvTime()
    // of 0 give a count of 0, which hides it.
    const bool mayTake = friends->getLeftRecvTime() != 0;
    refreshBadge("ImageView_GiveBg", "Label_GiveNum", mayTake ? friends->getStrengthList().size() : 0);
    // The rows stay until the new list is there.
    if (!friends->isListUnderWay()) showFriendList();
    // Noted even while the list is under way, so the rows are drawn at the next change of the
    // count and not merely when the list is ready.
    shown_ = friends->changes();
}

void NewFriendLayer::refreshBadge(const char* background, const char* label, size_t count) {
    setVisible(background, count > 0);
    setText(label, count > 0 ? itostr(static_cast<int>(count)) : "");
}

void NewFriendLayer::showTabs() {
    const Node* page = childWithTag(pageTag);
    for (auto [name, screen] : tabs) {
        if (auto tab = widget<Button>(name)) {
            // The normal look marks the page that is open; the other tabs take the pressed look.
            tab->setLook(page && page->name() == screen ? Button::Look::normal : Button::Look::pressed);
        }
    }
    setVisible("Panel_NoPage", !page);
}

// ---- The list

void NewFriendLayer::showFriendList() {
    refreshFriendNum();
    const auto& friends = FriendManager::getFriendManager()->getFriendOrderedList();
    setVisible("Label_NoFriends", friends.empty());
    list_.show(
        friends, [](const VRole& role) { return "roleid" + itostr(role.id()); },
        [this](Widget* row, const VRole& role) {
            row->setTag(role.id());
            row->onClick(this, &NewFriendLayer::onFriendListItem);
            // Rebuilding must not lose the mark, so it is set again here from selected_.
            engine::setVisible(row, "ImageView_Select", role.id() == selected_);
            setLine(row, "Label_Name", role.name());
            engine::setText(row, "LabelAtlas_Lv", itostr(role.level()));
            engine::setVisible(row, "ImageView_VIP", role.viplevel() > 0);
            engine::setText(row, "LabelAtlas_VIPLevel", itostr(role.viplevel()));
            if (Widget* who = engine::widget(row, "Panel_Who")) who->setOpacity(role.isonline() ? 255 : away);
            if (Widget* give = engine::widget(row, "Button_GiveStrength")) {
                // The click handler receives the button and not the row, so the button needs the
                // role id as its own tag.
                give->setTag(role.id());
                // Once a gift has been given the button stays visible but faded, at opacity 100 of
                // 255, and no longer takes touches.
                give->setTouchEnabled(!role.isgavefriend());
                give->setOpacity(role.isgavefriend() ? gone : 255);
                give->onClick(this, &NewFriendLayer::onBtnGiveStrength);
            }
        });
}

void NewFriendLayer::refreshFriendNum() {
    FriendManager* friends = FriendManager::getFriendManager();
    // Reads as present over most: 12 friends with room for 50 show "12/50".
    setText("Label_FriendNum", itostr(static_cast<int>(friends->getFriendOrderedList().size())) + "/" +
                                   itostr(friends->getMaxFriendNum()));
}

void NewFriendLayer::friendHasLeft(int roleId) {
    const bool isCardOpen = findScreen<NewFriendInfoViewLayer>();
    // selected_ alone is not enough, as it keeps its value when another page takes the card's
    // place. Without the check for an open card, that other page would be closed instead.
    if (isCardOpen && selected_ == roleId) delOneAndRefreshFriendList();
}

void NewFriendLayer::delOneAndRefreshFriendList() {
    updateChildNode({});
    selected_ = -1;
}

void NewFriendLayer::onFriendListItem(Widget* row) {
    GameApi::playEffect(Sound::opening);
    selected_ = row->tag();
    for (Widget* other : list_.rows())
        engine::setVisible(other, "ImageView_Select", other->tag() == selected_);
    const auto& friends = FriendManager::getFriendManager()->getFriendFindList();
    // Looked up by role id. If the friend is no longer in the store, the row is still marked but
    // the present page stays.
    auto role = friends.find(selected_);
    if (role != friends.end()) updateChildNode(NewFriendInfoViewLayer::create(role->second));
}

void NewFriendLayer::onBtnGiveStrength(Widget* button) {
    LOG_INFO("-------------%d", button->tag());
    GameApi::playEffect(Sound::click);
    FriendManager* friends = FriendManager::getFriendManager();
    const int roleId = button->tag();
    // The store is marked before the request goes out and does not wait for the answer.
    friends->setGaveFriend(roleId);
    friends->sendGiveStrengthReq(roleId);
}

// ---- Pages

void NewFriendLayer::doAction() {
    constexpr float seconds = 0.1f;
    // The target is a fixed position, so a second call does not move the layout further. With a
    // width of 960 it ends at x = -240, at the same height.
    ui()->run(engine::moveTo(seconds, {-ui()->size().width / 4, ui()->position().y}));
}

void NewFriendLayer::initNameInput() {
    nameInput_ = EditBox::create({440, 50}, "ui/NewVersionLogin/Common/userkuang.png");
    nameInput_->setLimit(longestName);
    nameInput_->setPosition(636, 359);
}

void NewFriendLayer::onBtnAddFriendConfirm() {
    LOG_INFO("---------------add friend---------------");
    // The field does not exist until initNameInput has run; before that, confirming does nothing
    // and the page stays open.
    if (!nameInput_) return;
    LOG_INFO("---------------add friend:%s---------------", nameInput_->text().c_str());
    FriendManager::getFriendManager()->sendFriendReqByName(nameInput_->text());
    updateChildNode({});
}

void NewFriendLayer::onBtnAddFriendCancel() {
    LOG_INFO("---------------add friend Cancel---------------");
    updateChildNode({});
}

void NewFriendLayer::updateChildNode(Ref<FriendPage> page) {
    // The old page goes before the new one gets the tag, which keeps at most one child under
    // pageTag. An empty page stops after the removal.
    if (Node* current = childWithTag(pageTag)) current->removeFromParent();
    if (!page) return;
    page->setTag(pageTag);
    addChild(page, 2);
}

// Closes the page if this type is open, otherwise opens a new one in place of whatever is there.
// The empty Ref is what makes updateChildNode just close.
template <class Page>
void NewFriendLayer::toggle() {
    const bool isOpen = findScreen<Page>();
    updateChildNode(isOpen ? Ref<Page>() : Page::create());
}

void NewFriendLayer::onBtnAddFriend() {
    GameApi::playEffect(Sound::opening);
    toggle<NewAddFriendLayer>();
}

void NewFriendLayer::onBtnFriendApplyInfo() {
    LOG_INFO("haha, who add me?");
    GameApi::playEffect(Sound::opening);
    toggle<NewFriendApplyListLayer>();
}

void NewFriendLayer::onBtnGetRations() {
    GameApi::playEffect(Sound::opening);
    toggle<NewGetStrengthLayer>();
    // True if the tap has just opened the page; closing it asks the server for nothing.
    if (findScreen<NewGetStrengthLayer>()) {
        FriendManager::getFriendManager()->sendViewStrengthReq();
    }
}

// Whom to suggest is the server's to say; its answer opens the page.
void NewFriendLayer::onBtnOneKeyAsk() {
    LOG_INFO("OneKeyAsk");
    GameApi::playEffect(Sound::opening);
    if (findScreen<NewOneKeyApplyLayer>()) return updateChildNode({});
    GameApi::SendMsg("ReqOneKeyMakeFriendInfo");
}

void NewFriendLayer::onBtnClose() {
    // The page is closed before the screen that holds it. With no page there, the cast yields null
    // and the screen alone is dismissed.
    if (auto page = dynamic_cast<FriendPage*>(childWithTag(pageTag))) page->close();
    dismiss();
}
