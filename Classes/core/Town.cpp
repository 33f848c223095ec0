/*
 * Decides whether the role's level opens a feature, and dims the doors of those still shut.
 */
#include "core/Town.h"

#include "data/Cells.h"
#include "data/CLoadXml.h"
#include "vo/KqVRole.pb.h"

// No gate means open at every level.
bool Town::isReached(SettingName gate) {
    return gate.isNone() || GamePlayer::GetPlayer()->GetRole()->level() >=
                                strtoi(CLoadXml::GetXml()->GetGlobalVariablesConfigt(gate));
}

void Town::showReached(engine::Node* door, SettingName gate) {
    constexpr int closed = 140;
    if (door) door->setOpacity(isReached(gate) ? 255 : closed);
}
