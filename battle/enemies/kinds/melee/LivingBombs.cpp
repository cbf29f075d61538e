#include "battle/enemies/DangerSign.h"
#include "battle/enemies/SkilledEnemy.h"
#include "battle/enemies/Warning.h"
#include "battle/fight/Flight.h"
#include "engine/view/Puppet.h"
#include "engine/world/Pool.h"
#include "save/Tuning.h"

// An enemy that blows itself up close to the hero instead of biting. This does not count as a kill.
template <float GameConfig::*DamageFactor>
class LivingBomb : public SkilledEnemy {
public:
    const Template* objExplode = nullptr;
    FIELDS(objExplode)

protected:
    void OnWake() override {
        Skills = {{.Condition = [this] { return CanAttack(); }, .Action = [this] { return BlowUp(); }}};
    }

private:
    Routine BlowUp() {
        constexpr const char* fuseAnimation = "Waiting";
        const float fuseTime = GetFigure()->puppet->FindAnimation(fuseAnimation)->Length;
        ScopedHold dangerSign = ShowDangerSign(*this);
        Object& marker = Warning::MarkBlast(*objExplode, Position(), /*size=*/1, fuseTime);
        ScopedHold markerHold = Pool::KeepSpawned(marker);
        FollowObject(marker, Owner());
        co_await PlayAnimation(fuseAnimation);
        TriggerBlast({.Area = objExplode, .Position = Position(), .DamageFactor = Tuning().*DamageFactor});
        constexpr const char* explosionAnimation = "Skill";
        EscapeOrExplode(explosionAnimation);
    }
};

using EnemyDog = LivingBomb<&GameConfig::PerDmgSkillEnemyDog>;
using EnemySpiderBomb = LivingBomb<&GameConfig::EnemySpiderBomb_ExplodeDmgMul>;
COMPONENT(EnemyDog, SkilledEnemy);
COMPONENT(EnemySpiderBomb, SkilledEnemy);
