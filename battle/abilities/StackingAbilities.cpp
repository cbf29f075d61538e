// Abilities that change the hero once at each pick, so that several picks add up. Only AbilityExpBoost acts at the
// first pick alone. StatAbilities.cpp contains the abilities that set a value instead.
#include "battle/abilities/AbstractAbility.h"
#include "battle/fighters/Hero.h"
#include "content/battle/AbilityChoice.h"
#include "engine/world/Pool.h"
#include "save/run/Zone.h"

namespace {
// Each pick increases the damage by the same percentage. This percentage is in the table column `LevelUp` and not in
// `Base`, so `Attributes` does not contain it.
class AbilityIncreaseDmgHero : public AbstractAbility {
public:
    const Template* effMaxDmg = nullptr;
    FIELDS(effMaxDmg)

private:
    const Template* GetSelectionEffect() const override { return effMaxDmg; }
    void OnLevelUp() override {
        if (Entity->LevelUp.empty()) return;
        const float damageIncrease = Entity->LevelUp.front().Value * GetEquipmentFactor();  // .1 = 10 % more
        hero->Dmg.Base += hero->Dmg.Base * damageIncrease;
    }
};
COMPONENT(AbilityIncreaseDmgHero);

// Each pick increases the maximum health by a share of the current health, so it helps healthy heroes most.
class AbilityIncreaseMaxHpHero : public AbstractAbility {
public:
    const Template* effMaxHp = nullptr;
    FIELDS(effMaxHp)

private:
    const Template* GetSelectionEffect() const override { return effMaxHp; }
    void OnLevelUp() override { hero->AddMaxHp(hero->Hp * Attributes.Hp); }
};
COMPONENT(AbilityIncreaseMaxHpHero);

// Each pick increases the luck, which the ability table calls `Receive`.
class AbilityCoin : public AbstractAbility {
    void OnLevelUp() override { hero->Luck += Attributes.Receive; }
};
COMPONENT(AbilityCoin);

// Multiplies the player's experience bonus. Only the first level has an effect.
class AbilityExpBoost : public AbstractAbility {
    void OnLevelUp() override {
        if (Attributes.Level == 1) hero->ExpBonus *= 1 + Attributes.ExpBonus;
    }
};
COMPONENT(AbilityExpBoost);

// Each pick heals the hero by a percentage of the maximum health, which depends on the zone.
class AbilityHealPercentHp : public AbstractAbility {
public:
    const Template* hpEffect = nullptr;
    FIELDS(hpEffect)

private:
    void OnLevelUp() override {
        if (auto* zone = Base::AbilityExtraConfigTable.Find(Live::Zone.Zone)) {
            const float healedPercentage = zone->HealAbility;
            hero->Heal(hero->MaxHp * healedPercentage / 100);
        }
        constexpr float effectDuration = 3;  // seconds
        if (hpEffect) Pool::ReleaseAfter(Pool::Spawn(*hpEffect, *hero->content), effectDuration);
    }
};
COMPONENT(AbilityHealPercentHp);
}  // namespace
