#pragma once
#include <string>

// What proves who the player is. Each is a file in the profile's folder that only its owner can read; none ever stands
// in the preferences, the log or the cloud copy.
namespace Secrets {

// Reads what the device has kept, at the start of each run.
void Load();

// Drawn at the first question; it tells nothing about the device. Throws if it cannot be kept.
std::string GetDeviceId();

// What the server gave for this device's account; empty if there is none.
std::string GetToken();
// An empty one removes it. One that cannot be kept is fetched again in the next run.
void SetToken(const std::string& token);

}  // namespace Secrets
