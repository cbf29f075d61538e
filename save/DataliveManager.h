#pragma once
#include "content/Content.h"

// Chooses between variants A and B of the tables and tuning values.
namespace DataliveManager {

// Loads the tuning values of the configured variant. Call this after the remote configuration was loaded.
void AfterInit();
// Returns the variant that AfterInit() has chosen. A new remote configuration takes effect at the next start.
AbTestVariant GetActiveContentVariant();

}  // namespace DataliveManager
