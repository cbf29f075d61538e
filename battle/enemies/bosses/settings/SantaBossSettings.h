#pragma once
#include "battle/fight/Strike.h"
#include "engine/world/Template.h"
#include "save/Tuning.h"

// Settings of the boss of the winter event in EnemySantaClausBoss.cpp. The code uses the functions, whose names are
// clearer than those that templates and tuning values use. Times are in seconds, angles in degrees, and sizes are
// factors.
struct SantaBossSettings {
    // A snowball, a gift, and the strip that shows the direction of a charge.
    const Template *bulletAttackBase = nullptr, *boxRewardSkill2 = nullptr, *alert = nullptr;
    Object* posAttackBase = nullptr;
    FIELDS(bulletAttackBase, boxRewardSkill2, alert, posAttackBase)

    const Template* Snowball() const { return bulletAttackBase; }
    const Template* Gift() const { return boxRewardSkill2; }
    const Template* ChargeWarning() const { return alert; }
    Object* Hand() const { return posAttackBase; }

    // Snowballs
    static int SnowballCount() { return Tuning().EnemySantaBoss_NumberBulletAttackBase; }
    static float SnowballInterval() { return Tuning().EnemySantaBoss_TimeBtwBulletAttackBase; }
    static float SnowballSpeed() { return Tuning().EnemySantaBoss_SpeedBulletAttackBase; }
    static float SnowballDamage() { return Tuning().EnemySantaBoss_DamageBulletAttackBase; }

    // Charging
    static float ChargeFirstDelay() { return Tuning().EnemySantaBoss_StartSkill1; }
    static float AimDuration() { return Tuning().EnemySantaBoss_TimeWaitForDashSkill1; }
    static float LockDuration() { return Tuning().EnemySantaBoss_TimeReadyForDashSkill1; }
    // The tuning value is the time between two charges, without aiming.
    static float ChargeCooldown() { return AimDuration() + LockDuration() + Tuning().EnemySantaBoss_CooldownSkill1; }
    static float ChargeSpeed() { return Tuning().EnemySantaBoss_BurstSpeedSkill1; }
    static float ChargeDamageFactor() { return Tuning().EnemySantaBoss_DamageDashSkill1; }
    static float StunDuration() { return Tuning().EnemySantaBoss_StunTimeCollideObjectSkill1; }

    // Gifts
    static float GiftsFirstDelay() { return Tuning().EnemySantaBoss_StartSkill2; }
    static float GiftsCooldown() { return Tuning().EnemySantaBoss_CooldownSkill2; }
    static int GiftCount() { return Tuning().EnemySantaBoss_AmountGiftRewardSkill2; }
    static float GiftInterval() { return Tuning().EnemySantaBoss_TimeBtwBoxDropSkill2; }
    static float GiftStartHeight() { return Tuning().EnemySantaBoss_HeightOffsetBoxDropBase; }
    static float GiftFallSpeed() { return Tuning().EnemySantaBoss_SpeedBoxDropBase; }
    static float GiftRadius() { return Tuning().EnemySantaBoss_RadiusBoxDropBase; }

    // Snowballs in several directions
    static float FanFirstDelay() { return Tuning().EnemySantaBoss_StartSkill3; }
    static float FanCooldown() { return Tuning().EnemySantaBoss_CooldownSkill3; }
    static int FanDirectionCount() { return Tuning().EnemySantaBoss_NumberRaySkill3; }
    static float FanAngleStep() { return float(Tuning().EnemySantaBoss_AngleBtwBulletSkill3); }

    // Christmas boxes for lost health and for a kill
    static float HealthLossPerDrop() { return Tuning().EnemySantaBoss_HealthLoss_AmountHealthLossToDropGift; }
    static int DropsPerLoss() { return Tuning().EnemySantaBoss_HealthLoss_AmountGiftDrop; }
    static int BoxFactorForLoss() { return Tuning().EnemySantaBoss_HealthLoss_xTimesRewardGift; }
    static int DropsAfterKill() { return Tuning().EnemySantaBoss_Die_AmountGiftDrop; }
    static float BoxRadius() { return Tuning().EnemySantaBoss_RadiusBoxDropBase; }
    static int BoxesPerDrop() { return Tuning().Christmas_DropChristmasBox; }

    // Escape
    static int PanicDuration() { return Tuning().EnemySantaBoss_ChargePowerTime; }
};
