#pragma once
#include <string>

// Secrets that prove the player's identity. Each is a file in the profile's folder that only the current system user
// can read. They never appear in the preferences, the log or the cloud save.
namespace Secrets {

// Loads the secrets from the profile's folder when the game starts.
void LoadFromProfile();

// Returns the random ID of this device, which is created on the first call. Throws if the ID cannot be saved.
std::string GetDeviceId();

// Returns the token that the server issued for this device's account, or an empty string.
std::string GetAccountToken();
// Stores the token. An empty token deletes the stored one. If a token cannot be saved, the next session requests a new
// one.
void SaveAccountToken(const std::string& token);

}  // namespace Secrets
