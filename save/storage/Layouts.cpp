#include "save/storage/Layouts.h"

#include "engine/device/Preferences.h"
#include "framework/Settings.h"
#include "framework/storage/JsonSerializer.h"
#include "framework/storage/Savers.h"
#include "framework/storage/SimpleEncoder.h"
#include "save/RecordList.h"

namespace {
const std::string PathKey = "SavePath";
// The first versions stored the records in files, and later under keys that start with the name of the folder. These
// preferences are 1 if the records there are obsolete.
const std::string ObsoleteFilesKey = "IsOldUser";
const std::string ObsoleteFolderKeysKey = "IsOldUser411";

std::unique_ptr<SaveService> CreateEncryptedStorage(std::shared_ptr<ISaver> saver,
                                                    std::shared_ptr<ISerializer> serializer) {
    auto encoder = std::make_shared<SimpleEncoder>(GetSetting("SavePassword"));
    return std::make_unique<SaveService>(std::move(saver), std::move(serializer), encoder);
}
}  // namespace

namespace Layouts {
bool HasRecords(SaveService& storage) {
    return std::ranges::any_of(GetAllRecords(),
                               [&](const StoredRecord& record) { return storage.Exists(record.StorageKey); });
}

std::unique_ptr<SaveService> OpenStorage(const std::string& keyPrefix) {
    return CreateEncryptedStorage(std::make_shared<PlayerPrefsSaver>(keyPrefix), std::make_shared<JsonSerializer>());
}

std::unique_ptr<SaveService> OpenCurrentStorage() {
    std::unique_ptr<SaveService> configuredStorage = OpenStorage(Preferences::GetText(PathKey, DefaultPath));
    std::unique_ptr<SaveService> defaultStorage = OpenStorage(DefaultPath);
    const bool isConfiguredPathDamaged = !HasRecords(*configuredStorage) && HasRecords(*defaultStorage);
    return isConfiguredPathDamaged ? std::move(defaultStorage) : std::move(configuredStorage);
}

std::unique_ptr<SaveService> FindLegacyStorage(const std::string& legacyFolder) {
    const bool areKeysObsolete = Preferences::GetNumber(ObsoleteFolderKeysKey) != 0;
    if (areKeysObsolete) return nullptr;
    const auto serializer = std::make_shared<JsonSerializer2>();
    const bool areFilesObsolete = Preferences::GetNumber(ObsoleteFilesKey) != 0;
    auto fileStorage = CreateEncryptedStorage(std::make_shared<IOSaver>(legacyFolder), serializer);
    if (!areFilesObsolete && HasRecords(*fileStorage)) return fileStorage;
    auto keyStorage = CreateEncryptedStorage(std::make_shared<PlayerPrefsSaver>(legacyFolder), serializer);
    return HasRecords(*keyStorage) ? std::move(keyStorage) : nullptr;
}

void MarkAsCurrentStorage(const SaveService& storage) {
    Preferences::Set(PathKey, storage.Saver->Path);
    Preferences::Set(ObsoleteFolderKeysKey, 1);
    Preferences::Set(ObsoleteFilesKey, 1);
}
}  // namespace Layouts
