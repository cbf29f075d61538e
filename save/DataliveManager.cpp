#include "save/DataliveManager.h"

#include "engine/base/Log.h"
#include "save/RemoteConfig.h"
#include "save/Tuning.h"

namespace {
ContentVariant currentVariant = ContentVariant::B;
}

void DataliveManager::AfterInit() {
    currentVariant = Save::RemoteConfig.Difficulty();
    for (auto& error : LoadTuning(currentVariant)) LogError("[DataliveManager] " + error.ToText());
}

ContentVariant DataliveManager::GetActiveContentVariant() { return currentVariant; }
