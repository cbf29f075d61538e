#pragma once

// Starts a duel between equally strong fighters without pets. The fighters and their weapons depend on `duelIndex`, so
// that a series of duels compares them all. If the player has equipped a weapon, the player uses this weapon.
void StartEqualDuel(int duelIndex);
