#pragma once
#include "battle/fight/Human.h"
#include "content/battle/Enemy.h"

class Enemy;

// Arguments of the events DieEnemy and KillEnemy.
struct EnemyDieData {
    Enemy* Victim = nullptr;
    Ref<Human> Agent;  // the killer, or nullptr
    int Id = 0;
    Point Position;
    int Exp = 0;
    MonsterRarity Rarity = MonsterRarity::Normal;
    bool WasKilled = true;  // false if the enemy escaped or blew itself up
};
