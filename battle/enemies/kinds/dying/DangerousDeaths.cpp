// Those whose death is worth stepping back from.
#include "battle/attacks/SlowArea.h"
#include "battle/enemies/Enemy.h"
#include "battle/fight/BattleRules.h"
#include "engine/world/Pool.h"
#include "save/Tuning.h"

// Swells and explodes.
class EnemyBig : public Enemy {
public:
    const Template* objExplode = nullptr;
    FIELDS(objExplode)

protected:
    void OnDeathAnimationEvent() override { TriggerBlast(objExplode, Position(), Tuning().PerDmgSkillEnemyBig); }
};
COMPONENT(EnemyBig, Enemy)

// Leaves a cloud of poison.
class EnemyDoctor : public Enemy {
public:
    const Template* objPoison = nullptr;
    FIELDS(objPoison)

protected:
    void OnDeathAnimationEvent() override {
        TriggerBlast(objPoison, Position(), Tuning().PerDmgSkillEnemyDoctor, 1, Tuning().TimeToDestroyPoison);
    }
};
COMPONENT(EnemyDoctor, Enemy)

// Bursts into a ring of freezing crystals, the first of them straight at the hero.
class EnemyCrystal : public Enemy {
public:
    const Template* crystalPrefab = nullptr;
    FIELDS(crystalPrefab)

protected:
    void OnDeathAnimationEvent() override {
        const GameConfig& t = Tuning();
        Point now = BattleRules::S().GetTargetPosition(*this);  // he may have walked on since it fell
        float degrees = (now - Position()).AngleDegrees();
        for (int i = 0; i < t.EnemyCrystal_CrystalAmountOnDie; i++) {
            auto* crystal = Shoot(crystalPrefab, Position(), degrees, t.EnemyCrystal_DmgPerCrystal,
                                  t.EnemyCrystal_CrystalBulletMoveSpeed);
            if (crystal) crystal->Freeze = t.EnemyCrystal_FreezeTime;
            degrees += 360 / float(t.EnemyCrystal_CrystalAmountOnDie);
        }
    }
};
COMPONENT(EnemyCrystal, Enemy)

// Leaks a puddle of oil that slows whoever steps into it.
class EnemyOilBarrel : public Enemy {
public:
    const Template* quagmirePrefab = nullptr;
    FIELDS(quagmirePrefab)

protected:
    void OnDeathAnimationEvent() override {
        auto* puddle = Pool::Spawn<SlowArea>(*quagmirePrefab, World::GetScene());
        puddle->Percent = Tuning().EnemyOilQuagmire_SlowDownSpeed;
        puddle->Duration = Tuning().EnemyOilQuagmire_TimeSlow;
        puddle->Owner().SetWorldPosition(Position());
        Pool::Release(puddle->Owner(), Tuning().EnemyOilQuagmire_TimeExist);
    }
};
COMPONENT(EnemyOilBarrel, Enemy)
