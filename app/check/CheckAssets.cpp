// The command `./play --check-content`:
//
//   1. It checks all tables.
//   2. FindAssetErrors() collects all references to assets, loads the files with assets, and finds missing assets.
//   3. If there are no errors, PrintAndCheckBalance() simulates players, and finds wrong prices and rewards.
#include "app/check/CheckAssets.h"

#include <cstdlib>

#include "app/Assets.h"
#include "app/check/AssetReferences.h"
#include "app/check/BalanceReport.h"
#include "app/check/Events.h"
#include "app/check/MissingAssets.h"
#include "app/check/MissingTranslations.h"
#include "battle/map/GroundPlan.h"
#include "content/check/Check.h"
#include "engine/base/Log.h"
#include "engine/pictures/Effect.h"
#include "engine/pictures/Figure.h"
#include "engine/pictures/Picture.h"
#include "engine/view/Ground.h"
#include "engine/world/Template.h"
#include "save/Tuning.h"
#include "services/remote/LocalRemoteConfig.h"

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

// Returns the errors of all content files except for the tables. `references` are the tables' references to assets. All
// others are added here; this only reads text, so no asset has to be loaded before.
FileErrors FindAssetErrors(std::vector<AssetReference> references) {
    Append(references, FindAssetsUsedByTemplates());
    Append(references, FindAssetsUsedInCode());
    Append(references, FindAssetsUsedByLoot());
    Append(references, FindAssetsUsedByAbilities());

    FileErrors errors = LoadAssetFiles();
    Append(errors, FindMissingAssets(references));
    Append(errors, FindGameEventErrors(references));
    Append(errors, LoadTuning(AbTestVariant::B));  // checks the files of both variants, because B is based on A
    Append(errors, LocalRemoteConfig::ValidateConfigFile());
    return RemoveDuplicates(errors);
}
}  // namespace

int RunAssetCheckCommand(const std::string& tableFolder) {
    SetStderrLogging(false);  // errors are printed together at the end
    PrintMissingTranslations();
    const int exitCode = RunTableCheckCommand(tableFolder, FindAssetErrors);
    if (exitCode != EXIT_SUCCESS) return exitCode;
    return PrintAndCheckBalance(tableFolder) ? EXIT_SUCCESS : EXIT_FAILURE;
}
