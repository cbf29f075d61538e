/*
 * Keeps two secrets, the device's ID and the account's token, both in memory and as files in the
 * profile's folder. Loading fills the memory copies, which the getters then return without reading
 * the files again. When the profile's folder has been recreated, the memory copies are written
 * back to it.
 */
#include "services/account/Secrets.h"

#include <filesystem>

#include "engine/base/Files.h"
#include "engine/device/Preferences.h"
#include "server/Keys.h"

namespace {
namespace fs = std::filesystem;
constexpr size_t DeviceIdBytes = 16;

constexpr const char* DeviceIdFile = "device";
constexpr const char* AccountTokenFile = "token";

std::string deviceId, accountToken;

std::string GetSecretsFolder() { return Preferences::GetProfileFolder() + "/secrets"; }

std::string GetSecretPath(const char* fileName) { return GetSecretsFolder() + "/" + fileName; }

// Saves a secret in a file that only the current system user can read. Returns false if the file cannot be written.
bool SaveSecret(const char* fileName, const std::string& secret) {
    // Without a profile folder, the path would become "/secrets" at the root of the file system.
    if (Preferences::GetProfileFolder().empty()) return false;
    std::error_code error;
    fs::create_directory(GetSecretsFolder(), error);
    // Restricts the folder before the secret is written, so that other users cannot reach the file
    // before it gets its own permissions. This call also fails if the folder could not be created.
    fs::permissions(GetSecretsFolder(), fs::perms::owner_all, error);
    if (error || !WriteFile(GetSecretPath(fileName), secret)) return false;
    fs::permissions(GetSecretPath(fileName), fs::perms::owner_read | fs::perms::owner_write, error);
    return true;
}

const Subscription folderRecreatedListener = On::ProfileFolderRecreated.Listen([] {
    if (!deviceId.empty()) SaveSecret(DeviceIdFile, deviceId);
    if (!accountToken.empty()) SaveSecret(AccountTokenFile, accountToken);
});
}  // namespace

namespace Secrets {
void LoadFromProfile() {
    deviceId = ReadFile(GetSecretPath(DeviceIdFile)).value_or("");
    accountToken = ReadFile(GetSecretPath(AccountTokenFile)).value_or("");
}

std::string GetDeviceId() {
    if (deviceId.empty()) {
        const std::string newId = Keys::MakeRandomId(DeviceIdBytes);
        if (!SaveSecret(DeviceIdFile, newId)) throw std::runtime_error("Cannot save the ID of this device");
        // Set only after saving has succeeded. If saving fails, the ID stays empty and the next
        // call tries again with a new one.
        deviceId = newId;
    }
    return deviceId;
}

std::string GetAccountToken() { return accountToken; }

void SaveAccountToken(const std::string& token) {
    // The memory copy changes first, so this session uses the new token even if the file cannot be
    // written.
    accountToken = token;
    const bool isSaved = !token.empty() && SaveSecret(AccountTokenFile, token);
    if (isSaved) return;
    std::error_code ignoredError;
    fs::remove(GetSecretPath(AccountTokenFile), ignoredError);  // an outdated token must not remain
}
}  // namespace Secrets
