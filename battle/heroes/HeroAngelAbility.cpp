#include "battle/abilities/AbstractAbility.h"
#include "battle/attacks/Blasts.h"
#include "battle/fight/Directions.h"
#include "battle/fighters/Hero.h"
#include "battle/heroes/settings/HeroAngelSettings.h"
#include "engine/base/FieldsOf.h"
#include "engine/sound/Sound.h"

namespace {
// Ability of Aurelia (hero 11, working title Angel): drops a row of bells that leads from the hero towards an enemy.
// With the ultimate, some attacks also drop a large bell and a large circle of bells onto the hero's position.
class HeroAngelAbility : public RepeatingAbility {
public:
    FIELDS_OF(settings)

private:
    using Bell = HeroAngelSettings::Bell;
    enum Branch { LongerRow, Sooner, Circle };  // `Sooner` only has a shorter cooldown, which is in the ability's table

    TitanModifiers GetTitanModifiers() const override { return TitanModifiers::CreateForStrongerAttack(); }

    // Does not wait for the bells, so the cooldown starts together with the attack.
    Routine Activate(Evolutions evolutions) override {
        RunAbilityRoutine(DropRow(evolutions));
        if (evolutions[Ultimate]) {
            countAttack++;
            const bool isLargeBellDue = countAttack % settings.AttacksPerLargeBell() == 0;
            if (isLargeBellDue) DropLargeBellAndCircle(hero->Position());
        }
        co_return;
    }

    Routine DropRow(Evolutions evolutions) {
        const int bellCount = settings.BellsPerRow() + (evolutions[LongerRow] ? settings.AdditionalBells() : 0);
        const Direction rowDirection = ChooseRowDirection(evolutions);
        Point position = GetProjectileOrigin();
        for (int bellIndex = 0; bellIndex < bellCount; bellIndex++) {
            if (bellIndex > 0) {
                position += rowDirection * settings.BellSpacing();
                co_await Seconds(settings.BellInterval());
            }
            Drop(settings.BellOfRow(), position);
        }
        if (evolutions[Circle]) {
            co_await Seconds(settings.CircleDelay());
            ShowCircle(settings.CircleAfterRow(), position);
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

    Routine DropAfterDelay(float delay, Bell bell, Point position) {
        co_await Seconds(delay);
        Drop(bell, position);
    }

    void Drop(const Bell& bell, Point position) const {
        const Strike strike = MakeStrike(GetBaseDmg() * bell.DamageFactor);
        Sound::Play("slash", Owner());
        SpawnDelayedBlast(bell.Prefab, position, strike,
                          {.Size = bell.Size * GetSize(), .Delay = settings.FallDuration()});
    }

    // Strikes with a circle of bells that does not have to fall first.
    void ShowCircle(const Bell& circle, Point position) const {
        const Strike strike = MakeStrike(GetBaseDmg() * circle.DamageFactor);
        Sound::Play("slash", Owner());
        SpawnBlast(circle.Prefab, position, strike, circle.Size * GetSize());
    }

    HeroAngelSettings settings;
    int countAttack = 0;  // attacks with the ultimate
};
COMPONENT(HeroAngelAbility);
}  // namespace
