// The description of an ability's next upgrade. It contains one number, which is a percentage, an amount of coins or
// health, or a count.
#include "battle/abilities/Cards.h"
#include "content/battle/AbilityChoice.h"
#include "engine/base/Format.h"
#include "engine/device/Language.h"
#include "save/Tuning.h"
#include "save/run/Zone.h"
#include "ui/battle/choice/AbilityDisplay.h"

namespace {
std::string HighlightNumber(float value) {
    return "<size=36><color=green>" + FormatNumber(value, "#.##") + "</color></size>";
}

// Returns how many coins or how much health an ability with an instant effect gives in the current zone.
float GetInstantAmount(AbilityType type) {
    const auto* zone = Base::AbilityExtraConfigTable.Find(Live::Zone.Zone);
    if (!zone) return 0;
    return type == AbilityType::ClaimCoin ? float(zone->CoinAbility) : zone->HealAbility;
}

// Returns the number in the description of a new ability.
float GetInitialNumber(const AbilityEntity& ability) {
    if (ability.HasOnlyInstantEffect()) return GetInstantAmount(ability.Type);
    if (ability.Base.empty()) return 0;  // the description contains no number
    const AbilityUpData& mainValue = ability.Base[0];
    const bool isStoredAsPercentage = mainValue.Type == AbilityUp::Receive;  // all other values are fractions
    return isStoredAsPercentage ? mainValue.Value : mainValue.Value * 100;
}

// Returns the percentage that the description of each level shows. Returns nullopt if it depends on the level.
std::optional<float> FindFixedPercentage(AbilityType type) {
    if (type == AbilityType::IncreaseSize) return Tuning().IncreaseSize_Fix;
    if (type == AbilityType::CooldownReduction) return Tuning().ReduceCooldown_Fix;
    if (type == AbilityType::DamageReduction) return Tuning().ReduceDamage_Fix;
    if (type == AbilityType::IncreaseDuration) return Tuning().IncreaseDuration_Fix;
    return std::nullopt;
}

// Returns the number in the description of an improvement.
float GetImprovementNumber(const AbilityEntity& ability, const AbilityUpData& improvement) {
    if (ability.HasOnlyInstantEffect()) return GetInstantAmount(ability.Type);
    if (const std::optional<float> percentage = FindFixedPercentage(ability.Type)) return *percentage;
    const bool isCount = improvement.Type == AbilityUp::Number;  // such as one more rocket
    if (isCount) return improvement.Value;
    // Usually, the number compares the improvement with the initial value. If the damage starts at 0.8 and gains 0.4,
    // players read "Damage +50%".
    const auto initialValue = std::ranges::find(ability.Base, improvement.Type, &AbilityUpData::Type);
    const bool hasInitialValue = initialValue != ability.Base.end();
    if (hasInitialValue && !ability.Replace) return improvement.Value / initialValue->Value * 100;
    return improvement.Value * 100;  // the improvement is the new total
}

std::string DescribeImprovement(const AbilityEntity& ability, const AbilityUpData& improvement) {
    using enum AbilityType;
    // All other abilities share one text for each type of improvement.
    static const std::set<AbilityType> typesWithOwnText = {IncreaseSize, IncreaseDuration, IncreasePlayerSpeed,
                                                           IncreaseMaxHpHero};
    const bool hasOwnText = typesWithOwnText.contains(ability.Type);
    const std::string textName = hasOwnText ? GetEnumName(ability.Type) : GetEnumName(improvement.Type);
    return Tr("Ability_Level_Up/" + textName, HighlightNumber(GetImprovementNumber(ability, improvement)));
}

std::string DescribeUltimate(const AbilityEntity& ability, const AbilityEntity* mergedAbility) {
    const std::string suffix = mergedAbility ? "_" + std::to_string(mergedAbility->Index) : "";
    return Tr("Ultimate_Desc/" + std::to_string(ability.Index) + suffix);
}

std::string DescribeAbility(const AbilityEntity& ability) {
    return Tr("Ability_Description/" + std::to_string(ability.Index), HighlightNumber(GetInitialNumber(ability)));
}

std::string GetNextLevelHeadline(const AbilityEntity& ability) {
    const int nextLevel = Cards::GetAbilityLevel(ability) + 1;
    return "<size=45><color=green>" + Tr("Level {0}:", nextLevel) + "</color></size>\n";
}
}  // namespace

std::string AbilityDisplay::GetNextUpgradeDescription(const AbilityEntity& ability,
                                                      const AbilityEntity* otherMergedAbility,
                                                      bool includeLevelNumber) {
    if (Cards::DoesNextUpgradeUnlockUltimate(ability)) return DescribeUltimate(ability, otherMergedAbility);
    if (Cards::DoesNextUpgradeUnlockBranch(ability)) return Tr("Levels that can evolve");
    const AbilityUpData* nextLevelBonus = Cards::FindNextLevelBonus(ability);
    if (!nextLevelBonus) return DescribeAbility(ability);
    const std::string headline = includeLevelNumber ? GetNextLevelHeadline(ability) : "";
    return headline + DescribeImprovement(ability, *nextLevelBonus);
}
