#include <numbers>

#include "battle/abilities/AbstractAbility.h"
#include "battle/attacks/Blasts.h"
#include "battle/attacks/Bullet.h"
#include "battle/fighters/Hero.h"
#include "battle/heroes/settings/KestraSettings.h"
#include "engine/base/FieldsOf.h"
#include "engine/sound/Sound.h"
#include "engine/world/Pool.h"

namespace {
// Ability of Kestra (hero 6): throws sealed letters, which fly in a loop and return to her.
class KestraAbility : public RepeatingAbility {
public:
    FIELDS_OF(settings)

private:
    enum Branch { Fiery, More, Larger };  // improvements that the player can choose

    TitanModifiers GetTitanModifiers() const override { return TitanModifiers::CreateForTitanSizedAttack(); }

    Routine Activate(Evolutions evolutions) override {
        const int letterCount = evolutions[More] ? settings.IncreasedLetterCount() : settings.NormalLetterCount();
        const float angleStep = 360.f / float(letterCount);
        for (int i = 0; i < letterCount; i++) Run(ThrowLetter(angleStep * float(i), evolutions));
        Sound::Play("throw", Owner());
        co_return;
    }

    // The letter disappears at the end of its flight, or as soon as the hero's object is destroyed.
    Routine ThrowLetter(float startAngle, Evolutions evolutions) {
        const Template& letterTemplate = settings.Letter(evolutions[Fiery], evolutions[Larger]);
        const Strike strike = MakeStrike(GetFullDamage());
        Object& letter =
            Bullet::Spawn(letterTemplate, GetProjectileOrigin(), strike, Bullet::UnlimitedHits, GetSize()).Owner();
        ScopedHold letterHold = Pool::KeepSpawned(letter);
        Tween flight = FlyOutAndBack(letter, startAngle);
        if (evolutions[Fiery]) LeaveFlames(letter, evolutions[Larger]);
        co_await flight;
    }

    // Moves a letter away from the hero and back again. During the flight, the letter also circles the hero once.
    Tween FlyOutAndBack(Object& letter, float startAngle) {
        const Point startPosition = GetProjectileOrigin();
        auto moveLetter = [this, &letter, startAngle, startPosition](float progress) {
            const Point center = Lerp(startPosition, GetProjectileOrigin(), progress);  // the hero may have moved
            const float loopSize = letter.Scale.X;  // large letters fly in large loops
            letter.SetWorldPosition(center + GetOffsetInLoop(startAngle, progress) * loopSize);
        };
        return Animate(letter, {.Seconds = settings.FlightDuration(), .Curve = Ease::Linear}, moveLetter);
    }

    // Returns the position of a letter relative to the center of its loop. `progress` is the elapsed share of the
    // flight, 0 to 1.
    Vec GetOffsetInLoop(float startAngle, float progress) const {
        const float shareOfDistance = std::sin(progress * std::numbers::pi_v<float>);  // 1 in the middle of the flight
        const float distance = settings.MaxDistance() * shareOfDistance;
        return Direction::FromDegrees(startAngle + 360 * progress) * distance;
    }

    void LeaveFlames(Object& letter, bool isLarge) const {
        const Strike strike = MakeStrike(GetFullDamage() * settings.FlameDamageFactor());
        LeaveFlameTrail(letter, settings.Flame(), strike,
                        {.Spacing = settings.FlameSpacing(isLarge),
                         .Flame = {.Size = settings.FlameSize(isLarge), .Duration = settings.FlameDuration()}});
    }

    KestraSettings settings;
};
using HeroBatmanAbility = KestraAbility;  // the name in template files
COMPONENT(HeroBatmanAbility);
}  // namespace
