#include "battle/abilities/AbstractAbility.h"
#include "battle/attacks/Blasts.h"
#include "battle/fight/Directions.h"
#include "battle/fighters/Hero.h"
#include "engine/sound/Sound.h"

namespace {
// Ability of Aurelia (hero 11, working title Angel): drops a row of bells that leads from the hero towards an enemy.
class HeroAngelAbility : public RepeatingAbility {
public:
    // The names of these fields call a bell `Sword`, and a circle of bells `SwordMatrix`.
    // The row of bells, which every attack drops.
    const Template* baseSwordAngelPrefab = nullptr;
    float baseSwordSize = 1;
    int baseSwordAngelNumber = 4;
    float baseSwordAngelRadiusLength = 6, baseSwordAngelDmgMul = 1.2f;
    float baseSwordSpawnTimeBtw = .2f, baseSwordDistanceBtw = .5f, baseSwordTimeFalling = .1f;
    // Evolution `More`: additional bells, and a longer range.
    int evolution1_SwordNumberIncrease = 2;
    float evolution1_RadiusLengthIncrease = 3;
    // Evolution `Circle`: a circle of bells at the end of each row.
    const Template* evolution3_SwordMatrixPrefab = nullptr;
    float evolution3_SwordMatrixDmgMul = 1.5f, evolution3_SwordMatrixSizeMul = .9f, evolution3_WaitForSwordMatrix = .3f;
    // Ultimate: after several attacks, a large bell and a large circle fall onto the hero's position.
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
    enum Branch { More, Sooner, Circle };  // `Sooner` only has a shorter cooldown, which is in the ability's table

    TitanModifiers GetTitanModifiers() const override { return TitanModifiers::CreateForStrongerAttack(); }

    Routine Activate(Evolutions evolutions) override {
        RunAbilityRoutine(DropRow(evolutions));
        if (evolutions[Ultimate]) {
            countAttack++;
            const bool isLargeBellDue = countAttack % ultimate_CountAttackToSpawnUltimate == 0;
            if (isLargeBellDue) RunAbilityRoutine(DropLargeBell());
        }
        co_return;
    }

    Routine DropRow(Evolutions evolutions) {
        const int bellCount = baseSwordAngelNumber + (evolutions[More] ? evolution1_SwordNumberIncrease : 0);
        const Direction rowDirection = ChooseRowDirection(evolutions);
        Point position = GetProjectileOrigin();
        for (int bellIndex = 0; bellIndex < bellCount; bellIndex++) {
            if (bellIndex > 0) {
                position += rowDirection * baseSwordDistanceBtw;
                co_await Seconds(baseSwordSpawnTimeBtw);
            }
            DropBell(*baseSwordAngelPrefab, position, baseSwordAngelDmgMul, baseSwordSize);
        }
        if (evolutions[Circle]) co_await DropCircleOfBells(position);
    }

    // Returns the direction towards an enemy in range, or a random direction if there is no enemy.
    Direction ChooseRowDirection(const Evolutions& evolutions) const {
        float range = baseSwordAngelRadiusLength + (evolutions[More] ? evolution1_RadiusLengthIncrease : 0);
        std::vector<Ref<Collider>> targets = FindTargetsInRadius(range);
        if (targets.empty()) return GetRandomDirection();
        return Direction(targets.front()->Owner().WorldPosition() - GetProjectileOrigin());
    }

    Routine DropCircleOfBells(Point position) {
        co_await Seconds(evolution3_WaitForSwordMatrix);
        Strike strike = MakeStrike(GetBaseDmg() * evolution3_SwordMatrixDmgMul);
        Sound::Play("slash", Owner());
        SpawnBlast(*evolution3_SwordMatrixPrefab, position, strike, evolution3_SwordMatrixSizeMul * GetSize());
    }

    Routine DropLargeBell() {
        Point position = hero->Position();
        RunAbilityRoutine(DropLargeCircleOfBells(position));
        co_await Seconds(ultimate_TimeWaitSpawnBigSword);
        DropBell(*ultimate_BigSwordAngelPrefab, position, ultimate_BigSwordAngleDmgMul, ultimate_BigSwordAngleSizeMul);
    }

    Routine DropLargeCircleOfBells(Point position) {
        co_await Seconds(ultimate_timeSpawnEff);
        DropBell(*ultimate_SwordMatrixUltimatePrefab, position, ultimate_SwordMatrixDmgMul, ultimate_SwordMatrixSize);
    }

    void DropBell(const Template& prefab, Point position, float damageFactor, float sizeFactor) const {
        Strike strike = MakeStrike(GetBaseDmg() * damageFactor);
        Sound::Play("slash", Owner());
        SpawnDelayedBlast(baseSwordTimeFalling, prefab, position, strike, sizeFactor * GetSize());
    }

    int countAttack = 0;  // attacks with the ultimate
};
COMPONENT(HeroAngelAbility);
}  // namespace
