#include "battle/enemies/SkilledEnemy.h"
#include "save/Tuning.h"

// An enemy that can leap onto the hero from any distance.
class EnemyWrestler : public SkilledEnemy {
public:
    const Template *alertPrb = nullptr, *effSkill3 = nullptr;
    FIELDS(alertPrb, effSkill3)

protected:
    void OnWake() override {
        const GameConfig& config = Tuning();
        Skills = {{.FirstUseDelay = config.EnemyWrestler_StartSkill1,
                   .Cooldown = config.EnemyWrestler_CooldownSkill1,
                   .Action = [this] { return LeapOntoTarget(); },
                   .CooldownStartsAfterSkill = true}};
    }
    bool IsAlignedWithTarget() const override { return IsTargetCloseOrAtSameHeight(/*closeDistance=*/2); }

private:
    Routine LeapOntoTarget() {
        return Leap({.Marker = alertPrb,
                     .Blast = effSkill3,
                     .DamageFactor = Tuning().EnemyWrestler_DmgMulSkill1,
                     .AirTime = Tuning().EnemyWrestler_DelayAfterJumpSkill1,
                     .JumpAnimation = "Skill_Start",
                     .LandAnimation = "Skill_End"});
    }
};
COMPONENT(EnemyWrestler, SkilledEnemy);
