#pragma once
#include <algorithm>
#include <array>

#include "save/run/Ability.h"

// The index of an ability's ultimate, which follows the three branches.
inline constexpr size_t Ultimate = AbilityModel::Ultimate;
// The number of branches of each ability.
inline constexpr int BranchCount = 3;

// The evolutions that a hero has taken for an ability, indexed by branch or `Ultimate`.
using Evolutions = std::array<bool, Ultimate + 1>;

// Whether the next branch of an ability is available. Each branch requires a certain level.
inline bool CanUnlockNextBranch(const AbilityModel& learntAbilities, const AbilityEntity& ability) {
    int level = learntAbilities.GetLevelAbility(ability.Index);
    auto due = std::ranges::count_if(ability.Evolution, [&](int from) { return from <= level; });
    return learntAbilities.GetLevelEvolution(ability.Index) < due;
}
