#pragma once
#include "framework/Settings.h"

// Returns the name that the owner has given to the device.
std::string GetDeviceName();

// Whether the device belongs to a developer. Logging is always enabled on such devices.
bool InBlacklist(const std::string& deviceName, const std::string& developerDevices = GetSetting("DeveloperDevices"));
