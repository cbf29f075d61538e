#include "battle/abilities/AbstractAbility.h"
#include "battle/attacks/Blasts.h"
#include "battle/fight/Directions.h"
#include "battle/fighters/Hero.h"
#include "battle/heroes/settings/AureliaSettings.h"
#include "engine/base/FieldsOf.h"
#include "engine/sound/Sound.h"

namespace {
// Ability of Aurelia (hero 11): drops a row of bells that leads from the hero towards an enemy. With the ultimate, some
// attacks also drop a large bell and a large circle of bells onto the hero's position.
class AureliaAbility : public RepeatingAbility {
public:
    FIELDS_OF(settings)

private:
    using BellAttack = AureliaSettings::BellAttack;
    enum Branch { LongerRow, Sooner, Circle };  // `Sooner` only has a shorter cooldown, which is in the ability's table

    TitanModifiers GetTitanModifiers() const override { return TitanModifiers::CreateForStrongerAttack(); }

    // Does not wait for the bells, so the cooldown starts together with the attack.
    Routine Activate(Evolutions evolutions) override {
        RunAbilityRoutine(DropRow(evolutions));
        if (evolutions[Ultimate]) {
            countAttack++;
            const bool isLargeBellDue = IsEveryNth(countAttack, settings.AttacksPerLargeBell());
            if (isLargeBellDue) DropLargeBellAndCircle(hero->Position());
        }
        co_return;
    }

    Routine DropRow(Evolutions evolutions) {
        const int bellCount = settings.BellsPerRow() + (evolutions[LongerRow] ? settings.AdditionalBells() : 0);
        const Vec toNextBell = ChooseRowDirection(evolutions) * settings.BellSpacing();
        Point position = GetProjectileOrigin();
        Drop(settings.BellOfRow(), position);
        for (int i = 1; i < bellCount; i++) {
            co_await Seconds(settings.BellInterval());
            position += toNextBell;
            Drop(settings.BellOfRow(), position);
        }
        if (evolutions[Circle]) {
            co_await Seconds(settings.CircleDelay());
            StrikeImmediately(settings.CircleAfterRow(), position);
        }
    }

    // Returns the direction towards an enemy in range, or a random direction if there is no enemy.
    Direction ChooseRowDirection(const Evolutions& evolutions) const {
        const float range = settings.Range() + (evolutions[LongerRow] ? settings.AdditionalRange() : 0);
        const std::vector<Ref<Collider>> targets = FindTargetsInRadius(range);
        if (targets.empty()) return GetRandomDirection();
        return Direction(targets.front()->Owner().WorldPosition() - GetProjectileOrigin());
    }

    void DropLargeBellAndCircle(Point position) {
        RunAbilityRoutine(DropAfterDelay(settings.LargeCircleDelay(), settings.LargeCircle(), position));
        RunAbilityRoutine(DropAfterDelay(settings.LargeBellDelay(), settings.LargeBell(), position));
    }

    Routine DropAfterDelay(float delay, BellAttack attack, Point position) {
        co_await Seconds(delay);
        Drop(attack, position);
    }

    // Lets a bell or a circle of bells fall from the sky. It strikes when it has reached the ground.
    void Drop(const BellAttack& attack, Point position) const {
        Sound::Play("slash", Owner());
        SpawnDelayedBlast(attack.Prefab, position, CreateStrike(attack),
                          {.Size = attack.Size * GetSize(), .Delay = settings.FallDuration()});
    }

    // Strikes at once, with bells that appear on the ground.
    void StrikeImmediately(const BellAttack& attack, Point position) const {
        Sound::Play("slash", Owner());
        SpawnBlast(attack.Prefab, position, CreateStrike(attack), attack.Size * GetSize());
    }

    Strike CreateStrike(const BellAttack& attack) const { return MakeStrike(GetFullDamage() * attack.DamageFactor); }

    AureliaSettings settings;
    int countAttack = 0;  // attacks with the ultimate
};
using HeroAngelAbility = AureliaAbility;  // the name in template files
COMPONENT(HeroAngelAbility);
}  // namespace
