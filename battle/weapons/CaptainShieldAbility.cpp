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

    Routine Activate(Evolutions evolutions) override {
        const bool isUltimate = evolutions[Ultimate];
        const int shieldCount = isUltimate ? numberShieldUltimate : Attributes.Number;
        const Evolutions activeEvolutions = AlternateFireAndIce(throwCount, evolutions);
        float angle = GetRandomAngle();
        for (int i = 0; i < shieldCount; i++) {
            ThrowShield(angle, activeEvolutions);
            angle = GetNextAngle(angle, isUltimate);
        }
        CountThrow();
        Sound::Play("SFX/Tiếng ném khiên", Owner());
        co_return;
    }

    // Returns the evolutions that affect one throw. The `Fiery` and `Icy` branches each affect every third throw.
    static Evolutions AlternateFireAndIce(int throwIndex, Evolutions evolutions) {
        enum ThrowKind { NormalThrow, FieryThrow, IcyThrow, ThrowKindCount };
        const int throwKind = throwIndex % ThrowKindCount;
        if (throwKind != FieryThrow) evolutions[Fiery] = false;
        if (throwKind != IcyThrow) evolutions[Icy] = false;
        return evolutions;
    }

    static float GetRandomAngle() { return MathExtension::Random(0.f, 360.f); }
    // Shields of the ultimate are evenly spaced. Other shields fly in random directions.
    float GetNextAngle(float previousAngle, bool isUltimate) const {
        const float ultimateAngleStep = 360.f / float(numberShieldUltimate);
        return isUltimate ? previousAngle + ultimateAngleStep : GetRandomAngle();
    }

    // Counts from 1 to `maxThrowCount`, and then starts again at 1.
    void CountThrow() {
        constexpr int maxThrowCount = 100;
        throwCount = throwCount % maxThrowCount + 1;
    }

    void ThrowShield(float angle, const Evolutions& evolutions) const {
        const float growthPerBounce = evolutions[Growing] ? Tuning().WeaponShieldCaptain_Size : 0;
        Bullet& bullet = Bullet::Spawn(GetPrefab(evolutions), GetProjectileOrigin(), CreateStrike(evolutions),
                                       Bullet::UnlimitedHits, GetSize());
        bullet.Fly(angle, Tuning().WeaponShieldCaptain_Force);
        Object& shield = bullet.Owner();
        if (auto* spikes = shield.Find("pikes")) spikes->SetActive(evolutions[Ultimate]);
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

    int throwCount = 0;
};
COMPONENT(CaptainShieldAbility);
}  // namespace
