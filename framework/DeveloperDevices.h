#pragma once
#include "framework/Settings.h"

// What the device is called, as its owner knows it. Nobody has to prove it.
std::string GetDeviceName();

// Whether it is one of the developers' own, on which the log is always on.
bool InBlacklist(const std::string& device, const std::string& blacklist = GetSetting("DeveloperDevices"));
