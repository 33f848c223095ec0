/*
 * Offers three generals, whose ids come from the global variables, and sends the chosen one in the
 * request that makes the role. The constructor fills offers_; a tap on a portrait marks it, sets
 * chosenId_ and makes the button usable. The button then completes the message that GamePlayer
 * keeps pending, into which the name screen has already put the role's name. RespSelectInitGeneral
 * leads on to the cutscene.
 */
#include "login/FinalLoginInitGenLayer.h"

#include "core/GameApi.h"
#include "core/GamePlayer.h"
#include "data/CLoadXml.h"
#include "data/GeneralRows.h"
#include "engine/audio/Audio.h"
#include "engine/base/Log.h"
#include "engine/scene/Action.h"
#include "login/FianalLoginScene.h"
#include "msg/KqMSelectInitGeneral.pb.h"

using namespace engine;

namespace {

int firstGeneral(SettingName setting) {
    return strtoi(CLoadXml::GetXml()->GetGlobalVariablesConfigt(setting));
}

// Kinds count from 1 but the array from 0: kind 1 gives "dunbing" and kind 5 "paobing". For 0 or 6
// the result is null, and the caller leaves the job picture as it is.
const char* soldierText(int kind) {
    constexpr const char* names[] = {"dunbing", "nubing", "daobing", "moushi", "paobing"};
    return kind >= 1 && kind <= 5 ? names[kind - 1] : nullptr;
}

void playIfOn(const char* sound) {
    if (GamePlayer::GetPlayer()->m_bSoundOn) audio::playEffect(sound);
}

}  // namespace

FinalLoginInitGenLayer::FinalLoginInitGenLayer() : LoginStep("FinalLoginInitGenLayer") {
    load("ui/NewVersionLogin/FinalLoginInitGenLayer.json", Margins::covered, 2);
    const int left = firstGeneral("first_generral_id_1"), centre = firstGeneral("first_generral_id_2"),
              right = firstGeneral("first_generral_id_3");
    LOG_INFO("first_generral_id = %d, %d, %d", left, centre, right);
    offer(1, "ImageView_Left", left);
    offer(2, "ImageView_Center", centre);
    offer(3, "ImageView_Right", right);
    setUsable(root(), "Button_Sure", false);
    onClick("Button_Sure", &FinalLoginInitGenLayer::OnEnterSure);
    GameApi::showWinAction(root(), SHOW_WIN_POP);
    GameApi::playEffect(Sound::opening);
}

// The layout pairs each portrait with a second widget named after it, as ImageView_Left with
// ImageView_Left_Bound. If either is missing the place is left out, so the pointers stored in
// offers_ are not null.
void FinalLoginInitGenLayer::offer(int place, const char* name, int generalId) {
    Widget *portrait = widget(name), *bound = widget(std::string(name) + "_Bound");
    if (!portrait || !bound) return;
    bound->setVisible(false);
    InitGenImg(portrait, generalId);
    // OnIdentiy receives only the widget, and finds the offer by this tag.
    portrait->setTag(place);
    portrait->onClick(this, &FinalLoginInitGenLayer::OnIdentiy);
    offers_[place] = {generalId, portrait, bound};
}

void FinalLoginInitGenLayer::InitGenImg(Widget* portrait, int generalId) {
    auto general = CLoadXml::GetXml()->GetGenIDConfig(generalId);
    // An id without a configuration turns the portrait off, and its pictures stay those of the
    // layout.
    portrait->setEnabled(general != nullptr);
    if (!general) return;
    char name[16];
    // Pads to at least three digits: general 7 gives name007.png, general 1234 gives name1234.png.
    // The 16 bytes have room for seven digits beside the fixed part and the closing zero.
    std::snprintf(name, sizeof name, "name%03d.png", generalId);
    std::string pictures = "ui/NewVersionUI/";
    engine::setPicture(portrait, "ImageView_Name", pictures + "general/Name/" + name);
    engine::setPicture(portrait, "ImageView_Pic", pictures + "general/image/" + general->data5 + ".png");
    engine::setPicture(portrait, "ImageView_Sign",
                       pictures + "Common/job_" + itostr(general->data4) + ".png");
    if (auto text = soldierText(general->data4)) {
        engine::setPicture(
            portrait, "ImageView_Job",
            std::string("ui/NewVersionLogin/Common/new_denglu_xuanzewujiang_") + text + "_text.png");
    }
}

void FinalLoginInitGenLayer::OnIdentiy(Widget* portrait) {
    LOG_INFO("iTag = %d", portrait->tag());
    const int generalId = offers_[portrait->tag()].generalId;
    // The sound marks a change of choice; a second tap on the same general is silent.
    if (chosenId_ != generalId) playIfOn("sounds/AttackSound.mp3");
    chosenId_ = generalId;
    // Goes through all offers so that the earlier choice loses its mark and shrinks back.
    // Portraits are compared, not ids: if two places held the same general, only the tapped one
    // would be marked.
    for (const auto& [place, offer] : offers_) {
        const bool chosen = offer.portrait == portrait;
        offer.bound->setVisible(chosen);
        offer.portrait->run(scaleTo(0.12f, chosen ? 1.05f : 1));
    }
    setUsable(root(), "Button_Sure", true);
}

void FinalLoginInitGenLayer::OnEnterSure() {
    playIfOn("sounds/rewardsound.mp3");
    if (chosenId_ == 0) return;
    GamePlayer* player = GamePlayer::GetPlayer();
    ReqSelectInitGeneralMsg* request = player->pendingInitGeneral();
    request->set_accountid(player->m_iAccountId);
    request->set_accountname(player->m_strAccount);
    request->set_logincode(player->GetLoginCode());
    request->set_generalid(chosenId_);
    GameApi::SendMsg("ReqSelectInitGeneralMsg", request);
}

void FinalLoginInitGenLayer::RespSelectInitGeneral() { goOn(&FianalLoginScene::ShowCutScene); }
