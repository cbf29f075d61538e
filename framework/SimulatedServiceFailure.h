#pragma once
#include <string>

#include "engine/device/Task.h"

// Makes services fail or hang, for tests and play scripts. The name of a service is, for example, "AdService" or "Ad".
namespace SimulatedServiceFailure {

enum Kind { None, Fails, Hangs };

// Sets the failure for the service's next start.
void Set(const std::string& service, Kind kind);
// Whether the service's requests to its server fail as well.
bool IsActive(const std::string& service);
// Called at the start of each service. Throws or never returns if the service has a simulated failure.
Task<> Apply(std::string service);

}  // namespace SimulatedServiceFailure
