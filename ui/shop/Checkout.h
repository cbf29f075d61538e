#pragma once
#include <string>

// Sells products for real money, for all screens. Shows the spinner, errors and the purchased goods. If the player has
// left the screen, the menu shows the goods as soon as nothing else is open.
namespace Checkout {

// Starts the purchase of a product. Shows a toast if this is not possible, for example if the player already owns it.
// PurchaseRewarded is posted when the goods were granted, even if the payment arrives late.
void StartPurchase(const std::string& productId);
// Whether the player has received goods that were not shown yet. These goods are stored, so that they are also shown
// after a crash.
bool HasUnseenPurchases();
// Shows all received goods that were not shown yet.
void ShowUnseenPurchases();

}  // namespace Checkout
