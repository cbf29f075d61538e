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

    // The `Fiery` and `Icy` branches each affect every third throw.
    Routine Activate(Evolutions evolutions) override {
        enum ThrowKind { NormalThrow, FieryThrow, IcyThrow, ThrowKindCount };
        int throwKind = throwCount % ThrowKindCount;
        evolutions[Fiery] = evolutions[Fiery] && throwKind == FieryThrow;
        evolutions[Icy] = evolutions[Icy] && throwKind == IcyThrow;
        throwCount = throwCount % maxThrowCount + 1;
        int shieldCount = evolutions[Ultimate] ? numberShieldUltimate : Attributes.Number;
        float angle = GetRandomAngle();
        for (int i = 0; i < shieldCount; i++) {
            Throw(angle, evolutions);
            if (evolutions[Ultimate]) angle += 360.f / float(numberShieldUltimate);  // distributes the shields evenly
            else angle = GetRandomAngle();
        }
        Sound::Play("SFX/Tiếng ném khiên", Owner());
        co_return;
    }

    static float GetRandomAngle() { return MathExtension::Random(0.f, 360.f); }

    void Throw(float angle, const Evolutions& evolutions) const {
        auto& config = Tuning();
        Strike strike = MakeStrike(GetBaseDmg());
        strike.Freeze = evolutions[Icy] ? config.WeaponShieldCaptain_TimeIce : 0;
        Bullet& shield =
            Bullet::Spawn(GetPrefab(evolutions), GetProjectileOrigin(), strike, Bullet::UnlimitedHits, GetSize());
        shield.Fly(angle, config.WeaponShieldCaptain_Force);
        Object& object = shield.Owner();
        if (auto* pikes = object.Find("pikes")) pikes->SetActive(evolutions[Ultimate]);
        RunEveryStep(object, [&object, growth = evolutions[Growing] ? config.WeaponShieldCaptain_Size : 0] {
            if (BounceAtViewEdge(object)) object.Scale += Vec{growth, growth};
            return KeepRunning;
        });
        if (evolutions[Fiery])
            LeaveFlameTrail(object, *flamePrb, MakeStrike(GetBaseDmg() * config.WeaponShieldCaptain_DmgFire),
                            config.DistanceFireThrowKnife, 1, FlameTimeExit);
        Pool::Release(object, GetDuration(config.WeaponShieldCaptain_Exit));
    }

    const Template& GetPrefab(const Evolutions& evolutions) const {
        if (evolutions[Icy]) return *iceShieldPrefab;
        return evolutions[Fiery] ? *fireShieldPrefab : *shieldPrefab;
    }

    static constexpr int maxThrowCount = 100;
    int throwCount = 0;  // wraps from `maxThrowCount` to 1
};
COMPONENT(CaptainShieldAbility)
}  // namespace
