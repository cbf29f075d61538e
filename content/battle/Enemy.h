#pragma once
#include "content/database/Table.h"

ENUM(MonsterRarity, Normal, Elite, Boss)

// Values that heroes and enemies have in common.
struct HumanEntity {
    int Hp = 0;
    float Dmg = 0;
    float SpeedMove = 0;
    FIELDS(Hp, Dmg, SpeedMove)
};

// A type of enemy.
struct EnemyEntity : HumanEntity {
    int Id = 0;  // also the name of its template, "Prefabs/Enemy/{Id}"
    MonsterRarity Rarity = MonsterRarity::Normal;
    float BodyDamage = 0;  // damage on contact
    float RangeAttack = 0;
    float DelayAttack = 0;  // seconds between attacks
    int Capacity = 0;       // number of places that this enemy takes in a spawner's limit for living enemies
    int Exp = 0;
    int ExpPvp = 0;  // arena points
    FIELDS_AFTER(HumanEntity, Id, Rarity, BodyDamage, RangeAttack, DelayAttack, Capacity, Exp, ExpPvp)
};

// IDs of enemies with special rules in some battles.
constexpr int ThiefId = 10, BatId = 30, ReaperId = 32, SantaId = 44;

namespace Base {
extern Table<int, EnemyEntity> Enemy;
}
