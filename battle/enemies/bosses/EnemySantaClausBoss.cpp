#include "battle/enemies/bosses/EventBoss.h"
#include "battle/enemies/bosses/shots/BoxRewardSantaClauseBox.h"
#include "battle/fight/RandomPositions.h"
#include "engine/base/Time.h"
#include "engine/view/Puppet.h"
#include "engine/world/Pool.h"
#include "framework/Events.h"
#include "save/Tuning.h"

// A boss that throws snowballs, charges at the hero, and drops gifts from the sky, some of which contain bombs. When it
// loses health, it drops presents and is stunned for a moment.
class EnemySantaClausBoss : public EventBoss {
public:
    const Template *bulletAttackBase = nullptr, *boxRewardSkill2 = nullptr, *alert = nullptr;
    Object* posAttackBase = nullptr;
    FIELDS(bulletAttackBase, boxRewardSkill2, alert, posAttackBase)

protected:
    void OnWake() override {
        const GameConfig& config = Tuning();
        const float aimDuration =
            config.EnemySantaBoss_TimeWaitForDashSkill1 + config.EnemySantaBoss_TimeReadyForDashSkill1;
        const float cooldownAfterAiming = config.EnemySantaBoss_CooldownSkill1;
        Skills = {
            {.FirstDelay = config.EnemySantaBoss_StartSkill1,
             .Cooldown = aimDuration + cooldownAfterAiming,
             .Action = [this] { return ChargeAtTarget(); }},
            {.FirstDelay = config.EnemySantaBoss_StartSkill2,
             .Cooldown = config.EnemySantaBoss_CooldownSkill2,
             .Animation = "Skill2",
             .OnStrike = [this] { Run(DropGifts()); }},
            {.FirstDelay = config.EnemySantaBoss_StartSkill3,
             .Cooldown = config.EnemySantaBoss_CooldownSkill3,
             .Animation = "Skill3",
             .OnStrike = [this] { ThrowSnowballsInFan(); }},
        };
        Listen(On::SantaBossCooldown, &EnemySantaClausBoss::OnRemainingTimeChanged);
    }
    bool ShouldRandomizeSpeed() const override { return false; }

    void AttackEvent() override {
        constexpr int snowballsPerVolley = 1;
        EventBoss::AttackEvent();
        Run(FireVolleys(GetSnowballParams(snowballsPerVolley)));
    }

    DropParams GetDropParams() const override {
        const GameConfig& config = Tuning();
        return {.Type = LootType::ChristmasBox,
                .LostHealthPercent = config.EnemySantaBoss_HealthLoss_AmountHealthLossToDropGift,
                .ItemCount = config.EnemySantaBoss_HealthLoss_AmountGiftDrop,
                .ItemValue = config.EnemySantaBoss_HealthLoss_xTimesRewardGift * config.Christmas_DropChristmasBox,
                .ItemCountAfterKill = config.EnemySantaBoss_Die_AmountGiftDrop,
                .ItemValueAfterKill = config.Christmas_DropChristmasBox,
                .Radius = config.EnemySantaBoss_RadiusBoxDropBase};
    }
    // Stuns the boss after it has lost health and dropped presents. If this happens again during the stun, the stun
    // does not get longer. Otherwise, a strong hero could stun the boss permanently.
    void OnItemsDropped() override {
        if (IsPanicking()) return;
        const double now = Time::Now();
        std::erase_if(stunEndTimes, [now](double endTime) { return endTime <= now; });
        stunEndTimes.push_back(now + Tuning().EnemySantaBoss_StunTimeCollideObjectSkill1);
        const double currentStunEndTime = stunEndTimes.front();
        RunAction(PlayDazedAnimation(float(currentStunEndTime - now)));
    }

private:
    void OnRemainingTimeChanged(int secondsUntilEscape) {
        SetRemainingTime(secondsUntilEscape, Tuning().EnemySantaBoss_ChargePowerTime);
    }

    // Returns the parameters for throwing snowballs. The damage of snowballs does not depend on the damage of the boss.
    FireParams GetSnowballParams(int shotsPerVolley) const {
        const GameConfig& config = Tuning();
        const float snowballDamage = config.EnemySantaBoss_DamageBulletAttackBase;
        const float bossDamage = Dmg;
        const auto angleBetweenShots = float(config.EnemySantaBoss_AngleBtwBulletSkill3);
        return {.Bullet = bulletAttackBase,
                .Origin = posAttackBase,
                .Target = GetHeroPosition(),
                .ShotsPerVolley = shotsPerVolley,
                .AngleStep = angleBetweenShots,
                .Volleys = config.EnemySantaBoss_NumberBulletAttackBase,
                .Interval = config.EnemySantaBoss_TimeBtwBulletAttackBase,
                .DamageFactor = snowballDamage / bossDamage,
                .Speed = config.EnemySantaBoss_SpeedBulletAttackBase};
    }

    Routine ChargeAtTarget() {
        const GameConfig& config = Tuning();
        constexpr float maxChargeDuration = 1.6f;  // seconds
        co_await Charge({.Aim = {.WarningStrip = alert,
                                 .AimDuration = config.EnemySantaBoss_TimeWaitForDashSkill1,
                                 .LockDuration = config.EnemySantaBoss_TimeReadyForDashSkill1},
                         .Duration = maxChargeDuration,
                         .Speed = config.EnemySantaBoss_BurstSpeedSkill1,
                         .DamageFactor = config.EnemySantaBoss_DamageDashSkill1,
                         .BreaksProps = false});
        if (hasHitObstacle) co_await PlayDazedAnimation(config.EnemySantaBoss_StunTimeCollideObjectSkill1);
    }

    void ThrowSnowballsInFan() {
        const int snowballsPerVolley = Tuning().EnemySantaBoss_NumberRaySkill3;
        Run(FireVolleys(GetSnowballParams(snowballsPerVolley)));
    }

    Routine DropGifts() {
        const GameConfig& config = Tuning();
        for (int i = 0; i < config.EnemySantaBoss_AmountGiftRewardSkill2; i++) {
            DropGift(GetFreePositionAround(GetHeroPosition(), config.EnemySantaBoss_RadiusBoxDropBase));
            co_await Seconds(config.EnemySantaBoss_TimeBtwBoxDropSkill2);
        }
    }

    void DropGift(Point landingPosition) {
        const float height = Tuning().EnemySantaBoss_HeightOffsetBoxDropBase;
        const float fallSpeed = Tuning().EnemySantaBoss_SpeedBoxDropBase;
        auto& gift = *Pool::Spawn<BoxRewardSantaClauseBox>(*boxRewardSkill2, World::GetScene());
        gift.Set(landingPosition + Vec{0, height}, landingPosition, fallSpeed);
    }

    std::vector<double> stunEndTimes;  // game times; the current stun ends at the first of them
};
COMPONENT(EnemySantaClausBoss, EventBoss);
