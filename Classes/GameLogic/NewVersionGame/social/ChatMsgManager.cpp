/*
 * Keeps one store of chat lines for the whole run and drops the guild's lines once the player's
 * guild id has changed.
 */
#include "social/ChatMsgManager.h"

#include "core/GamePlayer.h"
#include "vo/KqVGuild.pb.h"

ChatMsgManager* ChatMsgManager::getChatMsgManager() {
    static auto store = new ChatMsgManager;  // outlives every static
    return store;
}

std::vector<PushChatMsg>& ChatMsgManager::getSociatyMsg() {
    const int current = GamePlayer::GetPlayer()->GetGuild()->guildid();
    if (guildId_ != 0 && guildId_ != current) guild_.clear();
    guildId_ = current;
    return guild_;
}
