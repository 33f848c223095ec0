class MessageCmd;

// Each stands in its folder.
void registerItemShopHandlers(MessageCmd& commands);
void registerMarketHandlers(MessageCmd& commands);

void registerShopHandlers(MessageCmd& commands) {
    registerItemShopHandlers(commands);
    registerMarketHandlers(commands);
}
