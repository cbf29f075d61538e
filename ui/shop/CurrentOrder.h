#pragma once
#include <string>

// The order that the player has started most recently in the store. It ends when the store replies. The payment can
// also arrive later.
namespace CurrentOrder {

// Starts an order on the current screen.
void Start(const std::string& productId);
// Covers the game with a spinner until the order ends.
void ShowSpinnerUntilEnd();
// Ends the order of a product. Has no effect if the player has already ordered another product.
void End(const std::string& productId);
// Whether the player has ordered this product, and is still on the screen where the order was started.
bool IsPlayerWaitingFor(const std::string& productId);

}  // namespace CurrentOrder
