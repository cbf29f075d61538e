#include "battle/enemies/bosses/Boss.h"
#include "battle/fight/Places.h"
#include "engine/view/Puppet.h"
#include "save/Tuning.h"

// Calls lightning onto marked places, drops a hammer onto where the hero was, and walks after him inside a storm.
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
            {.First = t.EnemyThorBoss_Skill1_DelayStart,
             .Cooldown = t.EnemyThorBoss_Skill1_Cooldown,
             .Do = [this] { return CallLightning(); },
             .RestsAfter = true},
            {.First = t.EnemyThorBoss_Skill2_DelayStart,
             .Cooldown = t.EnemyThorBoss_Skill2_WaitForHammer + t.EnemyThorBoss_Skill2_Cooldown,
             .Do = [this] { return DropHammer(); },
             .RestsAfter = true},
            {.First = t.EnemyThorBoss_Skill3_DelayStart,
             .Cooldown = t.EnemyThorBoss_Skill3_Cooldown,
             .Do = [this] { return Storm(); },
             .RestsAfter = true},
        };
    }
    void OnAnnounced() override {}  // his first skills have drawn nearer meanwhile
    // He strikes from a little farther than he cares to stop.
    bool IsLinedUp() const override { return IsBeside(4); }
    bool HasMove() const override { return !IsBeside(3) || !IsInRange(); }

private:
    Routine CallLightning() {
        const GameConfig& t = Tuning();
        co_await sa->Play("Skill1").WaitForEvent("attack");
        sa->Play("Skill1_Loop", true);
        for (int i = 0; i < t.EnemyThorBoss_Skill1_AmountThunderAttack; i++) {
            TNT& bolt = Lay({.What = skill1_alert,
                             .Where = AnyPlaceAround(Position(), t.EnemyThorBoss_Skill1_RangeThunder),
                             .Power = t.EnemyThorBoss_Skill1_DmgThunderMul,
                             .Fuse = t.EnemyThorBoss_Skill1_WaitForAttack,
                             .Size = t.EnemyThorBoss_Skill1_SizeThunderMul * scale});
            KeepMark(bolt.Owner());
        }
        co_await Seconds(t.EnemyThorBoss_Skill1_WaitForAttack);
    }

    Routine DropHammer() {
        const GameConfig& t = Tuning();
        co_await sa->Play("Skill2");
        TNT& hammer = Lay({.What = skill2_alert,
                           .Where = Target(),
                           .Power = t.EnemyThorBoss_Skill2_DmgHammerMul,
                           .Fuse = t.EnemyThorBoss_Skill2_WaitForHammer,
                           .Size = t.EnemyThorBoss_Skill2_SizeHammerMul * scale});
        KeepMark(hammer.Owner());
    }

    Routine Storm() {
        const GameConfig& t = Tuning();
        co_await sa->Play("Skill3");
        sa->Play("Skill3_Loop", true);
        co_await Surround({.Where = skill3_CircleThunder,
                           .Every = t.EnemyThorBoss_Skill3_TimeStepDmgThunderCircle,
                           .Power = t.EnemyThorBoss_Skill3_DmgThunderCircleMul,
                           .Size = t.EnemyThorBoss_Skill3_SizeThunderCircleMul * scale,
                           .Lasts = t.EnemyThorBoss_Skill3_TimeSublimation,
                           .Follows = RangeAttack});
    }
};
COMPONENT(EnemyThorBoss, Boss)
