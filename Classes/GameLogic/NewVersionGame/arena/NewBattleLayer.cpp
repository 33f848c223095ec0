/*
 * Runs the arena screen: opponents to challenge, the rank list and past battles in two drawers,
 * the challenges left and the rest between them. The reply on entering is kept in state_, from
 * which opponents, award and ranks are drawn, while left_ and readyAt_ are held apart because
 * buying a challenge or ending the rest changes them alone. A challenge goes from the touched
 * portrait to the lineup screen, whose callback sends the request. Each touch passes
 * closeDrawers() before it reaches the widgets, and closedDrawer_ tells them what it has closed.
 */
#include "arena/NewBattleLayer.h"

#include <algorithm>
#include <ranges>

#include "arena/NewBuyAthleticCoolLayer.h"
#include "battle/FlightMSG.h"
#include "battle/NewGeneralsArray.h"
#include "core/GameApi.h"
#include "core/GamePlayer.h"
#include "core/NewDateAndTimeUtil.h"
#include "core/TownMarks.h"
#include "core/widgets/Line.h"
#include "data/ActivityRows.h"
#include "data/CLoadXml.h"
#include "engine/base/Log.h"
#include "engine/scene/Action.h"
#include "engine/ui/Label.h"
#include "generals/GeneralPictures.h"
#include "msg/KqMAthleticBattleNewMsg.pb.h"
#include "msg/KqMAthleticBuyCount.pb.h"
#include "msg/KqMCharts.pb.h"

using namespace engine;

namespace {

// Priority of the touch listener that closes the drawers; it has to come before the widgets so
// that closedDrawer_ is up to date when they react.
constexpr int beforeWidgets = -128;

// Builds one line of the battle list out of four labels, in the order in which the sentence reads.
// The fixed parts and the rank are written and measured first, and the opponent's name gets the
// room that they leave.
void describe(Widget* row, const RespPushAthleticBattle& battle) {
    constexpr Color plain{0xF6, 0xE7, 0xC6}, player{127, 196, 224}, rise{150, 214, 130}, fall{255, 107, 85};
    constexpr int youChallenged = 881, risenTo = 882, lost = 883, challengedYou = 884, repelled = 885,
                  fallenTo = 886;
    const bool attacked = battle.battleway() != RespPushAthleticBattle::PASSIVE;
    // Returns the width of the label as written, so the caller can subtract it from the room left.
    // A label missing from the layout counts as zero.
    const auto write = [row](const char* label, const std::string& text, Color color) {
        setText(row, label, text);
        auto part = dynamic_cast<Label*>(widget(row, label));
        if (part) part->setColor(color);
        return part ? part->size().width : 0;
    };
    // The win is seen from the player's side: a won attack gives risenTo, a lost one lost, a won
    // defence repelled and a lost defence fallenTo.
    const int outcome = attacked ? (battle.iswin() ? risenTo : lost) : (battle.iswin() ? repelled : fallenTo);
    // Ranks change when the attacker wins, which is a won attack (true, true) or a lost defence
    // (false, false). In the other two cases the rank label is emptied.
    const bool moved = attacked == battle.iswin();
    const char *name = "Label_Battle_Info", *deed = "Label_Fix_Text1";
    // The first label of the row holds the name when the player was challenged, and the deed when
    // he was the challenger. Swapping the label names keeps the rest of the function the same for
    // both.
    if (attacked) std::swap(name, deed);
    constexpr float edge = 18, gap = 15;
    // For a row 500 wide this starts at 500 - 36 - 15 = 449. If deed, outcome and rank then take
    // 80, 120 and 40, the name is left with 209.
    float nameRoom = row->size().width - 2 * edge - gap;
    nameRoom -= write(deed, GameApi::GetString(attacked ? youChallenged : challengedYou), plain);
    nameRoom -= write("Label_Fix_Text2", GameApi::GetString(outcome), plain);
    nameRoom -= write("Label_Rank", moved ? itostr(battle.rolecurrank()) : "", attacked ? rise : fall);
    // This call is there for the colour; the text follows from setLine, which is given the room.
    write(name, "", player);
    setLine(row, name, battle.attrolename(), nameRoom);
    setInRow(row, {"Label_Battle_Info", "Label_Fix_Text1", "Label_Fix_Text2"});
    // Starts from the second fixed text, so it must follow the call above, which gives that text
    // its place.
    setInRow(row, {"Label_Fix_Text2", "Label_Rank"}, gap);
    setText(row, "Label_Time", NewDateAndTimeUtil::formatAge(battle.time()));
}

}  // namespace

// The layout is loaded inside the initializer of ranks_, and battles_ looks up its panel in that
// layout. Members are initialized in the order of their declaration, so ranks_ must stay declared
// before battles_.
NewBattleLayer::NewBattleLayer()
    : DailyScreen("NewBattleLayer", "ReqAthleticEnterMsg", Covers::all),
      ranks_(engine::widget(load("ui/NewVersionUI/NewArenaLayer_1.json"), "ImageView_Rank"),
             ArenaDrawer::left, "ScrollView_Rank", "ui/NewVersionUI/NewArenaLayerRankItem.json"),
      battles_(widget("ImageView_Info"), ArenaDrawer::right, "ScrollView_Info",
               "ui/NewVersionUI/NewArenaLayerBattleInfo.json") {
    for (size_t slot = 0; slot < slots; ++slot) bindSlot(slot);
    onClick("Button_Rank", &NewBattleLayer::onClickRankButton);
    onClick("Button_Battle_Info", &NewBattleLayer::onClickInfoButton);
    onClick("Button_Buy", &NewBattleLayer::buyBattleTime);
    onClick("Button_Quick_Frost", &NewBattleLayer::onClickPopCoolDown);
    onClick("Button_Shop", &NewBattleLayer::OnClickShopBtn);
    onClick("Button_Close", &NewBattleLayer::onClose);
    touch::listen(this, beforeWidgets, {.began = [this](const Touch& touch) {
                      LOG_DEBUG("NewBattleLayer::onTouchBegan");
                      closeDrawers(touch.position);
                      // Returning false leaves the touch to the widgets below, so the same touch
                      // can close a drawer and still press a button.
                      return false;
                  }});
    // Past battles are kept by the player and can be shown at once; opponents and ranks wait for
    // the server's reply.
    InitInfoList();
    GamePlayer::GetPlayer()->setLayerLoaded("NewBattleLayer", true);
}

// ---- Opponents

std::string NewBattleLayer::frame(size_t slot) const {
    return "ImageView_RoleKuang_" + itostr(static_cast<int>(slot) + 1);
}

const Match* NewBattleLayer::opponentIn(size_t slot) const {
    // The slots run against the list: the last slot shows entry 0. If there were five slots and
    // three matches, slots 2, 3 and 4 would show entries 2, 1 and 0, and slots 0 and 1 would get
    // null. The pointer leads into state_, so it must not be kept beyond the next reply.
    const size_t entry = slots - 1 - slot;
    return entry < static_cast<size_t>(state_.matchlist_size()) ? &state_.matchlist(static_cast<int>(entry))
                                                                : nullptr;
}

void NewBattleLayer::bindSlot(size_t slot) {
    Widget* portrait = widget(frame(slot));
    if (!portrait) return;
    // A portrait can't be touched until showOpponent() finds an opponent for it. Slots count from
    // 0, while the widgets' names count from 1.
    portrait->setEnabled(false);
    portrait->onTouch(this, [this, slot](Widget*, TouchEvent event) { onFrame(slot, event); });
    onClick("Button_Info" + itostr(static_cast<int>(slot) + 1),
            [this, slot](Widget*) { onLookGeneralInfo(slot); });
}

void NewBattleLayer::onFrame(size_t slot, TouchEvent event) {
    if (event == TouchEvent::pressed) return onIdentityPush(slot);
    // Any event but the press restores the size, so a touch that is cancelled doesn't leave the
    // portrait small. A challenge needs a proper release.
    widget(frame(slot))->setScale(1);
    if (event == TouchEvent::released) onIdentiyRelease(slot);
}

void NewBattleLayer::onIdentityPush(size_t slot) {
    widget(frame(slot))->setScale(0.8f);
    // During the rest a press makes the rest's picture bounce, which shows why no challenge
    // follows.
    if (isResting()) onTouchCoolMagic();
}

void NewBattleLayer::onIdentiyRelease(size_t slot) {
    GameApi::removeGuide();
    // A touch that has just closed a drawer does that and nothing more; without the check it would
    // also challenge whoever stands behind it.
    if (!isResting() && !closedDrawer_ && opponentIn(slot)) challenge(opponentIn(slot)->roleid());
}

void NewBattleLayer::showOpponent(size_t slot) {
    Widget* portrait = widget(frame(slot));
    const Match* opponent = opponentIn(slot);
    if (!portrait) return;
    portrait->setEnabled(opponent);
    if (!opponent) return;
    const std::string number = itostr(static_cast<int>(slot) + 1);
    setLine(portrait, "Label_Role_Name_" + number, opponent->name());
    engine::setText(portrait, "Label_Level_" + number, itostr(opponent->level()));
    engine::setText(portrait, "Label_Rank_" + number, itostr(opponent->rank()));
    engine::setPicture(portrait, "ImageView_Role_" + number, fullPicture(opponent->firstgenid()));
}

void NewBattleLayer::challenge(int roleId) {
    constexpr int noneLeft = 1202;
    // The opponent is looked up by role in the present list, so an id that is no longer on it is
    // ignored.
    auto opponent = std::ranges::find(state_.matchlist(), roleId, &Match::roleid);
    if (opponent == state_.matchlist().end()) return;
    // The rest is checked before the number of challenges, so a player who has none left while
    // resting sees the bounce and not the message.
    if (isResting()) return onTouchCoolMagic();
    if (left_ <= 0) return GameApi::SendError(noneLeft);
    // A second release must not put another lineup on top of the first.
    if (GamePlayer::GetPlayer()->GetRegisterLayer("NewGeneralsArray")) return;
    // A copy is kept because the lineup reports back later, and a pointer into state_ would not
    // survive a new reply.
    opponent_ = *opponent;
    addChild(NewGeneralsArray::create(ShowGenPosType_Arena, {this, &NewBattleLayer::onGenArrayCalledBack}),
             2);
}

void NewBattleLayer::onGenArrayCalledBack() {
    LOG_DEBUG("NewBattleLayer::onGenArrayCalledBack");
    NewGeneralsArray::playAttackSound();
    // The id is stored before the request goes out, so it is in place by the time the reply starts
    // the battle.
    FlightMSG::getFlightMSGIndance()->arenaOpponentId = opponent_.roleid();
    ReqCheckAlticBattleMsg request;
    // Rank and role are sent together, as the player saw them. If the server answers with
    // RANG_ERR, the check handler fetches the opponents anew.
    request.set_rank(opponent_.rank());
    request.set_roleid(opponent_.roleid());
    GameApi::SendMsg(request);
}

void NewBattleLayer::onLookGeneralInfo(size_t slot) {
    LOG_DEBUG("NewBattleLayer::onLookGeneralInfo");
    GameApi::playEffect(Sound::click);
    // The info button is bound whether or not the slot has an opponent, so an empty one has to be
    // caught here.
    if (!opponentIn(slot)) return;
    ReqViewChartPlayerMsg request;
    request.set_roleid(opponentIn(slot)->roleid());
    GameApi::SendMsg(request);
}

// ---- Replies

void NewBattleLayer::recvBattled(const RespPushAthleticBattle& battle) {
    LOG_DEBUG("%s battle me ..........", battle.attrolename().c_str());
    // The battle is stored first, because InitInfoList() reads the whole list back from the
    // player.
    GamePlayer::GetPlayer()->addMessageForAthleticBattle(battle);
    if (auto arena = findScreen<NewBattleLayer>()) arena->InitInfoList();
}

// While a lineup is made its opponent stays; the server says when he is no longer there.
void NewBattleLayer::reconnected() {
    if (!findScreen<NewGeneralsArray>()) DailyScreen::reconnected();
}

void NewBattleLayer::changeTextValue(const RespAthleticEnterMsg& reply) {
    // A lineup was meant for an opponent of before.
    if (auto lineup = findScreen<NewGeneralsArray>()) lineup->removeFromParent();
    // Must come before the calls below, which read opponents, award and ranks from state_.
    state_ = reply;
    left_ = reply.mylavenum();
    readyAt_ = reply.mynextsecond();
    for (size_t slot = 0; slot < slots; ++slot) showOpponent(slot);
    showAward();
    InitRankList();
    showState();
}

void NewBattleLayer::changeGoldAndSuplusTiem(const RespBuyAthleticCountMsg& reply) {
    if (reply.has_mylavenum()) left_ = reply.mylavenum();
    showState();
}

void NewBattleLayer::stopChangTextValue() {
    // With zero as the end of the rest, remainSeconds() is no longer above zero.
    readyAt_ = 0;
    showState();
}

void NewBattleLayer::showAward() {
    setText("Label_RankDi", itostr(state_.myrank()));
    const Widget* number = widget("Label_RankDi");
    Widget* word = widget("Label_RankMing");
    if (number && word) {
        // The word follows the number, whose width is known only once its text is set. With the
        // number at 100 and 30 wide, the word goes to 136.
        word->setPosition(number->position().x + number->size().width + 6, word->position().y);
    }
    const AthleticAward* award = CLoadXml::GetXml()->getAthleticAwardById(state_.myrank());
    // Without an award for this rank the three labels keep their text.
    if (!award) return;
    setText("Label_JiAward", itostr(award->data3));
    setText("Label_GoldAward", itostr(award->data4));
    setText("Label_RankAward", itostr(award->data5));
}

void NewBattleLayer::InitRankList() {
    LOG_DEBUG("NewBattleLayer::InitRankList");
    LOG_DEBUG("---iAthleticRankListCountMax = %i", state_.top20ranklist_size());
    // The counter names the rows by their place in the list, starting at 1, and not by rank.
    // show() uses a single copy of the function for all its rows, so the count runs on within a
    // list and starts afresh with the next.
    ranks_.show(state_.top20ranklist(), [number = 0](Widget* row, const AthleticRank& player) mutable {
        row->setName("AthleticRankingListItem_" + itostr(++number));
        engine::setText(row, "Label_Rank_Num", itostr(player.rank()));
        setLine(row, "Label_Name", player.rolename());
        engine::setText(row, "Label_Level", itostr(player.rolelevel()));
        engine::setVisible(row, "ImageView_Vip", player.viplevel() > 0);
        engine::setText(row, "LabelAtlas_Num", itostr(player.viplevel()));
    });
}

void NewBattleLayer::InitInfoList() {
    LOG_DEBUG("NewBattleLayer::InitInfoList");
    const auto& battles = GamePlayer::GetPlayer()->getVetorForAthleticBattle();
    setVisible("Label_NoBattles", battles.empty());
    // The newest are read first.
    battles_.show(battles | std::views::reverse, describe);
}

// ---- Challenges left, and the rest between them

int NewBattleLayer::remainSeconds() const { return readyAt_ - GamePlayer::GameTime(); }

void NewBattleLayer::update(float seconds) {
    // The base class's update pauses while a lineup is made, but the drawers and the countdown
    // below carry on.
    if (!findScreen<NewGeneralsArray>()) DailyScreen::update(seconds);
    ranks_.follow();
    battles_.follow();
    // Frames come faster than seconds, so the texts are renewed only when the game time has
    // changed. Testing for a difference also catches a clock that is set back.
    if (shownSecond_ != GamePlayer::GameTime()) showState();
}

void NewBattleLayer::showState() {
    // Noted here and not in update(), so a redraw caused by a reply counts for this second as
    // well.
    shownSecond_ = GamePlayer::GameTime();
    const bool resting = isResting();
    setText("LabelAtlas_Time", itostr(left_));
    // Challenges can be bought only when none are left.
    setEnabled("Button_Buy", left_ <= 0);
    setVisible("ImageView_Can_Battle", !resting && left_ > 0);
    setEnabled("ImageView_Battle_Frost", resting);
    if (resting) {
        LOG_DEBUG("The sub time is:===================%i", remainSeconds());
        // Whole minutes and the seconds beyond them: 125 seconds give 2 and 5.
        setText("Label_Frost_Time", NewDateAndTimeUtil::twoDigits(remainSeconds() / 60));
        setText("Label_Frost_Time2", NewDateAndTimeUtil::twoDigits(remainSeconds() % 60));
    }
    // The arena's mark in the town follows the same condition as the picture above. As it is set
    // here, it also changes when the rest simply runs out.
    TownMarks::getInstance()->setMainTipShow(MAIN_UI_ARENA, left_ > 0 && !resting);
}

void NewBattleLayer::onTouchCoolMagic() {
    Widget* rest = widget("ImageView_Battle_Frost");
    if (!rest) return;
    // Repeated presses restart the bounce instead of running several at once. The scales are
    // absolute, so one that was broken off still ends at 1.
    rest->stopActions();
    rest->run(sequence({scaleTo(0.1f, 1.2f), delay(0.05f), scaleTo(0.1f, 1)}));
}

// ---- Buttons. The guide may lead to any control here; whichever it is ends the step.

void NewBattleLayer::onClickRankButton() {
    LOG_DEBUG("NewBattleLayer::onClickRankButton");
    toggle(ranks_);
}

void NewBattleLayer::onClickInfoButton() {
    LOG_DEBUG("NewBattleLayer::onClickInfoButton");
    toggle(battles_);
}

void NewBattleLayer::closeDrawers(Vec2 touched) {
    // Cleared at the start of every touch, so it speaks of the present touch alone. A touch on an
    // open drawer leaves that drawer open, which allows its rows to be scrolled.
    closedDrawer_ = nullptr;
    for (ArenaDrawer* drawer : {&ranks_, &battles_}) {
        if (!drawer->isOpen() || drawer->covers(touched)) continue;
        drawer->setOpen(false);
        closedDrawer_ = drawer;
    }
}

void NewBattleLayer::toggle(ArenaDrawer& drawer) {
    GameApi::removeGuide();
    GameApi::playEffect(Sound::click);
    // If the touch on this button has already closed the drawer, toggling would open it again at
    // once.
    if (closedDrawer_ != &drawer) drawer.toggle();
}

void NewBattleLayer::buyBattleTime() {
    GameApi::removeGuide();
    LOG_DEBUG("NewBattleLayer::buyBattleTime");
    GameApi::playEffect(Sound::click);
    constexpr int price = 50;
    addChild(NewBuyAthleticCoolLayer::create(NewBuyAthleticCoolLayer::CHALLENGES, price), 2);
}

void NewBattleLayer::onClickPopCoolDown() {
    GameApi::removeGuide();
    LOG_DEBUG("NewNewBattleLayer::onClickPopCoolDown");
    GameApi::playEffect(Sound::click);
    if (!isResting()) return;
    // The price is the whole minutes left plus one: 59 seconds cost 1, 60 cost 2 and 125 cost 3.
    // It is fixed when the dialog is created.
    addChild(NewBuyAthleticCoolLayer::create(NewBuyAthleticCoolLayer::REST, remainSeconds() / 60 + 1), 2);
}

void NewBattleLayer::OnClickShopBtn() {
    GameApi::removeGuide();
    LOG_DEBUG("NewBattleLayer::OnClickShopBtn");
    GameApi::playEffect(Sound::click);
    // The shop opens when the answer arrives; its handler adds the layer to this screen, which
    // must still be open then.
    GameApi::SendMsg("ReqOpenAthleticShopMsg");
}

void NewBattleLayer::onClose() {
    GameApi::removeGuide();
    LOG_DEBUG("NewBattleLayer::onClose");
    GameApi::playEffect(Sound::closing);
    removeFromParent();
}
