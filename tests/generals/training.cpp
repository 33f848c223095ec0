/*
 * Tests the training hall: what a rise costs with the coin at hand, and what the general, the
 * labels and the buttons show after each kind of answer. The constructor gives every general the
 * same seven trainings at level 0 before the player enters. openHall() then leads to the chosen
 * general and must come before train(), which compares the request with him. train() checks what
 * was sent and answer() plays the server, so the two mostly go in pairs.
 */
#include "core/GameApi.h"
#include "generals/GeneralManager.h"
#include "generals/training/TrainingPanel.h"
#include "msg/KqMTrainingLevelUp.pb.h"
#include "town/town_stage.h"

using namespace engine;

namespace {

using Reply = RespTrainingLevelUpMsg;
// A training id is 1000 times the type plus the level, so the hall's ids begin at 3000 and its
// level 19 is 3019.
constexpr int hall = 3, firstOfHall = 3000;

class Training : public TownStage {
  protected:
    Training() {
        for (VSimpleGen& general : *reply.mutable_simplegenlist()) {
            // A figure above 0 leaves the general room to rise; 0 marks one at his highest level,
            // as a test below uses it.
            general.set_nextlevelupexp(100);
            for (int type = 1; type <= 7; ++type) *general.add_vtraininglist() = training(type, 0);
        }
    }
    static VTraining training(int type, int level) {
        VTraining one;
        one.set_trainingtype(static_cast<ETrainingType>(type));
        one.set_traininglevel(level);
        one.set_trainingid(1000 * type + level);
        return one;
    }
    // Reads the store and not a label, so it also works when no screen is open.
    static int levelOf(int general) {
        return trainingOf(*GeneralManager::getInstance()->GetSimpleGen(general), hall)->traininglevel();
    }
    // The first general of the third camp; all are of level 20.
    void openHall() {
        enter();
        FinalMainLayer::getInstance()->OnTrainingHallMission();
        run(0.3);
        tap("Panel_item0_3");
        run(0.5);
        tap("Panel_item_3");
        run(0.3);
        chosen = GeneralManager::getInstance()->getGenIdsByCamp(3, 1).front();
    }
    // Two taps may send only one request, because the second falls while the answer is still due.
    // times is what the request carries as its status, 1 for the one-level button and 2 for the
    // ten-level one, and not a number of levels.
    void train(const char* button, int times) {
        tap(button);
        tap(button);
        ASSERT_TRUE(isAsked("ReqTrainingLevelUpMsg")) << "once";
        ReqTrainingLevelUpMsg request;
        ASSERT_TRUE(decode(request, lastBody));
        EXPECT_EQ(request.status(), times);
        EXPECT_EQ(request.generalid(), chosen);
        EXPECT_EQ(request.trainingtype(), hall);
    }
    void answer(Reply::Status status, int level = 0) {
        Reply answer;
        answer.set_status(status);
        // Only a success brings a training and the coin, so level counts for nothing with any
        // other status.
        if (status == Reply::SUCC) {
            *answer.mutable_training() = training(hall, level);
            answer.set_rolecoin(500);
        }
        tell("ReqTrainingLevelUpMsg", answer);
        run(0.1);
    }
    static bool live(const char* button) { return find(button)->isTouchEnabled(); }

    int chosen = 0;
};

}  // namespace

TEST_F(Training, CostsAsManyLevelsAsThePurseAllows) {
    // The first levels cost 175, 400 and 675.
    const struct {
        int from, levels, coin, cost;
    } cases[] = {{0, 3, 5000, 1250}, {0, 9, 1249, 575}, {0, 9, 1250, 1250}, {0, 9, 10, 175},
                 {0, 0, 5000, 175},  {1, 1, 5000, 400}, {100, 5, 5000, 0}};
    // The first three levels cost 1250 together. With 1249 the third no longer fits and the sum
    // stops at 175 + 400 = 575. With 10 coins, or with no levels asked for, the price of the next
    // level is still given. At level 100 nothing is left to buy, so the cost is 0.
    for (auto [from, levels, coin, cost] : cases)
        EXPECT_EQ(costOfLevels(firstOfHall + from, levels, coin), cost)
            << from << " " << levels << " " << coin;
}

TEST_F(Training, RaisesTheChosenGeneral) {
    openHall();
    EXPECT_EQ(textOf("Label_property_next"), "220");
    train("Button_upOneLv", 1);
    answer(Reply::SUCC, 1);
    EXPECT_EQ(levelOf(chosen), 1);
    EXPECT_EQ(player->GetRole()->coin(), 500);
    EXPECT_EQ(textOf("Label_lv_cur"), "1");
    EXPECT_EQ(text(find("Panel_item_3"), "LabelAtlas_lv"), "1");

    train("Button_upOneLv", 1);
    // A success without a training in it must not set the level back to a default.
    tell("ReqTrainingLevelUpMsg", [] {
        Reply bare;
        bare.set_status(Reply::SUCC);
        return bare;
    }());
    EXPECT_EQ(levelOf(chosen), 1) << "the answer doesn't tell it";

    for (auto [status, line] : {std::pair(Reply::TYPE_ERROR, 1002),
                                {Reply::LEVEL_IS_NOT_ENOUGH, 1003},
                                {Reply::UNKNOW_ERROR, 1000},
                                {Reply::MAX_LEVEL_ERROR, 1005},
                                {Reply::LEVEL_LIMIT_NOT_OPEN, 644}}) {
        // Each refusal answers a request of its own. That the next round can send one shows that a
        // refusal frees the buttons again.
        train("Button_upTenLv", 2);
        answer(status);
        EXPECT_EQ(tip(), GameApi::GetString(line));
        EXPECT_EQ(levelOf(chosen), 1);
    }
    // Nobody trains beyond his own level.
    train("Button_upTenLv", 2);
    answer(Reply::SUCC, 20);
    EXPECT_FALSE(live("Button_upOneLv") || live("Button_upTenLv"));
    EXPECT_TRUE(find("Panel_maxLv")->isVisible());
    // Copied after the answer, so it carries the training of level 20 when the whole general is
    // put back.
    VSimpleGen topmost = *GeneralManager::getInstance()->GetSimpleGen(chosen);
    topmost.set_nextlevelupexp(0);
    GeneralManager::getInstance()->SetSimpleGen(topmost);
    run(0.1);
    EXPECT_TRUE(find("ImageView_genMaxLv")->isVisible());
    EXPECT_FALSE(find("Panel_genNotMaxLv")->isEnabled());
    topmost.set_nextlevelupexp(100);
    // At level 200 his own level no longer holds him back, so at training level 100 it is the hall
    // that ends, and another label says so.
    topmost.set_level(200);
    GeneralManager::getInstance()->SetSimpleGen(topmost);
    GeneralManager::getInstance()->updateSimpleGenTraining(chosen, training(hall, 100));
    run(0.1);
    EXPECT_TRUE(find("Label_upTenLvPassMax")->isVisible()) << "the hall has no more to teach";
    EXPECT_FALSE(find("Panel_maxLv")->isVisible());
    tap("Button_left");
    run(0.1);
    EXPECT_TRUE(live("Button_upOneLv"));

    // The answer comes when everything is closed, and still belongs to him.
    tap("Button_upOneLv");
    player->GetRegisterLayer("FinalTrainingHallLayer")->removeFromParent();
    // The answer names no general, so the client has to know whom it asked for. Level 19 differs
    // from the 100 stored before, which shows that it was booked.
    Reply late;
    late.set_status(Reply::SUCC);
    *late.mutable_training() = training(hall, 19);
    tell("ReqTrainingLevelUpMsg", late);
    EXPECT_EQ(levelOf(chosen), 19);
}
