#include "battle/enemies/bosses/EventBoss.h"
#include "battle/enemies/bosses/shots/BoxRewardSantaClauseBox.h"
#include "battle/fight/RandomPositions.h"
#include "engine/base/Time.h"
#include "engine/view/Puppet.h"
#include "engine/world/Pool.h"
#include "framework/Events.h"
#include "save/Tuning.h"

// A boss that throws snowballs, charges at the hero, and drops gifts from the sky, some of which contain bombs. When it
// loses health, it drops presents and is stunned for a moment. Tuning values call the charge `Skill1`, the gifts
// `Skill2` and the fan of snowballs `Skill3`.
class EnemySantaClausBoss : public EventBoss {
public:
    // A snowball, a gift, and the strip that shows the direction of a charge.
    const Template *bulletAttackBase = nullptr, *boxRewardSkill2 = nullptr, *alert = nullptr;
    Object* posAttackBase = nullptr;
    FIELDS(bulletAttackBase, boxRewardSkill2, alert, posAttackBase)

protected:
    void OnWake() override {
        const GameConfig& config = Tuning();
        const float warningDuration = GetAimDuration() + GetLockDuration();
        const float cooldownAfterWarning = config.EnemySantaBoss_CooldownSkill1;
        Skills = {
            {.FirstUseDelay = config.EnemySantaBoss_StartSkill1,
             .Cooldown = warningDuration + cooldownAfterWarning,
             .Action = [this] { return ChargeAtTarget(); }},
            {.FirstUseDelay = config.EnemySantaBoss_StartSkill2,
             .Cooldown = config.EnemySantaBoss_CooldownSkill2,
             .Animation = "Skill2",
             .OnStrike = [this] { Run(DropGifts()); }},
            {.FirstUseDelay = config.EnemySantaBoss_StartSkill3,
             .Cooldown = config.EnemySantaBoss_CooldownSkill3,
             .Animation = "Skill3",
             .OnStrike = [this] { ThrowSnowballsInFan(); }},
        };
        Listen(On::SantaBossCooldown, &EnemySantaClausBoss::OnEscapeCountdown);
    }
    bool ShouldRandomizeSpeed() const override { return false; }

    void AttackEvent() override {
        EventBoss::AttackEvent();
        Run(FireVolleys(GetSnowballParams()));
    }

    DropParams GetDropParams() const override {
        const GameConfig& config = Tuning();
        return {.Type = LootType::ChristmasBox,
                .HealthLossPerDrop = config.EnemySantaBoss_HealthLoss_AmountHealthLossToDropGift,
                .ItemsPerDrop = config.EnemySantaBoss_HealthLoss_AmountGiftDrop,
                .ItemValue = config.EnemySantaBoss_HealthLoss_xTimesRewardGift * config.Christmas_DropChristmasBox,
                .ItemCountAfterKill = config.EnemySantaBoss_Die_AmountGiftDrop,
                .ItemValueAfterKill = config.Christmas_DropChristmasBox,
                .Radius = config.EnemySantaBoss_RadiusBoxDropBase};
    }
    // Stuns the boss after it has lost health and dropped presents. Each loss also plans an end of the stun, and the
    // first planned end counts. So more losses do not make the stun longer, but the next one shorter. Otherwise, a
    // strong hero could stun the boss permanently.
    void OnItemsDropped() override {
        if (IsAboutToDisappear()) return;
        const double now = Time::Now();
        std::erase_if(plannedStunEnds, [now](double endTime) { return endTime <= now; });
        plannedStunEnds.push_back(now + Tuning().EnemySantaBoss_StunTimeCollideObjectSkill1);
        RunAction(PlayDazedAnimation(float(plannedStunEnds.front() - now)));
    }

private:
    void OnEscapeCountdown(int secondsUntilEscape) {
        SetRemainingTime(secondsUntilEscape, Tuning().EnemySantaBoss_ChargePowerTime);
    }

    // Returns the parameters for throwing snowballs, one after the other.
    FireParams GetSnowballParams() const {
        const GameConfig& config = Tuning();
        return {.Bullet = bulletAttackBase,
                .Origin = posAttackBase,
                .Target = GetHeroPosition(),
                .Volleys = config.EnemySantaBoss_NumberBulletAttackBase,
                .Interval = config.EnemySantaBoss_TimeBtwBulletAttackBase,
                .DamageFactor = GetSnowballDamageFactor(),
                .Speed = config.EnemySantaBoss_SpeedBulletAttackBase};
    }

    // The damage of snowballs is fixed. So this factor cancels the damage of the boss, by which it will be multiplied.
    float GetSnowballDamageFactor() const { return Tuning().EnemySantaBoss_DamageBulletAttackBase / Dmg; }

    static float GetAimDuration() { return Tuning().EnemySantaBoss_TimeWaitForDashSkill1; }
    static float GetLockDuration() { return Tuning().EnemySantaBoss_TimeReadyForDashSkill1; }

    Routine ChargeAtTarget() {
        const GameConfig& config = Tuning();
        constexpr float maxChargeDuration = 1.6f;  // seconds
        co_await Charge(
            {.Aim = {.WarningStrip = alert, .AimDuration = GetAimDuration(), .LockDuration = GetLockDuration()},
             .Duration = maxChargeDuration,
             .Speed = config.EnemySantaBoss_BurstSpeedSkill1,
             .DamageFactor = config.EnemySantaBoss_DamageDashSkill1,
             .BreaksProps = false});
        if (wasChargeStoppedByObstacle) co_await PlayDazedAnimation(config.EnemySantaBoss_StunTimeCollideObjectSkill1);
    }

    void ThrowSnowballsInFan() {
        FireParams fan = GetSnowballParams();
        fan.ShotsPerVolley = Tuning().EnemySantaBoss_NumberRaySkill3;
        fan.AngleStep = float(Tuning().EnemySantaBoss_AngleBtwBulletSkill3);
        Run(FireVolleys(fan));
    }

    Routine DropGifts() {
        const GameConfig& config = Tuning();
        for (int i = 0; i < config.EnemySantaBoss_AmountGiftRewardSkill2; i++) {
            DropGift(GetFreePositionAround(GetHeroPosition(), config.EnemySantaBoss_RadiusBoxDropBase));
            co_await Seconds(config.EnemySantaBoss_TimeBtwBoxDropSkill2);
        }
    }

    void DropGift(Point landingPosition) {
        const Point start = landingPosition + Vec{0, Tuning().EnemySantaBoss_HeightOffsetBoxDropBase};
        auto& gift = *Pool::Spawn<BoxRewardSantaClauseBox>(*boxRewardSkill2, World::GetScene());
        gift.Set(start, landingPosition, Tuning().EnemySantaBoss_SpeedBoxDropBase);
    }

    std::vector<double> plannedStunEnds;  // game times
};
COMPONENT(EnemySantaClausBoss, EventBoss);
