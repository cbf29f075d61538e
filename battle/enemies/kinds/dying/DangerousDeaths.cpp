// Enemies with a dangerous effect at the end of their death animation.
#include "battle/attacks/SlowArea.h"
#include "battle/enemies/Enemy.h"
#include "battle/enemies/Warning.h"
#include "battle/fight/BattleRules.h"
#include "engine/world/Pool.h"
#include "save/Tuning.h"

namespace {
// Marks the area of a death attack on the ground while the enemy swells.
void MarkDeathAttack(const Template& attack, Point position) {
    constexpr float swellingDuration = .7f;  // seconds until the "attack" event of the death animation
    Pool::ReleaseAfter(Warning::MarkBlast(attack, position, /*size=*/1, swellingDuration), swellingDuration);
}
}  // namespace

// An enemy that explodes when it dies.
class EnemyBig : public Enemy {
public:
    const Template* objExplode = nullptr;
    FIELDS(objExplode)

protected:
    void SpawnRemains() override { MarkDeathAttack(*objExplode, Position()); }
    void PerformDeathAttack() override {
        TriggerBlast({.Area = objExplode, .Position = Position(), .DamageFactor = Tuning().PerDmgSkillEnemyBig});
    }
};
COMPONENT(EnemyBig, Enemy);

// An enemy that leaves a cloud of poison when it dies.
class EnemyDoctor : public Enemy {
public:
    const Template* objPoison = nullptr;
    FIELDS(objPoison)

protected:
    void SpawnRemains() override { MarkDeathAttack(*objPoison, Position()); }
    void PerformDeathAttack() override {
        SpawnDamageArea({.Area = objPoison, .Position = Position(), .DamageFactor = Tuning().PerDmgSkillEnemyDoctor},
                        Tuning().TimeToDestroyPoison);
    }
};
COMPONENT(EnemyDoctor, Enemy);

// An enemy that bursts into a ring of freezing crystals. The first crystal flies towards the hero.
class EnemyCrystal : public Enemy {
public:
    const Template* crystalPrefab = nullptr;
    FIELDS(crystalPrefab)

protected:
    void PerformDeathAttack() override {
        const int crystalCount = Tuning().EnemyCrystal_CrystalAmountOnDie;
        // GetTargetPosition() would return the position that the target had when this enemy died.
        const Point currentTarget = BattleRules::GetCurrent().GetPositionTargetedBy(*this);
        float angle = (currentTarget - Position()).AngleDegrees();
        for (int i = 0; i < crystalCount; i++) {
            ShootCrystal(angle);
            angle += 360 / float(crystalCount);
        }
    }

private:
    void ShootCrystal(float angle) {
        const GameConfig& config = Tuning();
        BulletEnemy* crystal = Shoot({.Bullet = crystalPrefab,
                                      .Origin = Position(),
                                      .Angle = angle,
                                      .DamageFactor = config.EnemyCrystal_DmgPerCrystal,
                                      .Speed = config.EnemyCrystal_CrystalBulletMoveSpeed});
        if (crystal) crystal->Freeze = config.EnemyCrystal_FreezeTime;
    }
};
COMPONENT(EnemyCrystal, Enemy);

// An enemy that leaves a puddle of oil, which slows heroes.
class EnemyOilBarrel : public Enemy {
public:
    const Template* quagmirePrefab = nullptr;
    FIELDS(quagmirePrefab)

protected:
    void PerformDeathAttack() override {
        SlowArea& oilPuddle = *Pool::Spawn<SlowArea>(*quagmirePrefab, World::GetScene());
        oilPuddle.Percent = Tuning().EnemyOilQuagmire_SlowDownSpeed;
        oilPuddle.Duration = Tuning().EnemyOilQuagmire_TimeSlow;
        oilPuddle.Owner().SetWorldPosition(Position());
        Pool::ReleaseAfter(oilPuddle.Owner(), Tuning().EnemyOilQuagmire_TimeExist);
    }
};
COMPONENT(EnemyOilBarrel, Enemy);
