#pragma once
#include "content/database/Table.h"

ENUM(MonsterRarity, Normal, Elite, Boss)

// What heroes and enemies have in common.
struct HumanEntity {
    int Hp = 0;
    float Dmg = 0;
    float SpeedMove = 0;
    FIELDS(Hp, Dmg, SpeedMove)
};

// A kind of enemy.
struct EnemyEntity : HumanEntity {
    int Id = 0;  // also its template, "Prefabs/Enemy/{Id}"
    MonsterRarity Rarity = MonsterRarity::Normal;
    float BodyDamage = 0;  // by touch
    float RangeAttack = 0;
    float DelayAttack = 0;  // seconds
    int Capacity = 0;       // what it takes of the room that spawners have for living enemies
    int Exp = 0;
    int ExpPvp = 0;  // arena points
    FIELDS_AFTER(HumanEntity, Id, Rarity, BodyDamage, RangeAttack, DelayAttack, Capacity, Exp, ExpPvp)
};

// The ids of those for whom a battle has rules of its own.
constexpr int ThiefId = 10, BatId = 30, ReaperId = 32, SantaId = 44;

namespace Base {
extern Table<int, EnemyEntity> Enemy;
}
