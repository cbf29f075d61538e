#include "battle/abilities/ApplyAbility.h"
#include "battle/enemies/EnemyDieData.h"
#include "battle/fight/BattleRules.h"
#include "battle/fighters/Player.h"
#include "content/Loot.h"
#include "content/battle/AbilityChoice.h"
#include "framework/Draws.h"
#include "framework/Events.h"
#include "save/Tuning.h"
#include "save/run/Zone.h"

// Abilities that improve the hero's other abilities, or give coins or health. `Attributes` contains the values of the
// ability's current level.
namespace {
// Enlarges the attacks of all abilities. Only the largest bonus counts.
class AbilityIncreaseSize : public AbstractAbility {
    void OnLevelUp() override { host->SizeBonus = std::max(host->SizeBonus, Attributes.Size); }
};
COMPONENT(AbilityIncreaseSize);

// Shortens the cooldowns of all abilities. Only the largest reduction counts.
class AbilityCooldownReduction : public AbstractAbility {
    void OnLevelUp() override {
        host->CooldownReduction = std::max(host->CooldownReduction, Attributes.CooldownReduction);
    }
};
COMPONENT(AbilityCooldownReduction);

// Extends the effects of all abilities.
class AbilityIncreaseDuration : public AbstractAbility {
    void OnLevelUp() override { host->DurationFactor = 1 + Attributes.Duration; }
};
COMPONENT(AbilityIncreaseDuration);

// Gives the player some coins each time the ability is picked. The amount depends on the zone.
class AbilityClaimCoin : public AbstractAbility {
    void OnLevelUp() override {
        if (!hero->IsPlayer) return;
        if (auto* zone = Base::AbilityExtraConfigTable.Find(Live::Zone.Zone))
            Live::Zone.IncreaseCurrency(CurrencyType::Coin, uint64_t(zone->CoinAbility));
    }
};
COMPONENT(AbilityClaimCoin);

// Sometimes drops health when the hero kills an enemy.
class AbilityEmergency : public AbstractAbility {
    void OnWake() override { Listen(On::KillEnemy, &AbilityEmergency::OnKill); }
    void OnKill(const EnemyDieData& death) {
        if (death.Agent != hero || !MathExtension::RollChance(Attributes.Rate)) return;
        BattleRules::GetCurrent().DropLoot({LootType::Hp, Tuning().PerHpEmergency}, death.Position,
                                           {.Offset = DropMotion::NoOffset});
    }
};
COMPONENT(AbilityEmergency);
}  // namespace
