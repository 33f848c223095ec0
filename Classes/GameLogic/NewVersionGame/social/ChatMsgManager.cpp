#include "GameLogic/NewVersionGame/social/ChatMsgManager.h"

ChatMsgManager* ChatMsgManager::getChatMsgManager() {
    static auto store = new ChatMsgManager;  // outlives every static
    return store;
}
