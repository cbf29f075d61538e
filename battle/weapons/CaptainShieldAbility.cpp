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
        Evolutions throwEvolutions = GetEvolutionsOfThrow(evolutions);
        CountThrow();
        int shieldCount = evolutions[Ultimate] ? numberShieldUltimate : Attributes.Number;
        float angle = GetRandomAngle();
        for (int i = 0; i < shieldCount; i++) {
            ThrowShield(angle, throwEvolutions);
            // The ultimate distributes its shields evenly. Other shields fly in random directions.
            angle = evolutions[Ultimate] ? angle + 360.f / float(numberShieldUltimate) : GetRandomAngle();
        }
        Sound::Play("SFX/Tiếng ném khiên", Owner());
        co_return;
    }

    // Returns the evolutions that affect the current throw. The `Fiery` and `Icy` branches each affect every third
    // throw.
    Evolutions GetEvolutionsOfThrow(Evolutions evolutions) const {
        enum ThrowKind { NormalThrow, FieryThrow, IcyThrow, ThrowKindCount };
        int throwKind = throwCount % ThrowKindCount;
        if (throwKind != FieryThrow) evolutions[Fiery] = false;
        if (throwKind != IcyThrow) evolutions[Icy] = false;
        return evolutions;
    }

    static float GetRandomAngle() { return MathExtension::Random(0.f, 360.f); }

    // Restarts after `maxThrowCount` throws.
    void CountThrow() { throwCount = throwCount % maxThrowCount + 1; }

    void ThrowShield(float angle, const Evolutions& evolutions) const {
        auto& config = Tuning();
        Strike strike = MakeStrike(GetBaseDmg());
        strike.Freeze = evolutions[Icy] ? config.WeaponShieldCaptain_TimeIce : 0;
        Bullet& bullet =
            Bullet::Spawn(GetPrefab(evolutions), GetProjectileOrigin(), strike, Bullet::UnlimitedHits, GetSize());
        bullet.Fly(angle, config.WeaponShieldCaptain_Force);
        Object& shield = bullet.Owner();
        if (auto* pikes = shield.Find("pikes")) pikes->SetActive(evolutions[Ultimate]);
        BounceRepeatedly(shield, evolutions[Growing] ? config.WeaponShieldCaptain_Size : 0);
        if (evolutions[Fiery]) LeaveFlames(shield);
        Pool::ReleaseAfter(shield, GetDuration(config.WeaponShieldCaptain_Exit));
    }

    // Makes a shield bounce off the edges of the screen. Adds `growth` to its scale each time.
    static void BounceRepeatedly(Object& shield, float growth) {
        RunEveryStep(shield, [&shield, growth] {
            bool hasBounced = BounceAtViewEdge(shield);
            if (hasBounced) shield.Scale += Vec{growth, growth};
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
