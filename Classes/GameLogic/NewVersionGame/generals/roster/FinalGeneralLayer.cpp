/*
 * Runs the list of generals and the page or popup that stands over it. A tap in the list leads to
 * OnItemSelect, which opens a page or sends a request; the Resp methods and AdvancedSuccess show
 * the replies in popups above that page. page_ is a weak reference that update() reads each frame:
 * while a page lives the list is disabled, and once the page is removed the list works again
 * without any call back from it.
 */
#include "generals/roster/FinalGeneralLayer.h"

#include "core/GameApi.h"
#include "core/GamePlayer.h"
#include "core/TownMarks.h"
#include "generals/GeneralManager.h"
#include "generals/NewCommonRecruitPopLayer.h"
#include "generals/roster/GeneralDetail.h"
#include "generals/roster/NewGeneralSmritiLayerEx.h"
#include "generals/roster/SoulPage.h"
#include "msg/kqMRecruitSoulCmd.pb.h"
#include "msg/KqMUpAdvanceLv.pb.h"

using namespace engine;

namespace {

constexpr const char* layerName = "FinalGeneralLayer";
constexpr int pageZ = 12, resultZ = 13;

struct Tab {
    const char* button;
    FilterGenType filter;
};
constexpr Tab tabs[] = {{"Button_AllGen", FILTER_ALL},      {"Button_Recruit", FILTER_RECRUITABLE},
                        {"Button_qunXiong", FILTER_CAMP_1}, {"Button_wei", FILTER_CAMP_2},
                        {"Button_shu", FILTER_CAMP_3},      {"Button_wu", FILTER_CAMP_4}};

// The one that is open, or a new one.
template <class Popup>
Popup* popup(Screen* parent, const char* name, Ref<Popup> (*create)()) {
    // A further reply reuses the popup that is still open instead of stacking another on it.
    if (auto open = findScreen<Popup>(name)) return open;
    Ref<Popup> created = create();
    parent->addChild(created, resultZ);
    return created;
}

void showChanged(const VGenInfo& general) {
    if (auto detail = findScreen<GeneralDetail>("m_pGenDetailLayer")) detail->showInfo(general);
}

}  // namespace

FinalGeneralLayer::FinalGeneralLayer() : Screen(layerName) {
    // GeneralDetail and AdvancePopup build their glows from these two animations.
    useAnimations("Ani/MainLayerEffect/jinjie.ExportJson");
    useAnimations("Ani/MainLayerEffect/wujineng.ExportJson");
    load("ui/NewVersionUI/FinalGeneralLayer3.json");
    onClick("Button_Closed", &FinalGeneralLayer::OnClose);
    for (auto [button, filter] : tabs) {
        onClick(button, [this, filter = filter](Widget*) {
            GameApi::playEffect(Sound::click);
            GameApi::removeGuide();
            OnFilterGen(filter);
        });
    }
    // The list needs the loaded layout, and it has to exist before OnFilterGen, which calls into
    // it.
    list_ = std::make_unique<GeneralList>(root(), Handler<int>(this, &FinalGeneralLayer::OnItemSelect));
    OnFilterGen(FILTER_ALL);
    startUpdate();
    popUp();
}

// ---- Buttons

void FinalGeneralLayer::OnFilterGen(FilterGenType chosen) {
    // The tab of the chosen filter becomes unusable, and the others can be used again.
    for (auto [button, filter] : tabs) setUsable(root(), button, filter != chosen);
    list_->show(chosen);
    GamePlayer::GetPlayer()->setLayerLoaded(layerName, true);
}

void FinalGeneralLayer::OnItemSelect(int generalId) {
    GameApi::removeGuide();
    const GeneralManager* generals = GeneralManager::getInstance();
    if (generals->GetSimpleGenMap().contains(generalId)) {
        // owned() supplies the order in which the arrows of the detail page turn.
        auto detail = make<GeneralDetail>(list_->owned(), generalId);
        page_ = detail.get();
        addChild(detail, pageZ);
    } else if (generals->isSoulEnough(generalId)) {
        ReqRecruitSoulMsg request;
        request.set_soultype(ReqRecruitSoulMsg::SOUL_RECRUIT);
        // Only souls of this general are to be spent, which is why isSoulEnough is asked first.
        request.set_isusesoulstone(false);
        request.set_genid(generalId);
        GameApi::SendMsg(request);
    } else {
        auto souls = make<SoulPage>(generalId, true);
        page_ = souls.get();
        ui()->addChild(souls, 1);
    }
}

void FinalGeneralLayer::OnClose() {
    GameApi::removeGuide();
    dismiss();
}

void FinalGeneralLayer::closed() {
    TownMarks::getInstance()->setMainTipAniPlay(MAIN_UI_GENERAL, true);
    Screen::closed();
}

// ---- Replies

void FinalGeneralLayer::RespShowGeneralRecruit(const RespRecruitSoulMsg& reply) {
    popup(this, "NewCommonRecruitPopLayer", NewCommonRecruitPopLayer::createGuild)->ShowGen(reply.vnewgen());
}

void FinalGeneralLayer::RespShowGeneralSmriti(const RespRecruitSoulMsg& reply) {
    popup(this, "NewGeneralSmritiLayerEx", NewGeneralSmritiLayerEx::create)->ShowGen(reply);
    // The detail page may show another general by now; its showInfo compares the ids and then
    // leaves the page as it is.
    showChanged(reply.vnewgen());
}

void FinalGeneralLayer::AdvancedSuccess(const RespUpAcvanceLvMsg& reply) {
    if (Node* question = GamePlayer::GetPlayer()->GetRegisterLayer("FinalGeneralJinJie")) {
        question->removeFromParent();
    }
    popup(this, "NewGeneralSmritiLayerEx", NewGeneralSmritiLayerEx::create)->ShowGenAdvance(reply);
    showChanged(reply.newvgeninfo());
}

// ---- Every frame

void FinalGeneralLayer::update(float) {
    setEnabled("Panel_GenList", !page_);
    // The list is not refreshed under an open page; what changed meanwhile waits for the first
    // frame after it is gone.
    if (!page_) list_->refresh();
}
