#include "GameLogic/NewVersionGame/guild/offerings/NewGuildMysteryStoreLayer.h"

#include "core/GameApi.h"
#include "core/GamePlayer.h"
#include "vo/KqVGuild.pb.h"

using namespace engine;

namespace {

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
    onClick("Button_Refresh", &NewGuildMysteryStoreLayer::onBtnRefresh);
    onClick("Button_Close", &NewGuildMysteryStoreLayer::onBtnClose);
    const auto showContribution = [this] {
        setText("Label_MyDonate", itostr(GamePlayer::GetPlayer()->GetGuild()->contribute()));
    };
    showContribution();
    every("contribution", 0.1f, showContribution);
    showHouse(false);
    popUp();
}

void NewGuildMysteryStoreLayer::closed() {
    showHouse(true);
    RefreshableShop::closed();
}

void NewGuildMysteryStoreLayer::onBtnClose() {
    GameApi::playEffect(Sound::closing);
    close();
}
