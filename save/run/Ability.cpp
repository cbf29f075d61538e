#include "save/run/Ability.h"

#include "engine/base/Log.h"
#include "save/Search.h"
#include "save/player/User.h"

AbilitySave Save::Ability;

int AbilityModel::GetLevelAbility(int index) const { return GetAmount(Ability, index) + GetLevelEvolution(index); }

int AbilityModel::GetEffectiveLevel(int index) const { return GetAmount(Ability, index) + GetAmount(HeadStart, index); }

int AbilityModel::GetLevelEvolution(int index) const {
    auto* evolutions = FindValue(Evolution, index);
    return evolutions ? int(evolutions->size()) : 0;
}

bool AbilityModel::HasEvolution(int index, int evolution) const {
    auto* evolutions = FindValue(Evolution, index);
    return evolutions && Contains(*evolutions, evolution);
}

void AbilityModel::AddHeadStart() {
    for (auto [index, level] : Ability) HeadStart[index] += level;
}

void AbilityModel::AcceptEvolution(int index, int evolution) { AddIfMissing(Evolution[index], evolution); }

void AbilityModel::MergeSkillAbilityUtilmateAbility(int index, const AbilityEntity& merged) {
    if (CheckAbilityIsAbilityUtilmate(index)) return;
    UnlockUtilmateAbility(index);
    AbilityMerged.emplace(merged.Index, merged);
    HeadStart.erase(merged.Index);
    if (int* level = FindValue(Ability, merged.Index)) {
        *level = 0;
        Log("Set 0");
    }
    if (Evolution.erase(merged.Index) > 0) Log("Remove entity");
}

// Removes abilities that the game no longer offers, and limits levels to their maximum.
void AbilitySave::Fix() {
    std::erase_if(Ability, [](auto& entry) {
        auto* row = Base::Ability.Find(entry.first);
        return !row || row->Unlock > UserSave::HighestUnlock;
    });
    for (auto& [index, level] : Ability) level = std::min(level, Base::Ability[index].Max);
    for (auto& [index, merged] : AbilityMerged)
        if (auto* row = Base::Ability.Find(index)) merged = *row;
}
