#include "battle/abilities/AbilityAtrData.h"

namespace {
constexpr std::pair<AbilityUp, float AbilityAtrData::*> valueMembers[] = {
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

AbilityAtrData::AbilityAtrData(const std::vector<AbilityUpData>& bonuses) {
    for (auto& value : bonuses) ApplyBonus(value, true);
}

void AbilityAtrData::UpLevel(const AbilityEntity& ability) {
    if (const AbilityUpData* step = ability.FindLevelUpChange(Level)) ApplyBonus(*step, ability.Replace);
    Level++;
}

void AbilityAtrData::ApplyBonus(const AbilityUpData& bonus, bool replacesValues) {
    bool lowers = bonus.Type == AbilityUp::Cooldown || bonus.Type == AbilityUp::Distance;
    float change = lowers ? -bonus.Value : bonus.Value;
    if (bonus.Type == AbilityUp::Number) Number = replacesValues ? int(bonus.Value) : Number + int(bonus.Value);
    for (auto [type, member] : valueMembers) {
        if (type != bonus.Type) continue;
        if (replacesValues) this->*member = bonus.Value;
        else this->*member += change;
    }
}
