#include "battle/enemies/bosses/EventBoss.h"
#include "battle/enemies/bosses/shots/BoxRewardSantaClauseBox.h"
#include "battle/fight/RandomPositions.h"
#include "engine/base/Time.h"
#include "engine/view/Puppet.h"
#include "engine/world/Pool.h"
#include "framework/Events.h"
#include "save/Tuning.h"

// Pelts the hero with snowballs, runs at him until something stops him, and lets gifts fall from the sky: some of them
// tick. Each loss makes him drop presents, and his head spins.
class EnemySantaClausBoss : public EventBoss {
public:
    const Template *bulletAttackBase = nullptr, *boxRewardSkill2 = nullptr, *alert = nullptr;
    Object* posAttackBase = nullptr;
    FIELDS(bulletAttackBase, boxRewardSkill2, alert, posAttackBase)

protected:
    void OnWake() override {
        const GameConfig& t = Tuning();
        float aims = t.EnemySantaBoss_TimeWaitForDashSkill1 + t.EnemySantaBoss_TimeReadyForDashSkill1;
        Skills = {
            {.FirstDelay = t.EnemySantaBoss_StartSkill1,
             .Cooldown = aims + t.EnemySantaBoss_CooldownSkill1,
             .Action = [this] { return Rush(); }},
            {.FirstDelay = t.EnemySantaBoss_StartSkill2,
             .Cooldown = t.EnemySantaBoss_CooldownSkill2,
             .Action = [this] { return PlayAttack("Skill2", [this] { Run(RainGifts()); }); }},
            {.FirstDelay = t.EnemySantaBoss_StartSkill3,
             .Cooldown = t.EnemySantaBoss_CooldownSkill3,
             .Action = [this] { return PlayAttack("Skill3", [this] { Pelt(); }); }},
        };
        Listen(On::SantaBossCooldown, &EnemySantaClausBoss::OnSantaBossCooldown);
    }
    bool HasRandomSpeed() const override { return false; }

    void AttackEvent() override {
        EventBoss::AttackEvent();
        Run(Fire(Snowballs(1)));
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
    // Each loss dazes him, and the first daze to end frees him: else whoever is strong would never let him act.
    void OnItemsDropped() override {
        if (IsPanicking()) return;
        const double now = Time::Now();
        std::erase_if(dazes, [now](double end) { return end <= now; });
        dazes.push_back(now + Tuning().EnemySantaBoss_StunTimeCollideObjectSkill1);
        RunAction(StandDazed(float(dazes.front() - now)));
    }

private:
    void OnSantaBossCooldown(int seconds) { SetRemainingTime(seconds, Tuning().EnemySantaBoss_ChargePowerTime); }

    // However strong he is, a snowball is only a snowball.
    FireParams Snowballs(int beside) const {
        const GameConfig& t = Tuning();
        return {.Bullet = bulletAttackBase,
                .Origin = posAttackBase,
                .Target = GetHeroPosition(),
                .ShotsPerVolley = beside,
                .AngleStep = float(t.EnemySantaBoss_AngleBtwBulletSkill3),
                .Volleys = t.EnemySantaBoss_NumberBulletAttackBase,
                .Interval = t.EnemySantaBoss_TimeBtwBulletAttackBase,
                .DamageFactor = t.EnemySantaBoss_DamageBulletAttackBase / Dmg,
                .Speed = t.EnemySantaBoss_SpeedBulletAttackBase};
    }

    Routine Rush() {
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

    void Pelt() { Run(Fire(Snowballs(Tuning().EnemySantaBoss_NumberRaySkill3))); }

    Routine RainGifts() {
        const GameConfig& t = Tuning();
        for (int i = 0; i < t.EnemySantaBoss_AmountGiftRewardSkill2; i++) {
            Point there = GetFreePositionAround(GetHeroPosition(), t.EnemySantaBoss_RadiusBoxDropBase);
            Point above = there + Vec{0, t.EnemySantaBoss_HeightOffsetBoxDropBase};
            auto& gift = *Pool::Spawn<BoxRewardSantaClauseBox>(*boxRewardSkill2, World::GetScene());
            gift.Set(above, there, t.EnemySantaBoss_SpeedBoxDropBase);
            co_await Seconds(t.EnemySantaBoss_TimeBtwBoxDropSkill2);
        }
    }

    std::vector<double> dazes;  // when those of the last losses end
};
COMPONENT(EnemySantaClausBoss, EventBoss)
