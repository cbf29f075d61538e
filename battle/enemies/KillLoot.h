#pragma once

class Enemy;

// Whether kills grant experience. False in levels whose mission is to kill the boss.
bool DoKillsGrantExperience();
// Drops the loot of a killed enemy.
void DropKillLoot(const Enemy& killedEnemy);
