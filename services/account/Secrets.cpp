#include "services/account/Secrets.h"

#include <filesystem>

#include "engine/base/Files.h"
#include "engine/device/Preferences.h"
#include "server/Keys.h"

namespace {
namespace fs = std::filesystem;
constexpr size_t DeviceIdBytes = 16;

std::string deviceId, accountToken;

std::string GetFilePath(const char* name) { return Preferences::GetProfileFolder() + "/secrets/" + name; }

bool SaveSecret(const char* name, const std::string& secret) {
    if (Preferences::GetProfileFolder().empty()) return false;
    std::string file = GetFilePath(name);
    std::error_code error;
    fs::create_directory(fs::path(file).parent_path(), error);
    fs::permissions(fs::path(file).parent_path(), fs::perms::owner_all, error);
    if (error || !WriteFile(file, secret)) return false;
    fs::permissions(file, fs::perms::owner_read | fs::perms::owner_write, error);
    return true;
}

const Subscription folderRecreatedListener = On::ProfileFolderRecreated.Listen([] {
    if (!deviceId.empty()) SaveSecret("device", deviceId);
    if (!accountToken.empty()) SaveSecret("token", accountToken);
});
}  // namespace

namespace Secrets {
void LoadFromProfile() {
    deviceId = ReadFile(GetFilePath("device")).value_or("");
    accountToken = ReadFile(GetFilePath("token")).value_or("");
}

std::string GetDeviceId() {
    if (!deviceId.empty()) return deviceId;
    std::string id = Keys::MakeRandomId(DeviceIdBytes);
    if (!SaveSecret("device", id)) throw std::runtime_error("Cannot save the ID of this device");
    return deviceId = id;
}

std::string GetAccountToken() { return accountToken; }

void SaveAccountToken(const std::string& token) {
    accountToken = token;
    if (!token.empty() && SaveSecret("token", token)) return;
    std::error_code ignoredError;
    fs::remove(GetFilePath("token"), ignoredError);
}
}  // namespace Secrets
