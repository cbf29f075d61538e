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
FileErrors FindFaults(std::vector<AssetReference> needs) {
    for (auto& more : {GetTemplateReferences(), GetCodeReferences(), GetDropReferences(), GetAbilityReferences()})
        needs.insert(needs.end(), more.begin(), more.end());

    FileErrors all;
    std::set<std::string> said;  // a faulty template that several others include is reported only once
    for (auto& faults :
         {LoadAssets(), Template::FindErrors(), GetPictureErrors(), Figure::GetErrors(), Effect::GetErrors(),
          GroundTheme::GetErrors(), GroundPlan::GetErrors(), FindMissingAssets(needs), FindEventErrors(needs),
          LoadTuning(ContentVariant::B), LocalRemoteConfig::FindErrors()})
        for (auto& fault : faults)
            if (said.insert(fault.ToText()).second) all.push_back(fault);
    return all;
}
}  // namespace

int CheckAssets(const std::string& tableFolder) {
    SetLogPrinting(false);  // the errors are printed at the end instead
    PrintUntranslated();
    if (CheckContent(tableFolder, FindFaults) != 0) return 1;
    DataliveManager::AfterInit();  // the tuning contains some prices and rewards
    FileErrors faults;
    Schema schema(tableFolder, faults);
    ConsistencyCheck fit(tableFolder, schema, ContentVariant::B, faults);
    PrintBalance(fit);
    PrintDuelLadder(fit);
    PrintWeeklyIncome(fit);
    CheckRefunds(fit);
    for (auto& fault : faults) std::printf("%s\n", fault.ToText().c_str());
    return PrintEventBudget() && faults.empty() ? 0 : 1;
}
