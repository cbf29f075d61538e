// The command `./play --abilities`, which prints and draws what each ability does. A stage of an ability is a level
// with certain evolutions.
#include "app/workshop/abilities/MeasureAbilities.h"

#include <fmt/format.h>

#include <filesystem>

#include "app/workshop/TestBattle.h"
#include "app/workshop/abilities/AbilitySheet.h"
#include "save/Search.h"

namespace {
void PrintResults(const AbilityEntity& ability, const AbilityStage& stage, const AbilityTrial& crowdTrial,
                  const AbilityTrial& bossTrial) {
    fmt::print("{:22} {:8} {:4} hits {:7.1f} damage/s, {:6.1f} to a boss", GetEnumName(ability.Type), stage.Name,
               crowdTrial.Hits, crowdTrial.Damage / AbilityTrial::Seconds, bossTrial.Damage / AbilityTrial::Seconds);
    if (crowdTrial.Froze) fmt::print(" freeze");
    if (crowdTrial.Stunned) fmt::print(" stun");
    if (crowdTrial.Burned) fmt::print(" burn");
    for (auto& change : crowdTrial.Changes)
        fmt::print("  {} {:.4g} > {:.4g}", change.Property, change.Before, change.After);
    fmt::print("\n");
}

// Measures the ability against a crowd and against a boss, and prints the results in one line. The returned entry shows
// the moment at which the ability hits the largest number of enemies in the crowd.
SheetEntry MeasureAndPrintStage(const AbilityEntity& ability, const AbilityStage& stage) {
    const AbilityTrial crowdTrial = AbilityTrial::Run(ability, stage, AbilityTrial::Opponents::Crowd);
    const AbilityTrial bossTrial = AbilityTrial::Run(ability, stage, AbilityTrial::Opponents::Boss);
    PrintResults(ability, stage, crowdTrial, bossTrial);
    return {.Ability = &ability, .Stage = stage, .BestStep = crowdTrial.StepWithMostHits};
}

struct MeasuredAbility {
    const AbilityEntity* Ability;
    std::vector<SheetEntry> Stages;  // at least one
};

// Measures the abilities of these types, or all abilities if the list is empty.
std::vector<MeasuredAbility> MeasureAndPrintAbilities(const std::vector<std::string>& types) {
    std::vector<MeasuredAbility> measuredAbilities;
    for (const AbilityEntity& ability : Base::Ability) {
        const bool isSelected = types.empty() || Contains(types, GetEnumName(ability.Type));
        if (!isSelected) continue;
        MeasuredAbility measured{.Ability = &ability};
        for (const AbilityStage& stage : AbilityStage::GetStagesToTest(ability))
            measured.Stages.push_back(MeasureAndPrintStage(ability, stage));
        measuredAbilities.push_back(measured);
    }
    return measuredAbilities;
}

// Whether players can see the ability. Others only change the hero's values.
bool IsVisible(const AbilityEntity& ability) {
    return ability.Style == AbilityStyle::Attack || !ability.Evolution.empty();
}

bool SaveSheet(const std::vector<SheetEntry>& entries, const SheetLayout& layout) {
    const std::filesystem::path file = "build/gallery/abilities.png";
    std::filesystem::create_directories(file.parent_path());
    const bool isSaved = DrawAbilitySheet(file, entries, layout);
    if (isSaved) fmt::print("{}\n", file.string());
    else fmt::print(stderr, "{} cannot be written.\n", file.string());
    return isSaved;
}

// Draws the first and the last stage of each ability. Returns false if the sheet cannot be saved.
bool DrawOverview(const std::vector<MeasuredAbility>& abilities) {
    constexpr int stepsUntilEffectsAreVisible = 4;
    std::vector<SheetEntry> entries;
    for (const auto& [ability, stages] : abilities) {
        if (!IsVisible(*ability)) continue;
        entries.push_back(stages.front());
        if (stages.size() > 1) entries.push_back(stages.back());
    }
    return SaveSheet(entries, {.StepOffsets = {stepsUntilEffectsAreVisible}, .PicturesPerLine = 8});
}

// Draws each stage of the abilities at several moments. Returns false if the sheet cannot be saved.
bool DrawDetails(const std::vector<MeasuredAbility>& abilities) {
    const std::vector<int> stepsBeforeAndAfterHit{-12, -6, 0, 4, 9, 16};  // a step is 1/60 s
    std::vector<SheetEntry> entries;
    for (const auto& [ability, stages] : abilities)
        if (IsVisible(*ability)) entries.insert(entries.end(), stages.begin(), stages.end());
    return SaveSheet(entries, {.StepOffsets = stepsBeforeAndAfterHit, .PicturesPerLine = 6});
}

std::vector<std::string> GetAllAbilityTypes() {
    std::vector<std::string> types;
    for (auto& ability : Base::Ability) types.push_back(GetEnumName(ability.Type));
    return types;
}
}  // namespace

int RunAbilityTestCommand(const std::vector<std::string>& abilityTypes) {
    LoadTables();
    const std::vector<std::string> validTypes = GetAllAbilityTypes();
    const auto invalidType =
        std::ranges::find_if_not(abilityTypes, [&](const std::string& type) { return Contains(validTypes, type); });
    const bool areAllTypesValid = invalidType == abilityTypes.end();
    if (!areAllTypesValid) {
        fmt::print(stderr, "There is no ability {}. Valid names are: {}\n", *invalidType, fmt::join(validTypes, " "));
        return 1;
    }
    const std::vector<MeasuredAbility> abilities = MeasureAndPrintAbilities(abilityTypes);
    const bool isSaved = abilityTypes.empty() ? DrawOverview(abilities) : DrawDetails(abilities);
    return isSaved ? 0 : 1;
}
