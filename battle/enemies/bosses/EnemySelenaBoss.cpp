#include "battle/enemies/bosses/ThrowPosition.h"
#include "battle/enemies/bosses/WispEnemy.h"
#include "battle/enemies/bosses/settings/SelenaBossSettings.h"
#include "engine/base/FieldsOf.h"
#include "engine/view/Puppet.h"
#include "engine/world/ShowWhileHeld.h"

// A boss that shoots from a distance, follows the hero with rotating wisps, and throws a large mirror. Twice in a
// battle, it hides until the hero has destroyed enough of its clones.
class EnemySelenaBoss : public WispEnemy {
public:
    FIELDS_OF(settings)

    void StartNewLife() override {
        hideCount = 0;
        WispEnemy::StartNewLife();
    }

protected:
    void OnWake() override {
        Skills = {
            {.FirstUseDelay = settings.WispsFirstDelay(),
             .Cooldown = settings.WispsCooldown(),
             .Action = [this] { return ChaseWithWisps(); }},
            {.FirstUseDelay = settings.MirrorFirstDelay(),
             .Cooldown = settings.MirrorCooldown(),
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
    static constexpr std::array healthLimitsForHiding{.5f, .25f};  // shares of the maximum health

    void ShootAt(Point position) {
        RunParallelAction(FireVolleys({.Bullet = settings.Bullet(),
                                       .Origin = settings.Muzzle(),
                                       .Target = position,
                                       .Speed = settings.BulletSpeed()}));
    }

    Routine ChaseWithWisps() {
        ScopedHold freezeBlock = BlockFreezeAndStun();
        co_await PlayAnimation("Start_Skill1");
        LoopAnimation("Skill1");
        ScopedHold speedBoost = SpeedMove.AddTemporarily(SpeedMove.Base * (settings.ChaseSpeedFactor() - 1));
        co_await RotateAndLaunchWisps(GetWispParams());
    }

    WispParams GetWispParams() const {
        return {.Count = settings.WispCount(),
                .RotationDuration = settings.WispRotationDuration(),
                .RotationSpeed = settings.WispRotationSpeed(),
                .RotationDamageFactor = settings.WispRotationDamageFactor(),
                .FlightDuration = settings.WispFlightDuration(),
                .FlightSpeed = settings.WispFlightSpeed(),
                .FlightDamageFactor = settings.WispFlightDamageFactor(),
                .StopDistance = settings.ChaseStopDistance()};
    }

    // The boss disappears, and appears again high above the target. The weaker version of the boss that appears as an
    // elite does not change its position.
    Routine ThrowMirror() {
        ScopedHold freezeBlock = BlockFreezeAndStun();
        co_await PlayAnimation("Teleport_Skill2").WaitForEvent("attack");
        if (settings.TeleportsBeforeThrow())
            Owner().SetWorldPosition(FindPositionHighAbove(GetTargetPosition(), touch->Radius));
        co_await PlayAnimation("Spawn_Skill2");
        co_await AimAndLaunchMirror();
        co_await PlayAnimation("Skill2");
    }

    Routine AimAndLaunchMirror() {
        Direction direction;  // set by AimWithWarning(), because routines cannot return values
        ScopedHold mirrorInHand = ShowTemporarily(*settings.MirrorInHand());
        co_await AimWithWarning(GetMirrorAimParams(), &direction);
        mirrorInHand.Release();
        LaunchMirror(direction);
    }

    AimParams GetMirrorAimParams() const {
        constexpr float lockDuration = .5f;  // seconds
        return {.WarningStrip = settings.MirrorWarning(),
                .AimDuration = settings.MirrorHoldDuration() - lockDuration,
                .LockDuration = lockDuration,
                .Animation = "Skill2_Loop",
                .Origin = settings.MirrorInHand()};
    }

    void LaunchMirror(Direction direction) {
        const Point handPosition = settings.MirrorInHand()->WorldPosition();
        BulletEnemy& mirror = *Shoot({.Bullet = settings.Mirror(),
                                      .Origin = handPosition,
                                      .Angle = direction.AngleDegrees(),
                                      .DamageFactor = settings.MirrorDamageFactor(),
                                      .Speed = settings.MirrorSpeed()});
        RemoveWhenBossDies(mirror.Owner());
    }

    bool ShouldHide() const {
        return hideCount < healthLimitsForHiding.size() && Hp <= MaxHp * healthLimitsForHiding[hideCount];
    }

    Routine HideBehindClones() {
        hideCount++;
        co_await PlayAnimation("Skill3").WaitForEvent("attack");
        co_await StayHiddenUntilEnoughClonesAreKilled();
        Reappear();
    }

    Routine StayHiddenUntilEnoughClonesAreKilled() {
        ScopedHold hiddenHold = HideBoss();
        SummonClones();
        const int remainingCloneCount = std::max(CountSummonedEnemies() - settings.RequiredCloneKills(), 0);
        co_await Until([this, remainingCloneCount] { return CountSummonedEnemies() <= remainingCloneCount; });
        DespawnSummonedEnemies();
    }

    void SummonClones() {
        constexpr Vec distanceRange{1, 4};
        SummonEnemies({settings.CloneId}, settings.CloneCount(), distanceRange);
    }

    size_t hideCount = 0;  // how often the boss has hidden in this life

    SelenaBossSettings settings;
};
COMPONENT(EnemySelenaBoss, WispEnemy);
