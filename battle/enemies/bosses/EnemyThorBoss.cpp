#include "battle/enemies/bosses/Boss.h"
#include "battle/fight/RandomPositions.h"
#include "engine/view/Puppet.h"
#include "save/Tuning.h"

// A boss that marks positions for lightning, drops a hammer on the target's position, and follows the hero in a
// thunderstorm.
class EnemyThorBoss : public Boss {
public:
    const Template* skill1_alert = nullptr;   // after the warning, lightning strikes the marker
    const Template* skill2_alert = nullptr;   // after the warning, a hammer falls onto the marker
    Overlap* skill3_CircleThunder = nullptr;  // surrounds the boss
    FIELDS(skill1_alert, skill2_alert, skill3_CircleThunder)

    void Set() override {
        Owner().Scale = Vec{1, 1} * scale;
        Boss::Set();
    }

protected:
    void OnWake() override {
        const GameConfig& config = Tuning();
        Skills = {
            {.FirstUseDelay = config.EnemyThorBoss_Skill1_DelayStart,
             .Cooldown = config.EnemyThorBoss_Skill1_Cooldown,
             .Action = [this] { return CallLightning(); },
             .CooldownStartsAfterSkill = true},
            {.FirstUseDelay = config.EnemyThorBoss_Skill2_DelayStart,
             .Cooldown = GetHammerFallDuration() + config.EnemyThorBoss_Skill2_Cooldown,  // begins at the impact
             .Action = [this] { return ThrowHammer(); },
             .CooldownStartsAfterSkill = true},
            {.FirstUseDelay = config.EnemyThorBoss_Skill3_DelayStart,
             .Cooldown = config.EnemyThorBoss_Skill3_Cooldown,
             .Action = [this] { return FollowTargetInStorm(); },
             .CooldownStartsAfterSkill = true},
        };
    }
    void OnBossIntroEnded() override {}  // does not restart the first cooldowns after the announcement
    // The boss can attack from up to `attackDistance`, but walks on until it has reached `stopDistance`.
    bool IsAlignedWithTarget() const override { return IsTargetCloseOrAtSameHeight(attackDistance); }
    bool HasMove() const override { return !IsTargetCloseOrAtSameHeight(stopDistance) || !IsTargetInAttackRange(); }

private:
    static constexpr float attackDistance = 4, stopDistance = 3;

    Routine CallLightning() {
        const GameConfig& config = Tuning();
        co_await PlayAnimation("Skill1").WaitForEvent("attack");
        LoopAnimation("Skill1_Loop");
        for (int i = 0; i < config.EnemyThorBoss_Skill1_AmountThunderAttack; i++)
            MarkPositionForLightning(GetRandomPositionAround(Position(), config.EnemyThorBoss_Skill1_RangeThunder));
        co_await Seconds(config.EnemyThorBoss_Skill1_WaitForAttack);
    }

    // Shows a marker on the ground. After a warning time, lightning strikes this position.
    void MarkPositionForLightning(Point position) {
        const GameConfig& config = Tuning();
        TNT& marker = PlaceExplosive({.Prefab = skill1_alert,
                                      .Position = position,
                                      .DamageFactor = config.EnemyThorBoss_Skill1_DmgThunderMul,
                                      .FuseTime = config.EnemyThorBoss_Skill1_WaitForAttack,
                                      .Size = config.EnemyThorBoss_Skill1_SizeThunderMul * scale});
        RemoveWhenBossDies(marker.Owner());
    }

    static float GetHammerFallDuration() { return Tuning().EnemyThorBoss_Skill2_WaitForHammer; }

    // Throws a hammer into the air. It falls onto the target's current position, which a marker shows.
    Routine ThrowHammer() {
        const GameConfig& config = Tuning();
        co_await PlayAnimation("Skill2");
        TNT& explosiveHammer = PlaceExplosive({.Prefab = skill2_alert,
                                               .Position = GetTargetPosition(),
                                               .DamageFactor = config.EnemyThorBoss_Skill2_DmgHammerMul,
                                               .FuseTime = GetHammerFallDuration(),
                                               .Size = config.EnemyThorBoss_Skill2_SizeHammerMul * scale});
        RemoveWhenBossDies(explosiveHammer.Owner());
    }

    Routine FollowTargetInStorm() {
        const GameConfig& config = Tuning();
        co_await PlayAnimation("Skill3");
        LoopAnimation("Skill3_Loop");
        co_await FollowTargetWithDamageArea({.Area = skill3_CircleThunder,
                                             .Interval = config.EnemyThorBoss_Skill3_TimeStepDmgThunderCircle,
                                             .DamageFactor = config.EnemyThorBoss_Skill3_DmgThunderCircleMul,
                                             .Size = config.EnemyThorBoss_Skill3_SizeThunderCircleMul * scale,
                                             .Duration = config.EnemyThorBoss_Skill3_TimeSublimation,
                                             .StopDistance = RangeAttack});
    }
};
COMPONENT(EnemyThorBoss, Boss);
