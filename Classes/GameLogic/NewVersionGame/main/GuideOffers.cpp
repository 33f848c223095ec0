// The guide itself doesn't know which screens are open: every frame the main screen offers it the steps whose
// control can be seen, and the one that is due shows.
#include <algorithm>
#include <initializer_list>
#include <string_view>
#include <utility>

#include "core/GameApi.h"
#include "core/GamePlayer.h"
#include "core/guide/NewGuideManager.h"
#include "generals/GeneralManager.h"
#include "main/FinalMainLayer.h"
#include "main/FoldingButtons.h"
#include "main/StatusBar.h"
#include "vo/KqVGenSoul.pb.h"
#include "vo/KqVRole.pb.h"

using namespace engine;

namespace {

// uncovered: no other screen keeps touches from the town
enum Need { registered, loaded, uncovered, absent };

struct Screens {
    const char* name;
    Need need = loaded;
    const char* control = nullptr;  // has to be there too, and ready for a touch
};

struct Offer {
    std::initializer_list<Screens> screens;
    std::initializer_list<const char*> steps;
};

constexpr const char* recruitResult = "NewCommonRecruitPopLayer";

const Offer offers[] = {
    {{{"NewVersionRecruitLayer"}, {recruitResult, absent}},
     {"General_recruitment", "Senior_Recruitment", "Close_recruit"}},
    {{{"NewVersionRecruitLayer"}, {recruitResult, loaded, "Button_Sure"}}, {"Get_souls", "Get_generals1"}},
    {{{"FinalMainLayer", uncovered}},
     {"Open_generals1", "Open_generals2", "Open_achievement", "Open_daily", "Battle_guide"}},
    {{{"FinalGeneralLayer"}}, {"Click_recruit", "Recruit_generals", "Select_generals"}},
    {{{"FinalGeneralLayer"}, {"m_pGenDetailLayer"}}, {"Select_equipment"}},
    {{{"FinalGeneralLayer"}, {"m_pGenDetailLayer", loaded, "Button_WearEqu"}}, {"Wear_equipment"}},
    {{{"FinalGeneralLayer"}, {recruitResult}}, {"Get_generals2"}},
    {{{"FinalGeneralLayer"}}, {"Close_generals1", "Close_generals2", "Close_generals_list"}},
    {{{"NewRuseSkillLayer", registered}}, {"Click_roleSkill", "Equip_roleSkill", "Close_the_RoleSkill"}},
    {{{"NewTownLayer", uncovered}}, {"Click_pub", "Click_campaign1", "Click_campaign2", "Open_RoleSkill"}},
    {{{"FinalCampaignLayer", registered}, {"NewGeneralsArray", absent}}, {"first_battle1"}},
    {{{"FinalCampaignLayer"}, {"NewGeneralsArray", absent}}, {"Battle_Interface1", "Battle_Interface2"}},
    {{{"FinalCampaignLayer"}, {"NewGeneralsArray"}},
     {"Manoeuvering_interface1", "Manoeuvering_interface2", "Manoeuvering_interface3",
      "Manoeuvering_interface4", "Manoeuvering_interface5"}},
    {{{"NewVersionAchieveMentLayer"}}, {"Receive_achievement", "Close_the_achievement"}},
    {{{"NewKongMingHelpLayer"}}, {"The_first_piano", "The_first_repulsed"}},
    {{{"NewBattleLayer"}}, {"Challenge_time"}},
};

bool isThere(const Screens& screen) {
    GamePlayer* player = GamePlayer::GetPlayer();
    Node* shown = player->GetRegisterLayer(screen.name);
    if (screen.need == absent) return !shown;
    if (screen.need == loaded && !player->isFinishLoading(screen.name)) return false;
    if (screen.need == uncovered && !player->GetMainLayerCanTouch()) return false;
    if (!shown || !screen.control) return shown;
    const auto control = shown->find<Widget>(screen.control);
    return control && control->isTouchEnabled();
}

// What a step was about may be gone: a result that never came, nothing to wear, a lineup that stands already.
// Back in the town the guide goes on with what can be seen there.
void goOnInTown() {
    NewGuideManager* guide = NewGuideManager::getNewGuideManager();
    const int index = guide->getNewbieGuideIndex();
    int next = 0;
    for (const Offer& offer : offers) {
        if (offer.screens.begin()->need != uncovered) continue;
        for (const char* step : offer.steps) {
            const int id = guide->getGuildIdForKey(step);
            if (id > index && (next == 0 || id < next)) next = id;
        }
    }
    guide->moveTo(next > 0 ? next : index + 1);
}

// Who was quicker than the guide has recruited already whom it would show.
bool isDoneBefore(std::string_view step) {
    if (step != "Open_generals2" || !GameApi::IsTheNewGuide("Open_generals2")) return false;
    const GeneralManager* generals = GeneralManager::getInstance();
    return std::ranges::none_of(generals->GetGenSoulMap(), [generals](const auto& souls) {
        return !generals->GetSimpleGen(souls.first) && generals->isSoulEnough(souls.first);
    });
}

void offerSteps() {
    for (const Offer& offer : offers) {
        if (!std::ranges::all_of(offer.screens, isThere)) continue;
        for (const char* step : offer.steps) {
            if (isDoneBefore(step)) return goOnInTown();
            GameApi::TryDoGuide(step, false);
        }
    }
}

}  // namespace

void FinalMainLayer::UpdateRefreshGuide(float seconds) {
    GamePlayer* player = GamePlayer::GetPlayer();
    if (player->m_iMainState < MainState::popupsDone || player->m_iMainState == MainState::inBattle) return;
    if (!GetMainUILayer()->isVisible() || player->GetRegisterLayer("NewGamePlacard")) return;

    const NewGuideManager* guide = NewGuideManager::getNewGuideManager();
    const GuideState now{guide->getNewbieGuideIndex(), player->GetRole()->level()};
    if (now != guideState_) {
        guideState_ = now;
        isStepDue_ = guide->isAnyDue();
        const bool led = std::exchange(guideLeads_, GameApi::IsTheNewGuide());
        if (led && !guideLeads_) statusBar_->getStatusBarLayer()->setTouchOn(player->getStatusCanTouch());
    }
    // What was just won is seen first.
    const bool isFree = !player->GetRegisterLayer("SecondGuideLayer_2") &&
                        !player->GetRegisterLayer("NewLevelUpInfo") &&
                        !player->GetRegisterLayer("RewardArrival");
    if (isStepDue_ && isFree) offerSteps();
    if (guideLeads_) statusBar_->getStatusBarLayer()->setTouchOn(false);

    constexpr float patience = 4;  // buildings rest for two seconds after a screen has opened
    const bool isLost = guideLeads_ && isFree && isThere({"FinalMainLayer", uncovered}) &&
                        !player->GetRegisterLayer("SecondGuideLayer_2");
    withoutStep_ = isLost ? withoutStep_ + seconds : 0;
    if (isLost && !folding_->isExpanded()) folding_->OnBack();  // the step may be about one of the buttons
    if (withoutStep_ > patience) goOnInTown();
}
