/*
 * Puts a general's data on the widgets of a loaded layout. The functions keep no state and can be
 * called again on the same cell when the data changes.
 */
#include "battle/lineup/GeneralCard.h"

#include <algorithm>

#include "core/GameApi.h"
#include "core/Quality.h"
#include "engine/ui/Layout.h"
#include "generals/GeneralPictures.h"
#include "vo/KqVGenCombatPower.pb.h"
#include "vo/KqVSimpleGen.pb.h"

using namespace engine;

void showGeneral(Widget* cell, const VSimpleGen& general, const std::string& number) {
    const int id = general.genid();
    setPicture(cell, "ImageView_color" + number, QualityFrameImage(general.quality()));
    setText(cell, "LabelAtlas_generallv" + number, itostr(general.level()));
    // The panel of a place has the same name as the head in it.
    const std::string head = "ImageView_general" + number;
    // The search goes on from the child found, so that the picture goes to the head and not to the
    // panel around it.
    if (Node* picture = cell->child(head)) setPicture(picture, head, smallPicture(id));
    showStars(cell, "ImageView_star" + number, general.generaladvance());
    setPicture(cell, "ImageView_Job" + number, soldierPicture(id));
}

void showGeneralName(Widget* cell, const VSimpleGen& general) {
    constexpr int qualities = 11;
    // The layout has a name and a suffix for each of 11 qualities, and one pair is visible. A
    // quality of 0 shows as 1, one of 14 as 11.
    const int shown = std::clamp(general.quality(), 1, qualities);
    for (int quality = 1; quality <= qualities; ++quality) {
        setVisible(cell, "ImageView_genName" + itostr(quality), quality == shown);
        setVisible(cell, "LabelAtlas_NameQualitySuffix" + itostr(quality), quality == shown);
    }
    setPicture(cell, "ImageView_genName" + itostr(shown), namePicture(general.genid()));
}

void showSoldiers(Widget* cell, const VGenCombatPower& power) {
    // 64 bits keep left * 100 from overflowing: 30 million soldiers already give 3 billion. The
    // division drops the fraction, so 1 of 3 fills 33 percent, and a total of 0 leaves the bar
    // empty.
    const int64_t all = power.totalsoldiernum(), left = power.cursoldiernum();
    setPercent(cell, "LoadingBar_bloodBar", all > 0 ? static_cast<float>(left * 100 / all) : 0);
}
