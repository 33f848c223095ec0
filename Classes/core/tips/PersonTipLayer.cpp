/*
 * Opens the common layout of the tips about people and fills it. The derived types call show()
 * once they have their data.
 */
#include "core/tips/PersonTipLayer.h"

#include "core/GameApi.h"

using namespace engine;

PersonTipLayer::PersonTipLayer(std::string registeredName)
    : TipLayer(std::move(registeredName), "ui/NewVersionUI/NewSignIn_Tips.json", "ScrollView_BG",
               "ImageView_Bg") {}

// Builds the paths from numbers, head 12 is head12.png, while namePicture must bring its own
// extension.
void PersonTipLayer::show(int head, const std::string& namePicture, int soldierType, int number,
                          const std::string& description) {
    setPicture("ImageView_Head", format("ui/NewVersionUI/general/icon/head%d.png", {head}));
    setPicture("ImageView_Name", "ui/NewVersionUI/general/Name/" + namePicture);
    setPicture("ImageView_Job", format("ui/NewVersionUI/Common/job_%d.png", {soldierType}));
    setText("Label_Number", itostr(number));
    setText("Label_Description", description);
}
