#pragma once
#include <algorithm>
#include <array>

#include "save/run/Ability.h"

// The step beyond the three branches, which each kind of ability names for itself.
inline constexpr size_t Ultimate = AbilityModel::Ultimate;

// What an ability has become: asked with one of its branches, or with `Ultimate`.
using Evolutions = std::array<bool, Ultimate + 1>;

// Whether somebody with these picks may take one more branch of an ability: each falls due at a level of its own.
inline bool IsBranchDue(const AbilityModel& picks, const AbilityEntity& ability) {
    int level = picks.GetLevelAbility(ability.Index);
    auto due = std::ranges::count_if(ability.Evolution, [&](int from) { return from <= level; });
    return picks.GetLevelEvolution(ability.Index) < due;
}
