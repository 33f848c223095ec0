/*
 * Shows the owned generals in four rows, one for each camp, and reports the one that is tapped.
 * The constructor loads the layout and has addCamp fill each row from GeneralManager, in its order
 * of strength; a tap closes the picker and passes the id to the handler set with onChosen. The two
 * free functions are small touch and colour effects.
 */
#include "generals/GeneralPicker.h"

#include "core/GameApi.h"
#include "core/Quality.h"
#include "engine/scene/Action.h"
#include "engine/ui/ScrollView.h"
#include "generals/GeneralManager.h"
#include "generals/GeneralPictures.h"
#include "vo/KqVSimpleGen.pb.h"

using namespace engine;

void shrinkWhilePressed(Widget* widget) {
    widget->onTouch(widget, [](Widget* pressed, TouchEvent event) {
        // A move leaves the scale alone, so the widget stays small while the finger slides; other
        // events, such as a release, bring it back to 1.
        if (event != TouchEvent::moved) pressed->setScale(event == TouchEvent::pressed ? 0.8f : 1);
    });
}

void blink(Widget* arrow) {
    if (!arrow) return;
    // One round from grey to full colour takes a second.
    arrow->run(repeatForever(sequence({tintTo(0.5f, {128, 128, 128}), tintTo(0.5f, {255, 255, 255})})));
}

GeneralPicker::GeneralPicker(int chosenId) : Screen("FTrainingGenSelectPanel") {
    load("ui/NewVersionUI/FTrainingGenSelectPanel3.json", Margins::open);
    onClick("Button_Close", &GeneralPicker::close);
    for (int camp = 1; camp <= 4; ++camp) addCamp(camp, chosenId);
    popUp(Outside::closes);
}

void GeneralPicker::addCamp(int camp, int chosenId) {
    auto list = widget<ScrollView>("ScrollView_" + itostr(camp));
    if (!list) return;
    const std::vector<int> ids = GeneralManager::getInstance()->getGenIdsByCamp(camp, 1);
    setVisible("Label_nobody" + itostr(camp), ids.empty());
    const Widget* chosen = nullptr;
    for (int id : ids) {
        Ref<Widget> cell = layouts::load("ui/NewVersionUI/FTrainingGenItem.json");
        if (!cell) return;
        // The ids were just taken from the owned generals, so each one is found here.
        const VSimpleGen* general = GeneralManager::getInstance()->GetSimpleGen(id);
        // The count is taken before the cell is added, so the first cell of camp 2 is
        // Panel_item0_2.
        cell->setName("Panel_item" + itostr(static_cast<int>(list->children().size())) + "_" + itostr(camp));
        engine::setText(cell, "LabelAtlas_lv", itostr(general->level()));
        engine::setPicture(cell, "ImageView_frame", QualityFrameImage(general->quality()));
        engine::setPicture(cell, "ImageView_head", headPicture(id));
        engine::setPicture(cell, "ImageView_DetailJop", soldierPicture(id));
        engine::setVisible(cell, "ImageView_genSelectMark", id == chosenId);
        shrinkWhilePressed(cell);
        cell->onClick(this, [this, id](Widget*) {
            close();
            chosen_(id);
        });
        if (id == chosenId) chosen = cell;
        list->addChild(cell);
    }
    constexpr float gap = 10;  // cuts the last one: the row goes on
    list->layOut(1, {gap, 0});
    // Must follow layOut, which gives the cells their positions. In a list 600 wide, a chosen cell
    // at 400 gives 300 - 400 = -100, which moves the row left until the cell is in the middle.
    if (chosen) list->scrollTo({list->size().width / 2 - chosen->position().x, 0});
}
