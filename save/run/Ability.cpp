#include "save/run/Ability.h"

#include "engine/base/Log.h"
#include "save/Search.h"
#include "save/player/User.h"

AbilitySave Save::Ability;

int AbilityModel::GetLevelAbility(int index) const { return GetAmount(Ability, index) + GetLevelEvolution(index); }

int AbilityModel::GetEffectiveLevel(int index) const { return GetAmount(Ability, index) + GetAmount(HeadStart, index); }

int AbilityModel::GetLevelEvolution(int index) const {
    auto* steps = FindValue(Evolution, index);
    return steps ? int(steps->size()) : 0;
}

bool AbilityModel::HasEvolution(int index, int step) const {
    auto* steps = FindValue(Evolution, index);
    return steps && Contains(*steps, step);
}

void AbilityModel::AddHeadStart() {
    for (auto [index, level] : Ability) HeadStart[index] += level;
}

void AbilityModel::AcceptEvolution(int index, int step) { AddIfMissing(Evolution[index], step); }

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

// A run that goes on keeps its abilities, unless an update of the game no longer offers them.
void AbilitySave::Fix() {
    std::erase_if(Ability, [](auto& learnt) {
        auto* row = Base::Ability.Find(learnt.first);
        return !row || row->Unlock > UserSave::HighestUnlock;
    });
    for (auto& [index, level] : Ability) level = std::min(level, Base::Ability[index].Max);
    for (auto& [index, merged] : AbilityMerged)
        if (auto* row = Base::Ability.Find(index)) merged = *row;
}
