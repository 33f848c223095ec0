/*
 * Runs a popup with three tabs, in which a list of options chooses the page beside it. Changes of
 * tab or data go through refreshTab, which rebuilds the options, settles which one is chosen and
 * hands it to select, and that calls showPage to fill the page. The first two tabs read the kept
 * copy of the server's list, while the third reads feasts and worldBoss. A claim leaves through
 * onReward and comes back through updateItem, which corrects the kept copy and draws again. While
 * the popup is open, update watches the clock and redraws the daily parts only when their state
 * has changed.
 */
#include "activity/centre/NewGameActivity.h"

#include <algorithm>
#include <utility>

#include "activity/centre/ActivityTasks.h"
#include "activity/centre/DailyOffers.h"
#include "boss/SpiritManager.h"
#include "core/GameApi.h"
#include "core/GamePlayer.h"
#include "core/NewDateAndTimeUtil.h"
#include "core/Refusals.h"
#include "core/Town.h"
#include "core/TownMarks.h"
#include "data/Cells.h"
#include "data/CLoadXml.h"
#include "engine/base/Log.h"
#include "engine/ui/ScrollView.h"
#include "vo/KqVRole.pb.h"

using namespace engine;

namespace {

// This array and the two below are indexed with tab - 1, so their order must follow the Tab enum.
constexpr const char* tabButtons[] = {"Button_Activity_Notice", "Button_Latest_Activity",
                                      "Button_Every_Activity"};
constexpr const char* tabNames[] = {"onNotice", "onLatest", "onEvery"};
constexpr const char* tabSigns[] = {"ImageView_Activity_Notice", "ImageView_Latest_Activity",
                                    "ImageView_Every_Activity"};

// Five characters of each time are kept, so 12:30:00 would become 12:30.
std::string hours(const DailyPeriod& period) {
    return NewDateAndTimeUtil::formatTime(period.start).substr(0, 5) + " - " +
           NewDateAndTimeUtil::formatTime(period.end).substr(0, 5);
}

void showHead(Widget* page, const VActivityInfo& activity) {
    setText(page, "Label_Activity_Name", activity.activityname());
    // The page may be reused from an earlier call, so the picture is hidden explicitly when the
    // activity has none.
    setVisible(page, "ImageView_Publicity", !activity.res().empty());
    if (activity.res().empty()) return;
    setPicture(page, "ImageView_Publicity", "ui/NewVersionUI/Common/" + activity.res());
}

// A title without a time below it.
void moveToMiddle(Widget* title, Size row) {
    if (!title) return;
    title->setAnchor({0.5f, 0.5f});
    title->setPosition(row.width / 2, row.height / 2);
}

}  // namespace

// Both ends count, as holds compares with <= on each side. A feast that has no period today
// matches no time.
bool NewGameActivity::isInPhysicPowerTakeTime(int time) {
    const auto first = feasts::period(1), second = feasts::period(2);
    return (first && first->holds(time)) || (second && second->holds(time));
}

bool NewGameActivity::isPowerOrBoss() {
    // The clock is read once, so that both questions are answered for the same second.
    const long now = GamePlayer::GameTime();
    return feasts::energyWaits(now) || worldBoss::waits(now);
}

NewGameActivity::NewGameActivity() : DailyScreen("NewGameActivity", "ReqActivityListMsg") {
    // Stops the town's hint while the popup is open; closed() starts it again.
    TownMarks::getInstance()->setMainTipAniPlay(MAIN_UI_ACTIVITY, false);
    load("ui/NewVersionUI/NewGameActivityMain.json");
    onClick("Button_Activity_Close", &NewGameActivity::onClose);
    onClick("Button_Activity_Notice", &NewGameActivity::onNotice);
    onClick("Button_Latest_Activity", &NewGameActivity::onLatest);
    onClick("Button_Every_Activity", &NewGameActivity::onEvery);
    clip(widget("ScrollView_Select"), 3);
    // No list has come yet, so the options are empty, the choice becomes 0, and showPage finds no
    // activity and leaves the content empty.
    refreshTab();
    popUp();
}

// ---- What the server says

void NewGameActivity::initActivityItem(const RespActivityListMsg& list) {
    // The copy must be stored first, since the mark and refreshTab both read it.
    m_activityList = list;
    setVisible("ImageView_Mark2", hasClaimable(m_activityList));
    refreshTab();
    if (tab_ == everyDay) GameApi::SendMsg("ReqGetEnergyInfoMsg");
}

void NewGameActivity::updateData() {
    // The mark on the tab follows the offers whichever tab is open, but the page needs drawing
    // only when it is the daily one.
    setVisible("ImageView_Mark3", isPowerOrBoss());
    if (tab_ == everyDay) refreshTab();
}

// The next list tells it too, if it comes.
void NewGameActivity::updateItem() {
    // All activities are searched by task id, because the player may have moved to another tab or
    // page since asking. Changing the kept copy lets the mark and the rows show the claim at once.
    for (VActivityInfo& activity : *m_activityList.mutable_activitylist()) {
        for (VActivityTaskInfo& task : *activity.mutable_taskinfolist()) {
            if (task.taskid() == m_iClaimTaskId) task.set_isrewarded(true);
        }
    }
    setVisible("ImageView_Mark2", hasClaimable(m_activityList));
    refreshTab();
}

void NewGameActivity::setChickenAnimationUnvisibleForCmd() {
    LOG_DEBUG("NewGameActivity::setChickenAnimationUnvisibleForCmd");
    updateData();
    GameApi::SendMsg("ReqGetEnergyInfoMsg");
}

// ---- Tabs

void NewGameActivity::show(Tab tab) {
    LOG_DEBUG("++++++++++++++Click btn %s++++++++++++ ", tabNames[tab - 1]);
    GameApi::playEffect(Sound::opening);
    tab_ = tab;
    shownPage_ = none;  // ids of different tabs may be the same
    // The daily tab starts at the feast each time it is opened, while the other tabs return to
    // what was chosen in them last.
    if (tab == everyDay) selected_[tab] = feastRow;
    refreshTab();
    if (tab == everyDay) GameApi::SendMsg("ReqGetEnergyInfoMsg");
    // The town was told of a reward that this list doesn't have yet, or no longer.
    if (tab == latest && SpiritManager::getSpiritManager()->getActivityReward() &&
        !hasClaimable(m_activityList)) {
        GameApi::SendMsg("ReqActivityListMsg");
    }
}

void NewGameActivity::refreshTab() {
    // The open tab shows its sign in place of its button, so it cannot be pressed again.
    for (int tab = notices; tab <= everyDay; ++tab) {
        setVisible(tabSigns[tab - 1], tab == tab_);
        setVisible(tabButtons[tab - 1], tab != tab_);
    }
    std::vector<Option> options;
    if (tab_ == everyDay) {
        const long now = GamePlayer::GameTime();
        // These two rows have fixed ids and no time text, which is why fillOptions centres their
        // titles.
        options = {{feastRow, GameApi::GetString(897), "", feasts::energyWaits(now)},
                   {bossRow, GameApi::GetString(896), "", worldBoss::waits(now)}};
    } else {
        for (const VActivityInfo& activity : m_activityList.activitylist()) {
            if (activity.activitytype() != tab_) continue;
            options.push_back({activity.activityid(), activity.activityname(), activity.endtimeinfo(),
                               hasClaimable(activity)});
        }
    }
    fillOptions(options);
    // What was chosen may be over.
    int& chosen = selected_[tab_];
    // A tab opened for the first time reads 0 from the map and normally falls back to the first
    // option. With activities 11, 12 and 13, if 12 was chosen and disappears, the choice moves to
    // 11.
    if (std::ranges::find(options, chosen, &Option::id) == options.end()) {
        chosen = options.empty() ? 0 : options.front().id;
    }
    select(chosen);
    // The list scrolls to the chosen row only when the tab has changed, so a refresh doesn't pull
    // it away from the player. This must come after fillOptions, which compares the old value of
    // listed_ with tab_.
    if (std::exchange(listed_, tab_) == tab_) return;
    auto list = widget<ScrollView>("ScrollView_Select");
    const Node* row = list ? list->childWithTag(chosen) : nullptr;
    // The offset plus the row's top equals the height of the view. In a view 400 high, a row with
    // its top at 900 gives -500, which brings that top to the upper edge.
    if (row) list->scrollTo({0, list->size().height - row->bounds().top()});
}

void NewGameActivity::fillOptions(const std::vector<Option>& options) {
    auto list = widget<ScrollView>("ScrollView_Select");
    Ref<Widget> model = layouts::load("ui/NewVersionUI/NewGameActivityItem.json");
    if (!list || !model) return;
    // The position and the number of rows have to be read before the rows are removed.
    const Vec2 place = list->innerPosition();
    const size_t before = list->children().size();
    list->removeAllChildren();
    for (const Option& option : options) {
        Ref<Widget> row = model->clone();
        // The tag carries the option's id; select and refreshTab find the row by it.
        row->setTag(option.id);
        row->setName("NewGameActivityItem_" + itostr(option.id));
        row->setTouchEnabled(true);
        // A click goes to select and not to refreshTab, so the rows are not rebuilt while one of
        // them handles its own touch.
        row->onClick(this, [this](Widget* touched) {
            LOG_DEBUG("++++++++++++++++Click btn onSelect+++++++++");
            GameApi::playEffect(Sound::click);
            select(touched->tag());
        });
        engine::setText(row, "Label_Title", option.title);
        engine::setText(row, "Label_Time", option.time);
        if (tab_ == everyDay) moveToMiddle(engine::widget(row, "Label_Title"), row->size());
        engine::setVisible(row, "ImageView_Mark", option.waits);
        list->addChild(row);
    }
    list->layOut();
    // The old position is restored only for the same tab with as many rows as before; otherwise it
    // might not fit the new content.
    if (listed_ == tab_ && before == options.size()) list->setInnerPosition(place);
}

void NewGameActivity::select(int id) {
    selected_[tab_] = id;
    if (Widget* list = widget("ScrollView_Select")) {
        for (const auto& row : list->children())
            engine::setVisible(row, "ImageView_Selected", row->tag() == id);
    }
    showPage();
}

// ---- Pages

void NewGameActivity::showPage() {
    const int id = selected_[tab_];
    // The content is cleared only when another id is chosen. A refresh of the same id keeps its
    // widgets, which lets showTasks update rows in place. show() resets shownPage_ to force the
    // clearing.
    if (id != shownPage_) {
        if (Widget* content = widget("Panel_Content")) content->removeAllChildren();
        shownPage_ = id;
    }
    if (tab_ == everyDay) return id == feastRow ? showFeast() : showBoss();
    const auto& all = m_activityList.activitylist();
    const auto activity = std::ranges::find(all, id, &VActivityInfo::activityid);
    // An empty tab ends here with id 0, after the old page has been cleared.
    if (activity == all.end()) {
        LOG_DEBUG("------ActivityInfo Error-----");
        return;
    }
    tab_ == notices ? showNotice(*activity) : showTasks(*activity);
}

// The layout is loaded only into an empty panel, so showPage must have cleared it before a
// different layout is wanted. What comes back is the panel, not the page, and widgets are looked
// up by name below it.
Widget* NewGameActivity::openPage(const char* layout) {
    Widget* content = widget("Panel_Content");
    if (!content) return nullptr;
    if (content->children().empty()) {
        if (Ref<Widget> page = layouts::load(layout)) content->addChild(page);
    }
    return content;
}

void NewGameActivity::showNotice(const VActivityInfo& activity) {
    Widget* page = openPage("ui/NewVersionUI/NewGameActivityNotice.json");
    showHead(page, activity);
    // The server's text carries a backslash followed by the letter n, which becomes a real line
    // break here.
    engine::setText(page, "Label_Acitvity_Word", replace_all(activity.noticeinfo(), "\\n", "\n"));
    if (auto text = widget<ScrollView>("ScrollView_Word")) text->layOut();
}

void NewGameActivity::showTasks(const VActivityInfo& activity) {
    Widget* page = openPage("ui/NewVersionUI/NewGameActivityLatest.json");
    showHead(page, activity);
    auto tasks = widget<ScrollView>("ScrollView_Items");
    if (!tasks) return;
    // After a claim the rows stay where they are.
    const auto& all = activity.taskinfolist();
    const auto idOf = [](const auto& row) { return row->tag(); };
    const bool isNew = tasks->children().empty();
    // The tags of the rows are compared with the task ids, order included. Rows 5, 6, 7 against
    // tasks 5, 6, 7 are only filled again; against 6, 5, 7 or 5, 7 they are rebuilt.
    if (std::ranges::equal(tasks->children(), all, {}, idOf, &VActivityTaskInfo::taskid)) {
        for (const VActivityTaskInfo& task : all) {
            showTask(this, dynamic_cast<Widget*>(tasks->childWithTag(task.taskid())), task);
        }
        return;
    }
    const Vec2 place = tasks->innerPosition();
    tasks->removeAllChildren();
    for (const VActivityTaskInfo& task : all) {
        Ref<Widget> row = layouts::load("ui/NewVersionUI/NewGameActivityOption.json");
        if (!row) return;
        row->setTag(task.taskid());
        row->setName("NewGameActivityOption_" + itostr(task.taskid()));
        // The button needs the task id as its own tag, because onReward is given the button and
        // not the row.
        if (Widget* button = engine::widget(row, "Button_Get_Reward")) {
            button->setTag(task.taskid());
            button->onClick(this, &NewGameActivity::onReward);
        }
        tasks->addChild(row);
        showTask(this, row, task);
    }
    tasks->layOut();
    // A page that already had rows returns to where it was. Only a newly opened one scrolls to the
    // first task that can be claimed.
    if (!isNew) return tasks->scrollTo(place);
    const auto first = std::ranges::find(all, ActivityTaskState::claimable, stateOf);
    if (first == all.end()) return;
    tasks->scrollTo({0, tasks->size().height - tasks->childWithTag(first->taskid())->bounds().top()});
}

void NewGameActivity::showFeast() {
    Widget* page = openPage("ui/NewVersionUI/NewGameActivityEveryDay.json");
    // The feast and the boss share one layout, so each page shows its own half and hides the
    // other.
    engine::setVisible(page, "ImageView_Plush_Feast", true);
    engine::setVisible(page, "ImageView_Word_Boss", false);
    const long now = GamePlayer::GameTime();
    for (int feast : {1, 2}) {
        const std::string name = "ImageView_Power_Time" + itostr(feast);
        engine::setVisible(page, "On_" + name, feast == feasts::next(now));
        if (const auto period = feasts::period(feast)) engine::setText(page, name, hours(*period));
    }
    const bool waits = feasts::energyWaits(now);
    // This picture stands for a feast that is running but has no energy waiting.
    engine::setVisible(page, "ImageView_Get_Power", feasts::isOpen(now) && !waits);
    if (Widget* button = engine::widget(page, "Button_Get_Power")) {
        button->onClick(this, &NewGameActivity::onChicken);
        // Only the look of the button changes. It can still be pressed, and onChicken checks the
        // time itself.
        button->setBright(waits);
    }
}

void NewGameActivity::showBoss() {
    Widget* page = openPage("ui/NewVersionUI/NewGameActivityEveryDay.json");
    engine::setVisible(page, "ImageView_Plush_Feast", false);
    engine::setVisible(page, "ImageView_Word_Boss", true);
    const long now = GamePlayer::GameTime();
    const auto periods = worldBoss::periods();
    for (int number : {1, 2}) {
        const std::string name = "ImageView_Time" + itostr(number);
        const auto& period = periods[static_cast<size_t>(number - 1)];
        engine::setVisible(page, "On_" + name, number == worldBoss::next(now));
        engine::setText(page, name, period ? hours(*period) : "");
    }
    // The picture covers each case in which the boss cannot be fought now. Unless the boss was
    // killed it says closed, even during a period if the role may not take part.
    engine::setVisible(page, "ImageView_447", !worldBoss::waits(now));
    const bool killed = SpiritManager::getSpiritManager()->isBossKilled();
    engine::setPicture(
        page, "ImageView_447",
        killed ? "ui/NewVersionUI/Common/hero_soul_end.png" : "ui/NewVersionUI/Common/closed.png");
    if (Widget* button = engine::widget(page, "Button_119"))
        button->onClick(this, &NewGameActivity::onIvHero);
}

// ---- Buttons

void NewGameActivity::onReward(Widget* button) {
    LOG_DEBUG("++++++++++++++++Click btn Reward+++++++++++++++");
    // One claim at a time: m_iClaimTaskId holds a single task, and a second press before the reply
    // would make updateItem mark the wrong one.
    if (GameApi::awaitsReply("ReqActivityAwardMsg")) return;
    GameApi::playEffect(Sound::click);
    m_iClaimTaskId = button->tag();
    ReqActivityAwardMsg request;
    request.set_taskid(m_iClaimTaskId);
    GameApi::SendMsg(request);
}

void NewGameActivity::onChicken() {
    GameApi::playEffect(Sound::click);
    constexpr int notYet = 763;
    // Only the time is checked here; whether the energy was already taken is left to the server's
    // answer.
    if (!feasts::isOpen(GamePlayer::GameTime())) return GameApi::SendError(notYet);
    GameApi::SendMsg("ReqGetEnergyMsg");
}

void NewGameActivity::onIvHero() {
    LOG_DEBUG("onIvHero");
    GameApi::playEffect(Sound::click);
    const std::string& level = CLoadXml::GetXml()->GetGlobalVariablesConfigt("World_boss_turned_rating");
    // The level comes from the configuration as text and is also passed on to the message. With
    // "30", a role of level 29 is refused and one of level 30 goes on.
    if (GamePlayer::GetPlayer()->GetRole()->level() < strtoi(level)) {
        return GameApi::SendError(refusals::opensAtLevel, level);
    }
    GameApi::SendMsg("ReqShowSoulChallengeMsg");
    removeFromParent();
}

void NewGameActivity::onClose() { dismiss(); }

void NewGameActivity::closed() {
    TownMarks::getInstance()->setMainTipAniPlay(MAIN_UI_ACTIVITY, true);
    Screen::closed();
    // Not when the town itself goes.
    Town* town = Town::getInstance();
    if (town && GamePlayer::GetPlayer()->m_iMainState == MainState::activityOpen) town->ReqContinuousLogin();
}

// ---- Pages of every day

bool NewGameActivity::isCurSpiritChallengeTime() { return worldBoss::isOpen(GamePlayer::GameTime()); }

// The picture's file name is built from both values: "haohuadacan" with state 2 gives
// new_huodong_haohuadacan_2.png.
void NewGameActivity::showState(const char* what, const char* picture, int state) {
    setVisible(picture, true);
    setPicture(picture, GameApi::GetString("ui/NewVersionUI/Common/new_huodong_%s_%d.png", what, state));
}

// ---- Texts

std::string NewGameActivity::getBeforeSecondString(const std::string& text) {
    // Without an underscore, find returns npos, which min brings down to the size, so the result
    // is empty and substr doesn't throw. For "a_b_c" this gives "_b_c" and the function below
    // gives "_c".
    return text.substr(std::min(text.find('_'), text.size()));
}
std::string NewGameActivity::getFinalSecondString(const std::string& text) {
    return text.substr(std::min(text.rfind('_'), text.size()));
}
void NewGameActivity::hint(const std::string& text) { GameApi::SendError(text); }

// ---- What a frame does

void NewGameActivity::update(float seconds) {
    DailyScreen::update(seconds);
    const long now = GamePlayer::GameTime();
    // Frames come many times a second, but the offers are compared only when the clock's second
    // changes.
    if (now == second_) return;
    second_ = now;
    LOG_DEBUG("Time Check");
    // A snapshot of all that the daily pages and marks depend on. It starts as zeros while next
    // gives 1 or 2, so the first comparison always leads to an update.
    const std::array<int, 5> offers{feasts::isOpen(now), feasts::energyWaits(now), feasts::next(now),
                                    worldBoss::waits(now), worldBoss::next(now)};
    if (std::exchange(offers_, offers) != offers) updateData();
}
