#include "battle/enemies/bosses/WispEnemy.h"
#include "engine/view/Camera.h"
#include "engine/view/Puppet.h"
#include "engine/world/ShowWhileHeld.h"
#include "save/Tuning.h"

// A boss that shoots from a distance, follows the hero with rotating wisps, and throws a large mirror. Twice in a
// battle, it hides until the hero has destroyed enough of its clones.
class EnemySelenaBoss : public WispEnemy {
public:
    // A bullet, a mirror, and the warning before the mirror.
    const Template *bullet = nullptr, *carSkill2Prb = nullptr, *alertSkill2Prb = nullptr;
    Object *shoot = nullptr, *posSpawnCar = nullptr;  // origin of the shots, and the mirror in the boss's hand
    bool isElite = false;                             // whether the boss throws the mirror without teleporting first
    FIELDS(bullet, carSkill2Prb, alertSkill2Prb, shoot, posSpawnCar, isElite)

    void Set() override {
        remainingHides = healthLimitsForHiding.size();
        WispEnemy::Set();
    }

protected:
    void OnWake() override {
        const GameConfig& config = Tuning();
        Skills = {
            {.FirstUseDelay = config.StartSkill1SelenaBoss,
             .Cooldown = config.CooldownSkill1SelenaBoss,
             .Action = [this] { return ChaseWithWisps(); }},
            {.FirstUseDelay = config.StartSkill2SelenaBoss,
             .Cooldown = config.CooldownSkill2SelenaBoss,
             .Action = [this] { return ThrowMirror(); }},
            {.Condition = [this] { return ShouldHide(); }, .Action = [this] { return HideBehindClones(); }},
        };
    }
    bool CanTeleport() const override { return false; }

    Routine Attack() override {
        const Point initialTargetPosition = GetTargetPosition();
        return PlayAttackAnimation("Attack", [this, initialTargetPosition] { ShootAt(initialTargetPosition); });
    }

private:
    static constexpr int cloneId = 19;  // EnemySelenaShadowClone in the enemy table

    void ShootAt(Point position) {
        RunParallelAction(FireVolleys(
            {.Bullet = bullet, .Origin = shoot, .Target = position, .Speed = Tuning().SpeedBulletBossSelena}));
    }

    Routine ChaseWithWisps() {
        ScopedHold freezeBlock = BlockFreezeAndStun();
        co_await PlayAnimation("Start_Skill1");
        LoopAnimation("Skill1");
        const float speedFactor = Tuning().SpeedSkill1BossSelena;
        ScopedHold speedBoost = SpeedMove.AddTemporarily(SpeedMove.Base * (speedFactor - 1));
        co_await RotateAndLaunchWisps(GetWispParams());
    }

    static WispParams GetWispParams() {
        const GameConfig& config = Tuning();
        return {.Count = config.NumberWispBossSelena,
                .RotationDuration = config.TimeRotateWispBossSelena,
                .RotationSpeed = config.SpeedRotateWispBossSelena,
                .RotationDamageFactor = config.DmgRotateBossSelena,
                .FlightDuration = config.TimeFlyWispBossSelena,
                .FlightSpeed = config.SpeedFlyWispBossSelena,
                .FlightDamageFactor = config.DmgFlyBossSelena,
                .StopDistance = config.RangeSkill1BossSelena};
    }

    Routine ThrowMirror() {
        ScopedHold freezeBlock = BlockFreezeAndStun();
        co_await PlayAnimation("Teleport_Skill2").WaitForEvent("attack");
        if (!isElite) Owner().SetWorldPosition(FindThrowPosition());
        co_await PlayAnimation("Spawn_Skill2");
        co_await AimMirror();
        LaunchMirror();
        co_await PlayAnimation("Skill2");
    }

    // Returns the time for which the boss holds the mirror before it throws it. The setting calls the mirror a car.
    static float GetMirrorHoldDuration() { return Tuning().WaitThrowCar; }

    Routine AimMirror() {
        constexpr float lockDuration = .5f;  // seconds
        ScopedHold mirrorHold = ShowTemporarily(*posSpawnCar);
        co_await AimWithWarning({.WarningStrip = alertSkill2Prb,
                                 .AimDuration = GetMirrorHoldDuration() - lockDuration,
                                 .LockDuration = lockDuration,
                                 .Animation = "Skill2_Loop",
                                 .Origin = posSpawnCar});
    }

    void LaunchMirror() {
        const Point handPosition = posSpawnCar->WorldPosition();
        BulletEnemy& mirror = *Shoot({.Bullet = carSkill2Prb,
                                      .Origin = handPosition,
                                      .Angle = attackDirection.AngleDegrees(),
                                      .DamageFactor = Tuning().PerDmgSkill2SelenaBoss,
                                      .Speed = Tuning().SpeedCarSkill2SelenaBoss});
        RemoveWhenBossDies(mirror.Owner());
    }

    // Returns a visible position above the target, or beside the target if there is no room above.
    Point FindThrowPosition() const {
        constexpr float minDistance = 4;
        const Point highestPosition = FindHighestPositionAboveTarget();
        const bool isHighEnough = highestPosition.Y - GetTargetPosition().Y >= minDistance;
        if (isHighEnough) return highestPosition;
        const Vec spaceOnRight{minDistance + touch->Radius, 0};
        const bool isRightFree = !Physics::HasColliderAt(highestPosition + spaceOnRight, LayerInt::Bound);
        return highestPosition + Vec{isRightFree ? minDistance : -minDistance, 0};
    }

    Point FindHighestPositionAboveTarget() const {
        constexpr float topMargin = 2, step = .25f;
        const float maxY = Camera::GetCurrent()->GetUnobstructedArea().MaxY() - topMargin;
        const Vec nextHeadOffset{0, touch->Radius + step};
        Point position = GetTargetPosition();
        while (position.Y < maxY && !Physics::HasColliderAt(position + nextHeadOffset, LayerInt::Bound))
            position.Y += step;
        return position;
    }

    // The boss hides at half of its health, and for the last time at a quarter.
    static constexpr std::array healthLimitsForHiding{.25f, .5f};

    bool ShouldHide() const {
        const bool canHideAgain = remainingHides > 0;
        return canHideAgain && Hp <= MaxHp * healthLimitsForHiding[remainingHides - 1];
    }

    Routine HideBehindClones() {
        remainingHides--;
        co_await PlayAnimation("Skill3").WaitForEvent("attack");
        ScopedHold hiddenHold = HideBoss();
        SummonClones();
        co_await WaitUntilEnoughClonesAreKilled();
        DespawnSummonedEnemies();
        hiddenHold.Release();
        Reappear();
    }

    Routine WaitUntilEnoughClonesAreKilled() {
        const int requiredKills = Tuning().NumKillCloneSelenaBoss;
        const int remainingCloneCount = std::max(CountSummonedEnemies() - requiredKills, 0);
        co_await Until([this, remainingCloneCount] { return CountSummonedEnemies() <= remainingCloneCount; });
    }

    void SummonClones() {
        constexpr Vec distanceRange{1, 4};
        SummonEnemies({cloneId}, Tuning().NumCloneSkill3SelenaBoss, distanceRange);
    }

    size_t remainingHides = 0;  // how often the boss can still hide in this life
};
COMPONENT(EnemySelenaBoss, WispEnemy);
