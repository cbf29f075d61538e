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
        RunUntilHeroDies(RunRing(bulletPrefab, 1, evolutions));
        if (evolutions[Ultimate]) RunUntilHeroDies(RunRing(bulletReversePrefab, -1, evolutions));
        co_return;
    }

    // Returns the base damage of a light. Equipment bonuses for abilities do not apply.
    float GetLightDamage() const { return GetBaseDmg() / dmgMulInEquipment; }

    Routine RunRing(const Template* prefab, float rotationSign, Evolutions evolutions) {
        auto& config = Tuning();
        auto& ring = *Pool::Spawn<Knife>(*prefab, hero->Owner());
        Hold ringHold = Pool::KeepSpawned(ring.Owner());
        float size = evolutions[Larger] ? config.SelenaWispElvolveSizeMul : config.SelenaWispSizeMul;
        ring.Speed = rotationSign * config.SelenaSpeedRotateWisp;
        ring.Set(*hero, [this] { return MakeStrike(GetLightDamage() * Tuning().SelenaDmgRotate); });
        ring.SetNet(config.SelenaNumberWisp);
        ring.SetScale(size);
        co_await Seconds(config.SelenaTimeRotateWisp);
        Sound::Play("throw", Owner());
        for (auto& light : ring.Owner().Children())
            RunUntilHeroDies(FlyOutwards(light->WorldPosition(), light->WorldRotation(), size, evolutions));
    }

    Routine FlyOutwards(Point start, float angle, float size, Evolutions evolutions) {
        auto& config = Tuning();
        Object& wisp = SpawnLight(start, GetLightDamage() * config.SelenaDmgFly, size, evolutions);
        Hold wispHold = Pool::KeepSpawned(wisp);
        wisp.Rotation = angle;
        FlyForward(wisp, config.SelenaSpeedFlyWisp);
        co_await Seconds(config.SelenaTimeFlyWisp);
        if (evolutions[Returning]) RunUntilHeroDies(ReturnToHero(wisp.WorldPosition(), size, evolutions));
    }

    // Holds a light in place without dealing damage, then moves it back to the hero.
    Routine ReturnToHero(Point start, float size, Evolutions evolutions) {
        auto& config = Tuning();
        Object& wisp = SpawnLight(start, GetLightDamage() * config.SelenaDmgRotate, size, evolutions);
        Hold wispHold = Pool::KeepSpawned(wisp);
        wisp.GetComponent<Area>()->SetEnabled(false);
        co_await Seconds(config.SelenaBoomerangDelay);
        wisp.GetComponent<Area>()->SetEnabled(true);
        co_await FlyTowardsObject(wisp, hero->Owner(), config.SelenaBoomerangSpeedFly);
    }

    Object& SpawnLight(Point position, float damage, float size, const Evolutions& evolutions) const {
        auto& config = Tuning();
        Object& wisp = Bullet::Spawn(*wispPrefab, position, MakeStrike(damage), Bullet::UnlimitedHits, size).Owner();
        wisp.GetComponent<Area>()->SetEnabled(true);  // may still be disabled from its previous use
        if (evolutions[Fiery])
            LeaveFlameTrail(wisp, *flamePrefab, MakeStrike(damage * config.SelenaFlameDmgMul),
                            config.SelenaFlameStepDistance, 1, FlameTimeExit);
        return wisp;
    }
};
COMPONENT(HeroSelenaAbility)
}  // namespace
