#include "app/check/CheckAssets.h"

#include <cstdio>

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
FileErrors FindErrors(std::vector<AssetReference> references) {
    for (auto& group :
         {FindAssetsUsedByTemplates(), FindAssetsUsedInCode(), FindAssetsUsedByDrops(), FindAssetsUsedByAbilities()})
        references.insert(references.end(), group.begin(), group.end());

    FileErrors all;
    std::set<std::string> reported;  // prevents repeated errors for a template that several others include
    for (auto& errors :
         {LoadAssets(), Template::FindErrors(), GetPictureErrors(), Figure::GetLoadErrors(), Effect::GetLoadErrors(),
          GroundTheme::GetLoadErrors(), GroundPlan::GetLoadErrors(), FindMissingAssets(references),
          FindEventErrors(references), LoadTuning(ContentVariant::B), LocalRemoteConfig::ValidateConfigFile()})
        for (auto& error : errors)
            if (reported.insert(error.ToText()).second) all.push_back(error);
    return all;
}
}  // namespace

int CheckAssets(const std::string& tableFolder) {
    SetStderrLogging(false);  // errors are printed together at the end
    PrintMissingTranslations();
    if (CheckContent(tableFolder, FindErrors) != 0) return 1;
    DataliveManager::AfterInit();  // loads the tuning, which contains some prices and rewards
    FileErrors errors;
    Schema schema(tableFolder, errors);
    ConsistencyCheck check(tableFolder, schema, ContentVariant::B, errors);
    PrintBalanceReport(check);
    PrintDuelBalanceReport(check);
    PrintWeeklyIncomeReport(check);
    CheckEquipmentRefunds(check);
    for (auto& error : errors) std::printf("%s\n", error.ToText().c_str());
    return CheckEventGoals() && errors.empty() ? 0 : 1;
}
