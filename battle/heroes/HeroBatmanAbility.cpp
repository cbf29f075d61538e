#include <numbers>

#include "battle/abilities/AbstractAbility.h"
#include "battle/attacks/Blasts.h"
#include "battle/attacks/Bullet.h"
#include "battle/fighters/Hero.h"
#include "engine/sound/Sound.h"
#include "engine/world/Pool.h"
#include "save/Tuning.h"

namespace {
// Ability of Kestra (hero 6): letters that fly in a loop and return to her.
class HeroBatmanAbility : public RepeatingAbility {
public:
    // Templates for the normal and the burning letter, followed by the same two letters for the `Larger` branch.
    const Template *bulletPrefab1 = nullptr, *bulletPrefab2 = nullptr, *bulletPrefab3 = nullptr,
                   *bulletPrefab4 = nullptr;
    const Template* flamePrefab = nullptr;
    float FlameTimeExit = 1.5f;
    float FlightTime = 1.5f;
    float Reach = 5;  // maximum distance from the hero
    FIELDS(bulletPrefab1, bulletPrefab2, bulletPrefab3, bulletPrefab4, flamePrefab, FlameTimeExit, FlightTime, Reach)

private:
    enum Branch { Fiery, More, Larger };

    TitanModifiers GetTitanModifiers() const override { return TitanModifiers::MakeTitanSized(); }

    Routine Activate(Evolutions evolutions) override {
        int number = evolutions[More] ? Tuning().BatmanBoomerangNumberEvolve2 : Tuning().BatmanBoomerangNumber;
        for (int i = 0; i < number; i++) Run(ThrowLetter(360.f / float(number) * float(i), evolutions));
        Sound::Play("SFX/Boomerang của người dơi", Owner());
        co_return;
    }

    // Moves one letter along its loop. The letter disappears if the hero's object is destroyed.
    Routine ThrowLetter(float angle, Evolutions evolutions) {
        auto& config = Tuning();
        Strike strike = MakeStrike(GetBaseDmg());
        Object& letter =
            Bullet::Spawn(GetPrefab(evolutions), GetProjectileOrigin(), strike, Bullet::UnlimitedHits, GetSize())
                .Owner();
        Hold letterHold = Pool::KeepSpawned(letter);
        Tween flight =
            Animate(letter, {.Seconds = FlightTime, .Curve = Ease::Linear},
                    [this, &letter, angle, start = GetProjectileOrigin()](float progress) {
                        float distance = Reach * std::sin(progress * std::numbers::pi_v<float>);
                        Vec offset = Direction::FromDegrees(angle + 360 * progress) * distance;
                        letter.SetWorldPosition(Lerp(start, GetProjectileOrigin(), progress) + offset * letter.Scale.X);
                    });
        if (evolutions[Fiery]) {
            strike.Damage.Value *= config.BatmanBoomerangFlameDmgMul;
            float flameSpacing =
                evolutions[Larger] ? config.BatmanBoomerangFlameDistanceEvolve3 : config.BatmanBoomerangFlameDistance;
            float size = evolutions[Larger] ? config.BatmanBoomerangFlameSizeEvolve3 : config.BatmanBoomerangFlameSize;
            LeaveFlameTrail(letter, *flamePrefab, strike, flameSpacing, size, FlameTimeExit);
        }
        co_await flight;
    }

    const Template& GetPrefab(const Evolutions& evolutions) const {
        if (evolutions[Fiery]) return evolutions[Larger] ? *bulletPrefab4 : *bulletPrefab2;
        return evolutions[Larger] ? *bulletPrefab3 : *bulletPrefab1;
    }
};
COMPONENT(HeroBatmanAbility)
}  // namespace
