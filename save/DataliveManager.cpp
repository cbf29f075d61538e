#include "save/DataliveManager.h"

#include "engine/base/Log.h"
#include "save/RemoteConfig.h"
#include "save/Tuning.h"

namespace {
ContentVariant chosen = ContentVariant::B;
}

void DataliveManager::AfterInit() {
    chosen = Save::RemoteConfig.Difficulty();
    for (auto& fault : LoadTuning(chosen)) LogError("[DataliveManager] " + fault.ToText());
}

ContentVariant DataliveManager::GetVariant() { return chosen; }
