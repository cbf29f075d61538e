#pragma once
#include "content/Loot.h"

// Whether the player has that much. If not, he is told what he lacks. A double tap pays diamonds once: right after that
// he can pay no more of them.
bool CanPay(const CurrencyData& price);
// Takes the price and counts it as spent, or tells him what he lacks. It is written together with the goods, if they
// are given in the same step.
bool Pay(const CurrencyData& price);
