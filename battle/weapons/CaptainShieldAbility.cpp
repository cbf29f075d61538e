#include "battle/abilities/AbstractAbility.h"
#include "battle/attacks/Blasts.h"
#include "battle/attacks/Bullet.h"
#include "battle/fight/Flight.h"
#include "battle/fighters/Hero.h"
#include "battle/weapons/settings/CaptainShieldSettings.h"
#include "engine/base/FieldsOf.h"
#include "engine/sound/Sound.h"
#include "engine/world/Pool.h"
#include "framework/Draws.h"

namespace {
// Ability of the round shield, a main weapon. Throws shields that bounce off the edges of the screen. The branches
// `Fiery` and `Icy` take turns: each affects every third throw.
class CaptainShieldAbility : public RepeatingAbility {
public:
    FIELDS_OF(settings)

private:
    enum Branch { Growing, Fiery, Icy };  // improvements that the player can choose
    enum ThrowKind { NormalThrow, FieryThrow, IcyThrow, ThrowKindCount };

    struct ShieldEffects {
        bool Grows, IsFiery, IsIcy, HasPikes;
    };

    Routine Activate(Evolutions evolutions) override {
        const ShieldEffects effects{.Grows = evolutions[Growing],
                                    .IsFiery = evolutions[Fiery] && nextThrow == FieryThrow,
                                    .IsIcy = evolutions[Icy] && nextThrow == IcyThrow,
                                    .HasPikes = evolutions[Ultimate]};
        nextThrow = ThrowKind((nextThrow + 1) % ThrowKindCount);
        const int shieldCount = evolutions[Ultimate] ? settings.UltimateShieldCount() : Attributes.Number;
        float angle = GetRandomAngle();
        for (int i = 0; i < shieldCount; i++) {
            ThrowShield(angle, effects);
            // Shields of the ultimate are evenly spaced.
            angle = evolutions[Ultimate] ? angle + 360.f / float(shieldCount) : GetRandomAngle();
        }
        Sound::Play("throw", Owner());
        co_return;
    }

    static float GetRandomAngle() { return MathExtension::Random(0.f, 360.f); }

    void ThrowShield(float angle, const ShieldEffects& effects) const {
        Strike strike = MakeStrike(GetFullDamage());
        strike.Freeze = effects.IsIcy ? settings.FreezeDuration() : 0;
        Bullet& bullet =
            Bullet::Spawn(GetShieldTemplate(effects), GetProjectileOrigin(), strike, Bullet::UnlimitedHits, GetSize());
        bullet.Fly(angle, settings.Speed());
        Object& shield = bullet.Owner();
        if (Object* pikes = shield.Find("pikes")) pikes->SetActive(effects.HasPikes);
        BounceRepeatedly(shield, effects.Grows ? settings.GrowthPerBounce() : 0);
        if (effects.IsFiery) LeaveFlames(shield);
        Pool::ReleaseAfter(shield, GetDuration(settings.Duration()));
    }

    const Template& GetShieldTemplate(const ShieldEffects& effects) const {
        if (effects.IsIcy) return settings.IcyShield();
        return effects.IsFiery ? settings.FieryShield() : settings.NormalShield();
    }

    // Makes a shield bounce off the edges of the screen. Adds `growthPerBounce` to its scale each time.
    static void BounceRepeatedly(Object& shield, float growthPerBounce) {
        RunEveryStep(shield, [&shield, growthPerBounce] {
            const bool hasBounced = BounceAtViewEdge(shield);
            if (hasBounced) shield.Scale += Vec{growthPerBounce, growthPerBounce};
        });
    }

    void LeaveFlames(Object& shield) const {
        const Strike strike = MakeStrike(GetFullDamage() * settings.FlameDamageFactor());
        LeaveFlameTrail(shield, settings.Flame(), strike,
                        {.Spacing = settings.FlameSpacing(), .Flame = {.Duration = settings.FlameDuration()}});
    }

    CaptainShieldSettings settings;
    ThrowKind nextThrow = NormalThrow;
};
COMPONENT(CaptainShieldAbility);
}  // namespace
