// Passes one MessageCmd on to the seven registration functions of the shop's parts, so that a
// single call covers them all. It is only handed on by reference, which is why a forward
// declaration is enough.
class MessageCmd;

// Each stands in its folder.
void registerBowlHandlers(MessageCmd& commands);
void registerEnergyHandlers(MessageCmd& commands);
void registerGiftCodeHandler(MessageCmd& commands);
void registerItemShopHandlers(MessageCmd& commands);
void registerLotteryHandlers(MessageCmd& commands);
void registerMarketHandlers(MessageCmd& commands);
void registerVipHandlers(MessageCmd& commands);

void registerShopHandlers(MessageCmd& commands) {
    registerBowlHandlers(commands);
    registerEnergyHandlers(commands);
    registerGiftCodeHandler(commands);
    registerItemShopHandlers(commands);
    registerLotteryHandlers(commands);
    registerMarketHandlers(commands);
    registerVipHandlers(commands);
}
