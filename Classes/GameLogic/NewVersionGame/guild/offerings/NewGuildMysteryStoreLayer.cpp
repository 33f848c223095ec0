/*
 * Runs the guild's store on top of RefreshableShop. The guild screen is hidden while the store is
 * open and comes back in closed(). Replies bring offers and times through refreshData and the base
 * class, and the contribution is read from the player by a timer, so a purchase shows without a
 * call.
 */
#include "guild/offerings/NewGuildMysteryStoreLayer.h"

#include "core/GameApi.h"
#include "core/GamePlayer.h"
#include "core/NewDateAndTimeUtil.h"
#include "engine/base/Log.h"
#include "items/Reward.h"
#include "vo/KqVGuild.pb.h"

using namespace engine;

namespace {

// Does nothing when the guild screen isn't registered, so the store can open and close without it.
void showHouse(bool visible) {
    if (Node* house = GamePlayer::GetPlayer()->GetRegisterLayer("NewGuildEntryInfoLayer")) {
        house->setVisible(visible);
    }
}

}  // namespace

NewGuildMysteryStoreLayer::NewGuildMysteryStoreLayer()
    : RefreshableShop("NewGuildMysteryStoreLayer", REFRESH_GUILD_STORE) {
    load("ui/NewVersionUI/NewGuildLayer_MysteryStore.json");
    addNumberedSlots();
    // Here the picture sells like the rest of its cell.
    for (int slot = 1; slot <= 6; ++slot) {
        if (Widget* room = widget("ImageView_ItemBg" + itostr(slot))) room->setTouchEnabled(false);
    }
    onClick("Button_Refresh", &NewGuildMysteryStoreLayer::onBtnRefresh);
    onClick("Button_Close", &NewGuildMysteryStoreLayer::onBtnClose);
    const auto showContribution = [this] {
        setText("Label_MyDonate", itostr(GamePlayer::GetPlayer()->GetGuild()->contribute()));
        Widget *sum = widget("Label_MyDonate"), *sign = widget("ImageView_Exploit");
        if (!sum || !sign) return;
        constexpr float gap = 8;
        // Keeps the sign right behind the number as its width changes: a label ending at 200 and a
        // sign 40 wide put the sign's middle at 200 + 8 + 20 = 228.
        sign->setPosition(sum->bounds().right() + gap + sign->bounds().width / 2, sign->position().y);
    };
    showContribution();
    every("contribution", 0.1f, showContribution);
    showHouse(false);
    popUp();
}

void NewGuildMysteryStoreLayer::refreshData(int contribution, int nextFreshTime) {
    if (contribution != -1) GamePlayer::GetPlayer()->GetGuild()->set_contribute(contribution);
    LOG_DEBUG("Next Refresh Time From Local Xml:%s", NewDateAndTimeUtil::formatTime(nextFreshTime).c_str());
    showNextRefresh(nextFreshTime);
}

void NewGuildMysteryStoreLayer::onItemInfo(int tag) {
    constexpr int item = 1;
    GameApi::playEffect(Sound::click);
    // Tag 1231 is item 123 and tag 1232 is the souls of 123. Any last digit but 1 counts as souls.
    const Reward thing{tag % 10 == item ? Reward::item : Reward::souls, tag / 10, 1};
    // Not everything has a tip; without one the tap only makes its sound.
    if (Ref<Node> tip = thing.tip()) addChild(tip, 2);
}

void NewGuildMysteryStoreLayer::reconnected() { GameApi::SendMsg("ReqGuildShopInfoMsg"); }

void NewGuildMysteryStoreLayer::closed() {
    showHouse(true);
    RefreshableShop::closed();
}

void NewGuildMysteryStoreLayer::onBtnClose() { dismiss(); }
