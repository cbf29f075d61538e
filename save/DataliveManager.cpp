#include "save/DataliveManager.h"

#include "engine/base/Log.h"
#include "save/RemoteConfig.h"
#include "save/Tuning.h"

void DataliveManager::AfterInit() {
    for (auto& fault : LoadTuning(Save::RemoteConfig.Difficulty())) LogError("[DataliveManager] " + fault.ToText());
}
