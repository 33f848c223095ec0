/*
 * Lets the player choose which general takes an item of experience, by a click or by holding the
 * cell. Each sending looks the stack up again by place and item id, because the bag may have
 * changed since the screen opened. Replies don't redraw the cells directly: they change the store
 * of generals, and the regular update notices this by the store's count of changes. Apart from
 * that, the handler of the reply has a counter flash on the cell of the general who took one.
 */
#include "items/bag/NewBackpackGenUser.h"

#include <utility>

#include "core/GameApi.h"
#include "core/GamePlayer.h"
#include "core/Quality.h"
#include "data/CLoadXml.h"
#include "data/GeneralRows.h"
#include "engine/scene/Action.h"
#include "engine/ui/ScrollView.h"
#include "generals/GeneralManager.h"
#include "generals/GeneralPictures.h"
#include "items/bag/ItemUse.h"
#include "items/GameBagManager.h"
#include "vo/KqVItem.pb.h"
#include "vo/KqVRole.pb.h"
#include "vo/KqVSimpleGen.pb.h"

using namespace engine;

namespace {

void showGrowth(Widget* cell, const VSimpleGen& general) {
    setText(cell, "LabelAtlas_GenLv", itostr(general.level()));
    const int next = general.nextlevelupexp();
    // A general with nothing left to reach has 0 here; the bar is then switched off, which also
    // avoids dividing by zero. Otherwise 150 of 600 fills a quarter.
    setEnabled(cell, "LoadingBar_GenExp", next > 0);
    if (next > 0)
        setPercent(cell, "LoadingBar_GenExp",
                   100.f * static_cast<float>(general.exp()) / static_cast<float>(next));
}

}  // namespace

NewBackpackGenUser::NewBackpackGenUser(const VItem& stack)
    : Screen("NewBackpackGenUser"), position_(stack.pos()), itemId_(stack.itemid()) {
    GameApi::playEffect(Sound::opening);
    load("ui/NewVersionUI/NewBackpackGenUser.json");
    onClick("Button_ClosedGenExpPrompt", &NewBackpackGenUser::OnClosedGenExpPrompt);
    // Pointers into the manager's map, for sorting without copies. They are used only within the
    // constructor, so later changes of the map don't matter.
    std::vector<const VSimpleGen*> generals;
    for (const auto& [id, general] : GeneralManager::getInstance()->GetSimpleGenMap()) {
        generals.push_back(&general);
    }
    std::ranges::sort(generals, CompareGetGen);
    for (const VSimpleGen* general : generals) addGeneral(*general);
    if (auto list = widget<ScrollView>("ScrollView_GenList")) {
        list->layOut(2);
        list->scrollToTop();
    }
    // Fills levels and bars before the screen is first seen. It takes effect because shownChanges_
    // starts at -1.
    update(0);
    startUpdate();
    popUp();
}

void NewBackpackGenUser::addGeneral(const VSimpleGen& general) {
    const int generalId = general.genid();
    auto list = widget<ScrollView>("ScrollView_GenList");
    Ref<Widget> cell = layouts::load("ui/NewVersionUI/NewBackpackGenItem.json");
    if (!list || !cell) return;
    cell->setTag(generalId);
    // cellOf finds the cell by this name, so both have to build it in the same way.
    cell->setName("simpleGen_" + itostr(generalId));
    engine::setPicture(cell, "ImageView_HeadPic", headPicture(generalId));
    engine::setPicture(cell, "ImageView_HeadPickuang", QualityFrameImage(general.quality()));
    engine::setPicture(cell, "ImageView_GenName", namePicture(generalId));
    engine::setPicture(cell, "ImageView_Job", soldierPicture(generalId));
    showStars(cell, "ImageView_Stars", general.generaladvance());

    // A cell held down sends first after half a second and then four times a second. A shorter
    // touch ends the timer before it fires and sends once, through the click.
    constexpr float untilRepeated = 0.5f, pause = 0.25f;
    cell->onClick(this, [this, generalId](Widget*) { SendAddGenExpMSG(generalId); });
    cell->onTouch(this, [this, generalId](Widget*, TouchEvent event) {
        if (event == TouchEvent::pressed) {
            every(
                "held", pause, [this, generalId] { SendAddGenExpMSG(generalId); }, untilRepeated);
        } else if (event != TouchEvent::moved) {
            stopTimer("held");
        }
    });
    list->addChild(cell);
}

Widget* NewBackpackGenUser::cellOf(int generalId) const { return widget("simpleGen_" + itostr(generalId)); }

void NewBackpackGenUser::OnClosedGenExpPrompt() {
    // Otherwise a cell still held would go on sending while the screen closes.
    stopTimer("held");
    dismiss();
}

void NewBackpackGenUser::SendAddGenExpMSG(int generalId) {
    GameApi::playEffect(Sound::click);
    const VItem* stack = GameBagManager::getIndance()->getOneItemToBag(position_, false);
    const VSimpleGen* general = GeneralManager::getInstance()->GetSimpleGen(generalId);
    constexpr int notEnough = 44, notAboveTheRole = 828;
    // The stack is used up, or something else lies at its place now. The timer has to stop, or a
    // held cell would repeat the message with each beat.
    if (!stack || stack->itemid() != itemId_) {
        stopTimer("held");
        return GameApi::SendError(notEnough);
    }
    const S_GEN_EXP* need = general ? CLoadXml::GetXml()->GetGenExp(general->level()) : nullptr;
    // At the role's own level a general may not fill his bar. If 600 are needed, he is refused
    // from 599 on and still served at 598. Without a general or a row for his level this check is
    // passed over.
    if (need && general->level() == GamePlayer::GetPlayer()->GetRole()->level() &&
        general->exp() + 1 >= need->data2) {
        stopTimer("held");
        return GameApi::SendError(notAboveTheRole);
    }
    useItem(*stack, 1, generalId);
}

// ---- What shows

void NewBackpackGenUser::update(float) {
    const GeneralManager* generals = GeneralManager::getInstance();
    // Stores the new count and compares the old one with it, so a call without changes ends here.
    if (std::exchange(shownChanges_, generals->changes()) == generals->changes()) return;
    for (const auto& [id, general] : generals->GetSimpleGenMap()) {
        // Generals who came after the screen opened have no cell and are passed over.
        if (Widget* cell = cellOf(id)) showGrowth(cell, general);
    }
}

void NewBackpackGenUser::updateGenExpPrompt(int generalId) {
    Widget* cell = cellOf(generalId);
    if (!cell) return;
    // The label itself keeps the count, so it starts afresh with each opening of the screen.
    const std::string count = itostr(strtoi(text(cell, "Label_GenAddTimes")) + 1);
    engine::setText(cell, "Label_GenAddTimes", count);
    Widget* sign = engine::widget(cell, "Label_GenAddTimes_x");
    Widget* number = engine::widget(cell, "Label_GenAddTimes");
    if (!sign || !number) return;
    // The sign is placed after the number has its new text, because the width may have changed: a
    // number at 100, 20 wide, puts it at 85.
    sign->setPosition(number->position().x - number->size().width / 2 - 5, number->position().y);
    for (Widget* part : {sign, number}) {
        // Ends the fading of the previous count; otherwise a quick second one would be blanked out
        // too early.
        part->stopActions();
        part->run(sequence({fadeIn(0.01f), delay(0.3f), fadeOut(0.01f)}));
    }
}
