// Those who carry others, and set them free when they are killed.
#include "battle/enemies/SkilledEnemy.h"
#include "save/Tuning.h"

// Somebody else was inside, or sat on it.
class EnemyPregnant : public SkilledEnemy {
public:
    int EnemyIdSpawnAfterDead = 0;
    FIELDS(EnemyIdSpawnAfterDead)

protected:
    void ReleaseCarriedEnemies(Human*) override { SummonEnemies({EnemyIdSpawnAfterDead}, 1, {}); }
};
COMPONENT(EnemyPregnant, SkilledEnemy)
COMPONENT_AS(EnemyRidePig, EnemyPregnant)

// A crate full of others. They burn with it if no fighter has opened it, but the blast of a barrel.
class EnemyWoodBox : public SkilledEnemy {
protected:
    void ReleaseCarriedEnemies(Human* killer) override {
        const GameConfig& t = Tuning();
        if (killer)
            SummonEnemies(t.EnemyWoodBox_IdEnemySpawnSkillEnemy, t.EnemyWoodBox_AmountSpawnEnemy,
                          t.EnemyWoodBox_RadiusSpawnSkillEnemy);
    }
};
COMPONENT(EnemyWoodBox, SkilledEnemy)
