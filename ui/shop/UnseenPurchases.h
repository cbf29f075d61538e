#pragma once
#include "save/store/PurchaseProcess.h"

// The goods of purchases that the player has received but not seen yet. The list is stored, so that the menu can show
// the goods even after a crash.
namespace UnseenPurchases {

// An entry of the list.
struct Delivery {
    std::vector<LootData> Goods;
    std::string PassTextKey;  // translation key for the name of the unlocked pass
    std::string SavedGameId;  // ID of the saved game that received the goods
    std::string Product;      // product that the player has paid for
    FIELDS(Goods, StoredAs("Pass") = PassTextKey, StoredAs("Progress") = SavedGameId, Product)
    bool operator==(const Delivery&) const = default;
};

// Adds the goods of a purchase, and returns the new entries. Call this before the goods are shown.
std::vector<Delivery> Add(const PurchaseProcess& purchase);
// Removes entries after the player has had time to see their goods. Call this when the goods appear on the screen.
void RemoveAfterGlance(const std::vector<Delivery>& shownDeliveries);

// Whether the list contains goods that Show() would show. Returns false while goods from the list are already visible.
bool CanShow();
// Shows all goods in the list.
void Show();

}  // namespace UnseenPurchases
