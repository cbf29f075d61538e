#include "battle/enemies/bosses/Boss.h"
#include "battle/enemies/bosses/settings/PirateBossSettings.h"
#include "battle/fight/RandomPositions.h"
#include "engine/base/FieldsOf.h"
#include "engine/view/Puppet.h"
#include "engine/world/Pool.h"
#include "framework/Draws.h"

// A boss that covers the ground around the hero with bombs, cannonballs and whirlpools.
class EnemyPirateBoss : public Boss {
public:
    FIELDS_OF(settings)

protected:
    void OnWake() override {
        Skills = {
            {.FirstUseDelay = settings.BombsFirstDelay(),
             .Cooldown = settings.BombsCooldown(),
             .Animation = "Skill1",
             .OnStrike = [this] { Run(PlaceBombs()); }},
            {.FirstUseDelay = settings.CannonballsFirstDelay(),
             .Cooldown = settings.CannonballsCooldown(),
             .Action = [this] { return FireCannonballs(); }},
            {.FirstUseDelay = settings.WhirlpoolsFirstDelay(),
             .Cooldown = settings.WhirlpoolsCooldown(),
             .Animation = "Skill3",
             .OnStrike = [this] { SummonWhirlpools(); }},
        };
    }
    bool IsAlignedWithTarget() const override { return IsTargetCloseOrAtSameHeight(/*closeDistance=*/2); }
    bool ShouldRandomizeSpeed() const override { return false; }
    bool CanTeleport() const override { return false; }

private:
    Routine PlaceBombs() {
        for (int i = 0; i < settings.BombCount(); i++) {
            PlaceBombNearTarget();
            co_await Seconds(settings.BombInterval());
        }
    }

    void PlaceBombNearTarget() {
        PlaceExplosive({.Prefab = settings.Bomb(),
                        .Position = GetFreePositionAround(GetTargetPosition(), settings.BombDistanceRange()),
                        .DamageFactor = settings.BombDamageFactor(),
                        .FuseTime = settings.BombFuseTime()});
    }

    Routine FireCannonballs() {
        RoutineHandle cannonballs;
        // Uses Run(), so that the cannonballs keep falling if the boss dies.
        co_await PlayAttackAnimation("Skill2", [this, &cannonballs] { Run(cannonballs, DropCannonballs()); });
        LoopAnimation("Skill2_Loop");
        co_await cannonballs;
    }

    Routine DropCannonballs() {
        for (int i = 0; i < settings.CannonballCount(); i++) {
            DropCannonball(GetFreePositionAround(GetTargetPosition(), settings.CannonballDistanceRange()));
            co_await Seconds(settings.CannonballInterval());
        }
    }

    // Marks a position on the ground. After the warning, a cannonball falls onto the marker and explodes.
    void DropCannonball(Point landingPosition) {
        PlaceExplosive({.Prefab = settings.CannonballMarker(),
                        .Position = landingPosition,
                        .DamageFactor = settings.CannonballDamageFactor(),
                        .FuseTime = settings.CannonballWarningDuration(),
                        .FallSpeed = settings.CannonballFallSpeed()});
    }

    void SummonWhirlpools() {
        const auto [minCount, maxCount] = settings.WhirlpoolCountRange();
        const int count = MathExtension::Random(int(minCount), int(maxCount));
        for (int i = 0; i < count; i++)
            SummonWhirlpool(GetFreePositionAround(GetTargetPosition(), settings.WhirlpoolDistanceRange()));
    }

    // A whirlpool is a shot that does not move. It does not make the hero immune to other hits.
    void SummonWhirlpool(Point position) {
        BulletEnemy& motionlessShot = *Shoot({.Bullet = settings.Whirlpool(),
                                              .Origin = position,
                                              .DamageFactor = settings.WhirlpoolDamageFactor(),
                                              .Speed = 0});
        motionlessShot.Damage.IsDirect = false;
        motionlessShot.Owner().Scale = Vec{1, 1} * scale;
        Pool::ReleaseAfter(motionlessShot.Owner(), settings.WhirlpoolDuration());
    }

    PirateBossSettings settings;
};
COMPONENT(EnemyPirateBoss, Boss);
