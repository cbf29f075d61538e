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
        const GameConfig& t = Tuning();
        float aimDuration = t.EnemySantaBoss_TimeWaitForDashSkill1 + t.EnemySantaBoss_TimeReadyForDashSkill1;
        Skills = {
            {.FirstDelay = t.EnemySantaBoss_StartSkill1,
             .Cooldown = aimDuration + t.EnemySantaBoss_CooldownSkill1,
             .Action = [this] { return ChargeAtTarget(); }},
            {.FirstDelay = t.EnemySantaBoss_StartSkill2,
             .Cooldown = t.EnemySantaBoss_CooldownSkill2,
             .Action = [this] { return PlayAttack("Skill2", [this] { Run(DropGifts()); }); }},
            {.FirstDelay = t.EnemySantaBoss_StartSkill3,
             .Cooldown = t.EnemySantaBoss_CooldownSkill3,
             .Action = [this] { return PlayAttack("Skill3", [this] { ThrowSnowballs(); }); }},
        };
        Listen(On::SantaBossCooldown, &EnemySantaClausBoss::OnSantaBossCooldown);
    }
    bool HasRandomSpeed() const override { return false; }

    void AttackEvent() override {
        EventBoss::AttackEvent();
        Run(Fire(GetSnowballParams(1)));
    }

    DropParams GetDropParams() const override {
        const GameConfig& t = Tuning();
        return {.Type = LootType::ChristmasBox,
                .HealthPercent = t.EnemySantaBoss_HealthLoss_AmountHealthLossToDropGift,
                .Count = t.EnemySantaBoss_HealthLoss_AmountGiftDrop,
                .Value = t.EnemySantaBoss_HealthLoss_xTimesRewardGift * t.Christmas_DropChristmasBox,
                .KillCount = t.EnemySantaBoss_Die_AmountGiftDrop,
                .KillValue = t.Christmas_DropChristmasBox,
                .Radius = t.EnemySantaBoss_RadiusBoxDropBase};
    }
    // Stuns the boss. Further drops do not extend the stun, so that a strong hero cannot stun the boss permanently.
    void OnItemsDropped() override {
        if (IsPanicking()) return;
        const double now = Time::Now();
        std::erase_if(stunEndTimes, [now](double end) { return end <= now; });
        stunEndTimes.push_back(now + Tuning().EnemySantaBoss_StunTimeCollideObjectSkill1);
        RunAction(StandDazed(float(stunEndTimes.front() - now)));
    }

private:
    void OnSantaBossCooldown(int seconds) { SetRemainingTime(seconds, Tuning().EnemySantaBoss_ChargePowerTime); }

    // Returns the parameters for throwing snowballs. The damage of snowballs does not depend on the damage of the boss.
    FireParams GetSnowballParams(int shotsPerVolley) const {
        const GameConfig& t = Tuning();
        return {.Bullet = bulletAttackBase,
                .Origin = posAttackBase,
                .Target = GetHeroPosition(),
                .ShotsPerVolley = shotsPerVolley,
                .AngleStep = float(t.EnemySantaBoss_AngleBtwBulletSkill3),
                .Volleys = t.EnemySantaBoss_NumberBulletAttackBase,
                .Interval = t.EnemySantaBoss_TimeBtwBulletAttackBase,
                .DamageFactor = t.EnemySantaBoss_DamageBulletAttackBase / Dmg,
                .Speed = t.EnemySantaBoss_SpeedBulletAttackBase};
    }

    Routine ChargeAtTarget() {
        const GameConfig& t = Tuning();
        co_await Charge({.Aim = {.Strip = alert,
                                 .AimDuration = t.EnemySantaBoss_TimeWaitForDashSkill1,
                                 .LockDuration = t.EnemySantaBoss_TimeReadyForDashSkill1},
                         .Duration = 1.6f,
                         .Speed = t.EnemySantaBoss_BurstSpeedSkill1,
                         .DamageFactor = t.EnemySantaBoss_DamageDashSkill1,
                         .BreaksProps = false});
        if (HasHitWall) co_await StandDazed(t.EnemySantaBoss_StunTimeCollideObjectSkill1);
    }

    void ThrowSnowballs() { Run(Fire(GetSnowballParams(Tuning().EnemySantaBoss_NumberRaySkill3))); }

    Routine DropGifts() {
        const GameConfig& t = Tuning();
        for (int i = 0; i < t.EnemySantaBoss_AmountGiftRewardSkill2; i++) {
            Point landingPosition = GetFreePositionAround(GetHeroPosition(), t.EnemySantaBoss_RadiusBoxDropBase);
            Point startPosition = landingPosition + Vec{0, t.EnemySantaBoss_HeightOffsetBoxDropBase};
            auto& gift = *Pool::Spawn<BoxRewardSantaClauseBox>(*boxRewardSkill2, World::GetScene());
            gift.Set(startPosition, landingPosition, t.EnemySantaBoss_SpeedBoxDropBase);
            co_await Seconds(t.EnemySantaBoss_TimeBtwBoxDropSkill2);
        }
    }

    std::vector<double> stunEndTimes;  // game times; the current stun ends at the first of them
};
COMPONENT(EnemySantaClausBoss, EventBoss)
