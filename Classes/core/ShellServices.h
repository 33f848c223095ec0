#pragma once
#include <string>

// What web services are told that this client is.
inline constexpr const char* clientVersion = "1.0.9";

// The services of the phone's channel, offered by the shell around the game.
void SdkSupportLoginGame();
void gotoPay(int offerId, const std::string& order);
inline void gotoPay(const std::string&) {}  // on a page of the web: no channel opens one
void CommitGameData(const std::string& roleName, int roleId, int roleLevel, const std::string& accountId,
                    const std::string& zoneName, int zoneId);
void endApplication();  // after this frame

// The screen that waits for the channel's login; it is registered as "FinalClickEnterGame".
class ChannelLoginScreen {
  public:
    virtual ~ChannelLoginScreen() = default;
    virtual void ReqUniteLoginGame(const std::string& url) = 0;  // logged in; asks the platform at `url`
    virtual void CancelUniteLoginGame() = 0;                     // cancelled or failed
    virtual void UniteLoginGameUserHalvik() = 0;                 // the game's own accounts are used
};

// Answers, on the main thread.
void loginCalledBack(std::string url, int state, int channel);
void payCalledBack(int result);
void sharePushInfor(const std::string& userId, const std::string& channelId, int osType);
