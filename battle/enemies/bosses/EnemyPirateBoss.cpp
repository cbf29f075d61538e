#include "battle/enemies/bosses/Boss.h"
#include "battle/fight/RandomPositions.h"
#include "engine/view/Puppet.h"
#include "engine/world/Pool.h"
#include "framework/Draws.h"
#include "save/Tuning.h"

// A boss that covers the ground around the hero with bombs, cannonballs and whirlpools.
class EnemyPirateBoss : public Boss {
public:
    const Template *tnt = nullptr, *bullet = nullptr, *whirlpool = nullptr;
    FIELDS(tnt, bullet, whirlpool)

protected:
    void OnWake() override {
        const GameConfig& t = Tuning();
        Skills = {
            {.FirstDelay = float(t.StartSkill1EnemyPirateBoss),
             .Cooldown = t.CooldownSkill1EnemyPirateBoss,
             .Action = [this] { return PlayAttack("Skill1", [this] { Run(PlaceBombs()); }); }},
            {.FirstDelay = float(t.StartSkill2EnemyPirateBoss),
             .Cooldown = t.CooldownSkill2EnemyPirateBoss,
             .Action = [this] { return FireCannonballs(); }},
            {.FirstDelay = float(t.StartSkill3EnemyPirateBoss),
             .Cooldown = t.CooldownSkill3EnemyPirateBoss,
             .Action = [this] { return PlayAttack("Skill3", [this] { SummonWhirlpools(); }); }},
        };
    }
    bool IsAlignedWithTarget() const override { return IsNearTarget(2); }
    bool HasRandomSpeed() const override { return false; }
    bool CanTeleport() const override { return false; }

private:
    Routine PlaceBombs() {
        const GameConfig& t = Tuning();
        for (int i = 0; i < t.AmountTntSkill1EnemyPirateBoss; i++) {
            PlaceBomb({.Bomb = tnt,
                       .Position = GetFreePositionAround(GetTargetPosition(), t.RadiusTntSkill1EnemyPirateBoss),
                       .DamageFactor = t.PerDmgSkill1EnemyPirateBoss,
                       .FuseTime = t.ExitTntSkill1EnemyPirateBoss});
            co_await Seconds(t.DelayTntSkill1EnemyPirateBoss);
        }
    }

    Routine FireCannonballs() {
        RoutineHandle cannonballs;
        // Uses Run(), so that the cannonballs keep falling if the boss dies.
        co_await PlayAttack("Skill2", [this, &cannonballs] { Run(cannonballs, DropCannonballs()); });
        sa->Play("Skill2_Loop", true);
        co_await cannonballs;
    }

    Routine DropCannonballs() {
        const GameConfig& t = Tuning();
        for (int i = 0; i < t.AmountBulletSkill2EnemyPirateBoss; i++) {
            PlaceBomb({.Bomb = bullet,
                       .Position = GetFreePositionAround(GetTargetPosition(), t.RadiusBulletSkill2EnemyPirateBoss),
                       .DamageFactor = t.PerDmgSkill2EnemyPirateBoss,
                       .FuseTime = t.AlertBulletSkill2EnemyPirateBoss,
                       .BoltSpeed = t.SpeedBulletSkill2EnemyPirateBoss});
            co_await Seconds(t.DelayBulletSkill2EnemyPirateBoss);
        }
    }

    void SummonWhirlpools() {
        const GameConfig& t = Tuning();
        Vec countRange = t.AmountWhirlpoolSkill3EnemyPirateBoss;
        for (int remaining = MathExtension::Random(int(countRange.X), int(countRange.Y)); remaining > 0; remaining--) {
            auto* whirlpoolShot =
                Shoot(whirlpool, GetFreePositionAround(GetTargetPosition(), t.RadiusWhirlpoolSkill3EnemyPirateBoss), 0,
                      t.PerDmgSkill3EnemyPirateBoss, 0);
            whirlpoolShot->Damage.IsDirect = false;
            whirlpoolShot->Owner().Scale = Vec{1, 1} * scale;
            Pool::Release(whirlpoolShot->Owner(), t.ExitWhirlpoolSkill3EnemyPirateBoss);
        }
    }
};
COMPONENT(EnemyPirateBoss, Boss)
