#include "battle/enemies/bosses/Boss.h"
#include "battle/enemies/bosses/settings/ThorBossSettings.h"
#include "battle/fight/RandomPositions.h"
#include "engine/base/FieldsOf.h"
#include "engine/view/Puppet.h"

// A boss that marks positions for lightning, drops a hammer on the target's position, and follows the hero in a
// thunderstorm.
class EnemyThorBoss : public Boss {
public:
    FIELDS_OF(settings)

    void StartNewLife() override {
        Owner().Scale = Vec{1, 1} * scale;
        Boss::StartNewLife();
    }

protected:
    void OnWake() override {
        Skills = {
            {.FirstUseDelay = settings.LightningFirstDelay(),
             .Cooldown = settings.LightningCooldown(),
             .Action = [this] { return CallLightning(); },
             .CooldownStartsAfterSkill = true},
            {.FirstUseDelay = settings.HammerFirstDelay(),
             .Cooldown = settings.HammerCooldown(),
             .Action = [this] { return ThrowHammer(); },
             .CooldownStartsAfterSkill = true},
            {.FirstUseDelay = settings.StormFirstDelay(),
             .Cooldown = settings.StormCooldown(),
             .Action = [this] { return FollowTargetInStorm(); },
             .CooldownStartsAfterSkill = true},
        };
    }
    void OnBossIntroEnded() override {}  // does not restart the first cooldowns after the announcement
    // The boss can attack from up to `attackDistance`, but walks on until it has reached `stopDistance`. At the same
    // height as its target, it can attack from any distance up to `RangeAttack`, which is in the table of enemies.
    bool IsAlignedWithTarget() const override { return IsTargetCloseOrAtSameHeight(attackDistance); }
    bool HasMove() const override {
        const bool canStopHere = IsTargetCloseOrAtSameHeight(stopDistance) && IsTargetInAttackRange();
        return !canStopHere;
    }

private:
    static constexpr float attackDistance = 4, stopDistance = 3;

    Routine CallLightning() {
        co_await PlayAnimation("Skill1").WaitForEvent("attack");
        LoopAnimation("Skill1_Loop");
        for (int i = 0; i < settings.LightningCount(); i++)
            MarkPositionForLightning(GetRandomPositionAround(Position(), settings.LightningDistanceRange()));
        co_await Seconds(settings.LightningWarningDuration());
    }

    // Shows a marker on the ground. After a warning time, lightning strikes this position.
    void MarkPositionForLightning(Point position) {
        TNT& marker = PlaceExplosive({.Prefab = settings.LightningMarker(),
                                      .Position = position,
                                      .DamageFactor = settings.LightningDamageFactor(),
                                      .FuseTime = settings.LightningWarningDuration(),
                                      .Size = settings.LightningSize() * scale});
        RemoveWhenBossDies(marker.Owner());
    }

    // Throws a hammer into the air. It falls onto the target's current position, which a marker shows.
    Routine ThrowHammer() {
        co_await PlayAnimation("Skill2");
        TNT& explosiveHammer = PlaceExplosive({.Prefab = settings.HammerMarker(),
                                               .Position = GetTargetPosition(),
                                               .DamageFactor = settings.HammerDamageFactor(),
                                               .FuseTime = settings.HammerFallDuration(),
                                               .Size = settings.HammerSize() * scale});
        RemoveWhenBossDiesUnlessFalling(explosiveHammer);
    }

    Routine FollowTargetInStorm() {
        co_await PlayAnimation("Skill3");
        LoopAnimation("Skill3_Loop");
        co_await FollowTargetWithDamageArea({.Area = settings.Storm(),
                                             .Interval = settings.StormStrikeInterval(),
                                             .DamageFactor = settings.StormDamageFactor(),
                                             .Size = settings.StormSize() * scale,
                                             .Duration = settings.StormDuration(),
                                             .StopDistance = RangeAttack});
    }

    ThorBossSettings settings;
};
COMPONENT(EnemyThorBoss, Boss);
