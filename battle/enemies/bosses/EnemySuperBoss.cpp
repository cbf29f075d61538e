#include "battle/attacks/Bullet.h"
#include "battle/enemies/bosses/Boss.h"
#include "battle/enemies/bosses/settings/SuperBossSettings.h"
#include "engine/base/FieldsOf.h"
#include "engine/view/Puppet.h"

// A boss that leaps onto the hero, sweeps the field with its fiery breath, and charges with a trail of flames.
class EnemySuperBoss : public Boss {
public:
    FIELDS_OF(settings)

protected:
    void OnWake() override {
        Skills = {
            {.FirstUseDelay = settings.LeapFirstDelay(),
             .Cooldown = settings.LeapCooldown(),
             .Action = [this] { return LeapOntoTarget(); }},
            {.FirstUseDelay = settings.BreathFirstDelay(),
             .Cooldown = settings.BreathCooldown(),
             .Action = [this] { return BreatheFire(); }},
            {.FirstUseDelay = settings.ChargeFirstDelay(),
             .Cooldown = settings.ChargeCooldown(),
             .Action = [this] { return ChargeWithFireTrail(); }},
        };
    }
    bool IsAlignedWithTarget() const override { return IsTargetCloseOrAtSameHeight(/*closeDistance=*/2); }
    bool ShouldRandomizeSpeed() const override { return false; }
    bool CanTeleport() const override { return false; }

private:
    Routine LeapOntoTarget() {
        return Leap({.Marker = settings.LeapMarker(),
                     .Blast = settings.LandingBlast(),
                     .DamageFactor = settings.LandingDamageFactor(),
                     .Size = scale,
                     .AirTime = settings.LeapAirTime(),
                     .JumpAnimation = "Skill1_Start",
                     .LandAnimation = "Skill1_End"});
    }

    Routine BreatheFire() {
        LoopAnimation("Skill2");
        ScopedHold facingHold = RunWhileHeld(KeepFacingFire());
        co_await RunEvenAfterDeath(RunRotatingAttack(GetBreathParams()));
    }

    RotatingAttackParams GetBreathParams() const {
        return {.Attack = settings.FieryBreath(),
                .Center = settings.Mouth(),
                .DegreesPastTarget = GetFireStartOffset(),
                .Speed = settings.BreathRotationSpeed(),
                .DamageFactor = settings.BreathDamageFactor(),
                .Duration = settings.BreathDuration()};
    }

    // Returns the angle between the target's direction and the direction in which the boss starts to breathe fire. The
    // angle is large enough that the fire does not hit the target immediately.
    float GetFireStartOffset() const {
        constexpr float flameAndHeroRadius = .75f;  // the sum of both; closer than this, they touch
        const float distance =
            std::max(Distance(settings.Mouth()->WorldPosition(), GetTargetPosition()), flameAndHeroRadius);
        const float minAngleOffset = std::asin(flameAndHeroRadius / distance) * DegreesPerRadian;
        return std::max(settings.BreathDegreesPastTarget(), minAngleOffset);
    }

    // Keeps the boss facing the direction of its fire.
    Routine KeepFacingFire() {
        for (;;) {
            if (const auto* fire = settings.Mouth()->FindComponentInChildren<Bullet>()) {
                const auto fireDirection = Direction::FromDegrees(fire->Owner().WorldRotation());
                FaceTowards(fireDirection.X());
            }
            co_await NextStep();
        }
    }

    Routine ChargeWithFireTrail() {
        constexpr float maxChargeDuration = 3;  // seconds
        ScopedHold fireTrailHold = RunWhileHeld(LeaveFireTrailAfterAiming());
        co_await Charge({.Aim = {.WarningStrip = settings.ChargeWarning(),
                                 .AimDuration = settings.AimDuration(),
                                 .LockDuration = settings.LockDuration(),
                                 .Animation = "Skill3_Loop"},
                         .Duration = maxChargeDuration,
                         .Speed = settings.ChargeSpeed(),
                         .DamageFactor = settings.ChargeDamageFactor(),
                         .RunAnimation = "Skill3"});
    }

    // The boss stands still while it aims. The first flame appears as soon as it runs.
    Routine LeaveFireTrailAfterAiming() {
        const Point aimPosition = Position();
        co_await Until([this, aimPosition] { return Position() != aimPosition; });
        co_await LeaveFireTrail(GetFireTrailParams());
    }

    FireTrailParams GetFireTrailParams() const {
        return {.Flame = settings.Flame(),
                .Origin = settings.FlameOrigin(),
                .Spacing = settings.FlameSpacing(),
                .DamageFactor = settings.ChargeDamageFactor(),
                .Size = scale,
                .Duration = settings.FlameDuration()};
    }

    SuperBossSettings settings;
};
COMPONENT(EnemySuperBoss, Boss);
