#include "battle/enemies/bosses/FirstBoss.h"
#include "engine/view/Puppet.h"
#include "save/Tuning.h"

// A boss that charges at the hero and stamps on heroes close to it. At half health, the boss catches fire, runs faster
// and leaves flames behind.
class EnemyBullBoss : public FirstBoss {
public:
    // The warning strip before a charge, the blast of a stamp, and the trail of flames.
    const Template *alert = nullptr, *effSkill2 = nullptr, *frenziedFlame = nullptr;
    Object *transSkill2 = nullptr, *transFlame = nullptr;  // positions of the stamp and of the flames
    FIELDS(alert, effSkill2, frenziedFlame, transSkill2, transFlame)

    void Set() override {
        speedBoost.Release();
        sa->SetSkin(normalSkin);
        sa->EventReached.Clear();  // removes the inactive listener of the previous life
        sa->EventReached.Connect(*this, &EnemyBullBoss::ChangeSkin);
        FirstBoss::Set();
    }

protected:
    void OnWake() override {
        const GameConfig& config = Tuning();
        const float warningDuration = GetAimDuration() + GetLockDuration();
        const float cooldownAfterWarning = config.CooldownSkill1EnemyBullBoss;
        Skills = {
            {.FirstUseDelay = float(config.StartSkill1EnemyBullBoss),
             .Cooldown = warningDuration + cooldownAfterWarning,
             .Action = [this] { return ChargeAtTargetAndRecover(); }},
            {.FirstUseDelay = float(config.StartSkill2EnemyBullBoss),
             .Cooldown = config.CooldownSkill2EnemyBullBoss,
             .Condition = [this] { return IsTargetInAttackRange(); },
             .Animation = "Skill2",
             .OnStrike = [this] { StampOnGround(); }},
            {.Condition = [this] { return CanStartBurning(); }, .Action = [this] { return StartBurning(); }},
        };
    }
    bool IsAlignedWithTarget() const override { return IsTargetCloseOrAtSameHeight(/*closeDistance=*/2); }
    bool ShouldRandomizeSpeed() const override { return false; }
    bool CanTeleport() const override { return false; }
    void CancelAttacks() override {
        Boss::CancelAttacks();
        sa->SetSkin(normalSkin);
    }

private:
    static constexpr const char* normalSkin = "Skin_0";

    static float GetAimDuration() { return Tuning().TimeAnticipationBullBoss0; }
    static float GetLockDuration() { return Tuning().TimeAnticipationBullBoss1; }

    Routine PerformSignatureMove() override { return ChargeAtTarget(); }

    Routine ChargeAtTargetAndRecover() {
        co_await ChargeAtTarget();
        if (wasChargeStoppedByObstacle) co_await PlayDazedAnimation(Tuning().TimeStunBullBossSkill1BullBoss);
    }

    Routine ChargeAtTarget() {
        const GameConfig& config = Tuning();
        constexpr float maxChargeDuration = 1.6f;  // seconds
        return Charge(
            {.Aim = {.WarningStrip = alert, .AimDuration = GetAimDuration(), .LockDuration = GetLockDuration()},
             .Duration = maxChargeDuration,
             .Speed = config.SpeedSkill1BullBoss,
             .DamageFactor = config.PerDmgSkill1EnemyBullBoss});
    }

    void StampOnGround() {
        const Point footPosition = transSkill2->WorldPosition();
        TriggerBlast({.Area = effSkill2, .Position = footPosition, .DamageFactor = Tuning().PerDmgSkill2EnemyBullBoss});
    }

    // The boss catches fire only once in its life.
    bool CanStartBurning() const {
        const bool isBurning = bool(speedBoost);
        return !isBurning && Hp <= MaxHp / 2;
    }

    Routine StartBurning() {
        const float speedIncrease = SpeedMove.Base * Tuning().PerSpeedIncreaseSkill3;
        co_await PlayAnimation("Transform");
        speedBoost = SpeedMove.AddTemporarily(speedIncrease);
        RunParallelAction(LeaveFireTrail(GetFireTrailParams()));
    }

    FireTrailParams GetFireTrailParams() const {
        const GameConfig& config = Tuning();
        return {.Flame = frenziedFlame,
                .Origin = transFlame,
                .Spacing = config.DistanceToCreateFlameSkill3BullBoss,
                .DamageFactor = config.PerDmgSkill3EnemyBullBoss,
                .Size = scale,
                .Duration = config.TimeFlameSkill3EnemyBullBoss};
    }

    // Switches between the normal and the burning skin when the animation reaches an event named "0" or "1".
    void ChangeSkin(const std::string& event) {
        const bool isSkinNumber = event == "0" || event == "1";
        if (isSkinNumber) sa->SetSkin("Skin_" + event);
    }

    ScopedHold speedBoost;  // held while the boss burns
};
COMPONENT(EnemyBullBoss, FirstBoss);
