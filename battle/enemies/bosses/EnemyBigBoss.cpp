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
            {.First = float(t.StartSkill1EnemyBigBoss),
             .Cooldown = t.CooldownSkill1EnemyBigBoss,
             .Do = [this] { return Volley(); }},
            {.First = float(t.StartSkill2EnemyBigBoss),
             .Cooldown = t.CooldownSkill2EnemyBigBoss,
             .Wanted = [this] { return CountCalled() < Tuning().MaxSpawnSkill2EnemyBigBoss; },
             .Do = [this] { return Swing("Skill2", [this] { Summon(); }); }},
            {.Cooldown = t.CooldownSkill3EnemyBigBoss,
             .Wanted = [this] { return Hp <= MaxHp * Tuning().LimitSkill3EnemyBigBoss; },
             .Do = [this] { return Pounce(); }},
        };
    }
    bool IsLinedUp() const override { return IsBeside(2); }
    bool HasOwnPace() const override { return false; }
    bool MayTelePort() const override { return false; }

private:
    Routine Volley() {
        for (int i = 0; i < Tuning().MaxCountSkill1EnemyBigBoss; i++) {
            FaceTarget();
            co_await Swing("Skill1", [this] { Run(Quake()); });
        }
        sa->Play("Breath", true);
        co_await Seconds(Tuning().RecoverySkill1EnemyBigBoss);
    }

    // One blast after the other, towards where the hero stood at the first. They go on while he falls.
    Routine Quake() {
        const GameConfig& t = Tuning();
        Vec step = Direction(Target() - shoot->WorldPosition()) * t.DistanceExplodeSkill1EnemyBigBoss;
        for (int i = 0; i < t.MaxExplodeSkill1EnemyBigBoss; i++) {
            Blast(effSkill1, shoot->WorldPosition() + step * float(i), t.PerDmgSkill1EnemyBigBoss);
            co_await Seconds(t.DelayExplodeSkill1EnemyBigBoss);
        }
    }

    void Summon() {
        const GameConfig& t = Tuning();
        Call(t.IdEnemySpawnSkill2EnemyBigBoss, t.AmountSpawnSkill2EnemyBigBoss, t.RadiusSpawnSkill2EnemyBigBoss,
             t.MaxSpawnSkill2EnemyBigBoss);
    }

    Routine Pounce() {
        return Leap({.Marker = alertPrb,
                     .Blast = effSkill3,
                     .Power = Tuning().PerDmgSkill3EnemyBigBoss,
                     .Size = scale,
                     .Above = Tuning().DelaySkill3EnemyBigBoss});
    }
};
COMPONENT(EnemyBigBoss, Boss)
