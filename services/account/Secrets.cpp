#include "services/account/Secrets.h"

#include <filesystem>

#include "engine/base/Files.h"
#include "engine/device/Preferences.h"
#include "server/Keys.h"

namespace {
namespace fs = std::filesystem;
constexpr size_t DeviceIdBytes = 16;

std::string Folder() { return Preferences::Folder() + "/secrets"; }

std::string Read(const std::string& name) { return ReadFile(Folder() + "/" + name).value_or(""); }

bool Keep(const std::string& name, const std::string& secret) {
    if (Preferences::Folder().empty()) return false;
    std::error_code fault;
    fs::create_directory(Folder(), fault);
    fs::permissions(Folder(), fs::perms::owner_all, fault);
    std::string file = Folder() + "/" + name;
    if (fault || !WriteFile(file, secret)) return false;
    fs::permissions(file, fs::perms::owner_read | fs::perms::owner_write, fault);
    return true;
}
}  // namespace

namespace Secrets {
std::string DeviceId() {
    std::string id = Read("device");
    if (!id.empty()) return id;
    id = Keys::Random(DeviceIdBytes);
    if (!Keep("device", id)) throw std::runtime_error("The device's id cannot be kept");
    return id;
}

std::string Token() { return Read("token"); }

void SetToken(const std::string& token) {
    if (!token.empty() && Keep("token", token)) return;
    std::error_code missing;
    fs::remove(Folder() + "/token", missing);
}
}  // namespace Secrets
