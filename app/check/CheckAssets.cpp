// The command `./play --check-content`. It collects the errors of all content files, and then prints reports about
// the balance.
#include "app/check/CheckAssets.h"

#include <cstdio>
#include <cstdlib>

#include "app/Assets.h"
#include "app/balance/Balance.h"
#include "app/balance/ChestDraws.h"
#include "app/balance/DuelLadder.h"
#include "app/balance/WeeklyIncome.h"
#include "app/check/AssetReferences.h"
#include "app/check/EventBudget.h"
#include "app/check/Events.h"
#include "app/check/MissingAssets.h"
#include "app/check/Refunds.h"
#include "battle/map/GroundPlan.h"
#include "content/check/Check.h"
#include "engine/base/Log.h"
#include "engine/pictures/Effect.h"
#include "engine/pictures/Figure.h"
#include "engine/pictures/Picture.h"
#include "engine/view/Ground.h"
#include "engine/world/Template.h"
#include "save/DataliveManager.h"
#include "save/Tuning.h"
#include "services/remote/EventPlan.h"

namespace {
// Removes repeated errors, which occur if several templates include the same faulty template.
FileErrors RemoveDuplicates(const FileErrors& errors) {
    FileErrors uniqueErrors;
    std::set<std::string> knownTexts;
    for (const FileError& error : errors) {
        const bool isNew = knownTexts.insert(error.ToText()).second;
        if (isNew) uniqueErrors.push_back(error);
    }
    return uniqueErrors;
}

template <class Entry>
void Append(std::vector<Entry>& list, const std::vector<Entry>& newEntries) {
    list.insert(list.end(), newEntries.begin(), newEntries.end());
}

// Returns all references to assets: those of the tables, and those of templates, code, drops and abilities.
std::vector<AssetReference> AddOtherReferences(std::vector<AssetReference> tableReferences) {
    std::vector<AssetReference> references = std::move(tableReferences);
    Append(references, FindAssetsUsedByTemplates());
    Append(references, FindAssetsUsedInCode());
    Append(references, FindAssetsUsedByLoot());
    Append(references, FindAssetsUsedByAbilities());
    return references;
}

// Loads all files with templates, pictures and sounds. Returns their errors.
FileErrors LoadAssetFiles() {
    FileErrors errors = LoadAssets();
    Append(errors, Template::FindErrors());
    Append(errors, GetPictureErrors());
    Append(errors, Figure::GetLoadErrors());
    Append(errors, Effect::GetLoadErrors());
    Append(errors, GroundTheme::GetLoadErrors());
    Append(errors, GroundPlan::GetLoadErrors());
    return errors;
}

// Returns the errors of all content files except for the tables. `tableReferences` are the tables' references to
// assets.
FileErrors FindAssetErrors(std::vector<AssetReference> tableReferences) {
    const std::vector<AssetReference> references = AddOtherReferences(std::move(tableReferences));
    FileErrors errors = LoadAssetFiles();
    Append(errors, FindMissingAssets(references));
    Append(errors, FindGameEventErrors(references));
    Append(errors,
           LoadTuning(AbTestVariant::B));  // reads the files of both variants, because B only changes some values
    Append(errors, LocalRemoteConfig::ValidateConfigFile());
    return RemoveDuplicates(errors);
}

// Prints reports about the game's economy and difficulty, and then all errors. Returns false if there are errors.
bool CheckBalance(const std::string& tableFolder) {
    constexpr AbTestVariant defaultVariant = AbTestVariant::B;  // the A/B test gives variant A to some players
    FileErrors errors;                                          // `schema` and `check` add their errors to this list
    const Schema schema(tableFolder, errors);
    ConsistencyCheck check(tableFolder, schema, defaultVariant, errors);
    CheckZones(check);
    CheckChestDraws(check);
    CheckDuelBalance(check);
    CheckWeeklyIncome(check);
    CheckEquipmentRefunds(check);
    for (const FileError& error : errors) std::printf("%s\n", error.ToText().c_str());
    return errors.empty();
}
}  // namespace

int RunAssetCheckCommand(const std::string& tableFolder) {
    SetStderrLogging(false);  // errors are printed together at the end
    PrintMissingTranslations();
    const int exitCode = RunTableCheckCommand(tableFolder, FindAssetErrors);
    if (exitCode != EXIT_SUCCESS) return exitCode;
    DataliveManager::AfterInit();  // loads the tuning, which contains some prices and rewards
    const bool isBalanced = CheckBalance(tableFolder);
    const bool areEventGoalsReachable = CheckEventGoals();
    return isBalanced && areEventGoalsReachable ? EXIT_SUCCESS : EXIT_FAILURE;
}
