#pragma once
#include "app/balance/Purse.h"

// What comes in beside the campaign for somebody who never pays, and plays each of the other battles once a day.
namespace SideIncome {
// Of so many days in that zone: arena, duels, boss hunt, titan battle, and the events in their turns.
void AddDays(Purse& purse, int zone, double days);
}  // namespace SideIncome
