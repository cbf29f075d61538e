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
    return "<size=36><color=#00FF60>" + FormatNumber(value, "#.##") + "</color></size>";
}

// Converts a fraction to a percentage. For abilities that give coins or health, ignores the fraction and returns the
// amount in the current zone.
float GetDisplayedValue(const AbilityEntity& a, float fraction) {
    auto* zone = Base::AbilityExtraConfigTable.Find(Live::Zone.Zone);
    if (a.Type == AbilityType::ClaimCoin) return zone ? float(zone->CoinAbility) : 0;
    if (a.Type == AbilityType::HealPercentHp) return zone ? zone->HealAbility : 0;
    return fraction * 100;
}

// Returns the value that is displayed for every level of such an ability, or nullopt if the value depends on the level.
std::optional<float> FindFixedImprovement(AbilityType type) {
    if (type == AbilityType::IncreaseSize) return Tuning().IncreaseSize_Fix;
    if (type == AbilityType::CooldownReduction) return Tuning().ReduceCooldown_Fix;
    if (type == AbilityType::DamageReduction) return Tuning().ReduceDamage_Fix;
    if (type == AbilityType::IncreaseDuration) return Tuning().IncreaseDuration_Fix;
    return {};
}

// Returns the value that the description of a new ability shows.
float GetInitialValue(const AbilityEntity& a) {
    if (a.Base.empty()) return GetDisplayedValue(a, 0);
    bool isPercentAlready = a.Base[0].Type == AbilityUp::Receive;
    return isPercentAlready ? a.Base[0].Value : GetDisplayedValue(a, a.Base[0].Value);
}

// Whether the ability has its own text for improvements. All other abilities share one text for each type of
// improvement.
bool HasOwnText(const AbilityEntity& a) {
    using enum AbilityType;
    return a.Type == IncreaseSize || a.Type == IncreaseDuration || a.Type == IncreasePlayerSpeed ||
           a.Type == IncreaseMaxHpHero;
}

// Returns the improvement as a fraction of the ability's initial value. Some steps are already stored as fractions.
float GetRelativeImprovement(const AbilityEntity& a, const AbilityUpData& step) {
    bool isFraction =
        a.Replace || HasOwnText(a) || step.Type == AbilityUp::DmgReduction || step.Type == AbilityUp::CooldownReduction;
    auto base = std::ranges::find(a.Base, step.Type, &AbilityUpData::Type);
    if (isFraction || base == a.Base.end() || base->Value == 0) return step.Value;
    return step.Value / base->Value;
}

std::string DescribeImprovement(const AbilityEntity& a, const AbilityUpData& step) {
    float value = step.Type == AbilityUp::Number ? step.Value : GetDisplayedValue(a, GetRelativeImprovement(a, step));
    return Tr("Ability_Level_Up/" + (HasOwnText(a) ? GetEnumName(a.Type) : GetEnumName(step.Type)),
              HighlightNumber(FindFixedImprovement(a.Type).value_or(value)));
}
}  // namespace

std::string AbilityDisplay::GetNameTranslationKey(const AbilityEntity& ability) {
    return "Ability_Name/" + std::to_string(ability.Index);
}

std::string AbilityDisplay::GetIconName(const AbilityEntity& ability) { return "IconAbility/" + ability.GetIconName(); }

std::string AbilityDisplay::GetUltimateIconName(const AbilityEntity& ability, const AbilityEntity* consumedAbility) {
    std::string ultimateIcon =
        GetIconName(ability) + "_3" + (consumedAbility ? "_" + std::to_string(consumedAbility->Index) : "");
    return Picture::Find(ultimateIcon) ? ultimateIcon : GetIconName(ability);
}

std::string AbilityDisplay::GetNextUpgradeDescription(const AbilityEntity& ability,
                                                      const AbilityEntity* consumedAbility, bool includeLevelNumber) {
    std::string index = std::to_string(ability.Index);
    if (Cards::IsNextUpgradeUltimate(ability))
        return Tr("Ultimate_Desc/" + index + (consumedAbility ? "_" + std::to_string(consumedAbility->Index) : ""));
    if (Cards::IsNextUpgradeBranch(ability)) return Tr("Levels that can evolve");
    std::string headline;
    if (includeLevelNumber)
        headline =
            "<size=45><color=#00FF05>" + Tr("Level {0}:", Cards::GetAbilityLevel(ability) + 1) + "</color></size>\n";
    if (auto* step = Cards::FindNextLevelBonus(ability)) return headline + DescribeImprovement(ability, *step);
    return Tr("Ability_Description/" + index, HighlightNumber(GetInitialValue(ability)));
}

std::string AbilityDisplay::GetLearntIconName(const AbilityEntity& ability) {
    return Cards::HasLearntBranch(ability, Ultimate) ? GetUltimateIconName(ability, Cards::FindMergedAbility(ability))
                                                     : GetIconName(ability);
}
