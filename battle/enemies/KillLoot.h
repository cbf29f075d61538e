#pragma once

class Enemy;

// Whether kills grant experience. False in campaign levels whose mission is to kill the boss, because the boss's health
// bar replaces the experience bar.
bool DoKillsGrantExperience();
// Drops the loot of a killed enemy.
void DropKillLoot(const Enemy& killedEnemy);
