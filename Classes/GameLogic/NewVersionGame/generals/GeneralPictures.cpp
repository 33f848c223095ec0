/*
 * Turns a general's id into picture paths by way of its configuration row, and sets the stars and
 * the grade's name on a layout. An id without a row still gives a path, built with 0 or, for the
 * soldiers, with 1. The functions keep no state.
 */
#include "generals/GeneralPictures.h"

#include <algorithm>

#include "data/CLoadXml.h"
#include "data/GeneralRows.h"
#include "engine/base/Format.h"
#include "engine/ui/Layout.h"
#include "generals/roster/GeneralFigures.h"

namespace {
// Built when the program starts, so a static object in another file must not call these functions
// from its constructor.
const std::string pictureFolder = "ui/NewVersionUI/";
}

std::string headPicture(int generalId) {
    const GEN_ID_CONFIG* general = CLoadXml::GetXml()->GetGenIDConfig(generalId);
    return pictureFolder + "general/icon/head" + (general ? general->data5 : "0") + ".png";
}

std::string numberedHead(int number) {
    return pictureFolder + "general/icon/head" + std::to_string(number) + ".png";
}

std::string namePicture(int generalId) {
    const GEN_ID_CONFIG* general = CLoadXml::GetXml()->GetGenIDConfig(generalId);
    // The number is padded to three digits: "7" in data5 gives name007.png, and an unknown general
    // name000.png.
    return pictureFolder + "general/Name/" +
           engine::format("name%03d.png", {general ? strtoi(general->data5) : 0});
}

std::string fullPicture(int generalId) {
    const GEN_ID_CONFIG* general = CLoadXml::GetXml()->GetGenIDConfig(generalId);
    return pictureFolder + "general/image/" + (general ? general->data6 : "0") + ".png";
}

// Uses the same folder as headPicture but takes the number from data6, as fullPicture does, so
// that the two match.
std::string smallPicture(int generalId) {
    const GEN_ID_CONFIG* general = CLoadXml::GetXml()->GetGenIDConfig(generalId);
    return pictureFolder + "general/icon/head" + (general ? general->data6 : "0") + ".png";
}

std::string soldierPicture(int generalId) {
    const GEN_ID_CONFIG* general = CLoadXml::GetXml()->GetGenIDConfig(generalId);
    return pictureFolder + "Common/job_" + std::to_string(general ? general->data4 : 1) + ".png";
}

std::string gradeFrame(int grade) {
    const Gen_Quality* row = CLoadXml::GetXml()->getGenQuality(grade);
    // An unknown grade gives an empty path, unlike the general's pictures, which fall back to a
    // numbered one.
    return row ? pictureFolder + "Common/" + row->data4 : "";
}

void showStars(engine::Node* root, std::string_view image, int advance) {
    engine::setVisible(root, image, advance > 0);
    if (advance <= 0) return;
    // One picture holds all the stars; an advance above topRank uses the picture for topRank.
    engine::setPicture(
        root, image,
        pictureFolder + "Common/new_wujiang_xing_icon" + std::to_string(std::min(advance, topRank)) + ".png");
}

void showGrade(engine::Node* root, int generalId, int grade) {
    const engine::Widget* names = engine::widget(root, "Panel_GenName");
    // The number of children in Panel_GenName tells how many grades this layout has. Without that
    // panel it is 0 and nothing is touched.
    const int grades = names ? static_cast<int>(names->children().size()) : 0;
    for (int each = 1; each <= grades; ++each) {
        for (const char* part : {"ImageView_GenName", "LabelAtlas_NameQualitySuffix"}) {
            engine::setVisible(root, part + std::to_string(each), each == grade);
        }
    }
    // With five grades and a grade of 3, only ImageView_GenName3 gets the picture. A grade outside
    // 1 to 5 leaves all the names hidden.
    if (grade >= 1 && grade <= grades) {
        engine::setPicture(root, "ImageView_GenName" + std::to_string(grade), namePicture(generalId));
    }
}
