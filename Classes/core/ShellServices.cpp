/*
 * Passes the game's requests to the phone's shell through function pointers in `platform::get()`,
 * and takes the shell's answers back into screens, player and settings. Most requests go through
 * `callShell`, which accepts that the shell may lack a service. An answer arrives as a call of its
 * own and looks for the waiting screen by its registered name, so one that has closed meanwhile
 * gets nothing.
 */
#include "core/ShellServices.h"

#include "core/GamePlayer.h"
#include "core/net/CMessageHandler.h"
#include "core/net/MessageUtil.h"
#include "core/Screen.h"
#include "engine/base/Log.h"
#include "engine/platform/Platform.h"
#include "engine/settings/Settings.h"

using namespace engine;

namespace {

// Two packs, because arguments may convert to the service's parameter types. Strings go as
// pointers into the caller's strings, which are sure to hold only until the call returns.
template <class... Parameters, class... Arguments>
void callShell(void (*service)(void*, Parameters...), Arguments... arguments) {
    LOG_INFO(service ? "jni:此函数存在" : "jni:此函数不存在");
    if (service) service(platform::get().context, arguments...);
    // Written also when the service was null and nothing ran.
    LOG_INFO("jni-java函数执行完毕");
}

}  // namespace

void SdkSupportLoginGame() { callShell(platform::get().login); }

void gotoPay(int offerId, const std::string& order) {
    LOG_INFO("-----------------------------");
    callShell(platform::get().pay, offerId, order.c_str());
}

void CommitGameData(const std::string& roleName, int roleId, int roleLevel, const std::string& accountId,
                    const std::string& zoneName, int zoneId) {
    callShell(platform::get().commitGameData, roleName.c_str(), roleId, roleLevel, accountId.c_str(),
              zoneName.c_str(), zoneId);
}

void endApplication() {
    if (platform::get().endApplication) platform::get().endApplication(platform::get().context);
}

void loginCalledBack(std::string url, int state, int channel) {
    // Joined with an ampersand, so `url` must already carry a query.
    url.append("&version=").append(clientVersion);
    LOG_INFO("--------Native loginCalledBack--------");
    // What follows the question mark opens the account to whoever reads it.
    LOG_INFO("urlStr = %s", url.substr(0, url.find('?')).c_str());
    LOG_INFO("loginState = %d", state);
    if (auto screen = findScreen<ChannelLoginScreen>("FinalClickEnterGame")) {
        if (state == 1)
            screen->ReqUniteLoginGame(url);
        else if (state == 4)
            screen->UniteLoginGameUserHalvik();
        else
            screen->CancelUniteLoginGame();
    }
    // Stored whatever the state was, and also when no screen waited.
    GamePlayer::GetPlayer()->m_iSdkChannel = channel;
}

void payCalledBack(int result) {
    LOG_INFO("--------Native payCalledBack--------");
    LOG_INFO("UserInfor1Str = %d", result);
    // Closes for every result; `result` itself is only logged.
    if (auto waiting = findScreen<Screen>("NewGameVIPLoading")) waiting->close();
    // The server tells of the credit by itself, unless the line has died while the player paid.
    if (GamePlayer::GetPlayer()->GetRegisterLayer("NewGameVIP")) {
        MessageUtil::getInstance()->send(CMessageHandler::m_cmdIdHeartBeat, "");
    }
}

void sharePushInfor(const std::string& userId, const std::string& channelId, int osType) {
    settings::setText("baiduUserId", userId);
    settings::setText("baiduChannelId", channelId);
    settings::setInt("osType", osType);
}
