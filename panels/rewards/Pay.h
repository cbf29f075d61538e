#pragma once
#include "content/Loot.h"

// Whether the player can pay `price`. Shows a toast if the player has too little. Returns false right after a payment
// in diamonds, so that a double tap pays only once.
bool CanPay(const CurrencyData& price);
// Deducts `price` and counts it as spent. Returns false if the player cannot pay, see CanPay(). The payment is saved
// together with all goods that are granted in the same step.
bool Pay(const CurrencyData& price);
