/*
 * Builds the cottage page that other screens hold and gives it its KongMingHelp node. The panel
 * loads the layout and wraps it in KongMingPage, which redraws as KongMingHelp does and then adds
 * the count of days. Battle replies reach the panel directly, through a weak reference to the one
 * built last.
 */
#include "boss/koming/KMHelpRewardPanel.h"

#include "boss/koming/KongMingHelp.h"
#include "core/GameApi.h"
#include "core/GamePlayer.h"
#include "engine/ui/Layout.h"

using namespace engine;

namespace {

Weak<KMHelpRewardPanel> lastPanel;

// The cottage on a page: the day's end closes the popup around it.
class KongMingPage : public KongMingHelp {
  public:
    explicit KongMingPage(Widget* page) : KongMingHelp(page) {
        for (const char* own : {"Label_PianoTimes", "ImageView_Prop"}) engine::setVisible(page, own, true);
        engine::setVisible(page, "Panel_Days", false);
        setText(page, "Label_Text_Prop", GameApi::GetString(1215));
    }

  protected:
    void updateView() override {
        KongMingHelp::updateView();
        setText(page(), "Label_PianoTimes", itostr(state().countinuenum()) + "/3");
        // Goes on only when the waves are over, which is id -1 with the zither played. Only
        // NewKomingLayer is then removed; inside WelfareSystemLayer the page stays, with its
        // day-end side showing.
        if (state().curbattleid() != -1 || state().battlestatus() == RespKomingEnterMsg::NO_PAINOED) return;
        GameApi::SendError(799);
        if (Node* popup = GamePlayer::GetPlayer()->GetRegisterLayer("NewKomingLayer")) {
            popup->removeFromParent();
        }
    }
};

}  // namespace

KMHelpRewardPanel* KMHelpRewardPanel::getKMHelpRewardPanel() { return lastPanel.get(); }

KMHelpRewardPanel::KMHelpRewardPanel() {
    lastPanel = this;
    Ref<Widget> page = layouts::load("ui/NewVersionUI/KongMingHelpLayer.json");
    // Without a layout there is no KongMingPage either, so KongMingHelp::open() finds none in this
    // panel.
    if (!page) return;
    setSize(page->size());
    page->setPosition(size().width / 2, size().height / 2);
    engine::setEnabled(page, "Button_Close", false);  // closes what holds the pages
    addChild(page);
    addChild(make<KongMingPage>(page));
}

void KMHelpRewardPanel::RespKomingBattleMsgCalled(const RespKomingBattleMsg& reply) {
    if (reply.status() == RespKomingBattleMsg::SUCC) return;
    GameApi::SendError("RespKomingBattleMsg_Status_" + RespKomingBattleMsg::Status_Name(reply.status()));
}
