#include "battle/abilities/AbilityAtrData.h"

namespace {
constexpr std::pair<AbilityUp, float AbilityAtrData::*> attributesByType[] = {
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

AbilityAtrData::AbilityAtrData(const std::vector<AbilityUpData>& baseValues) {
    for (const AbilityUpData& baseValue : baseValues) SetAttribute(baseValue);
}

void AbilityAtrData::UpLevel(const AbilityEntity& ability) {
    if (const AbilityUpData* change = ability.FindNextLevelUpgrade(Level)) {
        if (ability.Replace) SetAttribute(*change);
        else AddToAttribute(*change);
    }
    Level++;
}

void AbilityAtrData::SetAttribute(const AbilityUpData& newAttribute) {
    if (newAttribute.Type == AbilityUp::Number) Number = int(newAttribute.Value);
    if (float* attribute = FindAttribute(newAttribute.Type)) *attribute = newAttribute.Value;
}

void AbilityAtrData::AddToAttribute(const AbilityUpData& change) {
    bool isReduction = change.Type == AbilityUp::Cooldown || change.Type == AbilityUp::Distance;
    if (change.Type == AbilityUp::Number) Number += int(change.Value);
    if (float* attribute = FindAttribute(change.Type)) *attribute += isReduction ? -change.Value : change.Value;
}

float* AbilityAtrData::FindAttribute(AbilityUp upgradeType) {
    for (auto [attributeType, attribute] : attributesByType)
        if (attributeType == upgradeType) return &(this->*attribute);
    return nullptr;
}
