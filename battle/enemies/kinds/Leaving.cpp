// Those who leave something behind besides their loot.
#include "battle/enemies/SkilledEnemy.h"
#include "battle/enemies/TNT.h"
#include "battle/fight/BattleRules.h"
#include "battle/fight/Factory.h"
#include "content/Loot.h"
#include "engine/world/Pool.h"
#include "engine/world/Tween.h"
#include "framework/Draws.h"
#include "save/Tuning.h"

// Its head is a bomb, and goes off a while after the rest.
class EnemyHeadBomb : public Enemy {
public:
    const Template* bombPrefab = nullptr;
    FIELDS(bombPrefab)

protected:
    void OnDie(bool) override {
        const GameConfig& t = Tuning();
        auto* bomb = Pool::Spawn<TNT>(*bombPrefab, World::Scene());
        Object& o = bomb->Owner();
        o.SetWorldPosition(Position());
        o.Scale = Vec{1, 1} * t.EnemyHeadBomb_SizeBombObjectMul;
        Arm(*bomb, t.EnemyHeadBomb_DmgExplodeBombMul);
        bomb->Set(t.EnemyHeadBomb_DurationBombExplode, t.EnemyHeadBomb_SizeExplodeBombMul);
        JumpTo(o, o.Position + Vec{0, MathExtension::Random(-1.f, 1.f)}, 2, 1, {.Seconds = .5f, .Curve = Ease::Linear});
    }
};
COMPONENT(EnemyHeadBomb, Enemy)

// Somebody else was inside, or sat on it.
class EnemyPregnant : public Enemy {
public:
    int EnemyIdSpawnAfterDead = 0;
    FIELDS(EnemyIdSpawnAfterDead)

protected:
    void OnDie(bool counts) override {
        if (counts && Factory::S()) Factory::S()->SpawnEnemy(EnemyIdSpawnAfterDead, Position(), HpBonus, DmgBonus);
    }
};
COMPONENT(EnemyPregnant, Enemy)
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

// Carries what an event collects.
class EnemyPumpkin : public Enemy {
protected:
    void OnDie(bool) override {
        BattleRules::S().Drop({LootType::Pumpkin, Tuning().Halloween_PumpkinDropNumber}, Position());
    }
};
COMPONENT(EnemyPumpkin, Enemy)
class EnemyChristmasBox : public Enemy {
protected:
    void OnDie(bool) override {
        BattleRules::S().Drop({LootType::ChristmasBox, Tuning().Christmas_DropChristmasBox}, Position());
    }
};
COMPONENT(EnemyChristmasBox, Enemy)
