#include "battle/abilities/AbstractAbility.h"
#include "battle/attacks/Blasts.h"
#include "battle/fight/Directions.h"
#include "battle/fighters/Hero.h"
#include "engine/sound/Sound.h"

namespace {
// Ability of Aurelia (hero 11): drops a row of bells that leads from the hero towards an enemy in range.
class HeroAngelAbility : public RepeatingAbility {
public:
    // In the names of the fields, a sword means a bell, and a matrix means a circle of bells.
    const Template* baseSwordAngelPrefab = nullptr;
    float baseSwordSize = 1;
    int baseSwordAngelNumber = 4;
    float baseSwordAngelRadiusLength = 6, baseSwordAngelDmgMul = 1.2f;
    float baseSwordSpawnTimeBtw = .2f, baseSwordDistanceBtw = .5f, baseSwordTimeFalling = .1f;
    int evolution1_SwordNumberIncrease = 2;
    float evolution1_RadiusLengthIncrease = 3;
    const Template* evolution3_SwordMatrixPrefab = nullptr;
    float evolution3_SwordMatrixDmgMul = 1.5f, evolution3_SwordMatrixSizeMul = .9f, evolution3_WaitForSwordMatrix = .3f;
    const Template *ultimate_SwordMatrixUltimatePrefab = nullptr, *ultimate_BigSwordAngelPrefab = nullptr;
    int ultimate_CountAttackToSpawnUltimate = 4;
    float ultimate_timeSpawnEff = 1;
    float ultimate_SwordMatrixDmgMul = 2, ultimate_SwordMatrixSize = 1.5f;
    float ultimate_BigSwordAngleDmgMul = 2, ultimate_BigSwordAngleSizeMul = 2, ultimate_TimeWaitSpawnBigSword = .6f;
    FIELDS(baseSwordAngelPrefab, baseSwordSize, baseSwordAngelNumber, baseSwordAngelRadiusLength, baseSwordAngelDmgMul,
           baseSwordSpawnTimeBtw, baseSwordDistanceBtw, baseSwordTimeFalling, evolution1_SwordNumberIncrease,
           evolution1_RadiusLengthIncrease, evolution3_SwordMatrixPrefab, evolution3_SwordMatrixDmgMul,
           evolution3_SwordMatrixSizeMul, evolution3_WaitForSwordMatrix, ultimate_SwordMatrixUltimatePrefab,
           ultimate_BigSwordAngelPrefab, ultimate_CountAttackToSpawnUltimate, ultimate_timeSpawnEff,
           ultimate_SwordMatrixDmgMul, ultimate_SwordMatrixSize, ultimate_BigSwordAngleDmgMul,
           ultimate_BigSwordAngleSizeMul, ultimate_TimeWaitSpawnBigSword)

private:
    enum Branch { More, Sooner, Matrix };

    TitanModifiers GetTitanModifiers() const override { return TitanModifiers::MakeLargerAndStronger(); }

    Routine Activate(Evolutions evolutions) override {
        RunAbilityRoutine(DropRow(evolutions));
        if (!evolutions[Ultimate]) co_return;
        countAttack++;
        if (countAttack % ultimate_CountAttackToSpawnUltimate == 0) RunAbilityRoutine(DropLargeBell());
    }

    Routine DropRow(Evolutions evolutions) {
        float radius = baseSwordAngelRadiusLength + (evolutions[More] ? evolution1_RadiusLengthIncrease : 0);
        auto targets = FindTargetsInRadius(radius);
        auto direction = targets.empty() ? GetRandomDirection()
                                         : Direction(targets[0]->Owner().WorldPosition() - GetProjectileOrigin());
        Point position = GetProjectileOrigin();
        int bellCount = baseSwordAngelNumber + (evolutions[More] ? evolution1_SwordNumberIncrease : 0);
        for (int i = 0; i < bellCount; i++) {
            if (i > 0) {
                position += direction * baseSwordDistanceBtw;
                co_await Seconds(baseSwordSpawnTimeBtw);
            }
            DropBell(*baseSwordAngelPrefab, position, baseSwordAngelDmgMul, baseSwordSize);
        }
        if (!evolutions[Matrix]) co_return;
        co_await Seconds(evolution3_WaitForSwordMatrix);
        Sound::Play("slash", Owner());
        SpawnBlast(*evolution3_SwordMatrixPrefab, position, MakeStrike(GetBaseDmg() * evolution3_SwordMatrixDmgMul),
                   evolution3_SwordMatrixSizeMul * GetSize());
    }

    Routine DropLargeBell() {
        Point position = hero->Position();
        RunAbilityRoutine(DropLargeMatrix(position));
        co_await Seconds(ultimate_TimeWaitSpawnBigSword);
        DropBell(*ultimate_BigSwordAngelPrefab, position, ultimate_BigSwordAngleDmgMul, ultimate_BigSwordAngleSizeMul);
    }

    Routine DropLargeMatrix(Point position) {
        co_await Seconds(ultimate_timeSpawnEff);
        DropBell(*ultimate_SwordMatrixUltimatePrefab, position, ultimate_SwordMatrixDmgMul, ultimate_SwordMatrixSize);
    }

    void DropBell(const Template& prefab, Point position, float damage, float size) const {
        Sound::Play("slash", Owner());
        SpawnDelayedBlast(baseSwordTimeFalling, prefab, position, MakeStrike(GetBaseDmg() * damage), size * GetSize());
    }

    int countAttack = 0;
};
COMPONENT(HeroAngelAbility)
}  // namespace
