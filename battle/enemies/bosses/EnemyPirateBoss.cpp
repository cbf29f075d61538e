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
            {.FirstUseDelay = float(config.StartSkill1EnemyPirateBoss),
             .Cooldown = config.CooldownSkill1EnemyPirateBoss,
             .Animation = "Skill1",
             .OnStrike = [this] { Run(PlaceBombs()); }},
            {.FirstUseDelay = float(config.StartSkill2EnemyPirateBoss),
             .Cooldown = config.CooldownSkill2EnemyPirateBoss,
             .Action = [this] { return FireCannonballs(); }},
            {.FirstUseDelay = float(config.StartSkill3EnemyPirateBoss),
             .Cooldown = config.CooldownSkill3EnemyPirateBoss,
             .Animation = "Skill3",
             .OnStrike = [this] { SummonWhirlpools(); }},
        };
    }
    bool IsAlignedWithTarget() const override { return IsTargetCloseOrAtSameHeight(/*closeDistance=*/2); }
    bool ShouldRandomizeSpeed() const override { return false; }
    bool CanTeleport() const override { return false; }

private:
    Routine PlaceBombs() {
        for (int i = 0; i < Tuning().AmountTntSkill1EnemyPirateBoss; i++) {
            PlaceBombNearTarget();
            co_await Seconds(Tuning().DelayTntSkill1EnemyPirateBoss);
        }
    }

    void PlaceBombNearTarget() {
        const GameConfig& config = Tuning();
        PlaceExplosive({.Prefab = tnt,
                        .Position = GetFreePositionAround(GetTargetPosition(), config.RadiusTntSkill1EnemyPirateBoss),
                        .DamageFactor = config.PerDmgSkill1EnemyPirateBoss,
                        .FuseTime = config.ExitTntSkill1EnemyPirateBoss});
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
            DropCannonball(GetFreePositionAround(GetTargetPosition(), config.RadiusBulletSkill2EnemyPirateBoss));
            co_await Seconds(config.DelayBulletSkill2EnemyPirateBoss);
        }
    }

    // Marks a position on the ground. After the warning, a cannonball falls onto the marker and explodes.
    void DropCannonball(Point landingPosition) {
        const GameConfig& config = Tuning();
        PlaceExplosive({.Prefab = bullet,
                        .Position = landingPosition,
                        .DamageFactor = config.PerDmgSkill2EnemyPirateBoss,
                        .FuseTime = config.AlertBulletSkill2EnemyPirateBoss,
                        .FallSpeed = config.SpeedBulletSkill2EnemyPirateBoss});
    }

    void SummonWhirlpools() {
        const auto [minCount, maxCount] = Tuning().AmountWhirlpoolSkill3EnemyPirateBoss;
        const int count = MathExtension::Random(int(minCount), int(maxCount));
        for (int i = 0; i < count; i++)
            SummonWhirlpool(GetFreePositionAround(GetTargetPosition(), Tuning().RadiusWhirlpoolSkill3EnemyPirateBoss));
    }

    // Creates a whirlpool, which is a shot that does not move. It does not make the hero immune to other hits.
    void SummonWhirlpool(Point position) {
        BulletEnemy& motionlessShot = *Shoot({.Bullet = whirlpool,
                                              .Origin = position,
                                              .DamageFactor = Tuning().PerDmgSkill3EnemyPirateBoss,
                                              .Speed = 0});
        motionlessShot.Damage.IsDirect = false;
        motionlessShot.Owner().Scale = Vec{1, 1} * scale;
        Pool::ReleaseAfter(motionlessShot.Owner(), Tuning().ExitWhirlpoolSkill3EnemyPirateBoss);
    }
};
COMPONENT(EnemyPirateBoss, Boss);
