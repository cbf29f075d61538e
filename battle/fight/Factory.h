#pragma once
#include "battle/enemies/Enemy.h"

// Brings enemies into the battle and knows those that live.
class Factory : public Component {
public:
    Object* posEnemy = nullptr;  // everything that is spawned hangs here
    FIELDS(posEnemy)

    // The one of this battle; nothing outside of battles.
    static Factory* S();

    // One of that kind, with so much more health and damage, as fractions. Nothing if there is no such kind.
    Enemy* SpawnEnemy(int enemyId, Point position, float hpBonus = 0, float dmgBonus = 0);
    // All that live, in the order in which they came.
    std::vector<Enemy*> GetLivingEnemies();
    int CountLiving(MonsterRarity rarity);

    // They go without a fight: nothing is counted, nothing drops.
    void Clear();
    void ClearEnemy(MonsterRarity rarity);
    // Hits all ordinary enemies, with the share of it that the tuning names. Elites and bosses bear it.
    void ApplyNuclearHit(DamageData damage);
    // Whoever lives, and whoever comes meanwhile.
    void Freeze(float duration);
    void StopFreeze() { freeze.Kill(); }
    bool IsFreezing() const { return freeze.IsRunning(); }

protected:
    void OnWake() override;

private:
    Routine FreezeFor(float duration);

    std::vector<Ref<Enemy>> enemies;
    RoutineHandle freeze;
};
