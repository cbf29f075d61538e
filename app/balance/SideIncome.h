#pragma once
#include "app/balance/Purse.h"

// Estimates the income outside of the campaign for a player who never pays and plays each side battle once a day.
namespace SideIncome {
// Adds the income from the arena, duels, the boss hunt, the titan battle and events. Does nothing if `zone` is too
// early for these battles.
void AddDays(Purse& purse, int zone, double days);
}  // namespace SideIncome
