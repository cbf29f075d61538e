#pragma once
#include "battle/fight/Human.h"
#include "content/battle/Enemy.h"

class Enemy;

// What DieEnemy and KillEnemy tell.
struct EnemyDieData {
    Enemy* Who = nullptr;
    Ref<Human> Agent;  // who killed it; nobody for one that left or blew itself up
    int Id = 0;
    Point Position;
    int Exp = 0;
    MonsterRarity Rarity = MonsterRarity::Normal;
    bool Active = true;    // false: it will not come again in this run, as a killed reindeer or the reaper who left
    bool Escaped = false;  // it got away alive
};
