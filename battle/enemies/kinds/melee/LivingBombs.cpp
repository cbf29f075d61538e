#include "battle/enemies/SkilledEnemy.h"
#include "engine/view/Puppet.h"
#include "save/Tuning.h"

// Does not bite: near the hero it lights its fuse and blows itself up. Nobody gets anything for that.
template <float GameConfig::*Power>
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
        co_await sa->Play("Waiting");
        TriggerBlast(objExplode, Position(), Tuning().*Power);
        EndOwnLife("Skill");
    }
};

using EnemyDog = LivingBomb<&GameConfig::PerDmgSkillEnemyDog>;
using EnemySpiderBomb = LivingBomb<&GameConfig::EnemySpiderBomb_ExplodeDmgMul>;
COMPONENT(EnemyDog, SkilledEnemy)
COMPONENT(EnemySpiderBomb, SkilledEnemy)
