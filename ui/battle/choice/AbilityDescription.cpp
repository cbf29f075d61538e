// The description of an ability's next upgrade, for example "Level 3: Damage +50%". AbilityNumbers.cpp calculates the
// number in it.
#include "battle/abilities/Cards.h"
#include "engine/base/Format.h"
#include "engine/device/Language.h"
#include "ui/battle/choice/AbilityDisplay.h"
#include "ui/battle/choice/AbilityNumbers.h"

namespace {
std::string HighlightNumber(float value) {
    return "<size=36><color=green>" + FormatNumber(value, "#.##") + "</color></size>";
}

std::string DescribeImprovement(const AbilityEntity& ability, const AbilityUpData& improvement) {
    using enum AbilityType;
    // All other abilities share one text for each type of improvement.
    static const std::set<AbilityType> typesWithOwnText = {IncreaseSize, IncreaseDuration, IncreasePlayerSpeed,
                                                           IncreaseMaxHpHero};
    const bool hasOwnText = typesWithOwnText.contains(ability.Type);
    const std::string textName = hasOwnText ? GetEnumName(ability.Type) : GetEnumName(improvement.Type);
    return Tr("Ability_Level_Up/" + textName,
              HighlightNumber(AbilityNumbers::GetImprovementNumber(ability, improvement)));
}

std::string DescribeUltimate(const AbilityEntity& ability, const AbilityEntity* mergedAbility) {
    const std::string suffix = mergedAbility ? "_" + std::to_string(mergedAbility->Index) : "";
    return Tr("Ultimate_Desc/" + std::to_string(ability.Index) + suffix);
}

std::string DescribeAbility(const AbilityEntity& ability) {
    return Tr("Ability_Description/" + std::to_string(ability.Index),
              HighlightNumber(AbilityNumbers::GetInitialNumber(ability)));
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
