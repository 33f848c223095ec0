/*
 * Puts the name, picture and clock of one of two bosses on a screen. A period id is turned into a
 * side, 1 or 2, by comparing names, and that side picks the row of the figure table; 0 stands for
 * no boss and leaves the figure as it is.
 */
#include "boss/spirit/BossFigure.h"

#include "core/GameApi.h"
#include "core/NewDateAndTimeUtil.h"
#include "data/CLoadXml.h"
#include "data/TownRows.h"
#include "engine/ui/Layout.h"

using namespace engine;

namespace {

constexpr int firstName = 862;  // texts

struct Figure {
    const char *place, *image;
    float scale, plinthWidth;
};
// Stands in the order of the sides. The 0 is not used, as side 1 takes its scale from the caller.
constexpr Figure figures[] = {{"lvbu", "7", 0, 1.6f}, {"dongzhuo", "8", 0.55f, 0.8f}};

}  // namespace

int bosses::sideOf(int periodId) {
    const SpiritInfo* period = CLoadXml::GetXml()->getSpiritInfoById(periodId);
    for (int side : {1, 2}) {
        if (period && period->data2 == nameOf(side)) return side;
    }
    return 0;
}

std::string bosses::nameOf(int side) {
    // Text 862 names side 1 and 863 side 2; another side has an empty name.
    return side == 1 || side == 2 ? GameApi::GetString(firstName + side - 1) : "";
}

void bosses::show(Node* screen, int side, float firstScale) {
    if (side == 0) return;
    const Figure& figure = figures[side - 1];
    const std::string files = "ui/NewVersionUI/";
    const std::string text = files + "Common/new_shijieboss_" + figure.place;
    setPicture(screen, "ImageView_BossName2", text + "_text.png");
    setPicture(screen, "ImageView_General", files + "general/image/" + figure.image + ".png");
    if (Widget* general = widget(screen, "ImageView_General")) {
        general->setScale(side == 1 ? firstScale : figure.scale);
    }
    if (Widget* plinth = widget(screen, "ImageView_Bottom")) plinth->setScale(figure.plinthWidth, 1);
    if (screen->find("ImageView_BossName")) {
        setPicture(screen, "ImageView_BossName", text + "_mingzi_text.png");
    }
}

void bosses::showTime(Node* screen, long seconds) {
    const std::string time = NewDateAndTimeUtil::formatGMTime(seconds);
    // The labels cut two digits each at 0, 3 and 6, so the text has to be laid out like 01:02:05.
    setText(screen, "LabelAtlas_Hour", time.substr(0, 2));
    setText(screen, "LabelAtlas_Minute", time.substr(3, 2));
    setText(screen, "LabelAtlas_Second", time.substr(6, 2));
}
