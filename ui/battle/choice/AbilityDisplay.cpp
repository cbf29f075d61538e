// Texts and pictures of abilities. A description contains one number, which is a percentage, an amount of coins or
// health, or a count.
#include "ui/battle/choice/AbilityDisplay.h"

#include "battle/abilities/Cards.h"
#include "battle/abilities/Evolutions.h"
#include "content/battle/AbilityChoice.h"
#include "engine/base/Format.h"
#include "engine/device/Language.h"
#include "engine/pictures/Picture.h"
#include "save/Tuning.h"
#include "save/run/Zone.h"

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
float GetInitialValue(const AbilityEntity& ability) {
    if (ability.HasOnlyInstantEffect()) return GetInstantAmount(ability.Type);
    if (ability.Base.empty()) return 0;  // the description contains no number
    const AbilityUpData& mainValue = ability.Base[0];
    const bool isStoredAsPercentage = mainValue.Type == AbilityUp::Receive;  // all other values are fractions
    return isStoredAsPercentage ? mainValue.Value : mainValue.Value * 100;
}

// Returns the percentage that every level of an ability of this type shows. Returns nullopt if it depends on the level.
std::optional<float> FindFixedPercentage(AbilityType type) {
    if (type == AbilityType::IncreaseSize) return Tuning().IncreaseSize_Fix;
    if (type == AbilityType::CooldownReduction) return Tuning().ReduceCooldown_Fix;
    if (type == AbilityType::DamageReduction) return Tuning().ReduceDamage_Fix;
    if (type == AbilityType::IncreaseDuration) return Tuning().IncreaseDuration_Fix;
    return std::nullopt;
}

// Returns the number in the description of an improvement. It is usually a percentage of the initial value. For
// example, if an ability starts with a damage of 0.8 and gains 0.4, the description says "Damage +50%".
float GetImprovementValue(const AbilityEntity& ability, const AbilityUpData& improvement) {
    if (ability.HasOnlyInstantEffect()) return GetInstantAmount(ability.Type);
    if (const std::optional<float> percentage = FindFixedPercentage(ability.Type)) return *percentage;
    if (improvement.Type == AbilityUp::Number) return improvement.Value;
    const auto initialValue = std::ranges::find(ability.Base, improvement.Type, &AbilityUpData::Type);
    const bool isNewTotal = ability.Replace || initialValue == ability.Base.end();  // stored as a fraction
    return isNewTotal ? improvement.Value * 100 : improvement.Value / initialValue->Value * 100;
}

std::string DescribeImprovement(const AbilityEntity& ability, const AbilityUpData& improvement) {
    using enum AbilityType;
    // All other abilities share one text for each type of improvement.
    static const std::set<AbilityType> typesWithOwnText = {IncreaseSize, IncreaseDuration, IncreasePlayerSpeed,
                                                           IncreaseMaxHpHero};
    const bool hasOwnText = typesWithOwnText.contains(ability.Type);
    const std::string textName = hasOwnText ? GetEnumName(ability.Type) : GetEnumName(improvement.Type);
    return Tr("Ability_Level_Up/" + textName, HighlightNumber(GetImprovementValue(ability, improvement)));
}

std::string DescribeUltimate(const AbilityEntity& ability, const AbilityEntity* mergedAbility) {
    const std::string suffix = mergedAbility ? "_" + std::to_string(mergedAbility->Index) : "";
    return Tr("Ultimate_Desc/" + std::to_string(ability.Index) + suffix);
}

std::string DescribeAbility(const AbilityEntity& ability) {
    return Tr("Ability_Description/" + std::to_string(ability.Index), HighlightNumber(GetInitialValue(ability)));
}

std::string GetNextLevelHeadline(const AbilityEntity& ability) {
    const int nextLevel = Cards::GetAbilityLevel(ability) + 1;
    return "<size=45><color=green>" + Tr("Level {0}:", nextLevel) + "</color></size>\n";
}
}  // namespace

std::string AbilityDisplay::GetNameTranslationKey(const AbilityEntity& ability) {
    return "Ability_Name/" + std::to_string(ability.Index);
}

std::string AbilityDisplay::GetIconName(const AbilityEntity& ability) { return "IconAbility/" + ability.GetIconName(); }

std::string AbilityDisplay::GetUltimateIconName(const AbilityEntity& ability, const AbilityEntity* otherMergedAbility) {
    const std::string suffix = otherMergedAbility ? "_" + std::to_string(otherMergedAbility->Index) : "";
    const std::string ultimateIcon = GetIconName(ability) + "_3" + suffix;
    return Picture::Find(ultimateIcon) ? ultimateIcon : GetIconName(ability);
}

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

std::string AbilityDisplay::GetCurrentIconName(const AbilityEntity& learntAbility) {
    return Cards::HasLearntBranch(learntAbility, Ultimate)
               ? GetUltimateIconName(learntAbility, Cards::FindAbilityMergedInto(learntAbility))
               : GetIconName(learntAbility);
}
