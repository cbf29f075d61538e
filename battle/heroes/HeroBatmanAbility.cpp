#include <numbers>

#include "battle/abilities/AbstractAbility.h"
#include "battle/attacks/Blasts.h"
#include "battle/attacks/Bullet.h"
#include "battle/fighters/Hero.h"
#include "engine/sound/Sound.h"
#include "engine/world/Pool.h"
#include "save/Tuning.h"

namespace {
// Ability of Kestra (hero 6, working title Batman): throws sealed letters, which fly in a loop and return to her.
class HeroBatmanAbility : public RepeatingAbility {
public:
    // Templates of the letter projectiles: normal, burning, large, and both large and burning.
    const Template *bulletPrefab1 = nullptr, *bulletPrefab2 = nullptr, *bulletPrefab3 = nullptr,
                   *bulletPrefab4 = nullptr;
    const Template* flamePrefab = nullptr;
    float FlameTimeExit = 1.5f;
    float FlightTime = 1.5f;
    float Reach = 5;  // maximum distance from the hero
    FIELDS(bulletPrefab1, bulletPrefab2, bulletPrefab3, bulletPrefab4, flamePrefab, FlameTimeExit, FlightTime, Reach)

private:
    enum Branch { Fiery, More, Larger };

    TitanModifiers GetTitanModifiers() const override { return TitanModifiers::CreateForTitanSizedAttack(); }

    Routine Activate(Evolutions evolutions) override {
        const int letterCount =
            evolutions[More] ? Tuning().BatmanBoomerangNumberEvolve2 : Tuning().BatmanBoomerangNumber;
        const float angleStep = 360.f / float(letterCount);
        for (int i = 0; i < letterCount; i++) Run(ThrowLetter(angleStep * float(i), evolutions));
        Sound::Play("throw", Owner());
        co_return;
    }

    // The letter disappears at the end of its flight, or as soon as the hero's object is destroyed.
    Routine ThrowLetter(float startAngle, Evolutions evolutions) {
        const Strike strike = MakeStrike(GetBaseDmg());
        Object& letter =
            Bullet::Spawn(GetPrefab(evolutions), GetProjectileOrigin(), strike, Bullet::UnlimitedHits, GetSize())
                .Owner();
        ScopedHold letterHold = Pool::KeepSpawned(letter);
        Tween flight = FlyOutAndBack(letter, startAngle);
        if (evolutions[Fiery]) LeaveFlames(letter, strike, evolutions);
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
        return Animate(letter, {.Seconds = FlightTime, .Curve = Ease::Linear}, moveLetter);
    }

    // Returns the position of a letter relative to the center of its loop. `progress` is the elapsed share of the
    // flight, 0 to 1.
    Vec GetOffsetInLoop(float startAngle, float progress) const {
        const float distance = Reach * std::sin(progress * std::numbers::pi_v<float>);  // largest in the middle
        return Direction::FromDegrees(startAngle + 360 * progress) * distance;
    }

    void LeaveFlames(Object& letter, Strike strike, const Evolutions& evolutions) const {
        const GameConfig& config = Tuning();
        const bool isLarge = evolutions[Larger];
        const float spacing =
            isLarge ? config.BatmanBoomerangFlameDistanceEvolve3 : config.BatmanBoomerangFlameDistance;
        const float size = isLarge ? config.BatmanBoomerangFlameSizeEvolve3 : config.BatmanBoomerangFlameSize;
        strike.Damage.Value *= config.BatmanBoomerangFlameDmgMul;
        LeaveFlameTrail(letter, *flamePrefab, strike, spacing, size, FlameTimeExit);
    }

    const Template& GetPrefab(const Evolutions& evolutions) const {
        if (evolutions[Fiery]) return evolutions[Larger] ? *bulletPrefab4 : *bulletPrefab2;
        return evolutions[Larger] ? *bulletPrefab3 : *bulletPrefab1;
    }
};
COMPONENT(HeroBatmanAbility);
}  // namespace
