#include "services/account/Secrets.h"

#include <filesystem>

#include "engine/base/Files.h"
#include "engine/device/Preferences.h"
#include "server/Keys.h"

namespace {
namespace fs = std::filesystem;
constexpr size_t DeviceIdBytes = 16;

std::string deviceId, accountToken;

std::string FileOf(const char* name) { return Preferences::GetFolder() + "/secrets/" + name; }

bool Keep(const char* name, const std::string& secret) {
    if (Preferences::GetFolder().empty()) return false;
    std::string file = FileOf(name);
    std::error_code fault;
    fs::create_directory(fs::path(file).parent_path(), fault);
    fs::permissions(fs::path(file).parent_path(), fs::perms::owner_all, fault);
    if (fault || !WriteFile(file, secret)) return false;
    fs::permissions(file, fs::perms::owner_read | fs::perms::owner_write, fault);
    return true;
}

const Subscription renewed = On::ProfileFolderRecreated.Listen([] {
    if (!deviceId.empty()) Keep("device", deviceId);
    if (!accountToken.empty()) Keep("token", accountToken);
});
}  // namespace

namespace Secrets {
void Load() {
    deviceId = ReadFile(FileOf("device")).value_or("");
    accountToken = ReadFile(FileOf("token")).value_or("");
}

std::string GetDeviceId() {
    if (!deviceId.empty()) return deviceId;
    std::string id = Keys::MakeRandomId(DeviceIdBytes);
    if (!Keep("device", id)) throw std::runtime_error("The device's id cannot be kept");
    return deviceId = id;
}

std::string GetToken() { return accountToken; }

void SetToken(const std::string& token) {
    accountToken = token;
    if (!token.empty() && Keep("token", token)) return;
    std::error_code missing;
    fs::remove(FileOf("token"), missing);
}
}  // namespace Secrets
