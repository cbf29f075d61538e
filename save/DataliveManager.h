#pragma once
#include "content/Content.h"

// Chooses the variant of tables and tuning values. The state of the current battle (`Live::Zone` and others) is never
// saved.
namespace DataliveManager {

// Loads the tuning values of the variant that the remote configuration names. Call this once the configuration is
// loaded.
void AfterInit();
// Returns the variant that AfterInit() has chosen. It does not change until the next start, even if a new remote
// configuration arrives.
ContentVariant GetVariant();

}  // namespace DataliveManager
