#pragma once
#include <optional>

#include "app/workshop/scripts/attacks/SoloFight.h"

// Returns how many steps before the hit the training dummy has to start walking at the latest, so that the hit misses
// it. Tries only the last `maxSteps` steps before the hit. Returns nullopt if the dummy cannot escape in this time.
std::optional<int> FindStepsNeededToEscape(const AttackHit& hit, const SoloFightSettings& settings, int maxSteps);
