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
        const GameConfig& t = Tuning();
        Skills = {
            {.FirstDelay = t.EnemyThorBoss_Skill1_DelayStart,
             .Cooldown = t.EnemyThorBoss_Skill1_Cooldown,
             .Action = [this] { return CallLightning(); },
             .CooldownStartsAtEnd = true},
            {.FirstDelay = t.EnemyThorBoss_Skill2_DelayStart,
             .Cooldown = t.EnemyThorBoss_Skill2_WaitForHammer + t.EnemyThorBoss_Skill2_Cooldown,
             .Action = [this] { return DropHammer(); },
             .CooldownStartsAtEnd = true},
            {.FirstDelay = t.EnemyThorBoss_Skill3_DelayStart,
             .Cooldown = t.EnemyThorBoss_Skill3_Cooldown,
             .Action = [this] { return FollowTargetInStorm(); },
             .CooldownStartsAtEnd = true},
        };
    }
    void OnAnnouncementEnded() override {}  // the first cooldowns already run during the announcement
    // The boss can attack from a slightly greater distance than the distance at which it stops walking.
    bool IsAlignedWithTarget() const override { return IsNearTarget(4); }
    bool HasMove() const override { return !IsNearTarget(3) || !IsInRange(); }

private:
    Routine CallLightning() {
        const GameConfig& t = Tuning();
        co_await sa->Play("Skill1").WaitForEvent("attack");
        sa->Play("Skill1_Loop", true);
        for (int i = 0; i < t.EnemyThorBoss_Skill1_AmountThunderAttack; i++) {
            TNT& bolt = PlaceBomb({.Bomb = skill1_alert,
                                   .Position = GetRandomPositionAround(Position(), t.EnemyThorBoss_Skill1_RangeThunder),
                                   .DamageFactor = t.EnemyThorBoss_Skill1_DmgThunderMul,
                                   .FuseTime = t.EnemyThorBoss_Skill1_WaitForAttack,
                                   .Size = t.EnemyThorBoss_Skill1_SizeThunderMul * scale});
            RemoveOnDeath(bolt.Owner());
        }
        co_await Seconds(t.EnemyThorBoss_Skill1_WaitForAttack);
    }

    Routine DropHammer() {
        const GameConfig& t = Tuning();
        co_await sa->Play("Skill2");
        TNT& hammer = PlaceBomb({.Bomb = skill2_alert,
                                 .Position = GetTargetPosition(),
                                 .DamageFactor = t.EnemyThorBoss_Skill2_DmgHammerMul,
                                 .FuseTime = t.EnemyThorBoss_Skill2_WaitForHammer,
                                 .Size = t.EnemyThorBoss_Skill2_SizeHammerMul * scale});
        RemoveOnDeath(hammer.Owner());
    }

    Routine FollowTargetInStorm() {
        const GameConfig& t = Tuning();
        co_await sa->Play("Skill3");
        sa->Play("Skill3_Loop", true);
        co_await RunAura({.Area = skill3_CircleThunder,
                          .Interval = t.EnemyThorBoss_Skill3_TimeStepDmgThunderCircle,
                          .DamageFactor = t.EnemyThorBoss_Skill3_DmgThunderCircleMul,
                          .Size = t.EnemyThorBoss_Skill3_SizeThunderCircleMul * scale,
                          .Duration = t.EnemyThorBoss_Skill3_TimeSublimation,
                          .FollowDistance = RangeAttack});
    }
};
COMPONENT(EnemyThorBoss, Boss)
