#pragma once
#include <functional>

#include "content/Loot.h"

// What players buy for money.
namespace PurchaseService {

// What it costs, as players read it: "$4.99".
std::string GetPrice(const std::string& product);

// Asks the store. The callback comes once, on a later step: whether it has been paid, and what it brought. That is the
// player's by then, whatever has become of the screen that asked.
void Purchase(const std::string& product, std::function<void(bool isPaid, const std::vector<LootData>& goods)> done);

}  // namespace PurchaseService
