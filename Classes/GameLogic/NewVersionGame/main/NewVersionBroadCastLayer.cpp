/*
 * Runs one line of news from right to left through a clipping panel and keeps track of when the
 * next may start. changeShowText clears ready_, fades the background in and starts the run; a
 * timer then calls makePanelAndTextUnVisible, whose own timer sets ready_ again. Callers ask
 * isReady first, since a second call would cut off the line that is running.
 */
#include "main/NewVersionBroadCastLayer.h"

#include <vector>

#include "core/GameApi.h"
#include "data/CLoadXml.h"
#include "data/TextRows.h"
#include "engine/base/Format.h"
#include "engine/base/Log.h"
#include "engine/scene/Action.h"
#include "engine/ui/Label.h"
#include "msg/KqMBulletin.pb.h"

using namespace engine;

namespace {
constexpr float runSeconds = 15;
}  // namespace

NewVersionBroadCastLayer::NewVersionBroadCastLayer() : Screen("NewVersionBroadCastLayer", Covers::nothing) {
    load("ui/NewVersionLogin/NewBroadCastTipLayer.json", Margins::open);
    ui()->setPriority(201);
    panel_ = widget("Panel_68");
    line_ = widget<Label>("Label_TipContent");
    background_ = widget("ImageView_bg");
    if (background_) background_->setVisible(false);
}

void NewVersionBroadCastLayer::changeShowText(const RespBulletinMsg& news) {
    const BROADCAST* wording = CLoadXml::GetXml()->GetBroadcast(news.bulletinid());
    if (!wording || !panel_ || !background_ || !line_) {
        LOG_WARNING("no broadcast %d", news.bulletinid());
        return;
    }
    // Set after the checks above, so news without wording does not block the next. It stays false
    // for 16 seconds: 15 of running and 1 of fading out.
    ready_ = false;
    background_->stopActions();
    background_->setVisible(true);
    background_->run(fadeIn(0.2f));

    const std::vector<FormatArgument> arguments(news.arglist().begin(), news.arglist().end());
    line_->setText(oneLine(format(wording->data3, arguments.data(), arguments.size())));
    line_->stopActions();
    line_->setPosition(panel_->size().width, line_->position().y);
    // The time is fixed, so longer lines run faster: in a panel 600 wide, a line of 300 covers 900
    // in 15 seconds, 60 a second.
    line_->run(engine::moveTo(runSeconds, {-line_->size().width, line_->position().y}));
    after("end", runSeconds, [this] { makePanelAndTextUnVisible(); });
}

void NewVersionBroadCastLayer::makePanelAndTextUnVisible() {
    background_->stopActions();
    background_->run(fadeOut(1));
    after("ready", 1, [this] { ready_ = true; });
}
