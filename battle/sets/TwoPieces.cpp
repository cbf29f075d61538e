#include "battle/attacks/Blasts.h"
#include "battle/sets/AbstractSetEquipmentAbility.h"
#include "framework/Events.h"

// A hero who wears two items of the same set gets one of these bonuses. Each bonus improves one ability. The classes
// are named after the set and the number of items.
namespace {
// Improves the values of an ability as soon as the hero has learnt it. There is no event for this, so a routine checks
// it in every step. The hero can also lose the ability and learn it again.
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
    float burnMul = 1;
    FIELDS(burnMul)

private:
    void Improve(AbilityAtrData& ability) const override { ability.BurnDmgMul = burnMul; }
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
    const Template* fireExplode = nullptr;
    float sizeFireExplodeMul = .6f;
    float explodeDmgMul = .6f;  // share of the hero's damage that the explosion causes in addition to the damage
    FIELDS(fireExplode, sizeFireExplodeMul, explodeDmgMul)

private:
    void OnWake() override { Listen(On::SetWukong2Ability, &Wukong2Ability::OnSetWukong2Ability); }
    // Called when a thrown sword disappears.
    void OnSetWukong2Ability(const HeroActionData& disappearedSword) {
        if (disappearedSword.Source != hero) return;
        const Strike strike = MakeNonCriticalStrike(*hero, hero->Dmg * (1 + explodeDmgMul));
        SpawnBlast(*fireExplode, disappearedSword.Position, strike, sizeFireExplodeMul);
    }
};
COMPONENT(Wukong2Ability);

// The bombs of planes leave fires.
class Swat2Ability : public AbstractSetEquipmentAbility {
public:
    const Template* fireFlame = nullptr;
    float timeExit = 3, dmgMul = .4f, sizeMul = 1.2f;
    FIELDS(fireFlame, timeExit, dmgMul, sizeMul)

private:
    void OnWake() override { Listen(On::AirBombEvent, &Swat2Ability::OnAirBombEvent); }
    void OnAirBombEvent(const HeroActionData& bomb) {
        if (bomb.Source != hero) return;
        SpawnFlames(*fireFlame, bomb.Position, MakeStrike(*hero, hero->Dmg * dmgMul),
                    {.Size = sizeMul, .Duration = timeExit});
    }
};
COMPONENT(Swat2Ability);
}  // namespace
