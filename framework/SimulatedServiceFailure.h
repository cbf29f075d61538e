#pragma once
#include <string>

#include "engine/device/Task.h"

// Makes services fail or hang, for tests and test scripts. Services are identified by names such as "AdService" or
// "Ad".
namespace SimulatedServiceFailure {

enum Kind { None, Fails, Hangs };

// Sets how the service fails at its next start.
void SetFailure(const std::string& serviceName, Kind failure);
// Whether a failure is simulated for this service. The service can check this to let its requests to the server fail.
bool ShouldSimulateFailure(const std::string& serviceName);
// Called at the start of each service. Throws or never returns if the service has a simulated failure.
Task<> ThrowOrHangIfSimulated(std::string serviceName);

}  // namespace SimulatedServiceFailure
