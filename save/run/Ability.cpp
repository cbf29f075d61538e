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

void AbilityModel::AddBonusLevels() {
    for (auto [index, level] : Ability) BonusLevels[index] += level;
}

void AbilityModel::AcceptEvolution(int abilityId, int evolution) { AddIfMissing(Evolution[abilityId], evolution); }

void AbilityModel::MergeSkillAbilityUtilmateAbility(int abilityId, const AbilityEntity& mergedAbility) {
    if (CheckAbilityIsAbilityUtilmate(abilityId)) return;
    UnlockUtilmateAbility(abilityId);
    AbilityMerged.emplace(mergedAbility.Index, mergedAbility);
    BonusLevels.erase(mergedAbility.Index);
    if (int* level = FindValue(Ability, mergedAbility.Index)) {
        *level = 0;
        Log("Set 0");
    }
    if (Evolution.erase(mergedAbility.Index) > 0) Log("Remove entity");
}

// Removes abilities that the game no longer offers, and limits levels to their maximum.
void AbilitySave::Fix() {
    std::erase_if(Ability, [](auto& entry) {
        auto* row = Base::Ability.Find(entry.first);
        return !row || row->Unlock > UserSave::HighestRequiredZone;
    });
    for (auto& [index, level] : Ability) level = std::min(level, Base::Ability[index].Max);
    for (auto& [index, merged] : AbilityMerged)
        if (auto* row = Base::Ability.Find(index)) merged = *row;
}
