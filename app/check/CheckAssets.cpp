#include "app/check/CheckAssets.h"

#include <cstdio>
#include <cstdlib>

#include "app/Assets.h"
#include "app/balance/Balance.h"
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

// Returns the errors of all content files except for the tables. `references` are the tables' references to assets.
FileErrors FindAssetErrors(std::vector<AssetReference> references) {
    for (const std::vector<AssetReference>& moreReferences :
         {FindAssetsUsedByTemplates(), FindAssetsUsedInCode(), FindAssetsUsedByDrops(), FindAssetsUsedByAbilities()})
        references.insert(references.end(), moreReferences.begin(), moreReferences.end());

    FileErrors allErrors;
    for (const FileErrors& errors :
         {LoadAssets(), Template::FindErrors(), GetPictureErrors(), Figure::GetLoadErrors(), Effect::GetLoadErrors(),
          GroundTheme::GetLoadErrors(), GroundPlan::GetLoadErrors(), FindMissingAssets(references),
          FindEventErrors(references), LoadTuning(ContentVariant::B), LocalRemoteConfig::ValidateConfigFile()})
        allErrors.insert(allErrors.end(), errors.begin(), errors.end());
    return RemoveDuplicates(allErrors);
}

// Loads the tuning, which contains some prices and rewards.
void LoadTuningForReports() { DataliveManager::AfterInit(); }

// Prints reports about the game's economy and difficulty, and then all errors. Returns false if there are errors.
bool CheckBalance(const std::string& tableFolder) {
    FileErrors errors;
    const Schema schema(tableFolder, errors);
    ConsistencyCheck check(tableFolder, schema, ContentVariant::B, errors);
    PrintBalanceReport(check);
    PrintDuelBalanceReport(check);
    PrintWeeklyIncomeReport(check);
    CheckEquipmentRefunds(check);
    for (const FileError& error : errors) std::printf("%s\n", error.ToText().c_str());
    return errors.empty();
}
}  // namespace

int CheckAssets(const std::string& tableFolder) {
    SetStderrLogging(false);  // errors are printed together at the end
    PrintMissingTranslations();
    const int exitCode = CheckContent(tableFolder, FindAssetErrors);
    if (exitCode != EXIT_SUCCESS) return exitCode;
    LoadTuningForReports();
    const bool isBalanced = CheckBalance(tableFolder);
    const bool areEventGoalsReachable = CheckEventGoals();
    return isBalanced && areEventGoalsReachable ? EXIT_SUCCESS : EXIT_FAILURE;
}
