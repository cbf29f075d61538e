#pragma once

class Enemy;

// Whether kills grant experience. False in campaign levels whose mission is to kill the boss, because the boss's health
// bar replaces the experience bar.
bool DoKillsGrantExperience();
// Drops coins, equipment, experience and other loot of a killed enemy, chosen at random.
void DropRandomLoot(const Enemy& killedEnemy);
