/*
 * Protects the hero at the moment of a hit. The listener runs before the damage is applied: it
 * starts the protection if no cooldown is running, then sends the damage through the shield if
 * there is one. The protection also pushes enemies away and, depending on the evolutions, adds a
 * barrier and boosts. Cooldown and boost run under separate handles.
 */
#include "battle/abilities/AbstractAbility.h"
#include "battle/attacks/Shield.h"
#include "battle/fighters/Hero.h"
#include "engine/world/Pool.h"
#include "engine/world/World.h"
#include "framework/Events.h"
#include "save/Tuning.h"

namespace {
// A shield that appears when the hero is hit, followed by a cooldown.
class AbilityAmulet : public AbstractAbility {
public:
    // The shield around the hero, and a barrier against enemies.
    const Template *shieldPrefab = nullptr, *amuletShieldPrb = nullptr;
    const Template* botShieldPrb = nullptr;  // barrier against other heroes, used for bots
    FIELDS(shieldPrefab, amuletShieldPrb, botShieldPrb)

private:
    enum Branch { Warding, Quick, Whirling };  // improvements that the player can choose

    void OnWake() override { Listen(On::BeforeHitHero, &AbilityAmulet::OnBeforeHit); }

    void OnBeforeHit(const HeroHitData& hit) {
        // The event also reports hits on other heroes, which must not trigger this hero's shield.
        if (&hit.Target != hero || hero->IsTitan) return;
        if (!cooldown.IsRunning()) RunAbilityRoutine(cooldown, ProtectHeroAndWaitForCooldown());
        if (shield) hit.Damage.Value = shield->Hit(hit.Damage.Value);
    }

    Routine ProtectHeroAndWaitForCooldown() {
        // Read once, so that the barrier, the boost and the cooldown all follow the same set of
        // evolutions.
        Evolutions evolutions = GetUnlockedEvolutions();
        StartShield();
        hero->PushEnemiesAway();
        if (evolutions[Warding]) SpawnBarrier();
        Run(boost, BoostHero(evolutions));
        co_await Seconds(GetCooldown(evolutions));
    }

    void StartShield() {
        constexpr float baseDuration = 1;  // seconds, without the hero's bonuses
        // A shield that still exists is used again and gets new values below.
        if (!shield) shield = Pool::Spawn<Shield>(*shieldPrefab, *hero->content);
        // With 200 maximum health and a `Shield` value of 0.3, the limit is 60 damage.
        const float maxAbsorbedDamage = hero->MaxHp * Attributes.Shield;
        shield->Set(*hero, maxAbsorbedDamage, GetDuration(baseDuration));
    }

    void SpawnBarrier() {
        const Template& prefab = hero->IsPlayer ? *amuletShieldPrb : *botShieldPrb;
        Object& barrier = Pool::Spawn(prefab, World::GetScene());
        barrier.SetWorldPosition(hero->Position());
        Pool::ReleaseAfter(barrier, Tuning().TimeShieldAmulet);
    }

    Routine BoostHero(Evolutions evolutions) {
        auto& config = Tuning();
        // Stays empty without `Whirling`. Otherwise it has to live until the routine ends, which
        // is why it is declared outside the `if`.
        ScopedHold rotationBoost;
        if (evolutions[Whirling])
            rotationBoost = hero->RotateSpeed.AddTemporarily(config.PerSpeedIncreaseAmulet * hero->Entity->RotateSpeed);
        if (evolutions[Quick]) co_await hero->BoostSpeed(config.PerKnifeSpeedIncreaseAmulet, config.TimeShieldAmulet);
        else co_await Seconds(config.TimeShieldAmulet);
    }

    Ref<Shield> shield;
    RoutineHandle cooldown, boost;
};
COMPONENT(AbilityAmulet);
}  // namespace
