#include "battle/abilities/AbstractAbility.h"
#include "battle/attacks/Blasts.h"
#include "battle/attacks/Bullet.h"
#include "battle/fight/Flight.h"
#include "battle/fighters/Hero.h"
#include "engine/sound/Sound.h"
#include "engine/world/Pool.h"
#include "framework/Draws.h"
#include "save/Tuning.h"

namespace {
// Ability of the round shield, a main weapon. Throws shields that bounce off the edges of the screen.
class CaptainShieldAbility : public RepeatingAbility {
public:
    // Shields for normal, burning and icy throws. The ultimate shows their child object `pikes`.
    const Template *shieldPrefab = nullptr, *fireShieldPrefab = nullptr, *iceShieldPrefab = nullptr;
    const Template* flamePrb = nullptr;
    float FlameTimeExit = 1;
    int numberShieldUltimate = 6;
    FIELDS(shieldPrefab, fireShieldPrefab, iceShieldPrefab, flamePrb, FlameTimeExit, numberShieldUltimate)

private:
    enum Branch { Growing, Fiery, Icy };
    enum ThrowKind { NormalThrow, FieryThrow, IcyThrow, ThrowKindCount };

    // The branches `Fiery` and `Icy` take turns: each affects every third throw.
    Routine Activate(Evolutions evolutions) override {
        if (throwKind != FieryThrow) evolutions[Fiery] = false;
        if (throwKind != IcyThrow) evolutions[Icy] = false;
        throwKind = (throwKind + 1) % ThrowKindCount;
        const int shieldCount = evolutions[Ultimate] ? numberShieldUltimate : Attributes.Number;
        float angle = GetRandomAngle();
        for (int i = 0; i < shieldCount; i++) {
            ThrowShield(angle, evolutions);
            angle = GetNextAngle(angle, evolutions[Ultimate]);
        }
        Sound::Play("throw", Owner());
        co_return;
    }

    static float GetRandomAngle() { return MathExtension::Random(0.f, 360.f); }
    // Shields of the ultimate are evenly spaced. Other shields fly in random directions.
    float GetNextAngle(float previousAngle, bool isUltimate) const {
        const float ultimateAngleStep = 360.f / float(numberShieldUltimate);
        return isUltimate ? previousAngle + ultimateAngleStep : GetRandomAngle();
    }

    void ThrowShield(float angle, const Evolutions& evolutions) const {
        const float growthPerBounce = evolutions[Growing] ? Tuning().WeaponShieldCaptain_Size : 0;
        Bullet& bullet = Bullet::Spawn(GetPrefab(evolutions), GetProjectileOrigin(), CreateStrike(evolutions),
                                       Bullet::UnlimitedHits, GetSize());
        bullet.Fly(angle, Tuning().WeaponShieldCaptain_Force);
        Object& shield = bullet.Owner();
        if (Object* spikes = shield.Find("pikes")) spikes->SetActive(evolutions[Ultimate]);
        BounceRepeatedly(shield, growthPerBounce);
        if (evolutions[Fiery]) LeaveFlames(shield);
        Pool::ReleaseAfter(shield, GetDuration(Tuning().WeaponShieldCaptain_Exit));
    }

    Strike CreateStrike(const Evolutions& evolutions) const {
        Strike strike = MakeStrike(GetBaseDmg());
        strike.Freeze = evolutions[Icy] ? Tuning().WeaponShieldCaptain_TimeIce : 0;
        return strike;
    }

    // Makes a shield bounce off the edges of the screen. Adds `growthPerBounce` to its scale each time.
    static void BounceRepeatedly(Object& shield, float growthPerBounce) {
        RunEveryStepUntilTrue(shield, [&shield, growthPerBounce] {
            const bool hasBounced = BounceAtViewEdge(shield);
            if (hasBounced) shield.Scale += Vec{growthPerBounce, growthPerBounce};
            return KeepRunning;
        });
    }

    void LeaveFlames(Object& shield) const {
        Strike strike = MakeStrike(GetBaseDmg() * Tuning().WeaponShieldCaptain_DmgFire);
        LeaveFlameTrail(shield, *flamePrb, strike, Tuning().DistanceFireThrowKnife, /*size=*/1, FlameTimeExit);
    }

    const Template& GetPrefab(const Evolutions& evolutions) const {
        if (evolutions[Icy]) return *iceShieldPrefab;
        return evolutions[Fiery] ? *fireShieldPrefab : *shieldPrefab;
    }

    int throwKind = NormalThrow;  // of the next throw
};
COMPONENT(CaptainShieldAbility);
}  // namespace
