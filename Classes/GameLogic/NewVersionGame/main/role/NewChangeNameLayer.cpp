/*
 * Checks a typed or proposed name locally before it goes on to the confirming popup. The field
 * opens with the current name, RespGetRandomName overwrites it, and OnOk hands a name that passes
 * the checks to the town.
 */
#include "main/role/NewChangeNameLayer.h"

#include "core/GameApi.h"
#include "core/GamePlayer.h"
#include "engine/ui/EditBox.h"
#include "vo/KqVRole.pb.h"

using namespace engine;

NewChangeNameLayer::NewChangeNameLayer() : RoleForm("NewChangeNameLayer") {
    load("ui/NewVersionUI/NewChangeNameLayer.json");
    nameField_ = addField("ImageView_Name", KeyboardKind::text, 4);
    nameField_->setText(GamePlayer::GetPlayer()->GetRole()->name());
    onClick("Button_Ok", &NewChangeNameLayer::OnOk);
    onClick("Button_Random", &NewChangeNameLayer::OnRandom);
    onClick("Button_Cancel", &NewChangeNameLayer::OnClose);
    popUp();
}

void NewChangeNameLayer::OnRandom() {
    GameApi::playEffect(Sound::click);
    GameApi::SendMsg("ReqGetRandomNameMsg");
}

void NewChangeNameLayer::RespGetRandomName(const std::string& name) { nameField_->setText(name); }

void NewChangeNameLayer::OnOk() {
    GameApi::playEffect(Sound::click);
    constexpr int forbiddenText = 811, emptyText = 1040, takenText = 1041;
    const std::string name = nameField_->text();
    if (GameApi::CheckDirtyWordForBool(name)) return GameApi::SendError(forbiddenText);
    if (name.empty()) return GameApi::SendError(emptyText);
    // Keeping the old name ends here with a message, before the question about it is asked.
    if (name == GamePlayer::GetPlayer()->GetRole()->name()) return GameApi::SendError(takenText);
    if (auto town = FinalMainLayer::getInstance()) town->OnChangeNameAsk(name);
    // A plain close leaves returns_ false, so the role's screen doesn't come back beside the
    // question. Cancelling goes through closeToRole instead.
    close();
}

void NewChangeNameLayer::OnClose() {
    GameApi::playEffect(Sound::closing);
    closeToRole();
}
