#include "save/run/Ability.h"

#include "engine/base/Log.h"
#include "save/Search.h"
#include "save/player/User.h"

AbilitySave Save::Ability;

int AbilityModel::GetLevelAbility(int abilityId) const {
    return GetValueOrDefault(Ability, abilityId) + GetLevelEvolution(abilityId);
}

int AbilityModel::GetLevelWithBonus(int abilityId) const {
    return GetValueOrDefault(Ability, abilityId) + GetValueOrDefault(BonusLevels, abilityId);
}

int AbilityModel::GetLevelEvolution(int abilityId) const {
    auto* evolutions = FindValue(Evolution, abilityId);
    return evolutions ? int(evolutions->size()) : 0;
}

bool AbilityModel::HasEvolution(int abilityId, int evolution) const {
    auto* evolutions = FindValue(Evolution, abilityId);
    return evolutions && Contains(*evolutions, evolution);
}

void AbilityModel::AddCurrentLevelsAsBonus() {
    for (auto& [abilityId, level] : Ability) BonusLevels[abilityId] += level;
}

void AbilityModel::AcceptEvolution(int abilityId, int evolution) { AddIfMissing(Evolution[abilityId], evolution); }

void AbilityModel::MergeSkillAbilityUtilmateAbility(int ultimateAbilityId, const AbilityEntity& absorbedAbility) {
    const bool isAlreadyUltimate = CheckAbilityIsAbilityUtilmate(ultimateAbilityId);
    if (isAlreadyUltimate) return;
    UnlockUtilmateAbility(ultimateAbilityId);
    AbilityMerged.emplace(absorbedAbility.Index, absorbedAbility);
    DeactivateAbility(absorbedAbility.Index);
}

void AbilityModel::DeactivateAbility(int abilityId) {
    BonusLevels.erase(abilityId);
    if (int* level = FindValue(Ability, abilityId)) {
        *level = 0;
        Log("Set 0");
    }
    const bool hadEvolutions = Evolution.erase(abilityId) > 0;
    if (hadEvolutions) Log("Remove entity");
}

namespace {
bool IsAbilityAvailable(int abilityId) {
    const AbilityEntity* tableRow = Base::Ability.Find(abilityId);
    return tableRow && tableRow->Unlock <= UserSave::HighestRequiredZone;
}
}  // namespace

// Removes abilities that the game no longer offers, and limits levels to their maximum.
void AbilitySave::BringUpToDate() {
    std::erase_if(Ability, [](const auto& entry) { return !IsAbilityAvailable(entry.first); });
    for (auto& [abilityId, level] : Ability) level = std::min(level, Base::Ability[abilityId].Max);
    for (auto& [abilityId, mergedAbility] : AbilityMerged)
        if (const AbilityEntity* tableRow = Base::Ability.Find(abilityId)) mergedAbility = *tableRow;
}
