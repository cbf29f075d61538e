#include "save/DataliveManager.h"

#include "engine/base/Log.h"
#include "save/RemoteConfig.h"
#include "save/Tuning.h"
#include "save/run/Ability.h"
#include "save/run/Level.h"
#include "save/run/Zone.h"

void DataliveManager::AfterInit() {
    for (auto& fault : LoadTuning(Save::RemoteConfig.Difficulty())) LogError("[DataliveManager] " + fault.ToText());
}

void DataliveManager::ClearAll() {
    Live::Ability.Clear();
    Live::AbilityTemp.Clear();
    Live::Zone.Clear();
    Live::Level.Clear();
    Live::ZonePvp.Clear();
    ClearAbility();
}

void DataliveManager::ClearAbility() {
    for (auto* run : {&Live::AbilityLiveTour, &Live::AbilityLiveTempTour, &Live::AbilityLiveTitan,
                      &Live::AbilityLiveTempTitan, &Live::AbilityLiveDailyBoss, &Live::AbilityLiveTempDailyBoss})
        run->Clear();
}
