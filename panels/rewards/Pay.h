#pragma once
#include "content/Loot.h"

// Whether the player can pay `price`. Shows a toast if the player has too little. For a price in diamonds, also returns
// false right after another payment in diamonds, so that a double tap pays only once.
bool CanPay(const CurrencyData& price);
// Deducts `price` and adds it to the statistics of spent currencies. Returns false if the player cannot pay, see
// CanPay().
bool Pay(const CurrencyData& price);
