#pragma once
#include "battle/fight/Human.h"
#include "content/battle/Enemy.h"

class Enemy;

// What DieEnemy and KillEnemy tell.
struct EnemyDieData {
    Enemy* Victim = nullptr;
    Ref<Human> Agent;  // who killed it; may be nobody
    int Id = 0;
    Point Position;
    int Exp = 0;
    MonsterRarity Rarity = MonsterRarity::Normal;
    bool WasKilled = true;  // false: it got away, or blew itself up
};
