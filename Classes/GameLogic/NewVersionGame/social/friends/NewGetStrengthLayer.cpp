/*
 * Lists the energy gifts waiting in FriendManager and sends the requests to take them. As on the
 * other list pages, update watches the store's change count and rebuilds the rows when it differs
 * from shown_. Taking a gift does not touch the rows or the store here; the page changes when the
 * store does. The helpers that trim or clear the gifts also work on the store alone.
 */
#include "social/friends/NewGetStrengthLayer.h"

#include <ranges>

#include "core/NewDateAndTimeUtil.h"
#include "core/widgets/Line.h"
#include "engine/base/Log.h"
#include "social/FriendManager.h"
#include "vo/KqVGrain.pb.h"

using namespace engine;

namespace {

// One friend may have sent several gifts, so the time is part of the name: friend 42 at time 1000
// gives "42x1000".
std::string rowName(const VGrain& gift) {
    return itostr(gift.rolefriednid()) + "x" + itostr(gift.gavetime());
}

}  // namespace

NewGetStrengthLayer::NewGetStrengthLayer()
    : FriendPage("NewGetStrengthLayer", "ui/NewVersionUI/NewFriendLayer_GetStrength.json"),
      list_(widget<ScrollView>("ScrollView_StrengthList"),
            "ui/NewVersionUI/NewFriendLayer_StrengthItem.json") {
    onClick("Button_GetAll", &NewGetStrengthLayer::onBtnGetAll);
    update(0);
    startUpdate();
}

void NewGetStrengthLayer::update(float) {
    FriendManager* friends = FriendManager::getFriendManager();
    if (friends->changes() == shown_) return;
    shown_ = friends->changes();
    showStrengthList();
}

void NewGetStrengthLayer::addOneAndRefresh() {
    constexpr size_t mostShown = 10;
    FriendManager* friends = FriendManager::getFriendManager();
    while (friends->getStrengthList().size() > mostShown) {
        friends->delOneFromStrengthList(rowName(friends->getStrengthList().front()));
    }
}

void NewGetStrengthLayer::delAllAndRefresh() { FriendManager::getFriendManager()->clearStengthList(); }

void NewGetStrengthLayer::showStrengthList() {
    const auto& gifts = FriendManager::getFriendManager()->getStrengthList();
    setVisible("Label_Empty", gifts.empty());
    setUsable(root(), "Button_GetAll", !gifts.empty());
    list_.show(std::views::reverse(gifts), rowName, [&](Widget* row, const VGrain& gift) {
        setLine(row, "Label_FriendName", gift.rolefriendname());
        engine::setVisible(row, "ImageView_VIP", gift.viplevel() > 0);
        engine::setText(row, "LabelAtlas_VIPLV", itostr(gift.viplevel()));
        engine::setText(row, "Label_GivedTime", NewDateAndTimeUtil::formatAge(gift.gavetime(), true));
        if (Widget* take = engine::widget(row, "Button_GetStrength")) {
            // The key for the request joins the same two values with an underscore, as in
            // "42_1000", and must not be confused with the row name.
            const std::string key = itostr(gift.rolefriednid()) + "_" + itostr(gift.gavetime());
            take->setTag(gift.rolefriednid());
            // key is captured by value because the click comes long after this callback has
            // returned. The tag serves the log alone.
            take->onClick(this, [this, key](Widget* button) {
                LOG_INFO("-------------%d", button->tag());
                onBtnGetStength(key);
            });
        }
    });
}

void NewGetStrengthLayer::onBtnGetStength(const std::string& key) {
    GameApi::playEffect(Sound::click);
    FriendManager::getFriendManager()->sendGetStrengthFromOneReq(key);
}

void NewGetStrengthLayer::onBtnGetAll() {
    GameApi::playEffect(Sound::click);
    FriendManager::getFriendManager()->sendGetAllStrengthReq();
}
