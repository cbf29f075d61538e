#pragma once
#include "services/remote/EventPlan.h"

// A local file that replaces the server for remote configuration.
namespace LocalRemoteConfig {

inline const std::string File = "assets/remote-config.txt";

// Returns all invalid lines of the file: unknown names, and invalid or overlapping event periods.
std::vector<FileError> ValidateConfigFile(const std::string& path = File);
// Returns the plans of all events. Skips invalid plans.
std::vector<EventPlan> LoadEventPlans();
// Returns all configuration values for the time `now`. If a name occurs several times, the last value applies. Returns
// nullopt if the file cannot be read.
std::optional<std::vector<SettingLine>> LoadConfigValues(DateTime now);

}  // namespace LocalRemoteConfig
