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
    enum Branch { Warding, Quick, Whirling };

    void OnWake() override { Listen(On::BeforeHitHero, &AbilityAmulet::OnBeforeHit); }

    void OnBeforeHit(const HeroHitData& hit) {
        if (&hit.Target != hero || hero->IsTitan) return;
        if (!cooldown.IsRunning()) RunAbilityRoutine(cooldown, Protect());
        if (shield) hit.Damage.Value = shield->Hit(hit.Damage.Value);
    }

    Routine Protect() {
        Evolutions evolutions = GetUnlockedEvolutions(Entity->Index);
        if (!shield) shield = Pool::Spawn<Shield>(*shieldPrefab, *hero->content);
        constexpr float baseDuration = 1;
        constexpr bool dealsDamage = false;
        shield->Set(*hero, hero->MaxHp * Attributes.Shield, GetDuration(baseDuration), dealsDamage);
        hero->CreateAmulet();
        if (evolutions[Warding]) {
            Object& barrier = Pool::Spawn(hero->IsPlayer ? *amuletShieldPrb : *botShieldPrb, World::GetScene());
            barrier.SetWorldPosition(hero->Position());
            Pool::Release(barrier, Tuning().TimeShieldAmulet);
        }
        Run(boost, BoostHero(evolutions));
        co_await Seconds(GetCooldown(evolutions));
    }

    Routine BoostHero(Evolutions evolutions) {
        auto& config = Tuning();
        Hold rotationBoost = hero->RotateSpeed.AddTemporarily(
            evolutions[Whirling] ? config.PerSpeedIncreaseAmulet * hero->Entity->RotateSpeed : 0);
        if (evolutions[Quick]) co_await hero->BoostSpeed(config.PerKnifeSpeedIncreaseAmulet, config.TimeShieldAmulet);
        else co_await Seconds(config.TimeShieldAmulet);
    }

    Ref<Shield> shield;
    RoutineHandle cooldown, boost;
};
COMPONENT(AbilityAmulet)
}  // namespace
