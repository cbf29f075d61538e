#include "battle/abilities/ApplyAbility.h"
#include "battle/fight/BattleRules.h"
#include "battle/fighters/Player.h"
#include "content/battle/AbilityChoice.h"
#include "engine/world/Pool.h"
#include "framework/Events.h"
#include "save/run/Zone.h"

// Abilities that only change the hero's health, damage, speed and other values. `Attributes` contains the values of the
// ability's current level. Most abilities set a value of the hero to that of their level. The comments name the others.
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
        const float share = Entity->LevelUp.front().Value * dmgMulInEquipment;
        hero->Dmg.Base += hero->Dmg.Base * share;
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

// Each pick adds its luck to the luck of the previous picks.
class AbilityCoin : public AbstractAbility {
    void OnLevelUp() override { hero->Luck += Attributes.Receive; }
};
COMPONENT(AbilityCoin);

class AbilityHeal : public AbstractAbility {
    void OnLevelUp() override { hero->SetHealValue(Attributes.Hp, Entity->Index); }
};
COMPONENT(AbilityHeal);

class AbilityIncreaseSpeed : public AbstractAbility {
    void OnLevelUp() override {
        const bool isFirstLevel = Attributes.Level == 1;
        if (isFirstLevel) speedWithoutAbility = hero->SpeedMove.Base;
        hero->SpeedMove.Base = speedWithoutAbility * (1 + Attributes.Speed);
    }
    float speedWithoutAbility = 0;
};
COMPONENT(AbilityIncreaseSpeed);

class AbilityMagnet : public AbstractAbility {
    void OnLevelUp() override { hero->OrbRangeFactor.Base = 1 + Attributes.MagnetRadiusBonus; }
};
COMPONENT(AbilityMagnet);

// Multiplies the player's experience bonus when the ability is learnt. Further levels have no effect.
class AbilityExpBoost : public AbstractAbility {
    void OnLevelUp() override {
        if (Attributes.Level == 1) hero->ExpBonus *= 1 + Attributes.ExpBonus;
    }
};
COMPONENT(AbilityExpBoost);

// Enlarges the hero.
class AbilityGrowth : public AbstractAbility {
    void OnLevelUp() override { hero->SetSize(Attributes.Size); }
};
COMPONENT(AbilityGrowth);

// Reduces the damage of each hit on the hero. Has no effect while the hero is the titan.
class AbilityDamageReduction : public AbstractAbility {
    void OnWake() override { Listen(On::BeforeHitHero, &AbilityDamageReduction::OnBeforeHit); }
    void OnBeforeHit(const HeroHitData& hit) {
        constexpr float maxReduction = .9f;  // so that the hero can always be hurt
        if (&hit.Target != hero || hero->IsTitan) return;
        hit.Damage.Value *= 1 - std::clamp(Attributes.DmgReduction, 0.f, maxReduction);
    }
};
COMPONENT(AbilityDamageReduction);

// Heals the hero once each time the ability is picked. The amount depends on the zone.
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
