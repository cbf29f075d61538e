// Those who carry others, and set them free when they are killed.
#include "battle/enemies/SkilledEnemy.h"
#include "save/Tuning.h"

// Somebody else was inside, or sat on it.
class EnemyPregnant : public SkilledEnemy {
public:
    int EnemyIdSpawnAfterDead = 0;
    FIELDS(EnemyIdSpawnAfterDead)

protected:
    void OnDie(bool counts) override {
        if (counts) Call({EnemyIdSpawnAfterDead}, 1, {});
    }
};
COMPONENT(EnemyPregnant, SkilledEnemy)
COMPONENT_AS(EnemyRidePig, EnemyPregnant)

// A crate full of others.
class EnemyWoodBox : public SkilledEnemy {
protected:
    void OnDie(bool counts) override {
        const GameConfig& t = Tuning();
        if (counts)
            Call(t.EnemyWoodBox_IdEnemySpawnSkillEnemy, t.EnemyWoodBox_AmountSpawnEnemy,
                 t.EnemyWoodBox_RadiusSpawnSkillEnemy);
    }
};
COMPONENT(EnemyWoodBox, SkilledEnemy)
