#include "login/NewCheckUpdateLayer.h"

#include <algorithm>
#include <cmath>

#include "core/GameApi.h"
#include "core/ShellServices.h"
#include "core/text/ConfigText.h"
#include "engine/base/Log.h"
#include "engine/files/Files.h"
#include "engine/net/Http.h"
#include "engine/scene/Action.h"
#include "engine/scene/Director.h"
#include "engine/settings/Settings.h"
#include "login/FianalLoginScene.h"
#include "login/NewUpdateErrorLayer.h"
#include "login/NewVersionErrorLayer.h"
#include "login/ResourceUpdate.h"
#include "login/WebPlatform.h"

using namespace engine;

namespace {

constexpr const char* installedKey = "current-version-code";
constexpr const char* offeredKey = "downloaded-version-code";

// The version text comes with a line end, or several.
std::string trim(std::string text) {
    std::erase_if(text, [](char letter) { return letter == '\n' || letter == '\r' || letter == '\t'; });
    return text;
}

// In some networks any address leads to a page to log in at first.
bool isVersion(const std::string& text) {
    int major, minor;
    return std::sscanf(text.c_str(), "%d.%d", &major, &minor) == 2;
}

std::string clientPart(const std::string& version) { return version.substr(0, version.find('#')); }
std::string resourcePart(const std::string& version) {
    size_t mark = version.find('#');
    return mark == version.npos ? "" : version.substr(mark + 1);
}

std::string archiveAddress() { return web::resourceAddress("/resource/Halvik/SERVERA/package.zip"); }

std::string reason(ResourceUpdate::Result result) {
    const char* key = result == ResourceUpdate::Result::damaged  ? "PackageDamaged"
                      : result == ResourceUpdate::Result::noRoom ? "NoRoom"
                                                                 : "ConnectFail";
    return configText(key);
}

}  // namespace

NewCheckUpdateLayer::NewCheckUpdateLayer()
    : LoginStep("NewCheckUpdateLayer"), folder_(files::writablePath() + "package") {
    load("ui/NewVersionLogin/NewOnlineUpdateLayer.json");
    onClick("Button_UpdateAtOnce", &NewCheckUpdateLayer::update);
    onClick("Button_Exit", [](Widget*) { endApplication(); });
    // Resources that were made for another client must not hide this one's own.
    std::string installed = settings::getText(installedKey);
    if (!installed.empty() && clientPart(installed) != clientVersion && files::removeFolder(folder_)) {
        settings::setText(installedKey, "");
    }
    files::createFolder(folder_);
    checkUpdate();
}

NewCheckUpdateLayer::~NewCheckUpdateLayer() = default;

// ---- The check

void NewCheckUpdateLayer::checkUpdate() {
    showChecking();
    Handler<const HttpReply&> answered(this, &NewCheckUpdateLayer::getServerVersion);
    http::get(web::resourceAddress("/resource/Halvik/SERVERA/version"),
              [answered](const HttpReply& reply) { answered(reply); },
              {.connectSeconds = 30, .wholeSeconds = 60, .bodyBytes = 1024});
}

void NewCheckUpdateLayer::showChecking() {
    setVisible("Panel_ResourcesVersion", false);
    setEnabled("Panel_UpdateTips", false);
    setVisible("Panel_UpdateProgress", true);
    setText("Label_Progress", configText("Checking"));
    setText("Label_UpdatePercent", "");
    setPercent("LoadingBar_Progress", 0);
    if (Widget* panel = widget("Panel_UpdateProgress")) panel->run(fadeIn(0.3f));
}

void NewCheckUpdateLayer::getServerVersion(const HttpReply& reply) {
    serverVersion_ = trim(reply.body);
    if (!reply.success || !isVersion(serverVersion_)) {
        LOG_WARNING("response failed");
        LOG_WARNING("error buffer: %s", reply.error.c_str());
        addChild(make<NewUpdateErrorLayer>(configText("ConnectFail"), NewUpdateErrorLayer::ErrorFrom::check),
                 2);
        return;
    }
    setText("Label_UpdatePercent", "100%");
    setPercent("LoadingBar_Progress", 100);
    if (clientPart(serverVersion_) != clientVersion) {
        LOG_INFO("download a new package");
        if (auto scene = FianalLoginScene::getInstance()) scene->ShowLoading(false);
        return NewVersionErrorLayer::create();
    }
    bool newer =
        !resourcePart(serverVersion_).empty() && serverVersion_ != trim(settings::getText(installedKey));
    LOG_INFO(newer ? "need update" : "dont need update");
    if (newer) {
        offer();
    } else {
        enter();
    }
}

void NewCheckUpdateLayer::offer() {
    settings::setText(offeredKey, serverVersion_);
    archiveBytes_ = ResourceUpdate::getFileSize(archiveAddress());
    after("tips", 0.2f, [this] { showUpdateTips(); });
}

void NewCheckUpdateLayer::showUpdateTips() {
    setVisible("Panel_UpdateProgress", false);
    setEnabled("Panel_UpdateTips", true);
    GameApi::showWinAction(widget("Panel_UpdateTips"), SHOW_WIN_POP);
    const std::string size = format("%dkb", {std::ceil(archiveBytes_ / 1024)});
    setText("Label_Info", GameApi::GetString(configText("UpdateTips"), size));

    setVisible("Panel_ResourcesVersion", true);
    std::string installed = settings::getText(installedKey);
    if (installed.empty()) installed = clientVersion;
    setText("Label_CurVersion", format(configText("ResouceVersion"), {installed}));
    setText("Label_LatestVersion", format(configText("LatestVersion"), {serverVersion_}));
    Widget* panel = widget("Panel_ResourcesVersion");
    Widget* current = widget("Label_CurVersion");
    Widget* latest = widget("Label_LatestVersion");
    if (!panel || !current || !latest) return;
    // As wide as its texts, and always as far from the right edge.
    float texts = std::max(current->size().width, latest->size().width);
    panel->setSize({2 * current->position().x + texts, panel->size().height});
    panel->setPosition(1280 - panel->size().width - 30, panel->position().y);
}

// ---- The update

void NewCheckUpdateLayer::update(Widget*) {
    setEnabled("Panel_UpdateTips", false);
    setVisible("Panel_UpdateProgress", true);
    update_ = std::make_unique<ResourceUpdate>(archiveAddress(), folder_, archiveBytes_);
    startUpdate();
}

void NewCheckUpdateLayer::update(float) {
    showProgress();
    ResourceUpdate::Result result = update_->result();
    if (result == ResourceUpdate::Result::working) return;
    stopUpdate();
    update_ = nullptr;
    if (result == ResourceUpdate::Result::done) {
        settings::setText(installedKey, serverVersion_);
        return enter();
    }
    if (result == ResourceUpdate::Result::noConnection) LOG_WARNING("net is not available");
    addChild(make<NewUpdateErrorLayer>(reason(result), NewUpdateErrorLayer::ErrorFrom::update), 2);
}

void NewCheckUpdateLayer::showProgress() {
    double downloaded = update_->downloadedBytes(), total = update_->totalBytes();
    setText("Label_UpdatePercent", itostr(update_->percent()) + "%");
    setPercent("LoadingBar_Progress", static_cast<float>(update_->percent()));
    std::string counts = format("%dkb/%dkb", {downloaded / 1024, total / 1024});
    setText("Label_Progress", GameApi::GetString(configText("Updating"), counts));
}

void NewCheckUpdateLayer::enter() {
    files::addSearchPath(folder_, true);
    // What has been read or drawn before may be newer now.
    layouts::forget();
    director::forgetCaches();
    after("enter", 0.2f, [this] { goOnAtOnce(&FianalLoginScene::AddClickLayer); });
}
