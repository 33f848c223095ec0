// The ways from the town into the features, one line each. Where no screen is named, the reply opens it.
#include "activity/achievements/NewVersionAchieveMentLayer.h"
#include "activity/login/NewContinueLoginLayer.h"
#include "arena/NewBillBoardLayer.h"
#include "battle/FlightManager.h"
#include "boss/koming/NewKongMingHelpLayer.h"
#include "boss/spirit/NewSpiritEntryLayer.h"
#include "core/GameApi.h"
#include "core/GamePlayer.h"
#include "core/Refusals.h"
#include "data/CLoadXml.h"
#include "engine/base/Log.h"
#include "generals/NewMentoringLayer.h"
#include "generals/roster/FinalGeneralLayer.h"
#include "generals/training/FinalTrainingHallLayer.h"
#include "guild/home/NewGuildEntryNoGuildLayer.h"
#include "items/bag/NewBackpackLayer.h"
#include "items/forge/NewForgeLayer.h"
#include "main/boxes/NewBoxAppearLayer.h"
#include "main/boxes/NewBoxLayer.h"
#include "main/boxes/NewBoxNeedKeyLayer.h"
#include "main/FinalMainLayer.h"
#include "main/MainLayerAniManager.h"
#include "main/NewPlayerInfoPopLayer.h"
#include "main/role/NewChangeHeadLayer.h"
#include "main/role/NewChangeNameAskLayer.h"
#include "main/role/NewChangeNameLayer.h"
#include "main/role/NewRoleLayer.h"
#include "main/settings/NewGamePlacard.h"
#include "main/settings/NewSettingLayer.h"
#include "shop/bowl/NewTreasureTipLayer.h"
#include "shop/codes/NewConversionLayer.h"
#include "shop/lottery/NewAmazingStoneLayer.h"
#include "shop/vip/NewPrivilegeTipLayer.h"
#include "social/FriendManager.h"
#include "social/friends/NewFriendLayer.h"
#include "social/mail/NewEmailLayer.h"
#include "tower/beasts/NewFourMatrix.h"
#include "vo/KqVGuild.pb.h"
#include "vo/KqVRole.pb.h"

using namespace engine;

namespace {

// Describes one entry as data, which enter carries out. The entries name their fields in the order
// of this declaration, as designated initializers demand, so moving a field means reordering the
// entries that use it.
struct Way {
    SettingName gate;  // the setting that holds the lowest level
    // The name of the message for the server; null when nothing is to be sent from here.
    const char* request = nullptr;
    const char* screen = nullptr;  // not opened twice
    // Has to be set wherever a screen is named, since enter calls it without a check.
    Ref<Node> (*create)() = nullptr;
    // Drops only the opening sound; a refusal still clicks unless refusesSilently is set.
    bool silent = false;
    MainUI marker = MAIN_UI_COUNT;  // whose screen is open now
    bool endsGuideStep = false;
    bool asksOnce = false;  // the request belongs to a screen that has just opened
    // Concerns the sound alone: the error text about the level is shown in either case.
    bool refusesSilently = false;
};

// Gives each screen's create the same signature, with Ref<Node> as its result, so that a plain
// function pointer in Way can hold it.
template <class T>
Ref<Node> make() {
    return T::create();
}

// Screens are found by the name they register under, so the name in a Way has to match that one
// exactly, or the screen would be opened twice.
bool isOpen(const char* screen) { return GamePlayer::GetPlayer()->GetRegisterLayer(screen); }

// Tells the player why an entry is closed, and so is not a mere query: each call for a closed
// entry shows the text again.
bool passes(const Way& way) {
    if (Town::isReached(way.gate)) return true;
    // The needed level is read from the same setting as the gate, which keeps the text in step
    // with the check.
    GameApi::SendError(refusals::opensAtLevel, CLoadXml::GetXml()->GetGlobalVariablesConfigt(way.gate));
    if (!way.refusesSilently) GameApi::playEffect(Sound::click);
    return false;
}

// Carries out an entry in a fixed order: gate, sound, guide, marker, request, screen. A refused
// entry leaves before all the rest, so its guide step and its marker stay as they were.
void enter(FinalMainLayer* hub, const Way& way) {
    if (!passes(way)) return;
    if (!way.silent) GameApi::playEffect(Sound::opening);
    if (way.endsGuideStep) GameApi::removeGuide();
    // MAIN_UI_COUNT stands for no marker, as it is the default of the field.
    if (way.marker != MAIN_UI_COUNT) {
        MainLayerAniManager::getMainLayerAniManager()->setMainTipAniPlay(way.marker, false);
    }
    // Found out before the request is sent, and used for both decisions below, so that the two
    // agree.
    const bool opens = way.screen && !isOpen(way.screen);
    // Without asksOnce the request goes out on every call, also when the screen is open already,
    // which refreshes it. With asksOnce a second press sends nothing.
    if (way.request && (opens || !way.asksOnce)) GameApi::SendMsg(way.request);
    if (opens) hub->addChild(way.create(), FinalMainLayer::featureZ);
}

}  // namespace

// ---- The buttons

void FinalMainLayer::OnRuseSkillLayerOpen() {
    // No screen is named, so this only sends the request and ends the guide step.
    enter(this, {.request = "ReqOpenSkillMsg", .silent = true, .endsGuideStep = true});
}
void FinalMainLayer::OnMail() {
    enter(this, {.screen = "NewEmailLayer", .create = make<NewEmailLayer>, .marker = MAIN_UI_MAIL});
}
void FinalMainLayer::OnSignIn() { enter(this, {.request = "ReqAttendenceInfoMsg"}); }
void FinalMainLayer::onBtnTask() { enter(this, {.gate = "Task_turned_rating", .request = "ReqShowTaskMsg"}); }
void FinalMainLayer::OnStrong() {
    enter(this,
          {.gate = "Strengthen_the_open_grade", .screen = "NewForgeLayer", .create = make<NewForgeLayer>});
}
// The guide step is looked up at the moment of the call, so a guide that is at some other step is
// left alone.
void FinalMainLayer::OnActive() {
    // Replies refresh the open screen this way too; then another step may show.
    enter(this, {.gate = "Open_daily_rating",
                 .request = "ReqShowActiveReward",
                 .marker = MAIN_UI_ACTIVE,
                 .endsGuideStep = GameApi::IsTheNewGuide("Open_daily")});
}
void FinalMainLayer::OnGeneral() {
    enter(this, {.screen = "FinalGeneralLayer",
                 .create = make<FinalGeneralLayer>,
                 .marker = MAIN_UI_GENERAL,
                 .endsGuideStep = true});
}
void FinalMainLayer::OnTrainingHall() {
    enter(this, {.gate = "Training_field_open_grade",
                 .screen = "FinalTrainingHallLayer",
                 .create = make<FinalTrainingHallLayer>});
}
void FinalMainLayer::OnBackpack() {
    enter(this, {.screen = "NewBackpackLayer", .create = make<NewBackpackLayer>});
}
// Both a request and a screen, without asksOnce: the screen is added at once and another press
// asks for the data again.
void FinalMainLayer::OnAchievement() {
    enter(this, {.request = "ReqShowAchievementMsg",
                 .screen = "NewVersionAchieveMentLayer",
                 .create = make<NewVersionAchieveMentLayer>,
                 .marker = MAIN_UI_ACHIEVEMENT,
                 .endsGuideStep = true});
}
void FinalMainLayer::OnConversion() {
    LOG_INFO("FinalMainLayer::OnConversion");
    enter(this, {.screen = "NewConversionLayer", .create = make<NewConversionLayer>});
}

// ---- The role

void FinalMainLayer::OnRoleInfo() { enter(this, {.screen = "NewRoleLayer", .create = make<NewRoleLayer>}); }
void FinalMainLayer::OnChangeHead() {
    enter(this, {.screen = "NewChangeHeadLayer", .create = make<NewChangeHeadLayer>, .silent = true});
}
void FinalMainLayer::OnChangeName() {
    enter(this, {.screen = "NewChangeNameLayer", .create = make<NewChangeNameLayer>, .silent = true});
}

// ---- The status bar

void FinalMainLayer::OnSetting() {
    enter(this, {.screen = "NewSettingLayer", .create = make<NewSettingLayer>});
}
// Opens nothing by itself; with the gate reached it only asks how much of the bowl remains.
void FinalMainLayer::OnTreasure() {
    enter(this, {.gate = "Cornucopia_opened_rating", .request = "ReqTreasureBowlRemainMsg", .silent = true});
}
void FinalMainLayer::OnPay() {
    LOG_INFO("FinalMainLayer::OnPay");
    enter(this, {.request = "ReqShowRechargeInfoMsg", .silent = true});
}
void FinalMainLayer::AddEnargyError() { enter(this, {.request = "ReqBuyEnergyInfo", .silent = true}); }
// Shares the request with AddEnargyError, so a press on the button and a lack of energy take the
// same way.
void FinalMainLayer::OnBuyEnargy() { AddEnargyError(); }
void FinalMainLayer::OnFriend() {
    // The manager sends this request itself, outside the entry, so it also goes out when the
    // friends screen is already open.
    FriendManager::getFriendManager()->sendFriendViewReq();
    enter(this, {.screen = "NewFriendLayer", .create = make<NewFriendLayer>, .marker = MAIN_UI_FRIEND});
}

// ---- The town

void FinalMainLayer::OnBillBoard() {
    enter(this, {.screen = "NewBillBoardLayer", .create = make<NewBillBoardLayer>});
}
void FinalMainLayer::OnRecruit() { enter(this, {.request = "ReqRecruitShowMsg", .silent = true}); }
void FinalMainLayer::OnGuild() {
    LOG_INFO("FinalMainLayer::OnGuild");
    constexpr SettingName level = "Legion_turned_rating";
    // A guild id of 0 means that the role is in no guild.
    const bool member = GamePlayer::GetPlayer()->GetGuild()->guildid() != 0;
    // Members send a request and wait for its reply, others get the entry screen at once. Both
    // have the same gate. The type is written out because bare braces can't be operands of the
    // conditional operator.
    enter(this, member ? Way{.gate = level, .request = "ReqGuildDetailMsg"}
                       : Way{.gate = level,
                             .screen = "NewGuildEntryNoGuildLayer",
                             .create = make<NewGuildEntryNoGuildLayer>});
}
void FinalMainLayer::OnMarket() { enter(this, {.request = "ReqMarketInfoMsg"}); }
void FinalMainLayer::OnAthletic() {
    enter(this, {.gate = "athletic_role_level_limit", .request = "ReqAthleticEnterMsg"});
}
// The help screen opens at once and the request follows only when it does, so pressing again while
// it is open neither adds a screen nor sends a message.
void FinalMainLayer::OnKoming() {
    enter(this, {.gate = "Ming_help_open_the_grade",
                 .request = "ReqKomingEnterMsg",
                 .screen = "NewKongMingHelpLayer",
                 .create = make<NewKongMingHelpLayer>,
                 .marker = MAIN_UI_KOMING,
                 .asksOnce = true});
}
void FinalMainLayer::OnAltar() {
    enter(this,
          {.gate = "Grade_four_images_open_array", .screen = "NewFourMatrix", .create = make<NewFourMatrix>});
}
void FinalMainLayer::OnLucky() { enter(this, {.request = "ReqLotteryDrawInfoMsg"}); }
// Below the level the error text appears without the click that other refused entries make.
void FinalMainLayer::OnTower() {
    enter(this, {.gate = "ExquisiteTower_open_grade",
                 .request = "ReqEnterExquisiteTowerMsg",
                 .refusesSilently = true});
}
void FinalMainLayer::OnBox() { enter(this, {.gate = "MainTownbox_open_level", .request = "ReqOpenUIMsg"}); }

// ---- Money is short

void FinalMainLayer::OnTreasureTip() {
    // It leads to the bowl, which a newcomer can't use yet.
    if (!Town::isReached("Cornucopia_opened_rating")) {
        // Takes the place of the tip: below the bowl's level the player only reads this text and
        // no screen opens.
        constexpr int notEnoughCoin = 1127;
        return GameApi::SendError(notEnoughCoin);
    }
    enter(this, {.screen = "NewTreasureTipLayer", .create = make<NewTreasureTipLayer>, .silent = true});
}
void FinalMainLayer::OnPrivilegeTip() {
    LOG_INFO("FinalMainLayer::OnPrivilegeTip");
    enter(this, {.screen = "NewPrivilegeTipLayer", .create = make<NewPrivilegeTipLayer>, .silent = true});
}

// ---- From other screens

void FinalMainLayer::OnStrongMission() {
    // Has to be asked before OnStrong, after which the screen would count as open in either case.
    const bool opens = !isOpen("NewForgeLayer");
    OnStrong();
    auto forge = findScreen<NewForgeLayer>();
    // The forge is null when the level refused the entry. One that was open before keeps what the
    // player is doing in it, and only a new one goes on to the choice of a general.
    if (forge && opens) forge->OnSelectGen();
}
void FinalMainLayer::OnTrainingHallMission() {
    // The same order as in OnStrongMission: the state before the entry decides whether the
    // selection follows.
    const bool opens = !isOpen("FinalTrainingHallLayer");
    OnTrainingHall();
    auto halls = findScreen<FinalTrainingHallLayer>();
    if (halls && opens) halls->OnSelectGen();
}
void FinalMainLayer::OnChangeNameAsk(const std::string& name) {
    // The question gets its name only if a screen was really opened; open may give null.
    if (auto question = open<NewChangeNameAskLayer>()) question->InitName(name);
}
void FinalMainLayer::OnBoxNeedKey() {
    auto boxes = findScreen<NewBoxLayer>();
    // The offer takes cost and count from the box screen, so without that screen there is nothing
    // to show.
    if (!boxes) return;
    if (auto offer = open<NewBoxNeedKeyLayer>()) {
        offer->initData(boxes->keyCost(), boxes->keyCount());
    }
}

// The card is laid over the node that the caller names, not over the town, so it can appear above
// another screen. A second call while a card is open changes nothing, even for another player.
void FinalMainLayer::showPlayer(Node* over, const RespRoleInfoMsg& player) {
    if (isOpen("NewPlayerInfoPopLayer")) return;
    auto card = NewPlayerInfoPopLayer::create();
    // Filled before it is added, so the card never shows without its values.
    card->changeValueInPopLayer(player);
    over->addChild(card, 2);
}

// ---- What replies open

void FinalMainLayer::OnBoxLayer(const RespOpenUIMsg& reply) {
    // The reply is handed on only to a newly opened screen.
    if (auto boxes = open<NewBoxLayer>()) boxes->InitData(reply);
}

// ---- Nothing in the town leads here

void FinalMainLayer::OnLoginReward() {
    LOG_INFO("FinalMainLayer::OnLoginReward");
    enter(this, {.screen = "NewContinueLoginLayer", .create = make<NewContinueLoginLayer>, .silent = true});
}
void FinalMainLayer::OnStone() {
    enter(this, {.screen = "NewAmazingStoneLayer",
                 .create = make<NewAmazingStoneLayer>,
                 .silent = true,
                 .marker = MAIN_UI_STONE});
}
// Sends its request on every call, while the screen is added only once.
void FinalMainLayer::OnSpirit() {
    enter(this, {.request = "ReqShowSoulChallengeMsg",
                 .screen = "NewSpiritEntryLayer",
                 .create = make<NewSpiritEntryLayer>,
                 .silent = true});
}
void FinalMainLayer::OnMentoring() {
    // Tries the three generals in this order and opens the first one for whom create gives a
    // screen. If 37 gives null and 18 doesn't, 28 is never tried; if all give null, nothing opens.
    for (int general : {37, 18, 28}) {
        if (Ref<Node> elder = NewMentoringLayer::create(general)) return addChild(elder, featureZ);
    }
}
void FinalMainLayer::OnMilitary() {}
void FinalMainLayer::OnBulletin() {
    if (!isOpen("NewGamePlacard")) addChild(NewGamePlacard::createWithSet(), featureZ);
}
// One handler for several widgets, told apart by their tags. A tag outside the enum, such as 3,
// does nothing.
void FinalMainLayer::OnPanel(Widget* sender) {
    enum Panel { bowl = 1, pay = 2, friends = 4 };
    switch (sender->tag()) {
        case bowl:
            // The flag comes from setLeftTopTouch, which switches off buttons by name; the bowl is
            // reached by its tag and so needs this check.
            if (!leftTopDisabled_) OnTreasure();
            return;
        case pay: return OnPay();
        case friends: return OnFriend();
    }
}
void FinalMainLayer::OnBoxAppear() {
    if (auto news = open<NewBoxAppearLayer>()) {
        // The number comes from the flight manager, so it has to be up to date there before this
        // is called.
        news->initBox(FlightManager::getFlightManagerIndance()->townBoxCount());
    }
}
