// Abilities that set one of the hero's values: healing, speed, range, size or armor. `Attributes` contains the value
// for the ability's current level, which replaces that of the previous level. StackingAbilities.cpp contains the
// abilities whose levels add up.
#include "battle/abilities/AbstractAbility.h"
#include "battle/fighters/Hero.h"
#include "framework/Events.h"

namespace {
class AbilityHeal : public AbstractAbility {
    void OnLevelUp() override { hero->SetHealValue(Attributes.Hp, Entity->Index); }
};
COMPONENT(AbilityHeal);

// Increases the base speed, which no other ability changes. Temporary boosts are added to it.
class AbilityIncreaseSpeed : public AbstractAbility {
    void OnLevelUp() override {
        const bool isFirstLevel = Attributes.Level == 1;
        if (isFirstLevel) speedWithoutAbility = hero->SpeedMove.Base;
        hero->SpeedMove.Base = speedWithoutAbility * (1 + Attributes.Speed);
    }
    float speedWithoutAbility = 0;
};
COMPONENT(AbilityIncreaseSpeed);

// Attracts experience orbs from a greater distance.
class AbilityMagnet : public AbstractAbility {
    void OnLevelUp() override { hero->OrbRangeFactor.Base = 1 + Attributes.MagnetRadiusBonus; }
};
COMPONENT(AbilityMagnet);

// Enlarges the hero.
class AbilityGrowth : public AbstractAbility {
    void OnLevelUp() override { hero->SetSize(Attributes.Size); }
};
COMPONENT(AbilityGrowth);

// Reduces the damage of each hit on the hero. Has no effect while the hero is the titan.
class AbilityDamageReduction : public AbstractAbility {
    void OnWake() override { Listen(On::BeforeHitHero, &AbilityDamageReduction::ReduceDamage); }
    // Called before the hit is applied. `hit.Damage` refers to the damage of the hit, so that listeners can change it.
    void ReduceDamage(const HeroHitData& hit) {
        constexpr float maxReduction = .9f;  // so that the hero can always be hurt
        if (&hit.Target != hero || hero->IsTitan) return;
        hit.Damage.Value *= 1 - std::clamp(Attributes.DmgReduction, 0.f, maxReduction);
    }
};
COMPONENT(AbilityDamageReduction);
}  // namespace
