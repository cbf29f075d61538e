// Texts and pictures of abilities. Most of this file finds out which number a description shows, because the tables
// store the improvements of some abilities as amounts and those of others as fractions.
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

// Converts a fraction to a percentage. For abilities that give coins or health, ignores the fraction and returns the
// amount in the current zone.
float GetDisplayedValue(const AbilityEntity& ability, float fraction) {
    auto* zone = Base::AbilityExtraConfigTable.Find(Live::Zone.Zone);
    if (ability.Type == AbilityType::ClaimCoin) return zone ? float(zone->CoinAbility) : 0;
    if (ability.Type == AbilityType::HealPercentHp) return zone ? zone->HealAbility : 0;
    return fraction * 100;
}

// Returns the value that is displayed for every level of an ability of this type. Returns nullopt if the value depends
// on the level.
std::optional<float> FindFixedImprovement(AbilityType type) {
    if (type == AbilityType::IncreaseSize) return Tuning().IncreaseSize_Fix;
    if (type == AbilityType::CooldownReduction) return Tuning().ReduceCooldown_Fix;
    if (type == AbilityType::DamageReduction) return Tuning().ReduceDamage_Fix;
    if (type == AbilityType::IncreaseDuration) return Tuning().IncreaseDuration_Fix;
    return {};
}

// Returns the value that the description of a new ability shows.
float GetInitialValue(const AbilityEntity& ability) {
    if (ability.Base.empty()) return GetDisplayedValue(ability, 0);
    const AbilityUpData& firstValue = ability.Base[0];
    const bool isPercentage = firstValue.Type == AbilityUp::Receive;  // the only values stored as percentages
    return isPercentage ? firstValue.Value : GetDisplayedValue(ability, firstValue.Value);
}

// Whether the ability has its own text for improvements. All other abilities share one text for each type of
// improvement.
bool HasOwnImprovementText(const AbilityEntity& ability) {
    using enum AbilityType;
    return ability.Type == IncreaseSize || ability.Type == IncreaseDuration || ability.Type == IncreasePlayerSpeed ||
           ability.Type == IncreaseMaxHpHero;
}

// Returns the improvement as a fraction of the ability's initial value. Some improvements are already stored as
// fractions.
float GetRelativeImprovement(const AbilityEntity& ability, const AbilityUpData& improvement) {
    const bool isStoredAsFraction = ability.Replace || HasOwnImprovementText(ability) ||
                                    improvement.Type == AbilityUp::DmgReduction ||
                                    improvement.Type == AbilityUp::CooldownReduction;
    if (isStoredAsFraction) return improvement.Value;
    auto initialValue = std::ranges::find(ability.Base, improvement.Type, &AbilityUpData::Type);
    if (initialValue == ability.Base.end() || initialValue->Value == 0) return improvement.Value;
    return improvement.Value / initialValue->Value;
}

std::string DescribeImprovement(const AbilityEntity& ability, const AbilityUpData& improvement) {
    const float value = improvement.Type == AbilityUp::Number
                            ? improvement.Value
                            : GetDisplayedValue(ability, GetRelativeImprovement(ability, improvement));
    const std::string textName =
        HasOwnImprovementText(ability) ? GetEnumName(ability.Type) : GetEnumName(improvement.Type);
    return Tr("Ability_Level_Up/" + textName, HighlightNumber(FindFixedImprovement(ability.Type).value_or(value)));
}

std::string DescribeUltimate(const AbilityEntity& ability, const AbilityEntity* mergedAbility) {
    const std::string suffix = mergedAbility ? "_" + std::to_string(mergedAbility->Index) : "";
    return Tr("Ultimate_Desc/" + std::to_string(ability.Index) + suffix);
}

std::string DescribeBranchChoice() { return Tr("Levels that can evolve"); }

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
    if (Cards::DoesNextUpgradeUnlockBranch(ability)) return DescribeBranchChoice();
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
