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
        const Evolutions throwEvolutions = GetEvolutionsOfThrow(throwCount, evolutions);
        throwCount = GetNextThrowCount(throwCount);
        const bool isUltimate = evolutions[Ultimate];
        const int shieldCount = isUltimate ? numberShieldUltimate : Attributes.Number;
        float angle = GetRandomAngle();
        for (int i = 0; i < shieldCount; i++) {
            ThrowShield(angle, throwEvolutions);
            angle = isUltimate ? GetEvenlySpacedAngle(angle) : GetRandomAngle();
        }
        Sound::Play("SFX/Tiếng ném khiên", Owner());
        co_return;
    }

    // Returns the evolutions that affect one throw. The `Fiery` and `Icy` branches each affect every third throw.
    static Evolutions GetEvolutionsOfThrow(int throwIndex, Evolutions evolutions) {
        enum ThrowKind { NormalThrow, FieryThrow, IcyThrow, ThrowKindCount };
        const int throwKind = throwIndex % ThrowKindCount;
        if (throwKind != FieryThrow) evolutions[Fiery] = false;
        if (throwKind != IcyThrow) evolutions[Icy] = false;
        return evolutions;
    }

    static float GetRandomAngle() { return MathExtension::Random(0.f, 360.f); }
    // Returns the angle of the next shield if the ultimate distributes its shields evenly in all directions.
    float GetEvenlySpacedAngle(float previousAngle) const {
        return previousAngle + 360.f / float(numberShieldUltimate);
    }

    // Returns the number of throws after one more throw. The number restarts at 1 after `maxThrowCount`.
    static int GetNextThrowCount(int count) { return count % maxThrowCount + 1; }

    void ThrowShield(float angle, const Evolutions& evolutions) const {
        const float speed = Tuning().WeaponShieldCaptain_Force;
        const float lifetime = GetDuration(Tuning().WeaponShieldCaptain_Exit);
        const float growthPerBounce = evolutions[Growing] ? Tuning().WeaponShieldCaptain_Size : 0;
        const Template& prefab = GetPrefab(evolutions);
        Bullet& bullet =
            Bullet::Spawn(prefab, GetProjectileOrigin(), CreateStrike(evolutions), Bullet::UnlimitedHits, GetSize());
        bullet.Fly(angle, speed);
        Object& shield = bullet.Owner();
        if (auto* spikes = shield.Find("pikes")) spikes->SetActive(evolutions[Ultimate]);
        BounceRepeatedly(shield, growthPerBounce);
        if (evolutions[Fiery]) LeaveFlames(shield);
        Pool::ReleaseAfter(shield, lifetime);
    }

    Strike CreateStrike(const Evolutions& evolutions) const {
        Strike strike = MakeStrike(GetBaseDmg());
        strike.Freeze = evolutions[Icy] ? Tuning().WeaponShieldCaptain_TimeIce : 0;
        return strike;
    }

    // Makes a shield bounce off the edges of the screen. Adds `growthPerBounce` to its scale each time.
    static void BounceRepeatedly(Object& shield, float growthPerBounce) {
        RunEveryStep(shield, [&shield, growthPerBounce] {
            const bool hasBounced = BounceAtViewEdge(shield);
            if (hasBounced) shield.Scale += Vec{growthPerBounce, growthPerBounce};
            return KeepRunning;
        });
    }

    void LeaveFlames(Object& shield) const {
        constexpr float flameSize = 1;
        Strike strike = MakeStrike(GetBaseDmg() * Tuning().WeaponShieldCaptain_DmgFire);
        LeaveFlameTrail(shield, *flamePrb, strike, Tuning().DistanceFireThrowKnife, flameSize, FlameTimeExit);
    }

    const Template& GetPrefab(const Evolutions& evolutions) const {
        if (evolutions[Icy]) return *iceShieldPrefab;
        return evolutions[Fiery] ? *fireShieldPrefab : *shieldPrefab;
    }

    static constexpr int maxThrowCount = 100;
    int throwCount = 0;
};
COMPONENT(CaptainShieldAbility);
}  // namespace
