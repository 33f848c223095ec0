/*
 * Turns a general's message data into what the screens show: an array of figures by attribute, a
 * whole percentage of experience, and a name with its coloured frame.
 */
#include "generals/roster/GeneralFigures.h"

#include <algorithm>

#include "core/GameApi.h"
#include "core/Quality.h"
#include "engine/ui/Label.h"
#include "engine/ui/Layout.h"
#include "vo/KqVGenInfo.pb.h"
#include "vo/KqVSimpleGen.pb.h"

using namespace engine;

Figures figuresOf(const VGenInfo& general) {
    return {0, general.attack(), general.defend(), general.soldiernum(),
            0, general.crit(),   general.miss(),   general.hit()};
}

int experiencePercent(const VSimpleGen& general) {
    // The fraction is cut off, not rounded: 99.7 becomes 99.
    return static_cast<int>(percentOf(general.exp(), general.nextlevelupexp()));
}

void showName(Node* root, const GEN_ID_CONFIG& general, int quality) {
    setText(root, "Label_GenName", general.data2);
    if (auto name = widget<Label>(root, "Label_GenName")) name->setColor(QualityInkColor(quality));
    if (root && root->find("ImageView_qualityFrame")) {
        // A quality of 0 or less takes the frame of quality 1.
        setPicture(root, "ImageView_qualityFrame", QualityFrameImage(std::max(quality, 1)));
    }
}
