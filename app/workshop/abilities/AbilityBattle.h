#pragma once
#include "app/workshop/abilities/AbilityTrial.h"

class Enemy;
class Player;

// The battle in which an AbilityTrial measures an ability.
namespace AbilityBattle {
constexpr float EnemyHealth = 10000;  // health of enemies whose lost health is measured; restored after each step

// Starts a battle that is the same at each call. The hero has no abilities.
Player& Start(AbilityTrial::Opponents opponents);
// Whether the trial measures the hits on this enemy. Such an enemy cannot die, because its health is restored after
// each step. All other enemies have far less health, and exist only to be killed.
bool IsMeasured(const Enemy& enemy);
void RestoreHealthOfMeasuredEnemies();
// Kills the weak enemy that the previous call has spawned, and spawns another one.
void KillAndReplaceWeakEnemy(Player& player);
}  // namespace AbilityBattle
