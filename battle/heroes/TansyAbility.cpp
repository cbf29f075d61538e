#include "battle/abilities/AbstractAbility.h"
#include "battle/attacks/Blasts.h"
#include "battle/attacks/Bullet.h"
#include "battle/attacks/RotatingRing.h"
#include "battle/fight/Flight.h"
#include "battle/fighters/Hero.h"
#include "battle/heroes/settings/TansySettings.h"
#include "engine/base/FieldsOf.h"
#include "engine/sound/Sound.h"
#include "engine/world/Pool.h"

namespace {
// Ability of Tansy (hero 3). Lights circle the hero, then fly outwards. With the branch `Returning`, they finally come
// back.
//
// Each of these phases is a routine: CircleHero(), FlyOutwards() and ReturnToHero(). At its end, its lights disappear,
// and the next routine spawns new ones at the same positions.
class TansyAbility : public RepeatingAbility {
public:
    FIELDS_OF(settings)

private:
    enum Branch { Larger, Fiery, Returning };  // improvements that the player can choose

    // The ability also works while the hero is the titan, with its normal size and damage.
    TitanModifiers GetTitanModifiers() const override { return TitanModifiers::CreateForUnchangedAbility(); }

    // The second ring of the ultimate rotates in the opposite direction.
    Routine Activate(Evolutions evolutions) override {
        const float speed = settings.CirclingSpeed();
        RunUntilHeroDies(CircleHero(&settings.Ring(), speed, evolutions));
        if (evolutions[Ultimate]) RunUntilHeroDies(CircleHero(&settings.SecondRing(), -speed, evolutions));
        co_return;
    }

    // The template is a pointer, because routines cannot take references.
    Routine CircleHero(const Template* ringTemplate, float rotationSpeed, Evolutions evolutions) {
        const float lightSize = evolutions[Larger] ? settings.LargeLightSize() : settings.NormalLightSize();
        RotatingRing& ring = SpawnRing(*ringTemplate, rotationSpeed, lightSize);
        ScopedHold ringHold = Pool::KeepSpawned(ring.Owner());
        co_await Seconds(settings.CirclingDuration());
        Sound::Play("throw", Owner());
        for (const auto& light : ring.Owner().Children())
            RunUntilHeroDies(FlyOutwards(light->WorldPosition(), light->WorldRotation(), lightSize, evolutions));
    }

    RotatingRing& SpawnRing(const Template& ringTemplate, float rotationSpeed, float lightSize) const {
        auto& ring = *Pool::Spawn<RotatingRing>(ringTemplate, hero->Owner());
        ring.Speed = rotationSpeed;
        ring.SetAttackerAndStrike(*hero, [this] { return CreateStrike(settings.CirclingDamageFactor()); });
        ring.SetPartCount(settings.LightsPerRing());
        ring.SetScale(lightSize);
        return ring;
    }

    Routine FlyOutwards(Point start, float angle, float size, Evolutions evolutions) {
        Object& light = SpawnLight(start, settings.OutwardDamageFactor(), size, evolutions);
        ScopedHold lightHold = Pool::KeepSpawned(light);
        light.Rotation = angle;
        FlyForward(light, settings.OutwardSpeed());
        co_await Seconds(settings.OutwardDuration());
        if (evolutions[Returning]) RunUntilHeroDies(ReturnToHero(light.WorldPosition(), size, evolutions));
    }

    // The light waits for a moment before it returns. It damages enemies only on its way back.
    Routine ReturnToHero(Point start, float size, Evolutions evolutions) {
        Object& light = SpawnLight(start, settings.ReturnDamageFactor(), size, evolutions);
        ScopedHold lightHold = Pool::KeepSpawned(light);
        ScopedHold harmlessHold = DisableDamage(light);
        co_await Seconds(settings.ReturnDelay());
        harmlessHold.Release();
        co_await FlyTowardsObject(light, hero->Owner(), settings.ReturnSpeed());
    }

    static ScopedHold DisableDamage(const Object& light) {
        Area& damageArea = *light.GetComponent<Area>();
        damageArea.SetEnabled(false);
        return ScopedHold([reference = Ref(damageArea)] {
            if (reference) reference->SetEnabled(true);
        });
    }

    Object& SpawnLight(Point position, float damageFactor, float size, const Evolutions& evolutions) const {
        const Strike strike = CreateStrike(damageFactor);
        Object& light = Bullet::Spawn(settings.SingleLight(), position, strike, Bullet::UnlimitedHits, size).Owner();
        if (evolutions[Fiery]) {
            const Strike flameStrike = MakeStrike(strike.Damage.Value * settings.FlameDamageFactor());
            LeaveFlameTrail(light, settings.Flame(), flameStrike,
                            {.Spacing = settings.FlameSpacing(), .Flame = {.Duration = settings.FlameDuration()}});
        }
        return light;
    }

    // The equipment's damage bonus does not apply to the lights.
    Strike CreateStrike(float damageFactor) const { return MakeStrike(GetFullDamageWithoutEquipment() * damageFactor); }

    TansySettings settings;
};
using HeroSelenaAbility = TansyAbility;  // the name in template files
COMPONENT(HeroSelenaAbility);
}  // namespace
