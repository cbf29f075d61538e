#include "battle/enemies/SkilledEnemy.h"
#include "engine/view/Puppet.h"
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
        co_await PlayAnimation("Waiting");
        TriggerBlast({.Area = objExplode, .Position = Position(), .DamageFactor = Tuning().*DamageFactor});
        constexpr const char* explosionAnimation = "Skill";
        EscapeOrExplode(explosionAnimation);
    }
};

using EnemyDog = LivingBomb<&GameConfig::PerDmgSkillEnemyDog>;
using EnemySpiderBomb = LivingBomb<&GameConfig::EnemySpiderBomb_ExplodeDmgMul>;
COMPONENT(EnemyDog, SkilledEnemy);
COMPONENT(EnemySpiderBomb, SkilledEnemy);
