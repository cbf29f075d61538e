#include "battle/attacks/Blasts.h"
#include "battle/sets/AbstractSetEquipmentAbility.h"
#include "framework/Events.h"

// A hero who wears two items of the same set gets one of these bonuses. Each bonus improves one ability. The classes
// are named after the set and the number of items.
namespace {
// Improves the values of an ability as soon as the hero has learnt it. Checks this in every step, because the hero can
// also lose the ability and learn it again.
template <AbilityType Kind>
class ImprovedAbility : public AbstractSetEquipmentAbility {
    virtual void Improve(AbilityAtrData& ability) const = 0;

    void Apply() override { RunAbilityRoutine(ImproveWheneverLearnt()); }
    Routine ImproveWheneverLearnt() {
        Ref<AbstractAbility> improvedAbility;
        for (;;) {
            AbstractAbility* activeAbility = host->FindAbility(Kind);
            const bool isNewlyLearnt = activeAbility && activeAbility != improvedAbility;
            if (isNewlyLearnt) {
                Improve(activeAbility->Attributes);
                improvedAbility = activeAbility;
            }
            co_await NextStep();
        }
    }
};

// All rockets are critical hits.
class Iron2Ability : public ImprovedAbility<AbilityType::Rocket> {
    void Improve(AbilityAtrData& ability) const override { ability.FixCritRate = 100; }
};
COMPONENT(Iron2Ability);

// Beams burn their targets.
class Super2Ability : public ImprovedAbility<AbilityType::Xray> {
public:
    float burnFactor = 1;
    FIELDS(StoredAs("burnMul") = burnFactor)

private:
    void Improve(AbilityAtrData& ability) const override { ability.BurnDmgMul = burnFactor; }
};
COMPONENT(Super2Ability);

// Circling lights push their targets away.
class Captain2Ability : public ImprovedAbility<AbilityType::Wisp> {
public:
    float force = 5;
    FIELDS(force)

private:
    void Improve(AbilityAtrData& ability) const override { ability.ForceValue = force; }
};
COMPONENT(Captain2Ability);

// Lightning strikes more often.
class Thor2Ability : public ImprovedAbility<AbilityType::Lighting> {
    void Improve(AbilityAtrData& ability) const override { ability.Number += Tuning().Thor2_IncreaseLightingTarget; }
};
COMPONENT(Thor2Ability);

// More meteors fall.
class Bat2Ability : public ImprovedAbility<AbilityType::Meteorite> {
    void Improve(AbilityAtrData& ability) const override { ability.Number += Tuning().Bat2_IncreaseMeteorite; }
};
COMPONENT(Bat2Ability);

// Thrown swords explode where they disappear.
class Wukong2Ability : public AbstractSetEquipmentAbility {
public:
    const Template* explosionPrefab = nullptr;
    float explosionSize = .6f;
    float additionalDamage = .6f;  // share of the hero's damage that the explosion causes in addition to the damage
    FIELDS(StoredAs("fireExplode") = explosionPrefab, StoredAs("sizeFireExplodeMul") = explosionSize,
           StoredAs("explodeDmgMul") = additionalDamage)

private:
    void OnWake() override { Listen(On::SetWukong2Ability, &Wukong2Ability::Explode); }
    void Explode(const HeroActionData& disappearedSword) {
        if (disappearedSword.Source != hero) return;
        const Strike strike = MakeNonCriticalStrike(*hero, hero->Dmg * (1 + additionalDamage));
        SpawnBlast(*explosionPrefab, disappearedSword.Position, strike, explosionSize);
    }
};
COMPONENT(Wukong2Ability);

// The bombs of planes leave fires.
class Swat2Ability : public AbstractSetEquipmentAbility {
public:
    const Template* firePrefab = nullptr;
    float duration = 3, damageFactor = .4f, size = 1.2f;
    FIELDS(StoredAs("fireFlame") = firePrefab, StoredAs("timeExit") = duration, StoredAs("dmgMul") = damageFactor,
           StoredAs("sizeMul") = size)

private:
    void OnWake() override { Listen(On::AirBombEvent, &Swat2Ability::LeaveFire); }
    void LeaveFire(const HeroActionData& bomb) {
        if (bomb.Source != hero) return;
        SpawnFlames(*firePrefab, bomb.Position, MakeStrike(*hero, hero->Dmg * damageFactor), size, duration);
    }
};
COMPONENT(Swat2Ability);
}  // namespace
