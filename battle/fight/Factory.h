#pragma once
#include "battle/enemies/Enemy.h"

// Spawns enemies and keeps track of all living enemies.
class Factory : public Component {
public:
    Object* posEnemy = nullptr;  // parent of all enemies
    FIELDS(posEnemy)

    // Returns the factory of the current battle, or nullptr outside of battles.
    static Factory* GetCurrent();

    // Spawns an enemy. The bonuses are fractions: .5 = 50 % more. Returns nullptr if `enemyId` does not exist.
    Enemy* SpawnEnemy(int enemyId, Point position, float hpBonus = 0, float dmgBonus = 0);
    // Returns all living enemies in the order of their spawns.
    std::vector<Enemy*> GetLivingEnemies();
    int CountLivingEnemies(MonsterRarity rarity);

    // Despawns all enemies without kills or loot.
    void Clear();
    void ClearEnemy(MonsterRarity rarityToRemove);
    // Hits all normal enemies with a fraction of the damage. Elites and bosses are not affected.
    void DamageNormalEnemies(DamageData damage);
    // Freezes all enemies for `duration` seconds, including enemies that spawn during this time.
    void Freeze(float duration);
    void UnfreezeEnemies() { freezing.Kill(); }
    bool AreEnemiesFrozen() const { return freezing.IsRunning(); }

protected:
    void OnWake() override;

private:
    Routine KeepEnemiesFrozen(float duration);

    std::vector<Ref<Enemy>> enemies;
    RoutineHandle freezing;
};
