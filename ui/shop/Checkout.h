#pragma once
#include <string>

// Sells products for real money, for all screens. Shows the spinner, errors and the purchased goods. If the player has
// left the screen, the menu shows the goods as soon as nothing else is open, see UnseenPurchases.h.
namespace Checkout {

// Starts the purchase of a product. Shows a toast if this is not possible, for example if the player already owns it.
// PurchaseRewarded is posted when the goods were granted, even if the payment arrives late.
void StartPurchase(const std::string& productId);

}  // namespace Checkout
