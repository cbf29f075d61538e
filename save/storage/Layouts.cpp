#include "save/storage/Layouts.h"

#include "engine/device/Preferences.h"
#include "framework/Settings.h"
#include "framework/storage/JsonSerializer.h"
#include "framework/storage/Savers.h"
#include "framework/storage/SimpleEncoder.h"
#include "save/RecordList.h"

namespace {
const std::string PathKey = "SavePath";
// The first versions of the game stored the records in files. This preference is 1 if these files are obsolete.
const std::string AreFilesObsoleteKey = "IsOldUser";
// Later versions stored the records in the preferences, with the name of a folder as the key prefix. This preference is
// 1 if these records and the files are obsolete.
const std::string AreAllLegacyRecordsObsoleteKey = "IsOldUser411";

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
    const bool areAllRecordsObsolete = Preferences::GetNumber(AreAllLegacyRecordsObsoleteKey) != 0;
    if (areAllRecordsObsolete) return nullptr;
    const auto legacyFormat = std::make_shared<JsonSerializer2>();
    const bool areFilesObsolete = Preferences::GetNumber(AreFilesObsoleteKey) != 0;
    auto fileStorage = CreateEncryptedStorage(std::make_shared<IOSaver>(legacyFolder), legacyFormat);
    if (!areFilesObsolete && HasRecords(*fileStorage)) return fileStorage;
    auto preferenceStorage = CreateEncryptedStorage(std::make_shared<PlayerPrefsSaver>(legacyFolder), legacyFormat);
    return HasRecords(*preferenceStorage) ? std::move(preferenceStorage) : nullptr;
}

void MarkAsCurrentStorage(const SaveService& storage) {
    Preferences::Set(PathKey, storage.Saver->Path);
    Preferences::Set(AreAllLegacyRecordsObsoleteKey, 1);
    Preferences::Set(AreFilesObsoleteKey, 1);
}
}  // namespace Layouts
