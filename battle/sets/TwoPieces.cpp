// Bonuses for heroes who wear two items of the same set. Each bonus improves one ability as soon as the hero has learnt
// it. The classes are named after the set and the number of items. TwoPieceExplosions.cpp contains the sets that react
// to swords and bombs instead.
#include "battle/sets/AbstractSetEquipmentAbility.h"

namespace {
// Improves the values of an ability. The hero can learn the ability at any time, lose it and learn it again, so a
// routine checks in every step whether there is a new one.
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
}  // namespace
