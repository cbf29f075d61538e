#include "save/DataliveManager.h"

#include "engine/base/Log.h"
#include "save/RemoteConfig.h"
#include "save/Tuning.h"
#include "save/run/Ability.h"

void DataliveManager::AfterInit() {
    for (auto& fault : LoadTuning(Save::RemoteConfig.Difficulty())) LogError("[DataliveManager] " + fault.ToText());
}

void DataliveManager::ClearAbility() {
    for (auto* run : {&Live::AbilityLiveTour, &Live::AbilityLiveTempTour, &Live::AbilityLiveTitan,
                      &Live::AbilityLiveTempTitan, &Live::AbilityLiveDailyBoss, &Live::AbilityLiveTempDailyBoss})
        run->Clear();
}
