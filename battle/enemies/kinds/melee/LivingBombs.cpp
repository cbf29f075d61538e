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
        Skills = {{.Wanted = [this] { return CanAttack(); }, .Do = [this] { return BlowUp(); }}};
    }

private:
    Routine BlowUp() {
        co_await sa->Play("Waiting");
        Blast(objExplode, Position(), Tuning().*Power);
        EndItself("Skill");
    }
};

using EnemyDog = LivingBomb<&GameConfig::PerDmgSkillEnemyDog>;
using EnemySpiderBomb = LivingBomb<&GameConfig::EnemySpiderBomb_ExplodeDmgMul>;
COMPONENT(EnemyDog, SkilledEnemy)
COMPONENT(EnemySpiderBomb, SkilledEnemy)
