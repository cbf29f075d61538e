#include "app/workshop/abilities/MeasureAbilities.h"

#include <fmt/format.h>

#include <filesystem>

#include "app/workshop/TestBattle.h"
#include "app/workshop/abilities/AbilitySheet.h"

namespace {
// Runs the ability against a crowd and against a boss, and prints the results in one line. Returns the step in which
// the ability hit the most enemies.
int Measure(const AbilityEntity& ability, const AbilityStage& growth) {
    int mostHits = 0, bestStep = AbilityTrial::Steps / 2;
    AbilityTrial trial = AbilityTrial::Run(ability, growth, AbilityTrial::Opponents::Crowd, [&](int step, int hits) {
        if (hits <= mostHits) return;
        mostHits = hits;
        bestStep = step;
    });
    float bossDamage = AbilityTrial::Run(ability, growth, AbilityTrial::Opponents::Boss).Damage;
    fmt::print("{:22} {:8} {:4} hits {:7.1f} damage/s, {:6.1f} to a boss{}{}{}", GetEnumName(ability.Type), growth.Name,
               trial.Hits, trial.Damage / AbilityTrial::Seconds, bossDamage / AbilityTrial::Seconds,
               trial.Froze ? " freeze" : "", trial.Stunned ? " stun" : "", trial.Burned ? " burn" : "");
    for (auto& change : trial.Changes) fmt::print("  {} {:.4g} > {:.4g}", change.Property, change.Before, change.After);
    fmt::print("\n");
    return bestStep;
}
}  // namespace

int MeasureAbilities(const std::vector<std::string>& abilityTypes) {
    StartTestBattle();  // loads the table of abilities
    for (const std::string& type : abilityTypes) {
        if (std::ranges::any_of(Base::Ability, [&](auto& ability) { return GetEnumName(ability.Type) == type; }))
            continue;
        fmt::print(stderr, "There is no ability {}. Valid names are:", type);
        for (auto& ability : Base::Ability) fmt::print(stderr, " {}", GetEnumName(ability.Type));
        fmt::print(stderr, "\n");
        return 1;
    }
    std::vector<SheetRow> rows;
    for (auto& ability : Base::Ability) {
        if (!abilityTypes.empty() && std::ranges::count(abilityTypes, GetEnumName(ability.Type)) == 0) continue;
        std::vector<SheetRow> stages;
        for (auto& growth : AbilityStage::GetStagesToMeasure(ability))
            stages.push_back({&ability, growth, Measure(ability, growth)});
        bool isVisible = ability.Style == AbilityStyle::Attack || !ability.Evolution.empty();
        if (!isVisible) continue;
        if (abilityTypes.empty()) stages = {stages.front(), stages.back()};
        rows.insert(rows.end(), stages.begin(), stages.end());
    }

    // The sheet of all abilities shows only their first and last stages. A sheet of selected abilities shows every
    // stage at several moments.
    const char* sheet = "build/gallery/abilities.png";
    std::filesystem::create_directories("build/gallery");
    bool saved = abilityTypes.empty() ? DrawAbilitySheet(sheet, rows, {4}, 8)
                                      : DrawAbilitySheet(sheet, rows, {-12, -6, 0, 4, 9, 16}, 6);
    fmt::print("{}\n", sheet);
    return saved ? 0 : 1;
}
