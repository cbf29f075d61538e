#include "battle/enemies/bosses/Boss.h"
#include "battle/enemies/bosses/settings/BullBossSettings.h"
#include "engine/base/FieldsOf.h"
#include "engine/view/Puppet.h"

// A boss that charges at the hero and stamps on heroes close to it. At half health, the boss catches fire. Until its
// death, it then runs faster and leaves flames behind.
class EnemyBullBoss : public Boss {
public:
    FIELDS_OF(settings)

    void StartNewLife() override {
        StopBurning();
        GetFigure()->EventReached.Clear();  // removes the listener of the boss's previous life
        GetFigure()->EventReached.Connect(*this, &EnemyBullBoss::ChangeSkin);
        Boss::StartNewLife();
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
            {.Condition = [this] { return !isBurning && Hp <= MaxHp / 2; },
             .Action = [this] { return StartBurning(); }},
        };
    }
    bool IsAlignedWithTarget() const override { return IsTargetCloseOrAtSameHeight(/*closeDistance=*/2); }
    bool ShouldRandomizeSpeed() const override { return false; }
    bool CanTeleport() const override { return false; }
    // Called at the end of the boss's life.
    void CancelAttacks() override {
        Boss::CancelAttacks();
        StopBurning();
    }

private:
    static constexpr const char* normalSkin = "Skin_0";

    Routine ChargeAtTargetAndRecover() {
        bool hasHitObstacle = false;  // set by Charge(), because routines cannot return values
        co_await Charge(GetChargeParams(), &hasHitObstacle);
        if (hasHitObstacle) co_await PlayDazedAnimation(settings.CollisionStunDuration());
    }

    ChargeParams GetChargeParams() const {
        constexpr float maxChargeDuration = 1.6f;  // seconds
        return {.Aim = {.WarningStrip = settings.ChargeWarning(),
                        .AimDuration = settings.AimDuration(),
                        .LockDuration = settings.LockDuration()},
                .Duration = maxChargeDuration,
                .Speed = settings.ChargeSpeed(),
                .DamageFactor = settings.ChargeDamageFactor()};
    }

    void StampOnGround() {
        const Point footPosition = settings.Foot()->WorldPosition();
        TriggerBlast(
            {.Area = settings.StampBlast(), .Position = footPosition, .DamageFactor = settings.StampDamageFactor()});
    }

    Routine StartBurning() {
        co_await PlayAnimation("Transform");
        isBurning = true;
        speedBoost = SpeedMove.AddTemporarily(SpeedMove.Base * settings.BurningSpeedIncrease());
        lastFlamePosition = Position();
        RunParallelAction(LeaveFireTrail(GetFireTrailParams()));
    }

    void StopBurning() {
        isBurning = false;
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

    // Called for each event of an animation. "Transform" flickers between the normal skin ("0") and the burning one
    // ("1").
    void ChangeSkin(const std::string& event) {
        const bool isSkinNumber = event == "0" || event == "1";
        if (isSkinNumber) GetFigure()->SetSkin("Skin_" + event);
    }

    bool isBurning = false;
    ScopedHold speedBoost;  // held while the boss burns
    BullBossSettings settings;
};
COMPONENT(EnemyBullBoss, Boss);
