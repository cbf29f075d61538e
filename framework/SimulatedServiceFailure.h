#pragma once
#include <string>

#include "engine/device/Task.h"

// Makes services go wrong, to show that the game bears it; scripts and tests do. The name of one is "AdService" or
// "Ad".
namespace SimulatedServiceFailure {

enum Kind { None, Fails, Hangs };

// From the service's next start on; "Ad" means AdService.
void Set(const std::string& service, Kind kind);
// While it has any, what the service asks its server for fails, too.
bool IsActive(const std::string& service);
// What each start of a service begins with: nothing, unless it is to fail or to hang.
Task<> Apply(std::string service);

}  // namespace SimulatedServiceFailure
