#include "battle/enemies/bosses/Boss.h"
#include "battle/fight/Places.h"
#include "engine/view/Puppet.h"
#include "engine/world/Pool.h"
#include "save/Tuning.h"

// Calls lightning onto marked places, drops a hammer onto where the hero was, and walks after him inside a storm.
class EnemyThorBoss : public Boss {
public:
    const Template *skill1_alert = nullptr, *skill2_alert = nullptr;
    Overlap* skill3_CircleThunder = nullptr;
    FIELDS(skill1_alert, skill2_alert, skill3_CircleThunder)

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

private:
    // Without him no lightning comes.
    Routine CallLightning() {
        const GameConfig& t = Tuning();
        co_await sa->Play("Skill1").Until("attack");
        sa->Play("Skill1_Loop", true);
        std::vector<Hold> marks;
        for (int i = 0; i < t.EnemyThorBoss_Skill1_AmountThunderAttack; i++)
            marks.push_back(Pool::Lend(Lay({.What = skill1_alert,
                                            .Where = FreePlaceAround(Position(), t.EnemyThorBoss_Skill1_RangeThunder),
                                            .Power = t.EnemyThorBoss_Skill1_DmgThunderMul,
                                            .Fuse = t.EnemyThorBoss_Skill1_WaitForAttack,
                                            .Size = t.EnemyThorBoss_Skill1_SizeThunderMul})
                                           .Owner()));
        co_await Seconds(t.EnemyThorBoss_Skill1_WaitForAttack + .1f);
    }

    Routine DropHammer() {
        const GameConfig& t = Tuning();
        co_await sa->Play("Skill2");
        Lay({.What = skill2_alert,
             .Where = Target(),
             .Power = t.EnemyThorBoss_Skill2_DmgHammerMul,
             .Fuse = t.EnemyThorBoss_Skill2_WaitForHammer,
             .Size = t.EnemyThorBoss_Skill2_SizeHammerMul});
    }

    Routine Storm() {
        const GameConfig& t = Tuning();
        co_await sa->Play("Skill3");
        sa->Play("Skill3_Loop", true);
        co_await Surround({.Where = skill3_CircleThunder,
                           .Every = t.EnemyThorBoss_Skill3_TimeStepDmgThunderCircle,
                           .Power = t.EnemyThorBoss_Skill3_DmgThunderCircleMul,
                           .Lasts = t.EnemyThorBoss_Skill3_TimeSublimation,
                           .Follows = RangeAttack});
    }
};
COMPONENT(EnemyThorBoss, Boss)
