#include "battle/enemies/bosses/FirstBoss.h"
#include "battle/enemies/bosses/settings/BullBossSettings.h"
#include "engine/base/FieldsOf.h"
#include "engine/view/Puppet.h"

// A boss that charges at the hero and stamps on heroes close to it. At half health, the boss catches fire, runs faster
// and leaves flames behind.
class EnemyBullBoss : public FirstBoss {
public:
    FIELDS_OF(settings)

    void StartNewLife() override {
        StopBurning();
        GetFigure()->EventReached.Clear();  // removes the inactive listener of the previous life
        GetFigure()->EventReached.Connect(*this, &EnemyBullBoss::ChangeSkin);
        FirstBoss::StartNewLife();
    }

protected:
    void OnWake() override {
        Skills = {
            {.FirstUseDelay = settings.ChargeFirstDelay(),
             .Cooldown = settings.ChargeCooldown(),
             .Action = [this] { return ChargeAtTargetAndRecover(); }},
            {.FirstUseDelay = settings.StampFirstDelay(),
             .Cooldown = settings.StampCooldown(),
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
        StopBurning();
    }

private:
    static constexpr const char* normalSkin = "Skin_0";

    Routine PerformSignatureMove() override { return ChargeAtTarget(); }

    Routine ChargeAtTargetAndRecover() {
        co_await ChargeAtTarget();
        if (wasChargeStoppedByObstacle) co_await PlayDazedAnimation(settings.CollisionStunDuration());
    }

    Routine ChargeAtTarget() {
        constexpr float maxChargeDuration = 1.6f;  // seconds
        return Charge({.Aim = {.WarningStrip = settings.ChargeWarning(),
                               .AimDuration = settings.AimDuration(),
                               .LockDuration = settings.LockDuration()},
                       .Duration = maxChargeDuration,
                       .Speed = settings.ChargeSpeed(),
                       .DamageFactor = settings.ChargeDamageFactor()});
    }

    void StampOnGround() {
        const Point footPosition = settings.Foot()->WorldPosition();
        TriggerBlast(
            {.Area = settings.StampBlast(), .Position = footPosition, .DamageFactor = settings.StampDamageFactor()});
    }

    // The boss catches fire only once in its life.
    bool CanStartBurning() const {
        const bool isBurning = bool(speedBoost);
        return !isBurning && Hp <= MaxHp / 2;
    }

    Routine StartBurning() {
        const float speedIncrease = SpeedMove.Base * settings.BurningSpeedIncrease();
        co_await PlayAnimation("Transform");
        speedBoost = SpeedMove.AddTemporarily(speedIncrease);
        RunParallelAction(LeaveFireTrail(GetFireTrailParams()));
    }

    void StopBurning() {
        speedBoost.Release();
        GetFigure()->SetSkin(normalSkin);
    }

    FireTrailParams GetFireTrailParams() const {
        return {.Flame = settings.Flame(),
                .Origin = settings.FlameOrigin(),
                .Spacing = settings.FlameSpacing(),
                .DamageFactor = settings.FlameDamageFactor(),
                .Size = scale,
                .Duration = settings.FlameDuration()};
    }

    // Switches between the normal and the burning skin when the animation reaches an event named "0" or "1".
    void ChangeSkin(const std::string& event) {
        const bool isSkinNumber = event == "0" || event == "1";
        if (isSkinNumber) GetFigure()->SetSkin("Skin_" + event);
    }

    ScopedHold speedBoost;  // held while the boss burns

    BullBossSettings settings;
};
COMPONENT(EnemyBullBoss, FirstBoss);
