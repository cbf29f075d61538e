#include "battle/enemies/bosses/Boss.h"
#include "battle/enemies/bosses/settings/WerewolfBossSettings.h"
#include "engine/base/FieldsOf.h"
#include "engine/view/Puppet.h"

// A boss that summons wolves, fires slashes, and charges three times in a row. After that, it is stunned for a moment.
class EnemyWerewolfBoss : public Boss {
public:
    FIELDS_OF(settings)

protected:
    void OnWake() override {
        Skills = {
            {.FirstUseDelay = settings.SummoningFirstDelay(),
             .Cooldown = settings.SummoningCooldown(),
             .Action = [this] { return SummonWolves(); }},
            {.FirstUseDelay = settings.SlashesFirstDelay(),
             .Cooldown = settings.SlashesCooldown(),
             .Action = [this] { return FireSlashes(); }},
            {.FirstUseDelay = settings.ChargesFirstDelay(),
             .Cooldown = settings.ChargesCooldown(),
             .Action = [this] { return ChargeRepeatedly(); }},
        };
    }
    bool IsAlignedWithTarget() const override { return IsTargetCloseOrAtSameHeight(/*closeDistance=*/2); }
    bool ShouldRandomizeSpeed() const override { return false; }
    bool CanTeleport() const override { return false; }

private:
    Routine SummonWolves() {
        LoopAnimation("Skill1");
        float remainingTime = settings.SummoningDuration();
        while (remainingTime > 0) {
            co_await Seconds(settings.WolfInterval());
            SummonWolf();
            remainingTime -= settings.WolfInterval();
        }
    }

    void SummonWolf() { SummonEnemies({settings.WolfId}, /*count=*/1, settings.WolfDistanceRange()); }

    Routine FireSlashes() {
        for (int i = 0; i < settings.SlashCount(); i++) {
            FaceTarget();
            co_await PlayAttackAnimation("Skill2", [this] { FireSlash(); });
        }
    }

    void FireSlash() {
        RunParallelAction(FireVolleys({.Bullet = settings.Slash(),
                                       .Origin = settings.Claws(),
                                       .Target = GetTargetPosition(),
                                       .DamageFactor = settings.SlashDamageFactor(),
                                       .Speed = settings.SlashSpeed()}));
    }

    Routine ChargeRepeatedly() {
        for (int i = 0; i < settings.ChargeCount(); i++) co_await ChargeAtTarget();
        co_await PlayDazedAnimation(settings.StunDuration());
    }

    Routine ChargeAtTarget() {
        constexpr float maxChargeDuration = 1;  // seconds
        return Charge({.Aim = {.WarningStrip = settings.ChargeWarning(),
                               .AimDuration = settings.AimDuration(),
                               .LockDuration = settings.LockDuration(),
                               .Animation = "Skill3_Start_Loop"},
                       .Duration = maxChargeDuration,
                       .Speed = settings.ChargeSpeed(),
                       .DamageFactor = settings.ChargeDamageFactor(),
                       .RunAnimation = "Skill3",
                       .EndAnimation = "Skill3_End"});
    }

    WerewolfBossSettings settings;
};
COMPONENT(EnemyWerewolfBoss, Boss);
