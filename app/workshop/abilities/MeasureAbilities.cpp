// The command `./play --abilities`, which prints and draws what each ability does.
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

std::vector<SheetEntry> MeasureAndPrintAbility(const AbilityEntity& ability) {
    std::vector<SheetEntry> entries;
    for (auto& stage : AbilityStage::GetStagesToTest(ability)) entries.push_back(MeasureAndPrintStage(ability, stage));
    return entries;
}

// Whether the sheet shows the ability. Abilities that only change the hero's values would look like no ability at all.
bool IsWorthDrawing(const AbilityEntity& ability) {
    return ability.Style == AbilityStyle::Attack || !ability.Evolution.empty();
}

bool SaveSheet(const std::vector<SheetEntry>& entries, const SheetLayout& layout) {
    const char* file = "build/gallery/abilities.png";
    std::filesystem::create_directories("build/gallery");
    const bool isSaved = DrawAbilitySheet(file, entries, layout);
    if (isSaved) fmt::print("{}\n", file);
    else fmt::print(stderr, "{} cannot be written.\n", file);
    return isSaved;
}

// Measures all abilities, and draws the first and the last stage of each ability on a sheet. Returns false if the sheet
// cannot be saved.
bool MeasureEveryAbility() {
    std::vector<SheetEntry> entries;
    for (auto& ability : Base::Ability) {
        const std::vector<SheetEntry> stages = MeasureAndPrintAbility(ability);
        if (!IsWorthDrawing(ability)) continue;
        entries.push_back(stages.front());  // each ability has at least one stage
        if (stages.size() > 1) entries.push_back(stages.back());
    }
    constexpr int stepsUntilEffectsAreVisible = 4;
    return SaveSheet(entries, {.StepOffsets = {stepsUntilEffectsAreVisible}, .PicturesPerLine = 8});
}

// Measures the selected abilities, and draws each of their stages on a sheet, at several moments. Returns false if the
// sheet cannot be saved.
bool MeasureSelectedAbilities(const std::vector<std::string>& abilityTypes) {
    std::vector<SheetEntry> entries;
    for (auto& ability : Base::Ability) {
        if (!Contains(abilityTypes, GetEnumName(ability.Type))) continue;
        const std::vector<SheetEntry> stages = MeasureAndPrintAbility(ability);
        if (IsWorthDrawing(ability)) entries.insert(entries.end(), stages.begin(), stages.end());
    }
    const std::vector<int> stepsBeforeAndAfterHit{-12, -6, 0, 4, 9, 16};  // a step is 1/60 s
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
    const bool isSaved = abilityTypes.empty() ? MeasureEveryAbility() : MeasureSelectedAbilities(abilityTypes);
    return isSaved ? 0 : 1;
}
