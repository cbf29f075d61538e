#pragma once
#include <string>

// What every screen does where something is sold. The till itself shows the spinner, the toast of a failure and what
// was paid for: at once to who waits for it, and all else as soon as the menu has nothing else open.
namespace Checkout {

// Lets the player pay for a product, unless he has it already. Screens that follow a purchase listen to
// PurchaseRewarded, which also comes if he pays late.
void StartPurchase(const std::string& productId);
// Whether something has become his that he has not been shown. The list is stored, so that it outlasts a crash.
bool HasUnseenPurchases();
// Shows him all of that, in the menu.
void ShowUnseenPurchases();

}  // namespace Checkout
