#include "ui/battle/choice/AbilityLook.h"

#include "battle/abilities/Cards.h"
#include "content/battle/AbilityChoice.h"
#include "engine/device/Language.h"
#include "engine/pictures/Picture.h"
#include "framework/Texts.h"
#include "save/run/Zone.h"

namespace {
std::string Shining(float value) {
    return "<size=36><color=#00FF60>" + MathExtension::Show(std::round(value * 100) / 100) + "</color></size>";
}

// Coins and health at once depend on the zone; everything else is a share.
float InPercent(const AbilityEntity& a, float share) {
    auto* zone = Base::AbilityExtraConfigTable.Find(Live::Zone.Zone);
    if (a.Type == AbilityType::ClaimCoin) return zone ? float(zone->CoinAbility) : 0;
    if (a.Type == AbilityType::HealPercentHp) return zone ? zone->HealAbility : 0;
    return share * 100;
}

std::string Raised(const AbilityEntity& a, const AbilityUpData& step) {
    bool hasOwnText = a.Type == AbilityType::IncreaseSize || a.Type == AbilityType::IncreaseDuration;
    auto base = std::ranges::find(a.Base, step.Type, &AbilityUpData::Type);
    bool isShare = a.Replace || hasOwnText || step.Type == AbilityUp::DmgReduction ||
                   step.Type == AbilityUp::CooldownReduction || base == a.Base.end() || base->Value == 0;
    float value =
        step.Type == AbilityUp::Number ? step.Value : InPercent(a, isShare ? step.Value : step.Value / base->Value);
    return Tr("Ability_Level_Up/" + (hasOwnText ? NameOf(a.Type) : NameOf(step.Type)), Shining(value));
}
}  // namespace

std::string AbilityLook::Name(const AbilityEntity& a) { return "Ability_Name/" + std::to_string(a.Index); }

std::string AbilityLook::Icon(const AbilityEntity& a) { return "IconAbility/" + a.IconName(); }

std::string AbilityLook::UltimateIcon(const AbilityEntity& a, const AbilityEntity* merged) {
    std::string own = Icon(a) + "_3" + (merged ? "_" + std::to_string(merged->Index) : "");
    return Picture::Find(own) ? own : Icon(a);
}

std::string AbilityLook::NextStep(const AbilityEntity& a, const AbilityEntity* merged) {
    std::string index = std::to_string(a.Index);
    if (Cards::IsUltimateDue(a))
        return Tr("Ultimate_Desc/" + index + (merged ? "_" + std::to_string(merged->Index) : ""));
    if (Cards::IsBranchDue(a)) return Tr("Levels that can evolve");
    if (auto* step = Cards::NextStep(a)) return Raised(a, *step);
    return Tr("Ability_Description/" + index, Shining(InPercent(a, a.Base.empty() ? 0 : a.Base[0].Value)));
}
