#include "save/storage/Layouts.h"

#include "engine/device/Preferences.h"
#include "framework/Settings.h"
#include "framework/storage/JsonSerializer.h"
#include "framework/storage/Savers.h"
#include "framework/storage/SimpleEncoder.h"
#include "save/RecordList.h"

namespace {
const std::string PathKey = "SavePath", FolderKeysMark = "IsOldUser411", FilesMark = "IsOldUser";

std::unique_ptr<SaveService> CreateEncryptedStorage(std::shared_ptr<ISaver> saver,
                                                    std::shared_ptr<ISerializer> serializer) {
    auto encoder = std::make_shared<SimpleEncoder>(GetSetting("SavePassword"));
    return std::make_unique<SaveService>(std::move(saver), std::move(serializer), encoder);
}
}  // namespace

namespace Layouts {
bool HasRecords(SaveService& service) {
    return std::ranges::any_of(GetAllRecords(), [&](auto& record) { return service.Exists(record.Key); });
}

std::unique_ptr<SaveService> GetStorageAt(const std::string& path) {
    return CreateEncryptedStorage(std::make_shared<PlayerPrefsSaver>(path), std::make_shared<JsonSerializer>());
}

std::unique_ptr<SaveService> GetCurrentStorage() {
    auto configured = GetStorageAt(Preferences::GetText(PathKey, DefaultPath)), standard = GetStorageAt(DefaultPath);
    bool isPathDamaged = !HasRecords(*configured) && HasRecords(*standard);
    return isPathDamaged ? std::move(standard) : std::move(configured);
}

std::unique_ptr<SaveService> FindOlderStorage(const std::string& folder) {
    if (Preferences::GetNumber(FolderKeysMark) != 0) return nullptr;
    auto serializer = std::make_shared<JsonSerializer2>();
    auto files = CreateEncryptedStorage(std::make_shared<IOSaver>(folder), serializer);
    bool areFilesObsolete = Preferences::GetNumber(FilesMark) != 0;
    if (!areFilesObsolete && HasRecords(*files)) return files;
    auto keys = CreateEncryptedStorage(std::make_shared<PlayerPrefsSaver>(folder), serializer);
    return HasRecords(*keys) ? std::move(keys) : nullptr;
}

void MarkAsCurrent(const SaveService& current) {
    Preferences::Set(PathKey, current.Saver->Path);
    Preferences::Set(FolderKeysMark, 1);
    Preferences::Set(FilesMark, 1);
}
}  // namespace Layouts
