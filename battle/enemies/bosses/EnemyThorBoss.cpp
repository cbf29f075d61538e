#include "battle/enemies/bosses/Boss.h"
#include "battle/fight/RandomPositions.h"
#include "engine/view/Puppet.h"
#include "save/Tuning.h"

// A boss that marks positions for lightning, drops a hammer on the target's position, and follows the hero in a
// thunderstorm.
class EnemyThorBoss : public Boss {
public:
    const Template *skill1_alert = nullptr, *skill2_alert = nullptr;
    Overlap* skill3_CircleThunder = nullptr;
    FIELDS(skill1_alert, skill2_alert, skill3_CircleThunder)

    void Set() override {
        Owner().Scale = Vec{1, 1} * scale;
        Boss::Set();
    }

protected:
    void OnWake() override {
        const GameConfig& config = Tuning();
        const float hammerFallDuration = config.EnemyThorBoss_Skill2_WaitForHammer;
        const float cooldownAfterImpact = config.EnemyThorBoss_Skill2_Cooldown;
        Skills = {
            {.FirstDelay = config.EnemyThorBoss_Skill1_DelayStart,
             .Cooldown = config.EnemyThorBoss_Skill1_Cooldown,
             .Action = [this] { return CallLightning(); },
             .CooldownStartsAtEnd = true},
            {.FirstDelay = config.EnemyThorBoss_Skill2_DelayStart,
             .Cooldown = hammerFallDuration + cooldownAfterImpact,
             .Action = [this] { return DropHammer(); },
             .CooldownStartsAtEnd = true},
            {.FirstDelay = config.EnemyThorBoss_Skill3_DelayStart,
             .Cooldown = config.EnemyThorBoss_Skill3_Cooldown,
             .Action = [this] { return FollowTargetInStorm(); },
             .CooldownStartsAtEnd = true},
        };
    }
    void OnBossIntroEnded() override {}  // does not restart the first cooldowns after the announcement
    // The boss can attack from a slightly greater distance than it keeps while walking.
    bool IsAlignedWithTarget() const override { return IsTargetCloseOrLevel(4); }
    bool HasMove() const override { return !IsTargetCloseOrLevel(3) || !IsTargetInAttackRange(); }

private:
    Routine CallLightning() {
        const GameConfig& config = Tuning();
        co_await PlayAnimation("Skill1").WaitForEvent("attack");
        LoopAnimation("Skill1_Loop");
        const int lightningCount = config.EnemyThorBoss_Skill1_AmountThunderAttack;
        for (int i = 0; i < lightningCount; i++)
            MarkPositionForLightning(GetRandomPositionAround(Position(), config.EnemyThorBoss_Skill1_RangeThunder));
        co_await Seconds(config.EnemyThorBoss_Skill1_WaitForAttack);
    }

    // Places a marker, which is a bomb that explodes when the lightning strikes.
    void MarkPositionForLightning(Point position) {
        const GameConfig& config = Tuning();
        TNT& marker = PlaceBomb({.Bomb = skill1_alert,
                                 .Position = position,
                                 .DamageFactor = config.EnemyThorBoss_Skill1_DmgThunderMul,
                                 .FuseTime = config.EnemyThorBoss_Skill1_WaitForAttack,
                                 .Size = config.EnemyThorBoss_Skill1_SizeThunderMul * scale});
        ReleaseOnDeath(marker.Owner());
    }

    // Drops a hammer onto the target's position. The hammer is a part of the marker, which is a bomb that explodes when
    // the hammer lands.
    Routine DropHammer() {
        const GameConfig& config = Tuning();
        co_await PlayAnimation("Skill2");
        TNT& markerWithHammer = PlaceBomb({.Bomb = skill2_alert,
                                           .Position = GetTargetPosition(),
                                           .DamageFactor = config.EnemyThorBoss_Skill2_DmgHammerMul,
                                           .FuseTime = config.EnemyThorBoss_Skill2_WaitForHammer,
                                           .Size = config.EnemyThorBoss_Skill2_SizeHammerMul * scale});
        ReleaseOnDeath(markerWithHammer.Owner());
    }

    Routine FollowTargetInStorm() {
        const GameConfig& config = Tuning();
        co_await PlayAnimation("Skill3");
        LoopAnimation("Skill3_Loop");
        const float stormDuration = config.EnemyThorBoss_Skill3_TimeSublimation;
        co_await FollowTargetWithAura({.Area = skill3_CircleThunder,
                                       .Interval = config.EnemyThorBoss_Skill3_TimeStepDmgThunderCircle,
                                       .DamageFactor = config.EnemyThorBoss_Skill3_DmgThunderCircleMul,
                                       .Size = config.EnemyThorBoss_Skill3_SizeThunderCircleMul * scale,
                                       .Duration = stormDuration,
                                       .StopDistance = RangeAttack});
    }
};
COMPONENT(EnemyThorBoss, Boss);
