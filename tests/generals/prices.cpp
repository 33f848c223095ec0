/*
 * Recruits on the practice server and compares what the purse loses with the price labels in the
 * pub's layout. Each currency is tried twice, as the first turn is free, and then ten are
 * recruited at once.
 */
#include "engine/files/Files.h"
#include "engine/ui/Layout.h"
#include "msg/kqMRecruitGeneralCmd.pb.h"
#include "server/ServerTest.h"

// Prices stand in the pub's layout, and the practice server has its own.
TEST_F(ServerTest, RecruitingCostsWhatThePubSays) {
    engine::files::setSearchPaths({SOURCE_DIR "/sample/layouts/", PACK_DIR "/"});
    const auto pub = engine::layouts::load("ui/NewVersionUI/NewRecruitLayer_6.json");
    server.order("role");
    // The server answers this order with the amount as text.
    const auto purse = [&](const char* money) {
        return std::stoi(server.order(std::string("player ") + money));
    };
    const auto recruit = [&](RecruitType kind) {
        ReqRecruitGeneralMsg request;
        request.set_recruittype(kind);
        return ask<RespRecruitGeneralMsg>(request);
    };
    for (auto [kind, money, price] : {std::tuple(RecruitType_Coin, "coin", "LabelAtlas_Left"),
                                      {RecruitType_Gold, "gold", "LabelAtlas_Middle"}}) {
        // Starting from 5000, the free turn leaves 5000, and what the second turn takes is the
        // price.
        server.order(std::string(money) + " 5000");
        EXPECT_EQ(recruit(kind).status(), RespRecruitGeneralMsg::RECRUIT_SUCC);
        EXPECT_EQ(purse(money), 5000) << "the first is free";
        recruit(kind);
        EXPECT_EQ(std::to_string(5000 - purse(money)), engine::text(pub.get(), price));
    }
    // Read afresh, since the paid turn has already lowered it.
    const int gold = purse("gold");
    ask<RespRecruitGeneralTenTimesMsg>(ReqRecruitGeneralTenTimesMsg());
    EXPECT_EQ(std::to_string(gold - purse("gold")), engine::text(pub.get(), "LabelAtlas_Right"));
}
