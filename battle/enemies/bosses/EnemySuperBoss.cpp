#include "battle/attacks/Bullet.h"
#include "battle/enemies/bosses/Boss.h"
#include "engine/view/Puppet.h"
#include "save/Tuning.h"

// A boss that leaps onto the hero, sweeps the field with its fiery breath, and charges with a trail of flames.
class EnemySuperBoss : public Boss {
public:
    // The marker and the blast of a leap, the breath, and the warning and the trail of a charge.
    const Template *alertPrb = nullptr, *effSkill1 = nullptr, *lazer = nullptr, *alert3Prb = nullptr,
                   *frenziedFlame = nullptr;
    Object *posLazer = nullptr, *transFlame = nullptr;  // origins of the breath and of the trail
    FIELDS(alertPrb, effSkill1, lazer, alert3Prb, frenziedFlame, posLazer, transFlame)

protected:
    void OnWake() override {
        const GameConfig& config = Tuning();
        const float aimDuration = config.LoopTimeSkill3EnemySuperBoss + config.BlinkTimeSkill3EnemySuperBoss;
        const float cooldownAfterAiming = config.CooldownSkill3EnemySuperBoss;
        Skills = {
            {.FirstUseDelay = float(config.StartSkill1EnemySuperBoss),
             .Cooldown = config.CooldownSkill1EnemySuperBoss,
             .Action = [this] { return LeapOntoTarget(); }},
            {.FirstUseDelay = float(config.StartSkill2EnemySuperBoss),
             .Cooldown = config.CooldownSkill2EnemySuperBoss,
             .Action = [this] { return BreatheFire(); }},
            {.FirstUseDelay = float(config.StartSkill3EnemySuperBoss),
             .Cooldown = aimDuration + cooldownAfterAiming,
             .Action = [this] { return ChargeWithFireTrail(); }},
        };
    }
    bool IsAlignedWithTarget() const override { return IsTargetCloseOrAtSameHeight(/*closeDistance=*/2); }
    bool ShouldRandomizeSpeed() const override { return false; }
    bool CanTeleport() const override { return false; }

private:
    Routine LeapOntoTarget() {
        return Leap({.Marker = alertPrb,
                     .Blast = effSkill1,
                     .DamageFactor = Tuning().PerDmgSkill1EnemySuperBoss,
                     .Size = scale,
                     .AirTime = Tuning().DelaySkill1EnemySuperBoss,
                     .JumpAnimation = "Skill1_Start",
                     .LandAnimation = "Skill1_End"});
    }

    Routine BreatheFire() {
        const RotatingAttackParams breath = GetBreathParams();
        LoopAnimation("Skill2");
        ScopedHold facingHold = RunWhileHeld(KeepFacingFire());
        co_await RunEvenAfterDeath(RunRotatingAttack(breath));
    }

    RotatingAttackParams GetBreathParams() const {
        const GameConfig& config = Tuning();
        return {.Attack = lazer,
                .Center = posLazer,
                .DegreesPastTarget = GetFireStartOffset(),
                .Speed = config.SpeedLazerSkill2EnemySuperBoss,
                .DamageFactor = config.PerDmgSkill2EnemySuperBoss,
                .Duration = config.ExitLazerSkill2EnemySuperBoss};
    }

    // Returns the angle between the target's direction and the direction in which the boss starts to breathe fire. The
    // angle is large enough that the fire does not hit the target immediately.
    float GetFireStartOffset() const {
        constexpr float flameAndHeroRadius = .75f;
        const float distance = std::max(Distance(posLazer->WorldPosition(), GetTargetPosition()), flameAndHeroRadius);
        const float minAngleOffset = std::asin(flameAndHeroRadius / distance) * DegreesPerRadian;
        return std::max(Tuning().AlphaLazerSkill2EnemySuperBoss, minAngleOffset);
    }

    // Keeps the boss facing the direction of its fire.
    Routine KeepFacingFire() {
        for (;;) {
            if (const auto* fire = posLazer->FindComponentInChildren<Bullet>()) {
                const auto fireDirection = Direction::FromDegrees(fire->Owner().WorldRotation());
                FaceTowards(fireDirection.X());
            }
            co_await NextStep();
        }
    }

    // The boss stands still while it aims, so the first flame only appears when it runs.
    Routine ChargeWithFireTrail() {
        const GameConfig& config = Tuning();
        constexpr float maxChargeDuration = 3;  // seconds
        ScopedHold fireTrailHold = RunWhileHeld(LeaveFireTrail(GetFireTrailParams()));
        co_await Charge({.Aim = {.WarningStrip = alert3Prb,
                                 .AimDuration = config.LoopTimeSkill3EnemySuperBoss,
                                 .LockDuration = config.BlinkTimeSkill3EnemySuperBoss,
                                 .Animation = "Skill3_Loop"},
                         .Duration = maxChargeDuration,
                         .Speed = config.SpeedSkill3EnemySuperBoss,
                         .DamageFactor = config.PerDmgSkill3EnemySuperBoss,
                         .RunAnimation = "Skill3"});
    }

    FireTrailParams GetFireTrailParams() const {
        const GameConfig& config = Tuning();
        return {.Flame = frenziedFlame,
                .Origin = transFlame,
                .Spacing = config.DistanceToCreateFlameSkill3SuperBoss,
                .DamageFactor = config.PerDmgSkill3EnemySuperBoss,
                .Size = scale,
                .Duration = config.TimeFlameSkill3EnemySuperBoss};
    }

    // Runs a routine until the hold is released.
    ScopedHold RunWhileHeld(Routine routine) {
        RoutineHandle handle;
        Run(handle, std::move(routine));
        return ScopedHold([handle] { handle.Kill(); });
    }
};
COMPONENT(EnemySuperBoss, Boss);
