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
        const GameConfig& config = Tuning();
        Skills = {
            {.FirstDelay = float(config.StartSkill1EnemyPirateBoss),
             .Cooldown = config.CooldownSkill1EnemyPirateBoss,
             .Animation = "Skill1",
             .OnStrike = [this] { Run(PlaceBombs()); }},
            {.FirstDelay = float(config.StartSkill2EnemyPirateBoss),
             .Cooldown = config.CooldownSkill2EnemyPirateBoss,
             .Action = [this] { return FireCannonballs(); }},
            {.FirstDelay = float(config.StartSkill3EnemyPirateBoss),
             .Cooldown = config.CooldownSkill3EnemyPirateBoss,
             .Animation = "Skill3",
             .OnStrike = [this] { SummonWhirlpools(); }},
        };
    }
    bool IsAlignedWithTarget() const override { return IsTargetCloseOrLevel(2); }
    bool ShouldRandomizeSpeed() const override { return false; }
    bool CanTeleport() const override { return false; }

private:
    Routine PlaceBombs() {
        const GameConfig& config = Tuning();
        for (int i = 0; i < config.AmountTntSkill1EnemyPirateBoss; i++) {
            const Point position = GetFreePositionAround(GetTargetPosition(), config.RadiusTntSkill1EnemyPirateBoss);
            PlaceBomb({.Bomb = tnt,
                       .Position = position,
                       .DamageFactor = config.PerDmgSkill1EnemyPirateBoss,
                       .FuseTime = config.ExitTntSkill1EnemyPirateBoss});
            co_await Seconds(config.DelayTntSkill1EnemyPirateBoss);
        }
    }

    Routine FireCannonballs() {
        RoutineHandle cannonballs;
        // Uses Run(), so that the cannonballs keep falling if the boss dies.
        co_await PlayAttackAnimation("Skill2", [this, &cannonballs] { Run(cannonballs, DropCannonballs()); });
        LoopAnimation("Skill2_Loop");
        co_await cannonballs;
    }

    Routine DropCannonballs() {
        const GameConfig& config = Tuning();
        for (int i = 0; i < config.AmountBulletSkill2EnemyPirateBoss; i++) {
            const Vec distanceToTarget = config.RadiusBulletSkill2EnemyPirateBoss;
            DropCannonball(GetFreePositionAround(GetTargetPosition(), distanceToTarget));
            co_await Seconds(config.DelayBulletSkill2EnemyPirateBoss);
        }
    }

    // Marks a position on the ground. After the warning, a cannonball falls onto the marker and explodes.
    void DropCannonball(Point landingPosition) {
        const GameConfig& config = Tuning();
        const float warningDuration = config.AlertBulletSkill2EnemyPirateBoss;
        PlaceBomb({.Bomb = bullet,
                   .Position = landingPosition,
                   .DamageFactor = config.PerDmgSkill2EnemyPirateBoss,
                   .FuseTime = warningDuration,
                   .FallSpeed = config.SpeedBulletSkill2EnemyPirateBoss});
    }

    void SummonWhirlpools() {
        const auto [minCount, maxCount] = Tuning().AmountWhirlpoolSkill3EnemyPirateBoss;
        const int count = MathExtension::Random(int(minCount), int(maxCount));
        for (int i = 0; i < count; i++)
            SummonWhirlpool(GetFreePositionAround(GetTargetPosition(), Tuning().RadiusWhirlpoolSkill3EnemyPirateBoss));
    }

    // Creates a whirlpool, which is a shot that does not move.
    void SummonWhirlpool(Point position) {
        BulletEnemy& shot = *Shoot({.Bullet = whirlpool,
                                    .Origin = position,
                                    .DamageFactor = Tuning().PerDmgSkill3EnemyPirateBoss,
                                    .Speed = 0});
        shot.Damage.IsDirect = false;
        shot.Owner().Scale = Vec{1, 1} * scale;
        const float lifetime = Tuning().ExitWhirlpoolSkill3EnemyPirateBoss;
        Pool::ReleaseAfter(shot.Owner(), lifetime);
    }
};
COMPONENT(EnemyPirateBoss, Boss);
