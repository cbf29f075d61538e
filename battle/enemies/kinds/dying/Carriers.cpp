// Enemies that release other enemies when they are killed.
#include "battle/enemies/SkilledEnemy.h"
#include "save/Tuning.h"

// An enemy that carries or rides another enemy. The other enemy appears when this one is killed.
class EnemyPregnant : public SkilledEnemy {
public:
    int EnemyIdSpawnAfterDead = 0;
    FIELDS(EnemyIdSpawnAfterDead)

protected:
    void SpawnCarriedEnemies(Human*) override {
        SummonEnemies({EnemyIdSpawnAfterDead}, /*count=*/1, /*minMaxDistance=*/{0, 0});
    }
};
COMPONENT(EnemyPregnant, SkilledEnemy);
COMPONENT_AS(EnemyRidePig, EnemyPregnant);

// A crate that contains several enemies. The enemies are only released if a fighter has destroyed the crate.
class EnemyWoodBox : public SkilledEnemy {
protected:
    void SpawnCarriedEnemies(Human* killer) override {
        if (!killer) return;
        const std::vector<int>& possibleEnemyIds = Tuning().EnemyWoodBox_IdEnemySpawnSkillEnemy;
        const int count = Tuning().EnemyWoodBox_AmountSpawnEnemy;
        const Vec distanceRange = Tuning().EnemyWoodBox_RadiusSpawnSkillEnemy;
        SummonEnemies(possibleEnemyIds, count, distanceRange);
    }
};
COMPONENT(EnemyWoodBox, SkilledEnemy);
