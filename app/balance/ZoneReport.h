#pragma once
#include <set>
#include <vector>

#include "app/balance/TypicalHero.h"
#include "app/balance/ZoneEnemyStats.h"

// IDs of enemies: a single kind of enemy, or all bosses that appear together.
using EnemyGroup = std::set<int>;

// A zone, and the hero who enters it.
struct ZoneReport {
    int Zone;
    ZoneEnemyStats Enemies;
    std::vector<EnemyGroup> NewEnemies;  // groups that appear in no zone before this one
    TypicalHero Hero;
    double Difficulty;  // for the hero; see TypicalHero::GetDifficulty()
};

// Prints a table with a line for each zone.
void PrintZones(const std::vector<ZoneReport>& zones);
