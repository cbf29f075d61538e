#include "battle/enemies/bosses/Boss.h"
#include "engine/view/Puppet.h"
#include "save/Tuning.h"

// Throws up the ground in front of him and calls others; half dead he leaps onto the hero.
class EnemyBigBoss : public Boss {
public:
    const Template *effSkill1 = nullptr, *alertPrb = nullptr, *effSkill3 = nullptr;
    Object* shoot = nullptr;  // where the ground begins to burst
    FIELDS(effSkill1, alertPrb, effSkill3, shoot)

protected:
    void OnWake() override {
        const GameConfig& t = Tuning();
        Skills = {
            {.FirstDelay = float(t.StartSkill1EnemyBigBoss),
             .Cooldown = t.CooldownSkill1EnemyBigBoss,
             .Action = [this] { return Volley(); }},
            {.FirstDelay = float(t.StartSkill2EnemyBigBoss),
             .Cooldown = t.CooldownSkill2EnemyBigBoss,
             .Condition = [this] { return CountSummoned() < Tuning().MaxSpawnSkill2EnemyBigBoss; },
             .Action = [this] { return PlayAttack("Skill2", [this] { Summon(); }); }},
            {.Cooldown = t.CooldownSkill3EnemyBigBoss,
             .Condition = [this] { return Hp <= MaxHp * Tuning().LimitSkill3EnemyBigBoss; },
             .Action = [this] { return Pounce(); }},
        };
    }
    bool IsAlignedWithTarget() const override { return IsNearTarget(2); }
    bool HasRandomSpeed() const override { return false; }
    bool CanTeleport() const override { return false; }

private:
    Routine Volley() {
        for (int i = 0; i < Tuning().MaxCountSkill1EnemyBigBoss; i++) {
            FaceTarget();
            co_await PlayAttack("Skill1", [this] { Run(Quake()); });
        }
        sa->Play("Breath", true);
        co_await Seconds(Tuning().RecoverySkill1EnemyBigBoss);
    }

    // One blast after the other, towards where the hero stood at the first. They go on while he falls.
    Routine Quake() {
        const GameConfig& t = Tuning();
        Vec step = Direction(GetTargetPosition() - shoot->WorldPosition()) * t.DistanceExplodeSkill1EnemyBigBoss;
        for (int i = 0; i < t.MaxExplodeSkill1EnemyBigBoss; i++) {
            TriggerBlast(effSkill1, shoot->WorldPosition() + step * float(i), t.PerDmgSkill1EnemyBigBoss);
            co_await Seconds(t.DelayExplodeSkill1EnemyBigBoss);
        }
    }

    void Summon() {
        const GameConfig& t = Tuning();
        SummonEnemies(t.IdEnemySpawnSkill2EnemyBigBoss, t.AmountSpawnSkill2EnemyBigBoss,
                      t.RadiusSpawnSkill2EnemyBigBoss, t.MaxSpawnSkill2EnemyBigBoss);
    }

    Routine Pounce() {
        return Leap({.Marker = alertPrb,
                     .Blast = effSkill3,
                     .DamageFactor = Tuning().PerDmgSkill3EnemyBigBoss,
                     .Size = scale,
                     .AirTime = Tuning().DelaySkill3EnemyBigBoss});
    }
};
COMPONENT(EnemyBigBoss, Boss)
