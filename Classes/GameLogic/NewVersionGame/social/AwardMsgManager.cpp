/*
 * Keeps one store of lottery prizes for the whole run.
 */
#include "social/AwardMsgManager.h"

AwardMsgManager* AwardMsgManager::getAwardMsgManager() {
    static auto store = new AwardMsgManager;  // outlives every static
    return store;
}
