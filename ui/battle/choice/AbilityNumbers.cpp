// Descriptions contain three kinds of numbers:
// - an amount, if the ability only gives coins or health once
// - a count, if the upgrade adds objects such as rockets
// - a percentage for all other upgrades. The tables store fractions, such as 0.5 for 50%.
#include "ui/battle/choice/AbilityNumbers.h"

#include "content/battle/AbilityChoice.h"
#include "save/Tuning.h"
#include "save/run/Zone.h"

namespace {
// Returns how many coins or how much health an ability with an instant effect gives in the current zone.
float GetInstantAmount(AbilityType type) {
    const auto* zone = Base::AbilityExtraConfigTable.Find(Live::Zone.Zone);
    if (!zone) return 0;
    return type == AbilityType::ClaimCoin ? float(zone->CoinAbility) : zone->HealAbility;
}

// Returns the percentage that is the same at each level, or nullopt if the ability has none.
std::optional<float> FindFixedPercentage(AbilityType type) {
    if (type == AbilityType::IncreaseSize) return Tuning().IncreaseSize_Fix;
    if (type == AbilityType::CooldownReduction) return Tuning().ReduceCooldown_Fix;
    if (type == AbilityType::DamageReduction) return Tuning().ReduceDamage_Fix;
    if (type == AbilityType::IncreaseDuration) return Tuning().IncreaseDuration_Fix;
    return std::nullopt;
}

// Returns by how many percent an improvement increases the initial value. For example, if the damage starts at 0.8 and
// gains 0.4, returns 50. If the ability has no such initial value, or if the improvement replaces it, returns the
// improvement itself in percent.
float GetPercentageOfInitialValue(const AbilityEntity& ability, const AbilityUpData& improvement) {
    const auto initialValue = std::ranges::find(ability.Base, improvement.Type, &AbilityUpData::Type);
    const bool addsToInitialValue = initialValue != ability.Base.end() && !ability.Replace;
    const float reference = addsToInitialValue ? initialValue->Value : 1;
    return improvement.Value / reference * 100;
}
}  // namespace

float AbilityNumbers::GetInitialNumber(const AbilityEntity& ability) {
    if (ability.HasOnlyInstantEffect()) return GetInstantAmount(ability.Type);
    if (ability.Base.empty()) return 0;
    const AbilityUpData& mainValue = ability.Base.front();
    const bool isStoredAsPercentage = mainValue.Type == AbilityUp::Receive;  // the only exception in the tables
    return isStoredAsPercentage ? mainValue.Value : mainValue.Value * 100;
}

float AbilityNumbers::GetImprovementNumber(const AbilityEntity& ability, const AbilityUpData& improvement) {
    const bool isCount = improvement.Type == AbilityUp::Number;
    if (ability.HasOnlyInstantEffect()) return GetInstantAmount(ability.Type);
    if (isCount) return improvement.Value;
    const std::optional<float> fixedPercentage = FindFixedPercentage(ability.Type);
    return fixedPercentage ? *fixedPercentage : GetPercentageOfInitialValue(ability, improvement);
}
