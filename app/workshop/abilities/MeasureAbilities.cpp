#include "app/workshop/abilities/MeasureAbilities.h"

#include <fmt/format.h>

#include <filesystem>

#include "app/workshop/TestBattle.h"
#include "app/workshop/abilities/AbilitySheet.h"

namespace {
// Runs the ability against a crowd and a boss, and prints the results in one line. Returns the step in which it hit the
// most enemies.
int Measure(const AbilityEntity& ability, const Growth& growth) {
    int most = 0, best = AbilityTrial::Steps / 2;
    AbilityTrial trial = AbilityTrial::Run(ability, growth, AbilityTrial::Opponents::Crowd, [&](int step, int hits) {
        if (hits <= most) return;
        most = hits;
        best = step;
    });
    float toBoss = AbilityTrial::Run(ability, growth, AbilityTrial::Opponents::Boss).Damage;
    fmt::print("{:22} {:8} {:4} hits {:7.1f} damage/s, {:6.1f} to a boss{}{}{}", NameOf(ability.Type), growth.Name,
               trial.Hits, trial.Damage / AbilityTrial::Seconds, toBoss / AbilityTrial::Seconds,
               trial.Froze ? " freeze" : "", trial.Stunned ? " stun" : "", trial.Burned ? " burn" : "");
    for (auto& change : trial.Changes) fmt::print("  {} {:.4g} > {:.4g}", change.Property, change.Before, change.After);
    fmt::print("\n");
    return best;
}
}  // namespace

int MeasureAbilities(const std::vector<std::string>& types) {
    StartTestBattle();  // loads the abilities
    for (const std::string& kind : types) {
        if (std::ranges::any_of(Base::Ability, [&](auto& ability) { return NameOf(ability.Type) == kind; })) continue;
        fmt::print(stderr, "{} is no ability. There are:", kind);
        for (auto& ability : Base::Ability) fmt::print(stderr, " {}", NameOf(ability.Type));
        fmt::print(stderr, "\n");
        return 1;
    }
    std::vector<SheetRow> rows;
    for (auto& ability : Base::Ability) {
        if (!types.empty() && std::ranges::count(types, NameOf(ability.Type)) == 0) continue;
        std::vector<SheetRow> growths;
        for (auto& growth : Growth::GetAll(ability)) growths.push_back({&ability, growth, Measure(ability, growth)});
        bool isSeen = ability.Style == AbilityStyle::Attack || !ability.Evolution.empty();
        if (!isSeen) continue;
        if (types.empty()) growths = {growths.front(), growths.back()};
        rows.insert(rows.end(), growths.begin(), growths.end());
    }

    // The sheet of all abilities shows their first and last stages. A sheet of selected abilities shows every stage at
    // several moments.
    const char* sheet = "build/gallery/abilities.png";
    std::filesystem::create_directories("build/gallery");
    bool saved = types.empty() ? DrawAbilitySheet(sheet, rows, {4}, 8)
                               : DrawAbilitySheet(sheet, rows, {-12, -6, 0, 4, 9, 16}, 6);
    fmt::print("{}\n", sheet);
    return saved ? 0 : 1;
}
