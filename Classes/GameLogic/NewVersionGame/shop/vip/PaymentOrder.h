#pragma once

// Orders a recharge offer at the web platform and hands the order to the phone's payment. Until the platform
// has answered, nothing else can be touched. What was paid is credited by the game server.
void requestPaymentOrder(int offerId);
