#pragma once
#include "app/balance/Purse.h"

// Estimates the income outside of the campaign, for a player who never pays and plays each of the other battles once a
// day.
namespace SideIncome {
// Adds the income from the arena, duels, the boss hunt, the titan battle and events. Does nothing before these battles
// are unlocked.
void AddDays(Purse& purse, int zone, double days);
}  // namespace SideIncome
