#pragma once
#include <functional>

#include "save/store/PurchaseProcess.h"

// The goods of purchases that the player has received but not seen yet. The list is stored, so that the menu can show
// the goods even after a crash.
namespace UnseenPurchases {

// Adds the goods of a purchase. Call this before they are shown. When they appear on the screen, call the returned
// function. It removes them from the list after the player has had time to see them.
std::function<void()> Add(const PurchaseProcess& purchase);

// Whether the list contains goods that Show() would show. Returns false while goods from the list are already visible.
bool CanShow();
// Shows all goods in the list.
void Show();

}  // namespace UnseenPurchases
