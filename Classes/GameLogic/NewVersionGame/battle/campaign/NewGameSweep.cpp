/*
 * Plays back the result of a sweep row by row and locks the way out until the end is reached. The
 * constructor builds the rows from the shared sweep data, with their parts hidden and queued as
 * steps. A single timer named "reveal" then drives showNext and scrollOn, each of which sets it
 * for the next move. A touch can cut this short through hurry; both ways end in finish, which
 * unlocks scrolling and closing. Closing the screen drops the sweep data.
 */
#include "battle/campaign/NewGameSweep.h"

#include "battle/campaign/SweepPreparation.h"
#include "core/GameApi.h"
#include "core/GamePlayer.h"
#include "data/ItemRows.h"
#include "engine/anim/Figure.h"
#include "engine/scene/Action.h"
#include "generals/GeneralPictures.h"
#include "items/GameBagManager.h"

using namespace engine;

namespace {

constexpr float popSeconds = 0.15f;
constexpr size_t itemsOfShortRow = 5, thingsOfShortRow = 8;

// Souls are pictured by the general's head on a fixed frame, items by their icon and a frame for
// their quality. An item without data still shows its count but keeps the layout's pictures.
void showThing(Widget* row, const std::string& slot, const Reward& thing) {
    setText(row, "LabelAtlas_Num" + slot, "x" + itostr(thing.count));
    if (thing.kind == Reward::souls) {
        setPicture(row, "ImageView_Get" + slot, headPicture(thing.id));
        setPicture(row, "ImageView_Q" + slot, "ui/NewVersionUI/Common/new_yinghun_k_bg.png");
    } else if (const VItemData* item = GameBagManager::getIndance()->getOneVItemData(thing.id)) {
        setPicture(row, "ImageView_Get" + slot, "ui/NewVersionUI/Item/" + item->icon);
        setPicture(row, "ImageView_Q" + slot,
                   "ui/NewVersionUI/Common/EQuality" + itostr(item->quality) + ".png");
    }
}

}  // namespace

Ref<Screen> NewGameSweep::create() {
    if (NewGameSweepData::getInstance()->showsResult) return make<NewGameSweep>();
    return make<SweepPreparation>();
}

NewGameSweep::NewGameSweep() : Screen("NewGameSweep") {
    useAnimations("Ani/NewGameSweepEffect/NewGameSweepEffect.ExportJson");
    load("ui/NewVersionUI/NewGameSweepEnd.json");
    onClick("Button_Close", &NewGameSweep::OnClose);
    popUp();
    list_ = widget<ScrollView>("ScrollView_Show");
    Ref<Widget> end = layouts::load("ui/NewVersionUI/NewGameSweepEnd_Cell3.json");
    if (!list_ || !end) return;
    // Locked only after the check above, so a screen that lacks its list or end cell can still be
    // closed.
    setUsable(root(), "Button_Close", false);
    clip(list_, 3);
    list_->setDirection(ScrollDirection::none);

    const auto& sweeps = NewGameSweepData::getInstance()->sweeps;
    for (const auto& sweep : sweeps) addRow(sweep);
    // From the bottom up, the first battle is on top; a single short row stands a little higher.
    const bool alone = sweeps.size() == 1 && sweeps[0].items.size() <= itemsOfShortRow;
    // With an end cell 100 high and rows of 200 and 150, the end stands at 0, the second row at
    // 100 and the first at 250, which makes the inside 450 high. A single short row moves up by
    // the end's height: the end at 100, the row at 200.
    float y = alone ? end->size().height : 0;
    end->setPosition(0, y);
    y += end->size().height;
    end_ = end;
    list_->addChild(end);
    for (auto row = rows_.rbegin(); row != rows_.rend(); ++row) {
        row->widget->setPosition(0, y);
        y += row->widget->size().height;
    }
    list_->setInnerSize({list_->size().width, y});
    list_->scrollToTop();
    after("reveal", popSeconds, [this] { showNext(); });
    constexpr int beforeWidgets = -1000;
    // Listens ahead of the widgets, so during the playback a touch hurries it instead of reaching
    // a button. Once hurry returns false the touch goes on, and the close button can work.
    touch::listen(this, beforeWidgets, {.began = [this](const Touch&) { return hurry(); }, .swallow = true});
}

void NewGameSweep::addRow(const NewGameSweepData::Sweep& sweep) {
    const int number = static_cast<int>(rows_.size()) + 1;
    // Five items and three souls make eight and still fit the short row; a sixth item or a ninth
    // thing needs the tall one.
    const bool tall =
        sweep.items.size() > itemsOfShortRow || sweep.items.size() + sweep.souls.size() > thingsOfShortRow;
    Ref<Widget> cell = layouts::load(tall ? "ui/NewVersionUI/NewGameSweepEnd_Cell1.json"
                                          : "ui/NewVersionUI/NewGameSweepEnd_Cell2.json");
    if (!cell) return;
    cell->setTag(number);
    list_->addChild(cell);
    Row row{cell, {}};
    // Hides a part and queues it for showNext. It reports false when the layout has no such part,
    // which tells the loop over the things that the slots have run out.
    const auto add = [&](const std::string& name, float scale, float wait = 0) {
        Node* widget = cell->find(name);
        if (!widget) return false;
        widget->setVisible(false);
        row.steps.push_back({widget, scale, wait});
        return true;
    };
    engine::setPicture(cell, "ImageView_FightNumber",
                       "ui/NewVersionUI/Common/zhan_" + itostr(number) + ".png");
    engine::setText(cell, "Label_EXP", itostr(sweep.exp));
    engine::setText(cell, "Label_GOLD", itostr(sweep.coin));
    // Hidden here because not all of these get a step: a row without experience or coins must not
    // show their pictures, and the fight number is brought out by showNext.
    engine::setVisible(cell, "ImageView_FightNumber", false);
    engine::setVisible(cell, "ImageView_EXP", false);
    engine::setVisible(cell, "ImageView_GOLD", false);
    engine::setVisible(cell, "ImageView_NoGet", false);

    add("ImageView_TopLine", 1);
    if (sweep.exp != 0) add("ImageView_EXP", 1, popSeconds);
    if (sweep.coin != 0) add("ImageView_GOLD", 1);
    if (sweep.items.empty()) add("ImageView_NoGet", 1, popSeconds);
    std::vector<Reward> things = sweep.items;
    things.insert(things.end(), sweep.souls.begin(), sweep.souls.end());
    for (size_t i = 0; i < things.size(); ++i) {
        const std::string slot = itostr(static_cast<int>(i) + 1);
        // The first thing waits a little longer than the others, to set it apart from the sums.
        // Things beyond the last slot aren't shown.
        if (!add("ImageView_Kuang" + slot, 0.7f, i == 0 ? popSeconds : 0)) break;
        showThing(cell, slot, things[i]);
    }
    rows_.push_back(row);
}

void NewGameSweep::showNext() {
    // The new level comes first.
    if (GamePlayer::GetPlayer()->GetRegisterLayer("NewLevelUpInfo")) {
        // Looks again every 0.15 seconds while the level-up screen is open, without using up a
        // step.
        return after("reveal", popSeconds, [this] { showNext(); });
    }
    if (row_ == rows_.size()) return finish();
    const Row& row = rows_[row_];
    engine::setVisible(row.widget, "ImageView_FightNumber", true);
    if (step_ < row.steps.size()) {
        const Step& step = row.steps[step_++];
        step.widget->setScale(0);
        step.widget->setVisible(true);
        step.widget->run(sequence({delay(step.wait), scaleTo(popSeconds, step.scale)}));
        // The next call comes when this part has reached its full size: with a wait of 0.15
        // seconds that is 0.3 seconds from now.
        return after("reveal", step.wait + popSeconds, [this] { showNext(); });
    }
    step_ = 0;
    // The index moves on before the test, so after the last row it equals the number of rows, and
    // hurry knows by this that nothing is left.
    if (++row_ == rows_.size()) return finish();
    after("reveal", popSeconds, [this] { scrollOn(); });
}

void NewGameSweep::scrollOn() {
    constexpr float scrollSeconds = 0.5f;
    const Vec2 now = list_->innerPosition();
    // row_ already names the coming row, so the list moves by that row's height. From -300 with
    // rows of 200 it goes to -100 and then to 0, the bottom, where the cap holds it.
    list_->scrollTo({now.x, std::min(now.y + rows_[row_].widget->size().height, 0.f)}, scrollSeconds);
    after("reveal", scrollSeconds, [this] { showNext(); });
}

bool NewGameSweep::hurry() {
    if (row_ == rows_.size() || GamePlayer::GetPlayer()->GetRegisterLayer("NewLevelUpInfo")) return false;
    // A timer left running would call showNext, and with it finish, a second time, or let scrollOn
    // read past the last row.
    stopTimer("reveal");
    for (; row_ < rows_.size(); ++row_) {
        engine::setVisible(rows_[row_].widget, "ImageView_FightNumber", true);
        for (const Step& step : rows_[row_].steps) {
            // Stops a growth that is still under way or waiting, which would otherwise overwrite
            // the scale set below.
            step.widget->stopActions();
            step.widget->setVisible(true);
            step.widget->setScale(step.scale);
        }
    }
    list_->scrollToBottom(0.3f);
    finish();
    return true;
}

void NewGameSweep::finish() {
    engine::setVisible(end_, "ImageView_TopLine", true);
    if (Node* stamp = end_->find("ImageView_SweepOver")) {
        auto effect = Figure::create("NewGameSweepEffect");
        effect->setPosition(stamp->position());
        effect->play("Animation1", Loop::once);
        // One level below the stamp, so the effect plays behind it.
        stamp->parent()->addChild(effect, stamp->z() - 1);
        stamp->setScale(0);
        stamp->setVisible(true);
        stamp->run(sequence({scaleTo(popSeconds, 1.5f), scaleTo(popSeconds, 0.7f), scaleTo(popSeconds, 1)}));
    }
    list_->setDirection(ScrollDirection::vertical);
    setUsable(root(), "Button_Close", true);
    if (Widget* page = widget("Panel_Bottom")) {
        page->setTouchEnabled(true);
        page->onClick(this, &NewGameSweep::OnClose);
    }
}

void NewGameSweep::OnClose() { dismiss(); }

// The rows were filled from this data at the start, so it can go now, and the next sweep begins
// with a fresh instance.
void NewGameSweep::closed() {
    NewGameSweepData::deleteSelf();
    Screen::closed();
}
