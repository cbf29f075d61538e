#pragma once
#include "framework/Settings.h"

// Returns the device's name, as its owner has set it.
std::string GetDeviceName();

// Whether the device belongs to a developer. Logging is always enabled on such devices.
bool InBlacklist(const std::string& device, const std::string& blacklist = GetSetting("DeveloperDevices"));
