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
std::string Shining(float value) {
    return "<size=36><color=#00FF60>" + FormatNumber(value, "#.##") + "</color></size>";
}

// Coins and health at once depend on the zone; everything else is a share.
float InPercent(const AbilityEntity& a, float share) {
    auto* zone = Base::AbilityExtraConfigTable.Find(Live::Zone.Zone);
    if (a.Type == AbilityType::ClaimCoin) return zone ? float(zone->CoinAbility) : 0;
    if (a.Type == AbilityType::HealPercentHp) return zone ? zone->HealAbility : 0;
    return share * 100;
}

// Four abilities tell every step with the same number.
std::optional<float> FixedStep(AbilityType type) {
    if (type == AbilityType::IncreaseSize) return Tuning().IncreaseSize_Fix;
    if (type == AbilityType::CooldownReduction) return Tuning().ReduceCooldown_Fix;
    if (type == AbilityType::DamageReduction) return Tuning().ReduceDamage_Fix;
    if (type == AbilityType::IncreaseDuration) return Tuning().IncreaseDuration_Fix;
    return {};
}

// How much an ability does when it is new.
float FirstValue(const AbilityEntity& a) {
    if (a.Base.empty()) return InPercent(a, 0);
    bool isPercentAlready = a.Base[0].Type == AbilityUp::Receive;
    return isPercentAlready ? a.Base[0].Value : InPercent(a, a.Base[0].Value);
}

// Some abilities have texts of their own for their steps; all others share one for each kind of step.
bool HasOwnText(const AbilityEntity& a) {
    using enum AbilityType;
    return a.Type == IncreaseSize || a.Type == IncreaseDuration || a.Type == IncreasePlayerSpeed ||
           a.Type == IncreaseMaxHpHero;
}

// How much a step adds, as a share of what the ability does when it is new. Some steps are such shares already.
float ShareOf(const AbilityEntity& a, const AbilityUpData& step) {
    bool isShare =
        a.Replace || HasOwnText(a) || step.Type == AbilityUp::DmgReduction || step.Type == AbilityUp::CooldownReduction;
    auto base = std::ranges::find(a.Base, step.Type, &AbilityUpData::Type);
    if (isShare || base == a.Base.end() || base->Value == 0) return step.Value;
    return step.Value / base->Value;
}

std::string Raised(const AbilityEntity& a, const AbilityUpData& step) {
    float value = step.Type == AbilityUp::Number ? step.Value : InPercent(a, ShareOf(a, step));
    return Tr("Ability_Level_Up/" + (HasOwnText(a) ? NameOf(a.Type) : NameOf(step.Type)),
              Shining(FixedStep(a.Type).value_or(value)));
}
}  // namespace

std::string AbilityLook::Name(const AbilityEntity& a) { return "Ability_Name/" + std::to_string(a.Index); }

std::string AbilityLook::Icon(const AbilityEntity& a) { return "IconAbility/" + a.IconName(); }

std::string AbilityLook::UltimateIcon(const AbilityEntity& a, const AbilityEntity* merged) {
    std::string own = Icon(a) + "_3" + (merged ? "_" + std::to_string(merged->Index) : "");
    return Picture::Find(own) ? own : Icon(a);
}

std::string AbilityLook::NextStep(const AbilityEntity& a, const AbilityEntity* merged, bool namesLevel) {
    std::string index = std::to_string(a.Index);
    if (Cards::IsUltimateDue(a))
        return Tr("Ultimate_Desc/" + index + (merged ? "_" + std::to_string(merged->Index) : ""));
    if (Cards::IsBranchDue(a)) return Tr("Levels that can evolve");
    std::string headline;
    if (namesLevel)
        headline = "<size=45><color=#00FF05>" + Tr("Upgrade level {0}:", Cards::LevelOf(a) + 1) + "</color></size>\n";
    if (auto* step = Cards::NextStep(a)) return headline + Raised(a, *step);
    return Tr("Ability_Description/" + index, Shining(FirstValue(a)));
}

std::string AbilityLook::OwnedIcon(const AbilityEntity& a) {
    return Cards::HasBranch(a, Ultimate) ? UltimateIcon(a, Cards::GivenUpFor(a)) : Icon(a);
}
