#include "GameLogic/NewVersionGame/generals/GeneralPictures.h"

#include "data/CLoadXml.h"
#include "engine/base/Format.h"

namespace {
const std::string pictures = "ui/NewVersionUI/";
}

std::string namePicture(int generalId) {
    const GEN_ID_CONFIG* general = CLoadXml::GetXml()->GetGenIDConfig(generalId);
    return pictures + "general/Name/" +
           engine::format("name%03d.png", {general ? strtoi(general->data5) : 0});
}

std::string fullPicture(int generalId) {
    const GEN_ID_CONFIG* general = CLoadXml::GetXml()->GetGenIDConfig(generalId);
    return pictures + "general/image/" + (general ? general->data6 : "0") + ".png";
}

std::string soldierPicture(int generalId) {
    const GEN_ID_CONFIG* general = CLoadXml::GetXml()->GetGenIDConfig(generalId);
    return pictures + "Common/job_" + std::to_string(general ? general->data4 : 1) + ".png";
}
