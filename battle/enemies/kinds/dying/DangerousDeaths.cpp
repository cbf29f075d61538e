// Enemies with a dangerous effect at the end of their death animation.
#include "battle/attacks/SlowArea.h"
#include "battle/enemies/Enemy.h"
#include "battle/fight/BattleRules.h"
#include "engine/world/Pool.h"
#include "save/Tuning.h"

// An enemy that explodes when it dies.
class EnemyBig : public Enemy {
public:
    const Template* objExplode = nullptr;
    FIELDS(objExplode)

protected:
    void OnDeathAnimationEvent() override { TriggerBlast(objExplode, Position(), Tuning().PerDmgSkillEnemyBig); }
};
COMPONENT(EnemyBig, Enemy)

// An enemy that leaves a cloud of poison when it dies.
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

// An enemy that bursts into a ring of freezing crystals. The first crystal flies towards the hero.
class EnemyCrystal : public Enemy {
public:
    const Template* crystalPrefab = nullptr;
    FIELDS(crystalPrefab)

protected:
    void OnDeathAnimationEvent() override {
        const GameConfig& config = Tuning();
        Point target = BattleRules::GetCurrent().GetTargetPosition(*this);  // the target may have moved since the death
        float angle = (target - Position()).AngleDegrees();
        for (int i = 0; i < config.EnemyCrystal_CrystalAmountOnDie; i++) {
            auto* crystal = Shoot(crystalPrefab, Position(), angle, config.EnemyCrystal_DmgPerCrystal,
                                  config.EnemyCrystal_CrystalBulletMoveSpeed);
            if (crystal) crystal->Freeze = config.EnemyCrystal_FreezeTime;
            angle += 360 / float(config.EnemyCrystal_CrystalAmountOnDie);
        }
    }
};
COMPONENT(EnemyCrystal, Enemy)

// An enemy that leaves a puddle of oil, which slows heroes.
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
