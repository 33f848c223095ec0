#pragma once
#include "battle/FinalCampaignLayer.h"
#include "battle/GameHurdleManager.h"
#include "data/CampaignRows.h"
#include "msg/KqMOpenEpic.pb.h"
#include "town/town_stage.h"
#include "vo/KqVHurdle.pb.h"

// How far the campaign has come: all stages up to this one are won, of the legends those of its chapters.
inline void winUpTo(int last, int stars = 3) {
    for (const auto& [id, row] : CLoadXml::GetXml()->GetFlightLevelData()) {
        const bool won = id <= last;
        VHurdle record;
        record.set_hurdleid(id);
        record.set_winenable(won);
        record.set_star(won ? stars : 0);
        GameHurdleManager::GetHurdleManagerIndance()->addPassHurdle(record);
    }
}

inline RespOpenEpicMsg attemptsLeft(int each, int tickets) {
    RespOpenEpicMsg reply;
    for (int i = 0; i < 10; ++i) reply.add_epichrudles()->set_surplustimes(each);
    reply.set_status(RespOpenEpicMsg::OPEN_SUCC);
    reply.set_booknum(tickets);
    return reply;
}

inline FinalCampaignLayer* openMap() { return findScreen<FinalCampaignLayer>(); }
