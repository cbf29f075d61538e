#pragma once
#include "save/store/PurchaseProcess.h"

// The goods of purchases that the player has received but not seen yet. The list is stored, so that the menu can show
// the goods even after a crash.
namespace UnseenPurchases {

// Adds the goods of a purchase. Call this before they are shown.
void Add(const PurchaseProcess& purchase);
// Removes the goods of a purchase after the player has had time to see them. Call this when they appear on the screen.
void RemoveAfterGlance(const PurchaseProcess& purchase);

// Whether the list contains goods that Show() would show. Returns false while goods from the list are already visible.
bool CanShow();
// Shows all goods in the list.
void Show();

}  // namespace UnseenPurchases
