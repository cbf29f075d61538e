#include "save/DataliveManager.h"

#include "engine/base/Log.h"
#include "save/RemoteConfig.h"
#include "save/Tuning.h"

namespace {
AbTestVariant currentVariant = AbTestVariant::B;
}

void DataliveManager::AfterInit() {
    currentVariant = Save::RemoteConfig.Difficulty();
    for (auto& error : LoadTuning(currentVariant)) LogError("[DataliveManager] " + error.ToText());
}

AbTestVariant DataliveManager::GetActiveContentVariant() { return currentVariant; }
