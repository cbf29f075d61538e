#pragma once
#include "app/balance/PlayerResources.h"

// Estimates the income outside of the campaign for a player who never pays and plays each side battle once a day.
namespace SideIncome {
// Adds the income from the arena, duels, the boss hunt, the titan battle and events while the player plays this zone.
// Each call also adds the rewards for the duel ranks that the player gains in this zone. Does nothing if `zone` is too
// early for these battles.
void AddBattleAndEventIncome(PlayerResources& resources, int zone, double dayCount);
}  // namespace SideIncome
