#include "ui/battle/choice/AbilityLook.h"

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
    return Tr("Ability_Level_Up/" + (HasOwnText(a) ? NameOf(a.Type) : NameOf(step.Type)),
              HighlightNumber(FindFixedImprovement(a.Type).value_or(value)));
}
}  // namespace

std::string AbilityLook::GetNameKey(const AbilityEntity& ability) {
    return "Ability_Name/" + std::to_string(ability.Index);
}

std::string AbilityLook::GetIcon(const AbilityEntity& ability) { return "IconAbility/" + ability.GetIconName(); }

std::string AbilityLook::GetUltimateIcon(const AbilityEntity& ability, const AbilityEntity* merged) {
    std::string ultimateIcon = GetIcon(ability) + "_3" + (merged ? "_" + std::to_string(merged->Index) : "");
    return Picture::Find(ultimateIcon) ? ultimateIcon : GetIcon(ability);
}

std::string AbilityLook::DescribeNextStep(const AbilityEntity& ability, const AbilityEntity* merged, bool withLevel) {
    std::string index = std::to_string(ability.Index);
    if (Cards::IsUltimateDue(ability))
        return Tr("Ultimate_Desc/" + index + (merged ? "_" + std::to_string(merged->Index) : ""));
    if (Cards::IsBranchDue(ability)) return Tr("Levels that can evolve");
    std::string headline;
    if (withLevel)
        headline = "<size=45><color=#00FF05>" + Tr("Level {0}:", Cards::GetLevel(ability) + 1) + "</color></size>\n";
    if (auto* step = Cards::FindNextImprovement(ability)) return headline + DescribeImprovement(ability, *step);
    return Tr("Ability_Description/" + index, HighlightNumber(GetInitialValue(ability)));
}

std::string AbilityLook::GetOwnedIcon(const AbilityEntity& ability) {
    return Cards::HasBranch(ability, Ultimate) ? GetUltimateIcon(ability, Cards::FindMerged(ability))
                                               : GetIcon(ability);
}
