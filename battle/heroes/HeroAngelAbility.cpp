#include "battle/abilities/AbstractAbility.h"
#include "battle/attacks/Blasts.h"
#include "battle/fight/Directions.h"
#include "battle/fighters/Hero.h"
#include "engine/sound/Sound.h"

namespace {
// Ability of Aurelia (hero 11, working title Angel): drops a row of bells that leads from the hero towards an enemy.
// In templates, a bell is still called a sword, and a circle of bells a matrix.
class HeroAngelAbility : public RepeatingAbility {
public:
    struct {
        const Template* Bell = nullptr;
        int BellCount = 4;
        float Range = 6;                                      // distance at which the hero finds an enemy
        float Spacing = .5f, Interval = .2f;                  // between two bells
        float DamageFactor = 1.2f, Size = 1, FallTime = .1f;  // all bells of this ability have the same `FallTime`
    } row;
    // Branch `More`
    int additionalBells = 2;
    float additionalRange = 3;
    // Effects that follow after `Delay` seconds.
    struct Bells {
        const Template* Prefab = nullptr;
        float DamageFactor = 1, Size = 1, Delay = 0;
    };
    // Branch `Circle`: a circle of bells at the end of each row.
    Bells circle{.DamageFactor = 1.5f, .Size = .9f, .Delay = .3f};
    // Ultimate: after several attacks, a large bell and a large circle fall onto the hero's position.
    int attacksPerLargeBell = 4;
    Bells largeBell{.DamageFactor = 2, .Size = 2, .Delay = .6f};
    Bells largeCircle{.DamageFactor = 2, .Size = 1.5f, .Delay = 1};
    FIELDS(StoredAs("baseSwordAngelPrefab") = row.Bell, StoredAs("baseSwordAngelNumber") = row.BellCount,
           StoredAs("baseSwordAngelRadiusLength") = row.Range, StoredAs("baseSwordDistanceBtw") = row.Spacing,
           StoredAs("baseSwordSpawnTimeBtw") = row.Interval, StoredAs("baseSwordAngelDmgMul") = row.DamageFactor,
           StoredAs("baseSwordSize") = row.Size, StoredAs("baseSwordTimeFalling") = row.FallTime,
           StoredAs("evolution1_SwordNumberIncrease") = additionalBells,
           StoredAs("evolution1_RadiusLengthIncrease") = additionalRange,
           StoredAs("evolution3_SwordMatrixPrefab") = circle.Prefab,
           StoredAs("evolution3_SwordMatrixDmgMul") = circle.DamageFactor,
           StoredAs("evolution3_SwordMatrixSizeMul") = circle.Size,
           StoredAs("evolution3_WaitForSwordMatrix") = circle.Delay,
           StoredAs("ultimate_CountAttackToSpawnUltimate") = attacksPerLargeBell,
           StoredAs("ultimate_BigSwordAngelPrefab") = largeBell.Prefab,
           StoredAs("ultimate_BigSwordAngleDmgMul") = largeBell.DamageFactor,
           StoredAs("ultimate_BigSwordAngleSizeMul") = largeBell.Size,
           StoredAs("ultimate_TimeWaitSpawnBigSword") = largeBell.Delay,
           StoredAs("ultimate_SwordMatrixUltimatePrefab") = largeCircle.Prefab,
           StoredAs("ultimate_SwordMatrixDmgMul") = largeCircle.DamageFactor,
           StoredAs("ultimate_SwordMatrixSize") = largeCircle.Size,
           StoredAs("ultimate_timeSpawnEff") = largeCircle.Delay)

private:
    enum Branch { More, Sooner, Circle };  // `Sooner` only has a shorter cooldown, which is in the ability's table

    TitanModifiers GetTitanModifiers() const override { return TitanModifiers::CreateForStrongerAttack(); }

    Routine Activate(Evolutions evolutions) override {
        RunAbilityRoutine(DropRow(evolutions));
        if (!evolutions[Ultimate]) co_return;
        ultimateAttackCount++;
        const bool isLargeBellDue = ultimateAttackCount % attacksPerLargeBell == 0;
        if (!isLargeBellDue) co_return;
        RunAbilityRoutine(DropAfterDelay(largeBell, hero->Position()));
        RunAbilityRoutine(DropAfterDelay(largeCircle, hero->Position()));
    }

    Routine DropRow(Evolutions evolutions) {
        const int bellCount = row.BellCount + (evolutions[More] ? additionalBells : 0);
        const Direction rowDirection = ChooseRowDirection(evolutions);
        Point position = GetProjectileOrigin();
        DropBell(*row.Bell, position, row.DamageFactor, row.Size);
        for (int i = 1; i < bellCount; i++) {
            position += rowDirection * row.Spacing;
            co_await Seconds(row.Interval);
            DropBell(*row.Bell, position, row.DamageFactor, row.Size);
        }
        if (evolutions[Circle]) co_await StrikeWithCircle(position);
    }

    // Returns the direction towards an enemy in range, or a random direction if there is no enemy.
    Direction ChooseRowDirection(const Evolutions& evolutions) const {
        const float range = row.Range + (evolutions[More] ? additionalRange : 0);
        const std::vector<Ref<Collider>> targets = FindTargetsInRadius(range);
        if (targets.empty()) return GetRandomDirection();
        return Direction(targets.front()->Owner().WorldPosition() - GetProjectileOrigin());
    }

    // The circle at the end of a row is already on the ground when it appears.
    Routine StrikeWithCircle(Point position) {
        co_await Seconds(circle.Delay);
        Sound::Play("slash", Owner());
        SpawnBlast(*circle.Prefab, position, MakeStrike(GetBaseDmg() * circle.DamageFactor), circle.Size * GetSize());
    }

    Routine DropAfterDelay(Bells bells, Point position) {
        co_await Seconds(bells.Delay);
        DropBell(*bells.Prefab, position, bells.DamageFactor, bells.Size);
    }

    void DropBell(const Template& prefab, Point position, float damageFactor, float size) const {
        Sound::Play("slash", Owner());
        SpawnDelayedBlast(row.FallTime, prefab, position, MakeStrike(GetBaseDmg() * damageFactor), size * GetSize());
    }

    int ultimateAttackCount = 0;
};
COMPONENT(HeroAngelAbility);
}  // namespace
