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
// Ability of Tansy (hero 3): lights that circle the hero, then fly outwards. A branch makes them return.
class HeroSelenaAbility : public RepeatingAbility {
public:
    // The ring of lights, and the second ring of the ultimate, which rotates in the opposite direction.
    const Template *bulletPrefab = nullptr, *bulletReversePrefab = nullptr;
    const Template *wispPrefab = nullptr, *flamePrefab = nullptr;  // a single light and its trail of fire
    float FlameTimeExit = 1;
    FIELDS(bulletPrefab, bulletReversePrefab, wispPrefab, flamePrefab, FlameTimeExit)

private:
    enum Branch { Larger, Fiery, Returning };

    TitanModifiers GetTitanModifiers() const override { return TitanModifiers::MakeUnchanged(); }

    Routine Activate(Evolutions evolutions) override {
        float rotationSpeed = Tuning().SelenaSpeedRotateWisp;
        RunUntilHeroDies(RunRing(bulletPrefab, rotationSpeed, evolutions));
        if (evolutions[Ultimate]) RunUntilHeroDies(RunRing(bulletReversePrefab, -rotationSpeed, evolutions));
        co_return;
    }

    // Returns the base damage of a light. Equipment bonuses for abilities do not apply.
    float GetLightDamage() const { return GetBaseDmg() / dmgMulInEquipment; }

    Routine RunRing(const Template* prefab, float rotationSpeed, Evolutions evolutions) {
        auto& config = Tuning();
        auto& ring = *Pool::Spawn<Knife>(*prefab, hero->Owner());
        Hold ringHold = Pool::KeepSpawned(ring.Owner());
        float lightSize = evolutions[Larger] ? config.SelenaWispElvolveSizeMul : config.SelenaWispSizeMul;
        ring.Speed = rotationSpeed;
        ring.SetAttack(*hero, [this] { return MakeStrike(GetLightDamage() * Tuning().SelenaDmgRotate); });
        ring.SetBladeCount(config.SelenaNumberWisp);
        ring.SetScale(lightSize);
        co_await Seconds(config.SelenaTimeRotateWisp);
        Sound::Play("throw", Owner());
        for (auto& light : ring.Owner().Children())
            RunUntilHeroDies(FlyOutwards(light->WorldPosition(), light->WorldRotation(), lightSize, evolutions));
    }

    Routine FlyOutwards(Point startPosition, float angle, float size, Evolutions evolutions) {
        auto& config = Tuning();
        Object& light = SpawnLight(startPosition, GetLightDamage() * config.SelenaDmgFly, size, evolutions);
        Hold lightHold = Pool::KeepSpawned(light);
        light.Rotation = angle;
        FlyForward(light, config.SelenaSpeedFlyWisp);
        co_await Seconds(config.SelenaTimeFlyWisp);
        if (evolutions[Returning]) RunUntilHeroDies(ReturnToHero(light.WorldPosition(), size, evolutions));
    }

    // Holds a light in place without dealing damage, then moves it back to the hero.
    Routine ReturnToHero(Point startPosition, float size, Evolutions evolutions) {
        auto& config = Tuning();
        Object& light = SpawnLight(startPosition, GetLightDamage() * config.SelenaDmgRotate, size, evolutions);
        Hold lightHold = Pool::KeepSpawned(light);
        light.GetComponent<Area>()->SetEnabled(false);
        co_await Seconds(config.SelenaBoomerangDelay);
        light.GetComponent<Area>()->SetEnabled(true);
        co_await FlyTowardsObject(light, hero->Owner(), config.SelenaBoomerangSpeedFly);
    }

    Object& SpawnLight(Point position, float damage, float size, const Evolutions& evolutions) const {
        constexpr float flameSize = 1;
        Object& light = Bullet::Spawn(*wispPrefab, position, MakeStrike(damage), Bullet::UnlimitedHits, size).Owner();
        light.GetComponent<Area>()->SetEnabled(true);  // may still be disabled from its previous use
        if (evolutions[Fiery])
            LeaveFlameTrail(light, *flamePrefab, MakeStrike(damage * Tuning().SelenaFlameDmgMul),
                            Tuning().SelenaFlameStepDistance, flameSize, FlameTimeExit);
        return light;
    }
};
COMPONENT(HeroSelenaAbility);
}  // namespace
