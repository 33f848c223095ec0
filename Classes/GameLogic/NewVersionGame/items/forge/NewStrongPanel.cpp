/*
 * Strengthens one worn piece by a level per request and shows the result. create() refuses an
 * empty slot, and the constructor builds the holes once and leaves the rest to update(). That
 * redraws when the generals or the purse have changed, and closes the panel when the piece is
 * gone. OnStrong() checks what can be checked here and sends the request; after the reply has
 * reached the stores, RespStrong() announces the gain against the value last drawn.
 */
#include "items/forge/NewStrongPanel.h"

#include "core/GameApi.h"
#include "core/GamePlayer.h"
#include "core/Quality.h"
#include "data/CLoadXml.h"
#include "data/ItemRows.h"
#include "engine/ui/Label.h"
#include "generals/GeneralManager.h"
#include "generals/WornEquipment.h"
#include "items/forge/ForgeCosts.h"
#include "items/GameBagManager.h"
#include "items/ItemCell.h"
#include "msg/KqMEquipStrengthen.pb.h"
#include "vo/KqVItem.pb.h"
#include "vo/KqVRole.pb.h"
#include "vo/KqVSimpleGen.pb.h"

using namespace engine;

namespace {

// One name serves both for sending and for asking whether a reply is due, so the two have to
// match.
constexpr const char* panelRequest = "ReqGenEquipStrengthenMsg";
const VRole& wearer() { return *GamePlayer::GetPlayer()->GetRole(); }

}  // namespace

// Returns an empty reference when the general is unknown or the slot is empty, so callers have to
// test it.
Ref<NewStrongPanel> NewStrongPanel::create(EEqupType equpType, int genId) {
    const VSimpleGen* general = GeneralManager::getInstance()->GetSimpleGen(genId);
    if (!general || !worn::inSlot(*general, equpType)) return {};
    return make<NewStrongPanel>(equpType, genId);
}

NewStrongPanel::NewStrongPanel(EEqupType equpType, int genId)
    : Screen("NewStrongPanel"), slot_(equpType), generalId_(genId) {
    load("ui/NewVersionUI/NewStrongLayer.json");
    // The label's own text is the pattern for the highest level. It has to be saved before
    // initView() writes the finished sentence over it.
    highestLevelText_ = engine::text(root(), "Label_maxLv");
    onClick("Button_strong", &NewStrongPanel::OnStrong);
    onClick("Button_Close", &NewStrongPanel::close);
    if (const VItem* worn = piece()) initHoles(*worn);
    startUpdate();
    // Called by hand so that the panel is filled before it pops up. The counters start at -1, so
    // this call gets past the comparison.
    update(0);
    popUp();
}

// The FinalGeneralLayer screen is brought back first, and then the base class finishes the
// closing.
void NewStrongPanel::closed() {
    showAgain("FinalGeneralLayer");
    Screen::closed();
}

// Looked up anew at each use, because a reply puts a new state of the general into the store.
// Don't keep the pointer across replies.
const VItem* NewStrongPanel::piece() const {
    const VSimpleGen* general = GeneralManager::getInstance()->GetSimpleGen(generalId_);
    return general ? worn::inSlot(*general, slot_) : nullptr;
}

void NewStrongPanel::update(float) {
    const int generals = GeneralManager::getInstance()->changes(), coin = wearer().coin();
    if (generals == shownGenerals_ && coin == shownCoin_) return;
    shownGenerals_ = generals;
    shownCoin_ = coin;
    const VItem* worn = piece();
    // The piece may have been taken off or exchanged away while the panel was open; there is
    // nothing left to strengthen then.
    if (!worn) return close();
    initView(*worn);
}

// Called from the constructor alone, so the holes show the piece as it was when the panel opened.
void NewStrongPanel::initHoles(const VItem& piece) {
    const std::string setting = "Drilling equipment_MaxNum";
    const int places = strtoi(CLoadXml::GetXml()->GetGlobalVariablesConfigt(setting));
    Widget* row = widget("Panel_holes");
    Ref<Widget> model = layouts::load("ui/NewVersionUI/ItemCell.json");
    if (!row || !model) return;
    constexpr float scale = 0.7f, step = 100;
    // Centres the row: for a width of 500 and 4 places it gives 250 - 100 * 3 / 2 = 100, so the
    // middles lie at 100, 200, 300 and 400.
    const float left = row->size().width / 2 - step * static_cast<float>(places - 1) / 2;
    for (int hole = 0; hole < places; ++hole) {
        Ref<Widget> place = model->clone();
        place->setName("ImageView_holeBG" + itostr(hole));
        // Anchored in the middle, so that the computed positions are those of the centres.
        place->setAnchor({0.5f, 0.5f});
        place->setScale(scale);
        place->setPosition(left + step * static_cast<float>(hole), row->size().height / 2);
        showHole(place, piece.equipment(), hole);
        row->addChild(place);
    }
}

void NewStrongPanel::initView(const VItem& piece) {
    const VItemData& item = *GameBagManager::getIndance()->getOneVItemData(piece.itemid());
    const int level = piece.equipment().stronglevel(), highest = strengthenLimit(item);
    // One condition drives the lower part of the panel: either the cost and a usable button show,
    // or the text about the highest level.
    const bool canRise = level < highest;
    showItem(widget("ImageView_equip"), &item);
    setText("Label_ItemName", item.name + " +" + itostr(level));
    if (auto name = widget<Label>("Label_ItemName")) name->setColor(QualityInkColor(item.quality));
    for (int type = 1; type <= worn::slots; ++type) {
        setVisible("ImageView_property" + itostr(type), type == item.equipType);
    }
    // Kept as the starting point for the gain that RespStrong() announces.
    shownValue_ = piece.equipment().equipmentvalue();
    setText("Label_attackValue", itostr(shownValue_));

    setVisible("Panel_cost", canRise);
    setText("Label_Coin_Value", itostr(piece.equipment().upneedcoin()));
    if (Widget* cost = widget("Label_Coin_Value")) {
        cost->setTint(piece.equipment().upneedcoin() > wearer().coin() ? shortColor : Color{});
    }
    setVisible("Label_maxLv", !canRise);
    setText("Label_maxLv", GameApi::GetString(highestLevelText_, highest));
    setUsable(root(), "Button_strong", canRise);
}

// The checks run from the reply still due, through the coin, to the role's level, and the first
// that fails decides what the player is told. The piece's own limit isn't tested here: initView()
// makes the button unusable once it is reached.
void NewStrongPanel::OnStrong() {
    constexpr int notAboveTheRole = 1103, notEnoughCoin = 1127;
    const VItem* worn = piece();
    if (!worn || GameApi::awaitsReply(panelRequest)) return;
    GameApi::playEffect(Sound::click);
    const int level = worn->equipment().stronglevel();
    // Prices are listed under the level to be reached, hence the + 1.
    if (CLoadXml::GetXml()->GetEquipStrongMoney(level + 1) > wearer().coin()) {
        return GameApi::SendError(notEnoughCoin);
    }
    // A piece may reach the role's level but not pass it: with role level 30, a piece at 29 can
    // rise and one at 30 can't.
    if (wearer().level() <= level) return GameApi::SendError(notAboveTheRole);
    ReqGenEquipStrengthenMsg request;
    request.set_genid(generalId_);
    request.set_equptype(slot_);
    request.set_strengthentimes(1);
    GameApi::SendMsg(panelRequest, &request);
}

// Has to run before the next update(), which would set shownValue_ to the new value and make the
// gain 0.
void NewStrongPanel::RespStrong() {
    constexpr int gained = 1134;
    const VItem* worn = piece();
    if (!worn) return;
    const VEquipment& now = worn->equipment();
    GameApi::SendError(gained, now.typename_() + "+" + itostr(now.equipmentvalue() - shownValue_));
}
