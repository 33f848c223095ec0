/*
 * Runs the forge screen around one selection, a general and a slot, and hands it to the page of
 * the current mode. Clicks change the mode, the general or the slot and then call initBgView(),
 * which draws the whole screen from the stores. Replies do not draw: they change the stores, and
 * update() notices that by comparing change counters and the purse with those last shown. A
 * reply's announcement therefore runs before the redraw, while the smelting page still holds the
 * old value.
 */
#include "items/forge/NewForgeLayer.h"

#include <algorithm>

#include "boss/SpiritManager.h"
#include "core/GameApi.h"
#include "core/GamePlayer.h"
#include "core/guide/GuidePromtLayer.h"
#include "core/Town.h"
#include "core/widgets/Tabs.h"
#include "data/CLoadXml.h"
#include "data/GeneralRows.h"
#include "data/ItemRows.h"
#include "engine/base/Log.h"
#include "generals/GeneralManager.h"
#include "generals/GeneralPicker.h"
#include "generals/GeneralPictures.h"
#include "generals/WornEquipment.h"
#include "items/Forge.h"
#include "items/forge/ForgeCosts.h"
#include "items/GameBagManager.h"
#include "items/ItemCell.h"
#include "vo/KqVItem.pb.h"
#include "vo/KqVRole.pb.h"
#include "vo/KqVSimpleGen.pb.h"

using namespace engine;

namespace {
const VRole& role() { return *GamePlayer::GetPlayer()->GetRole(); }
}  // namespace

// With genId 0 the slot is ignored and the forge opens without a general.
Ref<NewForgeLayer> NewForgeLayer::create(int equpType, int genId) {
    auto forge = make<NewForgeLayer>();
    if (genId != 0) forge->beginWith(genId, equpType);
    return forge;
}

// The layout is loaded while strengthenPage_ is being initialised, and smeltingPage_ then looks up
// its part in it. This relies on the header declaring the two in this order, since members are
// initialised in order of declaration.
NewForgeLayer::NewForgeLayer()
    : Screen("NewForgeLayer"),
      strengthenPage_(this, engine::widget(load("ui/NewVersionUI/NewForgeLayer_1.json"), "ImageView_Strong")),
      smeltingPage_(this, widget("ImageView_Smelt")) {
    onClick("Button_close", &NewForgeLayer::OnClose);
    onClick("Button_choose", &NewForgeLayer::OnSelectGen);
    onClick("Panel_selectGen", &NewForgeLayer::OnSelectGen);
    onClick("Button_strong", [this](Widget*) { updateUI(strengthen); });
    onClick("Button_smelt", [this](Widget*) {
        constexpr int opensAt = 1031;
        const std::string& level = CLoadXml::GetXml()->GetGlobalVariablesConfigt("Melting_open_grade");
        // The required level is in the global settings as text. A role below it gets a message
        // that names the level, and the mode stays as it is.
        if (role().level() < strtoi(level)) return GameApi::SendError(opensAt, level);
        updateUI(smelt);
    });
    // Slots count from 1 but the widgets from 0, so ImageView_equItem0 stands for slot 1.
    for (int each = 1; each <= worn::slots; ++each) {
        onClick("ImageView_equItem" + itostr(each - 1), [this, each](Widget*) {
            GameApi::playEffect(Sound::click);
            beginWith(generalId_, each);
        });
    }
    // The screen is filled once before it pops up. shown_ still holds -1 at that point, so the
    // first update() draws again.
    initBgView();
    startUpdate();
    popUp();
}

// ---- Buttons

void NewForgeLayer::updateUI(Mode mode) {
    // A tap on the mode already showing does nothing: no sound, no redraw and no prompt.
    if (mode == mode_) return;
    GameApi::playEffect(Sound::opening);
    mode_ = mode;
    initBgView();
    MethodForShowTip();
}

void NewForgeLayer::OnSelectGen() {
    GameApi::playEffect(Sound::click);
    auto picker = make<GeneralPicker>(generalId_);
    picker->onChosen({this, &NewForgeLayer::OnChosenGen});
    addChild(picker, 3);
}

void NewForgeLayer::OnChosenGen(int generalId) {
    GameApi::playEffect(Sound::opening);
    // Stays set while the screen lives. From here on, a change of mode also asks for that mode's
    // prompt.
    chosenHere_ = true;
    // Slot 0 leaves the choice to initBgView(), as the new general may wear nothing in the old
    // slot.
    beginWith(generalId, 0);
    MethodForShowTip();
}

void NewForgeLayer::beginWith(int generalId, int slot) {
    generalId_ = generalId;
    slot_ = slot;
    initBgView();
}

void NewForgeLayer::OnClose() {
    LOG_INFO("NewForgeLayer::OnClose");
    dismiss();
}

// Explains what a player sees here for the first time.
void NewForgeLayer::MethodForShowTip() {
    int& forgeTip = SpiritManager::getSpiritManager()->m_iForgeTipState;
    // The state is kept in SpiritManager, so it outlives this screen. Marking it done below stops
    // the same state from asking for the prompt again.
    const bool isDue = mode_ == smelt && forgeTip == SpiritManager::SMELTING_PROMPT_DUE;
    if (chosenHere_ || isDue) {
        GameApi::tryShowGuidePromt(mode_ == smelt ? GUIDE_PROMT_SMELT : GUIDE_PROMT_STRENGTHEN);
    }
    if (isDue) forgeTip = SpiritManager::SMELTING_PROMPT_DONE;
}

// ---- Replies

void NewForgeLayer::RespCombindEquip() {
    constexpr int smelted = 1361, gained = 1134;
    GameApi::SendError(smelted);
    const VSimpleGen* general = GeneralManager::getInstance()->GetSimpleGen(generalId_);
    const VItem* piece = general ? worn::inSlot(*general, slot_) : nullptr;
    if (!piece) return;
    // The store has the smelted piece by now, while shownValue() is still from before: 360 against
    // 300 is announced as +60.
    const int more = piece->equipment().equipmentvalue() - smeltingPage_.shownValue();
    // The trailing underscore comes from protobuf, which adds it to fields named like a C++
    // keyword.
    GameApi::SendError(gained, piece->equipment().typename_() + "+" + itostr(more));
}

// ---- What shows

void NewForgeLayer::update(float) {
    // The purse is compared too, because the colour of the prices depends on it.
    const int now[] = {GeneralManager::getInstance()->changes(), GameBagManager::getIndance()->changes(),
                       role().coin()};
    if (std::ranges::equal(now, shown_)) return;
    std::ranges::copy(now, shown_);
    initBgView();
}

void NewForgeLayer::initBgView() {
    showChosen(root(), "Button_strong", mode_ == strengthen);
    showChosen(root(), "Button_smelt", mode_ == smelt);
    setEnabled("ImageView_Strong", mode_ == strengthen);
    setEnabled("ImageView_Smelt", mode_ == smelt);

    const VSimpleGen* general =
        generalId_ ? GeneralManager::getInstance()->GetSimpleGen(generalId_) : nullptr;
    setVisible("ImageView_tips", !general && mode_ == strengthen);
    setVisible("ImageView_tips_ronglian", !general && mode_ == smelt);
    setVisible("ImageView_selectTips", !general);
    setEnabled("ImageView_mainBg", general);
    setEnabled("Panel_slots", general);
    if (general) {
        setPicture("ImageView_frame", gradeFrame(general->quality()));
        setPicture("ImageView_genPic", fullPicture(generalId_));
        setPicture("ImageView_DetailJop", soldierPicture(generalId_));
        showGrade(root(), generalId_, general->quality());
        // Picks the first slot that holds something. After the first hit slot_ is no longer 0, so
        // later slots don't match: with slots 1 and 2 empty and 3 filled it becomes 3. This has to
        // come before showSlot(), which marks the chosen slot. If nothing is worn it stays 0, and
        // the next redraw tries again.
        for (int slot = 1; slot <= worn::slots; ++slot) {
            if (slot_ == 0 && worn::inSlot(*general, slot)) slot_ = slot;
        }
        for (int slot = 1; slot <= worn::slots; ++slot) showSlot(*general, slot);
    }
    // The other page keeps its old contents until updateUI() switches to it and draws again.
    if (mode_ == strengthen) {
        strengthenPage_.OnStrongViewUpdata(general, slot_);
    } else {
        smeltingPage_.OnSmeltViewUpdata(general, slot_);
    }
}

void NewForgeLayer::showSlot(const VSimpleGen& general, int slot) {
    const std::string number = itostr(slot - 1);
    Widget* place = widget("ImageView_equItem" + number);
    const VItem* piece = worn::inSlot(general, slot);
    if (!place) return;
    // A general without a row gets the pictures of type 1 for his empty slots.
    const GEN_ID_CONFIG* row = CLoadXml::GetXml()->GetGenIDConfig(generalId_);
    engine::setPicture(
        place, "ImageView_bgType",
        "ui/NewVersionUI/Item/item_" + itostr(row ? row->data4 : 1) + "_" + itostr(slot) + ".png");
    // An empty slot takes no touch, so a tap can't choose a slot without a piece.
    place->setTouchEnabled(piece);
    engine::setVisible(place, "ImageView_bgType", !piece);
    engine::setVisible(place, "ImageView_select" + number, piece && slot == slot_);
    // The last name is wrapped in std::string because a braced list in a loop needs one common
    // type.
    for (const std::string& part :
         {"ImageView_equImg" + number, "ImageView_quality" + number, std::string("LabelAtlas_strongCount")}) {
        engine::setVisible(place, part, piece);
    }
    if (!piece) return;
    const VItemData& item = *GameBagManager::getIndance()->getOneVItemData(piece->itemid());
    engine::setPicture(place, "ImageView_equImg" + number, itemIcon(item));
    engine::setPicture(place, "ImageView_quality" + number, itemFrame(item));
    // The second number is the lower of the piece's own limit and the role's level: level 12 with
    // limit 40 and role level 25 reads 12/25.
    engine::setText(place, "LabelAtlas_strongCount",
                    itostr(piece->equipment().stronglevel()) + "/" +
                        itostr(std::min(strengthenLimit(item), role().level())));
}

// Goes through the town and then looks for the forge on screen. The result is false when none is
// found, and the selection is then not made.
bool forgePieceOf(int generalId, int slot) {
    if (auto town = Town::getInstance()) town->OnStrong();
    auto forge = findScreen<NewForgeLayer>();
    if (forge) forge->beginWith(generalId, slot);
    return forge;
}
