// Ability of Kestra (hero 6): letters that fly in a loop and return to her.
#include <numbers>

#include "battle/abilities/AbstractAbility.h"
#include "battle/attacks/Blasts.h"
#include "battle/attacks/Bullet.h"
#include "battle/fighters/Hero.h"
#include "engine/sound/Sound.h"
#include "engine/world/Pool.h"
#include "save/Tuning.h"

namespace {
class HeroBatmanAbility : public AbilityCycle {
public:
    // The normal and the burning letter, followed by both variants for the `Larger` branch.
    const Template *bulletPrefab1 = nullptr, *bulletPrefab2 = nullptr, *bulletPrefab3 = nullptr,
                   *bulletPrefab4 = nullptr;
    const Template* flamePrefab = nullptr;
    float FlameTimeExit = 1.5f;
    float FlightTime = 1.5f;
    float Reach = 5;  // maximum distance from the hero
    FIELDS(bulletPrefab1, bulletPrefab2, bulletPrefab3, bulletPrefab4, flamePrefab, FlameTimeExit, FlightTime, Reach)

private:
    enum Branch { Fiery, More, Larger };

    TitanForm GetTitanForm() const override { return TitanForm::Giant(); }

    Routine Activate(Evolutions evolutions) override {
        int number = evolutions[More] ? Tuning().BatmanBoomerangNumberEvolve2 : Tuning().BatmanBoomerangNumber;
        for (int i = 0; i < number; i++) Run(Throw(360.f / float(number) * float(i), evolutions));
        Sound::Play("SFX/Boomerang của người dơi", Owner());
        co_return;
    }

    // Moves one letter along its loop. The letter disappears if the hero dies.
    Routine Throw(float way, Evolutions has) {
        auto& t = Tuning();
        Strike strike = MakeStrike(GetBaseDmg());
        Object& o = Bullet::Spawn(LookOf(has), GetShotOrigin(), strike, Bullet::UnlimitedHits, GetSize(1)).Owner();
        Hold lent = Pool::ReleaseWithHold(o);
        Tween loop = Animate(o, {.Seconds = FlightTime, .Curve = Ease::Linear},
                             [this, &o, way, from = GetShotOrigin()](float part) {
                                 float away = Reach * std::sin(part * std::numbers::pi_v<float>);
                                 Vec out = Direction::FromDegrees(way + 360 * part) * away;
                                 o.SetWorldPosition(Lerp(from, GetShotOrigin(), part) + out * o.Scale.X);
                             });
        if (has[Fiery]) {
            strike.Damage.Value *= t.BatmanBoomerangFlameDmgMul;
            float apart = has[Larger] ? t.BatmanBoomerangFlameDistanceEvolve3 : t.BatmanBoomerangFlameDistance;
            float size = has[Larger] ? t.BatmanBoomerangFlameSizeEvolve3 : t.BatmanBoomerangFlameSize;
            LeaveFlameTrail(o, *flamePrefab, strike, apart, size, FlameTimeExit);
        }
        co_await loop;
    }

    const Template& LookOf(const Evolutions& has) const {
        if (has[Fiery]) return has[Larger] ? *bulletPrefab4 : *bulletPrefab2;
        return has[Larger] ? *bulletPrefab3 : *bulletPrefab1;
    }
};
COMPONENT(HeroBatmanAbility)
}  // namespace
