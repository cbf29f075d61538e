#pragma once
#include "services/store/Purchaser.h"

// Tells the attribution service what a purchase has brought in. Not for a test purchase, a receipt that cannot be read,
// or without the store's product.
void TrackRevenue(const PurchaseComplete& purchase, const StoreProduct* product);
