#include "battle/abilities/AbstractAbility.h"
#include "battle/attacks/Blasts.h"
#include "battle/attacks/Bullet.h"
#include "battle/attacks/Knife.h"
#include "battle/fight/Flight.h"
#include "battle/fighters/Hero.h"
#include "engine/sound/Sound.h"
#include "engine/world/Pool.h"
#include "save/Tuning.h"

namespace {
// Ability of Tansy (hero 3, working title Selena): lights that circle the hero, then fly outwards. A branch makes them
// return.
class HeroSelenaAbility : public RepeatingAbility {
public:
    // The ring of lights, and the second ring of the ultimate, which rotates in the opposite direction.
    const Template *bulletPrefab = nullptr, *bulletReversePrefab = nullptr;
    const Template *wispPrefab = nullptr, *flamePrefab = nullptr;  // a single light and its trail of fire
    float FlameTimeExit = 1;
    FIELDS(bulletPrefab, bulletReversePrefab, wispPrefab, flamePrefab, FlameTimeExit)

private:
    enum Branch { Larger, Fiery, Returning };
    using LightRing = Knife;  // a Knife is a ring of any objects that circle a fighter

    TitanModifiers GetTitanModifiers() const override { return TitanModifiers::CreateForUnchangedAbility(); }

    Routine Activate(Evolutions evolutions) override {
        float rotationSpeed = Tuning().SelenaSpeedRotateWisp;
        RunUntilHeroDies(RunRing(bulletPrefab, rotationSpeed, evolutions));
        if (evolutions[Ultimate]) RunUntilHeroDies(RunRing(bulletReversePrefab, -rotationSpeed, evolutions));
        co_return;
    }

    // Returns the base damage of a light. It does not include the equipment bonus, which GetBaseDmg() has applied.
    float GetLightDamage() const { return GetBaseDmg() / dmgMulInEquipment; }

    // Lets a ring of lights circle the hero, and then replaces it by lights that fly outwards.
    Routine RunRing(const Template* prefab, float rotationSpeed, Evolutions evolutions) {
        const float lightSize = evolutions[Larger] ? Tuning().SelenaWispElvolveSizeMul : Tuning().SelenaWispSizeMul;
        LightRing& ring = SpawnRing(*prefab, rotationSpeed, lightSize);
        ScopedHold ringHold = Pool::KeepSpawned(ring.Owner());
        co_await Seconds(Tuning().SelenaTimeRotateWisp);
        SpawnFlyingLights(ring, lightSize, evolutions);
    }

    // Spawns a new light at the position of each light in the ring.
    void SpawnFlyingLights(const LightRing& ring, float size, const Evolutions& evolutions) {
        Sound::Play("throw", Owner());
        for (const auto& light : ring.Owner().Children())
            RunUntilHeroDies(FlyOutwards(light->WorldPosition(), light->WorldRotation(), size, evolutions));
    }

    LightRing& SpawnRing(const Template& prefab, float rotationSpeed, float lightSize) const {
        auto& ring = *Pool::Spawn<LightRing>(prefab, hero->Owner());
        ring.Speed = rotationSpeed;
        ring.SetAttackerAndStrike(*hero, [this] { return MakeStrike(GetLightDamage() * Tuning().SelenaDmgRotate); });
        ring.SetBladeCount(Tuning().SelenaNumberWisp);
        ring.SetScale(lightSize);
        return ring;
    }

    Routine FlyOutwards(Point startPosition, float angle, float size, Evolutions evolutions) {
        auto& config = Tuning();
        Object& light = SpawnLight(startPosition, GetLightDamage() * config.SelenaDmgFly, size, evolutions);
        ScopedHold lightHold = Pool::KeepSpawned(light);
        light.Rotation = angle;
        FlyForward(light, config.SelenaSpeedFlyWisp);
        co_await Seconds(config.SelenaTimeFlyWisp);
        if (evolutions[Returning]) RunUntilHeroDies(ReturnToHero(light.WorldPosition(), size, evolutions));
    }

    // Holds a light in place for a moment, and then moves it back to the hero. The light damages enemies only on its
    // way back.
    Routine ReturnToHero(Point startPosition, float size, Evolutions evolutions) {
        auto& config = Tuning();
        Object& light = SpawnLight(startPosition, GetLightDamage() * config.SelenaDmgRotate, size, evolutions);
        ScopedHold lightHold = Pool::KeepSpawned(light);
        light.GetComponent<Area>()->SetEnabled(false);
        co_await Seconds(config.SelenaBoomerangDelay);
        light.GetComponent<Area>()->SetEnabled(true);
        co_await FlyTowardsObject(light, hero->Owner(), config.SelenaBoomerangSpeedFly);
    }

    Object& SpawnLight(Point position, float damage, float size, const Evolutions& evolutions) const {
        Object& light = Bullet::Spawn(*wispPrefab, position, MakeStrike(damage), Bullet::UnlimitedHits, size).Owner();
        light.GetComponent<Area>()->SetEnabled(true);  // may still be disabled from its previous use
        if (evolutions[Fiery])
            LeaveFlameTrail(light, *flamePrefab, MakeStrike(damage * Tuning().SelenaFlameDmgMul),
                            Tuning().SelenaFlameStepDistance, /*size=*/1, FlameTimeExit);
        return light;
    }
};
COMPONENT(HeroSelenaAbility);
}  // namespace
