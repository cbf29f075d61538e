#pragma once

class Enemy;

// Whether kills bring experience: not where only the boss counts.
bool HasExpFromKills();
// Lays on the ground what a killed enemy leaves behind.
void DropKillLoot(const Enemy& enemy);
