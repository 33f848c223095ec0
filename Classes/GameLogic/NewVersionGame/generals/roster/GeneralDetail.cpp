/*
 * Shows one owned general on a page of his own and at most one side page next to it. The own page
 * is drawn from the local stores, and update() redraws it when their change counts move. The tabs
 * mostly need the server: OnTab notes the wanted kind in awaited_ and sends a request, and
 * RespShowGeneralInfo opens the page when the answer comes. The last answer is kept in info_ for
 * the skill page. Side pages go through open(), dropSide() and closeSide(), which keep side_,
 * slot_, the marks on the buttons and the place of the own page in step.
 */
#include "generals/roster/GeneralDetail.h"

#include <algorithm>

#include "core/GameApi.h"
#include "core/GamePlayer.h"
#include "data/CLoadXml.h"
#include "data/GeneralRows.h"
#include "data/ItemRows.h"
#include "engine/anim/Figure.h"
#include "engine/base/Log.h"
#include "engine/scene/Action.h"
#include "generals/GeneralManager.h"
#include "generals/GeneralPicker.h"
#include "generals/GeneralPictures.h"
#include "generals/roster/AdvancePopup.h"
#include "generals/roster/EquipmentPage.h"
#include "generals/roster/FiguresPage.h"
#include "generals/roster/GeneralFigures.h"
#include "generals/roster/LifePage.h"
#include "generals/roster/SkillPage.h"
#include "generals/roster/SoulPage.h"
#include "generals/WornEquipment.h"
#include "items/GameBagManager.h"
#include "items/ItemCell.h"
#include "msg/kqMRecruitSoulCmd.pb.h"
#include "msg/KqMShowGeneralInfo.pb.h"
#include "vo/KqVItem.pb.h"
#include "vo/KqVSimpleGen.pb.h"

using namespace engine;

namespace {

constexpr const char* detailName = "m_pGenDetailLayer";
// Marks the glow of the raise button, so that a later refresh finds it instead of adding a second
// one.
constexpr int glowTag = 64213;
constexpr float slideSeconds = 0.1f, backSeconds = 0.2f, gap = 16;

struct SideTab {
    const char* button;
    SidePage::Kind kind;
};
constexpr SideTab sideTabs[] = {{"Button_tujian", SidePage::figures},
                                {"Button_DetailgenAt", SidePage::life},
                                {"Button_Skill", SidePage::skill}};

}  // namespace

GeneralDetail::GeneralDetail(std::vector<int> order, int generalId)
    : Screen(detailName), order_(std::move(order)) {
    load("ui/NewVersionUI/FinalGeneralDetail3.json", Margins::open, 2);
    page_ = widget("Panel_MoveLayer");
    // The place is read before the first slide, as every later slide is reckoned from it.
    if (page_) middle_ = page_->position().x;
    for (auto [button, kind] : sideTabs) {
        onClick(button, [this, kind = kind](Widget*) { OnTab(kind); });
    }
    for (int slot = 1; slot <= worn::slots; ++slot) {
        onClick("ImageView_DetailItemK_" + itostr(slot), [this, slot](Widget*) { OnEquiDetail(slot); });
    }
    onClick("Button_SoulDetail", &GeneralDetail::OnSoulDetail);
    onClick("Button_Inheritance", &GeneralDetail::OnInheritance);
    onClick("LoadingBar_DetailSoulLoad", &GeneralDetail::onLoadingBarInheritance);
    onClick("Button_Advanced", &GeneralDetail::OnAdvanced);
    onClick("Button_CloseGenDetail", &GeneralDetail::OnCloseGenDetail);
    onClick("Button_Turn_Left", [this](Widget*) { turn(-1); });
    onClick("Button_Turn_Right", [this](Widget*) { turn(1); });
    for (const char* arrow : {"Button_Turn_Left", "Button_Turn_Right"}) blink(widget(arrow));
    // The page starts aside without moving, because showGenDetail asks for the figures page at
    // once. That page then finds aside_ set and appears in its place without a slide.
    slide(true, 0);
    showGenDetail(generalId);
    startUpdate();
}

// Defined here and not in the header, where VGenInfo is only declared: the unique_ptr needs the
// whole type to delete it.
GeneralDetail::~GeneralDetail() = default;

// Both clearings come before OnTab. With the old info_ the skill tab would show the previous
// general, and with a figures page still open OnTab would take the call for a second tap and close
// it.
void GeneralDetail::showGenDetail(int generalId) {
    generalId_ = generalId;
    info_.reset();
    dropSide();
    refresh();
    OnTab(SidePage::figures);
}

void GeneralDetail::turn(int step) {
    GameApi::playEffect(Sound::click);
    const auto shown = std::ranges::find(order_, generalId_);
    // A general who is not in the given order has no neighbours, so the arrows do nothing for him.
    if (shown == order_.end()) return;
    const auto count = static_cast<int>(order_.size());
    // Adding the count keeps the remainder from going negative. Among 5 generals, a step of -1
    // from index 0 gives (0 - 1 + 5) % 5 = 4, and a step of 1 from index 4 gives (4 + 1 + 5) % 5 =
    // 0.
    const auto next = (static_cast<int>(shown - order_.begin()) + step + count) % count;
    showGenDetail(order_[static_cast<size_t>(next)]);
}

void GeneralDetail::OnCloseGenDetail() {
    GameApi::playEffect(Sound::closing);
    GameApi::removeGuide();
    removeFromParent();
}

void GeneralDetail::update(float) {
    // One sum stands for both stores: a change in either moves it, as long as the counts do not
    // run backwards.
    const int changes = GeneralManager::getInstance()->changes() + GameBagManager::getIndance()->changes();
    if (changes == shownChanges_) return;
    refresh();
    if (side_) side_->refresh();
}

// ---- His own page

void GeneralDetail::refresh() {
    // Noted here and not in update(), so that a refresh from showGenDetail is not repeated in the
    // next frame.
    shownChanges_ = GeneralManager::getInstance()->changes() + GameBagManager::getIndance()->changes();
    setPicture("ImageView_AthleticPic", headPicture(generalId_));
    setPicture("ImageView_DetailJop", soldierPicture(generalId_));
    updateGenDetailSmritiAndExpPart();
    updateEquPos();
}

void GeneralDetail::updateGenDetailSmritiAndExpPart() {
    const GeneralManager* generals = GeneralManager::getInstance();
    const GEN_ID_CONFIG* config = CLoadXml::GetXml()->GetGenIDConfig(generalId_);
    const VSimpleGen* general = generals->GetSimpleGen(generalId_);
    if (!config || !general) return;
    showName(root(), *config, general->quality());
    setPicture("ImageView_Max", "ui/NewVersionUI/Common/new_wujiang_npz_" + itostr(config->data23) + ".png");
    setText("Label_Quality", itostr(general->quality()));
    for (int star = 1; star <= topRank; ++star) {
        setVisible("ImageView_star" + itostr(star), star <= general->generaladvance());
    }

    constexpr int topLevel = 100;
    setText("Label_DetailLv", itostr(general->level()));
    setVisible("Label_expRate", general->level() < topLevel);
    // The bound shown is never below the experience held: 130 with a next level at 100 reads
    // 130/130. A next level below 1 reads 100% instead.
    const int top = std::max(general->exp(), general->nextlevelupexp());
    setText("Label_expRate",
            general->nextlevelupexp() < 1 ? "100%" : itostr(general->exp()) + "/" + itostr(top));
    setPercent("LoadingBar_Exp", static_cast<float>(experiencePercent(*general)));

    const int need = generals->soulsToNextGrade(generalId_), held = generals->soulCount(generalId_);
    // data23 is the highest quality he can reach. At that point the bar is full and a sign
    // replaces the count. Below it, 30 souls of 40 read 30/40, and a need below 1 gives an empty
    // bar without calling percentOf.
    const bool best = general->quality() >= config->data23, enough = generals->isSoulEnough(generalId_);
    setVisible("Label_DetailSoulNum", !best);
    setVisible("ImageView_MaxQuality", best);
    setText("Label_DetailSoulNum", itostr(held) + "/" + itostr(need));
    setPercent("LoadingBar_DetailSoulLoad", best ? 100 : need < 1 ? 0 : percentOf(held, need));
    // The two buttons take turns: raising when the souls suffice, looking for sources when they do
    // not. At the highest quality the second cannot be used, which onLoadingBarInheritance relies
    // on.
    setEnabled("Button_Inheritance", enough);
    setEnabled("Button_SoulDetail", !enough);
    setUsable(root(), "Button_SoulDetail", !best);

    Widget* raise = widget("Button_Inheritance");
    Node* parent = raise ? raise->parent() : nullptr;
    // refresh() runs many times, so the glow is touched only when its presence and the souls
    // disagree: it is removed when they no longer suffice and added when they do and none is
    // there.
    Node* glow = parent ? parent->childWithTag(glowTag) : nullptr;
    if (glow && !enough) {
        glow->removeFromParent();
    } else if (parent && !glow && enough) {
        auto figure = Figure::create("jinjie");
        figure->setTag(glowTag);
        figure->setPosition(raise->position());
        figure->play("Animation1", Loop::forever);
        parent->addChild(figure, raise->z() - 1);
    }
}

void GeneralDetail::updateEquPos() {
    const VSimpleGen* general = GeneralManager::getInstance()->GetSimpleGen(generalId_);
    const GEN_ID_CONFIG* config = CLoadXml::GetXml()->GetGenIDConfig(generalId_);
    if (!general || !config) return;
    for (int slot = 1; slot <= worn::slots; ++slot) {
        Widget* frame = widget("ImageView_DetailItemK_" + itostr(slot));
        if (!frame) continue;
        // A slot counts as empty both without a piece and with one whose item has no data. It then
        // shows its background, for example item_2_3.png for data4 2 and slot 3, and a hint if the
        // bag holds something to wear there.
        const VItem* piece = worn::inSlot(*general, slot);
        const VItemData* item =
            piece ? GameBagManager::getIndance()->getOneVItemData(piece->itemid()) : nullptr;
        engine::setPicture(
            frame, "ImageView_DBG",
            "ui/NewVersionUI/Item/item_" + itostr(config->data4) + "_" + itostr(slot) + ".png");
        engine::setVisible(frame, "ImageView_DBG", !item);
        engine::setVisible(frame, "ImageView_QQQ", item);
        engine::setVisible(frame, "ImageView_DetailItem", item);
        engine::setVisible(frame, "ImageView_canWear", !item && !worn::candidates(generalId_, slot).empty());
        if (!item) continue;
        engine::setPicture(frame, "ImageView_QQQ", itemFrame(*item));
        engine::setPicture(frame, "ImageView_DetailItem", itemIcon(*item));
    }
}

// The page is not changed here. FinalGeneralLayer::RespShowGeneralSmriti shows the result and
// passes the new state back to showInfo.
void GeneralDetail::OnInheritance() {
    GameApi::playEffect(Sound::click);
    ReqRecruitSoulMsg request;
    request.set_soultype(ReqRecruitSoulMsg::SOUL_SMRITI);
    request.set_isusesoulstone(false);
    request.set_genid(generalId_);
    GameApi::SendMsg(request);
}

// The soul bar does what the button of the moment would do: raise him if the souls suffice,
// otherwise open their sources if that button takes touches.
void GeneralDetail::onLoadingBarInheritance() {
    if (GeneralManager::getInstance()->isSoulEnough(generalId_)) return OnInheritance();
    const Widget* sources = widget("Button_SoulDetail");
    if (sources && sources->isTouchEnabled()) return OnSoulDetail();
    LOG_DEBUG("Can't Smirit");
}

void GeneralDetail::OnAdvanced() { AdvancePopup::tryOpen(this, generalId_); }

// ---- The page beside it

void GeneralDetail::OnSoulDetail() {
    GameApi::playEffect(Sound::opening);
    // A second tap on the same button closes the page. Souls need no answer from the server, so
    // the page opens directly.
    if (side_ && side_->kind() == SidePage::souls) return closeSide();
    open(make<SoulPage>(generalId_, false));
}

void GeneralDetail::OnEquiDetail(int slot) {
    GameApi::playEffect(Sound::click);
    GameApi::removeGuide();
    if (slot == slot_) return closeSide();
    open(make<EquipmentPage>(generalId_, slot));
    // slot_ is set after open(), because open() calls dropSide(), which resets it to 0. The marks
    // drawn in open() therefore know no slot yet and have to be drawn again.
    slot_ = slot;
    markOpenPage();
}

void GeneralDetail::OnTab(SidePage::Kind kind) {
    GameApi::playEffect(Sound::opening);
    if (side_ && side_->kind() == kind) return closeSide();
    // The skill page can open from the kept answer; the other tabs ask the server each time they
    // are opened.
    if (kind == SidePage::skill && info_) return open(make<SkillPage>(*info_));
    // A later tap overwrites the kind, so the answer opens the tab chosen last.
    awaited_ = kind;
    ReqShowGeneralInfoMsg request;
    request.set_genid(generalId_);
    GameApi::SendMsg(request);
}

void GeneralDetail::RespShowGeneralInfo(const VGenInfo& general) {
    // After a turn of the arrows an answer for the previous general may still arrive; it is
    // dropped.
    if (general.genid() != generalId_) return;
    showInfo(general);
    if (awaited_ == SidePage::figures) open(make<FiguresPage>(general));
    if (awaited_ == SidePage::life) open(make<LifePage>(generalId_));
    if (awaited_ == SidePage::skill) open(make<SkillPage>(general));
    GamePlayer::GetPlayer()->setLayerLoaded(detailName, true);
}

// The own page may already stand aside for a page that will not come, as after opening or turning.
// It then slides back to the middle. If a side page is still open, that one stays.
void GeneralDetail::refusedGeneralInfo() {
    if (!side_ && aside_) closeSide();
}

// What was told before the break is forgotten. The souls and equipment pages stay, as they do not
// use it; any other page is dropped and asked for anew. Dropping it first matters, since OnTab
// would otherwise only close it.
void GeneralDetail::reconnected() {
    info_.reset();
    const SidePage::Kind shown = side_ ? side_->kind() : awaited_;
    if (shown == SidePage::souls || shown == SidePage::equipment) return;
    dropSide();
    OnTab(shown);
}

void GeneralDetail::showInfo(const VGenInfo& general) {
    if (general.genid() != generalId_) return;
    auto told = std::make_unique<VGenInfo>(general);
    // Replies about something else may leave his skill out.
    if (info_ && told->skilllist().empty()) *told->mutable_skilllist() = info_->skilllist();
    info_ = std::move(told);
    if (side_) side_->showInfo(*info_);
}

void GeneralDetail::upSkillLvMsg(const VGenInfo& general) {
    // The page gets the new state before gained() is read from it for the text.
    showInfo(general);
    constexpr int risen = 1341;
    if (auto page = dynamic_cast<SkillPage*>(side_)) GameApi::SendError(risen, page->gained());
}

void GeneralDetail::open(Ref<SidePage> page) {
    dropSide();
    // side_ does not own the page; the ui node holds it, and dropSide() clears the pointer when it
    // removes the page.
    side_ = page;
    ui()->addChild(page, 1);
    markOpenPage();
    Widget* movable = page->movable();
    if (!movable) return;
    // The side page moves left by half its width and the gap: 400 wide gives 200 + 16 = 216. If
    // the own page already stands aside, it is placed there at once; otherwise both slide
    // together.
    const Vec2 place = movable->position() - Vec2{movable->size().width / 2 + gap, 0};
    if (aside_) return movable->setPosition(place);
    movable->run(engine::moveTo(slideSeconds, place));
    slide(true, slideSeconds);
}

// Leaves the own page where it is, so that one side page can replace another without a slide to
// the middle and back. Use closeSide() when nothing follows.
void GeneralDetail::dropSide() {
    if (side_) side_->removeFromParent();
    side_ = nullptr;
    slot_ = 0;
}

void GeneralDetail::closeSide() {
    dropSide();
    markOpenPage();
    slide(false, backSeconds);
}

void GeneralDetail::slide(bool aside, float seconds) {
    aside_ = aside;
    if (!page_) return;
    // Reckoned from middle_ and not from the present place, so a slide cut short does not shift
    // later ones. A page 600 wide goes to middle_ + 300 + 16.
    const Vec2 place{middle_ + (aside ? page_->size().width / 2 + gap : 0), page_->position().y};
    // Stops a slide that is still running, which would otherwise go on pulling the page to its old
    // goal.
    page_->stopActions();
    if (seconds == 0) return page_->setPosition(place);
    page_->run(engine::moveTo(seconds, place));
}

// The tab of the open page is dimmed and the others are bright. With slot_ at 0 no slot matches,
// so the selection marks all vanish.
void GeneralDetail::markOpenPage() {
    for (auto [button, kind] : sideTabs) {
        if (Widget* tab = widget(button)) tab->setBright(!side_ || side_->kind() != kind);
    }
    for (int slot = 1; slot <= worn::slots; ++slot) {
        setVisible("ImageView_DetailItemSelect_" + itostr(slot), slot == slot_);
    }
}

void GeneralDetail::generalChanged(const VGenInfo& general) { showInfo(general); }
