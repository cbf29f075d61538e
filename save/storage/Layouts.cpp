// Finds the storage with the player's records. The first versions of the game stored the records in files, and later
// ones in the preferences, but in another format. The game loads the records from such a storage once, writes them to
// the current one, and remembers this in the preferences.
#include "save/storage/Layouts.h"

#include "engine/device/Preferences.h"
#include "framework/Settings.h"
#include "framework/storage/JsonSerializer.h"
#include "framework/storage/Savers.h"
#include "framework/storage/SimpleEncoder.h"
#include "save/RecordList.h"

namespace {
const std::string PathKey = "SavePath";
// Preference key. The first versions of the game stored the records in files. The value is 1 if a later version has
// already imported these files. The game then ignores the files.
const std::string AreFilesImportedKey = "IsOldUser";
// Preference key. The value is 1 if the current storage already contains the player's records. The game then ignores
// the storages of all earlier versions, see FindLegacySaveService().
const std::string IsEverythingImportedKey = "IsOldUser411";

std::unique_ptr<SaveService> CreateEncryptedStorage(std::shared_ptr<ISaver> saver,
                                                    std::shared_ptr<ISerializer> serializer) {
    auto encoder = std::make_shared<SimpleEncoder>(GetSetting("SavePassword"));
    return std::make_unique<SaveService>(std::move(saver), std::move(serializer), encoder);
}

std::unique_ptr<SaveService> OpenLegacyFiles(const std::string& folder) {
    return CreateEncryptedStorage(std::make_shared<IOSaver>(folder), std::make_shared<JsonSerializer2>());
}
std::unique_ptr<SaveService> OpenLegacyPreferences(const std::string& keyPrefix) {
    return CreateEncryptedStorage(std::make_shared<PlayerPrefsSaver>(keyPrefix), std::make_shared<JsonSerializer2>());
}
}  // namespace

namespace Layouts {
bool HasRecords(SaveService& saveService) {
    return std::ranges::any_of(GetAllRecords(),
                               [&](const StoredRecord& record) { return saveService.Exists(record.StorageKey); });
}

std::unique_ptr<SaveService> OpenSaveService(const std::string& keyPrefix) {
    return CreateEncryptedStorage(std::make_shared<PlayerPrefsSaver>(keyPrefix), std::make_shared<JsonSerializer>());
}

std::unique_ptr<SaveService> OpenActiveSaveService() {
    std::unique_ptr<SaveService> configuredStorage = OpenSaveService(Preferences::GetText(PathKey, DefaultPath));
    std::unique_ptr<SaveService> defaultStorage = OpenSaveService(DefaultPath);
    const bool isConfiguredPathDamaged = !HasRecords(*configuredStorage) && HasRecords(*defaultStorage);
    return isConfiguredPathDamaged ? std::move(defaultStorage) : std::move(configuredStorage);
}

std::unique_ptr<SaveService> FindLegacySaveService(const std::string& legacyFolder) {
    const bool areFilesImported = Preferences::GetNumber(AreFilesImportedKey) != 0;
    const bool isEverythingImported = Preferences::GetNumber(IsEverythingImportedKey) != 0;
    if (isEverythingImported) return nullptr;
    std::unique_ptr<SaveService> fileStorage = OpenLegacyFiles(legacyFolder);
    if (!areFilesImported && HasRecords(*fileStorage)) return fileStorage;
    std::unique_ptr<SaveService> preferenceStorage = OpenLegacyPreferences(legacyFolder);
    if (HasRecords(*preferenceStorage)) return preferenceStorage;
    return nullptr;
}

void SetActiveSaveService(const SaveService& saveService) {
    Preferences::Set(PathKey, saveService.Saver->Path);
    Preferences::Set(IsEverythingImportedKey, 1);
    Preferences::Set(AreFilesImportedKey, 1);
}
}  // namespace Layouts
