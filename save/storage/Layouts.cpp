#include "save/storage/Layouts.h"

#include <filesystem>

#include "engine/device/Preferences.h"
#include "framework/Settings.h"
#include "framework/storage/JsonSerializer.h"
#include "framework/storage/Savers.h"
#include "framework/storage/SimpleEncoder.h"

namespace {
std::unique_ptr<SaveService> Enciphered(std::shared_ptr<ISaver> saver, std::shared_ptr<ISerializer> serializer) {
    auto cipher = std::make_shared<SimpleEncoder>(Setting("SavePassword"));
    return std::make_unique<SaveService>(std::move(saver), std::move(serializer), cipher);
}

// Sets a flag in the preferences. Returns whether it was set before.
bool Mark(const std::string& flag) {
    bool wasSet = Preferences::Number(flag) != 0;
    Preferences::Set(flag, 1);
    return wasSet;
}

// The folder itself is never empty: the preferences lie in it.
bool HasRecordFiles(const std::string& folder) {
    std::error_code none;
    return !folder.empty() && std::filesystem::is_directory(folder + "/Save", none);
}
}  // namespace

namespace Layouts {
std::unique_ptr<SaveService> Current() {
    std::string path = Preferences::Text("SavePath", Home);
    Preferences::Set("SavePath", path);
    return Enciphered(std::make_shared<PlayerPrefsSaver>(path), std::make_shared<JsonSerializer>());
}

std::unique_ptr<SaveService> Older(const std::string& folder) {
    bool hasLeftFolderKeys = Mark("IsOldUser411");
    bool hasLeftFiles = Mark("IsOldUser");
    if (hasLeftFolderKeys || Preferences::WasDamaged()) return nullptr;  // damage may have taken the marks alone
    auto serializer = std::make_shared<JsonSerializer2>();
    if (!hasLeftFiles && HasRecordFiles(folder)) return Enciphered(std::make_shared<IOSaver>(folder), serializer);
    if (Preferences::Has("SavePath") && !Preferences::Has(folder + "/Save/Tutorial")) return nullptr;
    Preferences::Set("SavePath", Home);  // where they move to
    return Enciphered(std::make_shared<PlayerPrefsSaver>(folder), serializer);
}
}  // namespace Layouts
