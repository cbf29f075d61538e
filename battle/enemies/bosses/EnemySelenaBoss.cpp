#include "battle/enemies/bosses/WispEnemy.h"
#include "engine/view/Camera.h"
#include "engine/view/Puppet.h"
#include "engine/world/ShowWhileHeld.h"
#include "save/Tuning.h"

// A boss that shoots from a distance, follows the hero with rotating wisps, and throws a large mirror. Twice in a
// battle, it hides until the hero has destroyed enough of its clones.
class EnemySelenaBoss : public WispEnemy {
public:
    const Template *bullet = nullptr, *carSkill2Prb = nullptr, *alertSkill2Prb = nullptr;
    Object *shoot = nullptr, *posSpawnCar = nullptr;  // origin of the shots, and the mirror in the boss's hand
    bool isElite = false;                             // whether the boss throws the mirror without teleporting first
    FIELDS(bullet, carSkill2Prb, alertSkill2Prb, shoot, posSpawnCar, isElite)

    void Set() override {
        hideCount = 0;
        WispEnemy::Set();
    }

protected:
    void OnWake() override {
        const GameConfig& config = Tuning();
        Skills = {
            {.FirstDelay = config.StartSkill1SelenaBoss,
             .Cooldown = config.CooldownSkill1SelenaBoss,
             .Action = [this] { return ChaseWithWisps(); }},
            {.FirstDelay = config.StartSkill2SelenaBoss,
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
    static constexpr int cloneId = 19;

    void ShootAt(Point position) {
        RunParallelAction(FireVolleys(
            {.Bullet = bullet, .Origin = shoot, .Target = position, .Speed = Tuning().SpeedBulletBossSelena}));
    }

    Routine ChaseWithWisps() {
        Hold freezeBlock = BlockFreezeAndStun();
        co_await PlayAnimation("Start_Skill1");
        LoopAnimation("Skill1");
        const float speedFactor = Tuning().SpeedSkill1BossSelena;
        Hold speedBoost = SpeedMove.AddTemporarily(SpeedMove.Base * (speedFactor - 1));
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
        Hold freezeBlock = BlockFreezeAndStun();
        co_await PlayAnimation("Teleport_Skill2").WaitForEvent("attack");
        if (!isElite) Owner().SetWorldPosition(FindThrowPosition());
        co_await PlayAnimation("Spawn_Skill2");
        co_await AimMirror();
        LaunchMirror();
        co_await PlayAnimation("Skill2");
    }

    // Returns the mirror that the boss holds in its hand before it throws it.
    Object& GetMirrorInHand() const { return *posSpawnCar; }

    Routine AimMirror() {
        constexpr float lockDuration = .5f;  // seconds
        const float durationUntilThrow = Tuning().WaitThrowCar;
        Hold mirrorHold = ShowTemporarily(GetMirrorInHand());
        co_await AimWithWarning({.WarningStrip = alertSkill2Prb,
                                 .AimDuration = durationUntilThrow - lockDuration,
                                 .LockDuration = lockDuration,
                                 .Animation = "Skill2_Loop",
                                 .Origin = &GetMirrorInHand()});
    }

    void LaunchMirror() {
        const Point handPosition = GetMirrorInHand().WorldPosition();
        BulletEnemy& mirror = *Shoot({.Bullet = carSkill2Prb,
                                      .Origin = handPosition,
                                      .Angle = attackDirection.AngleDegrees(),
                                      .DamageFactor = Tuning().PerDmgSkill2SelenaBoss,
                                      .Speed = Tuning().SpeedCarSkill2SelenaBoss});
        ReleaseOnDeath(mirror.Owner());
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

    // Whether the boss should hide now. It hides once at half of its health and once at a quarter.
    bool ShouldHide() const {
        constexpr std::array healthLimits{.5f, .25f};
        const bool canHideAgain = hideCount < healthLimits.size();
        return canHideAgain && Hp <= MaxHp * healthLimits[hideCount];
    }

    Routine HideBehindClones() {
        hideCount++;
        co_await PlayAnimation("Skill3").WaitForEvent("attack");
        Hold hiddenHold = HideBoss();
        SummonClones();
        co_await WaitForCloneKills();
        DespawnSummonedEnemies();
        hiddenHold.Release();
        Reappear();
    }

    // Waits until the hero has killed enough clones.
    Routine WaitForCloneKills() {
        const int requiredKills = Tuning().NumKillCloneSelenaBoss;
        const int remainingCloneCount = std::max(CountSummonedEnemies() - requiredKills, 0);
        co_await Until([this, remainingCloneCount] { return CountSummonedEnemies() <= remainingCloneCount; });
    }

    void SummonClones() {
        constexpr Vec distanceRange{1, 4};
        SummonEnemies({cloneId}, Tuning().NumCloneSkill3SelenaBoss, distanceRange);
    }

    size_t hideCount = 0;  // how often the boss has hidden in this life
};
COMPONENT(EnemySelenaBoss, WispEnemy);
