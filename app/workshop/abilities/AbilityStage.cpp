#include "app/workshop/abilities/AbilityStage.h"

#include <fmt/format.h>

#include "battle/abilities/Evolutions.h"
#include "save/run/Ability.h"

namespace {
// Returns the highest level, without counting the levels at which the player chooses an evolution.
int GetMaxLevelWithoutEvolutions(const AbilityEntity& ability) { return ability.Max - int(ability.Evolution.size()); }

bool CanBecomeUltimate(const AbilityEntity& ability) { return ability.Style == AbilityStyle::Attack; }
}  // namespace

AbilityStage AbilityStage::CreateUltimate(const AbilityEntity& ability) {
    constexpr int firstEvolution = 0, secondEvolution = 1;  // an ultimate requires two other evolutions
    return {.Name = "ultimate",
            .Level = GetMaxLevelWithoutEvolutions(ability),
            .Evolutions = {firstEvolution, secondEvolution, AbilityModel::Ultimate}};
}

std::vector<AbilityStage> AbilityStage::GetStagesToTest(const AbilityEntity& ability) {
    const int maxLevel = GetMaxLevelWithoutEvolutions(ability);
    const bool hasEvolutions = !ability.Evolution.empty();
    const int evolutionCount = hasEvolutions ? BranchCount : 0;
    std::vector<AbilityStage> stages{{.Name = "level 1", .Level = 1},
                                     {.Name = fmt::format("level {}", maxLevel), .Level = maxLevel}};
    for (int evolution = 0; evolution < evolutionCount; evolution++)
        stages.push_back({.Name = fmt::format("branch {}", evolution), .Level = maxLevel, .Evolutions = {evolution}});
    if (CanBecomeUltimate(ability)) stages.push_back(CreateUltimate(ability));
    return stages;
}
