#pragma once
#include "services/store/Purchaser.h"

// Reports the revenue of a purchase to the attribution service. Ignores test purchases without a transaction ID,
// unreadable receipts and purchases without a store product.
void TrackRevenue(const PurchaseComplete& purchase, const StoreProduct* product);
