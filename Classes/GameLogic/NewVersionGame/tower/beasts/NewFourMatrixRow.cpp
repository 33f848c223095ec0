// The row of stages: where its frames lie, what they show, and what can be done with the one in the middle.
#include <cstdlib>

#include "core/BYGraySprite.h"
#include "core/GameApi.h"
#include "data/CLoadXml.h"
#include "data/TownRows.h"
#include "engine/base/Format.h"
#include "engine/scene/Action.h"
#include "engine/ui/ScrollView.h"
#include "tower/beasts/NewFourMatrixEach.h"

using namespace engine;

namespace {

const std::string stagePictures = "ui/NewVersionUI/";

// Where the frames lie while the first, second or third stage is in the middle; the last two mirror it.
struct Place {
    float x, y, scale;
    // Used for red, green and blue alike, so it must stay within 0 to 255.
    int brightness;
};
// The first index is the stage in the middle, the second the frame. Away from the middle the
// brightness falls and the scale falls or stays level, which makes the frames seem to recede.
constexpr Place framePlaces[3][NewFourMatrixEachData::stages] = {{{0, -85, 1, 255},
                                                                  {115, -70, 0.9f, 210},
                                                                  {230, -35, 0.8f, 160},
                                                                  {300, 10, 0.75f, 110},
                                                                  {355, 65, 0.7f, 60}},
                                                                 {{-150, -50, 0.9f, 210},
                                                                  {0, -85, 1, 255},
                                                                  {150, -50, 0.9f, 210},
                                                                  {265, 0, 0.8f, 160},
                                                                  {330, 50, 0.8f, 110}},
                                                                 {{-290, 0, 0.8f, 160},
                                                                  {-150, -50, 0.9f, 210},
                                                                  {0, -85, 1, 255},
                                                                  {150, -50, 0.9f, 210},
                                                                  {290, 0, 0.8f, 160}}};

// With stage index 4 in the middle, frame 3 takes framePlaces[0][1], 115, -70, and turns its x
// into -115. Both arguments must lie within 0 to 4.
Place placeOf(int index, int middle) {
    constexpr int last = NewFourMatrixEachData::stages - 1;
    if (middle <= last / 2) return framePlaces[middle][index];
    Place place = framePlaces[last - middle][last - index];
    place.x = -place.x;
    return place;
}

}  // namespace

Widget* NewFourMatrixEach::frame(int index) const { return widget("ImageView_K" + itostr(index + 1)); }
Widget* NewFourMatrixEach::general(int index) const { return widget("ImageView_Gen" + itostr(index + 1)); }

const FourMatrixInfo* NewFourMatrixEach::info(int index) const {
    return CLoadXml::GetXml()->getFourMatrixInfoById(stageId(index));
}

Reward NewFourMatrixEach::rewardOf(int index) const {
    const FourMatrixInfo* stage = info(index);
    // A stage without a row reads like one whose reward text is "0", and an empty list gives a
    // blank Reward, so callers get a value either way. Of several goods the first counts.
    const std::vector<Reward> goods = Reward::list(Reward::item, stage ? stage->data11 : "0");
    return goods.empty() ? Reward{} : goods.front();
}

bool NewFourMatrixEach::isNext(int index) const {
    const auto before = static_cast<size_t>(index - 1);
    // For index 0 the subtraction above wraps around, but the test stops before that value is
    // used. A later stage waits until the one before is won and its reward fetched.
    return index == 0 || (m_bPassed[before] && m_bReceived[before]);
}

void NewFourMatrixEach::setShowMode(float seconds) {
    for (int index = 0; index < stages; ++index) {
        Widget* picture = frame(index);
        if (!picture) continue;
        const Place place = placeOf(index, m_iCurIndex);
        // A slide still running from the previous step would pull against the new one.
        picture->stopActions();
        if (seconds > 0) {
            picture->run(easeSineIn(engine::moveTo(seconds, {place.x, place.y})));
            picture->run(easeSineIn(scaleTo(seconds, place.scale)));
        } else {
            picture->setPosition(place.x, place.y);
            picture->setScale(place.scale);
        }
        const auto light = static_cast<uint8_t>(place.brightness);
        picture->setTint({light, light, light});
        if (Widget* image = general(index)) image->setTint({light, light, light});
        // The middle frame gets 5 and lies on top; a frame three away gets 2.
        picture->setZ(stages - std::abs(index - m_iCurIndex));
    }
}

void NewFourMatrixEach::initShow() {
    const int history = NewFourMatrixEachData::getInstance()->m_iMaxFourBeastIdHistory;
    for (int index = 0; index < stages; ++index) {
        const FourMatrixInfo* stage = info(index);
        const bool passed = m_bPassed[static_cast<size_t>(index)];
        const std::string number = itostr(index + 1);
        if (stage) {
            setPicture("ImageView_Gen" + number,
                       stagePictures + "general/image/" + itostr(stage->data15) + ".png");
        }
        // With 212 as the highest stage in the history, an unpassed 213 turns grey unless it
        // stands in the middle.
        if (!passed && stageId(index) > history && index != m_iCurIndex)
            BYGraySprite::setGray(general(index));
        // While a sweep is shown, its stamps come one after another.
        if (!m_bSweepLock) setVisible("ImageView_PASS" + number, passed);
    }
    showInfo();
}

void NewFourMatrixEach::showInfo() {
    const FourMatrixInfo* stage = info(m_iCurIndex);
    if (!stage) return;
    setPicture("ImageView_GenName",
               stagePictures + "general/Name/" + format("name%03d.png", {stage->data16}));
    setText("Label_Intro", stage->data13);
    auto area = widget<ScrollView>("ScrollView_Text");
    Widget* text = widget("Label_Intro");
    if (area && text) {
        // The text was set before its size is taken here, or the area would keep the length of the
        // previous stage's text.
        area->setInnerSize(text->size());
        text->setPosition(0, area->innerSize().height);
        area->scrollToTop();
    }
    const Reward reward = rewardOf(m_iCurIndex);
    setPicture("ImageView_Award", reward.picture());
    setPicture("ImageView_QualityKuang", reward.frame());
    setText("Label_AwardNum", "x" + itostr(reward.count));
    setButtonMode();
}

void NewFourMatrixEach::setButtonMode() {
    const auto current = static_cast<size_t>(m_iCurIndex);
    // due means not yet won and next in line. Fighting and sweeping depend on it, whereas fetching
    // needs a stage won and not yet paid, so fetching and fighting are never offered together.
    const bool free = !m_bSweepLock, passed = m_bPassed[current], due = !passed && isNext(m_iCurIndex);
    // Ids rise with difficulty, so a history of 221 also covers 215, the last stage one difficulty
    // lower.
    const bool wasPassed = currentId() <= NewFourMatrixEachData::getInstance()->m_iMaxFourBeastIdHistory;
    for (auto [name, offered] : {std::pair("Button_FaG", free && due),
                                 {"Button_Get", free && passed && !m_bReceived[current]},
                                 {"Button_Sweep", free && due && wasPassed},
                                 {"Button_Reset", free}}) {
        setUsable(root(), name, offered);
    }
}

void NewFourMatrixEach::allowSteps(bool back, bool forward) {
    setEnabled("Button_Left", back);
    setEnabled("Button_Right", forward);
}

void NewFourMatrixEach::moveKuang(bool forward) {
    const int index = m_iCurIndex + (forward ? 1 : -1);
    if (m_bMoving || index < 0 || index >= stages) return;
    GameApi::playEffect(Sound::click);
    m_bMoving = true;  // two quick taps are one step
    // An action clears the flag, not the end of the 0.3 second slide, so the next step may start
    // while frames still move.
    run(call([this](Node*) { m_bMoving = false; }));
    // Set before setShowMode and initShow, which read the new middle from it.
    m_iCurIndex = index;
    // Forward only as far as the player has come from.
    const Widget* ahead = widget("Button_Right");
    // A step back turns forward on. A step forward leaves it as it was, so if it is off when
    // getReward moves on, it stays off. During a sweep both directions stay off until the last
    // action of playReward.
    if (!m_bSweepLock)
        allowSteps(index > 0, index < stages - 1 && (!forward || (ahead && ahead->isEnabled())));
    constexpr float seconds = 0.3f;
    setShowMode(seconds);
    initShow();
}
