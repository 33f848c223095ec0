/*
 * Passes one command table through the guild's five groups of handlers, so that a caller needs a
 * single entry point; the five functions are declared here by hand, so a changed signature must be
 * changed here too.
 */
#include "core/net/MessageCmd.h"

void registerGuildHomeHandlers(MessageCmd& commands);
void registerGuildMemberHandlers(MessageCmd& commands);
void registerGuildJoiningHandlers(MessageCmd& commands);
void registerGuildOfferingHandlers(MessageCmd& commands);
void registerGuildBattleHandlers(MessageCmd& commands);

void registerGuildHandlers(MessageCmd& commands) {
    registerGuildHomeHandlers(commands);
    registerGuildMemberHandlers(commands);
    registerGuildJoiningHandlers(commands);
    registerGuildOfferingHandlers(commands);
    registerGuildBattleHandlers(commands);
}
