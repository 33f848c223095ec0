/*
 * Fills the level-up popup with the numbers before the rise, which the caller hands in, those of
 * the role now, and what the new level opens. The constructor runs all steps, and their order
 * counts: levelUpInfo decides what is visible before setDown picks the pieces to animate.
 */
#include "core/NewLevelUpInfo.h"

#include "core/GameApi.h"
#include "core/GamePlayer.h"
#include "data/CampaignRows.h"
#include "data/CLoadXml.h"
#include "engine/anim/Figure.h"
#include "engine/scene/Action.h"
#include "vo/KqVRole.pb.h"

using namespace engine;

namespace {
constexpr int levelUpTitle = 3;
}  // namespace

NewLevelUpInfo::NewLevelUpInfo(int oldLevel, int oldEnergy, int oldEnergyLimit) : Screen("NewLevelUpInfo") {
    load("ui/NewVersionUI/NewLevelUpInfoLayer.json", Margins::covered, 2);
    ui()->setPriority(-70);  // it may open over a step of the guide
    root()->setTouchEnabled(true);
    root()->onClick(this, &NewLevelUpInfo::close);
    onClick("Button_Close", &NewLevelUpInfo::close);
    addEffect();
    levelUpInfo(oldLevel, oldEnergy, oldEnergyLimit);
    popUp();
    GameApi::playEffect(Sound::prize);
    // Without motion the pieces simply stay as the layout and levelUpInfo left them.
    if (!CommonAction::nothingMoves()) setDown();
}

// One after the other, what is new is set down like a piece on the board.
void NewLevelUpInfo::setDown() {
    constexpr float first = 0.3f, apart = 0.15f, falls = 0.15f;
    float at = first;
    for (const char* name : {"Label_CurLevel", "Label_CurEnergy", "Label_CurEnergyLimit",
                             "Label_GenLevelLimit", "Panel_UnLock"}) {
        Widget* figure = widget(name);
        // A hidden piece takes up no turn, so no gap arises. With all five shown they start at
        // 0.3, 0.45, 0.6, 0.75 and 0.9 seconds, and the last has landed at 1.05.
        if (!figure || !figure->isVisible()) continue;
        // Set at once and not in the sequence, or the piece would be seen in its place during the
        // delay and then vanish. It ends at scale 1, whatever the layout gave it.
        figure->setOpacity(0);
        figure->setScale(1.8f);
        figure->run(sequence({delay(at), together({fadeIn(falls), scaleTo(falls, 1)})}));
        at += apart;
    }
}

void NewLevelUpInfo::addEffect() {
    Widget* title = widget("ImageView_Title");
    if (!title) return;
    // The picture only marks the place for the animation. Its position is used unchanged under
    // root(), so it has to be a direct child there.
    title->setVisible(false);
    useAnimations("Ani/Effect2/AdvanceEffect/wjtc.ExportJson");
    auto figure = Figure::create("wjtc");
    figure->setPosition(title->position());
    figure->play(levelUpTitle, Loop::once);
    root()->addChild(figure, 10);
}

void NewLevelUpInfo::levelUpInfo(int oldLevel, int oldEnergy, int oldEnergyLimit) {
    const GamePlayer* player = GamePlayer::GetPlayer();
    const VRole& role = *GamePlayer::GetPlayer()->GetRole();
    // The old energy is shown less the energy of the selected stage: 50 with a stage energy of 6
    // appears as 44.
    const std::pair<const char*, int> numbers[] = {
        {"Label_OrignLevel", oldLevel},
        {"Label_CurLevel", role.level()},
        {"Label_OrignEnergy", oldEnergy - player->m_iSelectedStageEnergy},
        {"Label_CurEnergy", role.energy()},
        {"Label_OrignEnergyLimit", oldEnergyLimit},
        {"Label_CurEnergyLimit", role.maxenergy()},
        {"Label_GenLevelLimit", role.level()},
    };
    for (auto [label, number] : numbers) GameApi::setShadowLabelText(widget(label), itostr(number));
    showUnlocked(role.level());
}

void NewLevelUpInfo::showUnlocked(int level) {
    const LevelOpen* row = CLoadXml::GetXml()->getLevelOpenByLevel(level);
    // A "0" in the row stands for nothing to show. Both flags are false when the level has no row,
    // which is what permits the use of row further down.
    bool hasText = row && row->data3 != "0", hasPicture = row && row->data2 != "0";
    setVisible("Panel_UnLock", hasText || hasPicture);
    setVisible("Label_Onward", !hasText && !hasPicture);
    setVisible("Label_NextFunc", hasText);
    setVisible("ImageView_UnLockFunc", hasPicture);
    if (hasText) setText("Label_NextFunc", row->data3);
    if (hasPicture) setPicture("ImageView_UnLockFunc", "ui/NewVersionUI/Common/" + row->data2);
}
