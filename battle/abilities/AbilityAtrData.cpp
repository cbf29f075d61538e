#include "battle/abilities/AbilityAtrData.h"

namespace {
constexpr std::pair<AbilityUp, float AbilityAtrData::*> numbers[] = {
    {AbilityUp::Dmg, &AbilityAtrData::Dmg},
    {AbilityUp::Speed, &AbilityAtrData::Speed},
    {AbilityUp::IncreasePlayerSpeed, &AbilityAtrData::Speed},
    {AbilityUp::Cooldown, &AbilityAtrData::Cooldown},
    {AbilityUp::Distance, &AbilityAtrData::Distance},
    {AbilityUp::Duration, &AbilityAtrData::Duration},
    {AbilityUp::Rate, &AbilityAtrData::Rate},
    {AbilityUp::Size, &AbilityAtrData::Size},
    {AbilityUp::Freeze, &AbilityAtrData::Freeze},
    {AbilityUp::Hp, &AbilityAtrData::Hp},
    {AbilityUp::Shield, &AbilityAtrData::Shield},
    {AbilityUp::Receive, &AbilityAtrData::Receive},
    {AbilityUp::Magnet, &AbilityAtrData::MagnetRadiusBonus},
    {AbilityUp::Exp, &AbilityAtrData::ExpBonus},
    {AbilityUp::DmgReduction, &AbilityAtrData::DmgReduction},
    {AbilityUp::CooldownReduction, &AbilityAtrData::CooldownReduction},
};
}  // namespace

AbilityAtrData::AbilityAtrData(const std::vector<AbilityUpData>& base) {
    for (auto& value : base) Take(value, true);
}

void AbilityAtrData::UpLevel(const AbilityEntity& ability) {
    if (const AbilityUpData* step = ability.FindLevelUpStep(Level)) Take(*step, ability.Replace);
    Level++;
}

void AbilityAtrData::Take(const AbilityUpData& step, bool replace) {
    bool lowers = step.Type == AbilityUp::Cooldown || step.Type == AbilityUp::Distance;
    float change = lowers ? -step.Value : step.Value;
    if (step.Type == AbilityUp::Number) Number = replace ? int(step.Value) : Number + int(step.Value);
    for (auto [type, number] : numbers) {
        if (type != step.Type) continue;
        if (replace) this->*number = step.Value;
        else this->*number += change;
    }
}
